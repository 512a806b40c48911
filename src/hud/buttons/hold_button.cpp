#include "hud/buttons/hold_button.h"

#include "board/mat/mat_controller.h"
#include "board/scenery/background_mat_controller.h"
#include "contracts/audio/audio_events.h"
#include "contracts/session/control_events.h"
#include "engine/animation/clip_player.h"
#include "engine/animation/tween.h"
#include "engine/core/registry.h"
#include "engine/drawing/renderer.h"
#include "engine/widgets/button.h"
#include "rules/events/booster_events.h"
#include "rules/simulator/duvedodoz_simulator.h"

namespace hud {
namespace {

using namespace engine;
using namespace rules;

void TakePlaceOf(SceneObject& old, SceneObject& successor) {
  successor.SetParent(old.Parent(), Keep::Local);
  successor.SetSiblingIndex(old.SiblingIndex());
  successor.Place().SetLocalPosition(old.Place().LocalPosition());
  successor.Place().SetLocalRotation(old.Place().LocalRotation());
  old.SetActive(false);
}

void TintLikeTheMat(const board::MatController& mat, const SceneObject& spot) {
  if (const auto target = spot.Get<board::BackgroundMatTarget>()) {
    mat.Find<board::BackgroundMatController>()->SetHoldSlotRenderer(target->TargetRenderer);
  }
}

}  // namespace

DESCRIBE(CoreUIHoldCardButtonView) {
  type.FIELD(button).FIELD(animationPlayer).FIELD(container).FIELD(holdSpot).FIELD(holdSlotBorder);
  type.FIELD(highlight).FIELD(matController);
}
COMPONENT(CoreUIHoldCardButtonView);

void CoreUIHoldCardButtonView::OnCreated() {
  OnClick(button, [this] { OnPressed(); });
  Listen<&CoreUIHoldCardButtonView::OnStateChanged>(this);
  Own(Services::EventBus().Listen<MissedOpportunityToUseHoldSlotEvent>(
      [this] { PlayAnimation(HoldSpotButtonAnimation::MissedOpportunity); }));
  FollowHeldCard();
  Show(false);
}

void CoreUIHoldCardButtonView::FollowHeldCard() {
  framework::IEventBus& bus = Services::EventBus();
  Own(bus.Listen<CardHeldEvent>([this](const CardHeldEvent& event) {
    SetEmpty(false);
    matController->GetCardController(event.Card)->Show(true);
  }));
  Own(bus.Listen<CardUnHeldEvent>([this] { SetEmpty(true); }));
  Own(bus.Listen<CardHeldDestroyedEvent>([this] { SetEmpty(true); }));
  Own(bus.Listen<Undo<CardHeldDestroyedEvent>>([this] { SetEmpty(false); }));
}

void CoreUIHoldCardButtonView::SetEmpty(bool empty) {
  isEmpty = empty;
  Show(IsActive());
}

void CoreUIHoldCardButtonView::Show(bool isShown) {
  container->SetActive(isShown);
  button->Owner().SetActive(isShown && isEmpty);
}

void CoreUIHoldCardButtonView::OnStateChanged(const SimulatorStateChangedEvent& event) {
  if (event.NewState == SimulatorState::Won) gameFinished = true;
  if (event.NewState != SimulatorState::Started) return;
  const bool isAllowed = matController->Simulator().LevelData().IsHoldAllowed();
  Owner().SetActive(isAllowed);
  if (!isAllowed) return;
  audio::AudioEvents::HoldButtonShownEvent.Trigger();
  matController->Find<board::BackgroundMatController>()->SetHoldSlotMatType();
  Show(true);
  PlayAnimation(HoldSpotButtonAnimation::Appear);
}

void CoreUIHoldCardButtonView::OnPressed() {
  if (gameFinished) return;
  if (isInputBlocked) return Services::EventBus().Publish(session::UIInputBlockedEvent{});
  Services::EventBus().Publish(session::UIHoldCardButtonClickedEvent{});
}

void CoreUIHoldCardButtonView::PlayAnimation(HoldSpotButtonAnimation animation, std::function<void()> onFinished) {
  if (animation == HoldSpotButtonAnimation::Appear) audio::AudioEvents::HoldButtonShownInFtueEvent.Trigger();
  // A clip that is cut short leaves its pose behind.
  animationPlayer->Play("Idle");
  animationPlayer->Play(base::TextOf(animation));
  if (onFinished) Tweens::After(animationPlayer->Current()->length, std::move(onFinished)).Bind(this);
}

void CoreUIHoldCardButtonView::StopAnimation(HoldSpotButtonAnimation animation) {
  if (animationPlayer->IsPlaying(base::TextOf(animation))) PlayAnimation(HoldSpotButtonAnimation::Idle);
}

void CoreUIHoldCardButtonView::ChangeHoldSpot(SceneObject& newSpot) {
  TakePlaceOf(*holdSpot, newSpot);
  TintLikeTheMat(*matController, newSpot);
}

void CoreUIHoldCardButtonView::SetHoldSlotBorder(SceneObject& border) {
  TakePlaceOf(*holdSlotBorder, border);
  TintLikeTheMat(*matController, border);
}

}  // namespace hud
