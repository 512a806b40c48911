#pragma once

#include <algorithm>
#include <vector>

#include "framework/events/event_bus.h"
#include "rules/cards/card.h"
#include "rules/level/tableau_layout.h"
#include "rules/table/areas.h"

namespace rules {

// The layered spread of cards that the player clears. Lists of cards come in the order of their slots.
class Tableau {
 public:
  static constexpr framework::Size2D TableauSize{82, 29};

  Tableau(framework::IEventBus& eventBus, std::shared_ptr<const TableauLayout> layout);
  virtual ~Tableau() = default;

  const TableauLayout& Layout() const { return *layout; }
  // For flying cards, which rewrite it. The level's stays as it is.
  TableauLayout& OwnLayout();
  bool IsDealt() const { return isDealt; }
  void SetIsDealt(bool value) { isDealt = value; }

  int Count() const { return count; }
  bool IsEmpty() const { return count == 0; }
  bool Contains(CardRef card) const { return GetSlotIndex(card) >= 0; }
  // False for a card that is not here.
  bool IsOnTop(CardRef card) const;
  // -1 and null for a card that is not here.
  int GetSlotIndex(CardRef card) const;
  const TableauSlot* GetSlot(CardRef card) const;
  const TableauSlot& GetSlot(int index) const { return Layout()[Checked(index)]; }
  // Null for an empty slot.
  const CardPtr& GetCardAt(int index) const { return cards[Checked(index)]; }

  Cards GetRemainingCards() const;
  Cards GetCardsOnTop() const;
  // The cards that could be played onto the given one, without those that float.
  Cards GetClearableCards(const HoldSlot& holdSlot, CardRef possiblyMatchingCard) const;
  bool HasClearableCards(const HoldSlot& holdSlot, CardRef possiblyMatchingCard) const;

  template <class T>
  std::vector<std::shared_ptr<T>> GetCardsOfType() const {
    std::vector<std::shared_ptr<T>> found;
    for (const CardPtr& card : cards) {
      if (Is<T>(card)) found.push_back(Cast<T>(card));
    }
    return found;
  }

  // Cards that lie equally far left keep the order of their slots.
  template <class T>
  std::vector<std::shared_ptr<T>> GetCardsOfTypeFromTheLeft() const {
    auto found = GetCardsOfType<T>();
    std::ranges::stable_sort(found, {}, [this](CardRef card) { return GetSlot(card)->Position.X; });
    return found;
  }

  // The first card that passes the test, or null.
  template <class Test>
  CardPtr Find(Test test) const {
    for (const CardPtr& card : cards) {
      if (card && test(card)) return card;
    }
    return nullptr;
  }
  template <class Test>
  CardPtr FindOnTop(Test test) const {
    for (size_t index = 0; index < cards.size(); ++index) {
      if (cards[index] && !IsCovered(index) && test(cards[index])) return cards[index];
    }
    return nullptr;
  }

  Rect GetCardRect(CardRef card) const;
  RotatedRect GetRotatedRect(CardRef card) const;
  // Ignores the card's rotation.
  bool IsCardInArea(CardRef card, const Rect& area) const { return card && GetCardRect(card).Overlaps(area); }

  // Adding and removing turn the cards that this covers or uncovers.
  void Add(CardPtr card, int slotIndex);
  // Fills the slots from the first, whatever they hold.
  void AddRange(const Cards& newCards);
  // Answers the slot's index.
  int Remove(CardRef card);
  // Turns no card.
  void Replace(CardRef cardToRemove, CardPtr cardToAdd);

  void FixFaceUp(CardRef card) { FixFaceUpAt(IndexOf(card)); }
  void FixFaceUpCardsBelow(int slotIndex);
  void FixAllFaceUps();
  // Lets the next card under a gate show its face, although the gate has closed behind `ignoreCard`.
  void CheckBelowAndForceFaceUpOnce(CardRef card, CardRef ignoreCard);
  // The slot of the highest card under a slot; -1 when there is none.
  int HighestCardBelow(int slotIndex, CardRef ignoreCard = {}) const;

 private:
  size_t Checked(int index) const;
  // Fails for a card that is not here.
  int IndexOf(CardRef card) const;
  bool IsClearable(const ICard& card, const HoldSlot& holdSlot, CardRef possiblyMatchingCard) const;
  void Put(size_t index, CardPtr card);
  void FixFaceUpAt(int index);

  bool IsCovered(size_t index, bool ignoreGates = false) const {
    for (const int above : Layout()[index].Above) {
      const ICard* card = cards[above].get();
      if (card && card->IsCovering() && !(ignoreGates && card->Type() == CardType::HoldSlotGateCard)) return true;
    }
    return false;
  }

  framework::IEventBus& eventBus;
  // The level's, until a card flies.
  std::shared_ptr<const TableauLayout> layout;
  std::shared_ptr<TableauLayout> ownLayout;
  Cards cards;
  // The id of the card in each slot, side by side, because looking for a card is what the rules do most.
  std::vector<int32_t> ids;
  int count = 0;
  bool isDealt = false;
};

// Turns a card that can be flipped and announces it, unless it lies that way already.
void SetIsFacingUp(const CardPtr& card, bool newValue, framework::IEventBus& bus);

}  // namespace rules
