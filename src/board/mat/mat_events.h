#pragma once

// What the player has tapped, and what the piles have finished showing.

#include "board/cards/card_animation.h"
#include "contracts/board/card_in_hold_clicked_event.h"
#include "engine/core/object.h"
#include "rules/cards/card_fwd.h"

namespace board {

class CardController;

struct CardInTableauClickedEvent {
  bool IsMouseDown = true;
  engine::Ref<CardController> FoundCard = {};
};

struct CardInDeckClickedEvent {
  bool IsMouseDown = true;
  engine::Ref<CardController> FoundCard = {};
};

struct CardInDiscardPileClickedEvent {
  bool IsMouseDown = true;
};

struct CardInWildcardSpotClickedEvent {
  bool IsMouseDown = true;
  engine::Ref<CardController> TargetCardController = {};
};

struct CardInLollipopSpotClickedEvent {
  bool IsMouseDown = true;
  engine::Ref<CardController> TargetCardController = {};
};

struct CardClickInputBlockedEvent {
  engine::Ref<CardController> Controller;
  CardMatLocation Location{};
};

struct LockedStockPileClickedEvent {};

// A tapped card, while the cursor forwards taps.
struct RaycastTargetReceivedEvent {
  engine::Ref<CardController> targetCardController;
};

// A tap that hit no card.
struct MatClickedEvent {
  bool MouseDown = true;
};

// A card has landed on the discard pile. Its Undo says that one has left it and arrived elsewhere.
struct CardPushedToDiscardPileEvent {
  rules::CardPtr Card;
};

// Nothing in the rules does this yet.
struct CardPushedOutOfScreenEvent {
  rules::CardPtr Card;
  float AngleInDegrees = 0;
  bool SilentMode = false;
};

}  // namespace board
