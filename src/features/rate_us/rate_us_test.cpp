/*
 * Plays through the review request as a player would: lose a level, come home, answer the popup,
 * and come back later. The first two stories count the wait in levels, and the last one counts it
 * in days and talks to the service directly. IsAskedAfter is the shared step, and leaves the popup
 * open when it returns true, so the story has to answer it before going on.
 */
#include <gmock/gmock.h>

#include "app/testing/scripted_player.h"
#include "features/rate_us/rate_us_popup.h"
#include "features/rate_us/rate_us_service.h"
#include "player_data/api/all_player_data_dto.h"
#include "player_data/settings/service_settings.h"
#include "player_data/sync/server_sections.h"
#include "sdk/host/ystra_device_info_service.h"

namespace rate_us {
namespace {

using base::TimeSpan;

class RateUs : public app::Story {
 protected:
  bool IsAskedAfter(int32_t level) {
    JumpIntoLevel(level);
    GiveUp();
    Run(3);
    return SeesPopup<RateUsPopup>();
  }
  void Restart() {
    Run(2);
    Quit();
    Launch();
    WaitForHome();
  }
};

// The request is put off after level 37. Level 77 is still too early, and 78 is the first that
// brings it back.
TEST_F(RateUs, NotNowWaitsFortyLevelsAndAReviewEndsIt) {
  StartAtHome(36, {.features = {"rate_us"}});
  EXPECT_FALSE(IsAskedAfter(36));
  ASSERT_TRUE(IsAskedAfter(37));
  Tap("NotNowButton");
  Restart();
  EXPECT_FALSE(IsAskedAfter(77));
  ASSERT_TRUE(IsAskedAfter(78));
  Tap("RateButton");
  Run(1);
  EXPECT_FALSE(CanTap("Sheet/Send"));
  Tap("Sheet/Star5");
  Tap("Sheet/Send");
  WaitForNoPopup();
  // 119 is 41 levels after 78, the same distance that brought the popup back before, so the review
  // must be what keeps it away.
  EXPECT_FALSE(IsAskedAfter(119));
}

TEST_F(RateUs, AReviewThatFailsOfflineIsAskedForAgainAndTheTickEndsIt) {
  StartAtHome(37, {.features = {"rate_us"}});
  ASSERT_TRUE(IsAskedAfter(37));
  Services::GetService<sdk::YstraDeviceInfoService>().ForceOffline();
  Tap("RateButton");
  EXPECT_THAT(TakeErrors(), testing::Contains(testing::HasSubstr("In-app review failed")));
  Restart();
  // The same level asks again, so the failed review has not started a wait.
  ASSERT_TRUE(IsAskedAfter(37));
  Tap("DontAskAgainToggle");
  Tap("RateUsPopup/CloseButton");
  WaitForNoPopup();
  EXPECT_FALSE(IsAskedAfter(119));
}

TEST_F(RateUs, DaysAreCountedFromTheAnswerAlsoAfterATripToTheServer) {
  StartAtHome(37, {.features = {"rate_us"}, .zone = "Asia/Tokyo"});
  Settings::RateUsSettings().rateUsDelayCondition = player_data::RateUsAskAgainConditionEnum::AfterDays;
  Services::RateUsService().SetState(RateUsState::NotNow);
  auto& saves = Services::GetService<player_data::PlayerDataService>();
  const player_data::ServerSection& section = *player_data::ServerSection::Find("RateUsUserData");
  player_data::AllPlayerDataDto record;
  section.send(saves, record);
  section.apply(record, saves);

  // One minute short of 14 days, then one minute past. Tokyo is nine hours ahead of UTC, so a
  // mix-up of local and universal time would miss this two-minute window.
  PassTime(TimeSpan::FromDays(14) - TimeSpan::FromMinutes(1));
  EXPECT_FALSE(Services::RateUsService().CanAsk());
  PassTime(TimeSpan::FromMinutes(2));
  EXPECT_TRUE(Services::RateUsService().CanAsk());
}

}  // namespace
}  // namespace rate_us
