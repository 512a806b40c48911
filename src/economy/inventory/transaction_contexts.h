#pragma once

#include "base/text.h"
#include "contracts/economy/game_feature.h"
#include "rules/economy/transaction_context_provider.h"

// The reasons under which items change hands. Unless a level is named, they carry the player's current one.
namespace economy {

struct TransactionContext {
  static rules::ItemTransactionContext CreateContext(GameFeature feature, base::OptionalText details);
  static rules::ItemTransactionContext CreateContext(GameFeature feature, base::OptionalText featureDetails,
                                                     base::OptionalText details);
  static rules::ItemTransactionContext CreateCheatsContext();
  // For a caller that has more to say.
  static rules::ItemTransactionContext::Builder For(GameFeature feature);
};

struct BoostersTransactionContext {
  static rules::ItemTransactionContext CreateBoosterPurchaseContext(int32_t multiplier, float discount,
                                                                    int64_t gameRoundId, std::string featureDetails);
  static rules::ItemTransactionContext CreateRefundBoostersContext(int64_t gameRoundId);
  static rules::ItemTransactionContext CreateUseBoosterContext(int64_t gameRoundId, std::string featureDetails);
  static rules::ItemTransactionContext CreateBoostersUndoContext(int64_t gameRoundId);
};

// What the books are told of a round that has ended.
struct EndLevelTransactionContext {
  rules::ItemTransactionContext CreateEndLeveContext() const;
  rules::ItemTransactionContext CreateQuitLevelCoinsRewardContext() const;
  std::string CreateCoinsRewardDetails() const;
  std::string CreateEndLevelRewardDetails() const;
  std::string CreateEndLevelAdsCoinsRewardDetails(int32_t adsRewardCoins) const;

  int64_t gameRoundId = 0;
  int32_t levelOrdinal = 0;
  int32_t multiplier = 1;
  // All coins of the win, those below included.
  int64_t levelWonCoins = 0;
  int64_t coinsEarnedFromStreaks = 0;
  int64_t coinsEarnedFromCards = 0;
  int64_t coinsEarnedFromStockpile = 0;
};

class TransactionContextProvider final : public rules::ITransactionContextProvider {
 public:
  explicit TransactionContextProvider(int64_t gameRoundId) : gameRoundId(gameRoundId) {}

  rules::ItemTransactionContext CreateBoosterPurchaseContext(int32_t multiplier,
                                                             rules::ItemType purchasedItem) override;
  rules::ItemTransactionContext CreateUseBoosterContext(bool isEgp) override;
  rules::ItemTransactionContext CreateItemTransactionContextUseBoosterUndo() override;

 private:
  int64_t gameRoundId;
};

// For games that nobody keeps books of.
class TransactionContextProviderMock final : public rules::ITransactionContextProvider {
 public:
  using Context = rules::ItemTransactionContext;

  Context CreateBoosterPurchaseContext(int32_t, rules::ItemType) override { return Context::Empty(); }
  Context CreateUseBoosterContext(bool) override { return Context::Empty(); }
  Context CreateItemTransactionContextUseBoosterUndo() override { return Context::Empty(); }
};

}  // namespace economy
