#include "ui/controls/state_root.h"

#include <algorithm>

#include "base/errors.h"
#include "engine/core/registry.h"
#include "engine/templates/blocks.h"
#include "engine/templates/property.h"
#include "engine/text/text_style.h"
#include "engine/widgets/button.h"
#include "framework/logging.h"

namespace ui {
namespace {

bool Contains(const std::vector<std::string>& names, std::string_view name) {
  return std::ranges::find(names, name) != names.end();
}

// A look of words that nobody has defined becomes the plain one.
engine::Item WithKnownLook(engine::Item value) {
  if (!value.name.ends_with("Label.look")) return value;
  try {
    engine::TextStyle::Named(value.AsText());
  } catch (const base::KeyNotFoundError& error) {
    framework::ConsoleLog::Warning(error.what());
    value.text = "Text";
  }
  return value;
}

engine::BlockAction ReadState(const engine::Line& block) {
  if (!block.At(1, "the name of a state").name.empty()) block.items[1].FailExpecting("the name of a state");
  return [block](engine::SceneObject& node) { node.GetOrAdd<StateRoot>()->AddState(block); };
}

const engine::BlockKind stateBlocks("state", &ReadState);

}  // namespace

DESCRIBE(StateRoot) {
  type.FIELD(state);
}
COMPONENT(StateRoot).Method<&StateRoot::SetState>("SetState");

void StateRoot::OnCreated() {
  SetState(state);
}

void StateRoot::OnDestroyed() {
  views.clear();
}

void StateRoot::SetState(std::string_view name) {
  state = std::string(name);
  for (size_t i = 0; i < views.size(); ++i) {
    const StateView& view = views[i];
    const auto entry =
        std::ranges::find_if(view.entries, [&](const Entry& each) { return Contains(each.states, state); });
    const std::function<void()> apply = entry != view.entries.end() ? entry->apply : view.fallback;
    if (apply) apply();
  }
}

void StateRoot::AddState(const engine::Line& block) {
  std::vector<std::string> names;
  for (size_t i = 1; i < block.items.size(); ++i) {
    const engine::Item& item = block.items[i];
    if (!item.name.empty()) {
      AddValue(names, item);
    } else if (names.push_back(item.AsText()); item.text != "default" && !Contains(states, item.text)) {
      states.push_back(item.text);
    }
  }
  for (const engine::Line& line : block.children) AddLine(names, line);
}

void StateRoot::AddLine(const std::vector<std::string>& names, const engine::Line& line) {
  if (line.items[0].IsWord("click")) return AddClick(names, line);
  for (const engine::Item& item : line.items) AddValue(names, item);
}

void StateRoot::AddValue(const std::vector<std::string>& names, const engine::Item& value) {
  if (value.name.empty()) value.FailExpecting("Node:Component.field=value");
  const engine::Property property = engine::Property::Find(Owner(), value.name);
  // Reading it now shows a wrong value to the checker.
  property.Read(value);
  StateView& view = ViewOf(value.name);
  if (!view.fallback && property.CanBeRead()) view.fallback = property.Remember();
  AddEntry(view, {names, [property, value = WithKnownLook(value)] { property.Set(value); }});
}

void StateRoot::AddClick(const std::vector<std::string>& names, const engine::Line& line) {
  const engine::Item& path = line.At(1, "click, a button and a method");
  const std::string method = line.At(2, "click, a button and a method").AsText();
  const engine::Ref<engine::SceneObject> node = Owner().Find(path.AsText());
  const engine::Ref<engine::Button> button = node ? node->Get<engine::Button>() : nullptr;
  if (!button) path.FailExpecting("a node with a Button");
  engine::Ref<engine::SceneObject> receiver = node;
  while (receiver && !engine::HasMethod(*receiver, method)) receiver = receiver->Parent();
  if (!receiver) line.items[2].FailExpecting("a method of the button or of a node above it");

  StateView& view = ViewOf("click " + path.text);
  if (!view.fallback) view.fallback = [button] { button->Clicked.Reset(); };
  AddEntry(view, {names, [button, receiver, method] {
                    button->Clicked.Reset();
                    button->Clicked.AddListener([receiver, method] { engine::CallMethod(*receiver, method); });
                  }});
}

void StateRoot::AddEntry(StateView& view, Entry entry) {
  if (Contains(entry.states, "default")) view.fallback = entry.apply;
  view.entries.push_back(std::move(entry));
}

StateRoot::StateView& StateRoot::ViewOf(const std::string& address) {
  const auto found = std::ranges::find(views, address, &StateView::address);
  return found != views.end() ? *found : views.emplace_back(StateView{address});
}

void StateRoot::OnCheck(engine::Problems& problems) const {
  for (const StateView& view : views) {
    if (!view.fallback) problems.push_back(view.address + " can't be read, so it needs a value in `state default`");
  }
}

}  // namespace ui
