/*
 * Fetches texts by key from the global context, checks the form of keys, and matches locale names
 * to cultures. Locale names pass through IsoToCultureName before a culture is looked up, so
 * "pt_BR" and "pt-BR" find the same one, while results keep the spelling the caller gave.
 */
#include "ui/localization/localization.h"

#include <algorithm>

#include "base/text.h"
#include "engine/platform/app.h"
#include "framework/context/global_context.h"
#include "framework/culture_info_provider.h"

namespace ui {
namespace {

// An empty segment passes too; where that matters, ValidateKeyFormat tests for it separately.
bool IsWord(std::string_view segment) {
  return std::ranges::all_of(segment, [](char letter) {
    return letter == '_' || (letter >= '0' && letter <= '9') || (letter >= 'a' && letter <= 'z') ||
           (letter >= 'A' && letter <= 'Z');
  });
}

// "pt-BR" gives "pt"; a name without a hyphen is returned whole.
std::string LanguageOf(const base::Culture& culture) {
  return base::Split(culture.Name(), '-').front();
}

// The same name implies the same language and gives 5, the language alone 2. The last resort gets
// at least 1, which lifts it above unrelated locales (0) but never above a match of language.
int Score(const base::Culture& given, const base::Culture& supported, bool isLastResort) {
  const int sameName = base::EqualsAnyCase(given.Name(), supported.Name()) ? 3 : 0;
  const int sameLanguage = base::EqualsAnyCase(LanguageOf(given), LanguageOf(supported)) ? 2 : 0;
  return std::max(sameName + sameLanguage, isLastResort ? 1 : 0);
}

}  // namespace

LocalizedString Localization::Get(std::string_view key) {
  const framework::IContext* context = framework::GlobalContext::TryGet();
  return context ? context->Localize(key) : LocalizedString{};
}

bool Localization::ValidateKeyFormat(std::string_view key) {
  const std::vector<std::string> segments = base::Split(key, '.');
  // Applies to all segments but the last: "a." and "_a" pass, ".a" and "_a.b" don't.
  const auto mayLead = [](const std::string& segment) { return !segment.empty() && segment.front() != '_'; };
  return std::ranges::all_of(segments, IsWord) &&
         (segments.empty() || std::all_of(segments.begin(), segments.end() - 1, mayLead));
}

std::string Localization::IsoToCultureName(std::string_view name) {
  return base::ReplaceAll(name, "_", "-");
}

const base::Culture& Localization::GetCultureInfoForLocalization(std::string_view name) {
  // Static because the culture is returned by reference and may belong to the provider, which must
  // then outlive the call.
  static framework::CultureInfoProvider standard;
  auto* registered = framework::GlobalContext::TryGetService<framework::ICultureInfoProvider>();
  return (registered ? *registered : standard).Get(IsoToCultureName(name));
}

std::string Localization::ToDisplayName(std::string_view locale, bool appendIsoString) {
  const base::Culture* culture = base::Culture::Find(IsoToCultureName(locale));
  if (!culture) return std::string(locale);
  const std::string name = base::Culture::Current().TitleCase(culture->DisplayName());
  return appendIsoString ? name + " (" + std::string(locale) + ")" : name;
}

std::string Localization::SelectBestLocale(std::string_view givenLocale,
                                           const std::vector<std::string>& supportedLocales,
                                           std::string_view lastResortLocale) {
  const base::Culture& given = GetCultureInfoForLocalization(givenLocale);
  std::string best(lastResortLocale);
  // Starts below every score, so the first known locale is taken even with 0. For "ja-JP" among
  // "de" and "en" with "en" as last resort, "de" leads with 0 until "en" scores 1. Equal scores
  // keep the earlier locale.
  int bestScore = -1;
  for (const std::string& locale : supportedLocales) {
    const base::Culture* culture = base::Culture::Find(IsoToCultureName(locale));
    if (!culture) {
      framework::ConsoleLog::Warning(
          "Culture " + locale +
          " is not a supported culture on the device and will be ignored for locale determination.");
    } else if (const int score = Score(given, *culture, locale == lastResortLocale); score > bestScore) {
      best = locale;
      bestScore = score;
    }
  }
  return best;
}

std::string LocaleHelper::GetFullLocale() {
  const std::string& locale = engine::App::Device().locale;
  return locale.empty() ? base::Culture::Current().Name() : locale;
}

}  // namespace ui
