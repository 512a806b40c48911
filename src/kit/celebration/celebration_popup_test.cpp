/*
 * Opens popups in the rewards world and checks their look, their tracked events and the refusal of
 * a feature that has no celebration.
 */
#include "kit/celebration/celebration_popup.h"

#include <gmock/gmock.h>

#include "base/json_text.h"
#include "contracts/economy/game_feature.h"
#include "player_data/settings/celebration_popup_settings.h"
#include "rewards/testing/rewards_world.h"

namespace kit {
namespace {

using economy::GameFeature;
using testing::ElementsAre;
using testing::HasSubstr;

using Celebration = rewards::RewardsTest;

TEST_F(Celebration, IsTrackedWhenShownAndWhenTappedAway) {
  const auto popup = CelebrationPopup::Open(GameFeature::DiggingEvent, R"("Skin":"Regular")");
  EXPECT_TRUE(popup->Owner().Find("Festivities")->IsActive());
  Run(1);
  Tap("Picture");
  Run(1);
  // The reference turns false once the popup is gone.
  EXPECT_FALSE(popup);
  // Just the shown event carries the skin; the tap's JSON differs in its blanks too.
  EXPECT_THAT(
      tracking.events,
      ElementsAre(HasSubstr(base::Quoted(R"({"feature":"DiggingEvent","screen":"Congratulations","Skin":"Regular"})")),
                  HasSubstr(base::Quoted(R"({"feature": "DiggingEvent", "screen": "Congratulations"})"))));
}

TEST_F(Celebration, EachReportsItsOwnFeature) {
  const auto first = CelebrationPopup::Open(GameFeature::DailyTasks);
  CelebrationPopup::Open(GameFeature::TreatTrail);
  // TreatTrail was opened last, so a feature kept in one shared place would give the wrong name
  // here.
  first->Close();
  EXPECT_THAT(tracking.events.back(), HasSubstr("DailyTasks"));
}

TEST_F(Celebration, StaysPlainWithoutTheSettingAndIsRefusedForOtherFeatures) {
  EXPECT_THROW(CelebrationPopup::Open(GameFeature::Shop), base::ArgumentOutOfRangeError);
  // The refused feature left no half-opened popup behind.
  EXPECT_FALSE(ui::PopupManager::Instance().HasActivePopups());
  Settings::CelebrationPopupSettings().newPopupsEnabled = false;
  EXPECT_FALSE(CelebrationPopup::Open(GameFeature::DiceRoll)->Owner().Find("Festivities")->IsActive());
}

}  // namespace
}  // namespace kit
