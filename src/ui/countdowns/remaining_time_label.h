#pragma once

#include <functional>
#include <optional>
#include <string>

#include "base/clock.h"
#include "engine/core/component.h"
#include "framework/async/async.h"

namespace engine {
class Label;
}

namespace ui {

// Counts down to a local time, once a second. Field: label.
class RemainingTimeLabel : public engine::Component {
 public:
  static void Describe(base::Describing<RemainingTimeLabel>& type);
  RemainingTimeLabel();

  // The result succeeds at the end, and fails when the label is stopped, started anew or destroyed before.
  framework::IAsync<> StartTicking(const base::ITimeProvider& timeProvider, base::DateTime end);
  framework::IAsync<> StartTicking(const base::ITimeProvider& timeProvider, base::TimeSpan remaining);
  // As in "05h".
  framework::IAsync<> StartTickingHoursOnly(const base::ITimeProvider& timeProvider, base::DateTime end);
  void StopActiveTickerIfAny(bool isDone);

  static base::TimeSpan CeilToHours(base::TimeSpan span);
  static std::string HoursOnlyLocalizationFunction(base::TimeSpan span);

  // Either may be emptied.
  std::function<base::TimeSpan(base::TimeSpan)> RemainingTimeRoundingFunction;
  std::function<std::string(base::TimeSpan)> TimeLocalizationFunction;

 protected:
  void OnDestroyed() override { StopActiveTickerIfAny(false); }

 private:
  base::Routine Tick(const base::ITimeProvider* timeProvider, base::DateTime end);
  base::TimeSpan Rounded(base::TimeSpan remaining) const;
  void Show(base::TimeSpan remaining);

  engine::Ref<engine::Label> label;
  std::optional<framework::Async<>> activeTickerAsyncOperation;
  engine::RoutineHandle activeCoroutine;
  std::optional<base::TimeSpan> displayedRemainingTime;
};

}  // namespace ui
