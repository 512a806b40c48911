/*
 * Shows a fish that leaps from the consumed card to the card that triggered it, and republishes
 * cleared wildcards as regular cards. The module turns each trigger into a show and gives its
 * controller the target; from there the leap runs by itself through Land to CleanUp. The events
 * are held from the start of the leap until CleanUp, or until the component is disabled.
 */
#include "board/mat/mat_controller.h"
#include "engine/animation/animator.h"
#include "engine/animation/tween.h"
#include "engine/core/registry.h"
#include "rules/events/booster_events.h"
#include "rules/events/card_events.h"
#include "rules/events/undo.h"
#include "special_cards/common/card_effects.h"
#include "special_cards/common/event_hold.h"

namespace special_cards {

using namespace engine;
using namespace rules;

// One leap, with its own hold on the events until its splash has settled. It destroys itself.
class LeapingFishController final : public board::MatComponent {
 public:
  static void Describe(base::Describing<LeapingFishController>& type);

  void LeapTo(Vec3 target) {
    // The sign of the scale turns the fish: from x 2 to x 5 it is 1.1, to x 0 it is -1.1. A target
    // at the same x counts as lying to the left.
    SetXScale(target.x > Place().Position().x ? xScale : -xScale);
    Splash();
    leap = Tweens::Move(Place(), target, fishLeapDuration).Ease(Easing::Linear).Then([this] { Land(); });
    hold.Take(Mat().Stalling(), {.fastForward = [this] { FastForwardAnimateFish(); }, .undo = [this] { CleanUp(); }});
  }

 private:
  static constexpr float fishLeapDuration = 1;
  static constexpr float fishSplashDuration = 0.5f;
  static constexpr float xScale = 1.1f;

  void OnDisabled() override { hold.Release(); }

  void SetXScale(float scale) { scaleObject->SetLocalScale({scale, xScale, xScale}); }
  void Splash() { Mat().ShowEffect(splashTemplet, Place().Position()); }

  void Land() {
    Splash();
    animator->Play("Land");
    // The hold goes on through this wait, so an undisturbed leap keeps the events back for about
    // 1.5 seconds: 1 in the air and 0.5 for the splash.
    Tweens::After(fishSplashDuration, [this] { CleanUp(); }).Bind(this);
  }

  void FastForwardAnimateFish() {
    leap.Kill(true);
    // A skipped leap does not wait for the splash to settle; the hold ends within this call.
    CleanUp();
  }

  void CleanUp() {
    // The member is emptied before the tween is killed, so a repeated CleanUp finds nothing left
    // to kill.
    std::exchange(leap, {}).Kill();
    Owner().Destroy();
    hold.Release();
  }

  Ref<Animator> animator;
  Ref<Transform> scaleObject;
  std::string splashTemplet;
  Tween leap;
  EventHold hold{*this};
};

DESCRIBE(LeapingFishController) {
  type.FIELD(animator).FIELD(scaleObject).FIELD(splashTemplet);
}
COMPONENT(LeapingFishController);

// A wildcard on the discard pile is eaten by a fish, which leaps to the card that is played on it.
class SwedishFishModuleController final : public board::ModuleController {
 public:
  static void Describe(base::Describing<SwedishFishModuleController>& type);

  void OnInitialized() override {
    Listen<&SwedishFishModuleController::OnTriggerSwedishFish>(this);
    // A cleared wildcard sounds like any other card.
    Listen<CardClearedEvent>([](const CardClearedEvent& event) {
      if (event.Card->Type() == CardType::WildCard) EventBus().Publish(G_Com_Regular_Card_Cleared{});
    });
    // The undo is republished under the same condition, so both directions stay paired.
    Listen<Undo<CardClearedEvent>>([](const Undo<CardClearedEvent>& undo) {
      if (undo.Event.Card->Type() == CardType::WildCard) EventBus().Publish(UndoRegularCardClearedEvent{});
    });
  }

 private:
  void OnTriggerSwedishFish(const TriggerSwedishFishEvent& event) {
    const Ref<board::CardController> source = Mat().GetCardController(event.CardToConsume);
    const Ref<board::CardController> target = Mat().GetCardController(event.CardTriggeringConsumption);
    // The fish gets a point and not the card, so it lands where the target was when the event
    // came.
    StartShowOn(*source, fishLeap)->Get<LeapingFishController>()->LeapTo(EffectPointOf(*target));
  }

  std::string fishLeap;
};

DESCRIBE(SwedishFishModuleController) {
  type.FIELD(fishLeap);
}
COMPONENT(SwedishFishModuleController);

}  // namespace special_cards
