/*
 * Shows the time that a stored function reports, and asks it again at each update that is due, so
 * the text and the end follow their source and not a counter kept here.
 */
#include "kit/views/time_tag.h"

#include "base/clock.h"
#include "contracts/services.h"
#include "engine/core/registry.h"
#include "engine/widgets/label.h"
#include "ui/formatting/time_format.h"

namespace kit {

using base::TimeSpan;

DESCRIBE(TimeTag) {
  type.From<TimeLeftView>();
}
COMPONENT(TimeTag);

void TimeTag::Follow(std::function<TimeSpan()> remaining) {
  timeLeft = std::move(remaining);
  isRunning = timeLeft() > TimeSpan::Zero();
  SetTimeLeftText();
}

void TimeTag::CountDownTo(base::DateTime utcEnd) {
  // The end is captured by value, but the clock is read at each call.
  Follow([utcEnd] { return utcEnd - Services::TimeProvider().UtcNow(); });
}

// Rounded up, so that it never reads 0 while there is time.
TimeSpan TimeTag::RemainingTime() const {
  return timeLeft ? ui::TimeSpanUtilities::CeilTo(timeLeft(), ui::TimeMagnitude::Seconds) : TimeSpan::Zero();
}

void TimeTag::OnUpdate(float /*seconds*/) {
  if (!timeLeft || !IsTimeToUpdate()) return;
  SetLastUpdated();
  SetTimeLeftText();
  // The exchange stores the new state and returns the old one, so `Ended` is emitted at the step
  // from some time to none and not at the updates after it.
  const bool wasRunning = std::exchange(isRunning, timeLeft() > TimeSpan::Zero());
  if (wasRunning && !isRunning) Ended.Emit();
}

}  // namespace kit
