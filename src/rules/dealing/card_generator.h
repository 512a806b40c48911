#pragma once

#include "base/random.h"
#include "rules/cards/card.h"
#include "rules/dealing/deck.h"
#include "rules/level/level_data.h"
#include "rules/simulator/simulator_log.h"

namespace rules {

// Makes every card of a level. Ids count up from 0 and all chance comes from one seeded stream, so the order in which
// cards are asked for decides what they are.
class CardGenerator {
 public:
  CardGenerator(const DuvedodozLevelData& levelData, const Tableau& tableau, SimulatorLog logger = SimulatorLog());
  CardGenerator(const CardGenerator&) = delete;

  CardPtr CreateCard(const SlotDefinition& slotDefinition);
  // A regular card, a wildcard, a colour bomb or a UFO.
  CardPtr CreateCard(CardType cardType);
  Cards CreateCards(CardType cardType, int count);
  CardPtr CreateWildcard(bool userInventoryCard);
  CardPtr CreateLollipopCard(bool userInventoryCard);

  // From the bottom to the top.
  Cards CreateStockPileCards(DuvedodozSimulator& simulator, int count);
  // They have no value until they are drawn, and then always fit.
  Cards CreateRiggedRegularCards(int count);
  // They have a value, which the difficulty module may replace when they are drawn.
  Cards CreateDifficultyManagedRiggedCards(DuvedodozSimulator& simulator, int count);
  // Shuffled together.
  Cards CreateRegularAndRiggedCards(int count, int riggedCardCount);
  // Only a bonus level gets the rigged ones.
  Cards CreateRegularAndOrRiggedCardsByLevelType(int count, int riggedCardCount);

  // A value onto which one of the uncovered cards can be played.
  RankAndSuit GenerateNextRiggedCard();
  // The first card's value is taken next.
  void ReturnToDeck(const Cards& cards);

  // A position in the stock pile. One that an undo has handed back comes first, whatever the bounds.
  int GenerateRandomNumber(int min, int max);
  void ReturnRandomNumber(int position) { randomStockPilePositions.push_back(position); }
  float GenerateRandomNumber(float min, float max);

 private:
  template <class Card, class... Arguments>
  CardPtr New(Arguments&&... arguments) {
    return std::make_shared<Card>(CardId{nextId++}, std::forward<Arguments>(arguments)...);
  }
  CardPtr CreateCardWithFace(const SlotDefinition& slot);
  CardPtr CreateMysteryCard();
  // What is hidden in a mystery card, as the slot that would be dealt it.
  SlotDefinition DrawMysteryReplacement();
  SlotDefinition DefineSpecialCard(SpecialCard specialCard);
  bool HasSquatter() const;

  const DuvedodozLevelData& levelData;
  const Tableau& tableau;
  SimulatorLog logger;
  base::Random random;
  Deck deck;
  int32_t nextId = 0;
  std::vector<int> randomStockPilePositions;
};

}  // namespace rules
