/*
 * Remembers typed console lines between runs and completes new text from them. The lines are
 * loaded from the preferences as one text split at line breaks, and each addition writes the whole
 * list back. Completion only reads that list: the ghost takes the oldest fitting line, while a
 * walk gathers its candidates afresh at each step.
 */
#include "devtools/console/command_history.h"

#include "base/text.h"
#include "engine/platform/preferences.h"

namespace devtools {
namespace {

constexpr std::string_view historyKey = "ConsoleCommandHistory";
constexpr size_t linesKept = 100;

bool BeginsWith(std::string_view line, std::string_view beginning) {
  return base::EqualsAnyCase(line.substr(0, beginning.size()), beginning);
}

}  // namespace

CommandHistory::CommandHistory() {
  const std::string stored = engine::Preferences::Text(historyKey);
  if (stored.empty()) return;
  for (const auto& line : base::Split(stored, '\n')) history.emplace_back(line);
}

void CommandHistory::Add(const std::string& line) {
  // Removing the repeat first means that a full list of 100 loses no other line: 99 remain, and
  // the line goes to the end.
  std::erase(history, line);
  if (history.size() >= linesKept) history.erase(history.begin());
  history.push_back(line);
  engine::Preferences::Set(historyKey, base::Join(history, "\n"));
}

std::string HistoryCompletion::GhostOf(std::string_view text) const {
  if (text.empty()) return {};
  for (const std::string& line : history.GetHistory()) {
    if (line.size() > text.size() && BeginsWith(line, text)) return line.substr(text.size());
  }
  return {};
}

void HistoryCompletion::SetText(std::string text) {
  currentHistoryText = std::move(text);
  historyIndex = 0;
}

std::string HistoryCompletion::SelectNext(int increment) {
  std::vector<std::string> candidates{currentHistoryText};
  for (const std::string& line : history.GetHistory()) {
    if (BeginsWith(line, currentHistoryText)) candidates.push_back(line);
  }
  historyIndex = StepRound(historyIndex, increment, candidates.size());
  return candidates[historyIndex];
}

int StepRound(int index, int increment, size_t count) {
  const int places = static_cast<int>(count);
  // The remainder keeps the sign in C++, so places are added: from 0 by -1 with 3 places gives -1,
  // then 2. The count must not be zero.
  return ((index + increment) % places + places) % places;
}

}  // namespace devtools
