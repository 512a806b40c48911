#pragma once

#include <vector>

#include "rules/cards/regular_card.h"
#include "rules/simulator/simulator_log.h"

namespace rules {

class Deck;

// Shows a new face, of the other colour, every turn while it is uncovered. After an undo the same faces come again.
class ShifterCard final : public RegularCardWithBlocker {
 public:
  static constexpr CardTypes types{CardType::ShifterCard};

  // The additional data packs the ranks of up to three faces to come, each counted from 1.
  ShifterCard(CardId id, RankAndSuit face, Deck& deck, int additionalData, SimulatorLog logger = SimulatorLog());

  RankAndSuit PreviewRankAndSuit() const { return faces[current + 1]; }
  bool IsTicking() const { return isTicking; }
  void SetTicking(bool value) { isTicking = value; }

  bool IsBlockerActive() const override { return false; }
  void Trigger() override;
  void UndoTrigger() override;
  void Init(DuvedodozSimulator& simulator) override;
  std::string ToString() const override { return "ShifterCard(" + IdAndFace() + ")"; }

 private:
  void EnsurePreview();
  CardSuitDefinition SuitOfNextFace() const { return RandomSuitOf(Opposite(GetColor(faces.back().Suit))); }

  Deck& deck;
  SimulatorLog logger;
  std::vector<RankAndSuit> faces;
  size_t current = 0;
  bool isTicking = false;
};

}  // namespace rules
