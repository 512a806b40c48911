#pragma once

#include <map>
#include <string>
#include <vector>

#include "base/enum.h"
#include "contracts/settings.h"

namespace player_data {

ENUM(MissingTranslationBehaviourEnum, Key = 0, Exception = 1, FallbackLanguageThenKey = 2,
     FallbackLanguageThenException = 3);

struct LocalizationSettings : virtual base::Object {
  static void Describe(base::Describing<LocalizationSettings>& type);

  // The locale itself, unless an entry of localeRemapping names another for it.
  std::string GetRemappedLocale(std::string_view locale) const;

  std::vector<std::string> enabledLocales;
  // Entries such as "pt,pt-BR".
  std::vector<std::string> localeRemapping;
  // Must be among the enabled ones.
  std::string fallbackLocale = "en";
  // Unless blank, it is chosen in place of the machine's.
  std::string forcedLocale;
  MissingTranslationBehaviourEnum missingTranslationBehaviour = MissingTranslationBehaviourEnum::Key;
};

// Texts to show in place of the shipped text assets of these names.
struct TextAssetsOverrideSettings : virtual base::Object {
  static void Describe(base::Describing<TextAssetsOverrideSettings>& type);

  bool ContainsAsset(const std::string& name) const { return TextAssetsByName.contains(name); }
  // A KeyNotFoundError for a name without a text.
  const std::string& Asset(const std::string& name) const;

  std::map<std::string, std::string> TextAssetsByName;
};

}  // namespace player_data

SETTINGS_GETTER(Localization, player_data::LocalizationSettings)
SETTINGS_GETTER(TextAssetsOverride, player_data::TextAssetsOverrideSettings)
