/*
 * Instantiates a frame under each card's animated node, so that it goes along with the card, and
 * destroys the frames again on clearing. Highlight picks the template by the kind of card, and
 * ClearHighlight, which the destructor also calls, undoes what the last Highlight did.
 */
#include "board/cards/card_highlight.h"

#include "board/cards/card_controller.h"
#include "engine_support/resources/required_resource.h"
#include "levels/ftue_service.h"
#include "rules/special/hold_slot_gate/hold_slot_gate_card.h"

namespace board {

using namespace engine;

CardHighlight::CardHighlight(Ref<CardController> card) : cards{std::move(card)} {}

CardHighlight::CardHighlight(std::vector<Ref<CardController>> cards) : cards(std::move(cards)) {}

void CardHighlight::Highlight(bool playFloating) {
  // Without this a second call would put another frame on top of the first.
  ClearHighlight();
  playFloatingAnimation = playFloating;
  for (const Ref<CardController>& card : cards) {
    if (!card) continue;
    if (playFloating) card->View().Float(true);
    SceneObject& body = card->View().LocalAnimationTransform().Owner();
    activeHighlights.push_back(engine_support::InstantiateResource<SceneObject>(GetVariantAssetPath(*card), &body));
  }
}

void CardHighlight::ClearHighlight() {
  // The list is emptied before the frames go, so clearing twice does no harm.
  for (const Ref<SceneObject>& frame : std::exchange(activeHighlights, {})) {
    if (frame) frame->Destroy();
  }
  // Cards are told to stop floating only if this highlight made them float.
  if (!std::exchange(playFloatingAnimation, false)) return;
  for (const Ref<CardController>& card : cards) {
    if (card) card->View().Float(false);
  }
}

std::string_view CardHighlight::GetVariantAssetPath(const CardController& card) {
  if (card.Card() && card.Card()->Type() == rules::CardType::LiquoriceCard) return "pre_card_highlight_liquorice";
  if (const auto* gate = rules::As<rules::HoldSlotGateCard>(card.Card())) {
    return gate->IsBig() ? "pre_card_highlight_hold_slot_gate_big" : "pre_card_highlight_hold_slot_gate";
  }
  const auto* ftue = Services::TryGetService<levels::FtueService>();
  return ftue && ftue->ShouldUseStrongHighlight() ? "pre_card_highlight_strong" : "pre_card_highlight_subtle";
}

}  // namespace board
