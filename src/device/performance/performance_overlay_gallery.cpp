/*
 * Shows the overlay filled with made-up samples, one metric with a graph and one without.
 */
#include <cmath>

#include "device/performance/performance_overlay.h"
#include "engine/core/scene_object.h"
#include "engine/templates/template.h"
#include "engine/testing/gallery.h"
#include "engine/testing/test_world.h"
#include "engine_support/resources/required_resource.h"

namespace device {
namespace {

struct Measured : engine::TestWorld {
  // The overlay keeps pointers to these, so they belong to the world and not to the function
  // below. Their recorders stay empty, because the samples go straight to Update.
  std::vector<MetricStats> metrics{MetricStats({.Name = "REAL_FPS", .recorder = {}, .HasGraph = true}),
                                   MetricStats({.Name = "RESERVED_MEMORY", .recorder = {}})};
};

GALLERY(Measured, performance_overlay) {
  // Sixty samples fill the history exactly, so the graph has no filler zeros.
  for (int frame = 0; frame < 60; ++frame) {
    metrics[0].Update(50 + 10 * std::sin(static_cast<float>(frame) / 4));
    metrics[1].Update(180 + static_cast<float>(frame) / 8);
  }
  const auto overlay = engine_support::Resource<engine::Template>("quality/performance_overlay")->Instantiate();
  overlay->Get<PerformanceOverlay>()->StartShowingMetrics(metrics);
}

}  // namespace
}  // namespace device
