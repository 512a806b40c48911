#pragma once
// The player's texts, by key:
//
//   label->SetText(Localization::Get("Shop.Title"));
//   label->SetText(Localization::Get("Play.Level").WithParameter("level", 12));
//
// They stand in assets/texts/LOCALE/, in as many files as is convenient. See docs/texts.md.

#include <string>
#include <string_view>
#include <vector>

#include "framework/localized_string.h"

namespace base {
class Culture;
}

namespace ui {

using framework::LocalizedString;

struct Localization {
  // Empty while there is no context.
  static LocalizedString Get(std::string_view key);
  // For a text that comes from no language file.
  static LocalizedString Create(std::string value) { return {{}, std::move(value)}; }

  // Words of letters, digits and underscores between dots.
  static bool ValidateKeyFormat(std::string_view key);
  // A locale may say "pt_BR" where a culture says "pt-BR".
  static std::string IsoToCultureName(std::string_view name);
  static const base::Culture& GetCultureInfoForLocalization(std::string_view name);
  // "German (de)"; the locale itself when no culture has that name.
  static std::string ToDisplayName(std::string_view locale, bool appendIsoString);
  // The same culture, else the first of the same language, else the last resort.
  static std::string SelectBestLocale(std::string_view givenLocale, const std::vector<std::string>& supportedLocales,
                                      std::string_view lastResortLocale);
};

struct LocaleHelper {
  // The machine's, as in "en-US".
  static std::string GetFullLocale();
};

}  // namespace ui
