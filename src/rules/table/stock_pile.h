#pragma once

#include "rules/cards/card.h"

namespace rules {

// The face-down cards that the player draws. Index 0 is the bottom; the last card is drawn next.
class StockPile {
 public:
  StockPile() = default;
  explicit StockPile(Cards cards) : values(std::move(cards)) {}

  int Count() const { return static_cast<int>(values.size()); }
  bool IsEmpty() const { return values.empty(); }
  const CardPtr& operator[](int index) const { return values[Checked(index, Count() - 1)]; }
  auto begin() const { return values.begin(); }
  auto end() const { return values.end(); }
  // Null when the pile is empty.
  CardPtr TopCard() const { return values.empty() ? nullptr : values.back(); }
  const CardPtr& Peek() const;
  // Where these cards first lie in a row; -1 when they don't.
  int FindRange(const Cards& range) const;

  void Push(CardPtr card) { values.push_back(std::move(card)); }
  void AddAt(CardPtr card, int index);
  void AddRange(const Cards& cards) { AddRangeAt(cards, Count()); }
  void AddRangeAt(const Cards& cards, int index);

  CardPtr Pop();
  CardPtr RemoveCardAt(int index);
  // Does nothing when the card is not here.
  void RemoveCard(CardRef card);
  // The cards must lie at the bottom, in this order.
  void RemoveRange(const Cards& cards);
  void FindAndRemoveRange(const Cards& range);

 private:
  static int Checked(int index, int last);

  Cards values;
};

}  // namespace rules
