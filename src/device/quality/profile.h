#pragma once
// A parameter is one setting, a component a group of them, and a profile says for which machines which are changed.

#include <algorithm>
#include <string>
#include <vector>

#include "base/registry.h"
#include "base/text.h"
#include "device/quality/profile_condition.h"

namespace device {

class ProfileParameter {
 public:
  virtual ~ProfileParameter() = default;

  // Of a parameter of the same kind. Its flag is not taken over, and no limit applies.
  virtual void SetValue(const ProfileParameter& other) = 0;

  // For the editor. A text that is no such value changes nothing.
  virtual std::string Text() const = 0;
  virtual bool TrySetText(std::string_view text) = 0;
  // None for a number.
  virtual std::vector<std::string> Choices() const { return {}; }

  // In a profile: it sets this value. In the stack: some active profile has.
  bool overrideState = false;
};

template <class T>
class TypedParameter : public ProfileParameter {
 public:
  void SetValue(const ProfileParameter& other) override { value = dynamic_cast<const TypedParameter&>(other).value; }
  std::string Text() const override { return base::TextOf(value); }

  T value{};
};

template <class E>
class EnumParameter final : public TypedParameter<E> {
 public:
  static void Describe(base::Describing<EnumParameter>& type) {
    type.template Add<&EnumParameter::overrideState>("overrideState").template Add<&EnumParameter::value>("value");
  }

  explicit EnumParameter(E initial = {}) { this->value = initial; }

  bool TrySetText(std::string_view text) override {
    const std::optional<E> named = base::Parse<E>(text);
    this->value = named.value_or(this->value);
    return named.has_value();
  }
  // A negative value comes last.
  std::vector<std::string> Choices() const override {
    std::vector<E> values = base::ValuesOf<E>();
    std::ranges::sort(values, {}, [](E each) { return static_cast<uint32_t>(each); });
    std::vector<std::string> names;
    for (const E each : values) names.push_back(base::TextOf(each));
    return names;
  }
};

class ClampedFloatParameter final : public TypedParameter<float> {
 public:
  static void Describe(base::Describing<ClampedFloatParameter>& type);

  explicit ClampedFloatParameter(float initial = 0, float min = 0, float max = 1) : min(min), max(max) {
    value = initial;
  }

  bool TrySetText(std::string_view text) override;

 private:
  float min;
  float max;
};

class ProfileComponent : public engine::DataAsset {
 public:
  struct Named {
    std::string_view name;
    ProfileParameter& parameter;
  };

  static void Describe(base::Describing<ProfileComponent>& type);

  // In the same order for all components of a class.
  virtual std::vector<Named> Parameters() = 0;

  // Writes the parameters that this one overrides into a component of its class.
  void Override(ProfileComponent& state);
  void SetAllOverridesTo(bool isOverridden);

  bool Active = true;
};

// Makes a class of components known to the stack. At namespace level.
struct ProfileComponentType : base::Registry<ProfileComponentType> {
  using Maker = engine::Ref<ProfileComponent> (*)();

  ProfileComponentType(int order, Maker make, base::Origin origin = base::Origin::current())
      : Registry(origin), order(order), make(make) {}

  int order;
  Maker make;
};

// At most one of a class.
using ProfileComponents = std::vector<engine::Ref<ProfileComponent>>;

// One of each known class, with its defaults.
ProfileComponents DefaultComponents();
// By exact class, or null.
ProfileComponent* FindComponent(const ProfileComponents& components, const std::type_info& type);
inline ProfileComponent* FindComponentLike(const ProfileComponents& components, const ProfileComponent& other) {
  return FindComponent(components, typeid(other));
}
template <class T>
T& GetComponent(const ProfileComponents& components) {
  return dynamic_cast<T&>(*FindComponent(components, typeid(T)));
}

ENUM(ProfilePriority, BaseConfiguration = 0, TierConfiguration = 100, PlatformConfiguration = 200,
     DeviceConfiguration = 300, SceneConfiguration = 400, UserConfiguration = 500)

struct Profile : engine::DataAsset {
  static void Describe(base::Describing<Profile>& type);

  // A higher one overrides a lower one.
  int32_t Priority() const { return static_cast<int32_t>(BasePriority) + PriorityOffset; }

  bool Enabled = true;
  ProfilePriority BasePriority = ProfilePriority::BaseConfiguration;
  int32_t PriorityOffset = 0;
  ProfileComponents components;
  ProfileCondition condition;
};

}  // namespace device
