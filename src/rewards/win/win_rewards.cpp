#include "rewards/win/win_rewards.h"

#include <fmt/core.h>

#include "base/json.h"
#include "base/run_reporting.h"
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

void RefuseWhatNobodyPays(const SingleReward& won, const session::EndGameData& data) {
  const int32_t paid = session::AmountOf(data.LevelWonRewards, won.type);
  if (!economy::RewardedImmediatelyAfterLevelWin(won.type) || won.amount == paid) return;
  throw base::InvalidOperationError(
      fmt::format("A win tile shows {} {}, but the level pays {}: see WinFeature::RewardOf", won.amount,
                  base::TextOf(won.type), paid));
}

void HandOver(const std::function<bool(const SingleReward&)>& isDue) {
  for (const OwedReward& owed : economy::AllOwed(owedKind)) {
    base::RunReporting([&] {
      const auto reward = base::FromJson<SingleReward>(owed.details);
      const auto take = [&] { WinFeature::TellEach([&](WinFeature& feature) { feature.Take(reward); }); };
      if (isDue(reward)) economy::Settle(owed, take);
    });
  }
}

}  // namespace

WinRewards AskWinFeatures(const session::EndGameData& data) {
  WinRewards all;
  WinFeature::TellEach([&](WinFeature& feature) {
    const std::optional<WinReward> won = feature.RewardOf(data);
    if (!won) return;
    RefuseWhatNobodyPays(won->reward, data);
    all.push_back(*won);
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
