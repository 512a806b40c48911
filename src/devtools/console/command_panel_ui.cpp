/*
 * Turns the widgets of the current command sets into a tree of folding groups and keeps them in
 * step with the values they show. A change of the sets or a new showing only marks the panel
 * stale; the next update rebuilds it whole. Building also fills a list of followers, small
 * functions that copy values and visibility from the widgets to their views at each update. The
 * other way, a click or a change in a control goes through the command manager, which checks the
 * guard and catches errors.
 */
#include "base/type.h"
#include "devtools/console/cmd.h"
#include "devtools/console/device_console_ui.h"
#include "devtools/console/widget_values.h"
#include "engine/core/registry.h"
#include "engine/templates/template.h"
#include "engine/widgets/dropdown.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "engine/widgets/slider.h"

namespace devtools {

using namespace framework;
using engine::Label;
using engine::Ref;
using engine::SceneObject;

// The widgets of the sets that are in scope, in groups that fold. A view's node is named after its widget.
class CommandPanelUI final : public engine::Component {
 public:
  static void Describe(base::Describing<CommandPanelUI>& type);

 protected:
  void OnCreated() override;
  void OnEnabled() override { isStale = true; }
  void OnUpdate(float seconds) override;

 private:
  struct Bound {
    // Keeps the set alive, since the widget pointer points into it. Listeners hold a copy of the
    // pair, so a press that makes its own set leave still has a valid widget to finish with.
    std::shared_ptr<const CommandsManager::Set> set;
    const CMDWidget* widget;
  };

  void Build();
  SceneObject& GroupOf(const CMDWidget& widget);
  Ref<SceneObject> AddGroup(const std::string& path, SceneObject& parent);
  Ref<SceneObject> AddView(const Bound& bound);
  Ref<SceneObject> AddButton(const Bound& bound, SceneObject& group);
  Ref<SceneObject> AddLabel(const CMDWidget& widget, const CMDLabel& label, SceneObject& group);
  Ref<SceneObject> AddToggle(const Bound& bound, const CMDToggle& toggle, SceneObject& group);
  Ref<SceneObject> AddSlider(const Bound& bound, const CMDSlider& slider, SceneObject& group);
  Ref<SceneObject> AddDropdown(const Bound& bound, const CMDDropdown& dropdown, SceneObject& group);

  Ref<SceneObject> widgetsContainer;
  Ref<SceneObject> bodyTemplet;
  Ref<SceneObject> groupTemplet;
  Ref<SceneObject> buttonTemplet;
  Ref<SceneObject> labelTemplet;
  Ref<SceneObject> toggleTemplet;
  Ref<SceneObject> sliderTemplet;
  Ref<SceneObject> dropdownTemplet;

  // By path; the empty one is the top.
  std::map<std::string, Ref<SceneObject>> bodies;
  // Kept across builds, so open groups stay open when the views are made anew.
  std::set<std::string> expandedPaths;
  std::vector<std::function<void()>> followers;
  bool isStale = true;
};

DESCRIBE(CommandPanelUI) {
  type.FIELD(widgetsContainer).FIELD(bodyTemplet).FIELD(groupTemplet).FIELD(buttonTemplet).FIELD(labelTemplet);
  type.FIELD(toggleTemplet).FIELD(sliderTemplet).FIELD(dropdownTemplet);
}
COMPONENT(CommandPanelUI);

namespace {

Ref<Label> LabelIn(const SceneObject& view, std::string_view name) {
  return view.Find(name)->Get<Label>();
}

Ref<SceneObject> Copy(const SceneObject& templet, SceneObject& parent, const std::string& caption) {
  const auto view = templet.Clone(&parent);
  view->SetName(caption);
  view->SetActive(true);
  LabelIn(*view, "Caption")->SetText(caption);
  return view;
}

}  // namespace

void CommandPanelUI::OnCreated() {
  Own(Commands().WidgetUpdatedEvent.Subscribe([this] {
    isStale = true;
    // These hold references into sets that may now be gone, so they are dropped at once rather
    // than at the next build.
    followers.clear();
  }));
}

void CommandPanelUI::OnUpdate(float) {
  // The mark is cleared before building, so a change of the sets during Build leads to another
  // build instead of being lost.
  if (std::exchange(isStale, false)) Build();
  for (const auto& follow : std::vector(followers)) follow();
}

void CommandPanelUI::Build() {
  followers.clear();
  widgetsContainer->DestroyAllChildren();
  bodies = {{"", bodyTemplet->Clone(widgetsContainer)}};
  bodies[""]->SetActive(true);

  std::vector<Bound> all;
  for (const auto& set : Commands().Sets()) {
    for (const CMDWidget& widget : set->declared.widgets) all.push_back({set, &widget});
  }
  // The group comes first, then the set's name, then the order: in one group, a widget of set A
  // with order 9 stands before one of set B with order 1. Equal ones of a set keep the order they
  // were declared in.
  std::ranges::stable_sort(all, {}, [](const Bound& bound) {
    return std::tie(bound.widget->groupPath, bound.set->origin.name, bound.widget->showOrder);
  });
  for (const Bound& bound : all) {
    const auto view = AddView(bound);
    if (bound.widget->isVisible) followers.push_back([bound, view] { view->SetActive(bound.widget->isVisible()); });
  }
}

// Goes down the widget's parent groups and makes those that don't exist yet, each inside the body
// before it. This needs ParentGroups to name the outer groups first.
SceneObject& CommandPanelUI::GroupOf(const CMDWidget& widget) {
  Ref<SceneObject> body = bodies[""];
  for (const std::string& path : widget.ParentGroups()) {
    if (!bodies.contains(path)) bodies[path] = AddGroup(path, *body);
    body = bodies[path];
  }
  return *body;
}

Ref<SceneObject> CommandPanelUI::AddGroup(const std::string& path, SceneObject& parent) {
  // The caption is the part after the last slash: "Game/Time" becomes "Time". Without a slash,
  // rfind gives npos, and adding 1 wraps to 0, so the whole path is taken.
  const auto head = Copy(*groupTemplet, parent, path.substr(path.rfind('/') + 1));
  // Head and body are siblings, so folding hides the body and leaves the head to be clicked.
  const auto body = bodyTemplet->Clone(&parent);
  const auto showFolding = [this, path, head, body] {
    body->SetActive(expandedPaths.contains(path));
    LabelIn(*head, "Caret")->SetText(body->IsActive() ? "-" : "+");
  };
  showFolding();
  head->Get<engine::Button>()->Clicked.AddListener([this, path, showFolding] {
    if (!expandedPaths.erase(path)) expandedPaths.insert(path);
    showFolding();
  });
  return body;
}

Ref<SceneObject> CommandPanelUI::AddView(const Bound& bound) {
  const CMDWidget& widget = *bound.widget;
  SceneObject& group = GroupOf(widget);
  if (const auto* label = std::get_if<CMDLabel>(&widget.kind)) return AddLabel(widget, *label, group);
  if (const auto* toggle = std::get_if<CMDToggle>(&widget.kind)) return AddToggle(bound, *toggle, group);
  if (const auto* slider = std::get_if<CMDSlider>(&widget.kind)) return AddSlider(bound, *slider, group);
  if (const auto* dropdown = std::get_if<CMDDropdown>(&widget.kind)) return AddDropdown(bound, *dropdown, group);
  // What is left should be one of the two button kinds, which Press tells apart. A new kind needs
  // its own branch above, or Press throws on it.
  return AddButton(bound, group);
}

Ref<SceneObject> CommandPanelUI::AddButton(const Bound& bound, SceneObject& group) {
  const auto buttons = group.Child("Buttons");
  buttons->SetActive(true);
  const auto view = Copy(*buttonTemplet, *buttons, bound.widget->text);
  if (const auto tint = TryParseColor(bound.widget->tint.value_or(""))) view->Get<engine::Image>()->SetTint(*tint);
  view->Get<engine::Button>()->Clicked.AddListener([bound] {
    if (bound.widget->closeConsoleAfterClick) DeviceConsoleUI::Find()->Hide();
    Commands().Press(*bound.set, *bound.widget);
  });
  return view;
}

Ref<SceneObject> CommandPanelUI::AddLabel(const CMDWidget& widget, const CMDLabel& label, SceneObject& group) {
  const auto view = Copy(*labelTemplet, group, widget.text);
  followers.push_back(
      [&widget, &label, caption = LabelIn(*view, "Caption")] { caption->SetText(widget.text + ": " + label.text()); });
  return view;
}

Ref<SceneObject> CommandPanelUI::AddToggle(const Bound& bound, const CMDToggle& toggle, SceneObject& group) {
  const auto view = Copy(*toggleTemplet, group, bound.widget->text);
  const auto control = view->Get<engine::Toggle>();
  control->Changed.AddListener(
      [bound, &toggle](bool isOn) { Commands().Use(*bound.set, *bound.widget, [&] { toggle.value.set(isOn); }); });
  // The real value comes back at each update, so a change that was refused or failed shows only
  // until then.
  followers.push_back([control, &toggle] { control->Set(toggle.value.get(), false); });
  return view;
}

Ref<SceneObject> CommandPanelUI::AddSlider(const Bound& bound, const CMDSlider& slider, SceneObject& group) {
  const auto view = Copy(*sliderTemplet, group, bound.widget->text);
  const auto control = view->FirstBelow<engine::Slider>(engine::Which::All);
  control->SetRange(static_cast<float>(slider.minValue), static_cast<float>(slider.maxValue));
  control->Changed.AddListener([bound, &slider](float value) {
    Commands().Use(*bound.set, *bound.widget,
                   [&] { slider.value.set(slider.wholeNumbers ? std::round(value) : value); });
  });
  followers.push_back([control, &slider, number = LabelIn(*view, "Value")] {
    const double value = slider.value.get();
    control->SetValue(static_cast<float>(value), false);
    // Rounded to hundredths for reading only: 0.126 shows as 0.13, while the control gets the
    // unrounded value.
    number->SetText(StringOptions::Convert(std::round(value * 100) / 100));
  });
  return view;
}

Ref<SceneObject> CommandPanelUI::AddDropdown(const Bound& bound, const CMDDropdown& dropdown, SceneObject& group) {
  const auto view = Copy(*dropdownTemplet, group, bound.widget->text);
  const auto control = view->FirstBelow<engine::Dropdown>(engine::Which::All);
  control->SetOptions(dropdown.options());
  // Keeps the options as they were at building, so that an index means the same text even if
  // dropdown.options() would now answer differently.
  control->Changed.AddListener([bound, &dropdown, options = control->Options()](int index) {
    Commands().Use(*bound.set, *bound.widget, [&] { dropdown.value.set(options[index]); });
  });
  followers.push_back([control, &dropdown] {
    const auto& options = control->Options();
    const auto current = std::ranges::find(options, dropdown.value.get());
    // A value that isn't among the options leaves the control as it was.
    if (current != options.end()) control->SetValue(static_cast<int>(current - options.begin()), false);
  });
  return view;
}

}  // namespace devtools
