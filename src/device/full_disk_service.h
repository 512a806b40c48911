#pragma once

#include "engine/core/object.h"
#include "framework/context/game_service.h"
#include "framework/events/event_bus.h"

namespace ui {
class GenericButtonPopup;
}

namespace device {

// All that was saved meanwhile is on the disk too.
struct DiskHasRoomEvent {};

// True unless the disk is full: the player is told then, and neither a level nor a purchase may begin.
[[nodiscard]] bool HasRoomToBegin();

// Tells the player that the disk is full, once until there is room again, and writes then what it has refused.
class FullDiskService final : public framework::IGameService, public framework::ITickable {
 public:
  explicit FullDiskService(framework::IEventBus& bus) : bus(bus) {}

  bool HasRoomToBegin();
  void Tell();

  bool IsInitialized() const override { return true; }
  base::Routine Initialize() override { co_return; }
  void Tick() override;

 private:
  void TryAgain();

  framework::IEventBus& bus;
  engine::Ref<ui::GenericButtonPopup> popup;
  float nextAttempt = 0;
  bool isTold = false;
};

}  // namespace device
