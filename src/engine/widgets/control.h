#pragma once

#include "engine/drawing/visual.h"
#include "engine/input/ui_events.h"

namespace engine {

// What a player operates. It catches touches in its rectangle and a little around it, with or
// without a picture, and a small one reaches as far as a finger needs. Field: interactable.
class Control : public Visual, public IPointerHandler {
 public:
  static void Describe(base::Describing<Control>& type);

  // Its own flag.
  bool IsInteractable() const { return interactable; }
  void SetInteractable(bool value);
  // Effective, interactable, and allowed by the canvas groups above it.
  bool IsUsable() const;
  std::optional<Rect> TouchBox() const override;

 protected:
  // Brings its looks in line with its state.
  virtual void Show() {}
  void OnEnabled() override { Show(); }
  void OnFieldsChanged() override { Show(); }

 private:
  bool interactable = true;
};

}  // namespace engine
