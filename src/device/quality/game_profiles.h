/*
 * Declares the two groups of settings that a profile can change, each parameter with the default
 * that holds until a profile overrides it. Parameters() hands them out by name as references into
 * the component, so shared code can change them without knowing the class.
 */
#pragma once
// What the game's quality profiles can set. The profiles themselves lie in assets/config/quality/.

#include "contracts/device/postcard_settings.h"
#include "device/quality/profile.h"
#include "engine/drawing/quality.h"

namespace device {

ENUM(FrameRate, NoLimit = -1, LimitTo20FPS = 20, LimitTo30FPS = 30, LimitTo60FPS = 60, LimitTo120FPS = 120)

struct GeneralSettingsComponent final : ProfileComponent {
  static void Describe(base::Describing<GeneralSettingsComponent>& type);

  std::vector<Named> Parameters() override {
    // A new parameter needs an entry here for Override to carry it, and a FIELD line in the
    // class's description.
    return {{"Quality", Quality}, {"RenderScale", RenderScale}, {"FrameRateLimit", FrameRateLimit}};
  }

  EnumParameter<engine::QualitySetting> Quality{engine::QualitySetting::Medium};
  // The initial value, then the lowest and the highest.
  ClampedFloatParameter RenderScale{1, 0, 1};
  EnumParameter<FrameRate> FrameRateLimit{FrameRate::LimitTo60FPS};
};

struct PostcardSettingsComponent final : ProfileComponent {
  static void Describe(base::Describing<PostcardSettingsComponent>& type);

  std::vector<Named> Parameters() override { return {{"Resolution", Resolution}, {"UpdatePolicy", UpdatePolicy}}; }

  EnumParameter<ResolutionSettings> Resolution{ResolutionSettings::FullRes};
  EnumParameter<UpdatePolicySettings> UpdatePolicy{UpdatePolicySettings::Always};
};

}  // namespace device
