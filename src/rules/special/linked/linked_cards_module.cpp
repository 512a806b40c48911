/*
 * Groups linked cards by id, clears a played card's partner with it and triggers the blockers of
 * links that come free. A link that is played or destroyed moves from links to clearedLinks, and
 * undo copies it back. wasBlocked remembers which links still wait to be freed, so a link that is
 * fully free is not triggered again.
 */
#include "rules/special/linked/linked_cards_module.h"

#include "rules/actions/trigger_blocker_simulator_action.h"

namespace rules {

LinkedCardsModule::LinkedCardsModule(DuvedodozSimulator& simulator) : SimulatorModule(simulator) {
  const auto triggerFreed = [this] { TriggerFreedLinks(FreedBy::AnyCard); };
  On<PlusCardClearedEvent>(triggerFreed);
  On<KeyUsedEvent>(triggerFreed);
  On<CardClearedEvent>([triggerFreed](const CardClearedEvent& cleared) {
    // Regular cards are left to RegularCardClearedEvent, which first retires their own link.
    if (!Is<IRegularCard>(cleared.Card)) triggerFreed();
  });
  On<CardActivatedEvent>([triggerFreed](const CardActivatedEvent& activated) {
    if (activated.Card->Type() == CardType::FlyingCard) triggerFreed();
  });
  On<RegularCardClearedEvent>([this](const RegularCardClearedEvent& cleared) {
    // Must come before the trigger, so that the link just played is gone from links and is not
    // announced as freed.
    ClearRestOfLink(cleared.Card);
    TriggerFreedLinks(FreedBy::AnyCard);
  });
  On<CardDestroyedEvent>([this](const CardDestroyedEvent& destroyed) {
    // Unlike a cleared card, a destroyed one does not take its partner along here; the link is
    // only retired.
    RetireLinkOf(destroyed.Card);
    TriggerFreedLinks(FreedBy::BothCards);
  });
  OnUndo<RegularCardClearedEvent>([this](const RegularCardClearedEvent& cleared) { RestoreLinkOf(cleared.Card); });
  OnUndo<CardConsumedFromDiscardPileEvent>(
      [this](const CardConsumedFromDiscardPileEvent& consumed) { RestoreLinkOf(consumed.CardToConsume); });
  OnUndo<CardDestroyedEvent>([this](const CardDestroyedEvent& destroyed) { RestoreLinkOf(destroyed.Card); });
}

void LinkedCardsModule::Start() {
  for (const auto& card : tableau.GetCardsOfType<LinkedBlockerCard>()) links[card->LinkId()].push_back(card);
  RecordBlockedAndGiveAddons();
}

// A card that has left the tableau does not block, so a link with one card gone and the other on
// top is free. An unknown or retired id counts as blocked.
bool LinkedCardsModule::IsBlocked(int linkId) const {
  const Link* link = links.Find(linkId);
  return !link || std::ranges::any_of(
                      *link, [this](const auto& card) { return !tableau.IsOnTop(card) && tableau.Contains(card); });
}

std::shared_ptr<LinkedBlockerCard> LinkedCardsModule::GetLinkedCard(const LinkedBlockerCard& card,
                                                                    bool alsoLookInClearedCards) const {
  const Link* link = links.Find(card.LinkId());
  if (!link && alsoLookInClearedCards && clearedLinks.contains(card.LinkId())) link = &clearedLinks.at(card.LinkId());
  if (!link) return nullptr;
  const auto partner = std::ranges::find_if(*link, [&](const auto& other) { return !AreSameCard(other, card); });
  return partner == link->end() ? nullptr : *partner;
}

// AnyCard triggers a link as soon as one of its cards is on top, BothCards only when none is still
// covered.
void LinkedCardsModule::TriggerFreedLinks(FreedBy freedBy) {
  for (const auto& [linkId, link] : links) {
    if (!wasBlocked[linkId]) continue;
    const bool isFreed = freedBy == FreedBy::BothCards
                             ? !IsBlocked(linkId)
                             : std::ranges::any_of(link, [this](CardRef card) { return IsOnTop(card); });
    if (!isFreed) continue;
    for (const auto& card : link) Run<TriggerBlockerSimulatorAction>(card);
    // With one card on top and the other covered, the link stays marked as blocked and is
    // triggered again at the next such event, until both are free.
    wasBlocked[linkId] = IsBlocked(linkId);
  }
}

void LinkedCardsModule::ClearRestOfLink(const CardPtr& card) {
  const auto* linked = As<LinkedBlockerCard>(card);
  if (!linked || !links.Contains(linked->LinkId())) return;
  Publish(ClearingLinkedCardsEvent{card});
  // Retiring comes before clearing the partner, because ClearPartner publishes
  // RegularCardClearedEvent and so leads back into this method. The second call then finds no link
  // and returns.
  RetireLinkOf(card);
  // Loops over a copy, so that handlers of the events published on the way cannot disturb it.
  for (const auto& partner : Link(clearedLinks.at(linked->LinkId()))) {
    if (tableau.Contains(partner)) ClearPartner(partner);
  }
  Publish(LinkedCardsClearedEvent{});
}

void LinkedCardsModule::ClearPartner(const RegularCardPtr& partner) {
  // Slot and top cards are recorded before the partner is removed. The lambdas copy the event,
  // since the undo runs long after this method has returned.
  const RegularCardClearedEvent cleared(partner, tableau.GetSlotIndex(partner), tableau.GetCardsOnTop());
  const auto moveCard = [this, cleared] {
    tableau.Remove(cleared.Card);
    discardPile.Push(cleared.Card);
    Publish(G_Com_Regular_Card_Cleared{});
    Publish(CardClearedEvent(cleared.Card, cleared.SlotIndex));
    Publish(cleared);
    Publish(CardMovedEvent{});
  };
  const auto moveCardBack = [this, cleared] {
    // Relies on later pushes having been undone first, so that the partner is on top of the pile.
    discardPile.Pop();
    tableau.Add(cleared.Card, cleared.SlotIndex);
    Publish(UndoRegularCardClearedEvent{});
    PublishUndo(CardMovedEvent{});
    // Also restores the link through the module's own undo handler, so the partner must already be
    // back on the tableau.
    PublishUndo(cleared);
    PublishUndo(CardClearedEvent(cleared.Card, cleared.SlotIndex));
  };
  simulator.ExecuteUndoable(moveCard, moveCardBack);
}

void LinkedCardsModule::RetireLinkOf(CardRef card) {
  const auto* linked = As<LinkedBlockerCard>(card);
  // The second card of a destroyed pair finds the link already retired and changes nothing.
  if (!linked || !links.Contains(linked->LinkId())) return;
  clearedLinks[linked->LinkId()] = links.At(linked->LinkId());
  links.Remove(linked->LinkId());
}

void LinkedCardsModule::RestoreLinkOf(CardRef card) {
  const auto* linked = As<LinkedBlockerCard>(card);
  if (!linked || !clearedLinks.contains(linked->LinkId())) return;
  // The entry in clearedLinks stays, so the undo of the pair's other card can restore again and
  // record the blocking afresh.
  links[linked->LinkId()] = clearedLinks.at(linked->LinkId());
  RecordBlockedAndGiveAddons();
}

void LinkedCardsModule::RecordBlockedAndGiveAddons() {
  // Covers all current links, not just a restored one, since an undo may have covered others
  // again.
  for (const auto& [linkId, link] : links) {
    if (link.size() < 2) throw base::InvalidOperationError(fmt::format("Link {} needs two cards", linkId));
    wasBlocked[linkId] = IsBlocked(linkId);
    // The chain goes to the first card only, and a link that comes back from an undo keeps the one
    // it had.
    if (!link[0]->Addon()) link[0]->SetAddon(std::make_shared<LinkedCardAddon>(link[0], link[1]));
  }
  Publish(LinkedCardAddonsAddedEvent{});
}

}  // namespace rules
