/*
 * Works out the settings in force by laying the active profiles, in rising priority, over the
 * default components. Apply rebuilds this stack from scratch, so a profile that was unregistered
 * or no longer fits leaves nothing behind. The user-overrides profile takes part like the others,
 * and its parameters without an override are refilled from the stack. Listeners are told last,
 * when both are up to date.
 */
#include "device/quality/profile_manager.h"

#include "engine/core/loop.h"

namespace device {
namespace {

std::unique_ptr<ProfileManager> manager;
const engine::ResetHook forgetManager([] { manager.reset(); });

}  // namespace

ProfileManager& ProfileManager::Instance() {
  if (!manager) manager = std::make_unique<ProfileManager>();
  return *manager;
}

void ProfileManager::Register(const engine::Ref<Profile>& profile) {
  // Null and already registered profiles are ignored, so registering twice doesn't change a
  // profile's place among equals.
  if (profile && std::ranges::find(allProfiles, profile) == allProfiles.end()) allProfiles.push_back(profile);
}

void ProfileManager::Apply() {
  stack = DefaultComponents();
  activeProfiles.clear();
  const DeviceSpecs specs = Specs();
  for (const auto& profile : allProfiles) {
    if (profile && profile->Enabled && profile->condition.Evaluate(specs)) activeProfiles.push_back(profile);
  }
  // Later profiles are laid over earlier ones, so among equal priorities the last registered wins;
  // a sort that isn't stable would break that.
  std::ranges::stable_sort(activeProfiles, {}, [](const auto& profile) { return profile->Priority(); });
  for (const auto& profile : activeProfiles) {
    for (const auto& component : profile->components) {
      ProfileComponent* state = component && component->Active ? FindComponentLike(stack, *component) : nullptr;
      if (state) component->Override(*state);
    }
  }
  MirrorStackInUserOverrides();
  OnChanged.Emit();
}

std::string ProfileManager::ActiveProfileNames() const {
  std::string names;
  for (const auto& profile : activeProfiles) names += profile->Name() + ", ";
  return names;
}

Profile& ProfileManager::UserOverrides() {
  if (userOverrides) return *userOverrides;
  userOverrides = engine::New<Profile>();
  userOverrides->SetName("UserOverridesProfile");
  userOverrides->BasePriority = ProfilePriority::UserConfiguration;
  userOverrides->PriorityOffset = INT32_MAX - userOverrides->Priority();
  userOverrides->components = DefaultComponents();
  // Replaces the defaults with the values in force at once, without waiting for an Apply.
  MirrorStackInUserOverrides();
  Register(userOverrides);
  return *userOverrides;
}

void ProfileManager::MirrorStackInUserOverrides() {
  if (!userOverrides) return;
  for (const auto& component : userOverrides->components) {
    const auto own = component->Parameters();
    const auto inForce = FindComponentLike(stack, *component)->Parameters();
    // Pairs the parameters by position, which relies on both components being of one kind and
    // listing them in the same order.
    for (size_t i = 0; i < own.size(); ++i) {
      if (!own[i].parameter.overrideState) own[i].parameter.SetValue(inForce[i].parameter);
    }
  }
}

void ProfileManager::ImportUserOverrides(const Profile& other) {
  // Without this, earlier overrides that the other profile lacks would survive the import.
  ClearAllUserOverrides();
  for (const auto& component : UserOverrides().components) {
    if (ProfileComponent* source = FindComponentLike(other.components, *component)) source->Override(*component);
  }
  MirrorStackInUserOverrides();
}

void ProfileManager::ClearAllUserOverrides() {
  // Clears just the override marks; the values stay until the next mirroring.
  for (const auto& component : UserOverrides().components) component->SetAllOverridesTo(false);
}

}  // namespace device
