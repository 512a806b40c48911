#pragma once

#include <string>

#include "base/registry.h"

namespace hud {

// Gives a feature a button in the last row of the settings, at most 110 high. At namespace level:
//
//   const hud::SettingsButton invite("friend_meter/settings_button");
struct SettingsButton : base::Registry<SettingsButton> {
  explicit SettingsButton(std::string templet, base::Origin origin = base::Origin::current())
      : Registry(origin), templet(std::move(templet)) {}

  std::string templet;
};

}  // namespace hud
