// What the features' stories count on.

#include <gmock/gmock.h>

#include "app/testing/habit.h"
#include "app/testing/regular_player.h"
#include "base/features.h"
#include "economy/settings/economy_settings.h"
#include "engine/platform/files.h"
#include "framework/persistence/persistence.h"
#include "ui/popups/generic_popups.h"

namespace app {
namespace {

using base::DateTime;
using base::Features;
using testing::ElementsAre;

// Registered while the program's statics are initialized, so the names are known before a test
// runs. The circus is used by nobody and serves as the counterexample.
const bool hasFeatures = Features::Add({.name = "test_fair", .uses = {"test_tickets"}}) &&
                         Features::Add({.name = "test_tickets"}) && Features::Add({.name = "test_circus"});

using Beginnings = RegularPlayer;

TEST_F(Beginnings, ChooseFeaturesDateAndZoneAndTheServerKnowsLevelAndTime) {
  EXPECT_ANY_THROW(Prepare({.features = {"test_misspelt"}}));

  // The rule is written before the launch, so that the server has it when the game first asks.
  const Preparation rule(Preparation::When::BeforeTheLaunch, [](const Beginning&) {
    engine::Files::Replace(
        RunningGame::ServerFolder() / "rules/fair.json",
        R"([{"fromLevel": 40, "when": "day 1 of 14", "during": {"EconomySettings": {"startingBalance": 7}}}])");
  });
  // 23:00 UTC on the 5th is 8:00 on the 6th in Tokyo, hence the day 6 below. Only the fair is
  // chosen, and the tickets run because it uses them.
  StartAtHome(40, {.features = {"test_fair"}, .date = DateTime::Utc(2026, 1, 5, 23), .zone = "Asia/Tokyo"});
  EXPECT_THAT((std::vector{Features::Runs("test_fair"), Features::Runs("test_tickets"), Features::Runs("test_circus")}),
              ElementsAre(true, true, false));
  EXPECT_EQ(Services::TimeProvider().Now().Day(), 6);
  EXPECT_EQ(Settings::Economy().startingBalance, 7) << "The server knows level and day";

  // Now it is midnight UTC and the server's second day, while Tokyo still has the 6th. The rule
  // for day 1 no longer holds after the restart.
  PassTime(base::TimeSpan::FromHours(1));
  RestartInPlace();
  EXPECT_NE(Settings::Economy().startingBalance, 7);
}

TEST_F(Beginnings, TheKillsFindThePaymentThatIsMadeBeforeItsMark) {
  StartAtHome(5, {.coins = 100});
  // Pays before it leaves its mark, on purpose for this test. A kill between the two makes the
  // next claim pay again: 100 + 50 + 50 = 200, against 150 for a single payment.
  const auto claim = [] {
    if (framework::Persistence::FileExists("claimed")) return;
    Give(rules::ItemType::Coins, Coins() + 50);
    framework::Persistence::WriteAllText("claimed", "yes");
  };
  std::set<int64_t> purses;
  KillAtEveryWrite(claim, [&] {
    claim();
    purses.insert(Coins());
  });
  EXPECT_THAT(purses, testing::IsSupersetOf({150, 200}));
}

void AskTwice(RegularPlayer& player) {
  // No habit answers this one, so the player has to close it to go on.
  ui::ShowGenericInfoPopup("News", "Nobody answers this.", "Fine", true);
  ui::ShowGenericConfirmationPopup("Fair", "Come along?", "Gladly", "Never", [&player] { ++player.diary["goes"]; }, {});
}

bool ComeAlong(RegularPlayer& player) {
  // False tells the player that this habit had nothing to answer.
  if (!player.Sees("Come along?")) return false;
  player.TapText("Gladly");
  player.Await("the question to go", [] { return !ScreenReader::Sees("Come along?"); });
  return true;
}

TEST_F(Beginnings, TheRegularPlayerFollowsAHabitAndClosesWhatNobodyAnswers) {
  const Habit fair("fair", {.answer = ComeAlong, .atHome = AskTwice});
  StartAtHome(3);
  WinTheNextLevel();
  // The question is asked at home, which the player may reach more than once.
  EXPECT_GE(diary["goes"], 1);
}

}  // namespace
}  // namespace app
