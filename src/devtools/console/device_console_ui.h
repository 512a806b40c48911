#pragma once

#include <optional>

#include "base/describe_fwd.h"
#include "devtools/console/console_log.h"
#include "engine/core/component.h"

namespace engine {
class Button;
class Label;
class ScrollView;
}  // namespace engine

namespace devtools {

// In shares of the screen, from its lower left corner.
struct TapArea {
  static void Describe(base::Describing<TapArea>& type);
  bool HasThePointer() const;

  engine::Vec2 min{0, 0};
  engine::Vec2 max{1, 1};
};

// The console's screen: the log with its command line, and the panel of widgets, one at a time. A key opens it over any
// scene; the long tap and the repeated taps are for machines without keys. In a release build it removes itself.
class DeviceConsoleUI final : public engine::Component {
 public:
  static void Describe(base::Describing<DeviceConsoleUI>& type);
  // Absent in a release build.
  static engine::Ref<DeviceConsoleUI> Find();

  base::Signal<bool> OnChangeVisibility;

  bool IsConsoleVisible() const;
  void Show(bool showsCommandPanel);
  void Hide();

 protected:
  void OnCreated() override;
  void OnUpdate(float seconds) override;

 private:
  void TakeKeys();
  bool EndsALongTap();
  bool EndsARunOfTaps();
  void ShowTheLog();

  engine::Ref<engine::SceneObject> uiContainer;
  engine::Ref<engine::SceneObject> logPanel;
  engine::Ref<engine::SceneObject> commandPanel;
  engine::Ref<engine::Button> showLog;
  engine::Ref<engine::Button> showCommands;
  engine::Ref<engine::Button> showHideButton;
  engine::Ref<engine::Label> header;
  engine::Ref<engine::ScrollView> logView;
  engine::Ref<engine::Label> logTemplet;

  std::string headerText;
  bool showCmdPanelByDefault = false;
  int maxLogsInDeviceConsole = 100;
  bool useKeyboardToShowCmdPanel = true;
  std::string keyCodeCmdPanel = "F1";
  bool useLongTapToShowCmdPanel = false;
  float longTapHoldTime = 1;
  TapArea longTapArea{.min = {0, 0.6f}};
  bool useTappingToShowCmdPanel = false;
  int tappingTimes = 3;
  float tappingWindowTime = 1;
  TapArea tappingArea;

  std::optional<LogCapture> capture;
  std::vector<engine::Ref<engine::Label>> logLines;
  bool isLogStale = true;
  std::optional<float> longTapBegan;
  std::vector<float> recentTaps;
};

}  // namespace devtools
