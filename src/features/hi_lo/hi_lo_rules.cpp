/*
 * Deals a row from a shuffled deck and judges a guess by comparing the heights of two cards.
 */
#include "features/hi_lo/hi_lo_rules.h"

#include <algorithm>

#include "rules/dealing/deck.h"

namespace hi_lo {
namespace {

using rules::CardRank;
using rules::RankAndSuit;

int HeightOf(CardRank rank) {
  return rank == CardRank::A ? rules::rankCount : static_cast<int>(rank);
}

bool IsAceOrTwo(RankAndSuit card) {
  return card.Rank == CardRank::A || card.Rank == CardRank::N2;
}

}  // namespace

Row DealRow(int32_t cardsToGuess, base::IRandom& random) {
  Row deck = rules::Deck::GetAllCards();
  base::ShuffleAnywhere(deck, random);
  // Starting on an Ace or a Two makes the first guess certain, as the next card has another rank.
  const auto first = std::ranges::find_if(deck, IsAceOrTwo);
  Row row{*first};
  deck.erase(first);
  for (const RankAndSuit card : deck) {
    // The first card is not guessed, so 3 cards to guess make a row of 4. A card that repeats the
    // last rank is passed over for good.
    if (std::ssize(row) > cardsToGuess) break;
    if (card.Rank != row.back().Rank) row.push_back(card);
  }
  return row;
}

VuDaZuzuroType GetHustleOutput(std::optional<CardRank> rankToCompare, CardRank rank) {
  if (!rankToCompare) return VuDaZuzuroType::None;
  // Equal ranks would count as Low; DealRow puts none side by side.
  return HeightOf(rank) > HeightOf(*rankToCompare) ? VuDaZuzuroType::High : VuDaZuzuroType::Low;
}

VuDaZuzuroFeedback GetHustleFeedback(VuDaZuzuroType guess, VuDaZuzuroType answer) {
  if (guess == VuDaZuzuroType::None || answer == VuDaZuzuroType::None) return VuDaZuzuroFeedback::None;
  return guess == answer ? VuDaZuzuroFeedback::Correct : VuDaZuzuroFeedback::Incorrect;
}

}  // namespace hi_lo
