/*
 * Pairs of inclusive bounds, described by field to base::Describing: one draws a random number
 * between them, the other tests a number against them.
 */
#pragma once

#include <cstdint>

#include "base/random.h"
#include "base/type.h"

namespace framework {

// Both ends are inside these ranges.
struct RangeFloat {
  static void Describe(base::Describing<RangeFloat>& type) { type.FIELD(Min).FIELD(Max); }

  float GetRandomInRange() const { return base::NextFloat(base::SharedRandom(), Min, Max); }

  float Min = 0;
  float Max = 0;
};

struct MinMax {
  static void Describe(base::Describing<MinMax>& type) { type.Add<&MinMax::Min>("min").Add<&MinMax::Max>("max"); }

  // False for every value when Min is above Max; with the defaults only 0 is inside.
  bool IsInRange(int32_t value) const { return Min <= value && value <= Max; }
  bool operator==(const MinMax&) const = default;

  int32_t Min = 0;
  int32_t Max = 0;
};
using SerializableMinMax = MinMax;

}  // namespace framework
