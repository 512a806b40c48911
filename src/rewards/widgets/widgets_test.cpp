/*
 * Drives the widgets through built scenes with taps and simulated time, and checks the values,
 * texts and positions that result.
 */
#include <gmock/gmock.h>

#include "engine/canvas/ui_transform.h"
#include "rewards/testing/rewards_world.h"
#include "rewards/widgets/progress_bars.h"

namespace rewards {
namespace {

using Widgets = RewardsTest;

TEST_F(Widgets, ALinearBarLooksEmptyOrFullOnlyWhenItIs) {
  const auto bar = Build("Bar : kit/bar +LinearProgressBar minFill=0.1 maxFill=0.9")->Get<LinearProgressBar>();
  // One value below the lower limit, the two exact ends, and one above the upper limit.
  for (const auto& [given, shown] : {std::pair(0.05f, 0.1f), {0.0f, 0.0f}, {1.0f, 1.0f}, {0.95f, 0.9f}}) {
    bar->SetValue(given);
    EXPECT_FLOAT_EQ(bar->GetValue(), shown);
  }
}

TEST_F(Widgets, ACollectionBarOffersItsRewardWhenItHasCountedToTheEnd) {
  const auto bar = Build(R"(
Screen layer=UI +Canvas +CollectionProgressBar progressBar=Bar progressLabel=Words
  Bar : kit/bar +LinearProgressBar
  ClaimButton : kit/button at=0,-300
)")
                       ->Get<CollectionProgressBar>();
  std::vector<int32_t> claimed;
  const base::Subscription listening = Services::EventBus().Listen<ProgressBarClaimClickedEvent>(
      [&](const auto& click) { claimed.push_back(click.CurrentAmount); });
  bar->SetMaxAmount(10);
  bar->SetFullProgressBarText("Done");
  bar->SetAmount(7);
  // The refused maximum must leave the bar as it was, which the 7/10 below confirms.
  EXPECT_THROW(bar->SetMaxAmount(0), base::ArgumentError);
  EXPECT_EQ(TextOf("Words"), "7/10");
  EXPECT_FALSE(bar->Owner().Find("ClaimButton")->IsActive());

  bar->AnimateAmountTo(10);
  // A little longer than the animation's one second, so that the count has reached 10 and the
  // claim button is there to tap.
  Run(1.1f);
  EXPECT_EQ(TextOf("Words"), "Done");
  Tap("ClaimButton");
  EXPECT_THAT(claimed, testing::ElementsAre(10));
}

TEST_F(Widgets, TheStreaksInfoTurnsItsPagesAndRemovesItself) {
  const auto popup = Build("Info : streaks_info_popup", Build("Canvas layer=UI +Canvas"));
  Run(1);
  // The order matters: going back to 0 shows something only after the first page turn has moved
  // the content.
  for (const auto& [button, x] : {std::pair("NextPageButton", -1330.0f), {"PrevPageButton", 0.0f}}) {
    Tap(button);
    // Outlasts the half second that a page takes to turn.
    Run(0.6f);
    EXPECT_FLOAT_EQ(engine::UiTransform::Of(*popup->Find("Content")).AnchoredPosition().x, x);
  }
  Tap("CloseButton");
  // Gives the destruction a step to take effect before the reference is tested.
  Step();
  EXPECT_FALSE(popup);
}

}  // namespace
}  // namespace rewards
