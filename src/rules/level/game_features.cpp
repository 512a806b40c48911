/*
 * Picks the special card that a mystery card turns into, by weight, and looks up the range for a
 * card's random additional data. The candidates are filtered first, and the draw then walks them
 * in their listed order.
 */
#include "rules/level/game_features.h"

#include <algorithm>

#include "base/errors.h"

namespace rules {

GameFeatures::Weights GameFeatures::GetAvailableCardsAndWeigthsForMysteryCard() const {
  // Works on a copy, and erasing keeps the order, which decides the card that a given draw hits.
  Weights available = specialCardsWeights;
  std::erase_if(available, [this](const auto& entry) {
    return std::ranges::count(specialCardsNotAvailableForMysteryCard, entry.first) > 0 ||
           std::ranges::count(specialCardsExclusions, entry.first) > 0;
  });
  return available;
}

SpecialCard GameFeatures::GetMysteryCardReplacementUsingWeights(base::IRandom& random) const {
  const Weights weights = GetAvailableCardsAndWeigthsForMysteryCard();
  if (weights.empty()) throw base::InvalidOperationError("No special card is available for a mystery card");
  int32_t total = 0;
  for (const auto& [card, weight] : weights) total += weight;
  int32_t rest = random.Next(0, total);
  // With weights 2 and 3, draws 0 and 1 give the first card, and 2 to 4 the second.
  for (const auto& [card, weight] : weights) {
    if (rest < weight) return card;
    rest -= weight;
  }
  return weights.front().first;
}

bool GameFeatures::HasRandomAdditionalDataMinMax(SpecialCard card) const {
  // A range of 3 to 3 counts as not random here, though GetRandomAdditionalDataMinMax still
  // returns it.
  const auto found = specialCardsRandomAdditionalDataMinMax.find(card);
  return found != specialCardsRandomAdditionalDataMinMax.end() && found->second.first < found->second.second;
}

GameFeatures::MinMax GameFeatures::GetRandomAdditionalDataMinMax(SpecialCard card) const {
  const auto found = specialCardsRandomAdditionalDataMinMax.find(card);
  if (found == specialCardsRandomAdditionalDataMinMax.end())
    throw base::KeyNotFoundError("Key not found: " + base::TextOf(card));
  return found->second;
}

}  // namespace rules
