/*
 * Formats, parses, sorts and changes the case of text by the rules of one language, with ICU doing
 * the work. Find makes a culture on first request and keeps it in a map under a mutex; it is never
 * freed, so a reference to it stays valid. Get and Current build on Find and add the fallbacks.
 * The ICU objects in Rules are made once per culture, while date and price formatters are made
 * anew for each call.
 */
#include "base/culture.h"

#include <fmt/core.h>
#include <unicode/coll.h>
#include <unicode/datefmt.h>
#include <unicode/dcfmtsym.h>
#include <unicode/numberformatter.h>
#include <unicode/timezone.h>

#include <atomic>
#include <map>
#include <mutex>
#include <set>

#include "base/errors.h"
#include "base/text.h"
#include "base/time.h"

namespace base {
namespace {

using Symbols = icu::DecimalFormatSymbols;

std::mutex culturesMutex;
std::atomic<const Culture*> currentCulture;

std::string Utf8(const icu::UnicodeString& text) {
  std::string result;
  return text.toUTF8String(result);
}

icu::UnicodeString Unicode(std::string_view text) {
  return icu::UnicodeString::fromUTF8(text);
}

// The keywords fix digits and calendar whatever the region prefers: "de-AT" becomes
// "de_AT@numbers=latn;calendar=gregorian".
icu::Locale LocaleOf(std::string_view name) {
  return icu::Locale((ReplaceAll(name, "-", "_") + "@numbers=latn;calendar=gregorian").c_str());
}

// Compares the language alone, so a known language with an unknown region passes.
bool IsKnown(const icu::Locale& locale) {
  int32_t count = 0;
  const icu::Locale* available = icu::Locale::getAvailableLocales(count);
  for (int32_t i = 0; i < count; ++i) {
    if (std::string_view(available[i].getLanguage()) == locale.getLanguage()) return true;
  }
  return false;
}

// Takes ownership of the format. GMT matches the epoch that the milliseconds count from, so the
// clock time is printed unshifted.
std::string Formatted(icu::DateFormat* newFormat, const DateTime& time) {
  const std::unique_ptr<icu::DateFormat> format(newFormat);
  format->setTimeZone(*icu::TimeZone::getGMT());
  icu::UnicodeString text;
  // Not every font has the narrow blank that stands before AM and PM.
  return ReplaceAll(Utf8(format->format((time - unixEpoch).TotalMilliseconds(), text)), "\u202F", " ");
}

}  // namespace

struct Culture::Rules {
  explicit Rules(std::string_view name)
      : name(name),
        locale(LocaleOf(name)),
        symbols(locale, status),
        collator(icu::Collator::createInstance(locale, status)),
        grouped(icu::number::NumberFormatter::withLocale(locale).grouping(UNUM_GROUPING_ON_ALIGNED)) {
    // One check covers all the members above, since ICU calls do nothing once status holds a
    // failure. After a throw Find has stored nothing, so the next request tries again.
    if (U_FAILURE(status)) throw Error(fmt::format("The culture {} cannot be loaded: {}", name, u_errorName(status)));
  }

  std::string Symbol(Symbols::ENumberFormatSymbol which) const { return Utf8(symbols.getSymbol(which)); }

  // Must stand before symbols and collator: members are initialized in this order, and those two
  // write to it.
  UErrorCode status = U_ZERO_ERROR;
  std::string name;
  icu::Locale locale;
  Symbols symbols;
  std::unique_ptr<icu::Collator> collator;
  icu::number::LocalizedNumberFormatter grouped;
};

Culture::Culture(std::string_view name) : rules(std::make_unique<Rules>(name)) {}

Culture::~Culture() = default;

const Culture* Culture::Find(std::string_view name) {
  static auto& cultures = *new std::map<std::string, const Culture*, std::less<>>;
  const std::lock_guard lock(culturesMutex);
  if (const auto known = cultures.find(name); known != cultures.end()) return known->second;
  // An unknown name is stored as null, so the locales are searched only once for it.
  return cultures.emplace(name, IsKnown(LocaleOf(name)) ? new Culture(name) : nullptr).first->second;
}

const Culture& Culture::Get(std::string_view name) {
  if (const Culture* culture = Find(name)) return *culture;
  // Fetched before the lock, because Current may call Find, which takes the same non-recursive
  // mutex.
  const Culture& current = Current();
  static std::set<std::string> reported;
  const std::lock_guard lock(culturesMutex);
  if (reported.emplace(name).second) fmt::print(stderr, "Warning: no culture {}, using {}.\n", name, current.Name());
  return current;
}

const Culture& Culture::Current() {
  const Culture* culture = currentCulture;
  return culture ? *culture : *Find("en-US");
}

std::string Culture::DisplayName() const {
  icu::UnicodeString name;
  // The base name drops the keywords that LocaleOf added, which would otherwise appear in the
  // display name.
  return Utf8(icu::Locale(rules->locale.getBaseName()).getDisplayName(icu::Locale::getEnglish(), name));
}

void Culture::SetCurrent(const Culture& culture) {
  currentCulture = &culture;
}

const std::string& Culture::Name() const {
  return rules->name;
}

std::string Culture::Grouped(int64_t number) const {
  UErrorCode status = U_ZERO_ERROR;
  const icu::number::FormattedNumber formatted = rules->grouped.formatInt(number, status);
  return Utf8(formatted.toString(status));
}

std::optional<int64_t> Culture::ParseGrouped(std::string_view text) const {
  // Separators vanish wherever they stand: in en-US "-1,234" becomes "-1234".
  const std::string digits = ReplaceAll(text, rules->Symbol(Symbols::kGroupingSeparatorSymbol), "");
  return ParseInt64(ReplaceAll(digits, rules->Symbol(Symbols::kMinusSignSymbol), "-"));
}

std::string Culture::Number(double number, int maxDecimals) const {
  std::string text = fmt::format("{:.{}f}", number, maxDecimals);
  // With two decimals 12.4 goes from "12.40" to "12.4", and 3 from "3.00" to "3." and then "3".
  // Without the test for a point, 100 with no decimals would shrink to "1".
  if (Contains(text, ".")) text.erase(text.find_last_not_of('0') + 1);
  if (text.ends_with('.')) text.pop_back();
  // -0.001 with two decimals has become "-0" by now.
  return text == "-0" ? "0" : ReplaceAll(text, ".", rules->Symbol(Symbols::kDecimalSeparatorSymbol));
}

std::string Culture::DollarPrice(int64_t cents) const {
  UErrorCode status = U_ZERO_ERROR;
  // The amount stays in US dollars in every culture; only the notation changes. The narrow width
  // gives "$" where a locale would write "US$".
  const auto format = icu::number::NumberFormatter::withLocale(rules->locale)
                          .unit(icu::CurrencyUnit(u"USD", status))
                          .unitWidth(UNUM_UNIT_WIDTH_NARROW);
  const std::string text = Utf8(format.formatDouble(static_cast<double>(cents) / 100, status).toString(status));
  // Not every font has the blank that allows no new line.
  return ReplaceAll(text, "\u00A0", " ");
}

std::string Culture::DateAndTime(const DateTime& time) const {
  UErrorCode status = U_ZERO_ERROR;
  // The j stands for the hour in the locale's own cycle, 12 or 24 hours.
  return ShortDate(time) + " " +
         Formatted(icu::DateFormat::createInstanceForSkeleton("jms", rules->locale, status), time);
}

std::string Culture::ShortDate(const DateTime& time) const {
  UErrorCode status = U_ZERO_ERROR;
  return Formatted(icu::DateFormat::createInstanceForSkeleton("yMd", rules->locale, status), time);
}

// Found by formatting midnight and looking for a colon; a locale that writes 00.00.00 gets the
// point.
std::string Culture::TimeSeparator() const {
  UErrorCode status = U_ZERO_ERROR;
  const std::string time =
      Formatted(icu::DateFormat::createInstanceForSkeleton("Hms", rules->locale, status), unixEpoch);
  return Contains(time, ":") ? ":" : ".";
}

std::string Culture::TitleCase(std::string_view text) const {
  return Utf8(Unicode(text).toTitle(nullptr, rules->locale));
}

std::string Culture::ToUpper(std::string_view text) const {
  return Utf8(Unicode(text).toUpper(rules->locale));
}

std::string Culture::ToLower(std::string_view text) const {
  return Utf8(Unicode(text).toLower(rules->locale));
}

// Negative, zero or positive, by the language's order and not by bytes: in German "ä" sorts before
// "b".
int Culture::Compare(std::string_view a, std::string_view b) const {
  UErrorCode status = U_ZERO_ERROR;
  return rules->collator->compareUTF8(a, b, status);
}

}  // namespace base
