/*
 * Pins down the texts of the time, amount and percent formatters with tables of inputs and
 * expected strings. The fixture adds the test texts to the game context, and the last test reloads
 * them to check another language.
 */
#include "engine_support/testing/game_fixture.h"
#include "ui/formatting/item_format.h"
#include "ui/formatting/share_format.h"
#include "ui/formatting/time_format.h"
#include "ui/testing/test_texts.h"

namespace ui {
namespace {

using base::TimeSpan;
using rules::ItemType;

TimeSpan Span(const char* text) {
  return TimeSpan::Parse(text).value();
}

class Formats : public engine_support::GameTest {
 protected:
  LocalizationService& texts = AddTestTexts(context);
};

TEST_F(Formats, TimesShowTheirLargestParts) {
  using enum TimeFormat;
  // Timer shows two parts, yet days alone for 12 days 3 hours. Duration leaves out zero minutes
  // and counts hours past a day, so two days read "48h". Single cuts 1:59 down to "1", and a
  // negative span reads as zeros.
  const std::tuple<const char*, TimeFormat, const char*> cases[] = {
      {"2.05:03:00", Timer, "2d 5h"}, {"00:05:03", Timer, "5m 3s"},        {"12.03:00:00", Timer, "12d"},
      {"00:00:00", Timer, "0m 0s"},   {"01:30:00", Duration, "1h 30m"},    {"01:00:00", Duration, "1h"},
      {"00:30:00", Duration, "30m"},  {"2.00:00:00", Duration, "48h"},     {"01:59:00", Single, "1"},
      {"00:00:00", Single, "0"},      {"00:03:07", Colon | Double, "3:7"}, {"-1.02:00:00", Double, "0 0"}};
  for (const auto& [span, format, text] : cases) EXPECT_EQ(Format(Span(span), format), text) << span;
}

TEST_F(Formats, RemainingTimesRoundUp) {
  // One second past ten days already rounds up to the eleventh, while 9 days 23 hours keeps its
  // hours.
  const char* cases[][2] = {{"9.23:00:00", "9d 23h"},
                            {"10.00:00:01", "11d"},
                            {"01:00:00", "1h 0m"},
                            {"00:59:59", "59m 59s"},
                            {"-00:00:05", "0m 0s"}};
  for (const auto& each : cases) EXPECT_EQ(TimeSpanUtilities::LocalizeAsRemainingTime(Span(each[0])).Value, each[1]);
  // A day and a second goes up to the next hour, 25 hours in all; below, 59.2 seconds goes up to
  // 60.
  EXPECT_EQ(TimeSpanUtilities::DefaultRoundingFunction(Span("1.00:00:01")), Span("1.01:00:00"));
  EXPECT_EQ(TimeSpanUtilities::DefaultRoundingFunction(TimeSpan::FromSeconds(59.2)), Span("00:01:00"));
}

TEST_F(Formats, AmountsAreShortenedAsAsked) {
  using enum ItemFormat;
  const std::tuple<int64_t, ItemFormat, const char*> cases[] = {
      {9999, ThousandsK, "9,999"},     {12345, ThousandsK, "12.4K"},  {100001, ThousandsK, "101K"},
      {1000, ThousandsK_1K, "1K"},     {1001, ThousandsK_1K, "1.1K"}, {999, ThousandsK_1K, "999"},
      {5, PrefixPlus | PrefixX, "x+5"}};
  for (const auto& [amount, format, text] : cases) EXPECT_EQ(Format(ItemType::Coins, amount, format), text);

  // These are cut, not rounded up: 12345 gives 12.3K here but 12.4K above, and 999999 stays below
  // a million. Billions are the largest unit, hence "1000B".
  const std::pair<int64_t, const char*> shortOnes[] = {
      {9999, "9999"},     {10000, "10K"},     {12345, "12.3K"},         {999999, "999K"},
      {1234567, "1.23M"}, {1150000, "1.15M"}, {1'230'000'000, "1.23B"}, {1'000'000'000'000, "1000B"}};
  for (const auto& [amount, text] : shortOnes)
    EXPECT_EQ(LocalizationUtilities::CurrencyAmountToShortString(amount), text);
}

TEST_F(Formats, FollowTheLanguage) {
  Settings::Localization().forcedLocale = "de";
  texts.InitializeLocales();
  EXPECT_EQ(FormatProgress(1234, 500000), "1.234/500.000");
  EXPECT_EQ(FormatPercent(25), "25 %");
  EXPECT_EQ(LocalizePercent("+50%"), "+50 %");
  EXPECT_EQ(Format(ItemType::Coins, 12345, ItemFormat::ThousandsK), "12,4K");
  EXPECT_EQ(Format(Span("2.05:03:00"), TimeFormat::Timer), "2T 5h");
  // EXPECT goes on after a mismatch, so English is put back even when a check above fails.
  Settings::Localization().forcedLocale = "en";
  texts.InitializeLocales();
}

}  // namespace
}  // namespace ui
