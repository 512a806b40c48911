#pragma once

#include <vector>

#include "base/random.h"
#include "rules/special/moving_lock/moving_lock_blocker_card.h"

namespace rules {

// Random numbers that come again after an undo, as long as they still fit their range.
class MovingLockRandomProvider {
 public:
  explicit MovingLockRandomProvider(int32_t seed) : random(seed) {}

  int GetNext(int min, int max);
  void Undo();

 private:
  base::Random random;
  std::vector<int> generated;
  size_t currentIndex = 0;
};

// The cards that share one lock.
class MovingLockGroup {
 public:
  // The lock starts on a random uncovered card; without one, the group never has a lock.
  MovingLockGroup(int groupId, const Cards& cards, int32_t seed, const Tableau& tableau);

  int GroupId() const { return groupId; }
  // Null when the lock is gone.
  const CardPtr& CurrentlyStandingOn() const { return standingOn; }
  void SetCurrentlyStandingOn(CardPtr card) { standingOn = std::move(card); }
  bool IsActive() const { return standingOn != nullptr; }
  bool IsPedestal(CardRef card) const;

  // A card that comes back takes its old place.
  void Add(const CardPtr& card);
  void Remove(CardRef card);
  Cards GetCardsInGroup() const;
  int NumCardsInGroup() const;

  // Null, and no number is drawn, when the lock has nowhere to go.
  CardPtr GetNextRandomTarget();
  void UndoRandomTarget() { random.Undo(); }

 private:
  struct Member {
    CardPtr card;
    bool isPresent = true;
  };

  int groupId;
  const Tableau& tableau;
  MovingLockRandomProvider random;
  std::vector<Member> members;
  CardPtr standingOn;
};

// Onto the card, or with null off the board.
void MoveLock(DuvedodozSimulator& simulator, MovingLockGroup& group, const CardPtr& to);

}  // namespace rules
