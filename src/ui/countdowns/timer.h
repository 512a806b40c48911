#pragma once

#include <functional>
#include <string>

#include "base/signal.h"
#include "engine/core/component.h"
#include "ui/formatting/time_format.h"

namespace engine {
class Label;
}

namespace ui {

class Localized;
class StateRoot;

// Writes what a function says is left, whenever its whole seconds change.
// Fields: target (else the node's own label), localization (a text whose {0} is the time), root (gets the state "Time"
// or "Zero").
class Timer : public engine::Component {
 public:
  static void Describe(base::Describing<Timer>& type);

  void Countdown(std::function<base::TimeSpan()> remaining, TimeFormat timeFormat = TimeFormat::Timer);
  // The label keeps its words.
  void Dispose() { countdown = nullptr; }

  void UpdateTimer();
  void UpdateLabel();

 protected:
  void OnLateUpdate(float) override { UpdateTimer(); }
  void OnFocus(bool) override { UpdateTimer(); }
  void OnDestroyed() override { Dispose(); }

 private:
  engine::Ref<engine::Label> target;
  engine::OptionalRef<Localized> localization;
  engine::OptionalRef<StateRoot> root;
  std::function<base::TimeSpan()> countdown;
  TimeFormat format = TimeFormat::Timer;
  base::TimeSpan span;
};

// Ticks after random intervals of scaled time. Fields: tickDurationMinSeconds, tickDurationMaxSeconds, repeat, and
// callback: a registered method of a component of its node.
class Ticker final : public engine::Component {
 public:
  static void Describe(base::Describing<Ticker>& type);

  void ResetTimer();
  void ResetIntervalCounter() { numIntervals = 0; }

  base::Signal<> Ticked;

 private:
  void OnEnabled() override { ResetTimer(); }
  void OnUpdate(float seconds) override;

  float tickDurationMinSeconds = 1;
  float tickDurationMaxSeconds = 1;
  bool repeat = true;
  std::string callback;
  float timer = 0;
  int64_t numIntervals = 0;
};

}  // namespace ui
