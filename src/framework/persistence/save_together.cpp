#include "framework/persistence/save_together.h"

#include <fmt/core.h>

#include <set>
#include <utility>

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

  const ChangedFile* Find(const std::string& name) const { return base::FindBy(files, &ChangedFile::name, name); }
  void Change(const std::string& name, SaveSteps::Content content) {
    ChangedFile* known = base::FindBy(files, &ChangedFile::name, name);
    (known ? *known : files.emplace_back(ChangedFile{name, {}})).content = std::move(content);
  }

  std::vector<ChangedFile> files;
};

struct State {
  fs::path folder;
  bool isInStep = false;
  Step step;
  // What has left a step, and isn't in its files yet.
  Step unwritten;
  // The step file has all of it.
  bool isKeptInStepFile = false;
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

void Put(const fs::path& file, const SaveSteps::Content& content) {
  if (content) {
    ReplaceFile(file, *content);
  } else {
    fs::remove(file);
  }
}

// One that is refused keeps none of the others from its file.
void PutEach(const Step& step) {
  std::exception_ptr refusal;
  for (const ChangedFile& file : step.files) {
    try {
      Put(Current().folder / fs::path(file.name).filename(), file.content);
    } catch (const std::exception&) {
      refusal = std::current_exception();
    }
  }
  if (refusal) std::rethrow_exception(refusal);
}

void WriteThroughTheStepFile() {
  State& state = Current();
  state.isKeptInStepFile = false;
  Put(StepFile(), base::ToJson(state.unwritten, base::mappedJson));
  state.isKeptInStepFile = true;
  PutEach(state.unwritten);
  Put(StepFile(), std::nullopt);
  state.unwritten = {};
  state.isKeptInStepFile = false;
}

void Write(Step step) {
  if (step.files.empty()) return;
  State& state = Current();
  const std::string name = step.files.front().name;
  const bool isOneFile = step.files.size() == 1 && state.unwritten.files.empty();
  for (ChangedFile& file : step.files) state.unwritten.Change(file.name, std::move(file.content));
  try {
    if (!isOneFile) return WriteThroughTheStepFile();
    PutEach(state.unwritten);
    state.unwritten = {};
  } catch (const std::exception&) {
    Log::Error(fmt::format("JsonFileDataPersister: Failed to safely write JSON to {}: {}",
                           (state.folder / name).string(), base::FullText(std::current_exception())));
  }
}

void EndStep() {
  State& state = Current();
  RunReporting([&state] { state.joined(); });
  state.isInStep = false;
  Write(std::exchange(state.step, {}));
  for (const auto& action : std::exchange(state.afterwards, {})) RunReporting(action);
}

void TakeUpTheUnfinishedStep() {
  try {
    const SaveSteps::Content text = ReadTextFile(StepFile());
    if (text) Current().unwritten = base::FromJson<Step>(*text, base::mappedJson);
  } catch (const std::exception&) {
    ConsoleLog::Error(
        fmt::format("Cannot read {}: {}", StepFile().string(), base::MessageOf(std::current_exception())));
    RunReporting([] { fs::remove(StepFile()); });
  }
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
  if (Current().unwritten.files.empty()) TakeUpTheUnfinishedStep();
  TryAgain();
}

void SaveSteps::Save(const Path& file, Content content) {
  if (file.parent_path() != Current().folder) {
    throw base::InvalidOperationError("No step covers " + file.string());
  }
  const std::string name = file.filename().string();
  if (Current().isInStep) return Current().step.Change(name, std::move(content));
  Write({{{name, std::move(content)}}});
}

std::vector<SaveSteps::Path> SaveSteps::List() {
  std::set<Path> all;
  std::error_code isMissing;
  for (const fs::directory_entry& file : fs::directory_iterator(Current().folder, isMissing)) {
    if (file.is_regular_file()) all.insert(file.path());
  }
  for (const Step* step : {&Current().unwritten, &Current().step}) {
    for (const ChangedFile& file : step->files) all.insert(Current().folder / file.name);
  }
  std::erase_if(all, [](const Path& file) { return Held(file) && !*Held(file); });
  return {all.begin(), all.end()};
}

SaveSteps::Content SaveSteps::Read(const Path& file) {
  const Content* held = Held(file);
  return held ? *held : ReadTextFile(file);
}

const SaveSteps::Content* SaveSteps::Held(const Path& file) {
  if (file.parent_path() != Current().folder) return nullptr;
  const std::string name = file.filename().string();
  const ChangedFile* inStep = Current().step.Find(name);
  const ChangedFile* held = inStep ? inStep : Current().unwritten.Find(name);
  return held ? &held->content : nullptr;
}

bool SaveSteps::IsAllOnTheDisk() {
  return Current().unwritten.files.empty() || Current().isKeptInStepFile;
}

void SaveSteps::TryAgain() {
  if (Current().unwritten.files.empty()) return;
  try {
    WriteThroughTheStepFile();
  } catch (const std::exception&) {
    // It was reported when it was refused first.
  }
}

void SaveSteps::Leave() {
  TryAgain();
  Current().unwritten = {};
}

}  // namespace framework
