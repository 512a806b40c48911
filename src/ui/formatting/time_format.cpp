/*
 * Splits a time span into days, hours, minutes and seconds, lets the format's flags choose which
 * of them show, and joins those into text. Format takes its parts from ShownParts, which reads
 * them with Extract, and writes units from a table that SetLiteral changes for all later calls.
 * TimeSpanUtilities converts between spans and fractional totals of a unit, rounds up through such
 * totals, and picks the localized text for remaining time.
 */
#include "ui/formatting/time_format.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <deque>

#include "base/culture.h"
#include "base/numbers.h"
#include "base/text.h"
#include "contracts/services.h"
#include "framework/utilities/strings.h"

namespace ui {
namespace {

using base::HasFlag;
using base::TimeSpan;

std::array<std::string, 4> literals{"{0}d", "{0}h", "{0}m", "{0}s"};

struct Part {
  TimeInterval interval;
  int32_t value;
};

std::deque<Part> ShownParts(TimeSpan span, TimeFormat format) {
  std::deque<Part> parts;
  for (const TimeInterval interval : base::ValuesOf<TimeInterval>())
    parts.push_back({interval, Extract(span, interval)});
  // 2 days 5 hours become 53 hours. The days are then 0, so Days10 no longer applies.
  if (HasFlag(format, TimeFormat::NoDays)) parts[1].value += 24 * std::exchange(parts[0].value, 0);
  const bool daysAlone = HasFlag(format, TimeFormat::Days10) && parts[0].value > 10;
  // Leading parts of zero or less go only while there are more parts than the limit. With Double,
  // 3 seconds keep "0m 3s"; without a limit all four parts stay.
  size_t limit = HasFlag(format, TimeFormat::Double) ? 2 : parts.size();
  if (daysAlone || HasFlag(format, TimeFormat::Single)) limit = 1;

  while (parts.size() > limit && parts.front().value <= 0) parts.pop_front();
  // The rest is cut off, not rounded: with Timer, 2 days 5 hours 40 minutes read "2d 5h".
  parts.resize(limit);
  // Drops one part at most. Duration turns 48 hours into 48 and 0, then into "48h"; a zero span
  // keeps "0m".
  if (HasFlag(format, TimeFormat::OmitZero) && parts.back().value == 0) parts.pop_back();
  // Reached when Single leaves one part and OmitZero takes it, as for a span under a second.
  if (parts.empty()) parts.push_back({TimeInterval::Seconds, 0});
  return parts;
}

int64_t TicksIn(TimeMagnitude magnitude) {
  constexpr std::array ticks{base::ticksPerDay, base::ticksPerHour, base::ticksPerMinute, base::ticksPerSecond,
                             base::ticksPerMillisecond};
  // Must come before the lookup: the value is the index into the table, which follows the order of
  // TimeMagnitude.
  if (!base::IsDefined(magnitude)) throw base::ArgumentOutOfRangeError("magnitude");
  return ticks[static_cast<size_t>(magnitude)];
}

}  // namespace

std::string Format(TimeSpan span, TimeFormat format) {
  const auto text = [format](const Part& part) {
    const std::string number = base::Culture::Current().Grouped(part.value);
    if (!HasFlag(format, TimeFormat::Literal)) return number;
    return base::Fill(literals[static_cast<size_t>(part.interval)], {{"0", number}});
  };
  // Space isn't tested, as a space is what separates the parts whenever Colon is absent.
  return framework::JoinToString(ShownParts(span, format), text, HasFlag(format, TimeFormat::Colon) ? ":" : " ");
}

void SetLiteral(TimeInterval interval, std::string text) {
  // A value outside the enum throws here, while Extract answers it with 0.
  literals.at(static_cast<size_t>(interval)) = std::move(text);
}

int32_t Extract(TimeSpan span, TimeInterval interval) {
  const std::array components{span.Days(), span.Hours(), span.Minutes(), span.Seconds()};
  // A component, not a total: 49 hours give 2 for Days and 1 for Hours.
  return base::IsDefined(interval) ? components[static_cast<size_t>(interval)] : 0;
}

TimeSpan TimeSpanUtilities::Clamp(TimeSpan span, TimeSpan min, TimeSpan max) {
  return span < min ? min : std::min(span, max);
}

double TimeSpanUtilities::GetTotal(TimeSpan span, TimeMagnitude magnitude) {
  return static_cast<double>(span.ticks) / static_cast<double>(TicksIn(magnitude));
}

TimeSpan TimeSpanUtilities::ToTimeSpan(TimeMagnitude magnitude, double total) {
  // For 1.5 hours this is 1.5 * 3,600,000 milliseconds. The division is between whole numbers and
  // leaves no remainder for these units.
  return TimeSpan::FromMilliseconds(total * static_cast<double>(TicksIn(magnitude) / base::ticksPerMillisecond));
}

TimeSpan TimeSpanUtilities::CeilTo(TimeSpan span, TimeMagnitude magnitude) {
  // 90 minutes in hours are 1.5, which becomes 2 hours. A negative span moves towards zero.
  return ToTimeSpan(magnitude, std::ceil(GetTotal(span, magnitude)));
}

TimeSpan TimeSpanUtilities::DefaultRoundingFunction(TimeSpan span) {
  if (span.TotalDays() >= 1) return CeilTo(span, TimeMagnitude::Hours);
  return CeilTo(span, span.TotalHours() >= 1 ? TimeMagnitude::Minutes : TimeMagnitude::Seconds);
}

framework::LocalizedString TimeSpanUtilities::LocalizeAsRemainingTime(TimeSpan span,
                                                                      framework::ILocalizationProvider& provider) {
  span = std::max(span, TimeSpan::Zero());
  if (span.TotalDays() >= 10) {
    // Rounds up, so 10.2 days show as 11. The branches below cut off instead, unless the caller
    // has rounded the span before.
    return provider.Localize("General.Time.RemainingTime.Days")
        .WithReplacedPlaceholders(base::CeilToInt(span.TotalDays()));
  }
  if (span.TotalDays() >= 1) {
    return provider.Localize("General.Time.RemainingTime.DaysHours")
        .WithReplacedPlaceholders(span.Days(), span.Hours());
  }
  if (span.TotalHours() >= 1) {
    return provider.Localize("General.Time.RemainingTime.HoursMinutes")
        .WithReplacedPlaceholders(span.Hours(), span.Minutes());
  }
  return provider.Localize("General.Time.RemainingTime.MinutesSeconds")
      .WithReplacedPlaceholders(span.Minutes(), span.Seconds());
}

framework::LocalizedString TimeSpanUtilities::LocalizeAsRemainingTime(TimeSpan span) {
  return LocalizeAsRemainingTime(span, Services::LocalizationService());
}

}  // namespace ui
