#pragma once

#include <vector>

#include "board/mat/mat_controller.h"

namespace hud {
class CoreUIHoldCardButtonView;
class CoreUIUndoButtonView;
}  // namespace hud

namespace tutorials {

// Everything that a lesson can keep the player from doing, so that it can be lifted in one go, and so that somebody
// knows whether a move is left.
class BoardLocks {
 public:
  using Location = board::CardMatLocation;

  explicit BoardLocks(engine::Ref<board::MatController> mat);

  void Lock(Location location, bool isLocked = true);
  void Open(Location location) { Lock(location, false); }
  // Everything else is locked. The hold button goes with the discard pile.
  void OpenOnly(const std::vector<Location>& locations);
  void OpenOnly(rules::CardType type);
  // The discard pile, the held card and the hold button together.
  void LockHolding(bool isLocked);
  void LockUndo(bool isLocked);
  // Unlike its locked location, this answers a tap: the top card shakes its head.
  void ShutStock(bool isShut);
  // The board may be gone.
  void LiftAll();

  bool AreAnySet() const;
  // Without paying, and at the most by way of the hold slot.
  bool LeaveAClear() const;
  bool LeaveAMove() const;

 private:
  bool IsOpen(Location location) const;
  bool IsOpen(rules::CardRef card, Location location) const;
  void BlockHoldButton(bool isBlocked);

  engine::Ref<board::MatController> mat;
  engine::Ref<hud::CoreUIHoldCardButtonView> holdButton;
  engine::Ref<hud::CoreUIUndoButtonView> undoButton;
  bool isStockShut = false;
  bool locksCardTypes = false;
};

}  // namespace tutorials
