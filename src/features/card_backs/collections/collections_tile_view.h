#pragma once

#include "ui/controls/ui_control.h"

namespace engine {
class Label;
}

namespace card_backs {

// The lock and the badge of a `card_backs/collections_tile`. A collection that has either puts a subclass on its tile.
class CollectionsTileView : public ui::UiControl {
 public:
  static void Describe(base::Describing<CollectionsTileView>& type);

 protected:
  void ShowOpen(bool hasNews);
  void ShowLocked(int32_t untilLevel);

  engine::Ref<engine::Button> button;

 private:
  engine::Ref<engine::SceneObject> notification;
  engine::Ref<engine::SceneObject> lockedOverlay;
  engine::Ref<engine::Label> lockedAtLevelText;
};

}  // namespace card_backs
