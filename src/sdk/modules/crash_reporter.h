#pragma once

#include "native/modules/crash_reporter.h"
#include "sdk/ystra_module.h"

namespace sdk {

using CrashReporterCallback = std::function<void(bool wasSent)>;
using BreadcrumbCallback = std::function<void(const Text& message)>;
using AssertHandler = std::function<void(const std::string& file, int32_t line, const std::string& expression)>;

// Collects one crash report at a time and sends it.
struct ICrashReporter : public virtual IYstraModule {
  // Begins a new report.
  virtual void InitCrashData(uint64_t timestamp) = 0;
  virtual void AddCrashDataVersion(const std::string& component, const std::string& version) = 0;
  virtual void AddCrashDataInfo(CrashAnalyticsCrashInfoIdentifier identifier, const std::string& value) = 0;
  virtual void AddCrashDataLogMessage(const std::string& message) = 0;
  virtual void AddCrashDataLoadAddress(const std::string& loadAddress) = 0;
  virtual void SendCrashData(CrashReporterCallback callback, NativeAllocationsHandler& handler,
                             IThreadDispatcher* dispatcher = nullptr) = 0;
  virtual bool DidLastSessionCrash() = 0;
};

// The library's own notes for the game's crash reports.
struct IBreadcrumb : public virtual IYstraModule {
  virtual int64_t Subscribe(BreadcrumbCallback callback, NativeAllocationsHandler& handler,
                            IThreadDispatcher* dispatcher = nullptr) = 0;
  virtual bool Unsubscribe(int64_t id) = 0;
};

struct Assert {
  // Replaces what the library calls when one of its own assertions fails.
  static void SetHandler(AssertHandler assertHandler, NativeAllocationsHandler& handler,
                         IThreadDispatcher* dispatcher = nullptr);
};

std::unique_ptr<ICrashReporter> MakeCrashReporter(const Needs& needs);
std::unique_ptr<IBreadcrumb> MakeBreadcrumb(const Needs& needs);

}  // namespace sdk
