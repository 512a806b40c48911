/*
 * Carries values from profiles into a stack of components. DefaultComponents makes the stack's
 * starting point from the registered classes, and Override writes chosen parameters over it, so
 * what is applied last wins.
 */
#include "device/quality/profile.h"

#include "base/type.h"
#include "engine/core/registry.h"

namespace device {

DESCRIBE(ClampedFloatParameter) {
  type.FIELD(overrideState).FIELD(value);
}

DESCRIBE(ProfileComponent) {
  type.FIELD(Active);
}

DESCRIBE(Profile) {
  type.FIELD(Enabled).FIELD(BasePriority).FIELD(PriorityOffset).FIELD(components).FIELD(condition);
}
DATA_ASSET(Profile);

bool ClampedFloatParameter::TrySetText(std::string_view text) {
  const std::optional<double> number = base::ParseDouble(text);
  // NaN would pass through clamp, because comparisons with it are false.
  if (!number || std::isnan(*number)) return false;
  // Clamped as a double, so that a number too large for a float ends at the limit.
  value = static_cast<float>(std::clamp<double>(*number, min, max));
  return true;
}

void ProfileComponent::Override(ProfileComponent& state) {
  const std::vector<Named> own = Parameters();
  const std::vector<Named> target = state.Parameters();
  // Pairs parameters by position, so state must be of the same class.
  for (size_t i = 0; i < own.size(); ++i) {
    if (!own[i].parameter.overrideState) continue;
    // SetValue leaves the flag alone, so it is set separately.
    target[i].parameter.overrideState = true;
    target[i].parameter.SetValue(own[i].parameter);
  }
}

void ProfileComponent::SetAllOverridesTo(bool isOverridden) {
  for (const Named& each : Parameters()) each.parameter.overrideState = isOverridden;
}

ProfileComponents DefaultComponents() {
  ProfileComponents components;
  for (const ProfileComponentType* type : ProfileComponentType::All()) components.push_back(type->make());
  return components;
}

ProfileComponent* FindComponent(const ProfileComponents& components, const std::type_info& type) {
  for (const auto& each : components) {
    ProfileComponent* component = each.Get();
    // typeid of the object, not of the pointer, gives its actual class; a derived class doesn't
    // match.
    if (component && typeid(*component) == type) return component;
  }
  return nullptr;
}

}  // namespace device
