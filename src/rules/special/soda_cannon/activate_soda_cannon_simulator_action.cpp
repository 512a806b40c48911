/*
 * Fires one cannon: it picks the targets, prepares the hits, announces the shot, runs the hits and
 * finally destroys the cannon. Targets and their slots are recorded while the cards still lie on
 * the tableau, because the hits can take them off it. The event kept in activating is published
 * again in reverse on undo.
 */
#include "rules/special/soda_cannon/activate_soda_cannon_simulator_action.h"

#include <cmath>

#include "rules/actions/blast.h"
#include "rules/actions/destroy_card_from_tableau_simulator_action.h"
#include "rules/special/linked/linked_blocker_card.h"
#include "rules/special/soda_cannon/soda_cannon_module.h"

namespace rules {

namespace {

float DistanceBetween(framework::Float2 a, framework::Float2 b) {
  return std::sqrt((a.X - b.X) * (a.X - b.X) + (a.Y - b.Y) * (a.Y - b.Y));
}

// A hit on one card of a link destroys both.
Cards WithEachLinkOnce(const Cards& cards) {
  Cards kept;
  for (const CardPtr& card : cards) {
    const auto* linked = As<LinkedBlockerCard>(card);
    // The card met first stays, which after sorting is the nearer one: from A, B and A's partner,
    // A and B are kept.
    if (!linked || std::count(kept.begin(), kept.end(), linked->GetConnectedCard(false)) == 0) kept.push_back(card);
  }
  return kept;
}

}  // namespace

std::string ActivateSodaCannonSimulatorAction::ToString() const {
  return fmt::format("{} (Card = {}, CardsToDestroy = {})", Name(), TextOf(cannon), TextOf(targets));
}

bool ActivateSodaCannonSimulatorAction::Execute() {
  if (!tableau.Contains(cannon)) return false;
  targets = ChooseTargets();
  const auto hits = CreateBlastActions(simulator, cannon, targets, DestroyCardReason::SodaCannonCard);
  cannon->SetActivated(true);
  activating.SodaCannonCard = cannon;
  for (const CardPtr& card : targets) activating.DestroyedObjects.emplace_back(card, *tableau.GetSlot(card));
  Publish(activating);
  for (const ActionPtr& hit : hits) simulator.Execute(hit);
  // SodaCannonModule lets no other cannon fire until this one's destruction is announced, so it
  // has to come after the hits.
  Run<DestroyCardFromTableauSimulatorAction>(cannon, DestroyCardReason::SodaCannonCard);
  return true;
}

void ActivateSodaCannonSimulatorAction::OnUndo() {
  cannon->SetActivated(false);
  cannon->SetSpawned(true);
  PublishUndo(activating);
}

Cards ActivateSodaCannonSimulatorAction::ChooseTargets() const {
  const framework::Float2 muzzle = tableau.GetSlot(cannon)->Position;
  const Rect area = SodaCannonModule::GetAreaOfEffectRect(muzzle, cannon->Direction());
  Cards cards = tableau.GetCardsOnTop();
  std::erase_if(cards, [&](const CardPtr& card) {
    return !SodaCannonCard::CanTrigger(card) || !tableau.IsCardInArea(card, area);
  });
  // Cards at equal distance keep their tableau order. Seen from a muzzle at (0, 0), a card at (4,
  // 0) is 4 away and comes before one at (3, 4), which is 5 away.
  std::ranges::stable_sort(
      cards, {}, [&](const CardPtr& card) { return DistanceBetween(tableau.GetSlot(card)->Position, muzzle); });
  return WithEachLinkOnce(cards);
}

}  // namespace rules
