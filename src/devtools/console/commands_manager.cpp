/*
 * Holds the command sets in scope and runs what is typed, pressed or chosen from them. Entering a
 * scope lets each of its sets declare its commands and widgets, and a change of the sets is
 * announced by an event. A typed line goes from Run to Execute, which finds the command, checks
 * its guard, reads the arguments and calls it; the answer or the error ends in the log. Widgets go
 * through Use, with the same guard. Suggestions come from the same sets, first gathered as
 * candidates and then matched.
 */
#include "devtools/console/commands_manager.h"

#include <fmt/core.h>

#include "base/errors.h"
#include "base/text.h"
#include "contracts/services.h"
#include "device/app_diagnostics_service.h"
#include "framework/context/build_flags.h"
#include "framework/utilities/camel_humps_fuzzy.h"

namespace devtools {
namespace {

using namespace framework;

constexpr int mostAliasesInARow = 8;

bool ValidateContext(const CommandsManager::Set& set, const std::string& callerName) {
  // An empty name means unguarded. Anything else passes only where cheats are on; a refusal is
  // logged, and tracked too if the set asks for it and the diagnostics service exists.
  if (callerName.empty() || BuildFlags::ShouldUseCheats) return true;
  Log::Error("We are not in cheat mode, but someone tried to use cheat " + callerName + set.declared.refusalSuffix);
  const auto* diagnostics = Services::TryGetService<device::AppDiagnosticsService>();
  if (diagnostics && set.declared.areRefusalsTracked) diagnostics->LogInteraction(set.origin.name, callerName);
  return false;
}

// Takes the first word, or what stands between double quotes, off the line.
std::string TakeWord(std::string_view& line) {
  const bool isQuoted = line.starts_with('"');
  if (isQuoted) line.remove_prefix(1);
  // For "a b" c with the opening quote gone, the end is 3, the word is a b, and c remains. A
  // missing closing quote or space gives npos, which min turns into the rest of the line.
  const size_t end = std::min(line.find(isQuoted ? '"' : ' '), line.size());
  std::string word(line.substr(0, end));
  line = base::Trim(line.substr(std::min(end + 1, line.size())));
  return word;
}

CMDCommand::Argument Convert(const std::string& word, const CMDParameter& parameter) {
  const auto checked = [&](const auto& value) -> CMDCommand::Argument {
    if (value) return *value;
    throw base::FormatError(fmt::format("\"{}\" is no {} for {}.", word, base::TextOf(parameter.type), parameter.name));
  };
  switch (parameter.type) {
    case CMDParameterType::Integer:
      return checked(base::ParseInt64(word));
    case CMDParameterType::Number:
      return checked(base::ParseDouble(word));
    case CMDParameterType::Flag:
      return checked(base::ParseBool(word));
    case CMDParameterType::Text:
      break;
  }
  return word;
}

CMDCommand::Arguments ReadArguments(const CMDCommand& command, std::string_view rest) {
  CMDCommand::Arguments arguments;
  for (const CMDParameter& parameter : command.parameters) {
    // A last text parameter takes the line's remainder with its blanks: for a number and a text, 2
    // hello big world gives 2 and hello big world. An opening quote turns this off, and what
    // follows the closing quote then counts as too many arguments.
    const bool takesTheRest =
        &parameter == &command.parameters.back() && parameter.type == CMDParameterType::Text && !rest.starts_with('"');
    if (rest.empty() && !parameter.defaultValue)
      throw base::FormatError(command.name + " needs " + parameter.name + ".");
    if (rest.empty()) {
      arguments.push_back(Convert(*parameter.defaultValue, parameter));
    } else if (takesTheRest) {
      arguments.emplace_back(std::string(std::exchange(rest, {})));
    } else {
      arguments.push_back(Convert(TakeWord(rest), parameter));
    }
  }
  if (!rest.empty()) throw base::FormatError("Too many arguments for " + command.name + ".");
  return arguments;
}

std::string ParameterText(const CMDParameter& parameter) {
  std::string text =
      fmt::format("<color=#9ddba5>{}</color> <color=#859386>{}</color>", base::TextOf(parameter.type), parameter.name);
  if (parameter.defaultValue) text += " =  <color=#c7d1e0>" + *parameter.defaultValue + "</color>";
  return text;
}

std::vector<AutoCompleteResult> MatchFuzzily(const std::vector<std::string>& candidates, std::string_view typed) {
  std::vector<AutoCompleteResult> results;
  for (const auto& [command, match] : CamelHumpsFuzzy::Search(candidates, typed)) {
    AutoCompleteResult result{.command = command, .score = static_cast<int>(match.Score)};
    for (const size_t position : match.Positions) {
      auto& stretches = result.matchPositions;
      // Joins neighbouring positions into stretches whose end is excluded: 0, 1, 4 become 0 to 2
      // and 4 to 5. It relies on ascending positions.
      if (stretches.empty() || stretches.back().second != position) stretches.emplace_back(position, position);
      ++stretches.back().second;
    }
    results.push_back(std::move(result));
  }
  return results;
}

std::vector<AutoCompleteResult> MatchWhole(const std::vector<std::string>& candidates, std::string_view typed) {
  std::vector<AutoCompleteResult> results;
  for (const std::string& command : candidates) {
    const size_t start = base::ToLower(command).find(base::ToLower(typed));
    if (start == std::string::npos) continue;
    // An earlier match scores higher: "time" scores 0 in "Timer" and -3 in "SetTime", so "Timer"
    // comes first.
    results.push_back({{{start, start + typed.size()}}, command, -static_cast<int>(start)});
  }
  std::ranges::stable_sort(results, std::greater(), &AutoCompleteResult::score);
  return results;
}

}  // namespace

std::string AutoCompleteResult::Underlined() const {
  std::string text = command;
  // Goes from the last stretch to the first, and from end to start, so that an insertion doesn't
  // shift a position still to be used.
  for (const auto& [start, end] : matchPositions | std::views::reverse) {
    text.insert(end, "</u>");
    text.insert(start, "<u>");
  }
  return text;
}

void CommandsManager::Enter(CommandScope scope) {
  // Leaving first keeps the sets from being there twice when a scope is entered again.
  Leave(scope);
  for (const CommandSet* origin : CommandSet::All()) {
    if (origin->scope == scope) Enter(*origin);
  }
}

void CommandsManager::Enter(const CommandSet& origin) {
  const auto entered = std::make_shared<Set>(Set{origin});
  try {
    origin.declare(entered->declared);
  } catch (...) {
    // A set that fails to declare is left out whole, and the scope goes on with its next one.
    return Log::Error(std::current_exception());
  }
  sets.push_back(entered);
  std::ranges::stable_sort(sets, {}, [](const auto& set) { return set->origin.name; });
  WidgetUpdatedEvent.Emit();
}

void CommandsManager::Leave(CommandScope scope) {
  if (std::erase_if(sets, [scope](const auto& set) { return set->origin.scope == scope; })) WidgetUpdatedEvent.Emit();
}

void CommandsManager::LeaveAll() {
  sets.clear();
  WidgetUpdatedEvent.Emit();
}

void CommandsManager::Run(std::string_view line) {
  log.CreateEntry({.message = std::string(line), .isCommand = true});
  try {
    std::string answer = Execute(base::Trim(line), 0);
    if (!answer.empty()) log.CreateEntry({.message = std::move(answer)});
  } catch (...) {
    log.CreateEntry({.type = engine::Console::Error, .message = base::MessageOf(std::current_exception())});
  }
}

// The first command whose name fits wins, in the order of the set names. aliasOf is run as a line
// of its own, so it may carry arguments, and the command it leads to is checked by its own guard
// as well. A refusal gives an empty answer, which Run doesn't log.
std::string CommandsManager::Execute(std::string_view line, int aliasesFollowed) {
  const std::string name = TakeWord(line);
  // A command may change the scene, and with it the sets.
  for (const auto& set : std::vector(sets)) {
    for (const CMDCommand& command : set->declared.commands) {
      if (!base::EqualsAnyCase(command.name, name)) continue;
      if (!ValidateContext(*set, command.guardedAs)) return {};
      if (command.aliasOf.empty()) return command.run(ReadArguments(command, line));
      // Stops aliases that lead round in a ring: eight are followed, and a ninth throws. A longer
      // chain without a ring is refused in the same way.
      if (aliasesFollowed == mostAliasesInARow) throw base::InvalidOperationError(name + " is an alias of itself.");
      return Execute(command.aliasOf, aliasesFollowed + 1);
    }
  }
  throw base::KeyNotFoundError("There is no command \"" + name + "\". Type List to see them all.");
}

void CommandsManager::RunShortcut(std::string_view key) {
  for (const auto& set : std::vector(sets)) {
    for (const CMDCommand& command : set->declared.commands) {
      // Run by name alone, so a command that needs an argument without a default ends as an error
      // in the log.
      if (command.shortcut == key) Run(command.name);
    }
  }
}

void CommandsManager::Use(const Set& set, const CMDWidget& widget, const std::function<void()>& action) {
  if (!ValidateContext(set, widget.guardedAs)) return;
  try {
    action();
  } catch (...) {
    engine::Console::WriteException(std::current_exception());
  }
}

void CommandsManager::Press(const Set& set, const CMDWidget& button) {
  if (const auto* alias = std::get_if<CMDButtonAlias>(&button.kind)) {
    Use(set, button, [&] { Run(alias->commandToRun); });
  } else {
    // Only button kinds may be passed: std::get throws on any other.
    Use(set, button, std::get<CMDButton>(button.kind).press);
  }
}

std::vector<AutoCompleteResult> CommandsManager::Suggest(std::string_view typed, AutoCompleteMethod method) const {
  if (base::Trim(typed).empty()) return {};
  const std::vector<std::string> candidates = Candidates(typed);
  return method == AutoCompleteMethod::Contains ? MatchWhole(candidates, typed) : MatchFuzzily(candidates, typed);
}

// Until a blank is typed, the candidates are command names. After it they are whole lines for the
// command named before it: with completions 1 and 20, "speed 2" gives "speed 1" and "speed 20", of
// which MatchWhole keeps the second. Only the first parameter is completed, and here hidden
// commands count too.
std::vector<std::string> CommandsManager::Candidates(std::string_view typed) const {
  const size_t blank = typed.find(' ');
  std::vector<std::string> candidates;
  for (const auto& set : sets) {
    for (const CMDCommand& command : set->declared.commands) {
      if (blank == std::string_view::npos) {
        if (!command.isHiddenInList) candidates.push_back(command.name);
      } else if (!command.parameters.empty() && base::EqualsAnyCase(command.name, typed.substr(0, blank))) {
        for (const std::string& value : command.parameters[0].completions) {
          candidates.push_back(command.name + " " + value);
        }
      }
    }
  }
  return candidates;
}

std::vector<std::string> CommandsManager::Listing() const {
  std::vector<std::string> lines;
  for (const auto& set : sets) {
    for (const CMDCommand& command : set->declared.commands) {
      if (command.isHiddenInList) continue;
      std::vector<std::string> parameters;
      std::ranges::transform(command.parameters, std::back_inserter(parameters), ParameterText);
      lines.push_back(fmt::format("{}({})  {}", command.name, base::Join(parameters, ", "), command.description));
    }
  }
  return lines;
}

}  // namespace devtools
