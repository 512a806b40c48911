#pragma once

#include "framework/context/game_service.h"

namespace framework {

// The base of a service that has something to wait for or to do before the game begins.
//
//   base::Routine DiceRollService::Start() {
//     co_yield kit::WaitForThePlayer();
//     co_yield engine_support::WaitForServices<stake::BetupService>();
//     ScheduleTheNextEvent();
//   }
class StartingService : public virtual IGameService {
 public:
  bool IsInitialized() const override { return isInitialized; }
  base::Routine Initialize() override;

 protected:
  // The service is initialized when this ends, also by an error: that is logged, and keeps nobody from playing.
  virtual base::Routine Start() = 0;

 private:
  bool isInitialized = false;
};

}  // namespace framework
