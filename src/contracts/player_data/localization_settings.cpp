/*
 * Describes the locale settings and the text overrides to the JSON reader, and answers the lookups
 * in both. A locale without a mapping falls through to itself, while an asset without a text is an
 * error.
 */
#include "contracts/player_data/localization_settings.h"

#include "base/believable.h"
#include "base/errors.h"
#include "base/text.h"
#include "base/type.h"

namespace player_data {

SETTINGS_SECTION(LocalizationSettings);
SETTINGS_SECTION(TextAssetsOverrideSettings);

DESCRIBE(LocalizationSettings) {
  type.FIELD(enabledLocales).FIELD(localeRemapping).FIELD(fallbackLocale).FIELD(forcedLocale);
  type.FIELD(missingTranslationBehaviour);
}
LIMITS(LocalizationSettings, base::NotEmpty("enabledLocales"));

std::string LocalizationSettings::GetRemappedLocale(std::string_view locale) const {
  for (const std::string& entry : localeRemapping) {
    const std::vector<std::string> parts = base::Split(entry, ',');
    // With "pt,pt-BR", "pt" gives "pt-BR". The first match wins and its result isn't mapped again;
    // an entry that doesn't split into exactly two parts is skipped.
    if (parts.size() == 2 && parts[0] == locale) return parts[1];
  }
  return std::string(locale);
}

DESCRIBE(TextAssetsOverrideSettings) {
  type.FIELD(TextAssetsByName);
}

const std::string& TextAssetsOverrideSettings::Asset(const std::string& name) const {
  if (!ContainsAsset(name)) throw base::KeyNotFoundError("No text overrides the asset " + name);
  return TextAssetsByName.at(name);
}

}  // namespace player_data
