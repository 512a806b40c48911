/*
 * Works out what a card back or a part is worth to the player, and offers this to the rewards
 * service as a provider. Start registers the provider once that service exists, and Dispose takes
 * it out again. Each Resolve builds a fresh Resolution, which reads the missing parts once and
 * then keeps its own count. Nothing is deposited here: the result is a list of items, and the
 * exchanges are noted in the replacements.
 */
#include "features/card_backs/card_back_resolver.h"

#include <algorithm>
#include <map>

#include "base/random.h"
#include "contracts/economy/item_kinds.h"
#include "economy/rewards/merging.h"
#include "engine_support/coroutines/waits.h"

namespace card_backs {
namespace {

using economy::InventoryItemReplacements;
using rules::InventoryItem;

// The resolution of one item. It counts the missing parts down as it hands them out.
class Resolution {
 public:
  Resolution(const ICardBackService& cardBacks, InventoryItemReplacements& replacements)
      : cardBacks(cardBacks), replacements(replacements) {
    for (const CardBackSetting& setting : cardBacks.Settings().cardBacksSettings) {
      // An owned back gets no entry, and operator[] later reads a missing entry as 0, so all its
      // parts are surplus.
      if (cardBacks.Owns(setting.Id)) continue;
      // Widened before the subtraction, as unsigned numbers would wrap round instead of going
      // below 0 and the clamp would have no effect.
      const int64_t missing = int64_t{setting.Parts} - cardBacks.CardBackPartsCollected(setting.Id);
      missingParts[setting.PartsId] = std::max<int64_t>(missing, 0);
    }
  }

  void AddCardBack(CardBackType cardBack, int64_t amount) {
    // One copy at most is of use. Two of a back not yet owned give one back and one exchange; an
    // owned back, or one without a setting, is exchanged whole.
    const int64_t kept = cardBacks.Owns(cardBack) || !cardBacks.Settings().HasSetting(cardBack) ? 0 : 1;
    Emit({cardBack, kept});
    Exchange({cardBack, amount - kept}, cardBacks.CardBackReplacementReward());
  }

  void AddParts(CardBackType part, int64_t amount) {
    // With 3 parts missing, 5 are split into 3 kept and 2 exchanged.
    const int64_t kept = std::min(amount, missingParts[part]);
    missingParts[part] -= kept;
    Emit({part, kept});
    Exchange({part, amount - kept}, cardBacks.CardBackPartReplacementReward());
  }

  // Each is drawn on its own. What finds no candidate is exchanged.
  void AddDrawnParts(CardBackType joker, int64_t amount) {
    for (; amount > 0; --amount) {
      // Drawn up anew for each part, because AddParts may just have filled the last gap of a back.
      const std::vector<CardBackType> candidates = CandidatesFor(joker);
      if (candidates.empty()) break;
      AddParts(candidates[base::SharedRandom().Next(static_cast<int32_t>(candidates.size()))], 1);
    }
    // The amount is 0 here unless the loop broke off. What is left is recorded under the joker,
    // whereas the surplus of a drawn part is recorded under the part that was drawn.
    Exchange({joker, amount}, cardBacks.CardBackPartReplacementReward());
  }

  CardBackResolver::Items items;

 private:
  // A generic part always helps; a mystery part may belong to a back that is complete.
  std::vector<CardBackType> CandidatesFor(CardBackType joker) {
    std::vector<CardBackType> parts;
    for (const CardBackSetting& setting : cardBacks.Settings().cardBacksSettings) {
      const bool fits = joker == CardBackType::CardBackPartMystery || missingParts[setting.PartsId] > 0;
      if (setting.RandomlyRewardable && fits) parts.push_back(setting.PartsId);
    }
    return parts;
  }

  void Exchange(const InventoryItem& surplus, const economy::SingleReward& rate) {
    if (surplus.Amount <= 0) return;
    // The rate is for one item: 2 surplus parts at 3 each give 6. The replacement is emitted as it
    // is and not resolved again.
    const InventoryItem replacement{economy::ToItem(rate).Type, surplus.Amount * rate.amount};
    replacements.AddReplacement(surplus, replacement);
    Emit(replacement);
  }

  void Emit(const InventoryItem& item) {
    // Callers pass amounts of 0 freely; they are dropped here so that no empty entry reaches the
    // result.
    if (item.Amount > 0) economy::MergeInto(items, {item});
  }

  const ICardBackService& cardBacks;
  InventoryItemReplacements& replacements;
  std::map<CardBackType, int64_t> missingParts;
};

}  // namespace

CardBackResolver::Items CardBackResolver::Resolve(const InventoryItem& item,
                                                  InventoryItemReplacements& replacements) const {
  if (item.Amount <= 0) return {};
  Resolution resolution(cardBacks, replacements);
  // The jokers are tested first. Taken as plain parts they would find no missing count of their
  // own and be exchanged whole.
  if (item.Type == CardBackType::CardBackPartGeneric || item.Type == CardBackType::CardBackPartMystery) {
    resolution.AddDrawnParts(item.Type, item.Amount);
  } else if (economy::IsCardBackPart(item.Type)) {
    resolution.AddParts(item.Type, item.Amount);
  } else if (economy::IsCardBack(item.Type)) {
    resolution.AddCardBack(item.Type, item.Amount);
  }
  return resolution.items;
}

base::Routine CardBackResolver::Start() {
  co_yield engine_support::WaitForServices<economy::IRewardsService>();
  rewards = &Services::Rewards();
  rewards->AddProvider(*this);
}

void CardBackResolver::Dispose() {
  // The pointer is null if Start never got past its wait, and is cleared here, so a second call
  // does nothing.
  if (rewards) std::exchange(rewards, nullptr)->RemoveProvider(*this);
}

bool CardBackResolver::CanResolveToClaim(economy::RewardType type) const {
  const std::optional<rules::ItemType> item = economy::TryToItemType(type);
  return item && (economy::IsCardBack(*item) || economy::IsCardBackPart(*item));
}

std::vector<economy::SingleReward> CardBackResolver::ResolveToClaim(const economy::SingleReward& reward,
                                                                    int32_t /*userLevelOrdinal*/,
                                                                    InventoryItemReplacements& replacements) {
  return economy::ToRewardList(Resolve(economy::ToItem(reward), replacements));
}

}  // namespace card_backs
