#include "base/figure.h"
#include "devtools/rule_checks/testing/headless_game.h"
#include "devtools/rule_checks/testing/shipped_levels.h"

namespace devtools {

namespace {

// Plays the first card that fits, and else draws. Answers the number of moves.
int PlayGreedily(rules::DuvedodozSimulator& simulator) {
  simulator.StartGame(true);
  while (simulator.State() != rules::SimulatorState::Won) {
    const rules::CardPtr card =
        simulator.Tableau().FindOnTop([&](rules::CardRef other) { return simulator.CanBeActivated(other); });
    const bool hasMoved = (card && simulator.ClearACard(card)) || simulator.DrawACard();
    if (!hasMoved) break;
  }
  return simulator.ActionsCountIncludingUndo();
}

}  // namespace

// Whole games on all shipped levels: the deals and the search for each move are in the time too.
FIGURE(rule_moves_per_second) {
  MockAppContext context;
  auto levels = ShippedLevels(context);
  double moves = 0;
  const double seconds = base::SecondsFor([&] {
    for (int game = 0; game < 200 * std::ssize(levels); ++game) {
      const int index = game % static_cast<int>(levels.size());
      levels[index].Seed = game;
      HeadlessGame table(levels[index], index + 1);
      moves += PlayGreedily(table.simulator);
    }
  });
  return moves / seconds;
}

}  // namespace devtools
