#pragma once
// Beside the crash files, two clients each append every logged exception to a file, with the state of the game.

#include <mutex>
#include <string>

#include "base/handlers.h"
#include "base/json_value.h"
#include "device/crashes/crash_configuration.h"
#include "engine/platform/console.h"

namespace device {

struct ErrorClientOptions : engine::DataAsset {
  static void Describe(base::Describing<ErrorClientOptions>& type);

  // Of its scene object.
  std::string name;
  // Inside the data folder. When it is full it becomes NAME.old.
  std::string file;
  int32_t maxKilobytes = 1024;
  // How it writes "corvel.IsZombie" in the first report of a run, and in the later ones.
  std::string alive;
  std::string zombie;
  engine::Ref<CrashAnalyticsConfiguration> configuration;
};

class ErrorClient final : public engine::Component {
 public:
  // Before the first scene. They last until the program ends, also through a restart in place.
  static void StartBoth();
  static std::vector<engine::Ref<ErrorClient>> All();

  explicit ErrorClient(engine::Ref<ErrorClientOptions> options) : options(std::move(options)) {}

  // May add to a report's attributes. On the main thread.
  base::Handlers<base::JsonValue&> BeforeSend;

  // For every later report.
  void SetAttribute(std::string_view key, std::string_view value) { attributes.Set(key, std::string(value)); }

 protected:
  void OnCreated() override;
  void OnUpdate(float) override { ReportThoseOfOtherThreads(); }
  void OnQuit() override { ReportThoseOfOtherThreads(); }

 private:
  void OnLine(const engine::LogLine& line);
  void ReportThoseOfOtherThreads();
  void Report(const engine::LogLine& line);

  engine::Ref<ErrorClientOptions> options;
  SkipReportUtil skipRules;
  base::JsonValue attributes = base::JsonValue::Object();
  std::mutex mutex;
  std::vector<engine::LogLine> ofOtherThreads;
};

}  // namespace device
