#pragma once

#include <SDL.h>

#include <memory>
#include <string>

#include "engine/raster/frame.h"

namespace engine {

// Brings frames into a window.
class Presenter {
 public:
  static bool MayHaveGraphicsProcessor();
  // Null if the window has none, or only one that is imitated in software.
  static std::unique_ptr<Presenter> OnGraphicsProcessor(SDL_Window* window);
  static std::unique_ptr<Presenter> InSoftware(SDL_Window* window);

  virtual ~Presenter() = default;
  // Answers whether anything in it was new.
  virtual bool Show(Frame frame) = 0;
  // The window was covered, or what was uploaded is lost.
  virtual void Invalidate(bool texturesToo) = 0;
  virtual SDL_Point PixelSize() const = 0;
  virtual std::string Name() const = 0;
  virtual std::string DriverVersion() const { return {}; }
};

}  // namespace engine
