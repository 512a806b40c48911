#pragma once

#include "engine/core/object.h"

namespace board {

class CardController;

// The mat has made an object for a card, and has not placed it yet.
struct CardShownEvent {
  engine::Ref<CardController> Card;
};

}  // namespace board
