#pragma once

#include "app/testing/running_game.h"
#include "kit/flows.h"

namespace app {

// Whether the home screen's queue is free for another event than the one that waits for its server.
inline bool CanAnotherEventBegin() {
  const auto nothing = [] { return engine::Ref<ui::OstrelPopupController>(); };
  const base::Task<> event =
      kit::QueueAtHome("RestoreRewards", [&] { return std::make_shared<kit::PopupFlow>(nothing); });
  RunningGame::Run(1);
  return event.IsDone();
}

}  // namespace app
