#include "engine/animation/tween.h"
#include "engine/canvas/ui_transform.h"
#include "engine/core/registry.h"
#include "engine/widgets/button.h"
#include "telemetry/gui_tracking.h"
#include "ui/controls/ui_control.h"

namespace rewards {
namespace {

using telemetry::GuiElement;
using telemetry::GuiPlace;

constexpr float pageWidth = 1330;
constexpr float turningSeconds = 0.5f;

// Two pages about streaks, side by side in `content`. It removes itself when it is closed.
// The game doesn't open it: a tap on the streak meter opens the tournaments' `StreaksPopup`.
class StreaksInfoPopup final : public ui::UiControl {
 public:
  static void Describe(base::Describing<StreaksInfoPopup>& type);

 private:
  void OnStarted() override {
    telemetry::TrackCoreGuiInteraction(Services::Tracking(), GuiPlace::CoreScreen, GuiElement::StreakPopupButton);
    telemetry::TrackCoreGuiShown(Services::Tracking(), GuiPlace::StreakPopup);
    OnClick(nextPageButton, [this] { TurnTo(-pageWidth, GuiElement::NavigationRight); });
    OnClick(prevPageButton, [this] { TurnTo(0, GuiElement::NavigationLeft); });
    OnClick(closeButton, [this] {
      telemetry::TrackCoreGuiInteraction(Services::Tracking(), GuiPlace::CoreScreen, GuiElement::CloseButton);
      Owner().Destroy();
    });
  }

  void TurnTo(float x, GuiElement button) {
    telemetry::TrackCoreGuiInteraction(Services::Tracking(), GuiPlace::StreakPopup, button);
    engine::Tweens::KillOf(*content);
    engine::Tweens::MoveAnchored(*content, {x, content->AnchoredPosition().y}, turningSeconds);
  }

  engine::Ref<engine::Button> closeButton;
  engine::Ref<engine::Button> nextPageButton;
  engine::Ref<engine::Button> prevPageButton;
  engine::Ref<engine::UiTransform> content;
};

DESCRIBE(StreaksInfoPopup) {
  type.FIELD(closeButton).FIELD(nextPageButton).FIELD(prevPageButton).FIELD(content);
}
COMPONENT(StreaksInfoPopup);

}  // namespace
}  // namespace rewards
