#pragma once

#include <string>

#include "base/enum.h"
#include "base/time.h"
#include "framework/localized_string.h"

namespace ui {

// Single and Double limit the number of parts. Days10 shows more than ten days as days alone, OmitZero drops a last
// part that is zero, and Literal gives each number its unit. LeadZero and PushZero change nothing.
// Timer reads "2d 5h" or "5m 3s", Duration "48h" or "1h 30m".
FLAGS(TimeFormat, Single = 2, Double = 4, NoDays = 8, Days10 = 16, LeadZero = 32, PushZero = 64, OmitZero = 128,
      Space = 256, Colon = 512, Literal = 1024, Timer = 1300, Duration = 1420);
ENUM(TimeInterval, Days, Hours, Minutes, Seconds);
ENUM(TimeMagnitude, Days, Hours, Minutes, Seconds, Milliseconds);

std::string Format(base::TimeSpan span, TimeFormat format);
// How the language writes a part: "{0}h".
void SetLiteral(TimeInterval interval, std::string text);
int32_t Extract(base::TimeSpan span, TimeInterval interval);

struct TimeSpanUtilities {
  static base::TimeSpan Clamp(base::TimeSpan span, base::TimeSpan min, base::TimeSpan max);
  static double GetTotal(base::TimeSpan span, TimeMagnitude magnitude);
  static base::TimeSpan ToTimeSpan(TimeMagnitude magnitude, double total);
  static base::TimeSpan CeilTo(base::TimeSpan span, TimeMagnitude magnitude);
  // Up to the smaller of the two units that LocalizeAsRemainingTime shows.
  static base::TimeSpan DefaultRoundingFunction(base::TimeSpan span);

  // The two largest units, or from ten days on the days alone.
  static framework::LocalizedString LocalizeAsRemainingTime(base::TimeSpan span,
                                                            framework::ILocalizationProvider& provider);
  static framework::LocalizedString LocalizeAsRemainingTime(base::TimeSpan span);
};

}  // namespace ui
