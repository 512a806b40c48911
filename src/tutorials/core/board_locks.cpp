/*
 * Puts a lesson's locks on the mat's cursor, the stock pile and two buttons, and works out from
 * them and the simulator whether the player can still do something. Location locks are read back
 * from the cursor, while the shut stock and the card type lock are also noted in flags. Either
 * button may be missing, but apart from LiftAll, what touches the mat needs it to exist.
 */
#include "tutorials/core/board_locks.h"

#include <algorithm>

#include "board/mat/mat_cursor_controller.h"
#include "board/piles/stock_pile_controller.h"
#include "hud/buttons/hold_button.h"
#include "hud/buttons/undo_button.h"
#include "rules/cards/lollipop_card.h"
#include "rules/simulator/duvedodoz_simulator.h"

namespace tutorials {

using engine::SceneObject;
using engine::Which;
using Location = BoardLocks::Location;

BoardLocks::BoardLocks(engine::Ref<board::MatController> mat)
    : mat(std::move(mat)),
      holdButton(SceneObject::FindFirst<hud::CoreUIHoldCardButtonView>(Which::All)),
      undoButton(SceneObject::FindFirst<hud::CoreUIUndoButtonView>(Which::All)) {}

void BoardLocks::Lock(Location location, bool isLocked) {
  mat->Cursor().LockCardLocationInput(location, isLocked);
}

void BoardLocks::OpenOnly(const std::vector<Location>& locations) {
  mat->Cursor().LockAllCardLocationsExcept(locations);
  // Reads the cursor's new state, so it must follow the call above: without DiscardPile in the
  // list, the button is blocked.
  BlockHoldButton(!IsOpen(Location::DiscardPile));
}

void BoardLocks::OpenOnly(rules::CardType type) {
  mat->Cursor().LockAllCardsExceptType(type);
  // Noted because the cursor is asked only about one type at a time, which would not tell
  // AreAnySet whether such a lock exists.
  locksCardTypes = true;
}

void BoardLocks::LockHolding(bool isLocked) {
  Lock(Location::DiscardPile, isLocked);
  Lock(Location::HoldSpot, isLocked);
  BlockHoldButton(isLocked);
}

void BoardLocks::BlockHoldButton(bool isBlocked) {
  if (holdButton) holdButton->SetInputBlocked(isBlocked);
}

void BoardLocks::LockUndo(bool isLocked) {
  if (undoButton) undoButton->SetInteractable(!isLocked);
}

void BoardLocks::ShutStock(bool isShut) {
  isStockShut = isShut;
  mat->StockPile().LockForLesson(isShut);
}

void BoardLocks::LiftAll() {
  if (!mat) return;
  mat->Cursor().UnlockAllCardLocationInput();
  mat->Cursor().UnlockAllCardTypes();
  locksCardTypes = false;
  BlockHoldButton(false);
  LockUndo(false);
  ShutStock(false);
}

bool BoardLocks::IsOpen(Location location) const {
  return !mat->Cursor().IsLocationLocked(location);
}

bool BoardLocks::IsOpen(rules::CardRef card, Location location) const {
  // A null card counts as not open, so callers may pass one.
  return card && IsOpen(location) && !mat->Cursor().IsCardTypeLocked(card->Type());
}

// A locked undo button alone does not count.
bool BoardLocks::AreAnySet() const {
  const auto isLocked = [this](Location location) { return !IsOpen(location); };
  return isStockShut || locksCardTypes || std::ranges::any_of(base::ValuesOf<Location>(), isLocked);
}

bool BoardLocks::LeaveAClear() const {
  const rules::DuvedodozSimulator& game = mat->Simulator();
  // It takes every tap, whatever is locked.
  if (rules::Is<rules::LollipopCard>(game.DiscardPile().TopCard())) return true;
  // A held wildcard serves only when it is taken back.
  const auto isOpen = [&](const rules::CardPtr& card) {
    // With the hold spot locked, a card counts only if the simulator takes a tap on it as things
    // stand.
    return IsOpen(card, Location::Tableau) && (IsOpen(Location::HoldSpot) || game.TakesATap(card));
  };
  if (std::ranges::any_of(game.GetAllCardsThatCanBeActivated(), isOpen)) return true;
  return IsOpen(Location::Tableau) && IsOpen(Location::DiscardPile) && game.HoldSlot().ShouldBePlayed();
}

bool BoardLocks::LeaveAMove() const {
  if (LeaveAClear()) return true;
  const rules::DuvedodozSimulator& game = mat->Simulator();
  // ShutStock leaves the location lock alone, so the pile and its location are both asked.
  const bool canDraw = !game.StockPile().IsEmpty() && !mat->StockPile().IsLocked();
  if (canDraw && IsOpen(game.StockPile().TopCard(), Location::StockPile)) return true;
  // With a card in the slot, the answer rests on that card alone. Only an empty slot leaves room
  // for holding the top discard.
  if (!game.HoldSlot().IsEmpty()) return IsOpen(game.HoldSlot().CurrentlyHeldCard(), Location::HoldSpot);
  return game.LevelData().IsHoldAllowed() && IsOpen(game.DiscardPile().TopCard(), Location::DiscardPile);
}

}  // namespace tutorials
