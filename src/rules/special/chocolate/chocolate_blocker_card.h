#pragma once

#include "rules/cards/activation_condition.h"
#include "rules/cards/regular_card.h"

namespace rules {

// A card under chocolate, which melts when a card of its suit leaves the tableau, or when a wildcard hits it.
class ChocolateBlockerCard final : public RegularCardWithBlocker {
 public:
  static constexpr CardTypes types{CardType::ChocolateCard};

  // The condition must name one suit.
  ChocolateBlockerCard(CardId id, RankAndSuit face, rules::ActivationCondition condition);

  rules::ActivationCondition ActivationCondition() const { return condition; }
  // Suit cards and strict colour cards stand for both suits of their colour.
  bool IsTriggeredBy(CardRef card) const;
  bool IsTriggeredBy(CardSuit suit) const { return isBlockerActive && IsMetBy(condition, suit); }

  bool IsBlockerActive() const override { return isBlockerActive; }
  void Trigger() override { isBlockerActive = false; }
  void UndoTrigger() override { isBlockerActive = true; }
  bool CanBeActivated(const Tableau& tableau, const HoldSlot& holdSlot, CardRef lastDiscardedCard) const override;
  void Init(DuvedodozSimulator& simulator) override;
  std::string ToString() const override;

 private:
  rules::ActivationCondition condition;
  bool isBlockerActive = true;
};

}  // namespace rules
