#pragma once
// A win counts from the winning move on, wherever the game is killed after it.

#include <memory>

#include "framework/context/game_service.h"
#include "framework/disposables.h"
#include "rewards/win/win_rewards.h"

namespace session {

struct EndGameData;

struct BookedWin {
  std::shared_ptr<EndGameData> data;
  rewards::WinRewards ofFeatures;
};

// In one step: raises the level, pays, publishes the level's end, and notes as owed what features take later. The shown
// balances follow on the home screen.
BookedWin BookWin(std::shared_ptr<EndGameData> data);

// For a win that cannot be booked yet, because a show still holds back events that features count. Should the booking
// never come, the next start raises the level and pays the level's own rewards.
void NoteWin(EndGameData& data);

// Completes what a kill or a failed show has left of a win.
class WinRecoveryService final : public framework::IGameService {
 public:
  bool IsInitialized() const override { return isInitialized; }
  base::Routine Initialize() override;

 private:
  framework::CompositeDisposable subscriptions;
  bool isInitialized = false;
};

}  // namespace session
