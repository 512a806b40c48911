#pragma once

#include "base/enum.h"

namespace rules {

ENUM(DrawCardReason, Draw = 0, HoldSlot = 1, Consumed = 2, Booster = 3);
ENUM(ActivateCardReason, User = 0, Colorbomb = 1, SodaCannonCard = 2, UFO = 3, StickyHandCard = 4);
ENUM(DestroyCardReason, UFO = 0, ColorbombCard = 1, Colorbomb = 2, MultiLockCard = 3, Bomb = 4, MysteryCard = 5,
     UfoRepairCard = 6, UfoCrashedCard = 7, FlyingCard = 8, BombCard = 9, LollipopCard = 10, SodaCannonCard = 11);
// Where a card that joins the stock pile comes from. Egp is the purchase of more cards when the stock has run out.
ENUM(CardRewardOrigin, InitialCards = 0, Streaks = 1, Egp = 2, Boosters = 3, OnFire = 4);

constexpr bool IsBooster(DestroyCardReason reason) {
  using enum DestroyCardReason;
  return reason == UFO || reason == Colorbomb || reason == LollipopCard;
}

// A blast hits several cards at once.
constexpr bool IsBlast(DestroyCardReason reason) {
  using enum DestroyCardReason;
  return reason == UFO || reason == Colorbomb || reason == SodaCannonCard;
}
constexpr bool IsBlast(ActivateCardReason reason) {
  using enum ActivateCardReason;
  return reason == UFO || reason == Colorbomb || reason == SodaCannonCard;
}

}  // namespace rules
