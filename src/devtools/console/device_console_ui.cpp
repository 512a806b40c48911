/*
 * Drives the console's screen from input and from the log. Each frame it moves captured lines into
 * the log, handles keys, looks for an opening gesture while hidden, and redraws the log if it is
 * stale and showing. Log signals only mark it stale. Show and Hide are the way in and out, and
 * they announce real changes of visibility only.
 */
#include "devtools/console/device_console_ui.h"

#include "base/text.h"
#include "base/type.h"
#include "devtools/console/cmd.h"
#include "engine/canvas/layout.h"
#include "engine/canvas/ui_transform.h"
#include "engine/core/registry.h"
#include "engine/core/time.h"
#include "engine/drawing/screen.h"
#include "engine/input/input.h"
#include "engine/platform/app.h"
#include "engine/templates/template.h"
#include "engine/widgets/button.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "engine/widgets/scroll_view.h"
#include "framework/context/global_context.h"

namespace devtools {

using engine::Input;

DESCRIBE(TapArea) {
  type.FIELD(min).FIELD(max);
}

// Lists the references and settings. Running state, such as the capture, the pooled lines and the
// tap times, is left out.
DESCRIBE(DeviceConsoleUI) {
  type.FIELD(uiContainer).FIELD(logPanel).FIELD(commandPanel).FIELD(showLog).FIELD(showCommands).FIELD(showHideButton);
  type.FIELD(header).FIELD(logView).FIELD(logTemplet);
  type.FIELD(headerText).FIELD(showCmdPanelByDefault).FIELD(maxLogsInDeviceConsole);
  type.FIELD(useKeyboardToShowCmdPanel).FIELD(keyCodeCmdPanel);
  type.FIELD(useLongTapToShowCmdPanel).FIELD(longTapHoldTime).FIELD(longTapArea);
  type.FIELD(useTappingToShowCmdPanel).FIELD(tappingTimes).FIELD(tappingWindowTime).FIELD(tappingArea);
}
COMPONENT(DeviceConsoleUI);

namespace {

// Some of the game's lines hold a whole record.
constexpr size_t longestShownLine = 600;

// The limit applies to the whole text, with the prompt mark and an exception's stack trace
// included. A text of 700 characters is shown as its first 600 and three dots.
std::string ShownText(const LogEntry& entry) {
  std::string text = entry.isCommand ? "> " : "";
  text += base::Trim(entry.message);
  if (entry.type == engine::Console::Exception && !entry.stackTrace.empty()) text += "\n" + entry.stackTrace;
  return text.size() > longestShownLine ? text.substr(0, longestShownLine) + "..." : text;
}

// The open tab can't be pressed again, and the other one is dimmed.
void ShowTab(engine::Button& tab, bool isOpen) {
  tab.SetInteractable(!isOpen);
  tab.Owner().Get<engine::Image>()->SetAlpha(isOpen ? 1 : 0.35f);
}

}  // namespace

// Dividing by the screen size turns pixels into shares, so an area fits any resolution. With the
// default longTapArea on a screen 1000 pixels high, the pointer must be at about 600 or above.
bool TapArea::HasThePointer() const {
  return engine::Rect::Between(min, max).Contains(Input::Position() / engine::Screen::Size());
}

engine::Ref<DeviceConsoleUI> DeviceConsoleUI::Find() {
  return engine::SceneObject::FindFirst<DeviceConsoleUI>();
}

void DeviceConsoleUI::OnCreated() {
  if (framework::GlobalContext::IsReleaseBuild) return Owner().Destroy();
  Owner().SurviveSceneLoads();
  header->SetText(headerText + " " + engine::App::Version());

  LogManager& log = CMD::Instance().logManager;
  // OnUpdate uses the capture without testing it, so it must be filled here.
  capture.emplace(log);
  Owner().OnDestroy([this] { capture.reset(); });
  // Marking instead of redrawing means that a burst of lines in one frame costs one redraw.
  Own(log.LogEntryCreatedEvent.Subscribe([this] { isLogStale = true; }));
  Own(log.LogClearedEvent.Subscribe([this] { isLogStale = true; }));
  Own(showLog->Clicked.Subscribe([this] { Show(false); }));
  Own(showCommands->Clicked.Subscribe([this] { Show(true); }));
  Own(showHideButton->Clicked.Subscribe([this] { Hide(); }));
}

bool DeviceConsoleUI::IsConsoleVisible() const {
  return uiContainer->IsActiveInTree();
}

void DeviceConsoleUI::Show(bool showsCommandPanel) {
  // Read before the container is activated, so that switching tabs in an open console emits
  // nothing.
  const bool wasVisible = IsConsoleVisible();
  // The key opens the console again on the panel shown last.
  showCmdPanelByDefault = showsCommandPanel;
  commandPanel->SetActive(showsCommandPanel);
  logPanel->SetActive(!showsCommandPanel);
  ShowTab(*showCommands, showsCommandPanel);
  ShowTab(*showLog, !showsCommandPanel);
  uiContainer->SetActive(true);
  if (!wasVisible) OnChangeVisibility.Emit(true);
}

void DeviceConsoleUI::Hide() {
  if (!IsConsoleVisible()) return;
  uiContainer->SetActive(false);
  OnChangeVisibility.Emit(false);
}

void DeviceConsoleUI::OnUpdate(float) {
  // Comes first so that lines queued since the last frame can be shown in this one.
  capture->ProcessQueuedLogs();
  TakeKeys();
  // Both gestures open the command panel, whichever was shown last. They are tested only while the
  // console is hidden.
  if (!IsConsoleVisible() && (EndsALongTap() || EndsARunOfTaps())) Show(true);
  // While the log panel is hidden the mark stays set, and the log is drawn once the panel shows.
  if (isLogStale && logPanel->IsActiveInTree()) ShowTheLog();
}

void DeviceConsoleUI::TakeKeys() {
  if (useKeyboardToShowCmdPanel && Input::KeyWentDown(keyCodeCmdPanel)) {
    return IsConsoleVisible() ? Hide() : Show(showCmdPanelByDefault);
  }
  // Keys typed into an open console must not run shortcuts. The opening key has already returned
  // above, so it runs none either.
  if (IsConsoleVisible()) return;
  for (const engine::RawEvent& event : Input::Typed()) {
    if (event.kind == engine::RawEvent::KeyDown && Input::KeyWentDown(event.text)) {
      Commands().RunShortcut(event.text);
    }
  }
}

// Only a press starts the clock, and releasing or leaving the area clears it, so sliding back in
// doesn't resume the tap. With a hold time of 1, a press at 10.0 counts from the first frame at
// 11.0 or later.
bool DeviceConsoleUI::EndsALongTap() {
  if (!useLongTapToShowCmdPanel) return false;
  if (Input::WentDown()) longTapBegan = engine::Time::RealNow();
  if (!Input::IsDown() || !longTapArea.HasThePointer()) longTapBegan.reset();
  if (!longTapBegan || engine::Time::RealNow() - *longTapBegan < longTapHoldTime) return false;
  // One hold counts once; the next needs a new press.
  longTapBegan.reset();
  return true;
}

// Old taps are dropped as each new one arrives. With the defaults, taps at 0, 0.4 and 0.9 seconds
// count as a run, but at 0, 0.6 and 1.2 the first is too old and two remain.
bool DeviceConsoleUI::EndsARunOfTaps() {
  if (!useTappingToShowCmdPanel || !Input::WentDown() || !tappingArea.HasThePointer()) return false;
  const float now = engine::Time::RealNow();
  std::erase_if(recentTaps, [&](float time) { return now - time > tappingWindowTime; });
  recentTaps.push_back(now);
  return std::ssize(recentTaps) >= tappingTimes;
}

// Labels are pooled: missing ones are cloned from the template, and spare ones are switched off
// for later use.
void DeviceConsoleUI::ShowTheLog() {
  isLogStale = false;
  const auto& entries = CMD::Instance().logManager.Entries();
  const size_t shown = std::min<size_t>(entries.size(), maxLogsInDeviceConsole);
  while (logLines.size() < shown) logLines.push_back(engine::Instantiate(logTemplet, logTemplet->Owner().Parent()));
  for (size_t i = 0; i < logLines.size(); ++i) {
    logLines[i]->Owner().SetActive(i < shown);
    if (i >= shown) continue;
    // Shows the newest entries, oldest of them on top. With 250 entries and a limit of 100, label
    // 0 shows entry 150 and label 99 shows entry 249.
    const LogEntry& entry = entries[entries.size() - shown + i];
    logLines[i]->SetText(ShownText(entry));
    logLines[i]->SetTint(entry.ShownColor());
  }
  // The layout is rebuilt before scrolling, so that the position applies to the new heights.
  engine::LayoutGroup::RebuildBelow(logView->Owner());
  logView->SetVerticalPosition(0);
}

}  // namespace devtools
