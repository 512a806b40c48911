// The cards of the two boosters. The sign leaves the card when it is used, and an undo brings it back.

#include "board/cards/card_controller.h"
#include "contracts/device/haptics_events.h"
#include "engine/animation/animator.h"
#include "engine/animation/tween.h"
#include "engine/core/registry.h"
#include "rules/cards/lollipop_card.h"
#include "rules/cards/wildcard.h"
#include "rules/events/booster_events.h"
#include "rules/events/card_events.h"
#include "rules/events/reward_events.h"
#include "rules/events/undo.h"

namespace hud {

using namespace board;
using namespace engine;
using namespace rules;

// Every wildcard, wherever it came from.
class WildCardController final : public CardControllerOf<Wildcard> {
 private:
  void OnActivate() override {
    Listen<&WildCardController::OnEaten>(this);
    Listen<&WildCardController::OnConsumptionUndone>(this);
    Listen<&WildCardController::OnOpportunity>(this);
    Listen<&WildCardController::OnOpportunityUndone>(this);
  }

  void OnEaten(const TriggerSwedishFishEvent& event) {
    // The event reaches all wildcard controllers, so each answers only for its own card.
    if (!AreSameCard(event.CardToConsume, Card())) return;
    View().SetIconVisibility(0);
    device::HapticsEvents::Heavy.Trigger();
  }

  void OnConsumptionUndone(const Undo<CardConsumedFromDiscardPileEvent>& undo) {
    // The undone event still names its card, which tells this wildcard whether the sign is its
    // own.
    if (AreSameCard(undo.Event.CardToConsume, Card())) View().SetIconVisibility(1);
  }

  void OnOpportunity(const StreakOpportunityChangedEvent& event) {
    if (event.OpportunityState != StreakOpportunityState::HasOpportunityWithWildcard) return;
    View().LocalAnimationTransform().Get<Animator>()->Trigger("Opportunity");
  }

  void OnOpportunityUndone(const Undo<StreakOpportunityChangedEvent>& undo) {
    // The undone event goes through the same test, so the animation plays only if its state was
    // HasOpportunityWithWildcard; a wildcard in the discard pile stays still.
    if (MatLocation() != CardMatLocation::DiscardPile) OnOpportunity(undo.Event);
  }
};
COMPONENT(WildCardController);

// Unlike the wildcard's sign, which goes at once, this one fades out.
class LollipopCardController final : public CardControllerOf<LollipopCard> {
 private:
  static constexpr float fadeSeconds = 1.0f / 3;

  void OnActivate() override {
    Listen<&LollipopCardController::OnUsed>(this);
    Listen<&LollipopCardController::OnConsumptionUndone>(this);
  }

  void OnUsed(const LollipopCardUsedEvent& event) {
    if (!AreSameCard(event.LollipopCard, Card())) return;
    const auto show = [this](float visibility) { View().SetIconVisibility(visibility); };
    // The tween is kept so that an undo can stop it. It is linear: after a sixth of a second the
    // sign is at 0.5.
    fade = Tweens::Value(1, 0, fadeSeconds, show).Ease(Easing::Linear).Bind(this);
    device::HapticsEvents::Heavy.Trigger();
  }

  void OnConsumptionUndone(const Undo<CardConsumedFromDiscardPileEvent>& undo) {
    if (!AreSameCard(undo.Event.CardToConsume, Card())) return;
    // Has to come before the sign is restored. An undo after 0.1 seconds finds it at 0.7, and a
    // fade left running would go on down to 0.
    fade.Kill();
    View().SetIconVisibility(1);
  }

  Tween fade;
};
COMPONENT(LollipopCardController);

}  // namespace hud
