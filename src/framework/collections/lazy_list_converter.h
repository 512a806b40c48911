/*
 * Holds two functions and no items: one fetches the whole list, the other converts an element on
 * demand. Counting and indexing fetch on each call, while a walk fetches once, in begin().
 */
#pragma once

#include <cstdint>
#include <functional>
#include <iterator>
#include <vector>

#include "framework/guards.h"

namespace framework {

// Shows a list as a list of another type. Every access fetches the source anew and converts only what is read.
template <class Original, class Converted>
class LazyReadOnlyListConverter {
 public:
  using ListGetter = std::function<std::vector<Original>()>;
  using Converter = std::function<Converted(const Original&)>;

  LazyReadOnlyListConverter(ListGetter listGetter, Converter converter)
      : listGetter(std::move(listGetter)), converter(std::move(converter)) {}

  int32_t Count() const { return static_cast<int32_t>(listGetter().size()); }

  Converted operator[](int32_t index) const {
    const std::vector<Original> list = listGetter();
    return converter(Guard::Against.IndexOutOfRange(index, list));
  }

  struct Iterator {
    // Reading the same position twice converts twice, as nothing is kept.
    Converted operator*() const { return (*converter)(list[index]); }
    void operator++() { ++index; }
    bool operator==(std::default_sentinel_t) const { return index == list.size(); }

    // The walk's own copy: items added to the source meanwhile aren't seen.
    std::vector<Original> list;
    // Points into the view, which must outlive its iterators.
    const Converter* converter;
    size_t index = 0;
  };
  Iterator begin() const { return {listGetter(), &converter}; }
  std::default_sentinel_t end() const { return {}; }

 private:
  ListGetter listGetter;
  Converter converter;
};

}  // namespace framework
