/*
 * Carries a hidden card and a flag that says whether the mystery is still closed. Triggering only
 * clears that flag; the swap on the tableau is done by a separate action, which reads the hidden
 * card from here.
 */
#pragma once

#include "rules/cards/card.h"

namespace rules {

// Hides another card, which takes its place when the player opens it.
class MysteryCard final : public ICard, public IBlockerCard {
 public:
  static constexpr CardTypes types{CardType::MysteryCard};

  MysteryCard(CardId id, CardPtr cardToReveal) : ICard(id, CardType::MysteryCard), hiddenCard(std::move(cardToReveal)) {
    // Turned up while still hidden, so that it already lies open when it takes the slot.
    if (auto* flippable = As<IFlippableCard>(hiddenCard)) flippable->SetIsFacingUp(true);
  }

  const CardPtr& HiddenCard() const { return hiddenCard; }

  bool IsBlockerActive() const override { return isBlockerActive; }
  void Trigger() override { isBlockerActive = false; }
  void UndoTrigger() override { isBlockerActive = true; }
  std::string ToString() const override { return "MysteryCard(" + Id().ToString() + ")"; }

 private:
  CardPtr hiddenCard;
  bool isBlockerActive = true;
};

}  // namespace rules
