/*
 * Builds a window of rows from the profile manager's state and writes edits straight into its
 * user-overrides profile. RefreshUI throws the old rows away and clones new ones from templates; a
 * parameter gets an override toggle and either a dropdown or a text field. An edit changes the
 * parameter and then calls Apply, whose OnChanged would rebuild the window, so a flag holds that
 * back while the edit is the window's own. Console commands show and hide the panel.
 */
#include "base/type.h"
#include "device/quality/profile_manager.h"
#include "engine/core/registry.h"
#include "engine/widgets/dropdown.h"
#include "engine/widgets/label.h"
#include "engine/widgets/text_field.h"
#include "framework/console/command_set.h"

namespace device {

using engine::Label;
using engine::Ref;
using engine::SceneObject;

// A developer's window that lists the active profiles, and overrides any parameter at once. The console opens it.
class IngameUIController final : public engine::Component {
 public:
  static void Describe(base::Describing<IngameUIController>& type);

  bool Visible() const { return mainUIPanel->IsActive(); }
  void Show();
  // The rows stay as they are; Show rebuilds them, which catches up on changes made meanwhile.
  void Hide() { mainUIPanel->SetActive(false); }

 protected:
  void OnCreated() override;

 private:
  void Minimize();
  void RefreshUI();
  Ref<SceneObject> AddLine(const SceneObject& templet, std::string_view caption);
  void AddControl(const ProfileComponent::Named& named);
  // Each answers what shows the value in its widget.
  std::function<void()> BindChoice(const SceneObject& row, ProfileParameter& parameter);
  std::function<void()> BindNumber(const SceneObject& row, ProfileParameter& parameter);
  void OnProfileParameterChanged();

  Ref<SceneObject> mainUIPanel;
  // RefreshUI destroys all children of this object, so the templates must not be among them.
  Ref<SceneObject> windowContent;
  Ref<engine::Button> minimizeButton;
  Ref<SceneObject> headingTemplet;
  Ref<SceneObject> profileTemplet;
  // This and floatTemplet need children named "Caption", "Override" and "Value"; the two templates
  // above need just "Caption".
  Ref<SceneObject> enumTemplet;
  Ref<SceneObject> floatTemplet;
  // Off during the window's own edits, so that the control in use survives them.
  bool refreshUIEnabled = true;
};

DESCRIBE(IngameUIController) {
  type.FIELD(mainUIPanel).FIELD(windowContent).FIELD(minimizeButton);
  type.FIELD(headingTemplet).FIELD(profileTemplet).FIELD(enumTemplet).FIELD(floatTemplet);
}
COMPONENT(IngameUIController);

void IngameUIController::OnCreated() {
  Own(minimizeButton->Clicked.Subscribe([this] { Minimize(); }));
  Own(ProfileManager::Instance().OnChanged.Subscribe([this] { RefreshUI(); }));
}

void IngameUIController::Show() {
  // The panel has to be active first, because RefreshUI returns at once while it isn't active in
  // the tree.
  mainUIPanel->SetActive(true);
  RefreshUI();
}

void IngameUIController::Minimize() {
  windowContent->SetActive(!windowContent->IsActive());
  minimizeButton->Owner().FirstBelow<Label>()->SetText(windowContent->IsActive() ? "_" : "□");
}

void IngameUIController::RefreshUI() {
  if (!refreshUIEnabled || !mainUIPanel || !mainUIPanel->IsActiveInTree()) return;
  ProfileManager& manager = ProfileManager::Instance();
  // The first call creates and registers the overrides profile, so opening the window is enough to
  // bring it into being.
  const Profile& overrides = manager.UserOverrides();
  windowContent->DestroyAllChildren();
  AddLine(*headingTemplet, "Active profiles");
  // ActiveProfiles rises in priority, so reversing it puts the strongest on top. The overrides
  // profile is left out, as its parameters follow below.
  for (const auto& profile : manager.ActiveProfiles() | std::views::reverse) {
    if (profile.Get() != &overrides) AddLine(*profileTemplet, profile->Name());
  }
  for (const auto& each : overrides.components) {
    ProfileComponent& component = *each;
    AddLine(*headingTemplet, base::NameOf(typeid(component)));
    for (const auto& named : component.Parameters()) AddControl(named);
  }
}

Ref<SceneObject> IngameUIController::AddLine(const SceneObject& templet, std::string_view caption) {
  const auto line = templet.Clone(windowContent);
  line->SetName(std::string(caption));
  // A clone of an inactive template would otherwise stay hidden.
  line->SetActive(true);
  line->Find("Caption")->Get<Label>()->SetText(caption);
  return line;
}

void IngameUIController::AddControl(const ProfileComponent::Named& named) {
  // The closures below keep this reference, so the row relies on the overrides profile's component
  // staying alive.
  ProfileParameter& parameter = named.parameter;
  const bool isChoice = !parameter.Choices().empty();
  const auto row = AddLine(isChoice ? *enumTemplet : *floatTemplet, named.name);
  const auto showValue = isChoice ? BindChoice(*row, parameter) : BindNumber(*row, parameter);
  const auto show = [&parameter, showValue, widget = row->Find("Value")->Get<engine::Control>()] {
    showValue();
    widget->SetInteractable(parameter.overrideState);
  };
  show();

  const auto overrideToggle = row->Find("Override")->Get<engine::Toggle>();
  // Set before the listener is added, so filling in the row can't count as an edit.
  overrideToggle->Set(parameter.overrideState, false);
  overrideToggle->Changed.AddListener([this, &parameter, show](bool isOn) {
    // The order matters: Apply copies the value in force into a parameter that is no longer
    // overridden, and show then displays it. With an override of 0.5 over a profile's 0.75,
    // switching it off brings the field back to 0.75.
    parameter.overrideState = isOn;
    OnProfileParameterChanged();
    show();
  });
}

std::function<void()> IngameUIController::BindChoice(const SceneObject& row, ProfileParameter& parameter) {
  const auto dropdown = row.Find("Value")->Get<engine::Dropdown>();
  const std::vector<std::string> names = parameter.Choices();
  dropdown->SetOptions(names);
  dropdown->Changed.AddListener([this, &parameter, names](int index) {
    parameter.TrySetText(names[index]);
    OnProfileParameterChanged();
  });
  return [&parameter, dropdown, names] {
    // The position in names serves as the dropdown's index, so the options must keep the same
    // order as names.
    dropdown->SetValue(static_cast<int>(std::ranges::find(names, parameter.Text()) - names.begin()), false);
  };
}

std::function<void()> IngameUIController::BindNumber(const SceneObject& row, ProfileParameter& parameter) {
  // A plain pointer, good only while the row exists. The closures that hold it sit in listeners of
  // the same row.
  engine::TextField* field = row.Find("Value")->Get<engine::TextField>().Get();
  const auto showValue = [&parameter, field] { field->SetText(parameter.Text(), false); };
  field->EditEnded.AddListener([this, &parameter, showValue](const std::string& text) {
    // If the parameter isn't overridden or the text is refused, nothing is applied, and showValue
    // replaces what was typed with the parameter's own text.
    if (parameter.overrideState && parameter.TrySetText(text)) OnProfileParameterChanged();
    showValue();
  });
  return showValue;
}

void IngameUIController::OnProfileParameterChanged() {
  // Apply emits OnChanged before it returns, and RefreshUI would then destroy the row whose
  // listener is still running.
  refreshUIEnabled = false;
  ProfileManager::Instance().Apply();
  refreshUIEnabled = true;
}

namespace {

const framework::CommandSet commands("IngameUIController", framework::CommandScope::Everywhere,
                                     [](framework::Declarations& add) {
                                       const auto editor = SceneObject::FindFirst<IngameUIController>();
                                       // Without a window in the scene the group isn't offered at
                                       // all.
                                       if (!editor) return;
                                       add.Group("/Profile Manager");
                                       add.Button("Show Ingame UI", [editor] { editor->Show(); }).VisibleIf([editor] {
                                         // Tested on each query, since the window may have gone
                                         // after the commands were declared.
                                         return editor && !editor->Visible();
                                       });
                                       add.Button("Hide Ingame UI", [editor] { editor->Hide(); }).VisibleIf([editor] {
                                         return editor && editor->Visible();
                                       });
                                     });

}  // namespace
}  // namespace device
