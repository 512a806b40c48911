#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace devtools {

// The lines that were typed, in this run and in earlier ones.
class CommandHistory {
 public:
  CommandHistory();

  // Oldest first.
  const std::vector<std::string>& GetHistory() const { return history; }
  // A line that is there already moves to the end.
  void Add(const std::string& line);

 private:
  std::vector<std::string> history;
};

// Completes what is being typed from the history. Case doesn't count.
class HistoryCompletion {
 public:
  explicit HistoryCompletion(const CommandHistory& history) : history(history) {}

  // The rest of the first line that goes on from this text, if any.
  std::string GhostOf(std::string_view text) const;
  // Begins a new walk.
  void SetText(std::string text);
  // Walks round the typed text and the lines that begin with it. A step back from the typed text gives the newest.
  std::string SelectNext(int increment);

 private:
  const CommandHistory& history;
  std::string currentHistoryText;
  int historyIndex = 0;
};

// A step in a ring of so many places.
int StepRound(int index, int increment, size_t count);

}  // namespace devtools
