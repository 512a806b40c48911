/*
 * Forwards crash reports and breadcrumbs to the native library and installs a handler for the
 * library's failed assertions. The two wrapper classes keep no state of their own, so a report
 * under construction lives on the native side between calls. The assertion handler belongs to no
 * module instance and therefore looks up its entry point and registers its callback by hand.
 */
#include "sdk/modules/crash_reporter.h"

#include "sdk/bridge/native_library.h"
#include "sdk/bridge/wrapper.h"

namespace sdk {
namespace {

struct CrashReporter final : Wrapper<ICrashReporter, CrashReporterApi> {
  using Wrapper::Wrapper;

  void InitCrashData(uint64_t timestamp) override { Call(Api::ystra_init_crash_data, timestamp); }

  void AddCrashDataVersion(const std::string& component, const std::string& version) override {
    Call(Api::ystra_add_crash_data_version, component, version);
  }

  void AddCrashDataInfo(CrashAnalyticsCrashInfoIdentifier identifier, const std::string& value) override {
    Call(Api::ystra_add_crash_data_info, identifier, value);
  }

  void AddCrashDataLogMessage(const std::string& message) override {
    Call(Api::ystra_add_crash_data_log_message, message);
  }

  void AddCrashDataLoadAddress(const std::string& loadAddress) override {
    Call(Api::ystra_add_crash_data_load_address, loadAddress);
  }

  // The result of Request is dropped, so the caller gets no handle for this callback, unlike with
  // Breadcrumb's Subscribe.
  void SendCrashData(CrashReporterCallback callback, NativeAllocationsHandler& handler,
                     IThreadDispatcher* dispatcher) override {
    Request(Api::ystra_send_crash_data, handler, dispatcher, Route<0>("YstraSendCrashDataCallback", callback));
  }

  bool DidLastSessionCrash() override { return Call(Api::ystra_did_last_session_crash); }
};

struct Breadcrumb final : Wrapper<IBreadcrumb, BreadcrumbApi> {
  using Wrapper::Wrapper;

  int64_t Subscribe(BreadcrumbCallback callback, NativeAllocationsHandler& handler,
                    IThreadDispatcher* dispatcher) override {
    return Request(Api::subscribe, handler, dispatcher, Route<0>("SubscribeCallback", callback));
  }

  // Expects the id that Subscribe returned and passes on the library's answer.
  bool Unsubscribe(int64_t id) override { return CallIfAvailable(Api::unsubscribe, id); }
};

}  // namespace

void Assert::SetHandler(AssertHandler assertHandler, NativeAllocationsHandler& handler, IThreadDispatcher* dispatcher) {
  using SetHandlerFunction = void (*)(RawOf<OnAssertion>, UserData);
  using AssertRoute = CallbackRoute<0, AssertHandler>;
  // The entry point is found by name, so the compiler can't check the cast: SetHandlerFunction
  // must match the native signature exactly.
  const auto set = reinterpret_cast<SetHandlerFunction>(NativeLibrary::Sdk().EntryPoint("ystra_assert_set_handler"));
  static std::once_flag cleared;
  // Runs once per process, before the first handler is set, and passes a null function and empty
  // user data. Concurrent first callers wait here until it is done.
  std::call_once(cleared, set, nullptr, UserData{});

  if (!dispatcher) dispatcher = &DirectThreadDispatcher::Instance();
  // Whatever the caller's handler held before is overwritten. The callback is registered under it
  // before the library learns of it, so an assertion that fails right after the last call already
  // finds its target.
  handler = NativeAllocationsManager::CreateHandler();
  NativeAllocationsManager::RegisterCallback(
      handler, AssertRoute::callbackId, {std::move(assertHandler), dispatcher, "Assert.YstraAssertHandlerCallback"});
  // Must outlive the call below, which uses what Send prepares with it.
  Outbound outbound;
  set(Crossing<OnAssertion>::Send(AssertRoute{}, outbound), NativeAllocationsManager::GetAddress(handler));
}

std::unique_ptr<ICrashReporter> MakeCrashReporter(const Needs& needs) {
  return std::make_unique<CrashReporter>(needs);
}

std::unique_ptr<IBreadcrumb> MakeBreadcrumb(const Needs& needs) {
  return std::make_unique<Breadcrumb>(needs);
}

}  // namespace sdk
