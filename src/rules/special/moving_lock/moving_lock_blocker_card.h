#pragma once

#include "rules/cards/regular_card.h"

namespace rules {

class MovingLockModule;

// One of a group of cards over which a lock hops. It cannot be played while the lock stands on it.
class MovingLockBlockerCard final : public RegularCardWithBlocker {
 public:
  static constexpr CardTypes types{CardType::MovingLockCard};

  MovingLockBlockerCard(CardId id, RankAndSuit face, int groupId)
      : RegularCardWithBlocker(id, CardType::MovingLockCard, face), groupId(groupId) {}

  int GroupId() const { return groupId; }
  // It lies on the tableau, and its group still has a lock.
  bool IsPedestalActive() const;

  bool IsBlockerActive() const override;
  void Init(DuvedodozSimulator& simulator) override;
  std::string ToString() const override { return "MovingLockCard(" + IdAndFace("Activated by ") + ")"; }

 private:
  int groupId;
  std::weak_ptr<MovingLockModule> module;
};

}  // namespace rules
