#pragma once

#include "framework/context/game_service.h"
#include "framework/events/bus_decorators.h"
#include "telemetry/gameplay_counters.h"

namespace telemetry {

// Sees every event of the game's bus, and runs the tracking rows for it. It also keeps what they need of the round.
class TrackingEventForwarder final : public framework::IGameService, public framework::IBusPostProcessor {
 public:
  bool IsInitialized() const override { return isInitialized; }
  base::Routine Initialize() override;
  void PostProcess(framework::AnyEvent event) override;
  // For what a won level has yet to show. It belongs before the level's end, and is not tracked again as it is shown.
  void TrackAhead(const std::vector<framework::AnyEvent>& heldBack);

  // These stay after a level's end, until the next round begins.
  int64_t GameRoundId() const { return gameRoundId; }
  int64_t LastGameRoundId() const { return lastGameRoundId; }
  // From 1 in each round.
  int32_t CountOutOfCards() { return ++outOfCardsPerGameRoundCount; }

  LongestNoLuckDrawCounter longestNoLuckDrawCounter;
  MostStreaksInARowCounter mostStreaksInARowCounter;

 private:
  void BeginRound(int64_t id);

  framework::EventBus internalSubscriptions;
  std::vector<const framework::EventType*> trackedAhead;
  bool isInitialized = false;
  int64_t gameRoundId = 0;
  int64_t lastGameRoundId = 0;
  int32_t outOfCardsPerGameRoundCount = 0;
};

}  // namespace telemetry
