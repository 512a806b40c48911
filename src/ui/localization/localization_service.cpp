/*
 * Picks the language at start-up and answers keys in it. Initialize waits for the prerequisites,
 * then InitializeLocales chooses a locale, has the source load it and the fallback, and fills in
 * the unit texts. Localize looks in its cache, then in the selected language, and leaves a missing
 * text to the behaviour in the settings.
 */
#include "ui/localization/localization_service.h"

#include <algorithm>

#include "base/errors.h"
#include "base/text.h"
#include "contracts/player_data/localization_settings.h"
#include "ui/formatting/item_format.h"
#include "ui/formatting/time_format.h"
#include "ui/localization/localization.h"
#include "ui/localization/localization_source.h"

namespace ui {

using framework::ConsoleLog;

base::Routine LocalizationService::Initialize() {
  if (prerequisites) co_yield prerequisites;
  try {
    InitializeLocales();
  } catch (const base::Error& error) {
    // The game can't start without a language, and this is what it says then.
    throw base::Error(error.what() + std::string(" See localization_settings.json."));
  }
}

void LocalizationService::InitializeLocales() {
  const auto& settings = Settings::Localization();
  // Must come before SetTimeLiterals, which goes through Localize and would otherwise get the
  // texts of the previous language.
  parsedStringCache.clear();
  userPreferredLocale = LocaleHelper::GetFullLocale();
  ConsoleLog::Info("User preferred locale is: " + userPreferredLocale);
  // A blank setting means no forcing. A forced locale skips the enabled list, the remapping and
  // the scoring.
  const bool isForced = !base::IsBlank(settings.forcedLocale);
  selectedLocale = isForced ? settings.forcedLocale : AutoSelectClosestLocale();
  ConsoleLog::Info((isForced ? "Forcing locale to: " : "Auto selected locale to: ") + selectedLocale);
  localizationSource->SelectLocale(selectedLocale);
  localizationSource->PrepareFallback(settings.fallbackLocale);
  SetTimeLiterals();
  isInitialized = true;
}

std::string LocalizationService::AutoSelectClosestLocale() const {
  const auto& settings = Settings::Localization();
  std::vector<std::string> supported = localizationSource->GetAvailableLocales();
  // Names are compared exactly, so "pt_BR" in one list doesn't match "pt-BR" in the other.
  std::erase_if(supported,
                [&](const std::string& locale) { return std::ranges::count(settings.enabledLocales, locale) == 0; });
  // SelectBestLocale needs the fallback in the list, since only there can it score as the last
  // resort.
  if (std::ranges::count(supported, settings.fallbackLocale) == 0) {
    throw base::Error("LocalizationSettings has an error: fallback is not among enabled locales.");
  }
  // An unchanged name means there is no remapping. A remapped locale is used without a look at the
  // supported ones, so it has to be one the source can load.
  const std::string remapped = settings.GetRemappedLocale(userPreferredLocale);
  if (remapped != userPreferredLocale) return remapped;
  return Localization::SelectBestLocale(userPreferredLocale, supported, settings.fallbackLocale);
}

void LocalizationService::SetTimeLiterals() {
  SetLiteral(TimeInterval::Days, Localize("General.Time.RemainingTime.Days"));
  SetLiteral(TimeInterval::Hours, Localize("General.Time.RemainingTime.Hours"));
  SetLiteral(TimeInterval::Minutes, Localize("General.Time.RemainingTime.Minutes"));
  SetLiteral(TimeInterval::Seconds, Localize("General.Time.RemainingTime.Seconds"));
  SetLiteral(Magnitude::Thousands, Localize("General.Number.Thousand"));
}

LocalizedString LocalizationService::Localize(std::string_view key) {
  if (const auto cached = parsedStringCache.find(key); cached != parsedStringCache.end()) return cached->second;
  const std::string name(key);
  std::string text = localizationSource->GetLanguageDictionary().Get(key).value_or("");
  // An empty translation counts as missing, so a row "Key = " in the selected language leads to
  // the fallback.
  if (text.empty()) text = TryGetFallbackValue(name);
  // Fallback results are cached as well, so a missing key warns once until the locales are
  // initialized again.
  return parsedStringCache[name] = {name, localizationSource->GetCustomTagsDictionary().ParseCustomTags(text)};
}

std::string LocalizationService::TryGetFallbackValue(const std::string& key) const {
  using enum player_data::MissingTranslationBehaviourEnum;
  const std::string notFound = "No translation found for key " + key;
  const std::string complaint = notFound + " in current locale: " + localizationSource->GetCurrentLocale();
  // Logged whatever the behaviour, even when the fallback language has the text.
  ConsoleLog::Warning(complaint);
  const std::optional<std::string> fallback = localizationSource->GetFallbackDictionary().Get(key);
  // Here only an absent key counts as missing: an empty text in the fallback language is returned
  // as it is.
  switch (Settings::Localization().missingTranslationBehaviour) {
    case Key:
      return key;
    case Exception:
      throw base::Error(complaint);
    case FallbackLanguageThenKey:
      return fallback.value_or(key);
    case FallbackLanguageThenException:
      if (!fallback) throw base::Error(notFound + " even in fallback locale!");
      return *fallback;
  }
  // Reached only by a value that is none of the enumerators above.
  throw base::ArgumentOutOfRangeError("missingTranslationBehaviour");
}

}  // namespace ui
