// The account's sheet, and the support pages, one of which deletes the account.

#include "native/modules/help_center.h"
#include "native/modules/identity.h"
#include "stand_ins/sdk/machine_locale.h"
#include "stand_ins/sdk/module.h"
#include "stand_ins/server/addresses.h"
#include "stand_ins/server/players.h"

namespace stand_ins {
namespace {

constexpr char accountIcon[] = "device-icon-account";

Sheet Notice(const std::string& key) {
  return {.icon = accountIcon, .title = {"Device.Account.Title"}, .text = {key}, .buttons = {{"Ok"}}};
}

// The harmless button is the main one.
Sheet Warning(const std::string& step) {
  // `step` is part of both text keys and also the name of the confirming button: "LogIn" gives the
  // title Device.Account.LogIn.Title and a button "LogIn". Callers compare the answer with the
  // same word, so the two must stay equal.
  return {.icon = "device-icon-warning",
          .title = {"Device.Account." + step + ".Title"},
          .text = {"Device.Account." + step + ".Text"},
          .buttons = {{step}, {"Cancel"}}};
}

// The flow is a chain of sheets in which each answer's handler opens the next one. What a later
// step needs travels in the captures, not in fields. Changes of user are only requested here,
// through the session's `signInWanted` and `signUpWanted`.
class IdentityViewsController : public Module {
 public:
  using Api = IdentityViewsControllerApi;

  void Start(const auto&...) {
    Serve(Api::load_and_show, [this] { Show(); });
  }

 private:
  using Buttons = std::vector<SheetButton>;

  // The steps behind this check use the session's user id and the server's database, so both a
  // connection and a valid session are needed.
  bool IsOutOfReach() const { return world->IsOffline() || !world->session.IsValid(); }
  Addresses Book() const { return Addresses(world->GameServer().Db()); }
  void Tell(const std::string& key) {
    Ask(Notice(key), [](const SheetAnswer&) {});
  }

  void Show() {
    if (IsOutOfReach()) return Tell("Device.Account.Offline");
    const auto address = Book().Of(world->session.coreUserId);
    // Without an address the player may bind one or log in elsewhere. Once there is one, "Bind" is
    // no longer offered and the sheet below shows the address.
    if (!address) return AskForAnAddress({"Device.Account.Anonymous"}, {{"Cancel"}, {"LogIn"}, {"Bind"}});
    const std::map<std::string, std::string> values{{"address", *address}};
    Ask({.icon = accountIcon,
         .title = {"Device.Account.Title"},
         .text = {"Device.Account.Bound", values},
         .buttons = {{"LogOut"}, {"Close"}}},
        [this, values](const SheetAnswer& answer) {
          if (answer.button != "LogOut") return;
          // Logging out ends nothing by itself. The session stays as it is until the player picks
          // a new game or another account, and "Cancel" keeps it.
          AskForAnAddress({"Device.Account.LogOut", values}, {{"Cancel"}, {"NewGame"}, {"LogIn"}});
        });
  }

  // The same buttons and what was typed come again until the address is one that serves.
  void AskForAnAddress(const Words& text, const Buttons& buttons, const std::string& typed = {}) {
    Ask({.icon = accountIcon,
         .title = {"Device.Account.Title"},
         .text = text,
         .field = Words{"Device.Account.Hint"},
         .typed = typed,
         .buttons = buttons},
        [this, buttons](const SheetAnswer& answer) {
          // Comes before the check for a connection, so that the player can leave without one.
          if (answer.button == "Cancel") return;
          // The sheet may have been open for long, so what `Show` found out about the connection
          // is checked again before the address book is used.
          if (IsOutOfReach()) return Tell("Device.Account.Offline");
          // Needs no address, so it is handled before the typed text is looked at.
          if (answer.button == "NewGame") return world->session.signUpWanted();
          const auto refuse = [&](const std::string& reason) { AskForAnAddress({reason}, buttons, answer.typed); };
          // The tidied form is used for the lookup and for binding alike, so what is stored is
          // what a later login looks for.
          const auto address = Addresses::Tidied(answer.typed);
          if (!address) return refuse("Device.Account.NoAddress");
          const auto owner = Book().OwnerOf(*address);
          // One lookup serves both buttons with opposite outcomes. If user 12 owns the address,
          // "Bind" is refused as taken and "LogIn" signs in 12. If nobody owns it, "Bind" stores
          // it and "LogIn" is refused as unknown.
          if (answer.button == "Bind") {
            owner ? refuse("Device.Account.Taken") : Bind(*address);
          } else {
            owner ? LogIn(*owner) : refuse("Device.Account.Unknown");
          }
        });
  }

  void Bind(const std::string& address) {
    // Stored before the sign-in is requested, so the address is already in the book when the game
    // reacts.
    Book().Bind(address, world->session.coreUserId);
    // That is how the game hears that its account is strong now.
    world->session.signInWanted(world->session.coreUserId);
    Tell("Device.Account.Saved");
  }

  void LogIn(int64_t owner) {
    // The extra question comes only if the switch would strand the current game; otherwise the
    // login is requested at once.
    if (!WouldLoseThisGame()) return world->session.signInWanted(owner);
    Ask(Warning("LogIn"), [this, owner](const SheetAnswer& answer) {
      if (answer.button == "LogIn") world->session.signInWanted(owner);
    });
  }

  // Nobody finds a game again that has no address. In level 1 there is nothing to lose yet.
  bool WouldLoseThisGame() const {
    const int64_t user = world->session.coreUserId;
    // A user without an address is at risk on level 2 but not on level 1. With an address the
    // answer is false on each level, and the level is not looked up.
    return !Book().Of(user) && Players(world->GameServer().Db()).LevelOf(user) > 1;
  }
};

// The game waits for `onClosed`, so it is handed from sheet to sheet, and each way out of the
// pages has to answer it.
class HelpCenter : public Module {
 public:
  using Api = HelpCenterApi;

  void Start(const auto&...) {
    Serve(Api::show, [this](HelpCenterPage page, const HelpCenterOptionalParams& player, Api::OnClosed onClosed) {
      // Only this page has a flow of its own; any other value shows the list of questions.
      if (page == HelpCenterPage::YSTRA_HELP_CENTER_PAGE_DELETE_ACCOUNT) {
        AskToDelete(onClosed);
      } else {
        ShowQuestions(player, onClosed);
      }
      return NewHandle();
    });
  }

 private:
  void ShowQuestions(const HelpCenterOptionalParams& player, Api::OnClosed onClosed) {
    Sheet sheet{.icon = "device-icon-help",
                .title = {"Device.Help.Title"},
                .text = {"Device.Help.Player",
                         {{"level", player.LastLevel.value_or("0")},
                          {"coins", CultureOfTheMachine().Grouped(player.GoldBalance)}}},
                .buttons = {{"Close"}}};
    // The topic is both the name that comes back as the answer and part of the text keys. Choosing
    // "Coins" leads to Device.Help.Coins.Question and Device.Help.Coins.Answer, so a new topic
    // needs both texts.
    for (const std::string topic : {"Rules", "Stuck", "Streaks", "Coins", "Purchases", "Saves"}) {
      sheet.choices.push_back({topic, {"Device.Help." + topic + ".Question"}});
    }
    Ask(sheet, [this, player, onClosed](const SheetAnswer& answer) {
      if (answer.button == "Close") return Answer(onClosed);
      const std::string topic = "Device.Help." + answer.button;
      // Goes back to the list, with the same player data, instead of closing. `onClosed` stays
      // unanswered until the player picks "Close" there.
      Ask({.icon = "device-icon-help",
           .title = {topic + ".Question"},
           .text = {topic + ".Answer"},
           .buttons = {{"Back"}}},
          [this, player, onClosed](const SheetAnswer&) { ShowQuestions(player, onClosed); });
    });
  }

  void AskToDelete(Api::OnClosed onClosed) {
    if (world->IsOffline() || !world->session.IsValid()) {
      Ask(Notice("Device.Account.Offline"), [this, onClosed](const SheetAnswer&) { Answer(onClosed); });
      return;
    }
    // Two confirmations in a row guard the deletion. Declining either one closes the page and
    // changes nothing.
    Confirm("Delete", onClosed, [this, onClosed] {
      Confirm("DeleteForGood", onClosed, [this, onClosed] {
        // The page closes last, so that the game knows why its user changes.
        const base::Subscription closing([this, onClosed] { Answer(onClosed); });
        // Erased before the sign-up is requested, so that the new user does not start with the old
        // account on the device.
        world->DeviceAccount().Erase();
        world->session.signUpWanted();
      });
    });
  }

  void Confirm(const std::string& step, Api::OnClosed onClosed, const std::function<void()>& onConfirmed) {
    // The capture copies `onConfirmed` itself, although it is a reference here, because the answer
    // comes after this method has returned. An answer other than `step` ends the flow, while a
    // confirmed one leaves it to `onConfirmed` to answer `onClosed`.
    Ask(Warning(step),
        [=, this](const SheetAnswer& answer) { answer.button == step ? onConfirmed() : Answer(onClosed); });
  }
};

}  // namespace

EXPORT_MODULE(IdentityViewsController, identity_views_controller)
EXPORT_ANDROID_MODULE(HelpCenter, help_center)

}  // namespace stand_ins
