/*
 * Opens the lose popup with made-up outcomes and checks its ways out, its list of rewards and its
 * choice between rewards and streaks. The fake feature is never handed to the popup; being alive
 * while the popup opens is enough for it to be asked.
 */
#include <gmock/gmock.h>

#include "engine/testing/finger.h"
#include "player_data/settings/gameplay_settings.h"
#include "rewards/hand_out/reward_controller.h"
#include "rewards/lose/lose_feature.h"
#include "rewards/lose/lose_popup_controller.h"
#include "rewards/testing/rewards_world.h"
#include "telemetry/gui_ids.h"

namespace rewards {
namespace {

using economy::RewardType;
using testing::ElementsAre;
using testing::HasSubstr;
using Reason = session::FinishedGameReasonType;

using LosePopup = RewardsTest;

// Offers `amount` dices as its loss, so the amount tells the tiles apart. `streak` starts empty
// and is set by a test when one should run.
struct Feature final : LoseFeature {
  Feature(LosePlace place, int32_t amount) : LoseFeature(place), amount(amount) {}
  std::optional<Loss> LossOf(const session::EndGameData&) const override { return Loss{{{RewardType::Dices, amount}}}; }
  std::optional<RunningStreak> Streak() const override { return streak; }

  int32_t amount;
  std::optional<RunningStreak> streak;
};

TEST_F(LosePopup, OnlyTheContinueButtonGivesTheLevelUp) {
  struct Case {
    Reason reason;
    std::string button;
    std::string action;
    telemetry::GuiElement tracked;
  };
  using telemetry::GuiElement;
  // An empty button name stands for a tap outside the popup, which closes it without an action and
  // is tracked like the close button.
  for (const Case& each : {Case{Reason::Quit, "ContinueButton", "continue", GuiElement::QuitButton},
                           Case{Reason::Retry, "ContinueButton", "continue", GuiElement::TryAgainButton},
                           Case{Reason::Quit, "BackButton", "back", GuiElement::BackButton},
                           Case{Reason::Quit, "CloseButton", "", GuiElement::CloseButton},
                           Case{Reason::Retry, "", "", GuiElement::CloseButton}}) {
    SCOPED_TRACE(each.button);
    std::string actions;
    const auto giveUp = [&] {
      // Clears the action from inside itself, so the popup has to keep the running callable alive.
      LosePopupController::ClearContinueAction();
      actions += "continue";
    };
    const auto popup = LosePopupController::Show(Outcome(each.reason), giveUp, [&] { actions += "back"; });
    Run(1);
    // Discards the event for showing the popup, so that only the tap's own event is counted.
    tracking.events.clear();
    // Taps twice in a row: the second tap must neither run the action nor track anything again.
    for (int taps = 0; taps < 2; ++taps) each.button.empty() ? engine::Finger::Tap(engine::Vec2(9)) : Tap(each.button);
    Run(1);

    EXPECT_FALSE(popup);
    EXPECT_EQ(actions, each.action);
    ASSERT_EQ(tracking.events.size(), 1u);
    EXPECT_THAT(tracking.events[0], HasSubstr("18," + std::to_string(static_cast<int>(each.tracked)) + ","));
    EXPECT_THAT(tracking.events[0], HasSubstr(each.reason == Reason::Retry ? "retry" : "quit"));
  }
}

TEST_F(LosePopup, ItListsWhatAWinWouldPayAndThenTheFeaturesInTheirOrder) {
  const Feature dice(LosePlace::DiceRoll, 8);
  const Feature quest(LosePlace::Quest, 9);
  const auto data = Outcome(Reason::Quit, 3);
  // Bonus coins make this a bonus level, which is why Hard below adds no suffix to the path.
  session::SetReward(data->BonusLevelRewards, RewardType::Coins, 50);
  data->UserFacingLevelDifficulty = levels::LevelDifficulty::Hard;
  EXPECT_EQ(LosePopupController::GetLosePopupPath(*data), "level_lose") << "A bonus level is never hard";

  std::vector<int32_t> amounts;
  for (const auto& tile : LosePopupController::Show(data)->Owner().Below<RewardController>())
    amounts.push_back(tile->Amount());
  // First 9 stars, then 3800 coins with the 50 bonus coins in them. The quest's 9 precedes the
  // dices' 8 although the dice feature was created first, so the place decides.
  EXPECT_THAT(amounts, ElementsAre(9, 3800, 9, 8));
}

TEST_F(LosePopup, StreaksTakeThePlaceOfTheRewardsOnlyWhileOneRunsAndThatIsSwitchedOn) {
  Feature race(LosePlace::EpisodeRace, 1);
  Feature fire(LosePlace::OnFire, 1);
  const auto body = [](bool isSwitchedOn) {
    Settings::Gameplay().LoseStreakPopupEnabled = isSwitchedOn;
    const auto popup = LosePopupController::Show(Outcome(Reason::Quit));
    // A reward tile exists only in the ordinary layout; without one, the subtitle of the streak
    // layout is returned.
    const std::string text = popup->Owner().FirstBelow<RewardController>() ? "rewards" : TextOf("SubtitleText");
    popup->Close();
    Run(1);
    return text;
  };
  // Switched on, but neither feature has a streak yet, so the rewards stay.
  EXPECT_EQ(body(true), "rewards");
  race.streak = {StreakEvent::EpisodeRace, 0.5f};
  EXPECT_EQ(body(false), "rewards");
  EXPECT_THAT(body(true), HasSubstr("streak would"));
  fire.streak = {.event = StreakEvent::OnFire, .stage = 2};
  EXPECT_THAT(body(true), HasSubstr("streaks would"));
}

}  // namespace
}  // namespace rewards
