/*
 * Keeps a history of the data folder, so that a test can go back to any recorded moment. Look
 * compares the folder with the last moment and adds a new one if a file has changed; it runs at
 * the start, between frames, after replaced files and on inventory updates.
 */
#include "app/testing/write_watcher.h"

#include "base/clock.h"
#include "contracts/economy/inventory_service.h"
#include "engine/core/loop.h"
#include "engine/platform/files.h"
#include "framework/persistence/replaced_files.h"

namespace app {
namespace {

using engine::Files;

// The hook below reaches a single watcher, so only one may live at a time.
WriteWatcher* watcher = nullptr;

void LookIfWatching() {
  if (watcher) watcher->Look();
}

const engine::PhaseHook betweenFrames(engine::Phase::Input, &LookIfWatching);

// SQLite makes its shared memory anew from the log beside it. The reserve is only room.
bool IsNeverReadBack(const Files::Path& file) {
  const std::string name = file.filename().string();
  return name.ends_with(".jsonl") || name.ends_with(".log") || name.ends_with(".csv") || name.ends_with("-shm") ||
         name.ends_with(".reserve");
}

}  // namespace

void Moment::Restore() const {
  const Files::Path data = Files::Data();
  // Clears the folder first: files made later must not stay, and Append would otherwise add to old
  // content.
  Files::Delete(data);
  for (const auto& [file, content] : files) Files::Append(file, *content);
  base::Clock::Set(time);
}

WriteWatcher::WriteWatcher() {
  Look();
  watcher = this;
  saves = framework::AfterEachReplacedFile([this] { Look(); });
  if (framework::GlobalContext::TryGet()) {
    itemChanges = Services::EventBus().Listen<economy::InventoryItemUpdatedEvent>([this] { Look(); });
  }
}

WriteWatcher::~WriteWatcher() {
  watcher = nullptr;
}

void WriteWatcher::Look() {
  const Moment nothing;
  const Moment& last = moments.empty() ? nothing : moments.back();
  Moment now{.time = base::Clock::UtcNow()};
  for (const Files::Path& file : Files::List(Files::Data(), true)) {
    std::optional<std::string> content = IsNeverReadBack(file) ? std::nullopt : Files::Read(file);
    if (!content) continue;
    const auto known = last.files.find(file);
    // Unchanged content is shared with the last moment, not stored again.
    if (known != last.files.end() && *known->second == *content) {
      now.files.insert(*known);
    } else {
      now.files.emplace(file, std::make_shared<std::string>(std::move(*content)));
      now.written.push_back(file.filename().string());
    }
  }
  // A file that has vanished counts as written too.
  for (const auto& [file, content] : last.files) {
    if (!now.files.contains(file)) now.written.push_back(file.filename().string());
  }
  // The first moment is kept even if the folder is empty.
  if (moments.empty() || !now.written.empty()) moments.push_back(std::move(now));
}

}  // namespace app
