/*
 * Reads and writes rewards by type, and turns the way a level ended into the reason for analytics.
 * Cheating counts only with a win; any other end is QuitButton.
 */
#include "contracts/session/end_game_data.h"

namespace session {

int32_t AmountOf(const Rewards& rewards, economy::RewardType type) {
  const economy::SingleReward* reward = rewards.Find(type);
  return reward ? reward->amount : 0;
}

void SetReward(Rewards& rewards, economy::RewardType type, int32_t amount) {
  rewards[type] = economy::SingleReward(type, amount);
}

GameEndReason EndGameData::ToGameEndReason() const {
  if (Reason != FinishedGameReasonType::Win) return GameEndReason::QuitButton;
  return Cheated ? GameEndReason::Cheat : GameEndReason::Victory;
}

}  // namespace session
