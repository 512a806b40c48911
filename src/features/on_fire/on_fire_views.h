#pragma once

#include <string>

#include "base/enum.h"
#include "kit/views/info_popup.h"

namespace engine {
class Animator;
class Image;
}  // namespace engine
namespace kit {
class TimeTag;
}
namespace ui {
class StateRoot;
}

namespace on_fire {

class IOnFireService;

ENUM(OnFireViewState, Active = 0, Paused = 1, BetupRequired = 2, AtRisk = 3)

// The bag grows with the stage, up to the fifth.
std::string BagPictureOf(int32_t stage);

// The oven beside the play popup. Template: on_fire/oven.
class OnFirePrePlayLevelPopupWidget final : public ui::UiControl {
 public:
  static void Describe(base::Describing<OnFirePrePlayLevelPopupWidget>& type);

  // With the stage that the player saw last: a new one pops in, and a lost one goes up in smoke.
  void Init(const IOnFireService& service, int32_t stageBefore);
  // For the stake that is chosen now.
  void TrySetOnFire(int32_t multiplier);
  OnFireViewState State() const { return state; }

 private:
  void OnUpdate(float seconds) override;
  void OnDisabled() override;
  bool OnFireEnabled() const;
  void FillSlots(int32_t stageBefore);
  void OpenInfo();

  engine::Ref<engine::SceneObject> content;
  engine::Ref<ui::StateRoot> stateRoot;
  engine::Ref<engine::Animator> animator;
  engine::Ref<engine::Image> bag;
  engine::Ref<engine::SceneObject> slotTemplate;
  engine::Ref<kit::TimeTag> timeTag;
  engine::Ref<engine::Button> infoButton;

  const IOnFireService* onFire = nullptr;
  OnFireViewState state = OnFireViewState::BetupRequired;
};

class OnFireInfoPopup final : public kit::InfoPopup {
 public:
  static void Describe(base::Describing<OnFireInfoPopup>& type);
  static engine::Ref<OnFireInfoPopup> Open();

 private:
  base::OptionalText TrackingDetails() const override;
};

}  // namespace on_fire
