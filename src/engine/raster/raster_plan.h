#pragma once

#include <cstdint>
#include <optional>

#include "engine/raster/workers.h"

namespace engine {

enum class RasterNeed {
  Exact,    // this size, even if the frame must wait for it
  Later,    // this size, made only if somebody looks at it
  Soon,     // any good raster now, and this size once it has been asked for in a few frames running
  Similar,  // any good raster: for the many and the fleeting
  Rough,    // a coarser one will do: for what a camera closes in on
};

struct RasterSize {
  int width = 0;
  int height = 0;

  bool operator==(const RasterSize&) const = default;
};

// What a frame asks of an artwork, and what the artwork has.
struct RasterRequest {
  RasterSize size;
  RasterNeed need{};
  // Of its rasters the one that fits best.
  std::optional<RasterSize> closest{};
  bool isClosestReady = false;
  // For how many frames running it has been asked for this size.
  int64_t framesAsked = 0;
  // The frame before has asked for a slightly smaller one.
  bool isGrowing = false;
};

struct RasterPlan {
  RasterSize size;
  // None: not before somebody looks at it.
  std::optional<Workers::Turn> turn;

  bool operator==(const RasterPlan&) const = default;
};

// The raster to begin. None if the closest will do.
std::optional<RasterPlan> PlanRaster(const RasterRequest& request);

}  // namespace engine
