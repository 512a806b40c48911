#pragma once

// The board with the modules of all special cards, and levels to try them in:
//
//   Play(Row({Bomb, CardOf(Hearts, N5)}, {N4, N9}));   // side by side; the stock begins with a 4 and a 9
//   Tap(CardAt(1));

#include <functional>
#include <string>
#include <vector>

#include "board/testing/board_fixture.h"

namespace special_cards {

class SpecialCardsTable : public board::BoardTable {
 public:
  using Problems = std::vector<std::string>;

  SpecialCardsTable(engine::TestWorld& world, framework::GameContext& context);

  // Face up. What the additional data means depends on the type.
  static levels::CardDefinition CardOf(rules::CardType type, rules::CardRankDefinition rank,
                                       rules::CardSuitDefinition suit, int additionalData = 0);
  // The cards lie uncovered, in one row or in two. The stock begins with hearts of these ranks.
  static levels::LevelData Row(const std::vector<levels::CardDefinition>& cards,
                               const std::vector<rules::CardRankDefinition>& firstDraws);
  static std::vector<int> ShippedLevelsWith(rules::CardType type);

  rules::CardPtr CardAt(int slot) const { return Rules().Tableau().GetCardAt(slot); }
  // The names of the pictures and the texts that are switched on under an object.
  static std::vector<std::string> Seen(const engine::SceneObject& object);
  std::vector<std::string> SeenOn(rules::CardRef card) const;

  // Makes moves and undos, most of them into running shows. Now and then it lets the board settle, and answers the
  // first problems that Settle or the check finds.
  Problems PlayAtRandom(int seed, int moves, const std::function<Problems()>& check = {});
  // For a picture in the middle of a show.
  static void FreezeAfter(float seconds);
};

class SpecialCardsTest : public ui::UiTest, public SpecialCardsTable {
 public:
  SpecialCardsTest() : SpecialCardsTable(*this, context) {}

  using SpecialCardsTable::Tap;
};

class SpecialCardsWorld : public ui::UiWorld, public SpecialCardsTable {
 public:
  SpecialCardsWorld() : SpecialCardsTable(*this, context) {}
};

}  // namespace special_cards
