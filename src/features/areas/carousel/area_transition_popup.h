#pragma once

#include "ui/popups/ostrel_popup_controller.h"

namespace engine {
class ClipPlayer;
}

namespace areas {

class AreaProgressionController;

// The next area's postcard, which slides in over the finished one. Whoever opens it closes it.
class AreaTransitionPopup final : public ui::OstrelPopupController {
 public:
  static void Describe(base::Describing<AreaTransitionPopup>& type);
  static engine::Ref<AreaTransitionPopup> Open();

  framework::IAsync<> AnimateIn();

 private:
  engine::Ref<AreaProgressionController> nextArea;
  // Its current clip is the slide.
  engine::Ref<engine::ClipPlayer> animationPlayer;
};

}  // namespace areas
