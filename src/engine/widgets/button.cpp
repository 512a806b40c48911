/*
 * Makes buttons and toggles out of pointer events. Events change whether the button is held, and
 * each change leads to Show, which derives sprite, greying and the sinking of the content from the
 * present state. A toggle adds a value that flips before the click is passed on.
 */
#include "engine/widgets/button.h"

#include "engine/canvas/ui_transform.h"
#include "engine/core/registry.h"

namespace engine {

COMPONENT(Button);
COMPONENT(Toggle);

DESCRIBE(Button) {
  type.From<Control>()
      .FIELD(face)
      .FIELD(content)
      .FIELD(sink)
      .FIELD(pressedSprite)
      .FIELD(disabledSprite)
      .FIELD(greysOut);
}

void Button::Click() {
  if (IsUsable()) {
    OnClicked();
  }
}

// A face that belongs to another button nested below this one is not used; the image on this
// object takes its place.
Ref<Image> Button::Face() const {
  const bool isAnothers = face && face->Owner().IsBelow(Owner()) && face->Owner().Above<Button>().Get() != this;
  return face && !isAnothers ? Ref<Image>(face) : Get<Image>();
}

void Button::OnPointer(const PointerEvent& event) {
  if (event.kind == PointerEvent::Click) {
    Click();
  } else if (event.kind == PointerEvent::Down || event.kind == PointerEvent::Enter) {
    Hold(IsUsable());
  } else if (event.kind == PointerEvent::Up || event.kind == PointerEvent::Exit) {
    Hold(false);
  }
}

void Button::OnDisabled() {
  Hold(false);
}

void Button::Hold(bool isHeld) {
  if (std::exchange(held, isHeld) != isHeld) {
    Show();
  }
}

Ref<Sprite> Button::StateSprite(const Image& image) const {
  if (!IsInteractable()) {
    return disabledSprite;
  }
  if (!held || !image.GetSprite()) {
    return nullptr;
  }
  return pressedSprite ? Ref<Sprite>(pressedSprite)
                       : Assets::Load<Sprite>(image.GetSprite()->Name() + "-pressed").Asset();
}

void Button::Show() {
  const Ref<Image> image = Face();
  if (!image) {
    return;
  }
  const Ref<Sprite> state = StateSprite(*image);
  image->SetOverride(state);
  // Grey is set only when the button's own wish changes, so an image greyed by other code is left
  // alone meanwhile.
  if (const bool grey = greysOut && !IsInteractable() && !state; std::exchange(greyed, grey) != grey) {
    image->SetGrey(grey);
  }
  if (content) {
    const float depth = state && IsInteractable() ? sink : 0;
    // Moves by the difference to the last depth, so a position set elsewhere is kept. Sinking by 4
    // adds -4, and release adds 4 again.
    content->SetAnchoredPosition(content->AnchoredPosition() + Vec2(0, std::exchange(sunk, depth) - depth));
  }
}

DESCRIBE(Toggle) {
  type.From<Button>().FIELD(isOn).FIELD(mark);
}

void Toggle::Set(bool value, bool raise) {
  if (std::exchange(isOn, value) == value) {
    return;
  }
  // Shown before listeners are told, so they find the mark already up to date.
  Show();
  if (raise) {
    Changed.Emit(value);
  }
}

void Toggle::OnClicked() {
  Set(!isOn);
  Button::OnClicked();
}

void Toggle::Show() {
  Button::Show();
  if (mark) {
    mark->SetActive(isOn);
  }
}

}  // namespace engine
