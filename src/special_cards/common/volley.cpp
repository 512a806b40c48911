/*
 * Lets the events of the rules through in portions, one for each hit. Begin subscribes to the
 * events that tell a card's fate and takes the hold; Hit notes the cards that it waits for and
 * releases the hold; OnOutcome strikes them off and takes the hold again after the last. End stops
 * all this and lets the rest through. Begin only adds subscriptions, so End belongs between two
 * volleys.
 */
#include "special_cards/common/volley.h"

#include "board/mat/mat_controller.h"
#include "rules/events/special_card_events.h"
#include "rules/special/currency_reward/currency_reward_card.h"
#include "rules/special/linked/linked_blocker_card.h"
#include "rules/special/plus/plus_card.h"

namespace special_cards {

using namespace rules;

void Volley::Begin(board::MatController& onMat, CardPtr shooter, HoldActions holdActions) {
  mat = &onMat;
  source = std::move(shooter);
  actions = std::move(holdActions);
  framework::IEventBus& bus = Services::EventBus();
  subscriptions.push_back(
      bus.Listen<CardDestroyedEvent>([this](const CardDestroyedEvent& event) { OnOutcome(event.Card); }));
  subscriptions.push_back(
      bus.Listen<PlusCardClearedEvent>([this](const PlusCardClearedEvent& event) { OnOutcome(event.ClearedCard); }));
  subscriptions.push_back(bus.Listen<CurrencyRewardCardClearedEvent>(
      [this](const CurrencyRewardCardClearedEvent& event) { OnOutcome(event.ClearedCard); }));
  subscriptions.push_back(bus.Listen<BlockerTriggeredEvent>(
      [this](const BlockerTriggeredEvent& event) { OnBlockerHit(event.Blocker, event.TriggerCard); }));
  subscriptions.push_back(bus.Listen<BlockerDispelledEvent>(
      [this](const BlockerDispelledEvent& event) { OnBlockerHit(event.Blocker, event.TriggerCard); }));
  hold.Take(mat->Stalling(), actions);
}

Cards Volley::StruckWith(const CardPtr& target) const {
  const auto* linked = As<LinkedBlockerCard>(target);
  const CardPtr partner = linked ? linked->GetConnectedCard(true) : nullptr;
  Cards struck{target, partner};
  // A card without a view, or whose view has left the tableau, has nothing more to show. Waiting
  // for it could leave the events running on without a new hold.
  std::erase_if(struck, [this](const CardPtr& card) {
    const engine::Ref<board::CardController> view = mat->TryGetCardController(card);
    return !view || view->MatLocation() != board::CardMatLocation::Tableau;
  });
  return struck;
}

void Volley::Hit(const CardPtr& target) {
  // The list must be filled before the release, because the events arrive inside it and OnOutcome
  // would not find the card. If nothing is left to strike, the hold simply stays.
  awaited = StruckWith(target);
  if (!awaited.empty()) hold.Release();
}

void Volley::End() {
  // The subscriptions go first. Otherwise an event let through by the release could still reach
  // OnOutcome.
  subscriptions.clear();
  awaited.clear();
  hold.Release();
}

bool Volley::IsUnderWay() const {
  // The first test also keeps the mat from being used before Begin has set it.
  return !subscriptions.empty() && mat->Stalling().IsEventStallingActivated();
}

// A blocker may also answer to what happens to its neighbours.
void Volley::OnBlockerHit(CardRef blocker, CardRef trigger) {
  // A trigger without a card counts as ours, one by another card than the shooter doesn't. A
  // linked blocker is not done with when it is triggered; it stays awaited until one of the other
  // events names it.
  if (!Is<LinkedBlockerCard>(blocker) && (!trigger || AreSameCard(trigger, source))) OnOutcome(blocker);
}

void Volley::OnOutcome(CardRef card) {
  const size_t found = std::erase_if(awaited, [card](const CardPtr& each) { return AreSameCard(each, card); });
  // With a target and its partner, the first outcome leaves one card and the second takes the
  // hold. Without the test of found, any later event about another card would take it too, as the
  // list is then empty.
  if (found > 0 && awaited.empty()) hold.Take(mat->Stalling(), actions);
}

}  // namespace special_cards
