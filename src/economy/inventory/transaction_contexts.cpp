/*
 * Builds the contexts that say why items change hands, and the JSON details that go with some of
 * them. TransactionContext::For supplies the feature and the player's current level, InRound adds
 * the round, and the booster functions fill in the rest. The end of a level goes its own way and
 * takes round, level and coins from the fields of its struct. TransactionContextProvider binds the
 * booster functions to one round.
 */
#include "economy/inventory/transaction_contexts.h"

#include "base/json_text.h"
#include "economy/player_level.h"

namespace economy {
namespace {

using rules::ItemTransactionContext;

struct CoinBreakdown {
  int64_t level = 0;
  int64_t streaks = 0;
  int64_t cards = 0;
  int64_t stockpile = 0;
  int64_t ads = 0;
};

// The multiplier is written beside the amounts and not applied to them. A source that the caller
// leaves out goes in as 0.
std::string ToJson(const CoinBreakdown& coins, int32_t multiplier) {
  return base::JsonObjectBuilder()
      .Add("levelreward", coins.level)
      .Add("streakreward", coins.streaks)
      .Add("cardcollectreward", coins.cards)
      .Add("unusedcardsreward", coins.stockpile)
      .Add("adreward", coins.ads)
      .Add("multiplier", multiplier)
      .ToString();
}

ItemTransactionContext::Builder InRound(GameFeature feature, int64_t gameRoundId, std::string featureDetails) {
  return TransactionContext::For(feature).GameRoundId(gameRoundId).FeatureDetails(std::move(featureDetails));
}

}  // namespace

ItemTransactionContext::Builder TransactionContext::For(GameFeature feature) {
  return ItemTransactionContext::Builder()
      .GameFeature(static_cast<int32_t>(feature))
      .Progression(std::to_string(CurrentLevelOrdinal()));
}

ItemTransactionContext TransactionContext::CreateContext(GameFeature feature, base::OptionalText details) {
  return CreateContext(feature, std::nullopt, std::move(details));
}

ItemTransactionContext TransactionContext::CreateContext(GameFeature feature, base::OptionalText featureDetails,
                                                         base::OptionalText details) {
  return For(feature).FeatureDetails(std::move(featureDetails)).Details(std::move(details)).Build();
}

ItemTransactionContext TransactionContext::CreateCheatsContext() {
  // With two arguments the text lands in the context's details, not in its feature details.
  return CreateContext(GameFeature::Cheats, "CHEATS");
}

ItemTransactionContext BoostersTransactionContext::CreateBoosterPurchaseContext(int32_t multiplier, float discount,
                                                                                int64_t gameRoundId,
                                                                                std::string featureDetails) {
  base::JsonObjectBuilder details(base::Blanks::None);
  details.Add("multiplier", multiplier).AddBare("discount", base::JsonNumber(discount));
  return InRound(GameFeature::BoosterPurchase, gameRoundId, std::move(featureDetails))
      .Details(details.ToString())
      .Build();
}

// Has the same feature as a purchase; the feature details "Refund" are what tells the two apart.
ItemTransactionContext BoostersTransactionContext::CreateRefundBoostersContext(int64_t gameRoundId) {
  return InRound(GameFeature::BoosterPurchase, gameRoundId, "Refund").Build();
}

ItemTransactionContext BoostersTransactionContext::CreateUseBoosterContext(int64_t gameRoundId,
                                                                           std::string featureDetails) {
  return InRound(GameFeature::BoosterUsed, gameRoundId, std::move(featureDetails)).Build();
}

// Counts as a use of a booster in the same round, told from a real use by its feature details.
ItemTransactionContext BoostersTransactionContext::CreateBoostersUndoContext(int64_t gameRoundId) {
  return CreateUseBoosterContext(gameRoundId, "returned_item");
}

ItemTransactionContext EndLevelTransactionContext::CreateEndLeveContext() const {
  // Does not start from For, which would enter the player's current level. That may differ from
  // the level of the round that ended, so levelOrdinal is used.
  return ItemTransactionContext::Builder()
      .GameFeature(static_cast<int32_t>(GameFeature::EndLevelReward))
      .GameRoundId(gameRoundId)
      .Progression(std::to_string(levelOrdinal))
      .Build();
}

ItemTransactionContext EndLevelTransactionContext::CreateQuitLevelCoinsRewardContext() const {
  ItemTransactionContext context = CreateEndLeveContext();
  // A round that was quit pays for streaks and cards, so the level and stockpile shares stay 0.
  // The details are set on the finished context, which leaves the shared part to
  // CreateEndLeveContext.
  context.Details = ToJson({.streaks = coinsEarnedFromStreaks, .cards = coinsEarnedFromCards}, multiplier);
  return context;
}

std::string EndLevelTransactionContext::CreateCoinsRewardDetails() const {
  // The level's own share is what remains of the total: 100 coins with 20 from streaks, 15 from
  // cards and 5 from the stockpile leave 60, and the four parts add up to 100 again. The total
  // must therefore include the parts, or the share turns out too low and even negative.
  const int64_t level = levelWonCoins - coinsEarnedFromStreaks - coinsEarnedFromCards - coinsEarnedFromStockpile;
  // Filled by position, so this depends on the order of the fields in CoinBreakdown; ads stay 0.
  return ToJson({level, coinsEarnedFromStreaks, coinsEarnedFromCards, coinsEarnedFromStockpile}, multiplier);
}

std::string EndLevelTransactionContext::CreateEndLevelRewardDetails() const {
  return base::JsonObjectBuilder(base::Blanks::None).Add("multiplier", multiplier).ToString();
}

std::string EndLevelTransactionContext::CreateEndLevelAdsCoinsRewardDetails(int32_t adsRewardCoins) const {
  return ToJson({.ads = adsRewardCoins}, multiplier);
}

// Purchases made through the provider pass a discount of 1 and name the item in the feature
// details.
ItemTransactionContext TransactionContextProvider::CreateBoosterPurchaseContext(int32_t multiplier,
                                                                                rules::ItemType purchasedItem) {
  return BoostersTransactionContext::CreateBoosterPurchaseContext(multiplier, 1, gameRoundId,
                                                                  base::TextOf(purchasedItem));
}

ItemTransactionContext TransactionContextProvider::CreateUseBoosterContext(bool isEgp) {
  return BoostersTransactionContext::CreateUseBoosterContext(gameRoundId, isEgp ? "EGP" : "InGame");
}

ItemTransactionContext TransactionContextProvider::CreateItemTransactionContextUseBoosterUndo() {
  return BoostersTransactionContext::CreateBoostersUndoContext(gameRoundId);
}

}  // namespace economy
