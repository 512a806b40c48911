#pragma once

#include "framework/events/event_bus.h"
#include "rules/cards/card.h"

namespace rules {

// The played cards. The top one is what the tableau's cards must fit.
class DiscardPile {
 public:
  explicit DiscardPile(framework::IEventBus& eventBus) : eventBus(eventBus) {}

  int Count() const { return static_cast<int>(cards.size()); }
  bool IsEmpty() const { return cards.empty(); }
  // Null when the pile is too small.
  CardPtr TopCard() const { return IsEmpty() ? nullptr : cards.back(); }
  CardPtr SecondCard() const { return Count() < 2 ? nullptr : cards[cards.size() - 2]; }
  // From the top down.
  auto begin() const { return cards.rbegin(); }
  auto end() const { return cards.rend(); }

  void Push(CardPtr card);
  CardPtr Pop();
  CardPtr ConsumeTopCard();
  void RestoreConsumedCard(const CardPtr& card);
  CardPtr SmashWithTopCard(const CardPtr& cardToSmash);
  void UndoSmashWithTopCard(const CardPtr& consumedCard, const CardPtr& smashedCard);
  // Tells nobody.
  void SwapTopCards();

  base::Handlers<> CountChanged;

 private:
  framework::IEventBus& eventBus;
  Cards cards;
};

}  // namespace rules
