#pragma once

#include <vector>

#include "base/random.h"
#include "rules/cards/rank_and_suit.h"
#include "rules/level/simulator_settings.h"

namespace rules {

// The shuffled ranks and suits that a level's cards take. The order of its draws decides the deal.
class Deck {
 public:
  Deck(const ISimulatorSettings& settings, base::IRandom& random);

  // By rank, then hearts, clubs, spades, diamonds.
  static std::vector<RankAndSuit> GetAllCards();

  // The last value that fits, or a fresh one when none does.
  RankAndSuit Take(CardRankDefinition rank = CardRankDefinition::Random,
                   CardSuitDefinition suit = CardSuitDefinition::Random);
  // It is taken next.
  void Return(RankAndSuit value) { values.push_back(value); }

  // These make a value up and leave the deck alone.
  RankAndSuit Fresh(CardRankDefinition rank, CardSuitDefinition suit);
  CardRank FreshRank(CardRankDefinition rank);
  CardSuit FreshSuit(CardSuitDefinition suitDefinition);

 private:
  void Fill();
  void AddShuffled(int deckCount);

  const ISimulatorSettings& settings;
  base::IRandom& random;
  std::vector<RankAndSuit> values;
};

}  // namespace rules
