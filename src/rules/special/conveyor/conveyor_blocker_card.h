/*
 * Holds a card whose direction is fixed and whose rank is its only moving state. Trigger stores
 * what GetNextRank computes, and UndoTrigger reverses it.
 */
#pragma once

#include "rules/cards/regular_card.h"

namespace rules {

// Its rank moves one step every turn while it is uncovered.
class ConveyorBlockerCard final : public RegularCardWithBlocker {
 public:
  static constexpr CardTypes types{CardType::ConveyorCard};

  ConveyorBlockerCard(CardId id, RankAndSuit face, rules::ConveyorType conveyorType)
      : RegularCardWithBlocker(id, CardType::ConveyorCard, face), conveyorType(conveyorType) {}

  rules::ConveyorType ConveyorType() const { return conveyorType; }
  CardRank GetNextRank() const { return GetNextRank(conveyorType); }
  // Takes the direction as an argument, so a caller can ask for either step without changing the
  // card.
  CardRank GetNextRank(rules::ConveyorType conveyor) const;

  // It never blocks play; the blocker base gives it the Trigger and UndoTrigger pair that the
  // module's action works with.
  bool IsBlockerActive() const override { return false; }
  void Trigger() override { SetRank(GetNextRank()); }
  void UndoTrigger() override;
  void Init(DuvedodozSimulator& simulator) override;
  std::string ToString() const override { return "ConveyorBlockerCard(" + IdAndFace("Activated by ") + ")"; }

 private:
  rules::ConveyorType conveyorType;
};

}  // namespace rules
