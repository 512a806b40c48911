#pragma once

#include <vector>

#include "rules/cards/rank_and_suit.h"

namespace rules {

// What a card with a condition accepts.
ENUM(ActivationCondition, AnyCard = 0, AnyRedCard = 1, AnyBlackCard = 2, AnyHeart = 3, AnyDiamond = 4, AnySpade = 5,
     AnyClub = 6, RankA = 7, Rank2 = 8, Rank3 = 9, Rank4 = 10, Rank5 = 11, Rank6 = 12, Rank7 = 13, Rank8 = 14,
     Rank9 = 15, Rank10 = 16, RankJ = 17, RankQ = 18, RankK = 19);

bool IsMetBy(ActivationCondition condition, RankAndSuit rankAndSuit);
// A suit alone meets no rank condition.
bool IsMetBy(ActivationCondition condition, CardSuit suit);
// A colour meets what one of its suits meets.
bool IsMetBy(ActivationCondition condition, SuitColor color);
bool DoesMatchRank(ActivationCondition condition, CardRank rank);

std::vector<ActivationCondition> ActivationConditionSuitsOnly();
std::vector<ActivationCondition> ActivationConditionColorsOnly();
std::vector<ActivationCondition> ActivationConditionRanksOnly();

}  // namespace rules
