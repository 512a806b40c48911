/*
 * Picks the tag under the logo that suits the player's language, and wipes in its background while
 * its clip plays. ResetLogoTag must run first: it chooses a locale, finds the tag and its parts,
 * and hides the children. TriggerLogoTag then shows the chosen tag and starts the clip. On each
 * update the position of one node is copied to the fill of the image, so moving that node steers
 * the wipe.
 */
#include "scenes/logo_tag_localization.h"

#include <algorithm>
#include <cctype>

#include "contracts/services.h"
#include "engine/animation/animator.h"
#include "engine/core/registry.h"
#include "engine/core/transform.h"
#include "engine/platform/preferences.h"
#include "engine/widgets/image.h"
#include "framework/logging.h"
#include "ui/localization/localization.h"
#include "ui/localization/localization_source.h"

namespace scenes {
namespace {

using namespace engine;
using framework::Log;

constexpr std::string_view cachedLocaleKey = "LastDetectedLocale";
constexpr const char* fallbackLocale = "en";

void Warn(const std::string& whatIsMissing) {
  Log::Warning("LogoTagLocalization: Could not find " + whatIsMissing);
}

// Case does not matter, but separators do: "DE" equals "de", while "de-AT" differs from "de_AT".
// The characters are taken as unsigned because std::tolower is undefined for most negative values.
bool IsSameLocale(std::string_view a, std::string_view b) {
  return std::ranges::equal(a, b, [](unsigned char x, unsigned char y) { return std::tolower(x) == std::tolower(y); });
}

}  // namespace

DESCRIBE(LocaleTempletMapping) {
  type.FIELD(Locale).FIELD(LogoTag);
}

DESCRIBE(LogoTagLocalization) {
  type.FIELD(LocaleMappings);
}
COMPONENT(LogoTagLocalization).Method<&LogoTagLocalization::TriggerLogoTag>("TriggerLogoTag");

// The whole locale must match, so "de_AT" does not fall back to a mapping for "de". The first
// match wins.
Ref<SceneObject> LogoTagLocalization::TagOf(std::string_view locale) const {
  for (const LocaleTempletMapping& mapping : LocaleMappings) {
    if (IsSameLocale(mapping.Locale, locale)) return mapping.LogoTag;
  }
  return {};
}

// The order is the language of the localization service, if that is running and has a tag for it,
// then the remembered one, then that of the machine, then English. The service may be absent early
// on, which is when the remembered one helps.
std::string LogoTagLocalization::ChooseLocale() const {
  const std::string cached = Preferences::Text(cachedLocaleKey);
  const auto* source = Services::TryGetService<ui::ILocalizationSource>();
  if (source && TagOf(source->GetCurrentLocale())) {
    if (source->GetCurrentLocale() != cached) Preferences::Set(cachedLocaleKey, source->GetCurrentLocale());
    return source->GetCurrentLocale();
  }
  if (!cached.empty()) {
    Log::Info("LogoTagLocalization: Using cached locale: " + cached);
    return cached;
  }
  std::string ofTheMachine = ui::LocaleHelper::GetFullLocale();
  // The machine may write "de-AT" where the mappings have "de_AT".
  std::ranges::replace(ofTheMachine, '-', '_');
  if (TagOf(ofTheMachine)) return ofTheMachine;
  Log::Info(std::string("LogoTagLocalization: Using fallback locale: ") + fallbackLocale);
  return fallbackLocale;
}

void LogoTagLocalization::SetupLogoTag(const std::string& locale) {
  logoTag = TagOf(locale);
  // Cleared before the checks below, which may return early. OnUpdate needs both background and
  // controls, so without an image it does nothing, even if controls still refers to the former
  // tag.
  background = {};
  if (!logoTag) return Warn("logo tag for locale: " + locale);
  if (!logoTag->Get<Animator>()) Warn("animator component for logo tag: " + logoTag->Name());
  const Ref<SceneObject> node = logoTag->Child("background");
  if (!node) return Warn("background object for logo tag: " + logoTag->Name());
  controls = logoTag->Child("controls");
  background = node->Get<Image>();
  if (!background) Warn("renderer component for background object: " + node->Name());
}

void LogoTagLocalization::ResetLogoTag() {
  SetupLogoTag(ChooseLocale());
  if (const Ref<Animator> animator = logoTag ? logoTag->Get<Animator>() : nullptr) animator->Play("Rest");
  // Hides every child, so that a tag shown earlier for another language goes too.
  for (const Ref<SceneObject>& tag : Owner().Children()) tag->SetActive(false);
}

void LogoTagLocalization::TriggerLogoTag() {
  if (!logoTag) return;
  logoTag->SetActive(true);
  if (const Ref<Animator> animator = logoTag->Get<Animator>()) animator->Play("Main");
}

void LogoTagLocalization::OnUpdate(float /*seconds*/) {
  if (background && controls) background->SetFill(controls->Place().LocalPosition().x);
}

}  // namespace scenes
