#pragma once
// Small operations on lists and other ranges.

#include <algorithm>
#include <cstdint>
#include <functional>
#include <unordered_map>
#include <utility>
#include <vector>

#include "base/errors.h"
#include "base/random.h"

namespace framework {

template <class Range>
using ElementOf = std::remove_cvref_t<decltype(*std::begin(std::declval<Range&>()))>;

// True for an empty range too. The element is the default unless there is one that repeats.
template <class Range>
bool AreAllElementsSame(const Range& elements, ElementOf<Range>& repeatingElement) {
  const auto first = std::begin(elements);
  const bool allSame = std::all_of(first, std::end(elements), [&](const auto& element) { return *first == element; });
  repeatingElement = allSame && first != std::end(elements) ? *first : ElementOf<Range>{};
  return allSame;
}

// A copy with one more element.
template <class Range>
std::vector<ElementOf<Range>> Concat(const Range& elements, ElementOf<Range> element) {
  std::vector<ElementOf<Range>> longer(std::begin(elements), std::end(elements));
  longer.push_back(std::move(element));
  return longer;
}

// -1 when there is none.
template <class Range, class Predicate>
int32_t FindIndex(const Range& elements, Predicate predicate) {
  const auto found = std::find_if(std::begin(elements), std::end(elements), predicate);
  return found == std::end(elements) ? -1 : static_cast<int32_t>(std::distance(std::begin(elements), found));
}

template <class Range, class Element>
int32_t IndexOf(const Range& elements, const Element& elementToFind) {
  return FindIndex(elements, [&](const auto& element) { return element == elementToFind; });
}

// The action may take the index as well.
template <class Range, class Action>
void ForEach(Range&& elements, Action action) {
  [[maybe_unused]] int32_t index = 0;
  for (auto&& element : elements) {
    if constexpr (std::is_invocable_v<Action&, decltype(element), int32_t>) {
      action(element, index++);
    } else {
      action(element);
    }
  }
}

enum class ToDictionaryOptions { ThrowOnDuplicateKey, OverrideAndKeepLast, OverrideAndKeepFirst };

template <class Key, class Value>
std::unordered_map<Key, Value> ToDictionary(const std::vector<std::pair<Key, Value>>& pairs,
                                            ToDictionaryOptions options = ToDictionaryOptions::ThrowOnDuplicateKey) {
  using enum ToDictionaryOptions;
  if (options < ThrowOnDuplicateKey || options > OverrideAndKeepFirst) throw base::ArgumentOutOfRangeError("options");
  std::unordered_map<Key, Value> dictionary;
  for (const auto& [key, value] : pairs) {
    const auto [entry, isNew] = dictionary.emplace(key, value);
    if (!isNew && options == ThrowOnDuplicateKey) throw base::DuplicateKeyError("key");
    if (!isNew && options == OverrideAndKeepLast) entry->second = value;
  }
  return dictionary;
}

// Those that satisfy the predicate, and the others.
template <class T, class Predicate>
std::pair<std::vector<T>, std::vector<T>> Split(const std::vector<T>& list, Predicate predicate) {
  std::pair<std::vector<T>, std::vector<T>> parts;
  for (const T& element : list) (predicate(element) ? parts.first : parts.second).push_back(element);
  return parts;
}

template <class T, class Modifier>
T With(T target, Modifier modifier) {
  modifier(target);
  return target;
}

// The shuffle that decks are dealt by. For an even one take base::ShuffleForward.
template <class List>
void Shuffle(List& list, base::IRandom& random = base::SharedRandom()) {
  base::ShuffleAnywhere(list, random);
}

// The default value for an empty list.
template <class List>
ElementOf<List> RandomElement(const List& list, base::IRandom& random = base::SharedRandom()) {
  return list.empty() ? ElementOf<List>{} : list[random.Next(0, static_cast<int32_t>(list.size()))];
}

// Each as likely as its weight says; the last when all weights are 0.
template <class List, class Weight>
ElementOf<List> RandomElement(const List& list, base::IRandom& random, Weight weightOf) {
  if (list.empty()) return {};
  const ptrdiff_t index = base::PickWeighted(list, weightOf, random);
  return index < 0 ? list.back() : list[index];
}

template <class List>
ElementOf<List> RemoveLast(List& list) {
  if (list.empty()) throw base::InvalidOperationError("Cannot remove element from empty list");
  ElementOf<List> last = std::move(list.back());
  list.pop_back();
  return last;
}

template <class List>
ElementOf<List> RemoveLastIfAny(List& list) {
  return list.empty() ? ElementOf<List>{} : RemoveLast(list);
}

// Smallest key first; equal keys keep their order.
template <class List, class KeySelector>
void SortBy(List& list, KeySelector keyOf) {
  const auto isBefore = [&](const auto& a, const auto& b) { return std::invoke(keyOf, a) < std::invoke(keyOf, b); };
  std::stable_sort(list.begin(), list.end(), isBefore);
}

}  // namespace framework
