/*
 * Timer polls a function and rewrites its label when the whole second changes. Ticker counts a
 * random interval down, then emits its signal and calls its registered method.
 */
#include "ui/countdowns/timer.h"

#include "base/random.h"
#include "engine/core/registry.h"
#include "engine/templates/property.h"
#include "engine/widgets/label.h"
#include "ui/controls/state_root.h"
#include "ui/localization/localized.h"

namespace ui {

COMPONENT(Timer);
COMPONENT(Ticker);

void Timer::Describe(base::Describing<Timer>& type) {
  type.FIELD(target).FIELD(localization).FIELD(root);
}

void Timer::Countdown(std::function<base::TimeSpan()> remaining, TimeFormat timeFormat) {
  countdown = std::move(remaining);
  format = timeFormat;
}

void Timer::UpdateTimer() {
  if (!countdown) return;
  const base::TimeSpan remaining = std::max(countdown(), base::TimeSpan::Zero());
  // The span holds the last time written: going from 65.9 to 65.1 seconds is skipped, 64.9 is
  // written.
  if (remaining.ticks / base::ticksPerSecond == span.ticks / base::ticksPerSecond) return;
  span = remaining;
  UpdateLabel();
}

void Timer::UpdateLabel() {
  if (!target) return;
  // Whole seconds: the label is not written again when the last fraction has run out.
  if (root) root->SetState(span.ticks < base::ticksPerSecond ? "Zero" : "Time");
  const std::string text = Format(span, format);
  localization ? localization->Localize(localization->Key(), text) : target->SetText(text);
}

void Ticker::Describe(base::Describing<Ticker>& type) {
  type.FIELD(tickDurationMinSeconds).FIELD(tickDurationMaxSeconds).FIELD(repeat).FIELD(callback);
}

void Ticker::ResetTimer() {
  timer = base::NextFloat(base::SharedRandom(), tickDurationMinSeconds, tickDurationMaxSeconds);
}

void Ticker::OnUpdate(float seconds) {
  // Without repeat, one tick ends it until ResetIntervalCounter; ResetTimer alone doesn't start it
  // again.
  if (numIntervals > 0 && !repeat) return;
  timer -= seconds;
  if (timer > 0) return;
  ++numIntervals;
  // Set before the signal, so a handler's own ResetTimer stands. Time past zero isn't carried
  // over, and an update ticks at most once.
  ResetTimer();
  Ticked.Emit();
  if (!callback.empty()) engine::CallMethod(Owner(), callback, {});
}

}  // namespace ui
