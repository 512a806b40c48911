#pragma once

#include "rules/cards/card_fwd.h"
#include "rules/cards/rank_and_suit.h"

namespace rules {

ENUM(MultiLockRequisiteType, Hearts = 0, Clubs = 1, Spades = 2, Diamonds = 3, A = 4, N2 = 5, N3 = 6, N4 = 7, N5 = 8,
     N6 = 9, N7 = 10, N8 = 11, N9 = 12, N10 = 13, J = 14, Q = 15, K = 16);

// One lock of a multi-lock card: a suit or a rank that the player must clear.
struct MultiLockRequisite {
  MultiLockRequisiteType CardType = MultiLockRequisiteType::Hearts;
  bool RequisiteMet = false;
  CardId cardIdWhichMetRequisite{};
};

}  // namespace rules
