#pragma once
// A map and a set that keep the order of insertion. A replaced value keeps its place, and a new key takes the place
// that was vacated last, so that undoing a removal restores the order. Keys need only ==: they are searched in a row,
// which is the fastest way for the few dozen that these hold. Adding moves the entries, as in a vector.

#include <cstddef>
#include <initializer_list>
#include <iterator>
#include <optional>
#include <utility>
#include <vector>

namespace base {
namespace detail {

[[noreturn]] void ThrowDuplicateKey();
[[noreturn]] void ThrowKeyNotFound();

template <class Slot, class Entry>
class SlotIterator {
 public:
  using iterator_category = std::forward_iterator_tag;
  using value_type = std::remove_const_t<Entry>;
  using difference_type = ptrdiff_t;
  using pointer = Entry*;
  using reference = Entry&;

  SlotIterator() = default;
  SlotIterator(Slot* at, Slot* end) : at(at), end(end) { SkipVacant(); }

  Entry& operator*() const { return **at; }
  Entry* operator->() const { return &**at; }
  SlotIterator& operator++() {
    ++at;
    SkipVacant();
    return *this;
  }
  SlotIterator operator++(int) { return std::exchange(*this, std::next(*this)); }
  bool operator==(const SlotIterator& other) const { return at == other.at; }

 private:
  void SkipVacant() {
    while (at != end && !*at) ++at;
  }

  Slot* at = nullptr;
  Slot* end = nullptr;
};

template <class Entry>
class Slots {
 public:
  using Slot = std::optional<Entry>;
  using value_type = Entry;
  using iterator = SlotIterator<Slot, Entry>;
  using const_iterator = SlotIterator<const Slot, const Entry>;

  iterator begin() { return {slots.data(), slots.data() + slots.size()}; }
  iterator end() { return {slots.data() + slots.size(), slots.data() + slots.size()}; }
  const_iterator begin() const { return {slots.data(), slots.data() + slots.size()}; }
  const_iterator end() const { return {slots.data() + slots.size(), slots.data() + slots.size()}; }
  size_t size() const { return slots.size() - vacant.size(); }
  bool empty() const { return size() == 0; }
  void clear() {
    slots.clear();
    vacant.clear();
  }
  std::vector<Entry> ToVector() const { return {begin(), end()}; }

 protected:
  Entry& Place(Entry entry) {
    if (vacant.empty()) return *slots.emplace_back(std::move(entry));
    Slot& slot = slots[vacant.back()];
    vacant.pop_back();
    return slot.emplace(std::move(entry));
  }

  bool Vacate(size_t index) {
    if (index == slots.size()) return false;
    slots[index].reset();
    vacant.push_back(index);
    return true;
  }

  std::vector<Slot> slots;
  std::vector<size_t> vacant;
};

}  // namespace detail

template <class K, class V>
class OrderedMap : public detail::Slots<std::pair<K, V>> {
 public:
  using key_type = K;
  using mapped_type = V;

  OrderedMap() = default;
  OrderedMap(std::initializer_list<std::pair<K, V>> entries) {
    for (const auto& [key, value] : entries) Add(key, value);
  }

  V& operator[](const K& key) {
    V* value = Find(key);
    return value ? *value : this->Place({key, V()}).second;
  }

  // A DuplicateKeyError when the key is there.
  V& Add(const K& key, V value) {
    if (Contains(key)) detail::ThrowDuplicateKey();
    return this->Place({key, std::move(value)}).second;
  }

  bool Remove(const K& key) { return this->Vacate(IndexOf(key)); }
  bool Contains(const K& key) const { return Find(key) != nullptr; }

  const V* Find(const K& key) const {
    const size_t index = IndexOf(key);
    return index < this->slots.size() ? &this->slots[index]->second : nullptr;
  }
  V* Find(const K& key) { return const_cast<V*>(std::as_const(*this).Find(key)); }

  // A KeyNotFoundError when the key is not there.
  const V& At(const K& key) const {
    const V* value = Find(key);
    if (!value) detail::ThrowKeyNotFound();
    return *value;
  }
  V& At(const K& key) { return const_cast<V&>(std::as_const(*this).At(key)); }

  std::vector<K> Keys() const {
    std::vector<K> keys;
    for (const auto& entry : *this) keys.push_back(entry.first);
    return keys;
  }

  std::vector<V> Values() const {
    std::vector<V> values;
    for (const auto& entry : *this) values.push_back(entry.second);
    return values;
  }

  // Walks a copy, so that `visit(key, value)` may change the map.
  template <class Visitor>
  void ForEach(Visitor visit) const {
    for (auto& [key, value] : this->ToVector()) visit(key, value);
  }

 private:
  size_t IndexOf(const K& key) const {
    size_t index = 0;
    while (index < this->slots.size() && !(this->slots[index] && this->slots[index]->first == key)) ++index;
    return index;
  }
};

template <class T>
class OrderedSet : public detail::Slots<T> {
 public:
  OrderedSet() = default;
  OrderedSet(std::initializer_list<T> members) {
    for (const T& member : members) Add(member);
  }

  // False when it is there already.
  bool Add(const T& member) {
    if (Contains(member)) return false;
    this->Place(member);
    return true;
  }

  bool Remove(const T& member) { return this->Vacate(IndexOf(member)); }
  bool Contains(const T& member) const { return IndexOf(member) < this->slots.size(); }

  // Walks a copy, so that `visit` may change the set.
  template <class Visitor>
  void ForEach(Visitor visit) const {
    for (T& member : this->ToVector()) visit(member);
  }

 private:
  size_t IndexOf(const T& member) const {
    size_t index = 0;
    while (index < this->slots.size() && !(this->slots[index] && *this->slots[index] == member)) ++index;
    return index;
  }
};

}  // namespace base
