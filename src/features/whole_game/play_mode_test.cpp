#include "contracts/devtools/play_mode.h"

#include <gmock/gmock.h>

#include "app/testing/scripted_player.h"
#include "contracts/levels/level_progression_service.h"
#include "engine/platform/files.h"
#include "features/end_of_content/end_of_content_data.h"
#include "framework/context/build_flags.h"
#include "kit/home/home_screen.h"
#include "player_data/saves/player_data_service.h"
#include "player_data/sync/player_data_sync_service.h"

namespace whole_game {
namespace {

using testing::Contains;
using testing::HasSubstr;

class PlayMode : public app::Story {
 protected:
  void SetUp() override {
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
};

TEST_F(PlayMode, APresetGivesThatLevelThoseCoinsAndThatDay) {
  if (framework::GlobalContext::IsReleaseBuild) GTEST_SKIP();
  StartFrom(
      R"({"levelOrdinal": 60, "coins": 5000, "year": 2026, "month": 1, "day": 10, "hour": 12, "disableOffers": true})");
  EXPECT_EQ(LevelOrdinal(), 60);
  EXPECT_EQ(Coins(), 5000);
  EXPECT_EQ(Services::TimeProvider().UtcNow().Date(), base::DateTime::Utc(2026, 1, 10));
  EXPECT_FALSE(SeesAHint());
  EXPECT_TRUE(kit::HomeScreen::Current()->ButtonAt(kit::HomePlace::TugOfWar));

  RestartInPlace();
  EXPECT_EQ(Services::TimeProvider().UtcNow().Date(), base::DateTime::Utc(2026, 1, 10));
  Quit();
  Launch();
  EXPECT_EQ(LevelOrdinal(), 60);
}

TEST_F(PlayMode, ALevelPastTheLastIsARound) {
  if (framework::GlobalContext::IsReleaseBuild) GTEST_SKIP();
  StartFrom("{}");
  const auto place =
      Services::PlayerData().GetPersistedData<end_of_content::EndOfContentLevelProgressionData>().Value();
  EXPECT_EQ(place.LevelIndex, 14);
  EXPECT_EQ(place.ProgressionCycle, 1);
}

TEST_F(PlayMode, AWrongValueIsRefusedByNameAndNothingIsDeleted) {
  if (framework::GlobalContext::IsReleaseBuild) GTEST_SKIP();
  const std::pair<const char*, const char*> cases[] = {{R"({"month": 2, "day": 30})", "day"},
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

TEST_F(PlayMode, APlayersBuildIgnoresIt) {
  if (!framework::GlobalContext::IsReleaseBuild) GTEST_SKIP();
  StartFrom("{}");
  EXPECT_EQ(LevelOrdinal(), 14);
}

}  // namespace
}  // namespace whole_game
