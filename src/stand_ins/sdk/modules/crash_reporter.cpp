/*
 * Gathers crash data piece by piece and appends it to a local file when the game sends it. A mark
 * on disk, made at the start and removed when the module is freed, tells the next session how this
 * one ended. Apart from that, a second module passes a test's messages on to the game, and an
 * exported function routes the library's errors to a handler for the whole process.
 */
#include "native/modules/crash_reporter.h"

#include "base/json_value.h"
#include "stand_ins/sdk/json_lines.h"
#include "stand_ins/sdk/subscribers.h"

namespace stand_ins {
namespace {

using base::JsonValue;

constexpr size_t maxReportFileSize = 4 << 20;

// To send a report is to append it to a file. A session has crashed if it never freed this module.
class CrashReporter : public Module {
 public:
  using Api = CrashReporterApi;

  ~CrashReporter() override {
    std::error_code ignored;
    // The overload with an error code keeps a failed removal from throwing out of the destructor.
    std::filesystem::remove(runningMark, ignored);
  }

  void Start() {
    // Must be read before the next line makes the mark, or each session would seem to follow a
    // crash.
    const bool didLastSessionCrash = std::filesystem::exists(runningMark);
    // Opening the file creates it. Only its existence counts, so nothing is written.
    std::ofstream{runningMark};
    Serve(Api::ystra_did_last_session_crash, [didLastSessionCrash] { return didLastSessionCrash; });
    // Replaces the whole report, so versions, info, log and addresses added before it are dropped.
    Serve(Api::ystra_init_crash_data, [this](uint64_t timestamp) { report = {timestamp}; });
    Serve(Api::ystra_add_crash_data_version,
          [this](auto component, auto version) { report.versions.Set(component, version); });
    Serve(Api::ystra_add_crash_data_info,
          [this](auto kind, auto value) { report.info.Set(base::TextOf(kind), value); });
    Serve(Api::ystra_add_crash_data_log_message, [this](auto message) { report.log.Append(message); });
    Serve(Api::ystra_add_crash_data_load_address, [this](auto address) { report.loadAddresses.Append(address); });
    // `Send` runs here and only its result is put off. The report is thus written once, even if
    // the answer is delivered twice or never.
    Serve(Api::ystra_send_crash_data, [this](Api::OnSent onSent) { Answer(onSent, Send()); });
  }

 private:
  struct Report {
    uint64_t timestamp = 0;
    JsonValue versions = JsonValue::Object();
    JsonValue info = JsonValue::Object();
    JsonValue log = JsonValue::Array();
    JsonValue loadAddresses = JsonValue::Array();
  };

  bool Send() {
    if (Failing() || world->IsOffline()) return false;
    // Doubled braces stand for literal ones. The parts are JSON text already and go in without
    // quotes. The report is not cleared, so sending again without a new init appends the same
    // data.
    return reports.Append(fmt::format(R"({{"timestamp":{},"versions":{},"info":{},"log":{},"loadAddresses":{}}})",
                                      report.timestamp, report.versions.ToString(), report.info.ToString(),
                                      report.log.ToString(), report.loadAddresses.ToString()));
  }

  const std::filesystem::path runningMark = world->DataFile("session_running");
  JsonLines reports{world->DataFile("crash_reports.jsonl"), maxReportFileSize};
  Report report;
};

// Has nothing to tell, until the command "leave" comes with a message.
struct Breadcrumb : Module {
  using Api = BreadcrumbApi;

  void Start() {
    Serve(Api::subscribe, [this](Api::OnMessage callback) { return listeners.Add(callback); });
    Serve(Api::unsubscribe, [this](int64_t id) { return listeners.Remove(id); });
    AddCommand("leave", [this](const std::string& message) {
      listeners.Notify(message);
      return "";
    });
  }

  Subscribers<Api::OnMessage> listeners{*this};
};

}  // namespace

EXPORT_MODULE(CrashReporter, crash_reporter)
EXPORT_MODULE(Breadcrumb, breadcrumb)

// The library's assertions are the errors that none of its callers can take.
extern "C" __attribute__((visibility("default"))) void ystra_assert_set_handler(RawOf<OnAssertion> handler,
                                                                                UserData userData) {
  // Static, so the reporter is taken only on the first call, before a handler of the game is set.
  // Later calls keep it at hand for a null handler, which puts it back.
  static const base::ErrorReporter toErrorStream = base::SetErrorReporter({});
  // Holds the handler and its user data by value, because it outlives this call.
  const auto toGame = [onAssertion = OnAssertion(handler, userData)](const std::exception_ptr& error) {
    onAssertion("libystra-all-bundle", 0, base::FullText(error));
  };
  base::SetErrorReporter(handler ? base::ErrorReporter(toGame) : toErrorStream);
}

}  // namespace stand_ins
