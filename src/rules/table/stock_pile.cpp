/*
 * Stores the stock as a vector that is drawn from the back. Positions given by callers pass
 * through Checked before they become iterators, so a bad index throws instead of reaching the
 * vector.
 */
#include "rules/table/stock_pile.h"

#include <fmt/core.h>

#include <algorithm>

#include "base/errors.h"

namespace rules {

const CardPtr& StockPile::Peek() const {
  if (IsEmpty()) throw base::InvalidOperationError("StockPile is empty!");
  return values.back();
}

// An empty range is found at 0, even in an empty pile, where begin and end are equal; hence the
// extra test before answering -1.
int StockPile::FindRange(const Cards& range) const {
  const auto found = std::search(begin(), end(), range.begin(), range.end(), AreSameCard);
  return found == end() && !range.empty() ? -1 : static_cast<int>(found - begin());
}

void StockPile::AddAt(CardPtr card, int index) {
  values.insert(begin() + Checked(index, Count()), std::move(card));
}

void StockPile::AddRangeAt(const Cards& cards, int index) {
  values.insert(begin() + Checked(index, Count()), cards.begin(), cards.end());
}

CardPtr StockPile::Pop() {
  if (IsEmpty()) throw base::InvalidOperationError("Cannot remove element from empty list");
  return RemoveCardAt(Count() - 1);
}

CardPtr StockPile::RemoveCardAt(int index) {
  CardPtr card = std::move(values[Checked(index, Count() - 1)]);
  values.erase(begin() + index);
  return card;
}

void StockPile::RemoveCard(CardRef card) {
  const auto found = std::ranges::find_if(values, [card](const CardPtr& other) { return AreSameCard(card, other); });
  if (found != end()) values.erase(found);
}

// Takes index 0 each time because the rest move down. A mismatch throws after that card and the
// ones before it have left the pile.
void StockPile::RemoveRange(const Cards& cards) {
  for (const CardPtr& card : cards) {
    if (!AreSameCard(RemoveCardAt(0), card))
      throw base::InvalidOperationError("Something is wrong, cards should be same!");
  }
}

void StockPile::FindAndRemoveRange(const Cards& range) {
  const int index = FindRange(range);
  if (index < 0) throw base::InvalidOperationError("Range " + TextOf(range) + " not found!");
  values.erase(begin() + index, begin() + index + std::ssize(range));
}

// `last` is itself allowed. With three cards, AddAt accepts index 3, which is the new top, but
// RemoveCardAt stops at 2.
int StockPile::Checked(int index, int last) {
  if (index < 0 || index > last)
    throw base::ArgumentOutOfRangeError("index", fmt::format("The stock pile has no position {}", index));
  return index;
}

}  // namespace rules
