#pragma once

// Packs that are found under cleared cards. Which clear finds one is not part of the seeded game, and an undo does not
// lower the count of clears.

#include <map>

#include "rules/simulator/simulator_part.h"

namespace rules {

class CollectionsModule final : public SimulatorModule {
 public:
  explicit CollectionsModule(DuvedodozSimulator& simulator);

  void Start() override;

 private:
  // Counted from 1; 0 when no pack is hidden.
  int cardNumberToShowPack = 0;
  int numberOfCardsCleared = 0;
};

class StickersModule final : public SimulatorModule {
 public:
  StickersModule(DuvedodozSimulator& simulator, StickerPacks packs);

  void Start() override;
  const StickerPacks& Packs() const { return packs; }

 private:
  StickerPacks packs;
  std::map<int, ItemType> packByCardNumber;
  int numberOfCardsCleared = 0;
};

}  // namespace rules
