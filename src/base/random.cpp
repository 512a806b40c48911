/*
 * Produces repeatable pseudo-random numbers by subtraction in a ring of 55 places, and derives
 * doubles, ranges, bytes and longs from them. These all draw through Random::Next, so one draw
 * more or less shifts whatever follows. DuvedodozRandom keeps a Random beside a shared seed object
 * and compares the seed's value before drawing.
 */
#include "base/random.h"

#include <cstdlib>
#include <random>

#include "base/errors.h"
#include "base/numbers.h"
#include "base/type.h"

namespace base {
namespace {

constexpr int32_t modulus = INT32_MAX;
constexpr int32_t seedBase = 161803398;

// Brings a negative difference back up by the modulus: 5 and 9 give 2147483643.
int32_t Difference(int32_t a, int32_t b) {
  const int32_t difference = WrapSubtract(a, b);
  return difference < 0 ? difference + modulus : difference;
}

}  // namespace

Random::Random(int32_t seed) {
  // INT32_MIN has no positive counterpart in 32 bits, so it counts as INT32_MAX. A seed and its
  // negative give the same numbers.
  int32_t previous = seedBase - (seed == INT32_MIN ? modulus : std::abs(seed));
  int32_t current = 1;
  state[55] = previous;
  for (int i = 1; i < 55; ++i) {
    // 21 and 55 share no factor, so this fills places 1 to 54 once each, in the order 21, 42, 8
    // and so on. Place 0 stays unused.
    state[21 * i % 55] = current;
    previous = std::exchange(current, Difference(previous, current));
  }
  for (int round = 0; round < 4; ++round) {
    for (int i = 1; i <= 55; ++i) state[i] = Difference(state[i], state[1 + (i + 30) % 55]);
  }
}

int32_t Random::Next() {
  if (++next == 56) next = 1;
  if (++partner == 56) partner = 1;
  int32_t sample = WrapSubtract(state[next], state[partner]);
  // Keeps results below the modulus, so that NextDouble stays below 1.
  if (sample == modulus) --sample;
  if (sample < 0) sample += modulus;
  state[next] = sample;
  return sample;
}

double Random::NextDouble() {
  return Next() * (1.0 / modulus);
}

int32_t Random::Next(int32_t max) {
  if (max < 0) throw ArgumentOutOfRangeError("max", "max must not be negative.");
  return static_cast<int32_t>(NextDouble() * max);
}

int32_t Random::Next(int32_t min, int32_t max) {
  if (min > max) throw ArgumentOutOfRangeError("min", "min must not be greater than max.");
  const int64_t range = int64_t{max} - min;
  if (range <= modulus) return Next(static_cast<int32_t>(range)) + min;
  const int32_t size = Next();
  const int32_t sample = Next() % 2 == 0 ? -size : size;
  // Shifts the signed sample to 0 or more and scales it below 1. For the full int32_t range, a
  // sample of -1559595546 becomes 587888100 / 4294967293, which ends as -1559595548.
  const double fraction = (sample + 2147483646.0) / 4294967293.0;
  return Low32(static_cast<int64_t>(fraction * static_cast<double>(range)) + min);
}

void Random::NextBytes(std::span<uint8_t> bytes) {
  for (uint8_t& byte : bytes) byte = static_cast<uint8_t>(Next());
}

std::unique_ptr<IRandom> SeededRandom(int32_t seed) {
  return std::make_unique<Random>(seed);
}

Random& SharedRandom() {
  thread_local Random random(Low32(std::random_device()()));
  return random;
}

DESCRIBE(SerializableRandomSeed) {
  type.FIELD(seed);
}

DuvedodozRandom::DuvedodozRandom(const RandomSeed& seed) : DuvedodozRandom(std::make_shared<RandomSeed>(seed)) {}

// Reads this->seed because the parameter of the same name has been moved from. The members must
// stay declared in this order, as each is built from the one before.
DuvedodozRandom::DuvedodozRandom(std::shared_ptr<const IRandomSeed> seed)
    : seed(std::move(seed)), seedValue(this->seed->ToInt()), random(seedValue) {}

Random& DuvedodozRandom::Current() {
  if (const int32_t value = seed->ToInt(); value != seedValue) {
    seedValue = value;
    random = Random(value);
  }
  return random;
}

int64_t NextLong(IRandom& random, int64_t min, int64_t max) {
  if (min >= max) throw ArgumentOutOfRangeError("max", "max must be > min!");
  // Unsigned, because the distance may exceed INT64_MAX.
  const uint64_t range = static_cast<uint64_t>(max) - static_cast<uint64_t>(min);
  // Cuts off the top draws that would favour small remainders. For a range of 10, 2^64 leaves 6,
  // so the 6 highest draws are repeated.
  const uint64_t limit = UINT64_MAX - (UINT64_MAX % range + 1) % range;
  uint64_t draw = 0;
  do {
    std::array<uint8_t, 8> bytes;
    random.NextBytes(bytes);
    // The first byte drawn is the lowest on every machine. Eight shifts push out a rejected draw,
    // so it needs no reset.
    for (auto byte = bytes.rbegin(); byte != bytes.rend(); ++byte) draw = draw << 8 | *byte;
  } while (draw > limit);
  return static_cast<int64_t>(static_cast<uint64_t>(min) + draw % range);
}

bool NextBoolean(IRandom& random) {
  return random.NextDouble() >= 0.5;
}

float NextFloat(IRandom& random, float min, float max) {
  return min + static_cast<float>(random.NextDouble()) * (max - min);
}

}  // namespace base
