#pragma once

#include <memory>
#include <vector>

#include "board/cards/card_highlight.h"
#include "engine_support/coroutines/coroutine.h"

namespace board {

// Highlights cards until it is stopped, as a rule by the WaitForAny that it stands in.
class HighlightCardsAndWaitCoroutine final : public engine_support::Coroutine {
 public:
  explicit HighlightCardsAndWaitCoroutine(engine::Ref<CardController> card)
      : cardHighlight(std::make_unique<CardHighlight>(std::move(card))) {}
  HighlightCardsAndWaitCoroutine(std::vector<engine::Ref<CardController>> cards, bool playFloatingAnimation)
      : cardHighlight(std::make_unique<CardHighlight>(std::move(cards))),
        playFloatingAnimation(playFloatingAnimation) {}

 private:
  void OnStart() override { cardHighlight->Highlight(playFloatingAnimation); }
  void OnStop() override { cardHighlight->ClearHighlight(); }

  std::unique_ptr<CardHighlight> cardHighlight;
  bool playFloatingAnimation = false;
};

}  // namespace board
