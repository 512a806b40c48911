#pragma once

#include "contracts/settings.h"

namespace profile {

struct PlayerProfileSettings : virtual base::Object {
  static void Describe(base::Describing<PlayerProfileSettings>& type);

  bool featureEnabled = false;
  int32_t unlockLevel = 30;
};

// Whether the player has a profile yet, and sees avatars. Names don't wait for it.
bool IsProfileActive();

}  // namespace profile

SETTINGS_GETTER(PlayerProfileSettings, profile::PlayerProfileSettings)
