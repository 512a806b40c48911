/*
 * Keeps the console's lines and feeds engine output into them. A listener queues each line under a
 * lock, and ProcessQueuedLogs later hands the queue to the LogManager, which signals the change.
 */
#include "devtools/console/console_log.h"

#include "base/clock.h"

namespace devtools {

using engine::Console;

engine::Color LogEntry::ShownColor() const {
  if (color) return *color;
  if (isCommand) return {0, 1, 0, 1};
  if (type == Console::Error || type == Console::Exception) return {1, 0.15441179f, 0.15441179f, 1};
  if (type == Console::Warning) return {0.8358191f, 0.88235289f, 0.03892732f, 1};
  return {1, 1, 1, 1};
}

void LogManager::CreateEntry(LogEntry entry) {
  entry.postTime = base::Clock::Now();
  // Dropping the oldest before adding keeps the list from passing 1000 entries.
  if (entries.size() == capacity) entries.pop_front();
  entries.push_back(std::move(entry));
  LogEntryCreatedEvent.Emit();
}

void LogManager::ClearEntries() {
  entries.clear();
  LogClearedEvent.Emit();
}

LogCapture::LogCapture(LogManager& log) : log(log) {
  listening = Console::OnEveryLine([this](const engine::LogLine& line) {
    const std::lock_guard lock(mutex);
    queued.push_back({.type = line.kind, .message = line.text, .stackTrace = line.stack});
  });
}

void LogCapture::ProcessQueuedLogs() {
  std::vector<LogEntry> taken;
  {
    const std::lock_guard lock(mutex);
    // Swapping frees the lock before CreateEntry emits, so a subscriber that logs can't deadlock
    // on it.
    taken.swap(queued);
  }
  for (LogEntry& entry : taken) log.CreateEntry(std::move(entry));
}

}  // namespace devtools
