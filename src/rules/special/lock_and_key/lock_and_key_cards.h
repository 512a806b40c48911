/*
 * Two cards that are matched by colour. A lock refuses every attempt to play it, while a key only
 * answers whether it fits a given lock; taking either off the tableau is left to the actions.
 */
#pragma once

#include "rules/cards/card.h"

namespace rules {

// Stays until a key of its colour is used. Levels never cover one.
class LockCard final : public ICard {
 public:
  static constexpr CardTypes types{CardType::LockCard};

  LockCard(CardId id, LockAndKeyColor color) : ICard(id, CardType::LockCard), color(color) {}

  LockAndKeyColor Color() const { return color; }
  bool CanBeActivated(const Tableau&, const HoldSlot&, CardRef) const override { return false; }

 private:
  LockAndKeyColor color;
};

class KeyCard final : public ICard {
 public:
  static constexpr CardTypes types{CardType::KeyCard};

  KeyCard(CardId id, LockAndKeyColor color) : ICard(id, CardType::KeyCard), color(color) {}

  LockAndKeyColor Color() const { return color; }
  // Colour alone decides, so one key can fit several locks at once.
  bool WillUnlock(const LockCard& lock) const { return lock.Color() == color; }

 private:
  LockAndKeyColor color;
};

}  // namespace rules
