#pragma once

#include "base/signal.h"
#include "device/performance/performance_recorder.h"
#include "engine/core/component.h"

namespace engine {
class Button;
}

namespace device {

// A panel with a line for each metric, and a graph for those that have one. Nothing in the game opens it: whoever does
// gives it the metrics of a recording, which must outlast the showing, and refreshes it.
class PerformanceOverlay final : public engine::Component {
 public:
  static void Describe(base::Describing<PerformanceOverlay>& type);

  // With whether a capture is to run now.
  base::Signal<bool> OnPerfButtonClick;

  void StartShowingMetrics(const std::vector<MetricStats>& metrics);
  void UpdateText();
  void UpdateGraphs();
  void TogglePerfCaptureOverlay() { Owner().SetActive(!Owner().IsActive()); }

 protected:
  void OnCreated() override;

 private:
  struct View {
    const MetricStats* stats;
    engine::Ref<engine::SceneObject> row;
  };

  engine::Ref<engine::SceneObject> AddRow(const engine::SceneObject& templet);
  void OnButtonClicked();

  engine::Ref<engine::SceneObject> scrollPanel;
  engine::Ref<engine::SceneObject> headerTemplet;
  engine::Ref<engine::SceneObject> dataElemeTemplet;
  engine::Ref<engine::SceneObject> graphTemplet;
  engine::Ref<engine::Button> startStopPerfButton;
  std::vector<View> statsViews;
  std::vector<View> graphsViews;
  bool isStarted = false;
};

}  // namespace device
