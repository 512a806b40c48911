/*
 * Finds, awaits and taps things on the screen as a player would, by the words of a label or by the
 * name of a control. Both searches read the scene tree anew at each call and accept an object only
 * if a finger on its middle would really reach it. Tap and TapText wait until their target rests,
 * while TapIfThere looks once and taps at once. The waits pass through AwaitOnScreen, whose error
 * lists the texts then on the screen.
 */
#include "app/testing/screen_reader.h"

#include <fmt/core.h>

#include <algorithm>

#include "base/text.h"
#include "engine/canvas/canvas.h"
#include "engine/core/world.h"
#include "engine/drawing/screen.h"
#include "engine/input/ui_events.h"
#include "engine/testing/finger.h"
#include "engine/widgets/control.h"
#include "engine/widgets/label.h"
#include "sdk/sheet_door.h"

namespace app {
namespace {

using namespace engine;

// Faded out, or on a canvas that is switched off.
bool IsInvisible(const SceneObject& object) {
  const Ref<CanvasGroup> group = object.Get<CanvasGroup>();
  if (group && group->Alpha() <= 0) return true;
  const Ref<Canvas> canvas = object.Get<Canvas>();
  // The check climbs to the root: one faded group or disabled canvas anywhere above hides the
  // object. Having neither counts as visible.
  return (canvas && !canvas->IsEnabled()) || (object.Parent() && IsInvisible(*object.Parent()));
}

std::vector<Ref<Label>> ShownLabels() {
  std::vector<Ref<Label>> labels = SceneObject::FindAll<Label>();
  std::erase_if(labels, [](const Ref<Label>& label) {
    return !label->IsEffective() || label->Text().empty() || IsInvisible(label->Owner());
  });
  return labels;
}

bool Says(const Label& label, std::string_view text) {
  return label.Text().find(text) != std::string::npos;
}

// The root of a popup or a widget is a copy of its template's, and says so.
bool HasName(const SceneObject& object, std::string_view name) {
  const std::string_view own = object.Name();
  // "Shop" fits "Shop" and "Shop(Clone)", but not "ShopButton".
  return own.starts_with(name) && (own.size() == name.size() || own.substr(name.size()) == "(Clone)");
}

// A slash means "somewhere below", not "directly below": "Sheet/Cancel" fits a Cancel at any depth
// under a Sheet. The part before the last slash is tried on each ancestor in turn, so a nearer one
// that fits only by its own name doesn't end the search.
bool IsNamed(const SceneObject& object, std::string_view name) {
  const size_t slash = name.rfind('/');
  if (slash == std::string_view::npos) return HasName(object, name);
  if (!HasName(object, name.substr(slash + 1))) return false;
  for (Ref<SceneObject> above = object.Parent(); above; above = above->Parent()) {
    if (IsNamed(*above, name.substr(0, slash))) return true;
  }
  return false;
}

// A finger on the object's middle presses the object, a part of it, or the control that it is a part of.
bool CanBeReached(const SceneObject& object) {
  const Ref<SceneObject> pressed = UiEvents::PressTargetAt(Finger::PointOn(object));
  // A popup lying over the object would be pressed in its place and is unrelated to it, so the
  // object counts as out of reach. A label inside a button passes, because the button is above it.
  if (!pressed || !(pressed->IsBelow(object) || object.IsBelow(*pressed))) return false;
  const Ref<Control> control = pressed->Get<Control>();
  return !IsInvisible(object) && (!control || control->IsUsable());
}

// Players ask this many times a frame, so it walks the tree itself, and looks at the last name first.
Ref<SceneObject> FindControlAmong(const std::vector<Ref<SceneObject>>& objects, std::string_view name,
                                  std::string_view lastName) {
  // Goes depth first, a parent before its children, and the first match wins. Inactive objects are
  // skipped together with all that is below them.
  for (const Ref<SceneObject>& object : objects) {
    if (!object || !object->IsActive()) continue;
    if (HasName(*object, lastName) && IsNamed(*object, name) && CanBeReached(*object)) return object;
    if (Ref<SceneObject> found = FindControlAmong(object->Children(), name, lastName)) return found;
  }
  return {};
}

Ref<SceneObject> FindControl(std::string_view name) {
  // Without a slash, rfind gives npos, and adding 1 wraps it to 0, so the whole name is the last
  // name. For "Sheet/Cancel" it is "Cancel".
  return FindControlAmong(World::Get().Roots(), name, name.substr(name.rfind('/') + 1));
}

Ref<SceneObject> FindWords(std::string_view text) {
  for (const Ref<Label>& label : ShownLabels()) {
    // The words must belong to a control; the same text in a plain caption is passed over.
    if (Says(*label, text) && label->Owner().Above<Control>() && CanBeReached(label->Owner())) return &label->Owner();
  }
  return {};
}

// A person lets a button arrive. It may go on breathing or bobbing.
void TapWhenStill(const std::string& what, const std::function<Ref<SceneObject>()>& find) {
  constexpr float pixelsPerFrame = 1;
  std::optional<Vec2> point;
  ScreenReader::AwaitOnScreen(what, [&] {
    const Ref<SceneObject> target = find();
    // Compares the places of two successive looks. A step from x = 100 to 103 is too far, one from
    // 103 to 103.5 will do. If the target vanishes, the point is cleared, and it must be seen
    // twice again.
    const std::optional<Vec2> before =
        std::exchange(point, target ? std::optional(Finger::PointOn(*target)) : std::nullopt);
    return point && before && glm::distance(*point, *before) <= pixelsPerFrame;
  });
  // The point is set here, because AwaitOnScreen throws unless the condition has held.
  Finger::Tap(*point);
}

}  // namespace

std::vector<std::string> ScreenReader::TextsOnScreen() {
  std::vector<std::string> texts;
  for (const Ref<Label>& label : ShownLabels()) texts.push_back(label->Text());
  return texts;
}

bool ScreenReader::Sees(std::string_view text) {
  // Part of a label's text is enough.
  return std::ranges::any_of(ShownLabels(), [text](const Ref<Label>& label) { return Says(*label, text); });
}

void ScreenReader::WaitToSee(std::string_view text) {
  AwaitOnScreen(fmt::format("to see \"{}\"", text), [text] { return Sees(text); });
}

void ScreenReader::AwaitOnScreen(const std::string& what, const std::function<bool()>& condition) {
  if (RunUntil(condition)) return;
  // The texts are gathered after the wait has failed, so they show what stood in the way.
  throw base::Error(fmt::format("Waited in vain {}. The screen says: {}", what, base::Join(TextsOnScreen(), " | ")));
}

bool ScreenReader::CanTap(std::string_view control) {
  return FindControl(control) != nullptr;
}

void ScreenReader::Tap(std::string_view control) {
  TapWhenStill(fmt::format("to tap {}", control), [control] { return FindControl(control); });
}

void ScreenReader::TapText(std::string_view text) {
  TapWhenStill(fmt::format("to tap \"{}\"", text), [text] { return FindWords(text); });
}

bool ScreenReader::TapIfThere(std::string_view control) {
  const Ref<SceneObject> found = FindControl(control);
  if (!found) return false;
  // Doesn't wait for the control to come to rest, unlike Tap.
  Finger::Tap(*found);
  return true;
}

bool ScreenReader::BackOut() {
  // The order is a ranking: the search stops at the first button that can be tapped, so one call
  // taps at most one.
  constexpr std::array waysOut{"CloseButton",  "CollectButton", "CollectGift",       "DoneButton",
                               "ActionButton", "CancelButton",  "AcknowledgeButton", "ClaimButton"};
  return std::ranges::any_of(waysOut, TapIfThere);
}

bool ScreenReader::BackOutOfASheet() {
  if (!sdk::Sheets().FrontSheet()) return false;
  // Unlike BackOut, this goes through the whole list and looks for each button afresh after the
  // taps before it. The answer tells that a sheet was in front, not that a button was found.
  for (const char* button :
       {"Sheet/Cancel", "Sheet/Close", "Sheet/Back", "Sheet/Ok", "Sheet/NotNow", "Sheet/Cross", "Sheet/TakeTheGift"}) {
    TapIfThere(button);
  }
  return true;
}

void ScreenReader::WaitForNoPopup() {
  AwaitOnScreen("for the popups to close", [] { return !ui::PopupManager::Instance().HasActivePopups(); });
}

void ScreenReader::TakePicture(const std::filesystem::path& file) {
  Screen::SaveSnapshot(file);
}

}  // namespace app
