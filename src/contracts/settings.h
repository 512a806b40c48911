#pragma once
// The game's tuning, a section a class: Settings::Gameplay().HintsDisabledAtOrdinal.
//
// A section is a described class under base::Object that any folder may add. Its shipped values stand in
// assets/settings/, in a JSON file named after it; what that file doesn't say keeps its default.
//
//   SETTINGS_GETTER(Gameplay, player_data::GameplaySettings)   // in its header, outside every namespace
//   SETTINGS_SECTION(GameplaySettings);                        // in its .cpp
//
// Remote overrides change a section in place: hold the reference, not a copy of a value.

#include "base/describe_fwd.h"
#include "framework/context/global_context.h"

#define SETTINGS_GETTER(Name, Type)   \
  namespace Settings {                \
  inline auto& Name() {               \
    return ::Settings::Get<::Type>(); \
  }                                   \
  }

// Needs base/type.h. Overrides call the section by its class's name, unless a second argument gives another.
#define SETTINGS_SECTION(Section, ...)                                   \
  [[maybe_unused]] static const bool BASE_JOIN(isSection, __COUNTER__) = \
      ::contracts::AddSection(&::base::TypeOf<Section>, &::contracts::SectionIn<Section> __VA_OPT__(, ) __VA_ARGS__)

namespace Settings {

inline framework::ISettingsProvider& Service() {
  return framework::GlobalContext::GetService<framework::ISettingsProvider>();
}

// By its own class, or the first in the alphabet that has this interface.
template <class T>
T& Get() {
  return Service().GetSettings<T>();
}

}  // namespace Settings

namespace contracts {

bool AddSection(const base::Type& (*type)(), void* (*sectionIn)(void* root), std::string_view name = {});
void* FindSection(void* root, base::TypeKey section);

template <class Section>
void* SectionIn(void* root) {
  static_assert(std::is_base_of_v<base::Object, Section>, "A settings section derives from base::Object.");
  return FindSection(root, typeid(Section));
}

}  // namespace contracts
