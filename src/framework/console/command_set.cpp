/*
 * Builds the lists of commands and widgets that a set declares. Each declaring method appends one
 * entry and returns a reference to it, and the chained setters then change that stored entry in
 * place. Plain commands and aliases go through the fullest form of Command, and every kind of
 * widget goes through Add, which gives it the current group and an order.
 */
#include "framework/console/command_set.h"

namespace framework {

CMDCommand& CMDCommand::Hidden() {
  isHiddenInList = true;
  return *this;
}

CMDCommand& CMDCommand::Shortcut(std::string key) {
  shortcut = std::move(key);
  return *this;
}

CMDCommand& CMDCommand::Guarded(std::string callerName) {
  guardedAs = std::move(callerName);
  return *this;
}

CMDWidget& CMDWidget::Order(int order) {
  showOrder = order;
  return *this;
}

CMDWidget& CMDWidget::VisibleIf(std::function<bool()> condition) {
  isVisible = std::move(condition);
  return *this;
}

CMDWidget& CMDWidget::Tint(std::string color) {
  tint = std::move(color);
  return *this;
}

CMDWidget& CMDWidget::ClosesConsole() {
  closeConsoleAfterClick = true;
  return *this;
}

CMDWidget& CMDWidget::Guarded(std::string callerName) {
  guardedAs = std::move(callerName);
  return *this;
}

CMDWidget& CMDWidget::EndsTheProcess() {
  endsTheProcess = true;
  return *this;
}

std::vector<std::string> CMDWidget::ParentGroups() const {
  // Without a path the widget is in no group, rather than in one with an empty name.
  if (groupPath.empty()) return {};
  std::vector<std::string> groups;
  // The search starts at the second character, so "/A/B" gives "/A" and "/A/B", with no empty
  // group in front.
  for (size_t slash = groupPath.find('/', 1); slash != std::string::npos; slash = groupPath.find('/', slash + 1)) {
    groups.push_back(groupPath.substr(0, slash));
  }
  groups.push_back(groupPath);
  return groups;
}

CMDCommand& Declarations::Command(std::string name, std::string description, std::function<void()> run) {
  // Adapts a function without arguments or answer to the common signature: the arguments are
  // ignored and the answer is empty.
  const auto runSilently = [run = std::move(run)](const CMDCommand::Arguments&) {
    run();
    return std::string();
  };
  return Command(std::move(name), std::move(description), {}, runSilently);
}

CMDCommand& Declarations::Command(std::string name, std::string description, std::vector<CMDParameter> parameters,
                                  std::function<std::string(const CMDCommand::Arguments&)> run) {
  commands.push_back({std::move(name), std::move(description), std::move(parameters), std::move(run)});
  // Adding to the end of a deque leaves references to its elements valid, so this one still holds
  // after later declarations. A vector could move them.
  return commands.back();
}

CMDCommand& Declarations::CommandAlias(std::string name, std::string description, std::string commandLine) {
  // The function is left empty, and calling an empty std::function throws, so whoever runs a
  // command must look at aliasOf first.
  CMDCommand& alias = Command(std::move(name), std::move(description), {}, nullptr);
  alias.aliasOf = std::move(commandLine);
  return alias;
}

CMDWidget& Declarations::Button(std::string text, std::function<void()> press) {
  return Add(std::move(text), CMDButton{std::move(press)});
}

CMDWidget& Declarations::ButtonAlias(std::string text, std::string commandLine) {
  return Add(std::move(text), CMDButtonAlias{std::move(commandLine)});
}

CMDWidget& Declarations::Label(std::string label, std::function<std::string()> text) {
  return Add(std::move(label), CMDLabel{std::move(text)});
}

CMDWidget& Declarations::Toggle(std::string label, CMDValue<bool> value) {
  return Add(std::move(label), CMDToggle{std::move(value)});
}

CMDWidget& Declarations::Slider(std::string label, CMDSlider slider) {
  return Add(std::move(label), std::move(slider));
}

CMDWidget& Declarations::Dropdown(std::string label, CMDDropdown dropdown) {
  return Add(std::move(label), std::move(dropdown));
}

CMDWidget& Declarations::Add(std::string text, CMDWidget::Kind kind) {
  // Counts on from the last widget, whatever its group, and from its order as it is now. After a
  // widget given Order(10), the next one gets 11, and those after it follow from there.
  const int order = widgets.empty() ? 0 : widgets.back().showOrder + 1;
  widgets.push_back({std::move(text), group, std::move(kind), order});
  return widgets.back();
}

}  // namespace framework
