/*
 * Runs a countdown as a coroutine that rewrites a label and settles an async result. Each start
 * first fails the countdown before it. It then either shows a time that has already run out and
 * returns a finished result, or stores a new result and starts Tick, which finishes it at the end.
 */
#include "ui/countdowns/remaining_time_label.h"

#include <fmt/core.h>

#include "engine/core/registry.h"
#include "engine/widgets/label.h"
#include "engine_support/coroutines/waits.h"
#include "ui/formatting/time_format.h"

namespace ui {

using base::DateTime;
using base::TimeSpan;
using framework::Async;
using framework::IAsync;

COMPONENT(RemainingTimeLabel);

void RemainingTimeLabel::Describe(base::Describing<RemainingTimeLabel>& type) {
  type.FIELD(label);
}

RemainingTimeLabel::RemainingTimeLabel()
    : RemainingTimeRoundingFunction(TimeSpanUtilities::DefaultRoundingFunction),
      TimeLocalizationFunction([](TimeSpan span) { return TimeSpanUtilities::LocalizeAsRemainingTime(span).Value; }) {}

IAsync<> RemainingTimeLabel::StartTicking(const base::ITimeProvider& timeProvider, TimeSpan remaining) {
  const DateTime now = timeProvider.Now();
  // The cap keeps the sum from passing DateTime::Max() when the span is huge.
  return StartTicking(timeProvider, now + std::min(remaining, DateTime::Max() - now));
}

IAsync<> RemainingTimeLabel::StartTicking(const base::ITimeProvider& timeProvider, DateTime end) {
  StopActiveTickerIfAny(false);
  if (const TimeSpan remaining = end - timeProvider.Now(); remaining <= TimeSpan::Zero()) {
    Show(remaining);
    return Async<>::Finished();
  }
  // The caller's copy is taken before the routine starts, because the end of Tick empties the
  // member.
  const Async<> result = activeTickerAsyncOperation.emplace();
  // On no host, so that a countdown that is hidden for a while goes on; destruction stops it.
  activeCoroutine = engine::StartRoutine(Tick(&timeProvider, end));
  return result;
}

IAsync<> RemainingTimeLabel::StartTickingHoursOnly(const base::ITimeProvider& timeProvider, DateTime end) {
  // Both functions stay set, so a later plain StartTicking rounds to hours too.
  RemainingTimeRoundingFunction = CeilToHours;
  TimeLocalizationFunction = HoursOnlyLocalizationFunction;
  return StartTicking(timeProvider, end);
}

void RemainingTimeLabel::StopActiveTickerIfAny(bool isDone) {
  // Each member is emptied before its old value is used, so a further call finds nothing to stop
  // or settle twice.
  std::exchange(activeCoroutine, {}).Stop();
  if (const auto result = std::exchange(activeTickerAsyncOperation, std::nullopt))
    isDone ? result->Finish() : result->Fail();
}

TimeSpan RemainingTimeLabel::CeilToHours(TimeSpan span) {
  return TimeSpanUtilities::CeilTo(span, TimeMagnitude::Hours);
}

std::string RemainingTimeLabel::HoursOnlyLocalizationFunction(TimeSpan span) {
  // Drops any part of an hour, which is why CeilToHours goes first: 1h 30m becomes 2h and then
  // "02h".
  return fmt::format("{:02}h", span.ticks / base::ticksPerHour);
}

base::Routine RemainingTimeLabel::Tick(const base::ITimeProvider* timeProvider, DateTime end) {
  engine_support::TickerCoroutine ticker(*timeProvider);
  while (true) {
    const DateTime now = timeProvider->Now();
    // Clamped after rounding, so a late tick shows zero. The end is checked only afterwards, so
    // that zero is written before the result finishes.
    Show(std::max(Rounded(end - now), TimeSpan::Zero()));
    if (now >= end) break;
    co_yield ticker.WaitOneTick();
  }
  StopActiveTickerIfAny(true);
}

TimeSpan RemainingTimeLabel::Rounded(TimeSpan remaining) const {
  return RemainingTimeRoundingFunction ? RemainingTimeRoundingFunction(remaining) : remaining;
}

void RemainingTimeLabel::Show(TimeSpan remaining) {
  if (std::exchange(displayedRemainingTime, remaining) == remaining) return;
  label->SetText(TimeLocalizationFunction ? TimeLocalizationFunction(remaining) : base::TextOf(remaining));
}

}  // namespace ui
