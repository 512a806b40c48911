#pragma once

#include "rules/dealing/rigged_regular_card.h"
#include "rules/simulator/simulator_part.h"

namespace rules {

// Decides whether a drawn card is made to fit. The chance follows a list, one step for each draw that brought nothing.
// After a purchase of cards (an EGP) a second list holds, until one of the bought cards has fitted.
class DifficultyManagementModule final : public SimulatorModule {
 public:
  DifficultyManagementModule(DuvedodozSimulator& simulator, int levelOrdinal);

  // For a card's first draw.
  bool ShouldRig(const RiggedRegularCard& card);
  // For a card that is drawn again after an undo.
  void RecordRedraw() { Record(true, true); }

  int GetNextRiggingChanceInPercentage() const;
  int RiggedChanceIndex() const { return progress.chanceIndex; }
  int RiggedCards() const { return riggedCards; }

 private:
  struct Progress {
    int chanceIndex = 0;
    bool isInEgpMode = false;
    bool egpMatchFound = false;
  };

  void Record(bool cardRiggedOrMatching, bool alreadyRigged);
  void OnCardsBought();
  void OnUndoCardDrawn(const CardPtr& card);

  base::Random random;
  std::vector<int32_t> drawRiggingChances;
  std::vector<int32_t> egpRiggingChances;
  EgpRiggingMode egpRiggingMode;
  Progress progress;
  // As it was before each draw.
  std::vector<Progress> history;
  int riggedCards = 0;
};

}  // namespace rules
