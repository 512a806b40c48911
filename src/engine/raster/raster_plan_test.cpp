/*
 * Checks PlanRaster against a table of requests and the plans they must give. A case fills its
 * request in the order of the fields: size, need, closest raster, whether that is ready, frames
 * asked, growth. Fields left out keep their defaults, and an empty plan means that no raster is
 * begun.
 */
#include "engine/raster/raster_plan.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

using enum RasterNeed;
using enum Workers::Turn;

TEST(RasterPlan, ChoosesSizeAndTurn) {
  const std::optional<RasterSize> small = RasterSize{100, 50};
  const std::optional<RasterSize> large = RasterSize{400, 200};
  const RasterSize size{200, 100};
  // Many sizes sit near a limit: 350 for 200 is a ratio of 1.75, just under 1.8, while 203 is
  // within 1.02 and so waits 20 frames instead of 3. For 1000 by 1000 the coarse share of 0.077 is
  // raised to 0.1, which gives 100.
  const struct {
    const char* name;
    RasterRequest request;
    std::optional<RasterPlan> plan;
  } cases[] = {
      {"the first of a small picture", {{100, 50}, Soon}, {{{100, 50}, First}}},
      {"the first of a large picture is coarse", {{1000, 1000}, Similar}, {{{100, 100}, First}}},
      {"who insists waits for the size itself", {{1000, 1000}, Exact, small, true}, {{{1000, 1000}, First}}},
      {"nobody may ever look at it", {size, Later}, {{size, std::nullopt}}},
      {"it is under way", {size, Exact, size}, {}},
      {"the one under way will do", {size, Soon, small}, {}},
      {"a good one is there", {size, Soon, RasterSize{350, 175}, true, 2}, {}},
      {"the size lasts", {size, Soon, RasterSize{350, 175}, true, 3}, {{size, Last}}},
      {"it breathes", {size, Soon, RasterSize{203, 101}, true, 19}, {}},
      {"it has breathed", {size, Soon, RasterSize{203, 101}, true, 20}, {{size, Last}}},
      {"the one that is there is too small", {size, Soon, small, true}, {{size, Last}}},
      {"it grows", {size, Soon, small, true, 0, true}, {{{300, 150}, Last}}},
      {"the many grow ahead of time", {size, Similar, small, true}, {{{300, 150}, Last}}},
      {"a large one costs too much for that", {{600, 300}, Similar, small, true}, {{{600, 300}, Last}}},
      {"the many do with less", {size, Similar, large, true}, {{size, Last}}},
      {"a coarse one is rough enough", {size, Rough, RasterSize{150, 75}, true}, {}},
  };
  for (const auto& [name, request, plan] : cases) EXPECT_EQ(PlanRaster(request), plan) << name;
}

}  // namespace
}  // namespace engine
