#pragma once

#include "rules/simulator/simulator_part.h"
#include "rules/special/chocolate/chocolate_blocker_card.h"

namespace rules {

// For each card that leaves the tableau, melts the leftmost uncovered chocolate of its suit.
class ChocolateModule final : public SimulatorModule {
 public:
  explicit ChocolateModule(DuvedodozSimulator& simulator);

  void Start() override { chocolates = tableau.GetCardsOfTypeFromTheLeft<ChocolateBlockerCard>(); }
  bool IsAnyChocoBlockerActive() const;

 private:
  void Join(const CardPtr& card);
  // With a suit, the card counts as one of that suit.
  void Melt(const CardPtr& card, const Cards& cardsOnTop, std::optional<CardSuit> suit = {});

  std::vector<std::shared_ptr<ChocolateBlockerCard>> chocolates;
};

}  // namespace rules
