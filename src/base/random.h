#pragma once
// The one generator. Equal seeds give equal numbers on every machine, which levels, bots and replays rely on.
// Never put two draws into one argument list: compilers evaluate them in different orders.

#include <array>
#include <cstddef>
#include <cstdint>
#include <memory>
#include <span>
#include <utility>

#include "base/describe_fwd.h"
#include "base/object.h"

namespace base {

// Upper bounds are never drawn. A draw from an empty range still spends a number.
struct IRandom : public virtual Object {
  virtual int32_t Next() = 0;
  virtual int32_t Next(int32_t max) = 0;
  virtual int32_t Next(int32_t min, int32_t max) = 0;
  virtual void NextBytes(std::span<uint8_t> bytes) = 0;
  virtual double NextDouble() = 0;
};

// A subtractive generator. It is a value: a copy goes on with the same numbers.
class Random final : public IRandom {
 public:
  explicit Random(int32_t seed);

  int32_t Next() override;
  int32_t Next(int32_t max) override;
  int32_t Next(int32_t min, int32_t max) override;
  void NextBytes(std::span<uint8_t> bytes) override;
  double NextDouble() override;

 private:
  std::array<int32_t, 56> state{};
  int next = 0;
  int partner = 21;
};

std::unique_ptr<IRandom> SeededRandom(int32_t seed);
// For whatever needs no seed. One a thread, seeded by the system; a test may assign another to it.
Random& SharedRandom();

struct IRandomSeed : public virtual Object {
  virtual int32_t ToInt() const = 0;
};

// Stored as {"seed": n}.
struct SerializableRandomSeed {
  static void Describe(Describing<SerializableRandomSeed>& type);
  bool operator==(const SerializableRandomSeed&) const = default;

  int32_t seed = 0;
};

class RandomSeed final : public IRandomSeed {
 public:
  RandomSeed() : value(SharedRandom().Next()) {}
  explicit RandomSeed(int32_t value) : value(value) {}
  RandomSeed(SerializableRandomSeed stored) : value(stored.seed) {}

  int32_t ToInt() const override { return value; }
  operator SerializableRandomSeed() const { return {value}; }

 private:
  int32_t value;
};

// A generator that starts anew whenever its seed changes.
class DuvedodozRandom final : public IRandom {
 public:
  explicit DuvedodozRandom(const RandomSeed& seed = {});
  explicit DuvedodozRandom(std::shared_ptr<const IRandomSeed> seed);

  int32_t Next() override { return Current().Next(); }
  int32_t Next(int32_t max) override { return Current().Next(max); }
  int32_t Next(int32_t min, int32_t max) override { return Current().Next(min, max); }
  void NextBytes(std::span<uint8_t> bytes) override { Current().NextBytes(bytes); }
  double NextDouble() override { return Current().NextDouble(); }

 private:
  Random& Current();

  std::shared_ptr<const IRandomSeed> seed;
  int32_t seedValue;
  Random random;
};

int64_t NextLong(IRandom& random, int64_t min, int64_t max);
bool NextBoolean(IRandom& random);
// May reach `max`.
float NextFloat(IRandom& random, float min, float max);

// Swaps each place with any place.
template <class List>
void ShuffleAnywhere(List& list, IRandom& random) {
  const auto count = static_cast<int32_t>(list.size());
  for (int32_t i = 0; i < count; ++i) std::swap(list[i], list[random.Next(count)]);
}

// Swaps each place, from the front, with itself or a later one.
template <class List>
void ShuffleForward(List& list, IRandom& random) {
  const auto count = static_cast<int32_t>(list.size());
  for (int32_t i = 0; i < count; ++i) std::swap(list[i], list[random.Next(i, count)]);
}

// Swaps each place but the first, from the back, with itself or an earlier one.
template <class List>
void ShuffleBackward(List& list, IRandom& random) {
  for (auto i = static_cast<int32_t>(list.size()) - 1; i > 0; --i) std::swap(list[i], list[random.Next(i + 1)]);
}

// The index of an entry, each as likely as `weightOf(entry)` says; -1 when every weight is 0. Always one draw.
template <class List, class Weight>
ptrdiff_t PickWeighted(const List& list, Weight weightOf, IRandom& random) {
  int32_t total = 0;
  for (const auto& entry : list) total += weightOf(entry);
  int32_t left = random.Next(total);
  ptrdiff_t index = 0;
  for (const auto& entry : list) {
    left -= weightOf(entry);
    if (left < 0) return index;
    ++index;
  }
  return -1;
}

}  // namespace base
