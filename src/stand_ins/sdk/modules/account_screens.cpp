// The account's sheet, and the support pages, one of which deletes the account.

#include "native/modules/help_center.h"
#include "native/modules/identity.h"
#include "stand_ins/sdk/machine_locale.h"
#include "stand_ins/sdk/module.h"
#include "stand_ins/server/addresses.h"

namespace stand_ins {
namespace {

constexpr char accountIcon[] = "device-icon-account";

Sheet Notice(const std::string& key) {
  return {.icon = accountIcon, .title = {"Device.Account.Title"}, .text = {key}, .buttons = {{"Ok"}}};
}

class IdentityViewsController : public Module {
 public:
  using Api = IdentityViewsControllerApi;

  void Start(const auto&...) {
    Serve(Api::load_and_show, [this] { Show(); });
  }

 private:
  Addresses Book() const { return Addresses(world->GameServer().Db()); }
  void Tell(const std::string& key) {
    Ask(Notice(key), [](const SheetAnswer&) {});
  }

  void Show() {
    if (world->IsOffline() || !world->session.IsValid()) return Tell("Device.Account.Offline");
    const auto address = Book().Of(world->session.coreUserId);
    if (!address) return AskForAnAddress("Device.Account.Anonymous");
    Ask({.icon = accountIcon,
         .title = {"Device.Account.Title"},
         .text = {"Device.Account.Bound", {{"address", *address}}},
         .buttons = {{"LogOut"}, {"Close"}}},
        [this](const SheetAnswer& answer) {
          if (answer.button == "LogOut") world->session.signUpWanted();
        });
  }

  void AskForAnAddress(const std::string& textKey) {
    Ask({.icon = accountIcon,
         .title = {"Device.Account.Title"},
         .text = {textKey},
         .field = Words{"Device.Account.Hint"},
         .buttons = {{"Cancel"}, {"LogIn"}, {"Bind"}}},
        [this](const SheetAnswer& answer) {
          if (answer.button == "Cancel") return;
          const auto address = Addresses::Tidied(answer.typed);
          if (!address) return AskForAnAddress("Device.Account.NoAddress");
          answer.button == "Bind" ? Bind(*address) : LogIn(*address);
        });
  }

  void Bind(const std::string& address) {
    if (Book().OwnerOf(address)) return AskForAnAddress("Device.Account.Taken");
    Book().Bind(address, world->session.coreUserId);
    // That is how the game hears that its account is strong now.
    world->session.signInWanted(world->session.coreUserId);
    Tell("Device.Account.Saved");
  }

  void LogIn(const std::string& address) {
    const auto owner = Book().OwnerOf(address);
    if (!owner) return AskForAnAddress("Device.Account.Unknown");
    world->session.signInWanted(*owner);
  }
};

class HelpCenter : public Module {
 public:
  using Api = HelpCenterApi;

  void Start(const auto&...) {
    Serve(Api::show, [this](HelpCenterPage page, const HelpCenterOptionalParams& player, Api::OnClosed onClosed) {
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
    for (const std::string topic : {"Rules", "Stuck", "Streaks", "Coins", "Purchases", "Saves"}) {
      sheet.choices.push_back({topic, {"Device.Help." + topic + ".Question"}});
    }
    Ask(sheet, [this, player, onClosed](const SheetAnswer& answer) {
      if (answer.button == "Close") return Answer(onClosed);
      const std::string topic = "Device.Help." + answer.button;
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
    Confirm("Delete", onClosed, [this, onClosed] {
      Confirm("DeleteForGood", onClosed, [this, onClosed] {
        Answer(onClosed);
        world->DeviceAccount().Erase();
        world->session.signUpWanted();
      });
    });
  }

  // The harmless button is the main one.
  void Confirm(const std::string& step, Api::OnClosed onClosed, const std::function<void()>& onConfirmed) {
    Ask({.icon = "device-icon-warning",
         .title = {"Device.Account." + step + ".Title"},
         .text = {"Device.Account." + step + ".Text"},
         .buttons = {{step}, {"Cancel"}}},
        [=, this](const SheetAnswer& answer) { answer.button == step ? onConfirmed() : Answer(onClosed); });
  }
};

}  // namespace

EXPORT_MODULE(IdentityViewsController, identity_views_controller)
EXPORT_ANDROID_MODULE(HelpCenter, help_center)

}  // namespace stand_ins
