#pragma once

#include "features/on_fire/on_fire_service.h"

namespace on_fire {

// Answers what it is told.
struct OnFireServiceMock final : IOnFireService {
  bool Unlocked() const override { return unlocked; }
  bool Paused() const override { return paused; }
  bool IsEventAvailable() const override { return unlocked; }
  // Equal to the default id in OnFireTrackingEventData, so the tracking service takes fresh
  // figures as this event's and doesn't fill in the top stage's boosters.
  int64_t EventId() const override { return 0; }
  base::TimeSpan Remaining() const override { return remaining; }
  int32_t Stage() const override { return stage; }
  std::vector<rules::InventoryItem> Boosters() const override { return boosters; }

  bool unlocked = false;
  bool paused = false;
  base::TimeSpan remaining;
  int32_t stage = 0;
  std::vector<rules::InventoryItem> boosters;
};

}  // namespace on_fire
