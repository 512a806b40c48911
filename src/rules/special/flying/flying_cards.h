#pragma once

#include <algorithm>

#include "rules/cards/regular_card.h"

namespace rules {

// While it has health, playing it makes it fly to the next location and take that place's rank and suit.
class FlyingBlockerCard final : public RegularCardWithBlocker {
 public:
  static constexpr CardTypes types{CardType::FlyingCard};

  // `nextRankAndSuit` fills in what a location leaves to chance.
  FlyingBlockerCard(CardId id, RankAndSuit face, RankAndSuit nextRankAndSuit, int health)
      : RegularCardWithBlocker(id, CardType::FlyingCard, face),
        nextRankAndSuit(nextRankAndSuit),
        health(std::max(health, 1)) {}

  int BlockerHealth() const { return health; }
  void Land(CardRankDefinition rank, CardSuitDefinition suit);
  void UndoLanding(RankAndSuit faceBefore);

  bool IsBlockerActive() const override { return health > 0; }
  bool CanBeActivated(const Tableau& tableau, const HoldSlot& holdSlot, CardRef lastDiscardedCard) const override {
    return RegularCard::CanBeActivated(tableau, holdSlot, lastDiscardedCard);
  }
  void Init(DuvedodozSimulator& simulator) override;
  std::string ToString() const override;

 private:
  RankAndSuit nextRankAndSuit;
  int health;
};

// Marks where a flying card will land. It covers nothing and is never played.
class FlyingLocationCard final : public ICard {
 public:
  static constexpr CardTypes types{CardType::LocationCard};

  FlyingLocationCard(CardId id, int groupId) : ICard(id, CardType::LocationCard), groupId(groupId) {}

  // Locations are used by ascending group, those of group 0 last.
  int GroupId() const { return groupId; }

  bool IsCovering() const override { return false; }
  bool CanBeActivated(const Tableau&, const HoldSlot&, CardRef) const override { return false; }
  void Init(DuvedodozSimulator& simulator) override;

 private:
  int groupId;
};

}  // namespace rules
