/*
 * Keeps the members of a group, the card its lock stands on and the random numbers behind its
 * hops. A member that leaves is only marked absent, so the order of the list never changes, and a
 * number that is used again after an undo points to the same card if the targets are the same.
 */
#include "rules/special/moving_lock/moving_lock_group.h"

#include "rules/simulator/duvedodoz_simulator.h"
#include "rules/table/tableau.h"

namespace rules {

int MovingLockRandomProvider::GetNext(int min, int max) {
  // A number kept from before an undo is used again if it is below max. With a stored 3 and a max
  // of 3, it is dropped together with all later ones, and a new number is drawn.
  if (currentIndex < generated.size() && generated[currentIndex] >= max) generated.resize(currentIndex);
  if (currentIndex == generated.size()) generated.push_back(random.Next(min, max));
  return generated[currentIndex++];
}

void MovingLockRandomProvider::Undo() {
  // The number itself stays in the list, so the next call can return it again.
  if (currentIndex > 0) --currentIndex;
}

MovingLockGroup::MovingLockGroup(int groupId, const Cards& cards, int32_t seed, const Tableau& tableau)
    : groupId(groupId), tableau(tableau), random(seed) {
  for (const CardPtr& card : cards) Add(card);
  // The members have to be in place first, since the target is chosen among them.
  standingOn = GetNextRandomTarget();
}

bool MovingLockGroup::IsPedestal(CardRef card) const {
  return IsActive() && tableau.Contains(card);
}

void MovingLockGroup::Add(const CardPtr& card) {
  const auto known = std::ranges::find(members, card, &Member::card);
  if (known == members.end()) {
    members.push_back({card});
  } else {
    known->isPresent = true;
  }
}

void MovingLockGroup::Remove(CardRef card) {
  for (Member& member : members) {
    if (AreSameCard(member.card, card)) member.isPresent = false;
  }
}

Cards MovingLockGroup::GetCardsInGroup() const {
  Cards cards;
  for (const Member& member : members) {
    if (member.isPresent) cards.push_back(member.card);
  }
  return cards;
}

int MovingLockGroup::NumCardsInGroup() const {
  return static_cast<int>(std::ranges::count(members, true, &Member::isPresent));
}

CardPtr MovingLockGroup::GetNextRandomTarget() {
  Cards targets = GetCardsInGroup();
  std::erase_if(targets, [this](const CardPtr& card) {
    return card == standingOn || !card->IsFacingUp() || !tableau.IsOnTop(card);
  });
  return targets.empty() ? nullptr : targets[random.GetNext(0, static_cast<int>(targets.size()))];
}

void MoveLock(DuvedodozSimulator& simulator, MovingLockGroup& group, const CardPtr& to) {
  // A copy, because the next line overwrites the member that the getter refers to.
  const CardPtr from = group.CurrentlyStandingOn();
  group.SetCurrentlyStandingOn(to);
  simulator.EventBus().Publish(MovingLockBlockerTriggeredEvent{group.GroupId(), from, to});
}

}  // namespace rules
