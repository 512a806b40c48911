/*
 * Passes clicks on, from one controller as an event on the bus and from the other as its own
 * signal.
 */
#include "rewards/widgets/tap_buttons.h"

#include "engine/animation/clip_player.h"
#include "engine/core/registry.h"
#include "engine/widgets/button.h"

namespace rewards {

COMPONENT(TapToContinueController);

void TapToContinueController::OnCreated() {
  OnClick(Get<engine::Button>(), [this] {
    // A click that comes while the controller isn't effective is dropped.
    if (IsEffective()) Services::EventBus().Publish(TapToContinueEvent{});
  });
}

DESCRIBE(TapToCollectController) {
  type.FIELD(button).FIELD(animationPlayer);
}
COMPONENT(TapToCollectController);

void TapToCollectController::OnCreated() {
  // Whoever wants the tap must subscribe to this particular controller's signal, as nothing goes
  // to the bus.
  OnClick(button, [this] { OnTapToCollectClicked.Emit(); });
}

void TapToCollectController::OnStarted() {
  animationPlayer->Play("Start");
}

bool TapToCollectController::Interactable() const {
  return button->IsInteractable();
}

void TapToCollectController::SetInteractable(bool isInteractable) {
  button->SetInteractable(isInteractable);
}

}  // namespace rewards
