#pragma once
// What a folder offers in the developer's console. At namespace level, best in a file of its own, `*_cheats.cpp`:
//
//   const CommandSet cheats("QuestCheats", CommandScope::Home, [](Declarations& add) {
//     auto* quests = &Services::Quests();
//     add.Group("Quests");
//     add.Button("Skip A Day", [quests] { quests->FastForward(oneDay); }).ClosesConsole();
//     add.Button("Give 5 Energy", &GiveEnergy).Guarded("Give5EnergyButtonCallback");
//     add.Label("Quest", [quests] { return quests->Name(); });
//   });
//
// The function runs each time its scope begins, and what it declares goes when the scope or the context ends. A release
// build has no console, and never calls it.

#include <deque>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "base/enum.h"
#include "base/registry.h"

namespace framework {

ENUM(CommandScope, Everywhere, Home, Level)
ENUM(CMDParameterType, Text, Integer, Number, Flag)

struct CMDParameter {
  std::string name;
  CMDParameterType type = CMDParameterType::Text;
  // With one, the argument may be left out.
  std::optional<std::string> defaultValue = {};
  std::vector<std::string> completions = {};
};

// A line that can be typed.
struct CMDCommand {
  // One for each parameter, and of its type.
  using Argument = std::variant<std::string, int64_t, double, bool>;
  using Arguments = std::vector<Argument>;

  CMDCommand& Hidden();
  // The key's name, such as "F5".
  CMDCommand& Shortcut(std::string key);
  // While cheats are not allowed it is refused, and reported under this name.
  CMDCommand& Guarded(std::string callerName);

  std::string name;
  std::string description;
  std::vector<CMDParameter> parameters;
  // What it answers is shown in the log.
  std::function<std::string(const Arguments&)> run;
  // An alias has no function: it runs this line.
  std::string aliasOf = {};
  bool isHiddenInList = false;
  std::string shortcut = {};
  std::string guardedAs = {};
};

// A widget's way to its value. A number is always a double, and a choice always its text.
template <class Value>
struct CMDValue {
  std::function<Value()> get;
  std::function<void(Value)> set;
};

struct CMDButton {
  std::function<void()> press;
};
struct CMDButtonAlias {
  std::string commandToRun;
};
struct CMDLabel {
  std::function<std::string()> text;
};
struct CMDToggle {
  CMDValue<bool> value;
};
struct CMDSlider {
  CMDValue<double> value;
  double minValue = 0;
  double maxValue = 1;
  bool wholeNumbers = false;
};
struct CMDDropdown {
  CMDValue<std::string> value;
  // Asked again whenever the panel is refreshed.
  std::function<std::vector<std::string>()> options;
};

// A control of the console's panel.
struct CMDWidget {
  using Kind = std::variant<CMDButton, CMDButtonAlias, CMDLabel, CMDToggle, CMDSlider, CMDDropdown>;

  // Within its group, lower first. Without one, widgets follow the order of their declarations.
  CMDWidget& Order(int order);
  CMDWidget& VisibleIf(std::function<bool()> condition);
  // Red, green, blue and alpha: "1/0.65/0/1".
  CMDWidget& Tint(std::string color);
  CMDWidget& ClosesConsole();
  // While cheats are not allowed it is refused, and reported under this name.
  CMDWidget& Guarded(std::string callerName);
  // It crashes the game on purpose.
  CMDWidget& EndsTheProcess();

  // "A/B/C" stands in A, A/B and A/B/C. A leading slash doesn't split.
  std::vector<std::string> ParentGroups() const;

  std::string text;
  std::string groupPath;
  Kind kind;
  int showOrder = 0;
  std::function<bool()> isVisible = {};
  std::optional<std::string> tint = {};
  bool closeConsoleAfterClick = false;
  std::string guardedAs = {};
  bool endsTheProcess = false;
};

// Collects what one set declares.
class Declarations {
 public:
  // For the widgets that follow. Empty is the top of the panel.
  void Group(std::string path) { group = std::move(path); }

  CMDCommand& Command(std::string name, std::string description, std::function<void()> run);
  CMDCommand& Command(std::string name, std::string description, std::vector<CMDParameter> parameters,
                      std::function<std::string(const CMDCommand::Arguments&)> run);
  CMDCommand& CommandAlias(std::string name, std::string description, std::string commandLine);

  CMDWidget& Button(std::string text, std::function<void()> press);
  CMDWidget& ButtonAlias(std::string text, std::string commandLine);
  CMDWidget& Label(std::string label, std::function<std::string()> text);
  CMDWidget& Toggle(std::string label, CMDValue<bool> value);
  CMDWidget& Slider(std::string label, CMDSlider slider);
  CMDWidget& Dropdown(std::string label, CMDDropdown dropdown);

  // The error about a refused cheat ends with these words.
  std::string refusalSuffix;
  bool areRefusalsTracked = true;

  std::deque<CMDCommand> commands;
  std::deque<CMDWidget> widgets;

 private:
  CMDWidget& Add(std::string text, CMDWidget::Kind kind);

  std::string group;
};

// On the global bus: a cheat has something to show, and the console gets out of the way.
struct CloseCheatPanelEvent {};

struct CommandSet : base::Registry<CommandSet> {
  CommandSet(std::string_view name, CommandScope scope, void (*declare)(Declarations&),
             base::Origin origin = base::Origin::current())
      : Registry(origin), name(name), scope(scope), declare(declare) {}

  // A refused cheat is reported with it.
  std::string_view name;
  CommandScope scope;
  void (*declare)(Declarations&);
};

}  // namespace framework
