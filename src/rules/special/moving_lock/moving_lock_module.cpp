/*
 * Turns game events into hops. Start sorts the moving lock cards on the tableau by group id and
 * gives each group its own lock. After that, draws, clears, destroyed group cards and activations
 * of other cards run one hop action for each group that qualifies.
 */
#include "rules/special/moving_lock/moving_lock_module.h"

#include "base/ordered_map.h"
#include "rules/special/moving_lock/moving_lock_simulator_action.h"

namespace rules {

MovingLockModule::MovingLockModule(DuvedodozSimulator& simulator) : SimulatorModule(simulator) {
  On<CardDrawnEvent>([this, &simulator] {
    // A draw before the game has started moves nothing, and a later one does so only if the
    // settings ask for it.
    if (simulator.HasStarted() && simulator.Settings().MovingLockTriggerOnDraw()) TriggerGroups(false);
  });
  On<RegularCardClearedEvent>([this] { TriggerGroups(false); });
  On<CardDestroyedEvent>([this](const CardDestroyedEvent& destroyed) {
    const MovingLockGroup* group = GroupOf(destroyed.Card);
    // The destroyed card only decides whether there is a trigger at all; the hop then concerns all
    // groups, not just its own.
    if (group && group->IsActive()) TriggerGroups(IsBlast(destroyed.Reason));
  });
  On<CardsAddedToTableauEvent>([this](const CardsAddedToTableauEvent& added) {
    for (const CardPtr& card : added.GeneratedCards()) {
      if (MovingLockGroup* group = GroupOf(card)) group->Add(card);
    }
  });
  On<CardActivatedEvent>([this](const CardActivatedEvent& activated) {
    const CardType type = activated.Card->Type();
    // A currency reward card counts like a blast here, so locks with two or more cards left stay
    // where they are.
    if (type != CardType::MovingLockCard)
      TriggerGroups(type == CardType::CurrencyRewardCard || IsBlast(activated.Reason));
  });
}

void MovingLockModule::Start() {
  base::OrderedMap<int, Cards> cardsByGroup;
  for (const auto& card : tableau.GetCardsOfType<MovingLockBlockerCard>())
    cardsByGroup[card->GroupId()].push_back(card);
  // Every group gets the same level seed, but draws from its own generator, so the hops of one do
  // not shift the numbers of another.
  for (const auto& [groupId, cards] : cardsByGroup)
    groups.emplace_back(groupId, cards, simulator.LevelData().Seed, tableau);
  // Announced only when all groups exist. A group without an uncovered card to start on is
  // announced with null on both sides.
  for (const MovingLockGroup& group : groups)
    Publish(MovingLockBlockerTriggeredEvent{group.GroupId(), nullptr, group.CurrentlyStandingOn()});
}

MovingLockGroup* MovingLockModule::GetGroup(int groupId) {
  const auto found = std::ranges::find(groups, groupId, &MovingLockGroup::GroupId);
  // Points into the vector, so it holds only as long as no group is added; Start is the one place
  // that adds them.
  return found == groups.end() ? nullptr : &*found;
}

void MovingLockModule::TriggerGroupIfActive(MovingLockGroup& group) {
  if (group.IsActive() && group.NumCardsInGroup() == 1) Run<MovingLockSimulatorAction>(group);
}

void MovingLockModule::TriggerGroups(bool onlyLastCards) {
  for (MovingLockGroup& group : groups) {
    // With onlyLastCards set, a group of three is skipped and a group of one is run.
    if (group.IsActive() && (!onlyLastCards || group.NumCardsInGroup() <= 1)) Run<MovingLockSimulatorAction>(group);
  }
}

MovingLockGroup* MovingLockModule::GroupOf(CardRef card) {
  const auto* pedestal = As<MovingLockBlockerCard>(card);
  return pedestal ? GetGroup(pedestal->GroupId()) : nullptr;
}

}  // namespace rules
