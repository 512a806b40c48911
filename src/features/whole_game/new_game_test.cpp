// Whoever logs out and begins a new game is a new player, and finds the old game again as it was.
#include <gmock/gmock.h>

#include <regex>

#include "base/text.h"
#include "contracts/hud/destinations.h"
#include "engine/platform/files.h"
#include "features/whole_game/testing/eager_player.h"
#include "sdk/control.h"
#include "sdk/host/identity_provider.h"
#include "sdk/sheet_door.h"

namespace whole_game {
namespace {

using engine::Files;

// All saves by their names, all items by theirs, and what home shows.
using Belongings = std::map<std::string, std::string>;

class NewGame : public EagerPlayer {
 protected:
  static constexpr char address[] = "pip@example.org";

  // The id is read only once a sheet is in front, and the second of running afterwards gives the
  // game time to bring up the next one, so calls in a row can answer a chain of sheets.
  static void AnswerTheAccountsSheet(const std::string& button, const std::string& typed = {}) {
    Await("the account's sheet", [] { return sdk::Sheets().FrontSheet() != nullptr; });
    sdk::Sheets().Answer(sdk::Sheets().FrontSheet()->id, {button, typed});
    Run(1);
  }

  // The old id has to be read before the change, because the wait ends only when the id differs
  // from it. The wait also allows for there being no identity service for a while, hence the null
  // check, and goes on until a scene shows.
  void ChangeTheUser(const std::function<void()>& change) {
    const int64_t before = Services::Identity().GetCoreUserId();
    Services::GetService<hud::IAccountEntrance>().ShowAccount();
    change();
    Await("another user", [before] {
      const auto* identity = Services::TryGetService<sdk::IIdentityProvider>();
      return identity && identity->IsLoggedIn() && identity->GetCoreUserId() != before && ShowsAScene();
    });
  }

  // The same chance, the same rivals and the same minute each time.
  void ComeBack(base::TimeSpan later = {}) {
    // The clock and both random generators are set between quitting and launching, so that the
    // launch itself already works with them.
    Quit();
    base::Clock::Set(start + later);
    base::SharedRandom() = base::Random(1);
    whims = base::Random(1);
    BeginLaunch();
  }

  // Sent before each of the two new players comes to be, since their belongings are compared text
  // for text.
  static void NumberTheNextAccount() { sdk::Control().Command("accounts.seed", "2"); }

  // Three snapshots, each taken before a win. The loop's step wins a level after each of them, so
  // the third win shows in none.
  std::vector<Belongings> WinTheFirstLevels() {
    ComeBack();
    std::vector<Belongings> life;
    // A lesson may wait at home for the play button.
    for (GetHome(); life.size() < 3; WinALevel()) {
      Run(3);
      life.push_back(Owned());
    }
    return life;
  }

  Belongings WhatTheOldGameHas() {
    ComeBack(base::TimeSpan::FromHours(1));
    SettleAtHome();
    constexpr float secondsOfTheBanners = 15;
    Run(secondsOfTheBanners);
    return Owned();
  }

  static Belongings Owned() {
    Belongings owned;
    for (const Files::Path& save : Files::List(Files::Data() / "PlayerData")) {
      if (save.extension() == ".json") owned[save.stem()] = WithoutMoments(Files::Read(save).value());
    }
    for (const rules::ItemType item : base::ValuesOf<rules::ItemType>()) {
      // This class's own Owned() hides the inherited one, so the call for a single item has to
      // name its base.
      owned[base::TextOf(item)] = std::to_string(ScriptedPlayer::Owned(item));
    }
    // Who plays on this machine, and its number in the tracked events.
    for (const char* device : {"IdentityUserData", "TrackingServiceUserData"}) owned.erase(device);
    owned["Home"] = base::Join(TextsOnScreen(), " | ");
    return owned;
  }

  // Those of the first minute are a few seconds apart.
  static std::string WithoutMoments(const std::string& text) {
    // Ten or more digits that stand as one word become #, so 1768046400 goes and 5000 stays.
    // Whatever precedes the first brace is cut off, and a save without a brace would make substr
    // throw.
    static const std::regex longNumber(R"(\b\d{10,}\b)");
    return std::regex_replace(text.substr(text.find('{')), longNumber, "#");
  }

  // The two loops cover both directions: the first finds what is missing or different, the second
  // what is there in excess.
  static void ExpectTheSame(const Belongings& now, const Belongings& expected) {
    for (const auto& [name, content] : expected) {
      EXPECT_EQ(now.contains(name) ? now.at(name) : "nothing", content) << name;
    }
    for (const auto& [name, content] : now) EXPECT_TRUE(expected.contains(name)) << name << ": " << content;
  }
};

TEST_F(NewGame, IsAFreshInstallationAndTheOldGameComesBackWhole) {
  StartOn(base::DateTime::Utc(2026, 1, 10, 12));
  Services::GetService<hud::IAccountEntrance>().ShowAccount();
  AnswerTheAccountsSheet("Bind", address);
  AnswerTheAccountsSheet("Ok");
  KeepTheBeginning();

  StartAndSettle();
  const Belongings old = WhatTheOldGameHas();

  // The yardstick for a new game is a start with the data folder deleted. The old game's snapshot
  // has to be taken before that, as its saves are read from this folder.
  Quit();
  Files::Delete(Files::Data());
  base::Clock::Set(start);
  NumberTheNextAccount();
  BeginLaunch();
  Await("the first level", ShowsAScene);
  const std::vector<Belongings> fresh = WinTheFirstLevels();

  ReturnToTheBeginning();
  StartAndSettle();
  NumberTheNextAccount();
  ChangeTheUser([] {
    AnswerTheAccountsSheet("LogOut");
    AnswerTheAccountsSheet("NewGame");
  });
  const std::vector<Belongings> again = WinTheFirstLevels();
  for (size_t level = 0; level < fresh.size(); ++level) {
    SCOPED_TRACE(fmt::format("Before level {}", level + 2));
    ExpectTheSame(again.at(level), fresh[level]);
  }

  ChangeTheUser([] {
    AnswerTheAccountsSheet("LogIn", address);
    AnswerTheAccountsSheet("LogIn");
  });
  // Both snapshots of the old game are taken one hour after the same start, so its age cannot make
  // them differ.
  ExpectTheSame(WhatTheOldGameHas(), old);
}

}  // namespace
}  // namespace whole_game
