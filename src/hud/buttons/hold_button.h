#pragma once

#include <functional>

#include "base/enum.h"
#include "board/mat/hold_slot_view.h"
#include "rules/events/simulator_events.h"
#include "ui/controls/ui_control.h"

namespace board {
class MatController;
}
namespace engine {
class ClipPlayer;
}

namespace hud {

// Each is a clip of that name.
ENUM(HoldSpotButtonAnimation, Idle = 0, Appear = 1, MissedOpportunity = 2, UseMe = 3);

// The empty hold slot as a button. Its picture lies on the board, under the cards; a held card takes the taps itself.
// Fields: button, animationPlayer, container, holdSpot, holdSlotBorder, highlight, matController.
class CoreUIHoldCardButtonView final : public ui::UiControl, public board::IHoldSlotView {
 public:
  static void Describe(base::Describing<CoreUIHoldCardButtonView>& type);

  void PlayAnimation(HoldSpotButtonAnimation animation, std::function<void()> onFinished = {});
  // Only if that one is playing.
  void StopAnimation(HoldSpotButtonAnimation animation);
  void Show(bool isShown);
  void ActivateHighlight(bool isOn) { highlight->SetActive(isOn); }
  void SetInputBlocked(bool isBlocked) { isInputBlocked = isBlocked; }

  bool IsActive() const override { return container->IsActive(); }
  void ChangeHoldSpot(engine::SceneObject& newSpot) override;
  void SetHoldSlotBorder(engine::SceneObject& border) override;
  void ResetHoldSlotBorder() override { holdSlotBorder->SetActive(true); }

 private:
  void OnCreated() override;
  void FollowHeldCard();
  void SetEmpty(bool empty);
  void OnStateChanged(const rules::SimulatorStateChangedEvent& event);
  void OnPressed();

  engine::Ref<engine::Button> button;
  engine::Ref<engine::ClipPlayer> animationPlayer;
  engine::Ref<engine::SceneObject> container;
  engine::Ref<engine::SceneObject> holdSpot;
  engine::Ref<engine::SceneObject> holdSlotBorder;
  engine::Ref<engine::SceneObject> highlight;
  engine::Ref<board::MatController> matController;
  bool isEmpty = true;
  bool isInputBlocked = false;
  bool gameFinished = false;
};

}  // namespace hud
