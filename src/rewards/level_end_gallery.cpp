/*
 * Stages the win and lose popups in their variants, one gallery entry for each. An entry calls a
 * helper of the world, which shows the town, fills in an outcome and opens the popup, while fake
 * features supply fixed answers. What a popup reads as it opens, such as balances, settings,
 * services and features, has to be in place before that call.
 */
#include <list>

#include "contracts/economy/inventory_service.h"
#include "engine/testing/gallery.h"
#include "player_data/settings/gameplay_settings.h"
#include "rewards/lose/lose_feature.h"
#include "rewards/lose/lose_popup_controller.h"
#include "rewards/testing/rewards_world.h"
#include "rewards/win/level_win_popup_controller.h"
#include "rewards/win/win_feature.h"

namespace rewards {
namespace {

using economy::RewardType;
using levels::LevelDifficulty;
using Reason = session::FinishedGameReasonType;

struct WonToken final : WinFeature {
  explicit WonToken(economy::SingleReward reward) : WinFeature(WinPlace::NoTile), reward(reward) {}
  std::optional<WinReward> RewardOf(const session::EndGameData&) override { return WinReward{reward}; }

  economy::SingleReward reward;
};

// Serves both layouts of the lose popup: `loss` becomes a reward tile, `streak` a streak view.
// Accepting the stake on any outcome makes the multiplier's stamp appear.
struct AtStake final : LoseFeature {
  AtStake(Loss loss, RunningStreak streak) : LoseFeature(LosePlace::NoTile), loss(std::move(loss)), streak(streak) {}
  std::optional<Loss> LossOf(const session::EndGameData&) const override { return loss; }
  std::optional<RunningStreak> Streak() const override { return streak; }
  bool AcceptsStakeOn(const session::EndGameData&) const override { return true; }

  Loss loss;
  RunningStreak streak;
};

class LevelEndWorld : public RewardsWorld {
 public:
  void ShowWin(LevelDifficulty difficulty, int cardsLeft = 4, int multiplier = 1,
               const std::vector<economy::SingleReward>& ofFeatures = {}) {
    ShowTown();
    const auto data = Outcome(Reason::Win, multiplier);
    data->UserFacingLevelDifficulty = difficulty;
    data->CardsLeftInStockpile = cardsLeft;
    data->EndOfContentCurrentRound = 7;
    if (difficulty == LevelDifficulty::Bonus) session::SetReward(data->BonusLevelRewards, RewardType::Coins, 12'000);
    // A list leaves its elements where they are as more are added, whereas a growing vector would
    // move the features to new addresses.
    std::list<WonToken> tokens;
    for (const economy::SingleReward& reward : ofFeatures) {
      // The reward is entered twice: in the outcome as something won, and in a feature that names
      // it when asked.
      session::SetReward(data->LevelWonRewards, reward.type, reward.amount);
      tokens.emplace_back(reward);
    }
    LevelWinPopupController::Show(data, AskWinFeatures(*data))->ShowCompletedInfo();
    Run(1.2f);
  }

  void ShowLose(Reason reason, LevelDifficulty difficulty, int multiplier = 1) {
    ShowTown();
    // Has to come before `Show`, which reads the real balance once for the coin label.
    Services::Inventory().GetCoins().SetBalance(12'450, nullptr);
    const auto data = Outcome(reason, multiplier);
    data->UserFacingLevelDifficulty = difficulty;
    LosePopupController::Show(data);
  }

  void ShowLoseWithFeatures(bool stressesStreaks) {
    // Chooses the layout: when true, the streak views replace the reward tiles, because the
    // features below do have streaks running.
    Settings::Gameplay().LoseStreakPopupEnabled = stressesStreaks;
    // Declared out of event order on purpose of no consequence: the streak layout sorts them into
    // EpisodeRace, GlobeTrotting, OnFire. Locals live long enough, as the popup asks its features
    // within `Show`.
    const AtStake quest({.reward = {{RewardType::RedCardsQuest, 14}}, .milestone = {{rules::ItemType::WildCard, 2}}},
                        {StreakEvent::GlobeTrotting, 0.7f});
    const AtStake race({.picture = "home-race", .text = "3/7"}, {StreakEvent::EpisodeRace, 0.4f});
    // Has a stage in place of progress, so its view shows no bar.
    const AtStake fire({.picture = "booster-on-fire", .text = "2"}, {.event = StreakEvent::OnFire, .stage = 2});
    ShowLose(Reason::Retry, LevelDifficulty::Easy, 2);
  }
};

// clang-format off
GALLERY(LevelEndWorld, win) { ShowWin(LevelDifficulty::Easy); }
// The `_super` entries differ from their partners only in having 0 cards left in the stockpile
// instead of 4.
GALLERY(LevelEndWorld, win_super) { ShowWin(LevelDifficulty::Easy, 0); }
GALLERY(LevelEndWorld, win_hard) { ShowWin(LevelDifficulty::Hard); }
GALLERY(LevelEndWorld, win_hard_super) { ShowWin(LevelDifficulty::Hard, 0); }
GALLERY(LevelEndWorld, win_superhard) { ShowWin(LevelDifficulty::SuperHard); }
GALLERY(LevelEndWorld, win_superhard_super) { ShowWin(LevelDifficulty::SuperHard, 0); }
GALLERY(LevelEndWorld, win_bonus) { ShowWin(LevelDifficulty::Bonus); }
GALLERY(LevelEndWorld, win_bonus_super) { ShowWin(LevelDifficulty::Bonus, 0); }
GALLERY(LevelEndWorld, lose) { ShowLose(Reason::Quit, LevelDifficulty::Easy); }
// Hard selects the template `level_lose_hard`, and Retry the retry title and button caption.
GALLERY(LevelEndWorld, lose_hard) { ShowLose(Reason::Retry, LevelDifficulty::Hard); }
GALLERY(LevelEndWorld, lose_superhard) { ShowLose(Reason::Quit, LevelDifficulty::SuperHard); }
GALLERY(LevelEndWorld, lose_with_features) { ShowLoseWithFeatures(false); }
// clang-format on

GALLERY(LevelEndWorld, win_end_of_content) {
  context.Add<levels::IEndOfContentMode, EndOfContent>();
  ShowWin(LevelDifficulty::Hard);
}

GALLERY(LevelEndWorld, win_with_features) {
  using enum RewardType;
  ShowWin(LevelDifficulty::Easy, 4, 2,
          {{RedCardsQuest, 28}, {DiggingSpoon, 4}, {Dices, 2}, {VuDaZuzuroTokens, 2}, {Passport, 6}});
}

GALLERY(LevelEndWorld, lose_end_of_content) {
  // The service must be there before the popup opens, since the template is chosen then. It takes
  // precedence over Hard, so the template is `level_lose_end_of_content`.
  context.Add<levels::IEndOfContentMode, EndOfContent>();
  ShowLose(Reason::Quit, LevelDifficulty::Hard);
}

GALLERY(LevelEndWorld, lose_streaks) {
  ShowLoseWithFeatures(true);
}

}  // namespace
}  // namespace rewards
