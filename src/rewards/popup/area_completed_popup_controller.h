#pragma once

#include "ui/popups/ostrel_popup_controller.h"

namespace engine {
class ClipPlayer;
}

namespace rewards {

// Cheers over the street when an area's last task is done. Whoever shows it plays its intro, and closes it.
class AreaCompletedPopupController : public ui::OstrelPopupController {
 public:
  static void Describe(base::Describing<AreaCompletedPopupController>& type);

  static engine::Ref<AreaCompletedPopupController> Show();
  framework::IAsync<> PlayIntroAnimation();

 private:
  // Its current clip is the intro.
  engine::Ref<engine::ClipPlayer> animationPlayer;
};

}  // namespace rewards
