#pragma once

#include <functional>
#include <optional>
#include <string>

#include "engine/math/vectors.h"
#include "telemetry/gui_ids_fwd.h"
#include "ui/controls/ui_control.h"

namespace engine {
class Label;
}
namespace ui {
class StateRoot;
}

namespace kit {

// Says what is played next, and asks the home screen to start it. Its template dresses it by these states: Regular,
// Hard, SuperHard, Bonus, EndOfContent and ComingSoon.
//
// A popup over the home screen may hold one: put `kit/play_button` into its template, call Init, and close the popup on
// home::PlayButtonClicking (contracts/home/home_events.h).
class PlayButtonController : public ui::UiControl {
 public:
  static void Describe(base::Describing<PlayButtonController>& type);

  // The place is the screen that the button stands on. Before this, a press does nothing.
  void Init(telemetry::GuiPlace place, std::function<std::string()> trackingDetails = {});
  engine::Ref<engine::Button> PlayButton() const { return playButton; }
  void SetLevelAndImages();
  // What a press does.
  void Trigger();
  engine::Vec3 GetCollectionPoint() const;

 protected:
  void OnCreated() override;

 private:
  void SetViewForTimeLimitedBooster();
  void AddMarkers();

  engine::Ref<engine::Button> playButton;
  engine::Ref<ui::StateRoot> styles;
  engine::Ref<engine::Label> levelLabel;
  engine::Ref<engine::SceneObject> tlbActiveIcon;
  engine::Ref<engine::SceneObject> markers;
  std::optional<telemetry::GuiPlace> fromScene;
  std::function<std::string()> details;
};

}  // namespace kit
