#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "base/signal.h"
#include "devtools/console/console_log.h"
#include "framework/console/command_set.h"

namespace devtools {

ENUM(AutoCompleteMethod, Contains = 0, FuzzyMatching = 1)

struct AutoCompleteResult {
  // The command, with each matched stretch underlined.
  std::string Underlined() const;

  // From the first character of a stretch to the one after its last.
  std::vector<std::pair<size_t, size_t>> matchPositions;
  std::string command;
  int score = 0;
};

// The commands and widgets of the sets that are in scope, and the one way to run them.
class CommandsManager {
 public:
  struct Set {
    const framework::CommandSet& origin;
    framework::Declarations declared = {};
  };

  explicit CommandsManager(LogManager& log) : log(log) {}

  // Sets have come or gone, or the choices of a dropdown may have changed.
  base::Signal<> WidgetUpdatedEvent;

  // Lets every registered set of that scope declare itself anew.
  void Enter(framework::CommandScope scope);
  void Enter(const framework::CommandSet& origin);
  void Leave(framework::CommandScope scope);
  void LeaveAll();
  // A set outlives its scope for as long as somebody holds it.
  const std::vector<std::shared_ptr<const Set>>& Sets() const { return sets; }

  // Echoes the line, and writes the answer or what is wrong into the log. Double quotes keep an argument together, and
  // a last parameter that is a text takes the rest of the line.
  void Run(std::string_view line);
  void RunShortcut(std::string_view key);
  // Both refuse a cheat while cheats are off. The first logs what the action throws.
  void Use(const Set& set, const framework::CMDWidget& widget, const std::function<void()>& action);
  void Press(const Set& set, const framework::CMDWidget& button);

  // Best first. After a command's name come the values that its parameter offers.
  std::vector<AutoCompleteResult> Suggest(std::string_view typed, AutoCompleteMethod method) const;
  // A line for each command that isn't hidden.
  std::vector<std::string> Listing() const;

 private:
  std::string Execute(std::string_view line, int aliasesFollowed);
  std::vector<std::string> Candidates(std::string_view typed) const;

  LogManager& log;
  std::vector<std::shared_ptr<const Set>> sets;
};

}  // namespace devtools
