#pragma once

#include "rules/cards/card.h"

namespace rules {

// Fills up with the cleared cards of its colour, and then sweeps the tableau in its direction. It is never played.
class SodaCannonCard final : public IFlippableCard, public IBlockerCard {
 public:
  static constexpr CardTypes types{CardType::SodaCannonCard};

  SodaCannonCard(CardId id, int counter, SuitColor color, CardDirection direction)
      : IFlippableCard(id, CardType::SodaCannonCard), counter(counter), color(color), direction(direction) {}

  static bool CanTrigger(CardRef card);

  // The cards that it still needs.
  int Counter() const { return counter; }
  SuitColor Color() const { return color; }
  CardDirection Direction() const { return direction; }
  // It has been uncovered and shows as a cannon.
  bool Spawned() const { return spawned; }
  void SetSpawned(bool value) { spawned = value; }
  // It is firing or has fired.
  bool Activated() const { return activated; }
  void SetActivated(bool value) { activated = value; }

  bool IsBlockerActive() const override { return IsFacingUp() && counter > 0; }
  void Trigger() override { --counter; }
  void UndoTrigger() override { ++counter; }
  bool CanBeActivated(const Tableau&, const HoldSlot&, CardRef) const override { return false; }
  void Init(DuvedodozSimulator& simulator) override;
  std::string ToString() const override;

 private:
  int counter;
  SuitColor color;
  CardDirection direction;
  bool spawned = false;
  bool activated = false;
};

}  // namespace rules
