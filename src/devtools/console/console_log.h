#pragma once

#include <deque>
#include <mutex>
#include <optional>
#include <string>
#include <vector>

#include "base/signal.h"
#include "base/time.h"
#include "engine/math/color.h"
#include "engine/platform/console.h"

namespace devtools {

struct LogEntry {
  // Unless the entry has a colour of its own: green for a command, and otherwise by its type.
  engine::Color ShownColor() const;

  engine::Console::Kind type = engine::Console::Plain;
  std::string message;
  std::string stackTrace = {};
  // It echoes a typed line.
  bool isCommand = false;
  std::optional<engine::Color> color = {};
  base::DateTime postTime = {};
};

// The lines of the console. Only the main thread may touch it.
class LogManager {
 public:
  // The game logs without end, so the oldest make way.
  static constexpr size_t capacity = 1000;

  base::Signal<> LogEntryCreatedEvent;
  base::Signal<> LogClearedEvent;

  const std::deque<LogEntry>& Entries() const { return entries; }
  void CreateEntry(LogEntry entry);
  void ClearEntries();

 private:
  std::deque<LogEntry> entries;
};

// Brings what the game logs, on any thread, into the console's log.
class LogCapture {
 public:
  explicit LogCapture(LogManager& log);

  // On the main thread. Oldest first.
  void ProcessQueuedLogs();

 private:
  LogManager& log;
  std::mutex mutex;
  std::vector<LogEntry> queued;
  base::Subscription listening;
};

}  // namespace devtools
