/*
 * Shows errors from the console in a popup, one at a time. The watcher queues each error line, and
 * a routine that wakes every frame takes the next report once no error popup is open and the
 * resources are ready. The popup keeps the report as data and builds its text anew whenever it is
 * shown, copied or sent, so the two toggles decide what goes in. A replay can also be started from
 * a report in the clipboard.
 */
#include "ui/popups/error_popup.h"

#include <fmt/core.h>

#include "base/json.h"
#include "engine/core/registry.h"
#include "engine/core/scenes.h"
#include "engine/platform/app.h"
#include "engine/platform/console.h"
#include "engine/widgets/button.h"
#include "engine/widgets/label.h"
#include "engine_support/resources/resources.h"
#include "framework/context/game_service.h"
#include "ui/popups/unasked.h"

namespace ui {
namespace {

// Setting a huge text would stall the game. The copied report is whole.
constexpr size_t longestShownReport = 4000;

// May be null, so callers test it before use.
IErrorReportSource* Source() {
  return Services::TryGetService<IErrorReportSource>();
}

std::string ReportOf(const ErrorInfo& error, bool withContext, bool withReplay) {
  std::string text = error.Message + "\n";
  // A stack trace of nothing but white space is left out: "Boom" with the trace " \n" gives just
  // "Boom" and a line break.
  if (error.StackTrace.find_first_not_of(" \t\r\n") != std::string::npos) text += "\n" + error.StackTrace + "\n";
  if (withContext) {
    const std::string context = error.Context ? base::ToJson(*error.Context) : "";
    text += fmt::format("\n{}\n{}\n", ErrorPopup::ContextSubtitleContent, context);
  }
  // The replay must stay last, since StartReplayFromClipboardContent takes everything after its
  // subtitle.
  if (const auto replay = withReplay && Source() ? Source()->JsonReplayOfCurrentGame() : std::nullopt) {
    text += fmt::format("\n{}\n{}", ErrorPopup::ReplaySubtitleContent, *replay);
  }
  return text;
}

}  // namespace

DESCRIBE(ErrorContext) {
  type.FIELD(SceneName).FIELD(Cuid).FIELD(ClientVersion).FIELD(SettingsVersion);
}

DESCRIBE(ErrorPopup) {
  type.From<OstrelPopupController>().FIELD(messageLabel).FIELD(copyStackTrace).FIELD(deactivateButton);
  type.FIELD(sendToParlo).FIELD(addContext).FIELD(addReplay).FIELD(channelAddress);
}
COMPONENT(ErrorPopup);

engine::Ref<ErrorPopup> ErrorPopup::Open(ErrorInfo data) {
  const auto popup = PopupManager::Instance().Open<ErrorPopup>();
  MarkAsUnasked(popup->Owner());
  popup->SetData(std::move(data));
  return popup;
}

engine::Ref<ErrorPopup> ErrorPopup::Open() {
  return Open({"No errors, just chillin'", {}, ErrorPopupWatcherService::CreateContext()});
}

void ErrorPopup::StartReplayFromClipboardContent() {
  const std::string text = engine::App::Clipboard();
  // The last subtitle counts, so one quoted earlier in a message does no harm. Without any, the
  // start is 0 and the whole text is taken as the replay.
  const size_t marker = text.rfind(ReplaySubtitleContent);
  const size_t start = marker == std::string::npos ? 0 : marker + ReplaySubtitleContent.size();
  Services::GetService<IErrorReportSource>().ReplayGame(std::string_view(text).substr(start));
}

void ErrorPopup::SetData(ErrorInfo errorInfo) {
  data = std::move(errorInfo);
  RefreshViews();
}

void ErrorPopup::OnStarted() {
  OstrelPopupController::OnStarted();
  OnClick(copyStackTrace, [this] { engine::App::SetClipboard(Report()); });
  OnClick(sendToParlo, [this] { OnSendToParlo(); });
  OnClick(deactivateButton, [] {
    if (auto* watcher = Services::TryGetService<ErrorPopupWatcherService>()) watcher->Deactivate();
  });
  Own(addContext->Changed.Subscribe(base::Bind<&ErrorPopup::RefreshViews>(this)));
  Own(addReplay->Changed.Subscribe(base::Bind<&ErrorPopup::RefreshViews>(this)));
}

void ErrorPopup::RefreshViews() {
  messageLabel->SetText(Report().substr(0, longestShownReport));
}

std::string ErrorPopup::Report() const {
  // Building the context or the replay may throw. The fallback uses only the two stored strings,
  // so the error itself is still shown.
  try {
    return ReportOf(data, addContext->IsOn(), addReplay->IsOn());
  } catch (const std::exception&) {
    return fmt::format(
        "!!! Failed to update message text. Showing a fail-safe message. !!!\n\nMessage: {}\n\nStacktrace:{}\n\n",
        data.Message, data.StackTrace);
  }
}

void ErrorPopup::OnSendToParlo() const {
  // The clipboard is filled before the address opens, so the report is ready to be pasted there.
  engine::App::SetClipboard("```\n" + Report() + "\n```");
  engine::App::OpenAddress(channelAddress);
}

ErrorContext ErrorPopupWatcherService::CreateContext() {
  return {Source() ? Source()->SceneName() : engine::Scenes::Active(),
          Source() ? Source()->CoreUserId() : 0,
          engine::App::Version(),
          {}};
}

bool ErrorPopupWatcherService::IsPopupInfrastructureReady() {
  const auto* provider = Services::TryGetService<engine_support::IResourceProvider>();
  const auto* starting = dynamic_cast<const framework::IGameService*>(provider);
  // Without a report source, loading scenes can't hold the popup back.
  return provider != nullptr && (starting == nullptr || starting->IsInitialized()) &&
         !(Source() && Source()->IsLoadingSceneInProgress());
}

// Whatever a routine, a task or a hook leaves unhandled reaches the console, so listening there is enough.
void ErrorPopupWatcherService::Activate() {
  // A second call would otherwise listen twice and queue each error twice.
  if (listening) return;
  // Lines may come from any thread, so this only queues them. The routine opens the popup.
  listening = engine::Console::OnEveryLine([this](const engine::LogLine& line) {
    if (line.kind >= engine::Console::Error) Enqueue(line.text, line.stack);
  });
  displayRoutine = engine::StartRoutine(ShowErrorPopupFlow());
}

void ErrorPopupWatcherService::Deactivate() {
  // Listening ends first, or new lines could refill the queue after it is cleared.
  listening.Dispose();
  displayRoutine.Stop();
  errorQueue.Clear();
}

void ErrorPopupWatcherService::Enqueue(std::string message, std::string stacktrace) {
  // The context stays absent here. TryOpen adds it, so it describes the moment of showing.
  errorQueue.Push({std::move(message), std::move(stacktrace)});
}

base::Routine ErrorPopupWatcherService::ShowErrorPopupFlow() {
  while (true) {
    // Yielding comes first so that each "continue" below waits a frame instead of spinning
    // forever.
    co_yield base::nextFrame;
    if (PopupManager::Instance().HasPopupOfType<ErrorPopup>() || !IsPopupInfrastructureReady()) continue;
    if (std::optional<ErrorInfo> report = errorQueue.TryTake()) TryOpen(std::move(*report));
  }
}

// The report is taken off the queue by now and isn't put back if opening fails.
void ErrorPopupWatcherService::TryOpen(ErrorInfo report) {
  try {
    if (!report.Context) report.Context = CreateContext();
    ErrorPopup::Open(std::move(report));
  } catch (const std::exception& error) {
    // As an error it would come straight back here.
    engine::Console::Write(engine::Console::Warning, fmt::format("The error popup failed to open: {}", error.what()));
  }
}

}  // namespace ui
