/*
 * Two card controllers follow the rules here, one for a card that flies to another tableau slot,
 * one for a cloud that drifts or vanishes. The trigger event and its undo both end in FlyTo, which
 * keeps the destination and starts the clip CardActivated. Whether that clip is playing is the
 * only sign of a flight: meanwhile FollowRules changes nothing, and face, wings and trail settle
 * at a later call. A trigger also holds back events for a moment, and a fast-forward of that hold
 * puts the card straight on its destination.
 */
#include <fmt/core.h>

#include <algorithm>

#include "board/mat/mat_controller.h"
#include "board/piles/tableau_controller.h"
#include "contracts/audio/audio_events.h"
#include "engine/animation/particles.h"
#include "engine/core/registry.h"
#include "engine_support/resources/required_resource.h"
#include "rules/events/special_card_events.h"
#include "rules/simulator/duvedodoz_simulator.h"
#include "rules/special/flying/flying_cards.h"
#include "special_cards/common/blocker_card_controller.h"
#include "special_cards/common/clips.h"

namespace special_cards {

using namespace engine;
using namespace rules;
using board::CardAnimationId;
namespace AudioEvents = audio::AudioEvents;

// Its wings show how many flights are left, and beat while it can be played. The flight is its clip CardActivated.
class FlyingCardController final : public BlockerCardControllerOf<FlyingBlockerCard> {
 public:
  static void Describe(base::Describing<FlyingCardController>& type);

  void TriggerCannotPlayACard() override {
    if (IsBlockerActive()) AudioEvents::FlyingCardTap.Trigger();
    BlockerCardController::TriggerCannotPlayACard();
  }

  // The clip calls it halfway.
  void ShowPresentFace() {
    if (IsActivated()) View().UpdateFront(*Card());
  }

 private:
  static constexpr float holdSeconds = 0.2f;
  static constexpr int largestWings = 3;

  void OnActivate() override {
    Listen<&FlyingCardController::OnFlyingCardTriggered>(this);
    Listen<&FlyingCardController::OnUndoFlyingCardTriggered>(this);
    FollowRules();
  }

  void FollowRules() override {
    // In flight the clip has the card. Without this return the trail would stop and the wings
    // would leave their Fly clip halfway.
    if (IsFlying()) return;
    ShowPresentFace();
    trailVfx->Stop();
    ShowWings(Card()->BlockerHealth());
    // ShowWings has just stored the present number. At 0 it has switched the wings' object off, so
    // no clip is asked of it.
    if (shownFlights > 0) KeepPlaying(*wings, ShouldWave() ? "Wave" : "Still");
  }

  bool IsFlying() const { return View().IsPlaying(CardAnimationId::CardActivated); }
  bool ShouldWave() const { return IsBlockerActive() && Card()->IsFacingUp() && IsUncovered(); }

  void ShowWings(int flights) {
    if (flights == shownFlights) return;
    // The exchange stores the new number and gives back the old one. From 3 flights to 2 feathers
    // fall; from 2 back to 3, or from the initial 0 upwards, none do.
    if (flights < std::exchange(shownFlights, flights)) InstantiateVfx(featherVfxTemplet, false);
    wings->Owner().SetActive(flights > 0);
    if (flights <= 0) return;
    // With 5 flights left the pictures of size 3 are taken, with 2 those of size 2.
    const int size = std::min(flights, largestWings);
    leftWing->SetSprite(engine_support::Resource<Sprite>(fmt::format("flying-wing-left-{}", size)));
    rightWing->SetSprite(engine_support::Resource<Sprite>(fmt::format("flying-wing-right-{}", size)));
  }

  void OnFlyingCardTriggered(const FlyingCardTriggeredEvent& event) {
    if (!IsMine(event.Card)) return;
    ShakeCamera(0.12f, 0.2f);
    FlyTo(event.Slot);
  }

  void OnUndoFlyingCardTriggered(const Undo<FlyingCardTriggeredEvent>& undo) {
    if (!IsMine(undo.Event.Card)) return;
    // If the last flight has brought the number to 0, the wings are switched off, so at least one
    // pair is shown for the way back. FollowRules puts the true number in after the flight.
    ShowWings(std::max(shownFlights, 1));
    FlyTo(undo.Event.Slot);
  }

  void FlyTo(const TableauSlot& slot) {
    // Kept for JumpToEndOfFlight, which has no event to read the slot from.
    destination = slot;
    SetMatLayer(slot.Layer);
    trailVfx->Restart();
    wings->Play("Fly");
    const board::TableauController& tableau = Mat().Tableau();
    View().PlayAnimation(CardAnimationId::CardActivated,
                         {.to = tableau.GetPosition(slot), .turnTo = tableau.GetRotation(slot)});
  }

  void JumpToEndOfFlight() {
    if (!IsFlying()) return;
    View().StopAnimation();
    Mat().Tableau().PlaceOn(*this, destination);
    // The clip calls this only halfway, so a jump out of its first half has to turn to the present
    // face itself.
    ShowPresentFace();
    trailVfx->Stop();
  }

  void TriggerBlockerOnce(const CardPtr& /*triggerCard*/) override {
    // The flow takes the hold and ends 0.2 seconds later; the callback then lets the events go on.
    EnqueueAnimation(TriggerBlockerFlow(), [this] { ReleaseEvents(); });
  }

  base::Routine TriggerBlockerFlow() override {
    AudioEvents::FlyingCardActivate.Trigger();
    HoldEvents({.fastForward = [this] { JumpToEndOfFlight(); }});
    co_yield Wait::Seconds(holdSeconds);
  }

  // Takes no hold, so nothing is to be released. The way back is flown by
  // OnUndoFlyingCardTriggered.
  base::Routine UndoTriggerBlockerFlow() override {
    AudioEvents::FlyingCardUndo.Trigger();
    co_return;
  }

  Ref<Animator> wings;
  Ref<SpriteRenderer> leftWing;
  Ref<SpriteRenderer> rightWing;
  Ref<Particles> trailVfx;
  std::string featherVfxTemplet;

  int shownFlights = 0;
  TableauSlot destination;
};

DESCRIBE(FlyingCardController) {
  type.From<BlockerCardController>().FIELD(wings).FIELD(leftWing).FIELD(rightWing).FIELD(trailVfx).FIELD(
      featherVfxTemplet);
}
COMPONENT(FlyingCardController).Method<&FlyingCardController::ShowPresentFace>("ShowPresentFace");

// A cloud on the mat. The rules take a used one away without a word, so its object stays and only hides.
class FlyingLocationCardController final : public SpecialCardControllerOf<FlyingLocationCard> {
 public:
  static void Describe(base::Describing<FlyingLocationCardController>& type);

 private:
  void OnActivate() override {
    View().ShowMeshRenderer(false);
    View().SetIsClickable(false);
  }

  // The tableau is asked anew at each call, so a cloud that an undo puts back drifts again.
  void FollowRules() override { KeepPlaying(*cloud, Simulator().Tableau().Contains(Card()) ? "Drift" : "Vanish"); }

  Ref<Animator> cloud;
};

DESCRIBE(FlyingLocationCardController) {
  type.From<SpecialCardController>().FIELD(cloud);
}
COMPONENT(FlyingLocationCardController);

}  // namespace special_cards
