#pragma once

#include <functional>

#include "base/signal.h"
#include "ui/countdowns/time_left_view.h"

namespace kit {

// Counts down by the second, and says "Finished" at the end. Template: kit/time_tag.
//   timeTag->Follow([] { return Services::Picnic().Remaining(); });
class TimeTag : public ui::TimeLeftView {
 public:
  static void Describe(base::Describing<TimeTag>& type);

  // When the time that it shows runs out; not for a time that was over from the start.
  base::Signal<> Ended;

  void Follow(std::function<base::TimeSpan()> remaining);
  void CountDownTo(base::DateTime utcEnd);

 private:
  base::TimeSpan RemainingTime() const override;
  void OnStarted() override {}
  void OnUpdate(float seconds) override;

  std::function<base::TimeSpan()> timeLeft;
  bool isRunning = false;
};

}  // namespace kit
