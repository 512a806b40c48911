/*
 * Connects the quality profiles to the running engine. Two component classes are described and
 * registered for the stack, and a scene component keeps its list of profiles registered with the
 * manager. When the manager reports a change, the values in its stack are copied into the engine's
 * and the postcards' settings. Another component passes the detected device tier to the manager at
 * start and applies the profiles again.
 */
#include "device/quality/game_profiles.h"

#include "base/type.h"
#include "device/crashes/crash_attribute.h"
#include "device/quality/profile_manager.h"
#include "engine/core/component.h"
#include "engine/core/registry.h"
#include "engine/core/scene_object.h"
#include "engine/platform/app.h"

namespace device {

DESCRIBE(GeneralSettingsComponent) {
  type.From<ProfileComponent>().FIELD(Quality).FIELD(RenderScale).FIELD(FrameRateLimit);
}
DATA_ASSET(GeneralSettingsComponent);

DESCRIBE(PostcardSettingsComponent) {
  type.From<ProfileComponent>().FIELD(Resolution).FIELD(UpdatePolicy);
}
DATA_ASSET(PostcardSettingsComponent);

namespace {

// ProfileComponentType takes a plain function pointer, whose return type must match exactly, so
// this turns a Ref to one class into a Ref to the base.
template <class Component>
engine::Ref<ProfileComponent> Make() {
  return engine::New<Component>();
}

// GetComponent doesn't check for null, so each class that ApplyToTheEngine reads has to be
// registered here.
const ProfileComponentType general(1, Make<GeneralSettingsComponent>);
const ProfileComponentType postcard(2, Make<PostcardSettingsComponent>);

const CrashAttribute attributes[] = {
    {"ProfileInUse", [] { return ProfileManager::Instance().ActiveProfileNames(); }},
    {"TierDetectedName", [] { return base::TextOf(DeviceTierProvider::Instance()->DetectTier().tier); }},
    {"TierDetectedType", [] { return base::TextOf(DeviceTierProvider::Instance()->DetectQuietly().detectionType); }},
};

void ApplyToTheEngine() {
  const ProfileComponents& stack = ProfileManager::Instance().Stack();
  const auto& drawing = GetComponent<GeneralSettingsComponent>(stack);
  engine::Quality::level = drawing.Quality.value;
  engine::Quality::renderScale = drawing.RenderScale.value;
  // The enum's values are the limits themselves: LimitTo30FPS passes 30, NoLimit passes -1.
  engine::App::SetFrameLimit(static_cast<int>(drawing.FrameRateLimit.value));

  const auto& postcards = GetComponent<PostcardSettingsComponent>(stack);
  PostcardSettings::Resolution = postcards.Resolution.value;
  PostcardSettings::SetUpdatePolicy(postcards.UpdatePolicy.value);
}

}  // namespace

// Keeps its profiles registered while it is on, and the engine set to what is in force. It survives scene loads.
class ProfileListRegistration final : public engine::Component {
 public:
  static void Describe(base::Describing<ProfileListRegistration>& type) {
    type.FIELD(profiles).FIELD(applyProfilesOnEnable).FIELD(applyProfilesOnDisable);
  }

 protected:
  void OnCreated() override {
    Owner().SurviveSceneLoads();
    // Subscribed here and not in OnEnabled, so that the Apply in OnDisabled still reaches the
    // engine.
    Own(ProfileManager::Instance().OnChanged.Subscribe(ApplyToTheEngine));
  }
  void OnEnabled() override {
    for (const auto& profile : profiles) ProfileManager::Instance().Register(profile);
    // One Apply after the loop covers the whole list.
    if (applyProfilesOnEnable) ProfileManager::Instance().Apply();
  }
  void OnDisabled() override {
    for (const auto& profile : profiles) ProfileManager::Instance().Unregister(profile);
    if (applyProfilesOnDisable) ProfileManager::Instance().Apply();
  }

 private:
  std::vector<engine::Ref<Profile>> profiles;
  bool applyProfilesOnEnable = true;
  bool applyProfilesOnDisable = true;
};
COMPONENT(ProfileListRegistration);

class ProfileManagerTierSetter final : public engine::Component {
 protected:
  void OnStarted() override {
    // The tier is set first, so that Apply already works with it.
    ProfileManager::Instance().SetDeviceTier(DeviceTierProvider::Instance()->DetectTier().tier);
    ProfileManager::Instance().Apply();
  }
};
COMPONENT(ProfileManagerTierSetter);

}  // namespace device
