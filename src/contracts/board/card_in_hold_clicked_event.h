#pragma once

namespace board {

// Stands apart from the mat's other events because it has a sound.
struct CardInHoldClickedEvent {
  bool IsMouseDown = true;
};

}  // namespace board
