/*
 * Keeps the idle hand on a sticky hand card in step with the rules, and passes the show to a
 * StickyArm when the card is activated. ShowHand switches the hand and the room for it on the face
 * together. The hand goes when the arm reports that it leaves, and an undo brings it back.
 */
#include "board/mat/mat_controller.h"
#include "contracts/audio/audio_events.h"
#include "engine/animation/animator.h"
#include "engine/core/registry.h"
#include "rules/events/special_card_events.h"
#include "rules/events/undo.h"
#include "rules/special/sticky_hand/sticky_hand_card.h"
#include "special_cards/common/card_effects.h"
#include "special_cards/common/special_card_controller.h"
#include "special_cards/sticky_hand/sticky_arm.h"

namespace special_cards {

using namespace engine;
namespace AudioEvents = audio::AudioEvents;

// The hand on the card droops while it is covered, waves when it is free, and leaves the card to grab another.
class StickyHandCardController final : public SpecialCardControllerOf<rules::StickyHandCard> {
 public:
  static void Describe(base::Describing<StickyHandCardController>& type);

  void TriggerCannotPlayACard() override {
    CardController::TriggerCannotPlayACard();
    AudioEvents::StickyCardTap.Trigger();
  }

 private:
  void OnActivate() override {
    ShowHand(true);
    Listen<&StickyHandCardController::OnActivating>(this);
    Listen<&StickyHandCardController::OnActivatingUndone>(this);
  }

  void OnCardFlipped() override {
    if (Card()->IsFacingUp()) AudioEvents::StickyCardAppear.Trigger();
  }

  void FollowRules() override {
    // Elsewhere the hand is left alone; otherwise the next line would bring back a hand that has
    // already left its card.
    if (!IsOnTableau()) return;
    if (!idleHand->Owner().IsActive()) ShowHand(true);
    const bool isDull = idleHand->State() == Key("Dull");
    // The two flags are equal just when the clip is wrong: dull though uncovered, or not dull
    // though covered. In the other cases nothing is played, so a fitting clip is not restarted.
    if (isDull == IsUncovered()) idleHand->Play(isDull ? "Wave" : "Dull");
  }

  void ShowHand(bool isShown) {
    idleHand->Owner().SetActive(isShown);
    MakeRoomOnFace(isShown);
  }

  void OnActivating(const rules::StickyHandCardActivatingEvent& event) {
    if (!IsMine(event.StickyHand)) return;
    const Ref<CardController> otherCard = Mat().TryGetCardController(event.OtherCardToClear);
    // Without a view of the other card there is nothing to reach for, so the hand vanishes without
    // an arm.
    if (!otherCard) return ShowHand(false);
    // The arm may call back after this card is gone, hence the checked Ref instead of a bare
    // pointer.
    StartShowOn(*this, armTemplet)->Get<StickyArm>()->Grab(*this, *otherCard, [self = Ref(this)] {
      if (self) self->ShowHand(false);
    });
  }

  void OnActivatingUndone(const rules::Undo<rules::StickyHandCardActivatingEvent>& undo) {
    if (!IsMine(undo.Event.StickyHand)) return;
    ShowHand(true);
    AudioEvents::StickyCardAppear.Trigger();
  }

  Ref<Animator> idleHand;
  std::string armTemplet;
};

DESCRIBE(StickyHandCardController) {
  type.From<SpecialCardController>().FIELD(idleHand).FIELD(armTemplet);
}
COMPONENT(StickyHandCardController);

}  // namespace special_cards
