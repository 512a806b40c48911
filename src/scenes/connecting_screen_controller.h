#pragma once

#include "base/task.h"
#include "contracts/scenes/ostrel_scene.h"
#include "engine/core/component.h"

namespace engine {
class CanvasGroup;
class Timeline;
}  // namespace engine

namespace scenes {

class LogoTagLocalization;

// The cover that hides the start, a restart and the way into a level. It survives scene loads.
// Its timeline pauses at the end of the play-in, and ends after the play-out.
class ConnectingScreenController : public engine::Component {
 public:
  static void Describe(base::Describing<ConnectingScreenController>& type);

  // The one that was created last.
  static engine::Ref<ConnectingScreenController> Instance();
  // Ends when nothing is covered, which may be now.
  static base::Task<> Gone();

  // The cover goes once it is fully there and somebody has allowed it to hide.
  void PlayTransitionAndWaitUntilAllowedToHide();
  void AllowToHide() { allowedToHide = true; }
  // At most once for each showing.
  void PlayHideAnimation();
  void HideOnSceneChange(OstrelScene target);
  // Plays the timeline on from where it stands to its end, and waits for nobody.
  void PlayFastTransition();

  // Nothing shows through, though its cards may still be on their way.
  bool IsOpaque() const;
  bool IsShown() const { return Owner().IsActive(); }

 protected:
  void OnCreated() override;

 private:
  base::Routine ShowAndWait();
  base::Routine HideWhenCurrentSceneIs(OstrelScene target);
  base::Routine PlayAndVanish();
  base::Routine PlayOn();

  engine::Ref<engine::CanvasGroup> blind;
  engine::Ref<engine::SceneObject> spinner;
  engine::Ref<engine::Timeline> timelinePlayer;
  engine::OptionalRef<LogoTagLocalization> logoTag;
  bool allowedToHide = false;
  bool hideAnimStarted = false;
};

}  // namespace scenes
