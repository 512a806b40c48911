#pragma once

#include <vector>

#include "engine/animation/tween.h"
#include "engine/core/component.h"
#include "kit/home/home_widget.h"

namespace home {

// Stack: all in its middle. Line: side by side from its outer edge. Columns: down the outer column, then inwards.
ENUM(Arrangement, Stack, Line, Columns)

// Holds the widgets of one kit::HomePanel, and slides them to new places when one comes or goes.
// Fields: panel, arrangement, fromRight, spacing (of a line), and `above`, a panel that takes its own height off the
// top of this one while it shows something. With a LayoutElement it takes no room while it is empty.
class WidgetPanel final : public engine::Component {
 public:
  static void Describe(base::Describing<WidgetPanel>& type);
  static bool IsShown(const engine::Ref<engine::SceneObject>& widget);

  kit::HomePanel Panel() const { return panel; }
  engine::Ref<engine::SceneObject> Add(kit::HomePlace place, const engine::Ref<engine::SceneObject>& prototype);
  engine::Ref<engine::SceneObject> WidgetAt(kit::HomePlace place) const;
  std::vector<engine::Ref<engine::SceneObject>> Shown() const;
  // Puts everything in its place at once.
  void Settle();

 protected:
  void OnLateUpdate(float seconds) override;

 private:
  // The holder is the panel's to move, so that the widget's own clips and the panel never write the same field.
  struct Slot {
    kit::HomePlace place;
    engine::Ref<engine::SceneObject> holder;
    engine::Ref<engine::SceneObject> widget;
    bool isShown = false;
    engine::Tween motion = {};
  };
  struct Spot {
    engine::Vec2 at;
    float scale;
  };

  void DropDestroyed();
  engine::Vec2 Room() const;
  std::vector<Spot> Spots() const;
  void Arrange(bool slides);
  static void MoveTo(Slot& slot, Spot spot, bool slides);

  kit::HomePanel panel = kit::HomePanel::Left;
  Arrangement arrangement = Arrangement::Stack;
  bool fromRight = false;
  float spacing = 44;
  engine::OptionalRef<WidgetPanel> above;

  std::vector<Slot> slots;
  engine::Vec2 arrangedRoom{};
};

}  // namespace home
