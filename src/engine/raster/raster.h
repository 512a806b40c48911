#pragma once

#include <atomic>
#include <functional>
#include <memory>
#include <mutex>
#include <vector>

#include "engine/raster/bitmap.h"
#include "engine/raster/raster_plan.h"

namespace engine {

enum class Filter : uint8_t { None, Grey, White };

// Makes the pixels of a picture at a size. It is called on any thread.
using PixelMaker = std::function<Bitmap(int width, int height)>;

// One picture at one size. Its pixels are made in the background.
class Raster : public std::enable_shared_from_this<Raster> {
 public:
  Raster(std::shared_ptr<const PixelMaker> maker, int width, int height, Filter filter);

  bool IsReady() const { return ready; }
  // With a clear border of one pixel. Waits for them, or makes them, if they aren't ready.
  const Bitmap& Pixels();
  // Not before it is ready.
  bool IsOpaque() const { return ready && isOpaque; }
  void MakeSoon(Workers::Turn turn);
  // For how many rasters this run has made pixels, or has set out to.
  static uint64_t MadeCount();

  const int width;
  const int height;
  const Filter filter;
  // No two rasters of a run have the same.
  const uint64_t id;
  int64_t lastUsed = 0;

 private:
  void Count();

  std::shared_ptr<const PixelMaker> maker;
  std::atomic<bool> counted = false;
  std::once_flag made;
  std::atomic<bool> ready = false;
  bool isOpaque = false;
  Bitmap pixels;
};

// A picture of no particular size, with the rasters that were made of it lately.
class Artwork {
 public:
  using Need = RasterNeed;

  // In pixels, of its rasters. A larger one is shown by filtering.
  static constexpr int usualLongestSide = 4094;

  explicit Artwork(PixelMaker maker, int longestSide = usualLongestSide);
  Artwork(Artwork&&) = default;
  ~Artwork();

  std::shared_ptr<Raster> At(int width, int height, Need need, Filter filter = Filter::None);
  const PixelMaker& Maker() const { return *maker; }

  // Ends a drawn frame: rasters that have long been idle, or that exceed the budget, are dropped.
  static void EndFrame();
  // Whether frames go to a window, so that making pixels ahead of time pays.
  static bool IsShown();
  static void SetShown(bool shown);
  static size_t BytesInUse();

 private:
  struct Wish {
    int width;
    int height;
    int64_t since;
    int64_t last;
  };

  std::shared_ptr<Raster> Begin(const RasterPlan& plan, Filter filter);
  std::shared_ptr<Raster> Closest(int width, int height, Filter filter, bool onlyReady) const;
  // Running, before this one.
  int64_t FramesAskedFor(int width, int height);
  bool IsGrowing(int width) const;

  std::shared_ptr<const PixelMaker> maker;
  int longestSide;
  std::vector<std::weak_ptr<Raster>> rasters;
  std::vector<Wish> wishes;
};

}  // namespace engine
