/*
 * Sets up an engine world for one test and takes it down again. The constructor resets the loop,
 * points the data folder into a temporary one, puts in the machine's settings and a network that
 * only answers with an error, then starts to collect logged errors and warnings. Step moves the
 * world on by frames of fixed length, and Run and RunUntil count in those frames. CheckAssets
 * needs no world object: it loads templates and data assets by label and gathers their problems.
 */
#include "engine/testing/test_world.h"

#include <fmt/core.h>

#include <cmath>
#include <cstdlib>

#include "base/text.h"
#include "engine/assets/assets.h"
#include "engine/core/fields.h"
#include "engine/core/loop.h"
#include "engine/drawing/screen.h"
#include "engine/platform/app.h"
#include "engine/platform/files.h"
#include "engine/platform/web_request.h"
#include "engine/templates/template.h"

namespace engine {
namespace {

Files::Path MakeTemporaryFolder() {
  // mkdtemp writes the chosen name over the X's in the string itself, so afterwards the pattern is
  // the real path.
  std::string pattern = (std::filesystem::temp_directory_path() / "ostrel-XXXXXX").string();
  if (mkdtemp(pattern.data()) == nullptr) throw base::IoError("Cannot create " + pattern);
  return pattern;
}

// Rounds up to whole frames: 0.02 seconds are 1.2 frames and give 2. The thousandth taken off
// keeps a float error just above 60 from making it 61.
int FramesIn(float seconds) {
  return static_cast<int>(std::ceil(seconds / TestWorld::frameSeconds - 1e-3f));
}

Problems CheckTemplate(const std::string& path) {
  const Loaded<Template> loaded = Assets::Load<Template>(path);
  if (loaded.HasFailed()) return {loaded.Error()};
  Problems problems = loaded.Asset()->Check();
  for (std::string& problem : problems) {
    if (!problem.starts_with(path)) problem += fmt::format(" (in {})", path);
  }
  return problems;
}

Problems CheckDataAsset(const std::string& path) {
  const Loaded<DataAsset> loaded = Assets::Load<DataAsset>(path);
  if (loaded.HasFailed()) return {loaded.Error()};
  Problems problems;
  ForEachReference(*loaded.Asset(), [&](std::string_view field, const ReferenceType& type, AnyRef& reference) {
    if (type.needed && !reference) problems.push_back(fmt::format("{}: {} is needed and not bound", path, field));
  });
  return problems;
}

}  // namespace

TestWorld::Machine TestWorld::machine{"en-US", Screen::defaultWidth, Screen::defaultHeight};

TestWorld::TestWorld() : folder(MakeTemporaryFolder()) {
  Loop::Reset();
  SetUpMachine();
  Console::SetPrinting(Console::WishedPrinting(Console::Printing::Nothing));
  // Comes last, so lines logged during the setup are not held against the test.
  listening = Console::OnEveryLine([this](const LogLine& line) { Note(line); });
}

void TestWorld::SetUpMachine() {
  Files::SetData(folder / "data");
  Network::Replace([](const WebRequest&) { return WebAnswer{.error = "There is no network in a test."}; });
  Screen::SetSize(machine.screenWidth, machine.screenHeight);
  App::Device() = {.model = "Test machine",
                   .operatingSystem = "Linux",
                   .processor = "Test processor",
                   .processorCount = 4,
                   .memoryMegabytes = 8000,
                   .graphics = "none",
                   .locale = machine.locale};
  // Libraries ask the system.
  setenv("LC_ALL", base::ReplaceAll(machine.locale, "-", "_").c_str(), 1);
}

// The data folder stays set, so that nothing that comes late can reach the player's own.
TestWorld::~TestWorld() {
  // The world goes first, while the folder that its objects may use still exists.
  Close();
  Console::SetPrinting(Console::Printing::Everything);
  Guarded([this] { Files::Delete(folder); });
}

void TestWorld::Close() {
  Loop::Reset();
}

void TestWorld::Step(int frames) {
  for (int i = 0; i < frames; ++i) Loop::Step(frameSeconds);
}

void TestWorld::Run(float seconds) {
  Step(FramesIn(seconds));
}

bool TestWorld::RunUntil(const std::function<bool()>& condition, float atMostSeconds) {
  // The condition is asked before the first step and again after the last. With time for 2 frames
  // it is asked up to 3 times, and with no time just once.
  for (int left = FramesIn(atMostSeconds); !condition(); --left) {
    if (left <= 0) return false;
    Step();
  }
  return true;
}

Ref<SceneObject> TestWorld::Build(std::string_view text, Ref<SceneObject> parent) {
  return Template::Parse(text)->Instantiate(parent);
}

void TestWorld::AddAsset(std::string_view name, std::string_view content) {
  // Append adds to what is there, so without the deletion a second call with the same name would
  // join both contents.
  Files::Delete(folder / "assets" / name);
  Files::Append(folder / "assets" / name, content);
  Assets::AddCatalogue(folder / "assets");
}

void TestWorld::Note(const LogLine& line) {
  // Guards the lists against a line that is logged on another thread while the test takes them.
  const std::lock_guard lock(mutex);
  if (line.kind == Console::Warning) warnings.push_back(line.text);
  if (line.kind >= Console::Error) errors.push_back(line.stack.empty() ? line.text : line.text + "\n" + line.stack);
}

std::vector<std::string> TestWorld::TakeErrors() {
  const std::lock_guard lock(mutex);
  // Leaves an empty list behind, so each error is handed out once.
  return std::exchange(errors, {});
}

std::vector<std::string> TestWorld::TakeWarnings() {
  const std::lock_guard lock(mutex);
  return std::exchange(warnings, {});
}

Problems CheckAssets(std::string_view label) {
  Problems problems;
  const auto add = [&](const Problems& more) { problems.insert(problems.end(), more.begin(), more.end()); };
  for (const std::string& path : Assets::List(label, AssetType::Of<Template>())) add(CheckTemplate(path));
  for (const std::string& path : Assets::List(label, AssetType::Of<DataAsset>())) add(CheckDataAsset(path));
  return problems;
}

}  // namespace engine
