/*
 * Brings the board into one chosen state per gallery entry, by opening a level and tapping cards
 * as a player would. Entries that show something in motion end with FreezeAfter, which lets the
 * world run for a moment and then stops time.
 */
#include "board/cards/card_highlight.h"
#include "board/piles/stock_pile_controller.h"
#include "board/testing/board_fixture.h"
#include "engine/core/time.h"
#include "engine/testing/gallery.h"

namespace board {
namespace {

void FreezeAfter(float seconds) {
  engine::TestWorld::Run(seconds);
  engine::Time::SetScale(0);
}

}  // namespace

GALLERY(BoardWorld, board_at_rest) {
  Play(19);
}

GALLERY(BoardWorld, board_hard_level) {
  Play(31);
  TapDiscardPile();
  Settle();
  for (const rules::CardPtr& card : Playable()) {
    const auto highlight = std::make_shared<CardHighlight>(&ViewOf(card));
    highlight->Highlight();
    // The subscription has nothing to undo. Its capture hands the highlight to the mat, which
    // keeps it alive after the loop.
    Mat().Own(base::Subscription([highlight] {}));
  }
}

GALLERY(BoardWorld, board_deal) {
  Open(20);
  FreezeAfter(0.55f);
}

GALLERY(BoardWorld, board_clear) {
  Play(6);
  // Only a tap that succeeds counts; drawing from the stock just opens the way to the next
  // playable card.
  for (int cleared = 0; cleared < 4;) {
    Settle();
    if (Playable().empty()) {
      TapStock();
    } else if (Tap(Playable().front())) {
      ++cleared;
    }
  }
  FreezeAfter(0.09f);
}

GALLERY(BoardWorld, board_win) {
  Play(3);
  while (Rules().State() != rules::SimulatorState::Won) {
    // A refused tap ends the loop, which would otherwise repeat it forever.
    if (!(Playable().empty() ? TapStock() : Tap(Playable().front()))) break;
    Settle();
  }
  Mat().StockPile().PlayEndGameSequence();
  FreezeAfter(0.62f);
}

}  // namespace board
