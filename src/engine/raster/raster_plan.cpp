#include "engine/raster/raster_plan.h"

#include <algorithm>
#include <cmath>

namespace engine {
namespace {

constexpr int64_t framesUntilLasting = 3;
// What breathes stands still for as long as this, and a raster that nearly fits will do.
constexpr int64_t framesUntilLastingIfClose = 20;
constexpr float closeRatio = 1.02f;
constexpr int longestSideToOvershoot = 512;
// A frame waits for a picture's first raster, so that of a larger one is coarse, and a sharp one follows.
constexpr float mostPixelsToWaitFor = 6'000;
constexpr float coarsestShare = 0.1f;
// Filtering hides a raster that is up to this much too large, or too small.
constexpr float largestGoodRatio = 1.8f;
constexpr float smallestGoodRatio = 0.9f;
constexpr float largestRoughRatio = 1.2f;
constexpr float smallestRoughRatio = 0.7f;

bool IsCloseTo(RasterSize has, RasterSize wanted) {
  const auto isClose = [](int has, int wanted) {
    return static_cast<float>(std::max(has, wanted)) <= closeRatio * static_cast<float>(std::min(has, wanted));
  };
  return isClose(has.width, wanted.width) && isClose(has.height, wanted.height);
}

bool Lasts(const RasterRequest& request) {
  const bool willDo = request.isClosestReady && IsCloseTo(*request.closest, request.size);
  return request.framesAsked >= (willDo ? framesUntilLastingIfClose : framesUntilLasting);
}

bool IsGoodFor(RasterSize has, RasterSize wanted, bool roughly) {
  const auto isGood = [roughly](int has, int wanted) {
    const float ratio = static_cast<float>(has) / static_cast<float>(wanted);
    return roughly ? ratio >= smallestRoughRatio && ratio <= largestRoughRatio
                   : ratio >= smallestGoodRatio && ratio <= largestGoodRatio;
  };
  return isGood(has.width, wanted.width) && isGood(has.height, wanted.height);
}

RasterSize CoarseSizeOf(RasterSize size) {
  const auto pixels = static_cast<float>(size.width * size.height);
  const float share = std::clamp(std::sqrt(mostPixelsToWaitFor / pixels), coarsestShare, 1.0f);
  const auto shorten = [share](int side) { return static_cast<int>(std::ceil(static_cast<float>(side) * share)); };
  return {shorten(size.width), shorten(size.height)};
}

// What grows will be larger yet in the next frame.
RasterSize SizeAhead(const RasterRequest& request) {
  const auto [width, height] = request.size;
  const bool outgrowsTheClosest = request.need == RasterNeed::Similar && request.closest->width < width;
  const bool grows = request.isGrowing || outgrowsTheClosest;
  const int overshoot = grows && std::max(width, height) < longestSideToOvershoot ? 3 : 2;
  return {width * overshoot / 2, height * overshoot / 2};
}

std::optional<Workers::Turn> TurnFor(RasterNeed need) {
  if (need == RasterNeed::Later) return std::nullopt;
  return need == RasterNeed::Exact ? Workers::Turn::First : Workers::Turn::Last;
}

}  // namespace

std::optional<RasterPlan> PlanRaster(const RasterRequest& request) {
  const bool insists = request.need == RasterNeed::Exact || request.need == RasterNeed::Later;
  if (!request.closest && !insists) return RasterPlan{CoarseSizeOf(request.size), Workers::Turn::First};
  if (request.closest != request.size && (insists || Lasts(request))) {
    return RasterPlan{request.size, TurnFor(request.need)};
  }
  const bool isRough = request.need == RasterNeed::Rough;
  if (!request.isClosestReady || IsGoodFor(*request.closest, request.size, isRough)) return {};
  return RasterPlan{SizeAhead(request), Workers::Turn::Last};
}

}  // namespace engine
