#include "engine/core/registry.h"
#include "engine/drawing/renderer.h"
#include "engine/widgets/label.h"
#include "engine_support/resources/required_resource.h"
#include "rules/events/special_card_events.h"
#include "rules/special/shifter/shifter_card.h"
#include "special_cards/common/blocker_card_controller.h"
#include "special_cards/common/clips.h"

namespace special_cards {

using namespace engine;
using namespace rules;
using board::CardFaces;

// While it is uncovered its corner is rolled up, and the next card peeks out. With each turn the old face peels off.
class ShifterCardController final : public BlockerCardControllerOf<ShifterCard> {
 public:
  static void Describe(base::Describing<ShifterCardController>& type);

  void UndoTriggerBlockerOnce() override {
    FlushAnimationQueue();
    EnqueueShift(UndoShiftFlow(Card()->GetRankAndSuit()), Card()->GetRankAndSuit(), Card()->PreviewRankAndSuit());
  }

  void TriggerCannotPlayACard() override {
    ShowToolTip();
    BlockerCardController::TriggerCannotPlayACard();
  }

 private:
  void OnActivate() override {
    Listen<&ShifterCardController::OnShifted>(this);
    KeepWhileActivated(View().OnAnimationStarted.Subscribe([this](board::CardAnimationId id, bool /*playBackwards*/) {
      if (id == board::CardAnimationId::TableauToDiscardPile) FlushAnimationQueue();
    }));
    FollowRules();
  }

  void FollowRules() override {
    MakeRoomOnFace(IsOnTableau());
    View().ShowFace(Card()->GetRankAndSuit());
    ShowPreview(Card()->PreviewRankAndSuit());
    peel->Owner().SetActive(false);
    corner->Owner().SetActive(IsOnTableau());
    if (!IsOnTableau()) return;
    if (!IsUncovered()) return KeepPlaying(*corner, "Covered");
    if (corner->State() != Key("Idle")) KeepPlaying(*corner, "Reveal");
  }

  void ShowPreview(RankAndSuit next) {
    if (std::exchange(viewPreview, next) == next) return;
    previewGround->SetSprite(
        engine_support::Resource<Sprite>(IsRed(next.Suit) ? "shifter-preview-red" : "shifter-preview-black"));
    previewSuit->SetSprite(CardFaces::SuitSign(next.Suit));
    previewRank->SetStyle(CardFaces::RankStyle(next.Suit, next.Rank == CardRank::N10 ? 48 : 62));
    previewRank->SetText(CardFaces::RankText(next.Rank));
  }

  // The rules may be turns ahead by the time it is shown, so the values are those of the event.
  void OnShifted(const ShifterCardShiftedEvent& event) {
    if (!IsMine(event.Card)) return;
    EnqueueShift(ShiftFlow(event.RankAndSuitAfterShift), event.RankAndSuitAfterShift, event.PreviewAfterShift);
  }

  void EnqueueShift(base::Routine flow, RankAndSuit face, RankAndSuit next) {
    EnqueueAnimation(std::move(flow), [this, face, next] {
      View().ShowFace(face);
      ShowPreview(next);
      peel->Owner().SetActive(false);
      corner->Play("Reveal");
    });
  }

  base::Routine ShiftFlow(RankAndSuit face) {
    peel->SetSprite(View().Mesh().Front());
    View().ShowFace(face);
    co_yield PlayPeel("Shift");
  }

  // The face that the undo brings back settles over the present one.
  base::Routine UndoShiftFlow(RankAndSuit face) {
    peel->SetSprite(CardFaces::Of(face, CrowdedFace()));
    co_yield PlayPeel("UndoShift");
  }

  Wait PlayPeel(Key clip) {
    peel->Owner().SetActive(true);
    return PlayClip(*corner, clip);
  }

  Ref<Animator> corner;
  // A second face, which lies over the card's own during a shift.
  Ref<SpriteRenderer> peel;
  Ref<SpriteRenderer> previewGround;
  Ref<SpriteRenderer> previewSuit;
  Ref<Label> previewRank;

  std::optional<RankAndSuit> viewPreview;
};

DESCRIBE(ShifterCardController) {
  type.From<BlockerCardController>()
      .FIELD(corner)
      .FIELD(peel)
      .FIELD(previewGround)
      .FIELD(previewSuit)
      .FIELD(previewRank);
}
COMPONENT(ShifterCardController);

}  // namespace special_cards
