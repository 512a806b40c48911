#pragma once

// A level on the real rules and the real board, without the app around it:
//
//   TEST_F(BoardTest, ...) {
//     mechanics = "level/mechanics_a";   // further templates under the mat, if any
//     Play(31);
//     Tap(Playable().front());
//     Undo();
//     EXPECT_THAT(Settle(), IsEmpty());
//   }

#include <string>
#include <vector>

#include "base/random.h"
#include "board/mat/mat_controller.h"
#include "board/testing/rest_check.h"
#include "contracts/audio/testing/heard_cues.h"
#include "levels/data/level_data.h"
#include "rules/simulator/duvedodoz_simulator.h"
#include "ui/testing/ui_world.h"

namespace board {

// Answers taps on the tableau, the stock, the discard pile and the held card as a level's session does. The player can
// afford everything.
class BoardTable {
 public:
  BoardTable(engine::TestWorld& world, framework::GameContext& context);
  ~BoardTable();

  // One of the 140 that ship, to play or to change first.
  static levels::LevelData ShippedLevel(int ordinal);

  // Begins the deal, on a fresh mat.
  void Open(levels::LevelData level, int seed = 1);
  void Open(int ordinal, int seed = 1) { Open(ShippedLevel(ordinal), seed); }
  // The same, and runs until the first card lies on the discard pile.
  void Play(levels::LevelData level, int seed = 1);
  void Play(int ordinal, int seed = 1) { Play(ShippedLevel(ordinal), seed); }

  // With a finger, where the card can be reached. Answers false if it can't.
  bool Tap(rules::CardRef card);
  bool TapStock() { return Tap(Rules().StockPile().TopCard()); }
  bool TapDiscardPile() { return Tap(Rules().DiscardPile().TopCard()); }
  bool TapHeldCard() { return Tap(Rules().HoldSlot().CurrentlyHeldCard()); }
  // As the button does it: not while cards join the stock.
  bool Undo();
  // Clears, draws, holds or undoes, and waits for nothing. False once the game is won.
  bool MakeAnyMove(base::IRandom& random);

  // Runs until the board is at rest, and answers what CheckAtRest finds.
  std::vector<std::string> Settle();

  MatController& Mat() const { return *mat; }
  rules::DuvedodozSimulator& Rules() const { return mat->Simulator(); }
  CardController& ViewOf(rules::CardRef card) const { return *mat->GetCardController(card); }
  rules::Cards Playable() const { return Rules().GetAllCardsThatCanBeActivated(); }
  std::optional<engine::Vec2> PointOn(rules::CardRef card) const;

  // The templates to put under the mat, and under its counter; blanks part them.
  std::string mechanics;
  std::string spots;
  audio::HeardCues& heard;

 private:
  void BuildMat();
  void AnswerTaps();
  void ClearCard(CardController& card);
  void MoveBetweenPileAndHold();

  framework::GameContext& gameContext;
  engine::Ref<engine::SceneObject> root;
  engine::Ref<MatController> mat;
  std::vector<base::Subscription> answers;
};

class BoardTest : public ui::UiTest, public BoardTable {
 public:
  BoardTest() : BoardTable(*this, context) {}

  using BoardTable::Tap;
};

// For gallery entries and figures.
class BoardWorld : public ui::UiWorld, public BoardTable {
 public:
  BoardWorld() : BoardTable(*this, context) {}
};

}  // namespace board
