#pragma once

#include "device/quality/profile.h"

namespace device {

// Chooses the profiles that fit the machine, and lays them over the defaults. Nothing takes effect before Apply.
class ProfileManager {
 public:
  // It outlives a restart in place.
  static ProfileManager& Instance();

  // After every Apply.
  base::Signal<> OnChanged;

  void Register(const engine::Ref<Profile>& profile);
  void Unregister(const engine::Ref<Profile>& profile) { std::erase(allProfiles, profile); }
  void Apply();

  // What is in force.
  const ProfileComponents& Stack() const { return stack; }
  // By rising priority, and among equals in the order of registering.
  const std::vector<engine::Ref<Profile>>& ActiveProfiles() const { return activeProfiles; }
  // Each followed by ", ".
  std::string ActiveProfileNames() const;

  Tier DeviceTier() const { return Specs().DeviceTier; }
  void SetDeviceTier(Tier tier) { deviceTier = tier; }
  // In place of this machine's.
  std::optional<DeviceSpecs> userDeviceSpecs;

  // The editor's profile, above all others. What it doesn't override follows the values in force.
  Profile& UserOverrides();
  // It then overrides just what that one does.
  void ImportUserOverrides(const Profile& other);
  void ClearAllUserOverrides();

 private:
  DeviceSpecs Specs() const { return userDeviceSpecs.value_or(DeviceSpecs::OfThisMachine(deviceTier)); }
  void MirrorStackInUserOverrides();

  std::vector<engine::Ref<Profile>> allProfiles;
  std::vector<engine::Ref<Profile>> activeProfiles;
  ProfileComponents stack = DefaultComponents();
  Tier deviceTier = Tier::None;
  engine::Ref<Profile> userOverrides;
};

}  // namespace device
