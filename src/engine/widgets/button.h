#pragma once

#include "base/signal.h"
#include "engine/widgets/control.h"
#include "engine/widgets/image.h"

namespace engine {

class UiTransform;

// Its face is the image of the node "Face", else its own. Held down, it shows `pressedSprite`, or the
// picture named like its face with "-pressed", and what is `content` sinks with it. Not interactable,
// it shows `disabledSprite`, or loses its colour unless `greysOut` is off.
// Fields: interactable, face, content, sink, pressedSprite, disabledSprite, greysOut.
// A subclass that overrides a hook calls the one here.
class Button : public Control {
 public:
  static void Describe(base::Describing<Button>& type);

  base::Signal<> Clicked;
  // As a finger would: nothing happens unless it is usable.
  void Click();
  bool IsHeld() const { return held; }
  Ref<Image> Face() const;

  void OnPointer(const PointerEvent& event) override;

 protected:
  virtual void OnClicked() { Clicked.Emit(); }
  void Show() override;
  void OnDisabled() override;

 private:
  void Hold(bool isHeld);
  Ref<Sprite> StateSprite(const Image& image) const;

  OptionalRef<Image> face;
  OptionalRef<UiTransform> content;
  OptionalRef<Sprite> pressedSprite;
  OptionalRef<Sprite> disabledSprite;
  float sink = 9;
  bool greysOut = true;
  bool held = false;
  bool greyed = false;
  float sunk = 0;
};

// Fields: isOn, mark (the node that is shown while it is on).
class Toggle : public Button {
 public:
  static void Describe(base::Describing<Toggle>& type);

  base::Signal<bool> Changed;
  bool IsOn() const { return isOn; }
  void Set(bool value, bool raise = true);

 protected:
  void OnClicked() override;
  void Show() override;

 private:
  bool isOn = false;
  OptionalRef<SceneObject> mark;
};

}  // namespace engine
