/*
 * Builds slot definitions through factories that rest on one another: a bomb blocker starts as a
 * multi-lock slot, and that starts as a special slot. The braced returns fill the struct by
 * position, so their values must follow the order in which its fields are declared.
 */
#include "rules/level/slot_definition.h"

#include <fmt/core.h>

#include "base/errors.h"

namespace rules {

SlotDefinition SlotDefinition::CreateRegularCardSlot(CardRankDefinition rank, CardSuitDefinition suit,
                                                     bool forcedFaceUp, int32_t additionalData) {
  return {CardType::RegularCard, rank, suit, forcedFaceUp, additionalData};
}

SlotDefinition SlotDefinition::CreateSpecialSlot(CardType type, bool forcedFaceUp) {
  if (type == CardType::RegularCard)
    throw base::ArgumentOutOfRangeError("type", "A regular card needs a rank and a suit");
  // Rank and suit are fixed fillers here, because the struct's own defaults are Random.
  return {type, CardRankDefinition::A, CardSuitDefinition::Hearts, forcedFaceUp};
}

SlotDefinition SlotDefinition::CreateMultiLockSlot(bool forcedFaceUp,
                                                   const std::vector<MultiLockRequisiteType>& requisites) {
  SlotDefinition slot = CreateSpecialSlot(CardType::MultiLockCard, forcedFaceUp);
  // Only the type is given, so each lock starts unmet and without a card. Order and duplicates of
  // the list are kept.
  for (const MultiLockRequisiteType requisite : requisites) slot.Requisites.push_back({requisite});
  return slot;
}

SlotDefinition SlotDefinition::CreateBombBlockerSlot(bool forcedFaceUp, int32_t creatorTurns, int32_t creatorPenalty,
                                                     const std::vector<MultiLockRequisiteType>& requisites) {
  SlotDefinition slot = CreateMultiLockSlot(forcedFaceUp, requisites);
  // Replaces the type set by the multi-lock factory; the locks and the face-up flag stay.
  slot.Type = CardType::MultiLockCardWithBomb;
  slot.CreatorTurns = creatorTurns;
  slot.CreatorPenaltyAmount = creatorPenalty;
  return slot;
}

std::string SlotDefinition::ToString() const {
  return fmt::format("CardDefinition(Type={}; Rank={}; Suit={})", base::TextOf(Type), base::TextOf(Rank),
                     base::TextOf(Suit));
}

}  // namespace rules
