/*
 * Asks SDL for the battery charge and the display's refresh rate; what SDL can't tell becomes -1
 * or 0.
 */
#include "engine/platform/sensors.h"

#include <SDL.h>

namespace engine {

float ReadBatteryLevel() {
  int percent = -1;
  SDL_GetPowerInfo(nullptr, &percent);
  return percent < 0 ? -1 : static_cast<float>(percent) / 100;
}

double ReadRefreshRate() {
  SDL_DisplayMode mode{};
  return SDL_WasInit(SDL_INIT_VIDEO) != 0 && SDL_GetCurrentDisplayMode(0, &mode) == 0 ? mode.refresh_rate : 0;
}

}  // namespace engine
