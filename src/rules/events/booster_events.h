#pragma once

// The hold slot, wildcards and the lollipop hammer.
#include <string>

#include "rules/cards/card_fwd.h"
#include "rules/economy/currency.h"

namespace rules {

struct CardHeldEvent {
  CardPtr Card;
  std::string ToString() const;
};

struct CardUnHeldEvent {
  CardPtr Card;
  bool BlockWhileAnimating = false;
  std::string ToString() const;
};

struct CardHeldDestroyedEvent {
  CardPtr Card;
  std::string ToString() const;
};

// The held card is about to return, so that this card can be played onto it.
struct CardUnheldToClearEvent {
  explicit CardUnheldToClearEvent(CardPtr cardToClear);

  CardPtr CardToClear;
  std::string ToString() const;
};

struct WildcardReadyToBePlayedEvent {
  CardPtr Wildcard;
  CardPtr PrevWildcard;
};

// The defaults describe a wildcard that came from the stock pile or the tableau.
struct WildcardPlayedEvent {
  CardPtr Wildcard;
  Currency Cost{};
  bool IsEgp = false;
  bool FromWildcardSpot = false;
  int Multiplier = 1;
  float Discount = 1;
};

struct LollipopReadyToBePlayedEvent {
  CardPtr Lollipop;
};

// The hammer has come onto the discard pile.
struct LollipopCardPlayedEvent {
  CardPtr LollipopCard;
  Currency Cost{};
  bool IsEgp = false;
  int Multiplier = 1;
  float Discount = 1;
};

// The hammer hits. There is no card when it hits the squatter in the hold slot.
struct LollipopCardUsedEvent {
  CardPtr CardToDestroy;
  CardPtr LollipopCard;
  bool IsTargetInHoldSlot = false;
};

// A wildcard on the discard pile is about to be used up.
struct TriggerSwedishFishEvent {
  CardPtr CardToConsume;
  CardPtr CardTriggeringConsumption;
};

}  // namespace rules
