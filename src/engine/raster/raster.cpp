/*
 * Keeps pictures as rasters of the sizes that frames ask for, and drops those that have lain idle.
 * Artwork::At finds the raster that fits best, lets PlanRaster decide whether to begin another,
 * and may answer a ready one while a worker makes the new one. The list in Kept owns the rasters
 * from frame to frame and artworks hold them weakly, so EndFrame can let them go. The frame count,
 * lastId and that list have no lock: artworks and EndFrame belong on one thread, and only the
 * making of pixels may go to others.
 */
#include "engine/raster/raster.h"

#include <malloc.h>

#include <algorithm>

#include "engine/raster/workers.h"

namespace engine {
namespace {

constexpr size_t budget = size_t{64} << 20;
constexpr size_t mostUnreturnedBytes = size_t{3} << 20;
constexpr int64_t longestIdleFrames = 3600;

std::atomic<uint64_t> rastersMade = 0;
uint64_t lastId = 0;
bool isShown = false;
int64_t frame = 0;

// Left to itself, the allocator learns to take large bitmaps from its heaps, which then never shrink again.
// False under a sanitizer that brings its own allocator.
const bool givesLargeBlocksBack = mallopt(M_MMAP_THRESHOLD, 256 << 10) && mallopt(M_TRIM_THRESHOLD, 1 << 20);

std::vector<std::shared_ptr<Raster>>& Kept() {
  static std::vector<std::shared_ptr<Raster>> kept;
  return kept;
}

size_t BytesOf(const Raster& raster) {
  return sizeof(Pixel) * static_cast<size_t>(raster.width) * static_cast<size_t>(raster.height);
}

// Small bitmaps leave holes in the heaps, which the allocator hands back to the system only when it is asked.
void NoteDropped(size_t bytes) {
  static size_t unreturned = 0;
  unreturned += bytes;
  if (unreturned < mostUnreturnedBytes || !givesLargeBlocksBack) return;
  unreturned = 0;
  // It holds the allocator's locks, so it must not be kept waiting.
  Workers::Start([] { malloc_trim(0); }, Workers::Turn::First);
}

std::shared_ptr<Raster> Used(std::shared_ptr<Raster> raster) {
  raster->lastUsed = frame;
  return raster;
}

}  // namespace

Raster::Raster(std::shared_ptr<const PixelMaker> maker, int width, int height, Filter filter)
    : width(width), height(height), filter(filter), id(++lastId), maker(std::move(maker)) {}

const Bitmap& Raster::Pixels() {
  if (!ready) {
    Count();
    // Whoever comes second waits here for the first. If the maker throws, the next call tries
    // again.
    std::call_once(made, [this] {
      pixels = (*maker)(width, height);
      // Asked before the border is added, as that is clear around every picture.
      isOpaque = pixels.IsOpaque();
      pixels.AddBorder();
      if (filter == Filter::Grey) {
        pixels.Desaturate();
      } else if (filter == Filter::White) {
        pixels.Whiten();
      }
      // Set last, since other threads read pixels and isOpaque without a lock once they see it.
      ready = true;
    });
  }
  return pixels;
}

void Raster::MakeSoon(Workers::Turn turn) {
  Count();
  // Held weakly, so that a raster that is dropped before its turn costs no work.
  const auto make = [waiting = weak_from_this()] {
    if (const auto stillWanted = waiting.lock()) {
      stillWanted->Pixels();
    }
  };
  Workers::Start(make, turn);
}

void Raster::Count() {
  // The exchange answers the old value, so a raster counts once even if MakeSoon and Pixels both
  // come here.
  if (!counted.exchange(true)) {
    ++rastersMade;
  }
}

uint64_t Raster::MadeCount() {
  return rastersMade;
}

Artwork::Artwork(PixelMaker maker, int longestSide)
    : maker(std::make_shared<const PixelMaker>(std::move(maker))), longestSide(longestSide) {}

Artwork::~Artwork() {
  for (const auto& known : rasters) {
    if (const auto raster = known.lock()) {
      // One frame beyond the idle limit, so that the next EndFrame drops it.
      raster->lastUsed = frame - longestIdleFrames - 1;
    }
  }
}

std::shared_ptr<Raster> Artwork::At(int width, int height, Need need, Filter filter) {
  width = std::clamp(width, 1, longestSide);
  height = std::clamp(height, 1, longestSide);
  std::shared_ptr<Raster> best = Closest(width, height, filter, false);
  if (best && best->width == width && best->height == height && best->IsReady()) {
    return Used(best);
  }
  RasterRequest request{.size = {width, height}, .need = need};
  if (best) {
    request.closest = {best->width, best->height};
    request.isClosestReady = best->IsReady();
  }
  if (need == Need::Soon) {
    request.framesAsked = FramesAskedFor(width, height);
    request.isGrowing = IsGrowing(width);
  }
  if (const auto plan = PlanRaster(request)) {
    // Without a closest raster PlanRaster always has a plan, so best is not null from here on.
    best = Begin(*plan, filter);
  }
  // Marked even if another is shown in its place, or it might be dropped before it is ready.
  Used(best);
  if (need != Need::Exact && need != Need::Later && !best->IsReady()) {
    if (const auto standIn = Closest(width, height, filter, true)) {
      return Used(standIn);
    }
  }
  return best;
}

std::shared_ptr<Raster> Artwork::Begin(const RasterPlan& plan, Filter filter) {
  auto raster = std::make_shared<Raster>(maker, plan.size.width, plan.size.height, filter);
  std::erase_if(rasters, [](const auto& old) { return old.expired(); });
  rasters.push_back(raster);
  Kept().push_back(raster);
  if (plan.turn) {
    raster->MakeSoon(*plan.turn);
  }
  return raster;
}

std::shared_ptr<Raster> Artwork::Closest(int width, int height, Filter filter, bool onlyReady) const {
  // Too small is blurred, which is worse than too large.
  const auto misfit = [](int has, int wanted) { return has < wanted ? 8 * (wanted - has) : has - wanted; };
  std::shared_ptr<Raster> best;
  int least = INT32_MAX;
  for (const auto& known : rasters) {
    auto raster = known.lock();
    if (!raster || raster->filter != filter || (onlyReady && !raster->IsReady())) {
      continue;
    }
    // If 100 by 100 is wanted, a raster of 90 is off by 80 each way and one of 170 by 70, so the
    // larger wins.
    const int distance = misfit(raster->width, width) + misfit(raster->height, height);
    if (distance < least) {
      least = distance;
      best = std::move(raster);
    }
    if (least == 0) {
      break;
    }
  }
  return best;
}

int64_t Artwork::FramesAskedFor(int width, int height) {
  // A wish that missed the frame before is forgotten. A size asked for in frames 5, 6 and 7 gets
  // 0, 1 and 2.
  std::erase_if(wishes, [](const Wish& wish) { return wish.last < frame - 1; });
  for (Wish& wish : wishes) {
    if (wish.width == width && wish.height == height) {
      wish.last = frame;
      return frame - wish.since;
    }
  }
  wishes.push_back({width, height, frame, frame});
  return 0;
}

bool Artwork::IsGrowing(int width) const {
  return std::ranges::any_of(wishes, [width](const Wish& wish) {
    // At a width of 120, a wish for 100 in the frame before counts as growth, but one for 80 is
    // too far off.
    return wish.last == frame - 1 && wish.width < width && wish.width > width * 2 / 3;
  });
}

void Artwork::EndFrame() {
  auto& kept = Kept();
  const size_t bytesBefore = BytesInUse();
  std::erase_if(kept, [](const auto& raster) { return frame - raster->lastUsed > longestIdleFrames; });
  size_t bytes = BytesInUse();
  if (bytes > budget) {
    std::ranges::sort(kept, std::greater(), [](const auto& raster) { return raster->lastUsed; });
    // The list is sorted by last use, with the oldest at the back. What this frame or the one
    // before has used stays, even if that exceeds the budget.
    while (bytes > budget && kept.back()->lastUsed < frame - 1) {
      bytes -= BytesOf(*kept.back());
      kept.pop_back();
    }
  }
  NoteDropped(bytesBefore - bytes);
  ++frame;
}

size_t Artwork::BytesInUse() {
  size_t bytes = 0;
  for (const auto& raster : Kept()) {
    bytes += BytesOf(*raster);
  }
  return bytes;
}

bool Artwork::IsShown() {
  return isShown;
}

void Artwork::SetShown(bool shown) {
  isShown = shown;
}

}  // namespace engine
