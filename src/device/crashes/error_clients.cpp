/*
 * Creates the two error clients from their option assets and turns logged exceptions into lines of
 * JSON in a file. An exception logged on the main thread is reported at once; one from another
 * thread waits in a locked list until the next update or the quit, since attributes and BeforeSend
 * are used without a lock. For each report the client copies its attributes, lets the subscribers
 * add to the copy, and appends the result.
 */
#include "device/crashes/error_clients.h"

#include <fmt/core.h>

#include "base/clock.h"
#include "base/errors.h"
#include "base/type.h"
#include "engine/assets/assets.h"
#include "engine/core/loop.h"
#include "engine/core/registry.h"
#include "engine/platform/files.h"
#include "framework/logging.h"

namespace device {

DESCRIBE(ErrorClientOptions) {
  type.FIELD(name).FIELD(file).FIELD(maxKilobytes).FIELD(alive).FIELD(zombie).FIELD(configuration);
}
DATA_ASSET(ErrorClientOptions);

namespace {

using framework::ConsoleLog;

void AppendWithin(const std::filesystem::path& file, const std::string& line, size_t maxSize) {
  std::error_code missing;
  const size_t size = std::filesystem::file_size(file, missing);
  // A missing file sets the error code and needs no move. With a limit of 1048576 bytes, a file of
  // 1048000 and a line of 600 would come to 1048600, so the file is moved first and the line
  // starts a new one.
  if (!missing && size + line.size() > maxSize) engine::Files::Move(file, file.string() + ".old");
  std::filesystem::create_directories(file.parent_path());
  engine::Files::Append(file, line);
}

// The configuration is checked here, so the code that uses the options can dereference it without
// asking again.
engine::Ref<ErrorClientOptions> OptionsIn(std::string_view path) {
  const auto options = engine::Assets::Get<ErrorClientOptions>(path);
  // A file that was cut short may lack it.
  if (!options->configuration) throw base::InvalidDataError(fmt::format("{}.asset: expected a configuration", path));
  return options;
}

void StartWardel() {
  ConsoleLog::Info("Configuring Wardel Options");
  const auto options = OptionsIn("config/wardel_options");
  engine::SceneObject::Create(options->name)->Add<ErrorClient>(options);
}

void StartFellmark() {
  constexpr std::string_view path = "config/fellmark_earlier_initializer_options";
  ConsoleLog::Info("FellmarkEarlierInitializer Init called");
  // A missing asset is only logged, and the start goes on without this client. One that exists but
  // lacks its configuration still throws.
  if (!engine::Assets::Knows<ErrorClientOptions>(path)) {
    ConsoleLog::Error(
        "FellmarkEarlierInitializer: could not load FellmarkEarlierInitializerOptions from Resources/Fellmark. "
        "Fellmark will not be initialized early.");
    return;
  }
  const auto options = OptionsIn(path);
  ConsoleLog::Info("FellmarkEarlierInitializer Environment Is: " + options->configuration->Environment);
  engine::SceneObject::Create(options->name)->Add<ErrorClient>(options);
  ConsoleLog::Info("FellmarkEarlierInitializer Init done!");
}

}  // namespace

void ErrorClient::StartBoth() {
  StartWardel();
  StartFellmark();
}

std::vector<engine::Ref<ErrorClient>> ErrorClient::All() {
  return engine::SceneObject::FindAll<ErrorClient>();
}

void ErrorClient::OnCreated() {
  Owner().SurviveSceneLoads();
  skipRules = options->configuration->SkipRules();
  SetAttribute("corvel.environment", options->configuration->Environment);
  SetAttribute("corvel.IsZombie", options->alive);
  // Comes last, because lines can arrive from here on, from other threads too, and they need the
  // skip rules and attributes.
  Own(engine::Console::OnEveryLine([this](const engine::LogLine& line) { OnLine(line); }));
}

void ErrorClient::OnLine(const engine::LogLine& line) {
  if (line.kind != engine::Console::Exception || skipRules.IsNotReported(line.text)) return;
  if (engine::Loop::IsMainThread()) return Report(line);
  const std::lock_guard lock(mutex);
  ofOtherThreads.push_back(line);
}

void ErrorClient::ReportThoseOfOtherThreads() {
  std::vector<engine::LogLine> lines;
  {
    const std::lock_guard lock(mutex);
    // Holds the lock just for the swap, so that other threads can log while the files are written.
    lines.swap(ofOtherThreads);
  }
  try {
    // When writing fails, the remaining lines of this batch are given up with it.
    for (const engine::LogLine& line : lines) Report(line);
  } catch (const base::IoError& error) {
    // As an exception it would be reported in its turn.
    engine::Console::Write(engine::Console::Warning, error.what());
  }
}

void ErrorClient::Report(const engine::LogLine& line) {
  // Copied before the next line changes the attribute, so the first report still says alive and
  // the later ones zombie. The copy also keeps what the subscribers add out of later reports.
  base::JsonValue ofThisReport = attributes;
  SetAttribute("corvel.IsZombie", options->zombie);
  BeforeSend(ofThisReport);

  const size_t maxSize = static_cast<size_t>(options->maxKilobytes) << 10;
  auto report = base::JsonValue::Object();
  report.Set("timestamp", base::Clock::UtcNow().ToUnixSeconds());
  // Message and stack each get a sixteenth of the limit: at 1024 kilobytes that is 65536 bytes, so
  // one exception can't fill the file.
  report.Set("message", line.text.substr(0, maxSize / 16));
  report.Set("stackTrace", line.stack.substr(0, maxSize / 16));
  report.Set("attributes", std::move(ofThisReport));
  AppendWithin(engine::Files::Data() / options->file, report.ToString() + "\n", maxSize);
}

}  // namespace device
