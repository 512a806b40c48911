#pragma once

#include "rules/cards/card.h"

namespace rules {

// A booster that hits three uncovered cards before the game begins.
class UfoCard final : public IFlippableCard {
 public:
  static constexpr CardTypes types{CardType::UfoCard};

  explicit UfoCard(CardId id) : IFlippableCard(id, CardType::UfoCard) { SetIsFacingUp(true); }

  // Of a link it takes only the first card, which brings the other along.
  static bool CanTrigger(CardRef card);
};

// A UFO on the tableau that flies once all its repair cards are collected.
class UfoCrashCard final : public ICard {
 public:
  static constexpr CardTypes types{CardType::UfoCrashedCard};

  explicit UfoCrashCard(CardId id) : ICard(id, CardType::UfoCrashedCard) {}

  bool CanBeActivated(const Tableau&, const HoldSlot&, CardRef) const override { return false; }
  void Init(DuvedodozSimulator& simulator) override;
};

// A piece of the crashed UFO. The tableau never turns it: its view does.
class UfoRepairCard final : public ICard {
 public:
  static constexpr CardTypes types{CardType::UfoRepairCard};

  UfoRepairCard(CardId id, RankAndSuit face) : ICard(id, CardType::UfoRepairCard), face(face) {}

  CardRank Rank() const { return face.Rank; }
  CardSuit Suit() const { return face.Suit; }
  void FaceUp() { isFacingUp = true; }
  void SetActivatable(bool value) { canBeActivated = value; }

  bool IsFacingUp() const override { return isFacingUp; }
  bool CanBeActivated(const Tableau& tableau, const HoldSlot& holdSlot, CardRef lastDiscardedCard) const override {
    return canBeActivated && ICard::CanBeActivated(tableau, holdSlot, lastDiscardedCard);
  }
  std::string ToString() const override { return "UfoRepairCard(Id=" + Id().ToString() + ")"; }

 private:
  RankAndSuit face;
  bool isFacingUp = false;
  bool canBeActivated = true;
};

}  // namespace rules
