#pragma once

#include <optional>

#include "engine/math/vectors.h"
#include "telemetry/gui_ids.h"
#include "ui/controls/ui_control.h"

namespace engine {
class Label;
}
namespace ui {
class StateRoot;
}

namespace home {

// Says what is played next, and asks the home screen to start it. Its template dresses it by these states: Regular,
// Hard, SuperHard, Bonus, EndOfContent and ComingSoon.
class PlayButtonController : public ui::UiControl {
 public:
  static void Describe(base::Describing<PlayButtonController>& type);

  // The place is the screen that the button stands on. Before this, a press does nothing.
  void Init(telemetry::GuiPlace place);
  void SetLevelAndImages();
  // What a press does.
  void Trigger();
  engine::Vec3 GetCollectionPoint() const;

 protected:
  void OnCreated() override;

 private:
  void SetViewForTimeLimitedBooster();

  engine::Ref<engine::Button> playButton;
  engine::Ref<ui::StateRoot> styles;
  engine::Ref<engine::Label> levelLabel;
  engine::Ref<engine::SceneObject> tlbActiveIcon;
  std::optional<telemetry::GuiPlace> fromScene;
};

}  // namespace home
