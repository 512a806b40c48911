#pragma once

#include "rules/addons/addon.h"

namespace rules {

// Counts down, and then replaces its card with penalty cards that fill the tableau's first empty slots.
class BombAddon final : public IAddon {
 public:
  BombAddon(int penaltyCardsAmount, int currentTurnsToExplode)
      : penaltyCardsAmount(penaltyCardsAmount), currentTurnsToExplode(currentTurnsToExplode) {}

  AddonType Type() const override { return AddonType::Bomb; }
  std::shared_ptr<IAddon> Clone() const override {
    return std::make_shared<BombAddon>(penaltyCardsAmount, currentTurnsToExplode);
  }

  int CurrentTurnsToExplode() const { return currentTurnsToExplode; }
  int PenaltyCardsAmount() const { return penaltyCardsAmount; }
  // Does nothing while the addon is inactive.
  void Tick();

  // For a tick that does not explode, and for every undo of a tick.
  base::Handlers<> TicksChanged;

 private:
  void OnTickDone();
  void OnTickUndone();

  int penaltyCardsAmount;
  int currentTurnsToExplode;
};

}  // namespace rules
