/*
 * Spends one health per landing and gives the card the location's rank and suit, each taken from
 * the card's own stored face where the location says Random.
 */
#include "rules/special/flying/flying_cards.h"

#include <fmt/core.h>

#include "rules/special/flying/flying_card_module.h"

namespace rules {

void FlyingBlockerCard::Land(CardRankDefinition rank, CardSuitDefinition suit) {
  --health;
  SetRank(rank == CardRankDefinition::Random ? nextRankAndSuit.Rank : ToCardRank(rank));
  SetSuit(suit == CardSuitDefinition::Random ? nextRankAndSuit.Suit : ToCardSuit(suit));
}

// Needs the face from before Land, which overwrites it and keeps no copy.
void FlyingBlockerCard::UndoLanding(RankAndSuit faceBefore) {
  ++health;
  SetFace(faceBefore);
}

void FlyingBlockerCard::Init(DuvedodozSimulator& simulator) {
  simulator.GetOrAddModule<FlyingCardModule>();
}

std::string FlyingBlockerCard::ToString() const {
  return fmt::format("FlyingCard({}. Health={})", IdAndFace(), health);
}

void FlyingLocationCard::Init(DuvedodozSimulator& simulator) {
  simulator.GetOrAddModule<FlyingCardModule>();
}

}  // namespace rules
