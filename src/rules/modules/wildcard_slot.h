#pragma once

#include "rules/simulator/simulator_part.h"

namespace rules {

// Offers the player a wildcard, one at a time: the next comes when the last is neither on top of the pile nor held.
class WildcardSlot final : public SimulatorModule {
 public:
  explicit WildcardSlot(DuvedodozSimulator& simulator);

  int Count() const { return static_cast<int>(wildcards.size()); }
  // The one that was offered last, also when it has been played.
  const CardPtr& CurrentWildCardInSlot() const { return current; }
  // From when it is taken out until the next is offered.
  bool IsWildcardInPlay() const { return isWildcardInPlay; }
  bool IsCurrentWildcardOnTheTable() const;

  void Push(CardPtr wildcard);
  CardPtr Pop();

 private:
  void OfferIfDue();

  Cards wildcards;
  CardPtr current;
  bool isWildcardInPlay = false;
};

}  // namespace rules
