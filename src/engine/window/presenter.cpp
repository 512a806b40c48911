#include "engine/window/presenter.h"

#include <filesystem>

#include "engine/raster/sdl_rasteriser.h"
#include "engine/raster/surfaces.h"

namespace engine {
namespace {

std::string_view Preference() {
  const char* value = SDL_getenv("OSTREL_RENDERER");
  return value != nullptr ? value : "";
}

constexpr unsigned rendererName = 0x1F01;
constexpr unsigned driverVersion = 0x1F02;

std::string AskTheDriver(unsigned what) {
  const auto getString = reinterpret_cast<const char* (*)(unsigned)>(SDL_GL_GetProcAddress("glGetString"));
  const char* answer = getString != nullptr && SDL_GL_GetCurrentContext() != nullptr ? getString(what) : nullptr;
  return answer != nullptr ? answer : "";
}

class GraphicsPresenter : public Presenter {
 public:
  explicit GraphicsPresenter(SdlRasteriser rasteriser) : rasteriser(std::move(rasteriser)) {}

  bool Show(Frame frame) override {
    if (frame == shown) return false;
    shown = std::move(frame);
    rasteriser.Draw(shown);
    SDL_RenderPresent(rasteriser.Renderer());
    return true;
  }

  void Invalidate(bool texturesToo) override {
    shown = {};
    if (texturesToo) {
      rasteriser.ForgetTextures();
    }
  }

  SDL_Point PixelSize() const override {
    SDL_Point size{};
    SDL_GetRendererOutputSize(rasteriser.Renderer(), &size.x, &size.y);
    return size;
  }

  std::string Name() const override { return AskTheDriver(rendererName); }
  std::string DriverVersion() const override { return AskTheDriver(driverVersion); }

 private:
  SdlRasteriser rasteriser;
  Frame shown;
};

class SoftwarePresenter : public Presenter {
 public:
  explicit SoftwarePresenter(SDL_Window* window) : window(window) {}

  bool Show(Frame frame) override {
    std::vector<PixelBox> changed = rasteriser.Draw(std::move(frame));
    SDL_Surface* surface = SDL_GetWindowSurface(window);
    if (surface == nullptr) {
      return false;
    }
    if (std::exchange(isStale, false)) {
      changed = {{0, 0, rasteriser.Picture().Width(), rasteriser.Picture().Height()}};
    }
    const OwnedSurface picture = SurfaceOn(rasteriser.Picture(), SDL_PIXELFORMAT_XRGB8888);
    std::vector<SDL_Rect> areas;
    for (const PixelBox& box : changed) {
      Copy(box.Within({0, 0, surface->w, surface->h}), *picture, *surface, areas);
    }
    if (!areas.empty()) {
      SDL_UpdateWindowSurfaceRects(window, areas.data(), static_cast<int>(areas.size()));
    }
    return !areas.empty();
  }

  void Invalidate(bool /*texturesToo*/) override { isStale = true; }

  SDL_Point PixelSize() const override {
    const SDL_Surface* surface = SDL_GetWindowSurface(window);
    return surface != nullptr ? SDL_Point{surface->w, surface->h} : SDL_Point{1, 1};
  }

  std::string Name() const override { return "Software"; }

 private:
  static void Copy(const PixelBox& box, SDL_Surface& picture, SDL_Surface& surface, std::vector<SDL_Rect>& areas) {
    if (box.IsEmpty()) {
      return;
    }
    SDL_Rect area{box.left, box.top, box.right - box.left, box.bottom - box.top};
    // Not SDL_ConvertPixels: over SDL 3 that copies whole rows, and so beyond the last one's end.
    SDL_BlitSurface(&picture, &area, &surface, &area);
    if (!areas.empty() && areas.back().y == area.y && areas.back().x + areas.back().w == area.x) {
      areas.back().w += area.w;
    } else {
      areas.push_back(area);
    }
  }

  SDL_Window* window;
  SoftwareFrames rasteriser;
  bool isStale = true;
};

}  // namespace

// Asking the driver loads a hundred megabytes of imitation where there is no device.
bool Presenter::MayHaveGraphicsProcessor() {
  if (!Preference().empty()) {
    return Preference() == "gpu";
  }
  std::error_code ignored;
  return std::ranges::any_of(std::array{"/dev/dri", "/dev/nvidiactl", "/dev/dxg"},
                             [&](const char* device) { return std::filesystem::exists(device, ignored); });
}

std::unique_ptr<Presenter> Presenter::OnGraphicsProcessor(SDL_Window* window) {
  std::optional<SdlRasteriser> rasteriser = SdlRasteriser::For(window, SDL_RENDERER_PRESENTVSYNC);
  if (!rasteriser) {
    return nullptr;
  }
  auto presenter = std::make_unique<GraphicsPresenter>(*std::move(rasteriser));
  const bool isImitated = presenter->Name().starts_with("llvmpipe") || presenter->Name().starts_with("softpipe");
  if (isImitated && Preference() != "gpu") {
    return nullptr;
  }
  return presenter;
}

std::unique_ptr<Presenter> Presenter::InSoftware(SDL_Window* window) {
  return std::make_unique<SoftwarePresenter>(window);
}

}  // namespace engine
