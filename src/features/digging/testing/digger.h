/*
 * Gives a test player of any kind the steps that digging tests share: arriving during an event
 * with spoons, opening the board, and clearing squares by their names. The steps build on one
 * another in that order.
 */
#pragma once

#include <fmt/core.h>

#include "app/testing/scripted_player.h"
#include "features/digging/digging_event_popups.h"
#include "features/digging/digging_event_service.h"

namespace digging {

// Twelve hours into an event.
inline const base::DateTime friday = base::DateTime::Utc(2026, 1, 9, 12);

// The square at x 1, y 2 is "Square1_2".
inline std::string NameOfSquare(Coordinates cell) {
  return fmt::format("Square{}_{}", cell.x, cell.y);
}

template <class Player>
class Digger : public Player {
 public:
  static DiggingEventService& Digging() { return Services::DiggingEventService(); }

  void ArriveWith(uint32_t spoons, std::vector<std::string> features = {"digging"}) {
    this->StartAtHome(42, {.features = std::move(features), .date = friday});
    // The event must run before the spoons are given.
    Player::Await("the event", [] { return Digging().IsRunning(); });
    Player::Give(rules::ItemType::DiggingSpoon, spoons);
  }

  static void OpenTheBoard() {
    Player::Tap("DiggingButton/Dish");
    Player::template WaitForPopup<DiggingEventPopup>();
  }

  // It knows where the sweets lie.
  static void DigUntilSoManyAreLeft(size_t squares) {
    // The list is read again after each tap, so a square that needs three taps stays in front
    // until it breaks. The player must have enough spoons, since the loop ends by cleared squares
    // alone.
    while (Digging().ChocolatesCoordinatesLeftToClear().size() > squares) {
      Player::Tap(NameOfSquare(Digging().ChocolatesCoordinatesLeftToClear().front()));
    }
  }
};

}  // namespace digging
