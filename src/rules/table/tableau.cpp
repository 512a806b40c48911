/*
 * Tracks which card lies in which slot of a layered layout, and turns cards as their covers come
 * and go. The Above and Below lists of the slots link the layers, while cards, ids and count are
 * parallel records that change together in Put. Add and Remove store their change first and then
 * run FixFaceUpAt on the slots concerned, which works out the face a card should show and
 * publishes events when it turns.
 */
#include "rules/table/tableau.h"

#include <fmt/core.h>

#include <limits>

#include "base/errors.h"
#include "rules/cards/clearing_rule.h"
#include "rules/events/card_events.h"

namespace rules {

namespace {

// Marks an empty slot in ids. A real card must not have this id, or GetSlotIndex could answer an
// empty slot for it.
constexpr int32_t noCardId = std::numeric_limits<int32_t>::min();

}  // namespace

// Relies on the order in which the members are declared: layout before cards before ids, since
// each is sized from the one before it.
Tableau::Tableau(framework::IEventBus& eventBus, std::shared_ptr<const TableauLayout> layout)
    : eventBus(eventBus), layout(std::move(layout)), cards(Layout().size()), ids(cards.size(), noCardId) {}

// Copies the layout on the first call and hands out the same copy afterwards. `layout` is pointed
// at the copy too, so that Layout() shows the changes made through it.
TableauLayout& Tableau::OwnLayout() {
  if (!ownLayout) layout = ownLayout = std::make_shared<TableauLayout>(*layout);
  return *ownLayout;
}

bool Tableau::IsOnTop(CardRef card) const {
  const int index = GetSlotIndex(card);
  return index >= 0 && !IsCovered(index);
}

int Tableau::GetSlotIndex(CardRef card) const {
  if (!card) return -1;
  const auto found = std::find(ids.begin(), ids.end(), card->Id().value);
  return found == ids.end() ? -1 : static_cast<int>(found - ids.begin());
}

const TableauSlot* Tableau::GetSlot(CardRef card) const {
  const int index = GetSlotIndex(card);
  return index < 0 ? nullptr : &Layout()[index];
}

Cards Tableau::GetRemainingCards() const {
  Cards remaining;
  remaining.reserve(count);
  for (const CardPtr& card : cards) {
    if (card) remaining.push_back(card);
  }
  return remaining;
}

Cards Tableau::GetCardsOnTop() const {
  Cards onTop;
  onTop.reserve(count);
  for (size_t index = 0; index < cards.size(); ++index) {
    if (cards[index] && !IsCovered(index)) onTop.push_back(cards[index]);
  }
  return onTop;
}

Cards Tableau::GetClearableCards(const HoldSlot& holdSlot, CardRef possiblyMatchingCard) const {
  Cards clearable;
  for (const CardPtr& card : cards) {
    if (card && IsClearable(*card, holdSlot, possiblyMatchingCard)) clearable.push_back(card);
  }
  return clearable;
}

bool Tableau::HasClearableCards(const HoldSlot& holdSlot, CardRef possiblyMatchingCard) const {
  return Find([&](const CardPtr& card) { return IsClearable(*card, holdSlot, possiblyMatchingCard); }) != nullptr;
}

// The position is the card's centre. At (10, 5) the rectangle starts at (6.82, 0.535) and measures
// 6.36 by 8.93; the collider's Z serves as the height.
Rect Tableau::GetCardRect(CardRef card) const {
  const auto [x, y] = Layout()[IndexOf(card)].Position;
  return {x - CardColliderSize::X / 2, y - CardColliderSize::Z / 2, CardColliderSize::X, CardColliderSize::Z};
}

RotatedRect Tableau::GetRotatedRect(CardRef card) const {
  const TableauSlot& slot = Layout()[IndexOf(card)];
  return {slot.Position, CardColliderSize::X, CardColliderSize::Z, slot.Rotation.ToDegrees()};
}

// The card must be stored before any face is fixed, because IsCovered looks at what the slots
// hold. The new card may itself lie under others, so its own face is fixed as well.
void Tableau::Add(CardPtr card, int slotIndex) {
  if (GetCardAt(slotIndex))
    throw base::InvalidOperationError(fmt::format("There's already a card at slot: {}", slotIndex));
  Put(slotIndex, std::move(card));
  FixFaceUpAt(slotIndex);
  FixFaceUpCardsBelow(slotIndex);
}

// Stores the whole range before turning anything, so that faces are judged by the finished spread
// and not by a half-filled one. With more cards than slots it throws, and the cards stored until
// then stay.
void Tableau::AddRange(const Cards& newCards) {
  int index = 0;
  for (const CardPtr& card : newCards) Put(Checked(index++), card);
  FixAllFaceUps();
}

int Tableau::Remove(CardRef card) {
  const int index = IndexOf(card);
  Put(index, nullptr);
  FixFaceUpCardsBelow(index);
  return index;
}

void Tableau::Replace(CardRef cardToRemove, CardPtr cardToAdd) {
  Put(IndexOf(cardToRemove), std::move(cardToAdd));
}

void Tableau::FixFaceUpCardsBelow(int slotIndex) {
  for (const int below : GetSlot(slotIndex).Below) FixFaceUpAt(below);
}

void Tableau::FixAllFaceUps() {
  for (int index = 0; index < std::ssize(cards); ++index) FixFaceUpAt(index);
}

// Looks at the highest card below and does nothing if more than two slots lie above that one, or
// if one of them holds a card other than the two given. The flag alone turns nothing; the next
// FixFaceUpAt for that slot acts on it.
void Tableau::CheckBelowAndForceFaceUpOnce(CardRef card, CardRef ignoreCard) {
  const int below = HighestCardBelow(IndexOf(card), ignoreCard);
  if (below < 0 || Layout()[below].Above.size() > 2) return;
  const auto holdsAnotherCard = [&](int index) {
    return cards[index] && !AreSameCard(cards[index], card) && !AreSameCard(cards[index], ignoreCard);
  };
  if (std::ranges::none_of(Layout()[below].Above, holdsAnotherCard)) cards[below]->SetForceFaceUpOnce(true);
}

int Tableau::HighestCardBelow(int slotIndex, CardRef ignoreCard) const {
  int highest = -1;
  for (const int below : GetSlot(slotIndex).Below) {
    if (!cards[below] || AreSameCard(cards[below], ignoreCard)) continue;
    // On equal layers the slot listed first in Below wins.
    if (highest < 0 || Layout()[below].Layer > Layout()[highest].Layer) highest = below;
  }
  return highest;
}

size_t Tableau::Checked(int index) const {
  if (index < 0 || index >= std::ssize(cards))
    throw base::IndexOutOfRangeError(fmt::format("The tableau has no slot {}", index));
  return index;
}

int Tableau::IndexOf(CardRef card) const {
  const int index = GetSlotIndex(card);
  if (index < 0) throw base::InvalidOperationError("Card is not found inside Tableau: " + TextOf(card));
  return index;
}

bool Tableau::IsClearable(const ICard& card, const HoldSlot& holdSlot, CardRef possiblyMatchingCard) const {
  return card.CanBeActivated(*this, holdSlot, possiblyMatchingCard) && !ShouldFloatWhenClearable(card);
}

// The count must be worked out while the old card is still in place, and the id read before `card`
// is moved away. Replacing one card by another adds 1 - 1 = 0; clearing a filled slot adds 0 - 1.
void Tableau::Put(size_t index, CardPtr card) {
  count += (card ? 1 : 0) - (cards[index] ? 1 : 0);
  ids[index] = card ? card->Id().value : noCardId;
  cards[index] = std::move(card);
}

void Tableau::FixFaceUpAt(int index) {
  auto* card = As<IFlippableCard>(cards[index]);
  if (!card) return;
  // A gate keeps a card from turning up, but does not turn it down again.
  const bool up =
      card->ForceFaceUpOnce() || Layout()[index].SlotDefinition.ForcedFaceUp || !IsCovered(index, card->IsFacingUp());
  // Cleared even when the card already lies the right way, so the force lasts for one pass. This
  // happens before the events go out, so a listener that fixes faces again does not meet the old
  // flag.
  card->SetForceFaceUpOnce(false);
  if (up == card->IsFacingUp()) return;
  const TableauCardFlippedEvent flipped{cards[index]};
  SetIsFacingUp(flipped.Card, up, eventBus);
  eventBus.Publish(flipped);
}

void SetIsFacingUp(const CardPtr& card, bool newValue, framework::IEventBus& bus) {
  auto* flippable = As<IFlippableCard>(card);
  if (!flippable || flippable->IsFacingUp() == newValue) return;
  flippable->SetIsFacingUp(newValue);
  bus.Publish(CardFlippedEvent{card});
}

}  // namespace rules
