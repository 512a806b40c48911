/*
 * Builds the shared first fields of tracking events as JSON, level first and then whether a free
 * item can be claimed, for callers to add their own.
 */
#pragma once

#include "contracts/economy/shop_service.h"
#include "economy/player_level.h"
#include "telemetry/gui_tracking.h"

namespace shop {

inline std::string_view TrueOrFalse(bool value) {
  return value ? "True" : "False";
}

// The default is worked out at each call, so it gives the level of that moment.
inline base::JsonObjectBuilder LevelDetails(int32_t level = economy::CurrentLevelOrdinal()) {
  return base::JsonObjectBuilder().Add("level", std::to_string(level));
}

// What nearly all of the shop's events begin with.
inline base::JsonObjectBuilder ShopDetails(int32_t level = economy::CurrentLevelOrdinal()) {
  return LevelDetails(level).Add("bonusgift", TrueOrFalse(Services::Shop().CanGetFreeItem()));
}

}  // namespace shop
