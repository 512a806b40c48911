#pragma once

#include "base/enum.h"
#include "contracts/services.h"

namespace ui {

ENUM(GameSpeed, NORMAL = 0, FAST = 1);

class IGameSpeedService : public virtual base::Object {
 public:
  virtual void ResetGameSpeed() = 0;
  virtual void SetGameSpeed(GameSpeed speed) = 0;
  // FAST for every time scale but the normal one.
  virtual GameSpeed GetGameSpeed() const = 0;
};

// Sets the engine's time scale, which stays until it is set again.
class GameSpeedService final : public IGameSpeedService {
 public:
  void ResetGameSpeed() override { SetGameSpeed(GameSpeed::NORMAL); }
  void SetGameSpeed(GameSpeed speed) override;
  GameSpeed GetGameSpeed() const override;
};

}  // namespace ui

SERVICE_GETTER(GameSpeedService, ui::IGameSpeedService)
