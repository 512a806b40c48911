/*
 * Pins exact numbers for the generator and for the ranges, shuffles and picks built on it, so a
 * change in the count or order of draws shows up as a different value.
 */
#include "base/random.h"

#include <gtest/gtest.h>

#include "base/errors.h"

namespace base {
namespace {

TEST(Random, SeedsGiveTheirKnownNumbers) {
  const std::pair<int32_t, std::array<int32_t, 3>> cases[] = {
      {0, {1559595546, 1755192844, 1649316166}},         {1, {534011718, 237820880, 1002897798}},
      {-42, {1434747710, 302596119, 269548474}},         {1234567890, {1175335310, 906672726, 659861013}},
      {INT32_MAX, {1559595546, 1755192844, 1649316172}}, {INT32_MIN, {1559595546, 1755192844, 1649316172}}};
  for (const auto& [seed, draws] : cases) {
    Random random(seed);
    for (const int32_t draw : draws) EXPECT_EQ(random.Next(), draw) << seed;
  }
}

TEST(Random, DrawsFromRanges) {
  Random random(0);
  // Draws from a copy, so `random` itself still begins with its first number below.
  EXPECT_EQ(Random(random).Next(INT32_MIN, INT32_MAX), -1559595548);
  EXPECT_EQ(NextLong(*SeededRandom(0), 0, 1'000'000'000'000), 651041733658);
  EXPECT_EQ(random.Next(-30, 31), 14);
  // The empty range spends the second draw. Without that, the next line would give 42 instead of
  // 39.
  EXPECT_EQ(random.Next(5, 5), 5);
  EXPECT_EQ(random.Next(52), 39);
  EXPECT_THROW(random.Next(-1), ArgumentOutOfRangeError);
  EXPECT_THROW(NextLong(random, 3, 3), ArgumentOutOfRangeError);
}

TEST(Random, TheThreeShufflesDiffer) {
  const auto shuffled = [](void (*shuffle)(std::string&, IRandom&)) {
    std::string digits = "0123456789";
    shuffle(digits, *SeededRandom(42));
    return digits;
  };
  EXPECT_EQ(shuffled(ShuffleAnywhere), "6835207941");
  EXPECT_EQ(shuffled(ShuffleForward), "6230518479");
  EXPECT_EQ(shuffled(ShuffleBackward), "9042573816");
}

TEST(Random, AWeightOfZeroIsNeverPicked) {
  Random random(1);
  // The total is 1, so the draw is 0. The first weight leaves it at 0, and the second takes it to
  // -1, which picks index 1.
  for (int i = 0; i < 20; ++i) EXPECT_EQ(PickWeighted(std::vector{0, 1, 0}, std::identity(), random), 1);
  EXPECT_EQ(PickWeighted(std::vector{0, 0}, std::identity(), random), -1);
}

TEST(DuvedodozRandom, StartsAnewWhenItsSeedChanges) {
  const auto seed = std::make_shared<RandomSeed>(0);
  DuvedodozRandom random(seed);
  random.Next();
  *seed = RandomSeed(1);
  // The shared seed object was changed in place, so this is the first number of seed 1, not the
  // second of seed 0.
  EXPECT_EQ(random.Next(), 534011718);
}

}  // namespace
}  // namespace base
