// Every kind of crash at the press of a button.

#include <fmt/core.h>

#include <thread>

#include "base/errors.h"
#include "base/text.h"
#include "contracts/services.h"
#include "device/crashes/crash_reporter.h"
#include "engine/core/routines.h"
#include "framework/console/command_set.h"
#include "sdk/host/ystra_service.h"
#include "sdk/modules/identity.h"

namespace device {
namespace {

using namespace framework;

// What one press of "Allocate Memory" takes, set by the slider below. The console command of the
// same name passes its own number and leaves this one alone.
int32_t numberOfMB = 100;
int32_t breadcrumbCount = 0;
// Blocks are only ever added to these two lists, so their memory stays taken until the process
// ends.
std::vector<std::vector<uint8_t>> memoryAllocations;
std::vector<std::vector<uint8_t>> textures;

// Needs a current reporter. The commands below are declared only when there is one, so their
// functions don't check again.
LocalCrashDataProvider& Provider() {
  return CrashReporter::Current()->Provider();
}

// The shift by 20 turns megabytes into bytes: 100 becomes 104857600.
void AllocateMemory(int64_t megabytes) {
  std::vector<uint8_t>& block = memoryAllocations.emplace_back(static_cast<size_t>(megabytes) << 20);
  // Fills the block with a running pattern instead of leaving it all zero: 0 to 255, then from 0
  // again, because a uint8_t wraps.
  std::iota(block.begin(), block.end(), uint8_t{0});
}

base::Routine MakeTexturesForEver() {
  // Four bytes for each of 2048 x 2048 pixels, and a third more for the smaller mipmaps: 16777216
  // becomes 22369621. The multiplication has to come first, since 4 / 3 alone would be 1 in whole
  // numbers.
  constexpr size_t bytesWithMipmaps = 2048 * 2048 * 4 * 4 / 3;
  while (true) {
    // Gives control back once a frame, so the game keeps running while the memory fills up.
    // Without it the first step would never return.
    co_yield engine::Wait::EndOfFrame();
    textures.emplace_back(bytesWithMipmaps, 1);
  }
}

void LogBreadcrumb() {
  Provider().LogBreadcrumb("Logging breadcrumb in the example");
  Log::Info(fmt::format("Logging breadcrumb in the example, count: {}", ++breadcrumbCount));
}

// The provider is looked up on the calling thread, and the join keeps the press waiting until the
// report has been handled. A std::thread destroyed without a join would end the process.
void ForceSoftCrashInThread() {
  std::thread([&provider = Provider()] {
    provider.LogBreadcrumb("Soft crashing in thread.");
    // Written to the log and not thrown, because an exception that leaves a thread's function
    // calls std::terminate.
    engine::Console::WriteException(std::make_exception_ptr(std::bad_alloc()));
  }).join();
}

// Reads the newest report that can be parsed and leaves its file in place. Both send buttons call
// it first, since a file is gone once it has been taken.
void PrintNextReport() {
  const auto pending = Provider().GetLastCrashReportDto();
  if (!pending) return Log::Info("There are no crash reports to send!");
  const CrashReportDto& report = pending->report;
  const auto time = base::DateTime::FromUnixSeconds(static_cast<int64_t>(report.TimeStampUtc));
  const std::pair<const char*, std::string> fields[] = {
      {"Timestamp", base::Format(time, "yyyy-MM-dd HH:mm:ss")},
      {"OsVersion", report.OsVersion},
      {"GameVersion", report.GameVersion},
      {"EngineName", report.EngineName},
      {"EngineVersion", report.EngineVersion},
      {"Load Address", report.LoadAddress},
      {"Belgor Framework Load Address", report.BelgorFrameworkLoadAddress},
      {"Message", report.Message},
      {"InternalMessage", report.InternalMessage},
      {"InternalStackTrace", report.InternalStackTrace},
      {"NativeStackTrace", report.NativeStackTrace + "\n"},
  };
  for (const auto& [label, value] : fields) Log::Info(fmt::format("{}: {}\n", label, value));
  Log::Info("Breadcrumbs:\n");
  for (const std::string& line : report.Breadcrumbs) Log::Info(line + "\n");
}

void LogResult(bool succeeded) {
  ConsoleLog::Info("Synchronized with result: " + base::TextOf(succeeded));
}

void SendCrashReport() {
  PrintNextReport();
  CrashReporter::Current()->SendCrashes(LogResult, 1);
}

// Does the same as SendCrashReport, but through the task: the result is logged when the awaited
// batch ends, not from a callback.
base::Task<> SendCrashReportAsync() {
  PrintNextReport();
  const base::Task<bool> sending = CrashReporter::Current()->SendCrashesAsync(1);
  LogResult(co_await sending);
}

// Makes a callback throw while the SDK is calling it. The handler is static so that it outlives
// this call, and so that the callback can reach it without a capture.
void SendYstraCallbackException() {
  static sdk::NativeAllocationsHandler handler;
  const auto fail = [](const auto&...) {
    // Has to come before the throw, as nothing after it would run.
    handler.Dispose();
    throw base::Error("This exception was thrown to test NativeAllocationsManager.SetCallbackExceptionExitHandler");
  };
  sdk::IIdentity& identity = *Services::GetService<sdk::IYstraService>().Sdk().Identity();
  // Releases what an earlier press has left subscribed, before the handler is used again.
  handler.Dispose();
  // Subscribes before the connect starts, so that its outcome finds the callback. The same one is
  // passed twice and takes any arguments, so it throws whichever is called.
  identity.SubscribeToConnect(fail, fail, handler);
  identity.AutomaticConnect();
}

// Ties a toggle to a single flag and leaves the others as they are: with EXCEPTIONS and ERRORS
// set, switching ERRORS off keeps EXCEPTIONS.
CMDValue<bool> Criterion(CrashCriteria flag) {
  const auto set = [flag](bool isOn) {
    const CrashCriteria criteria = Provider().CrashCriteria;
    Provider().CrashCriteria = isOn ? criteria | flag : criteria & ~flag;
  };
  return {[flag] { return base::HasFlag(Provider().CrashCriteria.load(), flag); }, set};
}

void DeclareButtons(Declarations& add) {
  const auto red = [&add](std::string label, std::function<void()> press) -> CMDWidget& {
    return add.Button(std::move(label), std::move(press)).Tint("0.949/0.0/0.1/1");
  };
  add.Button("Allocate Memory", [] { AllocateMemory(numberOfMB); }).Tint("1/0.65/0/1");
  red("Log Breadcrumb", LogBreadcrumb);
  red("Force Soft Crash", [] { throw std::bad_alloc(); });
  red("Force Ignored Error", [] { throw base::Error("Exception will not crash"); });
  red("Force Soft Crash in thread", ForceSoftCrashInThread);
  red("Force Hard Crash", CrashWriter::SimulateNativeCrash).EndsTheProcess();
  // Goes straight to the provider and past the console, so the error clients, which listen there,
  // don't hear of it. The criteria and skip rules still apply.
  red("Force Exception Log",
      [] { Provider().HandleLog({engine::Console::Exception, "Test log string", "Test stack trace"}); });
  red("Send Crash Report Async", [] { SendCrashReportAsync().Forget(); });
  red("Send Crash Report", SendCrashReport);
  // Blocks the thread that runs the button. Android takes an app for unresponsive when input waits
  // about five seconds.
  red("Generate ANR", [] { std::this_thread::sleep_for(std::chrono::seconds(10)); });
  red("Generate OOM", [] { engine::StartRoutine(MakeTexturesForEver()); }).EndsTheProcess();
  red("Log Error", [] { Log::Error("This is an error."); });
  red("Log Warning", [] { Log::Warning("Please put down your weapon. You have twenty seconds to comply."); });
  red("Generate YSTRA callback exception", SendYstraCallbackException);
}

// Declares nothing unless a reporter exists and the configuration asks for console commands.
const CommandSet commands("CrashReporterConsole", CommandScope::Everywhere, [](Declarations& add) {
  if (!CrashReporter::Current()) return;
  const auto provider = engine_support::ConfigurationProvider::Instance();
  if (!provider->GetConfiguration<CrashAnalyticsConfiguration>()->EnableConsoleCommands) return;

  add.Command("AllocateMemory", "Allocates so many MB", {{"numberOfMB", CMDParameterType::Integer}},
              [](const CMDCommand::Arguments& arguments) {
                // Must match the Integer declared above: std::get throws when the variant holds
                // another type.
                AllocateMemory(std::get<int64_t>(arguments[0]));
                return "";
              });
  add.Group("/CrashAnalytics");
  DeclareButtons(add);
  // The slider hands over a double, and the cast drops its fraction: 250.7 becomes 250.
  add.Slider(
      "How many MB allocate",
      {{[] { return numberOfMB; }, [](double value) { numberOfMB = static_cast<int32_t>(value); }}, 1, 1000, true});
  add.Label("Crashes left to send", [] { return base::TextOf(Provider().GetCrashReportsDtoCount()); });
  add.Label("Textures Applied", [] { return base::TextOf(textures.size()); });
  // A change counts from the next log line on, because the provider reads its criteria anew for
  // each line.
  add.Toggle("CrashOnExceptions", Criterion(CrashCriteria::EXCEPTIONS));
  add.Toggle("CrashOnErrors", Criterion(CrashCriteria::ERRORS));
  add.Toggle("CrashOnWarnings", Criterion(CrashCriteria::WARNINGS));
  add.Toggle("ZombieReporting", {[] { return Provider().EnableZombieReporting.load(); },
                                 [](bool isOn) { Provider().EnableZombieReporting = isOn; }});
});

}  // namespace
}  // namespace device
