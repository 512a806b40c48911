/*
 * Drives the kit's views inside real popup templates: a test opens a screen, feeds it samples,
 * clicks or time, and then reads texts, shares, states or boxes. Time passes only through `Run`
 * and `Step`, so what a view does over several frames has to be given its seconds before it is
 * checked.
 */
#include <gmock/gmock.h>

#include "engine/canvas/ui_transform.h"
#include "engine/widgets/button.h"
#include "engine/widgets/slider.h"
#include "kit/views/info_popup.h"
#include "kit/views/testing/sample_views.h"
#include "kit/views/time_tag.h"
#include "rewards/testing/rewards_world.h"
#include "ui/controls/state_root.h"
#include "ui/tooltips/tooltip.h"

namespace kit {
namespace {

using engine::Ref;
using engine::SceneObject;
using testing::ElementsAre;

class Views : public rewards::RewardsTest {
 protected:
  static SceneObject& Open(std::string_view templet) {
    SceneObject& screen = ui::PopupManager::Instance().Open<ui::OstrelPopupController>(templet)->Owner();
    // Gives the popup a second to settle before a test looks at it or taps it.
    Run(1);
    return screen;
  }

  // In screen space, so that boxes of nodes with different parents can be compared.
  static engine::Rect BoxOf(const SceneObject& node) { return engine::UiTransform::Of(node).ScreenBox(); }
};

TEST_F(Views, ATimeTagCountsDownAndEndsOnce) {
  const auto tag = Open("kit_event").FirstBelow<TimeTag>();
  int ends = 0;
  tag->Ended.AddListener([&] { ++ends; });
  tag->CountDownTo(Services::TimeProvider().UtcNow() + base::TimeSpan::FromSeconds(62));
  EXPECT_EQ(TextOf("TimeTag"), "1m 2s");
  // 61 of the 62 seconds leave one, so nothing has ended yet. The four after that run well past
  // the end, which shows that later updates don't emit again.
  Run(61);
  EXPECT_EQ(ends, 0);
  Run(4);
  EXPECT_EQ(TextOf("TimeTag"), "Finished");
  EXPECT_EQ(ends, 1);
}

TEST_F(Views, TheInformationSignOpensTheRulesOnce) {
  const auto sign = Open("kit_event").Find("InfoButton")->Get<engine::Button>();
  sign->Click();
  // The second click comes before a frame has passed, and must not open the rules twice: the two
  // popups counted are the event's and one of the rules.
  sign->Click();
  Run(1);
  EXPECT_EQ(ui::PopupManager::Instance().ActivePopups().size(), 2U);
  Tap("DoneButton");
  Run(1);
  EXPECT_FALSE(ui::PopupManager::Instance().HasPopupOfType<InfoPopup>());
  // Once the rules are closed, the sign has to work again.
  Tap("InfoButton");
  EXPECT_TRUE(ui::PopupManager::Instance().HasPopupOfType<InfoPopup>());
}

TEST_F(Views, EachMilestoneHasTheSameStretchOfTheBar) {
  const auto track = Open("kit_event").FirstBelow<MilestoneBar>();
  track->SetStops(SampleStops());
  // Four stops take a quarter of the bar each, however far apart their points are. 15 is half way
  // to 30, so half of the first quarter; 600 is half way from 200 to 1,000, so 0.75 + 0.125.
  // Points below zero or beyond the last stop are held at the ends.
  for (const auto& [points, share] : {std::pair{-5, 0.0}, {15, 0.125}, {60, 0.5}, {600, 0.875}, {5000, 1.0}}) {
    track->SetPoints(points);
    EXPECT_NEAR(track->Owner().FirstBelow<engine::Slider>()->Share(), share, 1e-4) << points;
  }
}

TEST_F(Views, AFillingBarReachesItsMilestonesInOrderAndOffersThem) {
  const auto track = Open("kit_event").FirstBelow<MilestoneBar>();
  std::vector<int> reached;
  track->Reached.AddListener([&](int index) { reached.push_back(index); });
  track->ClaimClicked.AddListener([&](int index) { track->SetClaimed(index); });
  // 40 is already past the stop at 30, so the filling reports only the indices 1 and 2.
  track->SetPoints(40);
  track->SetStops(SampleStops());
  track->AnimateTo(200);
  Run(2);
  EXPECT_THAT(reached, ElementsAre(1, 2));
  // The click reaches the listener above, which marks stop 1 as claimed. Stop 0 is claimed in the
  // samples, stop 2 is reached exactly at 200, and stop 3 is still ahead at 1,000.
  track->StopNode(1)->Find("ClaimButton")->Get<engine::Button>()->Click();
  std::vector<std::string> states;
  for (int i = 0; i < 4; ++i) states.push_back(track->StopNode(i)->Get<ui::StateRoot>()->State());
  EXPECT_THAT(states, ElementsAre("Claimed", "Claimed", "Claimable", "Ahead"));
}

TEST_F(Views, OnlyAChestSaysWhatItHolds) {
  const auto view = Open("kit_event").Find("Chest")->Get<RewardView>();
  std::vector<std::string> amounts;
  const auto listening = context.Listen<ui::TooltipShowEvent>([&](const ui::TooltipShowEvent& event) {
    for (const auto& item : event.Data.TooltipItems) amounts.push_back(item->Quantity());
  });
  // The single item must show no tooltip, so the three amounts expected below all come from the
  // bundle of three.
  for (const size_t count : {1U, 3U}) {
    view->Show(economy::RewardBundle::CreateItemBundle(rewards::SomeRewards(count)));
    Tap("Chest");
    Run(0.5f);
  }
  EXPECT_THAT(amounts, ElementsAre("2,500", "1", "2"));
}

TEST_F(Views, ALeaderboardKeepsThePlayerInViewAndADividerInItsPlace) {
  const SceneObject& screen = Open("kit_board");
  const auto board = screen.FirstBelow<Leaderboard>();
  const Ref<SceneObject> divider = screen.Find("Falling");
  board->PutBelow(7, divider);
  // One place far down the list and one near its top, so the board has to scroll to the player
  // both times.
  for (const int place : {15, 2}) {
    board->Show(SampleRanking(16, place));
    Step();
    const Ref<ui::ListItem> own = board->ActiveViews()[static_cast<size_t>(place - 1)];
    EXPECT_TRUE(BoxOf(board->Owner()).Contains(BoxOf(own->Owner()).Center()));
    // A greater y is higher on the screen: the seventh row is above the divider and the eighth
    // below it.
    EXPECT_GT(BoxOf(board->ActiveViews()[6]->Owner()).y, BoxOf(*divider).y);
    EXPECT_LT(BoxOf(board->ActiveViews()[7]->Owner()).y, BoxOf(*divider).y);
  }
  // With seven rows nothing would stand below the divider, so it is switched off.
  board->Show(SampleRanking(7, 2));
  EXPECT_FALSE(divider->IsActive());
}

}  // namespace
}  // namespace kit
