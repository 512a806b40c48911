#pragma once
// A win counts from the winning move on, wherever the game is killed after it.

#include <memory>
#include <vector>

#include "framework/context/game_service.h"
#include "framework/disposables.h"
#include "framework/events/event.h"
#include "rewards/win/win_rewards.h"

namespace session {

struct EndGameData;

// Right before a win is booked, with the rules' events that a show still holds back. See `kit::ListenToCount`.
struct LastCallToCountEvent {
  std::vector<framework::AnyEvent> HeldBack;
};

struct BookedWin {
  std::shared_ptr<EndGameData> data;
  rewards::WinRewards ofFeatures;
  // Of the level that was won. The booking moves the player on, perhaps to a dearer one.
  rules::Currency gameStartCost;
};

// In one step: raises the level, pays, publishes the level's end, and notes as owed what features take later. The shown
// balances follow on the home screen.
BookedWin BookWin(std::shared_ptr<EndGameData> data);

// Completes what a kill or a failed show has left of a win, and gives back what was paid for a round that never began.
class WinRecoveryService final : public framework::IGameService {
 public:
  bool IsInitialized() const override { return isInitialized; }
  base::Routine Initialize() override;

 private:
  framework::CompositeDisposable subscriptions;
  bool isInitialized = false;
};

}  // namespace session
