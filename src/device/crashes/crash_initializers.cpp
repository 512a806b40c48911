// The two steps of the start-up that bring crash reporting up: one before the SDK, and one after it.

#include "base/errors.h"
#include "base/type.h"
#include "device/crashes/crash_reporter.h"
#include "engine/core/registry.h"
#include "engine/platform/app.h"
#include "engine_support/startup/bootstrapper.h"
#include "framework/logging.h"
#include "sdk/ystra.h"
#include "sdk/ystra_initializer.h"

namespace device {

using engine_support::Bootstrapper;
using engine_support::ConfigurationProvider;

// Ends the game in the frame after a crash, and stops the capture while the game is paused.
class CrashReporterEventLoop final : public engine::Component {
 public:
  explicit CrashReporterEventLoop(std::shared_ptr<CrashReporter> reporter) : reporter(std::move(reporter)) {}

 protected:
  void OnCreated() override {
    // A scene change would otherwise take this object away, and with it the check that ends the
    // game after a crash.
    Owner().SurviveSceneLoads();
    Own(engine::App::LowMemory.Subscribe([this] { reporter->Provider().LogBreadcrumb("Received memory warning!"); }));
  }
  void OnUpdate(float) override {
    // The provider merely notes a crash; the game is ended from this update, with 1 as its exit
    // code.
    if (reporter->Provider().HasCrashed()) engine::App::Quit(1);
  }
  void OnPause(bool isPaused) override { reporter->Provider().SetEnabled(!isPaused); }
  // This is the component's own switch and not the provider's: the updates stop, and with them the
  // repeated calls of Quit.
  void OnQuit() override { SetEnabled(false); }
  void OnDestroyed() override { reporter.reset(); }

 private:
  std::shared_ptr<CrashReporter> reporter;
};

// Builds the reporter from its configuration, gives it an event loop object and sends errors from
// SDK callbacks its way. The configuration provider has to be up before Init runs.
class CrashReporterInitializer final : public engine_support::StartupInitializer {
 public:
  static void Describe(base::Describing<CrashReporterInitializer>& type) { type.FIELD(clearStateOnDestroy); }

  base::Routine Init() override;
  void OnTeardown() override;

  std::shared_ptr<CrashReporter> reporter;

 private:
  void HandleYstraCallbackException(const std::exception_ptr& error, const std::string& information);

  // When this is off, teardown leaves the reporter, its event loop and the handler in place, and a
  // later Init finds the reporter and skips the set-up.
  bool clearStateOnDestroy = false;
  engine::Ref<engine::SceneObject> eventLoop;
  // Atomic, so that of two callbacks failing at the same time on different threads just one counts
  // as the first.
  std::atomic<bool> ystraCallbackExceptionOccurred = false;
};
DATA_ASSET(CrashReporterInitializer);

base::Routine CrashReporterInitializer::Init() {
  // A reporter that is still here has its event loop already; another set-up would add a second
  // one.
  if (!reporter) {
    if (!ConfigurationProvider::Instance()) {
      co_return NotifyInitializationError(
          "Could not find ConfigurationProvider, please make sure a ConfigurationProviderInitializer has been added to "
          "the Bootstrapper");
    }
    const auto configuration = ConfigurationProvider::Instance()->GetConfiguration<CrashAnalyticsConfiguration>();
    if (!configuration) co_return NotifyInitializationError("Could not find a valid CrashAnalyticsConfiguration");

    // The constructor throws if the app version isn't of the form X.Y.Z. The reporter then stays
    // null, so a later Init tries again.
    reporter = std::make_shared<CrashReporter>(*configuration);
    eventLoop = engine::SceneObject::Create("# CrashReporter: Event Loop");
    eventLoop->Add<CrashReporterEventLoop>(reporter);
    // Reset before the handler is installed, so that the first callback error under the new
    // reporter counts as a crash again.
    ystraCallbackExceptionOccurred = false;
    // Without a handler, an error in any answer of the SDK would end the process.
    sdk::NativeAllocationsManager::SetCallbackExceptionExitHandler(
        [this](const auto& error, const auto& information) { HandleYstraCallbackException(error, information); });
  }
  co_yield base::nextFrame;
}

void CrashReporterInitializer::HandleYstraCallbackException(const std::exception_ptr& error,
                                                            const std::string& information) {
  const std::string about = "YSTRA callback exception info: " + information;
  // Only the first is a crash.
  if (ystraCallbackExceptionOccurred.exchange(true)) {
    return framework::ConsoleLog::Error(about + "\n" + base::FullText(error));
  }
  // Logged ahead of the exception, so that the breadcrumb is already there when the crash is
  // recorded.
  reporter->Provider().LogBreadcrumb(about);
  engine::Console::WriteException(error);
}

void CrashReporterInitializer::OnTeardown() {
  if (!clearStateOnDestroy) return;
  // The handler captures this object, so it is removed before anything that it uses goes away.
  sdk::NativeAllocationsManager::SetCallbackExceptionExitHandler({});
  // Destroying the loop drops the component's share of the reporter; the reset below then gives up
  // this one's.
  if (eventLoop) eventLoop->DestroyNow();
  reporter.reset();
}

// Null when there is no bootstrapper, when it has no such initializer, or when that one hasn't
// made a reporter yet.
std::shared_ptr<CrashReporter> CrashReporter::Current() {
  const auto bootstrapper = Bootstrapper::Instance();
  const auto initializer = bootstrapper ? bootstrapper->GetInitializer<CrashReporterInitializer>() : nullptr;
  return initializer ? initializer->reporter : nullptr;
}

// Connects the SDK's crash module with the reporter, so it must run after the initializers of
// both. Each piece that is absent ends Init with an error of its own, before anything is attached.
class YstraCrashReporterInitializer final : public engine_support::StartupInitializer {
 public:
  base::Routine Init() override;
  void OnTeardown() override {
    // The reporter may outlive this initializer, so it has to let go of the module. Callers still
    // waiting for a send are answered with false.
    if (const auto reporter = attachedTo.lock()) reporter->SetYstraCrashReporter(nullptr);
  }

 private:
  // Weak, so that it doesn't keep a reporter alive that its own initializer has already dropped.
  std::weak_ptr<CrashReporter> attachedTo;
};
DATA_ASSET(YstraCrashReporterInitializer);

base::Routine YstraCrashReporterInitializer::Init() {
  const auto ystra = Bootstrapper::Instance()->GetInitializer<sdk::YstraInitializer>();
  if (!ystra) {
    co_return NotifyInitializationError(
        "Could not find YstraInitializer, please make sure one has been added to the Bootstrapper");
  }
  sdk::ICrashReporter* module = ystra->GetYstra() ? ystra->GetYstra()->CrashReporter() : nullptr;
  if (!module) {
    co_return NotifyInitializationError(
        "YstraInitializer did not initialize the YSTRA crash reporter module, unable to continue");
  }
  const auto initializer = Bootstrapper::Instance()->GetInitializer<CrashReporterInitializer>();
  if (!initializer) {
    co_return NotifyInitializationError(
        "Could not find CrashReporterInitializer, please make sure one has been added to the Bootstrapper");
  }
  if (!initializer->reporter) {
    co_return NotifyInitializationError(
        "CrashReporterInitializer did not initialize the crash reporter module, unable to continue");
  }
  attachedTo = initializer->reporter;
  initializer->reporter->SetYstraCrashReporter(module);
  co_yield base::nextFrame;
}

}  // namespace device
