#pragma once

#include <functional>

#include "features/cup/cup_config.h"
#include "framework/disposables.h"
#include "framework/events/event_bus.h"

namespace session {
struct EndGameData;
struct GameEndEvent;
}  // namespace session

namespace cup {

// Counts the tokens of the level that is being played: for its first cards, its streaks, and at a win for its
// difficulty and the cards left in the stock.
class RavUriroTournamentTokenCollection {
 public:
  RavUriroTournamentTokenCollection(framework::IEventBus& bus, RavUriroTournamentTokenCollectionSettings settings);
  RavUriroTournamentTokenCollection(const RavUriroTournamentTokenCollection&) = delete;

  // With the stake that the level was played for. A level that is given up has only what was counted on the way.
  int32_t GameRoundTokensCalculation(const session::EndGameData& data) const;

  // After a win, with all its tokens.
  std::function<void(int32_t)> OnLevelTokensCounted;

 private:
  int32_t TokensBeforeTheStake(const session::EndGameData& data) const;
  void OnGameEnd(const session::GameEndEvent& event);

  RavUriroTournamentTokenCollectionSettings settings;
  int32_t cardClearedCounter = 0;
  int32_t tokensDuringLevel = 0;
  framework::CompositeDisposable subscriptions;
};

}  // namespace cup
