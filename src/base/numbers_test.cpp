/*
 * Checks narrowing and rounding at the edges of their ranges and at ties.
 */
#include "base/numbers.h"

#include <gtest/gtest.h>

#include <cmath>

#include "base/errors.h"

namespace base {
namespace {

TEST(Numbers, NarrowingIsDefinedAtTheEdges) {
  EXPECT_THROW(Narrow<int32_t>(int64_t{INT32_MAX} + 1), OverflowError);
  EXPECT_THROW(Narrow<uint32_t>(-1), OverflowError);
  EXPECT_EQ(Truncate<int64_t>(1e19), INT64_MAX);
  EXPECT_EQ(Truncate<int32_t>(NAN), 0);
  // 12.5 goes down and 13.5 goes up, each to its even neighbour.
  EXPECT_EQ(RoundToInt(12.5), 12);
  EXPECT_EQ(RoundToInt(13.5), 14);
}

}  // namespace
}  // namespace base
