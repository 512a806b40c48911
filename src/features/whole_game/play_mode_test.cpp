/*
 * Launches the game with a preset file named on the command line, and checks what the player then
 * finds. The fixture first starts an ordinary game at level 14 with 777 coins, so that a preset's
 * values stand out from it and a refused preset can be seen to leave it alone. Each launch with a
 * preset needs the running game to quit first and the file to be written before the start. The
 * last two tests need no game and ask the preset's lists and defaults directly.
 */
#include "contracts/devtools/play_mode.h"

#include <gmock/gmock.h>

#include "app/testing/regular_player.h"
#include "contracts/levels/level_progression_service.h"
#include "contracts/player_data/localization_settings.h"
#include "devtools/play_mode/preset_lists.h"
#include "engine/platform/files.h"
#include "features/end_of_content/end_of_content_data.h"
#include "features/friend_meter/friend_o_meter_settings.h"
#include "features/offers/timed_offer_popup.h"
#include "framework/context/build_flags.h"
#include "kit/home/home_screen.h"
#include "player_data/saves/player_data_service.h"
#include "player_data/sync/player_data_sync_service.h"

namespace whole_game {
namespace {

using testing::AllOf;
using testing::Contains;
using testing::HasSubstr;
using testing::SizeIs;

class PlayMode : public app::RegularPlayer {
 protected:
  // In a release build GTEST_SKIP returns from here before a game starts, and the test's body does
  // not run either.
  void SetUp() override {
    if (framework::GlobalContext::IsReleaseBuild) GTEST_SKIP();
    StartAtHome(14, {.features = {app::all}, .activities = {app::all}, .lessons = {app::all}, .coins = 777});
    Await("the saves to be sent", [] { return !Services::PlayerDataSync().IsAnythingDirty(); });
  }

  void StartFrom(std::string_view preset) {
    Quit();
    engine::Files::Replace(Folder() / "preset.json", preset);
    Launch({"-playMode", (Folder() / "preset.json").string()});
    Await("the home screen", IsAtHome);
    Run(3);
  }

  // A sighting is never taken back, so an offer that has closed again by the time of the check
  // still counts.
  void LookAround() override { hasSeenAnOffer |= SeesPopup<offers::TimedOfferPopup>(); }

  bool hasSeenAnOffer = false;
};

TEST_F(PlayMode, APresetGivesThatLevelThoseCoinsAndThatDay) {
  StartFrom(
      R"({"levelOrdinal": 60, "coins": 5000, "year": 2026, "month": 1, "day": 10, "hour": 12, "disableOffers": true,
      "disableCelebrationPopups": true, "locale": "de"})");
  EXPECT_EQ(LevelOrdinal(), 60);
  EXPECT_EQ(Coins(), 5000);
  EXPECT_EQ(Services::TimeProvider().UtcNow().Date(), base::DateTime::Utc(2026, 1, 10));
  EXPECT_FALSE(SeesAHint());
  EXPECT_TRUE(kit::HomeScreen::Current()->ButtonAt(kit::HomePlace::TugOfWar));
  EXPECT_TRUE(kit::HomeScreen::Current()->ButtonAt(kit::HomePlace::DailyTasks));
  WaitUntilHomeIsFree();
  EXPECT_FALSE(hasSeenAnOffer);

  // The day, the settings and the language must outlast a restart that is given no preset again.
  RestartInPlace();
  EXPECT_EQ(Services::TimeProvider().UtcNow().Date(), base::DateTime::Utc(2026, 1, 10));
  EXPECT_FALSE(Settings::FriendOMeterSettings().EnableFriendOMeterFinishFlow);
  EXPECT_EQ(Settings::Localization().forcedLocale, "de");
  Run(3);
  EXPECT_FALSE(SeesAHint());
  Quit();
  // This launch has no -playMode argument, so level 60 can only come from what the game has saved.
  Launch();
  EXPECT_EQ(LevelOrdinal(), 60);
}

// The expected numbers fit rounds of 20 levels with both counts from zero: the 35th level past the
// last has the offset 34, which is 1 * 20 + 14.
TEST_F(PlayMode, ALevelPastTheLastIsARound) {
  StartFrom(fmt::format(R"({{"levelOrdinal": {}}})", LastLevel() + 35));
  const auto place =
      Services::PlayerData().GetPersistedData<end_of_content::EndOfContentLevelProgressionData>().Value();
  EXPECT_EQ(place.LevelIndex, 14);
  EXPECT_EQ(place.ProgressionCycle, 1);
}

// 2027 is no leap year and so has no 29 February, and the last case is a misspelt key. Finding
// level 14 after each refusal shows that the fixture's game is still there.
TEST_F(PlayMode, AWrongValueIsRefusedByNameAndNothingIsDeleted) {
  const std::pair<const char*, const char*> cases[] = {{R"({"year": 2027, "month": 2, "day": 29})", "day"},
                                                       {R"({"month": 13})", "month"},
                                                       {R"({"tutorialToShow": 67})", "tutorialToShow"},
                                                       {R"({"areaProgressionIndex": 99})", "areaProgressionIndex"},
                                                       {R"({"coinz": 1})", "coinz"}};
  for (const auto& [preset, field] : cases) {
    Quit();
    engine::Files::Replace(Folder() / "preset.json", preset);
    BeginLaunch({"-playMode", (Folder() / "preset.json").string()});
    Run(5);
    EXPECT_THAT(TakeErrors(), Contains(HasSubstr(field)));
    EXPECT_EQ(LevelOrdinal(), 14);
  }
}

// The clock stands on 31 May 2025. Thirteen months are the current one and the twelve by name.
// February 2028 has no 31st, so its current day becomes the 29th, a Tuesday. The 32 entries for
// month 0 are the current day and the 31 that May has.
TEST(Preset, ItsListsFollowTheCalendar) {
  const base::ScopedClock clock(base::DateTime::Utc(2025, 5, 31, 12));
  EXPECT_THAT(devtools::MonthNames(), AllOf(SizeIs(13), Contains("Current - May")));
  const devtools::Choices leapFebruary = devtools::DayNames(2, 2028);
  EXPECT_EQ(leapFebruary.front(), "Current - 29 - Tuesday");
  EXPECT_EQ(leapFebruary.at(1), "1 - Tuesday");
  EXPECT_THAT(devtools::DayNames(0), SizeIs(32));
  EXPECT_THAT(devtools::TutorialNames(), SizeIs(65));
  EXPECT_TRUE(std::ranges::is_sorted(devtools::TutorialNames()));
}

// The test never sets levelOrdinal, yet expects 501 after the reset, next to the one value that it
// did set and that has to survive.
TEST(Preset, AResetKeepsOnlyTheProgression) {
  devtools::CustomPlayModeSettings preset;
  preset.progression = 1;
  preset.coins = 5;
  preset.ResetToDefaultValues();
  EXPECT_EQ(preset.progression, 1);
  EXPECT_EQ(preset.coins, 100'000);
  EXPECT_EQ(preset.levelOrdinal, 501);
}

}  // namespace
}  // namespace whole_game
