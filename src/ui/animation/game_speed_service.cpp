/*
 * Switches the engine's time scale between 1 and 3 and reads the speed back from it, keeping no
 * state of its own.
 */
#include "ui/animation/game_speed_service.h"

#include "base/numbers.h"
#include "engine/core/time.h"
#include "framework/logging.h"

namespace ui {
namespace {

constexpr float normalScale = 1;
constexpr float fastScale = 3;

}  // namespace

void GameSpeedService::SetGameSpeed(GameSpeed speed) {
  framework::Log::Info("Setting timeScale " + base::TextOf(speed));
  engine::Time::SetScale(speed == GameSpeed::FAST ? fastScale : normalScale);
}

GameSpeed GameSpeedService::GetGameSpeed() const {
  // So a scale of 0 reads as FAST too.
  return base::NearlyEqual(engine::Time::Scale(), normalScale) ? GameSpeed::NORMAL : GameSpeed::FAST;
}

}  // namespace ui
