/*
 * Holds the size of the drawing area and paints the world into a bitmap on request. A changed size
 * is announced through Resized before the canvases are fitted, and a snapshot runs the layout and
 * camera steps itself.
 */
#include "engine/drawing/screen.h"

#include "engine/canvas/canvas.h"
#include "engine/canvas/layout.h"
#include "engine/core/loop.h"
#include "engine/drawing/camera.h"
#include "engine/drawing/stage.h"
#include "engine/raster/frame.h"

namespace engine {
namespace {

glm::ivec2 size(Screen::defaultWidth, Screen::defaultHeight);

const ResetHook resetSize([] { size = {Screen::defaultWidth, Screen::defaultHeight}; });

}  // namespace

int Screen::Width() {
  return size.x;
}

int Screen::Height() {
  return size.y;
}

Vec2 Screen::Size() {
  return size;
}

float Screen::Aspect() {
  return Size().x / Size().y;
}

Rect Screen::SafeArea() {
  return Rect::Between({}, Size());
}

void Screen::SetSize(int width, int height) {
  // At least 1 each way, so Aspect() never divides by zero: SetSize(0, 600) gives 1 by 600.
  const glm::ivec2 wanted(std::max(1, width), std::max(1, height));
  if (std::exchange(size, wanted) != wanted) {
    Guarded([] { Resized.Emit(); });
  }
  Canvas::FitAll();
}

Bitmap Screen::Snapshot() {
  // The stage is gathered last, after these steps have changed the world.
  Canvas::FitAll();
  LayoutGroup::RebuildMarked();
  for (Camera* camera : Camera::All()) {
    camera->RenderOnce();
  }
  SoftwareFrames rasteriser;
  rasteriser.Draw(Stage().DrawFrame(Artwork::Need::Exact));
  Artwork::EndFrame();
  return rasteriser.Picture();
}

void Screen::SaveSnapshot(const std::filesystem::path& pngFile) {
  Snapshot().SavePng(pngFile);
}

}  // namespace engine
