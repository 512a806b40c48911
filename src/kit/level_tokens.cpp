/*
 * Sets a token balance to a wanted amount, and carries a level's tokens into its rewards and popup
 * tiles. AddWinTokens stores them in the data of the won level and RewardOf reads them back from
 * there, while LossOf works the amount out anew.
 */
#include "kit/level_tokens.h"

#include "levels/data/level_data.h"

namespace kit {

void SetTokens(rules::ItemType token, int64_t wanted, const rules::ItemTransactionContext& context,
               const economy::Mark& mark) {
  const int64_t missing = wanted - economy::BalanceAfterPayments(token);
  // With 5 held and 3 wanted, missing is -2 and 2 are spent. If nothing is missing, or the
  // spending fails, Grant gets an empty bundle with the same mark.
  if (missing < 0 && economy::Spend({{token, -missing}}, context, mark)) return;
  economy::Grant(
      missing > 0 ? economy::RewardBundle::CreateSingleItemBundle({token, missing}) : economy::RewardBundle(), context,
      mark);
}

LevelTokens::LevelTokens(economy::RewardType type, Places places, Amount amount)
    : LevelFeature(places.order),
      WinFeature(places.win),
      LoseFeature(places.lose),
      type(type),
      amount(std::move(amount)) {}

void LevelTokens::AddWinTokens(session::EndGameData& data, int32_t multiplier) const {
  const int32_t tokens = amount(data) * multiplier;
  if (tokens > 0) session::SetReward(data.LevelWonRewards, type, tokens);
}

std::optional<rewards::WinReward> LevelTokens::RewardOf(const session::EndGameData& data) {
  const int32_t tokens = session::AmountOf(data.LevelWonRewards, type);
  if (tokens < 1) return {};
  return rewards::WinReward{.reward = {type, tokens}};
}

std::optional<rewards::Loss> LevelTokens::LossOf(const session::EndGameData& data) const {
  // AddWinTokens is given its multiplier, but here it comes from the level's starting options: 4
  // tokens at 3 make a loss of 12.
  const int32_t tokens = amount(data) * data.LevelData->StartingGameOptions->Multiplier;
  if (tokens < 1) return {};
  return rewards::Loss{.reward = economy::SingleReward(type, tokens)};
}

}  // namespace kit
