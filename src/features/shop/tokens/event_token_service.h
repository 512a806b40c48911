#pragma once
// For the events that are played with tokens: a pack for who has run out, and something else for what is left at the
// end.

#include <functional>
#include <vector>

#include "base/enum.h"
#include "base/time.h"
#include "contracts/economy/game_feature_fwd.h"
#include "contracts/services.h"
#include "economy/payments/payments.h"
#include "framework/flows/action_flow.h"
#include "framework/persistence/persisted.h"

namespace player_data {
struct TokensUpsellConfig;
}

namespace shop {

// Also the states of the upsell popup.
ENUM(TokensUpsellType, Spoons = 0, HiLo = 1, DiceRoll = 2)

struct TokenUpsellFeature {
  static void Describe(base::Describing<TokenUpsellFeature>& type);

  TokensUpsellType tokensUpsellType{};
  // When an upsell of this type was last allowed.
  base::DateTime prevUpsellReset{};
};

struct EventTokenUserData : framework::IClientOnlyData {
  static void Describe(base::Describing<EventTokenUserData>& type);

  std::vector<TokenUpsellFeature> tokenUpsellFeatures;
};

class IEventTokenService : public virtual base::Object {
 public:
  using Action = std::function<void()>;

  // Offers the pack, at most once in the config's time for each type, and answers whether it did. The first action runs
  // as the popup opens, the second if the player closes it without buying.
  virtual bool TryTokenUpsell(const player_data::TokensUpsellConfig& config, TokensUpsellType type,
                              Action beforeTransaction = {}, Action abortTransaction = {}) = 0;
  // An invalid-operation error for an item that is no token.
  virtual std::vector<rules::InventoryItem> ResolveTokenReplacement(const rules::InventoryItem& tokens) const = 0;
};

class EventTokenService final : public IEventTokenService,
                                public framework::ServiceWithPersistedData<EventTokenUserData> {
 public:
  explicit EventTokenService(framework::Persisted<EventTokenUserData> saved) : ServiceWithPersistedData(saved) {}

  bool TryTokenUpsell(const player_data::TokensUpsellConfig& config, TokensUpsellType type, Action beforeTransaction,
                      Action abortTransaction) override;
  std::vector<rules::InventoryItem> ResolveTokenReplacement(const rules::InventoryItem& tokens) const override;

 private:
  bool TryBeginBackOff(TokensUpsellType type, int32_t seconds);
};

// Pays for an event's leftover tokens, and shows that. It doesn't take them: an event that does so spends them in its
// mark. The queue may drop the flow, so an event queues it at each home visit until the mark has run.
class EventTokenReplacementFlow final : public framework::ActionFlow {
 public:
  static constexpr char Priority[] = "EventTokenReplacement";
  // For the developer's presets.
  static inline bool DisableEventTokenReplacementFlow = false;

  // The tokens are counted when the flow starts. The mark counts in one step with the reward, and also runs if there
  // is nothing to pay.
  EventTokenReplacementFlow(rules::ItemType tokenType, economy::GameFeature feature,
                            std::function<uint32_t()> countTokens, economy::Mark mark)
      : tokenType(tokenType), feature(feature), countTokens(std::move(countTokens)), mark(std::move(mark)) {}

 private:
  base::Task<> Execute(base::CancelToken token) override;

  rules::ItemType tokenType;
  economy::GameFeature feature;
  std::function<uint32_t()> countTokens;
  economy::Mark mark;
};

}  // namespace shop

SERVICE_GETTER(EventTokens, shop::IEventTokenService)
