#pragma once

#include <map>
#include <utility>
#include <vector>

#include "base/random.h"
#include "rules/cards/card_type.h"

namespace rules {

// The special cards that a level may make up, for its mystery cards.
struct GameFeatures {
  // Their order is part of the deal.
  using Weights = std::vector<std::pair<SpecialCard, int32_t>>;
  using MinMax = std::pair<int32_t, int32_t>;

  std::vector<SpecialCard> availableSpecialCards{};
  std::vector<SpecialCard> specialCardsExclusions{};
  std::vector<SpecialCard> specialCardsNotAvailableForMysteryCard{};
  Weights specialCardsWeights{};
  std::map<SpecialCard, MinMax> specialCardsRandomAdditionalDataMinMax{};

  bool HasAvailableSpecialCards() const { return !availableSpecialCards.empty(); }
  Weights GetAvailableCardsAndWeigthsForMysteryCard() const;
  // Makes exactly one draw. Fails when no card is available.
  SpecialCard GetMysteryCardReplacementUsingWeights(base::IRandom& random) const;
  bool HasRandomAdditionalDataMinMax(SpecialCard card) const;
  MinMax GetRandomAdditionalDataMinMax(SpecialCard card) const;
};

}  // namespace rules
