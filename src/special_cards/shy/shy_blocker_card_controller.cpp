/*
 * Shows a shy card's creature and keeps its curtain in step with the rules. FollowRules brings the
 * display in line with the card's state after intros and flips, while the event handlers and
 * TriggerBlockerFlow show the turns in between. All of them compare with isClosed, the shape now
 * on show, so that a clip plays only on a real change. Once the creature is eliminated or
 * dispelled, Vanish hides the curtain and gives the room on the face back.
 */
#include "contracts/audio/audio_events.h"
#include "engine/core/registry.h"
#include "rules/events/special_card_events.h"
#include "rules/simulator/duvedodoz_simulator.h"
#include "rules/special/shy/shy_blocker_card.h"
#include "special_cards/common/blocker_card_controller.h"
#include "special_cards/common/clips.h"

namespace special_cards {

using namespace engine;
using namespace rules;
namespace AudioEvents = audio::AudioEvents;

// A creature behind a curtain, which opens and closes in turns and stays closed while the card is covered.
class ShyBlockerCardController final : public BlockerCardControllerOf<ShyBlockerCard> {
 public:
  static void Describe(base::Describing<ShyBlockerCardController>& type);

  void TriggerCannotPlayACard() override {
    if (!Card()->IsDispelled()) AudioEvents::ShyCardTap.Trigger();
    BlockerCardController::TriggerCannotPlayACard();
  }

  void UndoTriggerBlockerOnce() override {
    // The outcome belongs to the turn that is being undone. Without it, a flow that still runs
    // falls back on the card's own state.
    pendingOutcome.reset();
    FlushOnlyOldAnimations();
  }

 private:
  void OnActivate() override {
    Listen<&ShyBlockerCardController::OnBlockerTriggered>(this);
    Listen<&ShyBlockerCardController::OnBlockerEliminated>(this);
    Listen<&ShyBlockerCardController::OnShyCardDispelled>(this);
    Listen<&ShyBlockerCardController::OnClearingLinkedCards>(this);
    Listen<&ShyBlockerCardController::OnStickyHandCardActivating>(this);
    MakeRoomOnFace(HasCreature());
  }

  void OnIntroAnimationFinished() override { FollowRules(); }
  void OnCardFlipped() override { FollowRules(); }

  void FollowRules() override {
    MakeRoomOnFace(HasCreature());
    if (!HasCreature() || !Card()->IsFacingUp()) return curtain->Owner().SetActive(false);
    const bool shouldBeClosed = IsBlockerActive() || !IsUncovered();
    if (IsCreatureShown()) return ShowShape(shouldBeClosed);
    // A hidden creature doesn't appear in the middle of another animation, a flip excepted. One
    // that is already shown has only its curtain moved, above.
    if (!HasAnimationPending() || IsPlayingFlipAnimation()) BlockerAppear(shouldBeClosed);
  }

  bool HasCreature() const { return IsOnTableau() && !Card()->IsDispelled(); }
  bool IsCreatureShown() const { return curtain->Owner().IsActive(); }

  void BlockerAppear(bool closed) {
    isClosed = closed;
    curtain->Owner().SetActive(true);
    curtain->Play(closed ? "Closed" : "Open");
    curtain->Play("Spawn");
    // A covered card gets its closed curtain without sound or effect.
    if (!IsUncovered()) return;
    (Simulator().HasStarted() ? AudioEvents::ShyCardAppear : AudioEvents::ShyCardIntroAppear).Trigger();
    InstantiateVfx(appearVfx, true, 1);
  }

  void ShowShape(bool closed) {
    // Nothing is recorded while the creature is hidden, as the exchange is reached only when it is
    // shown. Asking for the present shape again plays no clip.
    if (IsCreatureShown() && std::exchange(isClosed, closed) != closed) curtain->Play(closed ? "Closing" : "Opening");
  }

  void OnBlockerTriggered(const BlockerTriggeredEvent& event) {
    if (IsMine(event.Blocker)) pendingOutcome = event.BlockerActiveAfterTrigger;
  }

  // Of the turns that arrive together only the last is shown.
  base::Routine TriggerBlockerFlow() override {
    // The frame's wait lets later events overwrite pendingOutcome. If two come together, the first
    // opening and the second closing, only closed is left, and a curtain that is closed already
    // doesn't move. A second flow finds the outcome used up and asks the card.
    co_yield base::nextFrame;
    ShowShape(std::exchange(pendingOutcome, std::nullopt).value_or(Card()->IsBlockerActiveIgnoringDispel()));
  }

  // A pair counts as two turns. The first is shown as its first card sets off, so that they don't cancel out unseen.
  void OnClearingLinkedCards(const ClearingLinkedCardsEvent& /*event*/) {
    // An open curtain closes here with the first card of the pair, and the flow opens it again for
    // the second.
    if (Card()->IsTicking()) ShowShape(!isClosed);
  }

  void OnStickyHandCardActivating(const StickyHandCardActivatingEvent& event) {
    if (IsMine(event.OtherCardToClear)) ShowShape(Card()->IsBlockerActiveIgnoringDispel());
  }

  void OnBlockerEliminated(const ShyBlockerCardEliminatedEvent& event) {
    if (IsMine(event.Card)) Vanish();
  }

  void OnShyCardDispelled(const BlockerDispelledEvent& event) {
    if (IsMine(event.Blocker)) Vanish();
  }

  void Vanish() {
    // Elimination and dispelling both lead here. The check keeps the sound and the effect from
    // being played twice.
    if (!IsCreatureShown()) return;
    curtain->Owner().SetActive(false);
    MakeRoomOnFace(false);
    AudioEvents::ShyCardDisappear.Trigger();
    InstantiateVfx(destroyVfx, false);
  }

  Ref<Animator> curtain;
  std::string appearVfx;
  std::string destroyVfx;

  // As it is shown.
  bool isClosed = false;
  std::optional<bool> pendingOutcome;
};

DESCRIBE(ShyBlockerCardController) {
  type.From<BlockerCardController>().FIELD(curtain).FIELD(appearVfx).FIELD(destroyVfx);
}
COMPONENT(ShyBlockerCardController);

}  // namespace special_cards
