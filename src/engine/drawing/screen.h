#pragma once

#include <filesystem>

#include "base/signal.h"
#include "engine/math/shapes.h"

namespace engine {

class Bitmap;

// The window's inside, or what stands for it without one. Points are pixels from the lower left corner.
struct Screen {
  static constexpr int defaultWidth = 1624;
  static constexpr int defaultHeight = 750;

  static int Width();
  static int Height();
  static Vec2 Size();
  static float Aspect();
  static Rect SafeArea();
  // The window calls this; without one a test may. Canvases fit themselves inside the call.
  static void SetSize(int width, int height);
  // For what fits a camera to the screen.
  static inline base::Signal<> Resized;

  // Draws the world as it stands, with or without a window.
  static Bitmap Snapshot();
  static void SaveSnapshot(const std::filesystem::path& pngFile);
};

}  // namespace engine
