#pragma once
// A developer's aid: whatever goes wrong in the running game is shown in a popup.

#include <cstdint>
#include <optional>
#include <string>

#include "base/locked_queue.h"
#include "ui/popups/ostrel_popup_controller.h"

namespace engine {
class Label;
class Toggle;
}  // namespace engine

namespace ui {

struct ErrorContext {
  static void Describe(base::Describing<ErrorContext>& type);

  std::string SceneName;
  int64_t Cuid = 0;
  std::string ClientVersion;
  std::string SettingsVersion;
};

struct ErrorInfo {
  std::string Message;
  std::string StackTrace = {};
  std::optional<ErrorContext> Context = {};
};

// What the error popup must know of the floors above. Without this service a report has no replay and no user.
class IErrorReportSource : public virtual base::Object {
 public:
  virtual std::string SceneName() const = 0;
  virtual int64_t CoreUserId() const = 0;
  virtual bool IsLoadingSceneInProgress() const = 0;
  // Absent when no level is being played.
  virtual std::optional<std::string> JsonReplayOfCurrentGame() const = 0;
  virtual void ReplayGame(std::string_view json) = 0;
};

class ErrorPopup : public OstrelPopupController {
 public:
  static constexpr std::string_view ContextSubtitleContent = "----- Context ----";
  static constexpr std::string_view ReplaySubtitleContent = "----- Replay ----";

  static void Describe(base::Describing<ErrorPopup>& type);
  static engine::Ref<ErrorPopup> Open(ErrorInfo data);
  static engine::Ref<ErrorPopup> Open();
  // The clipboard may hold a whole report, or the replay alone.
  static void StartReplayFromClipboardContent();

  void SetData(ErrorInfo errorInfo);

 protected:
  void OnStarted() override;

 private:
  void RefreshViews();
  std::string Report() const;
  void OnSendToParlo() const;

  engine::Ref<engine::Label> messageLabel;
  engine::Ref<engine::Button> copyStackTrace;
  engine::Ref<engine::Button> deactivateButton;
  engine::Ref<engine::Button> sendToParlo;
  engine::Ref<engine::Toggle> addContext;
  engine::Ref<engine::Toggle> addReplay;
  // Where the developers read reports.
  std::string channelAddress;
  ErrorInfo data;
};

// Collects the errors of the console, from any thread, and shows them one after the other. It starts active.
class ErrorPopupWatcherService final : public virtual base::IDisposable {
 public:
  static ErrorContext CreateContext();
  static bool IsPopupInfrastructureReady();

  ErrorPopupWatcherService() { Activate(); }
  ~ErrorPopupWatcherService() override { Deactivate(); }

  void Activate();
  // Drops the reports that are waiting.
  void Deactivate();
  void Dispose() override { Deactivate(); }
  void Enqueue(std::string message, std::string stacktrace);

 private:
  base::Routine ShowErrorPopupFlow();
  void TryOpen(ErrorInfo report);

  base::LockedQueue<ErrorInfo> errorQueue;
  base::Subscription listening;
  engine::RoutineHandle displayRoutine;
};

}  // namespace ui
