#include "framework/persistence/save_together.h"

#include <fmt/core.h>

#include <utility>
#include <vector>

#include "base/errors.h"
#include "base/handlers.h"
#include "base/json.h"
#include "base/lists.h"
#include "base/run_reporting.h"
#include "base/type.h"
#include "framework/logging.h"
#include "framework/persistence/persistence.h"

namespace framework {
namespace {

namespace fs = std::filesystem;
using base::RunReporting;

struct ChangedFile {
  static void Describe(base::Describing<ChangedFile>& type) { type.FIELD(name).FIELD(content); }

  std::string name;
  SaveSteps::Content content;
};

// Written first, as one file. From then on the step counts: who finds this file writes the others from it.
struct Step {
  static void Describe(base::Describing<Step>& type) { type.FIELD(files); }

  std::vector<ChangedFile> files;
};

struct State {
  fs::path folder;
  bool isInStep = false;
  Step step;
  std::vector<std::function<void()>> afterwards;
  base::Handlers<> joined;
};

State& Current() {
  static thread_local State state;
  return state;
}

fs::path StepFile() {
  return Current().folder / "unfinished.step";
}

bool IsTakenByStep(const fs::path& file) {
  return Current().isInStep && file.parent_path() == Current().folder;
}

void Attempt(const fs::path& file, const std::function<void()>& action) {
  try {
    action();
  } catch (const std::exception&) {
    ConsoleLog::Error(fmt::format("Cannot save {}: {}", file.string(), base::MessageOf(std::current_exception())));
  }
}

void Put(const fs::path& file, const SaveSteps::Content& content) {
  Attempt(file, [&] {
    if (!content) return void(fs::remove(file));
    fs::create_directories(file.parent_path());
    ReplaceFile(file, *content);
  });
}

void PutEach(const Step& step) {
  for (const ChangedFile& file : step.files) Put(Current().folder / fs::path(file.name).filename(), file.content);
}

void Write(const Step& step) {
  if (step.files.size() < 2) return PutEach(step);
  Put(StepFile(), base::ToJson(step, base::mappedJson));
  PutEach(step);
  Put(StepFile(), std::nullopt);
}

void EndStep() {
  State& state = Current();
  RunReporting([&state] { state.joined(); });
  state.isInStep = false;
  Write(std::exchange(state.step, {}));
  for (const auto& action : std::exchange(state.afterwards, {})) RunReporting(action);
}

}  // namespace

void SaveTogether(const std::function<void()>& changes) {
  if (std::exchange(Current().isInStep, true)) return changes();
  const base::Subscription atTheEnd(EndStep);
  changes();
}

void AfterSaving(std::function<void()> action) {
  if (!Current().isInStep) return RunReporting(action);
  Current().afterwards.push_back(std::move(action));
}

base::Subscription JoinEverySave(std::function<void()> saveWhatChanged) {
  return Current().joined.Subscribe(std::move(saveWhatChanged));
}

void SaveSteps::Cover(const Path& folder) {
  Current().folder = folder;
  std::error_code ignored;
  if (!fs::exists(StepFile(), ignored)) return;
  Attempt(StepFile(), [] { PutEach(base::FromJson<Step>(ReadTextFile(StepFile()).value_or(""), base::mappedJson)); });
  Put(StepFile(), std::nullopt);
}

bool SaveSteps::Hold(const Path& file, Content content) {
  if (!IsTakenByStep(file)) return false;
  std::vector<ChangedFile>& files = Current().step.files;
  const std::string name = file.filename().string();
  ChangedFile* known = base::FindBy(files, &ChangedFile::name, name);
  (known ? *known : files.emplace_back(ChangedFile{name, {}})).content = std::move(content);
  return true;
}

const SaveSteps::Content* SaveSteps::Held(const Path& file) {
  if (!IsTakenByStep(file)) return nullptr;
  const ChangedFile* held = base::FindBy(Current().step.files, &ChangedFile::name, file.filename().string());
  return held ? &held->content : nullptr;
}

}  // namespace framework
