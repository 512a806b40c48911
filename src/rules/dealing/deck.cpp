/*
 * Keeps the values as a pile whose end is the top. Take looks from the top down for the nearest
 * fit, and Fill runs just when the pile is empty. A pile that holds cards but no fit is left as it
 * is, and Fresh makes the value up. Under a strategy that Fill doesn't handle, the pile stays
 * empty unless a card is returned. Shuffles and made-up values use the same generator, so adding,
 * dropping or reordering a draw changes the later ones.
 */
#include "rules/dealing/deck.h"

#include <algorithm>

#include "base/errors.h"

namespace rules {

namespace {

bool FitsDefinition(CardRank rank, CardRankDefinition definition) {
  return definition == CardRankDefinition::Random || ToCardRank(definition) == rank;
}

// The two color groups are settled before ToCardSuit, which can name just one suit. An undefined
// value throws instead of passing as a mismatch.
bool FitsDefinition(CardSuit suit, CardSuitDefinition suitDef) {
  if (suitDef == CardSuitDefinition::Random) return true;
  if (suitDef == CardSuitDefinition::RandomRed) return IsRed(suit);
  if (suitDef == CardSuitDefinition::RandomBlack) return IsBlack(suit);
  if (!base::IsDefined(suitDef)) throw base::ArgumentOutOfRangeError("suitDef");
  return ToCardSuit(suitDef) == suit;
}

}  // namespace

Deck::Deck(const ISimulatorSettings& settings, base::IRandom& random) : settings(settings), random(random) {
  Fill();
}

std::vector<RankAndSuit> Deck::GetAllCards() {
  std::vector<RankAndSuit> all;
  for (int rank = 0; rank < rankCount; ++rank) {
    for (const CardSuit suit : {CardSuit::Hearts, CardSuit::Clubs, CardSuit::Spades, CardSuit::Diamonds}) {
      all.push_back({static_cast<CardRank>(rank), suit});
    }
  }
  return all;
}

RankAndSuit Deck::Take(CardRankDefinition rank, CardSuitDefinition suit) {
  if (values.empty()) Fill();
  const auto found = std::find_if(values.rbegin(), values.rend(), [&](RankAndSuit value) {
    return FitsDefinition(value.Rank, rank) && FitsDefinition(value.Suit, suit);
  });
  if (found == values.rend()) return Fresh(rank, suit);
  const RankAndSuit value = *found;
  // A reverse iterator's base lies one past its element. With five values and a fit at index 4,
  // found.base() is the end, and stepping once first gives index 4, the one to erase.
  values.erase(std::next(found).base());
  return value;
}

RankAndSuit Deck::Fresh(CardRankDefinition rank, CardSuitDefinition suit) {
  // The rank has its own statement so that it is drawn before the suit; the other order would give
  // different cards for the same seed.
  const CardRank freshRank = FreshRank(rank);
  return {freshRank, FreshSuit(suit)};
}

CardRank Deck::FreshRank(CardRankDefinition rank) {
  return rank == CardRankDefinition::Random ? static_cast<CardRank>(random.Next(rankCount)) : ToCardRank(rank);
}

// A suit that is already fixed uses up no random number, while each of the three random kinds uses
// one.
CardSuit Deck::FreshSuit(CardSuitDefinition suitDefinition) {
  switch (suitDefinition) {
    case CardSuitDefinition::Random:
      return static_cast<CardSuit>(random.Next(1, 5));
    case CardSuitDefinition::RandomRed:
      return random.Next(2) != 0 ? CardSuit::Hearts : CardSuit::Diamonds;
    case CardSuitDefinition::RandomBlack:
      return random.Next(2) != 0 ? CardSuit::Spades : CardSuit::Clubs;
    default:
      if (!base::IsDefined(suitDefinition)) throw base::ArgumentOutOfRangeError("suitDefinition");
      return ToCardSuit(suitDefinition);
  }
}

// Two decks shuffled together can bring both copies of a card early. Two decks shuffled apart
// can't when cards of any kind are drawn: the second one added lies on top and is used up before
// the first.
void Deck::Fill() {
  const ShufflingStrategy strategy = settings.ShufflingStrategy();
  if (strategy == ShufflingStrategy::TwoShuffledDecks) AddShuffled(2);
  if (strategy == ShufflingStrategy::OnePlusOneDecks) {
    AddShuffled(1);
    AddShuffled(1);
  }
}

void Deck::AddShuffled(int deckCount) {
  const std::vector<RankAndSuit> deck = GetAllCards();
  std::vector<RankAndSuit> added;
  for (int count = 0; count < deckCount; ++count) added.insert(added.end(), deck.begin(), deck.end());
  // Shuffling happens before the append, so values already in the pile keep their places.
  base::ShuffleAnywhere(added, random);
  values.insert(values.end(), added.begin(), added.end());
}

}  // namespace rules
