/*
 * Shows a recording's metrics as rows of text and graphs, and lets a panel be resized by dragging.
 * StartShowingMetrics clones a row for each metric and remembers which MetricStats belongs to it;
 * UpdateText and UpdateGraphs then read the current numbers through those pointers. The capture
 * button flips isStarted, emits it and changes its label, and leaves the recording itself to
 * whoever listens.
 */
#include "device/performance/performance_overlay.h"

#include <fmt/core.h>

#include "base/text.h"
#include "base/type.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/ui_transform.h"
#include "engine/core/registry.h"
#include "engine/input/ui_events.h"
#include "engine/widgets/button.h"
#include "engine/widgets/label.h"

namespace device {

using engine::Label;
using engine::UiTransform;
using engine::Vec2;

DESCRIBE(PerformanceOverlay) {
  type.FIELD(scrollPanel).FIELD(headerTemplet).FIELD(dataElemeTemplet).FIELD(graphTemplet).FIELD(startStopPerfButton);
}
COMPONENT(PerformanceOverlay);

namespace {

// Cuts off and doesn't round: 59.999 gives 59.99.
std::string ToTwoDecimals(float number) {
  return base::TextOf(std::trunc(number * 100) / 100);
}

void UpdateGraph(const MetricStats& stats, const engine::SceneObject& row) {
  // Replaces 0, because the heights below are divided by it. The label then still shows 0, as 0.1
  // is cut to a whole number.
  const float top = stats.GetMovingMax() == 0 ? 0.1f : stats.GetMovingMax();
  const Vec2 size = UiTransform::Of(row).Size();
  // The 60 points share two thirds of the row: at a width of 900 they are 10 apart.
  const float step = size.x * 2 / 3 / MetricStats::RING_BUFFER_SIZE;
  std::vector<engine::Vec3> points;
  for (const float value : stats.GetHistory()) points.emplace_back(step * points.size(), size.y / top * value, 0);
  row.Find("GraphData")->Get<engine::LineRenderer>()->SetPoints(std::move(points));
  row.Find("MaxLabel")->Get<Label>()->SetText(base::TextOf(static_cast<int64_t>(top)));
}

}  // namespace

void PerformanceOverlay::OnCreated() {
  Own(startStopPerfButton->Clicked.Subscribe([this] { OnButtonClicked(); }));
}

void PerformanceOverlay::OnButtonClicked() {
  isStarted = !isStarted;
  OnPerfButtonClick.Emit(isStarted);
  startStopPerfButton->Owner().FirstBelow<Label>()->SetText(isStarted ? "Stop Perf Capture" : "Start Perf Capture");
}

engine::Ref<engine::SceneObject> PerformanceOverlay::AddRow(const engine::SceneObject& templet) {
  const auto row = templet.Clone(scrollPanel);
  row->SetActive(true);
  return row;
}

// The views point at the elements of the given vector, so it mustn't grow while they are shown.
void PerformanceOverlay::StartShowingMetrics(const std::vector<MetricStats>& metrics) {
  scrollPanel->DestroyAllChildren();
  statsViews.clear();
  graphsViews.clear();
  AddRow(*headerTemplet);
  for (const MetricStats& stats : metrics) {
    statsViews.push_back({&stats, AddRow(*dataElemeTemplet)});
    if (stats.Metric().HasGraph) graphsViews.push_back({&stats, AddRow(*graphTemplet)});
  }
  UpdateText();
  UpdateGraphs();
}

void PerformanceOverlay::UpdateText() {
  for (const auto& [stats, row] : statsViews) {
    row->Get<Label>()->SetText(fmt::format("{}: {} | {} | {}", stats->Metric().Name, ToTwoDecimals(stats->GetMavg()),
                                           ToTwoDecimals(stats->GetMovingMin()), ToTwoDecimals(stats->GetMovingMax())));
  }
}

void PerformanceOverlay::UpdateGraphs() {
  for (const auto& [stats, row] : graphsViews) UpdateGraph(*stats, *row);
}

// Dragged, it resizes a panel, whose opposite edges stay. `towards` names its side: 1,-1 is the lower right corner.
class FlexibleResizeHandler final : public engine::Component, public engine::IPointerHandler {
 public:
  static void Describe(base::Describing<FlexibleResizeHandler>& type) {
    type.FIELD(towards).FIELD(target).FIELD(minimumDimensions).FIELD(maximumDimensions);
  }

  bool TakesDrags(Vec2) const override { return true; }
  void OnPointer(const engine::PointerEvent& event) override {
    if (event.kind != engine::PointerEvent::Drag) return;
    const Vec2 drag = event.delta / Owner().Above<engine::Canvas>()->ScaleFactor();
    // The signs in towards make an outward drag enlarge the panel: at 1,-1 a drag of 15,-20 turns
    // 200 by 100 into 215 by 120.
    const Vec2 size = glm::clamp(target->Size() + drag * towards, minimumDimensions, maximumDimensions);
    // The corner that stays, in the pivot's terms of 0 to 1: 1,-1 gives 0,1, the upper left.
    const Vec2 fixedEdge = (Vec2(1) - towards) / 2.0f;
    // Uses the clamped size, so the panel stops moving at its limits. It has to come before
    // SetSize, after which the difference would be 0. Growing by 15,20 with a pivot of 0.5,0.5
    // shifts it by 7.5,-10.
    target->SetAnchoredPosition(target->AnchoredPosition() + (size - target->Size()) * (target->Pivot() - fixedEdge));
    target->SetSize(size);
  }

 private:
  Vec2 towards{1, -1};
  engine::Ref<UiTransform> target;
  Vec2 minimumDimensions{50};
  Vec2 maximumDimensions{800};
};
COMPONENT(FlexibleResizeHandler);

}  // namespace device
