#pragma once

#include <string>
#include <vector>

#include "rules/cards/activation_condition.h"
#include "rules/cards/card_type.h"
#include "rules/level/multi_lock_requisite.h"

namespace rules {

// What is dealt into a slot of the tableau.
struct SlotDefinition {
  CardType Type = CardType::RegularCard;
  CardRankDefinition Rank = CardRankDefinition::Random;
  CardSuitDefinition Suit = CardSuitDefinition::Random;
  bool ForcedFaceUp = false;
  // Its meaning depends on the type: a timer, a colour, a group.
  int32_t AdditionalData = 0;
  int32_t CreatorTurns = 0;
  int32_t CreatorPenaltyAmount = 0;
  std::vector<MultiLockRequisite> Requisites{};
  std::vector<ActivationCondition> ActivationConditions{};

  static SlotDefinition CreateRegularCardSlot(CardRankDefinition rank, CardSuitDefinition suit,
                                              bool forcedFaceUp = false, int32_t additionalData = 0);
  // For a type that has no rank and no suit.
  static SlotDefinition CreateSpecialSlot(CardType type, bool forcedFaceUp = false);
  static SlotDefinition CreateMultiLockSlot(bool forcedFaceUp, const std::vector<MultiLockRequisiteType>& requisites);
  static SlotDefinition CreateBombBlockerSlot(bool forcedFaceUp, int32_t creatorTurns, int32_t creatorPenalty,
                                              const std::vector<MultiLockRequisiteType>& requisites);

  // Keeps only the type, the rank and the suit.
  SlotDefinition WithForcingFaceUp(bool newValue) const { return {Type, Rank, Suit, newValue}; }
  std::string ToString() const;
};

}  // namespace rules
