#include "rewards/win/win_rewards.h"

#include "base/json.h"
#include "contracts/session/end_game_data.h"
#include "economy/payments/payments.h"

namespace rewards {
namespace {

using economy::OwedReward;
using economy::SingleReward;

constexpr const char* owedKind = "WinReward";

void OweUnlessDeposited(const SingleReward& reward) {
  if (reward.amount < 1 || economy::RewardedImmediatelyAfterLevelWin(reward.type)) return;
  economy::Owe({.kind = owedKind, .details = base::ToJson(reward)}, economy::noMark);
}

void HandOver(const std::function<bool(const SingleReward&)>& isDue) {
  for (const OwedReward& owed : economy::AllOwed(owedKind)) {
    const auto reward = base::FromJson<SingleReward>(owed.details);
    if (!isDue(reward)) continue;
    economy::Settle(owed, [&] { WinFeature::TellEach([&](WinFeature& feature) { feature.Take(reward); }); });
  }
}

}  // namespace

WinRewards AskWinFeatures(const session::EndGameData& data) {
  WinRewards all;
  WinFeature::TellEach([&](WinFeature& feature) {
    if (const std::optional<WinReward> won = feature.RewardOf(data)) all.push_back(*won);
  });
  return all;
}

void OweWinRewards(const session::EndGameData& data, const WinRewards& ofFeatures) {
  session::Rewards all = data.LevelWonRewards;
  for (const WinReward& won : ofFeatures) all[won.reward.type] = won.reward;
  for (const auto& [type, reward] : all) OweUnlessDeposited(reward);
}

void HandOverWinReward(economy::RewardType type) {
  HandOver([type](const SingleReward& reward) { return reward.type == type; });
}

void HandOverAllWinRewards() {
  HandOver([](const SingleReward&) { return true; });
}

bool IsAWinRewardOwed() {
  return economy::FindOwed(owedKind).has_value();
}

}  // namespace rewards
