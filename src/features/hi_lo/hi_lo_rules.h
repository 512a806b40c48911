#pragma once
// One row of cards: how it is dealt, and how a guess is judged. Two is the lowest card, and the Ace the highest.

#include <optional>
#include <vector>

#include "base/random.h"
#include "rules/cards/rank_and_suit.h"

namespace hi_lo {

// A guess, and the right answer.
ENUM(VuDaZuzuroType, None = 0, Low = 1, High = 2)
ENUM(VuDaZuzuroFeedback, None = 0, Correct = 1, Incorrect = 2)

using Row = std::vector<rules::RankAndSuit>;

// An Ace or a Two, and so many cards more, as far as one deck has them. No neighbours share a rank.
Row DealRow(int32_t cardsToGuess, base::IRandom& random);

VuDaZuzuroType GetHustleOutput(std::optional<rules::CardRank> rankToCompare, rules::CardRank rank);
VuDaZuzuroFeedback GetHustleFeedback(VuDaZuzuroType guess, VuDaZuzuroType answer);

}  // namespace hi_lo
