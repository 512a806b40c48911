/*
 * Shows a gate card as a bar whose picture and clip follow the state of the gate. That state comes
 * from the events for a change and its undo, and from FollowRules, and both ways end in
 * UpdateState. It drops a state that is already shown, so the second way to bring the news does
 * not restart the clip.
 */
#include <fmt/core.h>

#include "engine/animation/animator.h"
#include "engine/core/registry.h"
#include "engine/drawing/renderer.h"
#include "engine/drawing/sprite.h"
#include "engine_support/resources/required_resource.h"
#include "rules/events/undo.h"
#include "rules/special/hold_slot_gate/hold_slot_gate_card.h"
#include "special_cards/common/blocker_card_controller.h"

namespace special_cards {

using namespace engine;
using rules::HoldSlotGateState;

// A bar in place of a card. Each state has a clip of its name, and all but Inactive a picture.
class HoldSlotGateCardController final : public BlockerCardControllerOf<rules::HoldSlotGateCard> {
 public:
  static void Describe(base::Describing<HoldSlotGateCardController>& type);

  bool MuteAnimator() const override { return true; }

 private:
  static constexpr Vec3 bigColliderScale{1.25f, 1, 1};

  void OnActivate() override {
    View().ShowMeshRenderer(false);
    // Only x grows, by a quarter; height and depth keep their size.
    if (Card()->IsBig()) View().SetCardColliderSize(View().GetCardColliderSize() * bigColliderScale);
    Listen<&HoldSlotGateCardController::OnHoldSlotGateState>(this);
    Listen<&HoldSlotGateCardController::OnUndoHoldSlotGateState>(this);
  }

  void FollowRules() override { UpdateState(Card()->State()); }

  void OnHoldSlotGateState(const rules::HoldSlotGateStateEvent& event) {
    if (IsMine(event.Card)) UpdateState(event.GateState);
  }

  // It carries the restored state.
  void OnUndoHoldSlotGateState(const rules::Undo<rules::HoldSlotGateStateEvent>& undo) {
    OnHoldSlotGateState(undo.Event);
  }

  void UpdateState(HoldSlotGateState state) {
    if (state == shownState) return;
    // The state that is left decides about the entrance: out of Inactive the clip is Spawned,
    // whatever the new state is, and later changes play the clip of the state's name.
    const bool spawns = std::exchange(shownState, state) == HoldSlotGateState::Inactive;
    // Inactive has no picture to load, so the last one stays on during its clip.
    if (state != HoldSlotGateState::Inactive)
      gateSpriteRenderer->SetSprite(engine_support::Resource<Sprite>(PictureOf(state)));
    gateAnimator->Play(spawns ? "Spawned" : base::TextOf(state));
  }

  std::string PictureOf(HoldSlotGateState state) const {
    // A small gate whose condition a red suit meets gives gate-small-red-open when Unlocked and
    // gate-small-red-blocked when Blocked. Any other state but Blocked counts as closed.
    const bool isRed = IsMetBy(Card()->ActivationCondition(), rules::SuitColor::Red);
    const bool isBlocked = state == HoldSlotGateState::Blocked;
    const std::string_view openOrClosed = state == HoldSlotGateState::Unlocked ? "open" : "closed";
    return fmt::format("gate-{}-{}-{}", Card()->IsBig() ? "big" : "small", isRed ? "red" : "black",
                       isBlocked ? "blocked" : openOrClosed);
  }

  Ref<Animator> gateAnimator;
  Ref<SpriteRenderer> gateSpriteRenderer;
  // Matches a gate that has not spawned, so a first call with Inactive plays nothing.
  HoldSlotGateState shownState = HoldSlotGateState::Inactive;
};

DESCRIBE(HoldSlotGateCardController) {
  type.From<BlockerCardController>().FIELD(gateAnimator).FIELD(gateSpriteRenderer);
}
COMPONENT(HoldSlotGateCardController);

}  // namespace special_cards
