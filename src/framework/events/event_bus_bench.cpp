/*
 * Measures how many events a second pass through a tracking bus over a forwarding bus, with one
 * subscriber on the inner bus and one on the outer.
 */
#include "base/figure.h"
#include "framework/events/bus_decorators.h"

namespace {

struct Step {
  int size;
};

}  // namespace

// Through the chain that a simulator publishes on, to two subscribers.
FIGURE(publishes_per_second) {
  constexpr int count = 10'000'000;
  framework::EventBus outer;
  framework::TrackingEventBus bus(framework::WithForwardingTo(std::make_shared<framework::EventBus>(), outer));
  int64_t sum = 0;
  bus.Subscribe<Step>([&sum](const Step& step) { sum += step.size; });
  outer.Subscribe<Step>([&sum](const Step& step) { sum += step.size; });
  const double seconds = base::SecondsFor([&] {
    for (int published = 0; published < count; ++published) bus.Publish(Step{1});
  });
  // Each publish adds 1 in both subscribers, so 10,000,000 publishes give a sum of 20,000,000, and
  // half of it is the count.
  return static_cast<double>(sum / 2) / seconds;
}
