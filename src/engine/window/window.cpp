#include "engine/window/window.h"

#include <dlfcn.h>
#include <fmt/core.h>

#include <chrono>
#include <cstdlib>
#include <thread>

#include "base/clock.h"
#include "base/errors.h"
#include "engine/core/loop.h"
#include "engine/core/rest.h"
#include "engine/core/time.h"
#include "engine/drawing/screen.h"
#include "engine/drawing/sprite.h"
#include "engine/drawing/stage.h"
#include "engine/input/input.h"
#include "engine/platform/app.h"
#include "engine/raster/surfaces.h"
#include "engine/sound/sound.h"
#include "engine/window/attention.h"
#include "engine/window/presenter.h"

namespace engine {
namespace {

bool wantsAttention = false;

using Clock = std::chrono::steady_clock;

constexpr SDL_Point smallestSize{320, 180};
constexpr int iconSide = 128;
constexpr SDL_Keycode lastLatinLetter = 0x24F;

// Between two frames while nothing happens that has an end, and once nothing has changed at all for a while.
constexpr float restingSeconds = 1.0f / 30;
constexpr float stillSeconds = 1.0f / 10;
constexpr double secondsUntilStill = 1;
constexpr int usualFramesInSecond = 60;
constexpr uint32_t millisecondsBetweenLooks = 4;
constexpr double shortestSleep = 0.1;

Window* theWindow = nullptr;

const PhaseHook readEvents(Phase::Input, [] { theWindow != nullptr ? theWindow->ReadEvents() : void(); }, -1);
const PhaseHook show(Phase::Draw, [] { theWindow != nullptr ? theWindow->Show() : void(); });

[[noreturn]] void FailToOpen(std::string_view reason) {
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
  throw base::InvalidOperationError(fmt::format("Cannot open a window: {}", reason));
}

// When the display goes away, its library calls exit() in the middle of a frame, and the game would crash among its
// own remains. It ends as if it were killed instead, which its saves are made for.
void EndWithTheDisplay() {
  using Handler = int (*)(void*);
  // SDL may have loaded the library for itself alone, so it is asked for by name.
  void* const library = dlopen("libX11.so.6", RTLD_NOW | RTLD_NOLOAD);
  const auto setHandler = reinterpret_cast<Handler (*)(Handler)>(dlsym(library, "XSetIOErrorHandler"));
  if (setHandler == nullptr) return;
  setHandler([](void*) -> int {
    std::fputs("Ostrel has lost its display.\n", stderr);
    std::_Exit(1);
  });
}

void StartVideo(const std::string& title) {
  // The volume control calls the game by it.
  SDL_SetHint(SDL_HINT_APP_NAME, title.c_str());
  SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");
  SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0");
  SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
  // SDL 3 would prefer Wayland, which doesn't say that the window was minimised.
  SDL_SetHint(SDL_HINT_VIDEODRIVER, "x11,wayland,KMSDRM,offscreen");
  // Otherwise a closed window could not be told from a signal, which never asks.
  SDL_SetHint(SDL_HINT_QUIT_ON_LAST_WINDOW_CLOSE, "0");
  if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) {
    FailToOpen(SDL_GetError());
  }
  // Without a display SDL falls back on a driver that shows nothing.
  const std::string_view driver = SDL_GetCurrentVideoDriver();
  if ((driver == "offscreen" || driver == "dummy") && SDL_getenv("SDL_VIDEODRIVER") == nullptr) {
    FailToOpen("there is no display.");
  }
  if (driver == "x11") EndWithTheDisplay();
  if (driver != "wayland") {
    SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");
  }
}

// The largest of 16:9 that leaves the desktop a margin.
SDL_Point SuitableSize() {
  SDL_Rect monitor{0, 0, Screen::defaultWidth, Screen::defaultHeight};
  SDL_GetDisplayBounds(0, &monitor);
  SDL_Rect desktop = monitor;
  SDL_GetDisplayUsableBounds(0, &desktop);
  // Some desktops have one such area for all monitors. Beside a larger one, it may leave next to nothing of this.
  if (desktop.w < monitor.w / 2 || desktop.h < monitor.h / 2) desktop = monitor;
  const int unit = std::min(desktop.w * 17 / 20 / 16, desktop.h * 9 / 10 / 9);
  return {unit * 16, unit * 9};
}

void FeedPointer(SDL_Window* window, RawEvent::Kind kind, int x, int y) {
  glm::ivec2 size{};
  SDL_GetWindowSize(window, &size.x, &size.y);
  Input::Feed({kind, (Vec2(x, size.y - 1 - y) + 0.5f) * Screen::Size() / Vec2(size)});
}

// Where the letters aren't Latin, a key is called by its place, so that shortcuts work.
std::string NameOf(const SDL_Keysym& key) {
  const bool isForeign = key.sym > lastLatinLetter && (key.sym & SDLK_SCANCODE_MASK) == 0;
  return isForeign ? SDL_GetScancodeName(key.scancode) : SDL_GetKeyName(key.sym);
}

void FeedKey(const SDL_KeyboardEvent& key) {
  Input::Feed({.kind = key.state == SDL_PRESSED ? RawEvent::KeyDown : RawEvent::KeyUp, .text = NameOf(key.keysym)});
}

// Whatever the player does ends it at once. Where the driver can't wait, SDL would look a thousand times a second.
void WaitForThePlayer(int milliseconds) {
  const std::string_view driver = SDL_GetCurrentVideoDriver();
  if (driver == "x11" || driver == "wayland") {
    SDL_WaitEventTimeout(nullptr, milliseconds);
    return;
  }
  const uint64_t end = SDL_GetTicks64() + static_cast<uint64_t>(milliseconds);
  while (SDL_PollEvent(nullptr) == 0 && SDL_GetTicks64() < end) SDL_Delay(millisecondsBetweenLooks);
}

}  // namespace

void AskForAttention() {
  wantsAttention = true;
}

Window::Window(const std::string& title, int width, int height) {
  StartVideo(title);
  const SDL_Point size = width > 0 && height > 0 ? SDL_Point{width, height} : SuitableSize();
  if (Presenter::MayHaveGraphicsProcessor()) {
    Open(title, size.x, size.y);
    presenter = Presenter::OnGraphicsProcessor(window);
    accelerated = presenter != nullptr;
  }
  if (!accelerated) {
    Open(title, size.x, size.y);
    presenter = Presenter::InSoftware(window);
  }
  App::Device().graphics = presenter->Name();
  App::Device().graphicsVersion = presenter->DriverVersion();
  FollowSize();
  Artwork::SetShown(true);
  theWindow = this;
}

Window::~Window() {
  theWindow = nullptr;
  Artwork::SetShown(false);
  presenter.reset();
  SDL_DestroyWindow(window);
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

void Window::Open(const std::string& title, int width, int height) {
  if (window != nullptr) {
    SDL_DestroyWindow(window);
  }
  window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
                            SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
  if (window == nullptr) {
    FailToOpen(SDL_GetError());
  }
  SDL_SetWindowMinimumSize(window, smallestSize.x, smallestSize.y);
}

void Window::SetIcon(const Sprite& picture) {
  const Bitmap pixels = picture.Pixels(iconSide, iconSide).WithPlainAlpha();
  SDL_SetWindowIcon(window, SurfaceOn(pixels, SDL_PIXELFORMAT_ARGB8888).get());
}

int Window::Run() {
  Sound::OpenDevice();
  RunUntil([] { return App::ExitCode().has_value(); });
  App::AnnounceQuit();
  Sound::CloseDevice();
  return *App::ExitCode();
}

void Window::RunUntil(const std::function<bool()>& condition) {
  Clock::time_point last = Clock::now();
  Clock::time_point due = last;
  while (!condition()) {
    const Clock::time_point now = Clock::now();
    Loop::Step(std::chrono::duration<float>(now - std::exchange(last, now)).count());
    if (std::exchange(wantsAttention, false) && !App::HasFocus()) SDL_FlashWindow(window, SDL_FLASH_UNTIL_FOCUSED);
    if (const int frames = FramesInSecond(); frames > 0) {
      due = std::max(due + Clock::duration(std::chrono::seconds(1)) / frames, Clock::now());
      std::this_thread::sleep_until(due);
    }
    Rest::SetLast(0);
    if (const float seconds = SecondsToRest(); seconds > 0) {
      WaitForThePlayer(static_cast<int>(seconds * 1000));
      Rest::SetLast(std::chrono::duration<float>(Clock::now() - std::exchange(due, Clock::now())).count());
    }
  }
}

// The display paces only frames that are handed to it.
int Window::FramesInSecond() const {
  const bool wasShown = changedAt == Time::ExactRealNow();
  return App::FrameLimit() > 0 || wasShown ? App::FrameLimit() : usualFramesInSecond;
}

float Window::SecondsToRest() const {
  if (Rest::IsDisturbed()) return 0;
  const bool isStill = Time::ExactRealNow() - changedAt > secondsUntilStill;
  const int frames = FramesInSecond();
  return (isStill ? stillSeconds : restingSeconds) - (frames > 0 ? 1.0f / static_cast<float>(frames) : 0);
}

void Window::ReadEvents() {
  for (SDL_Event event; SDL_PollEvent(&event) != 0;) {
    switch (event.type) {
      case SDL_MOUSEMOTION:
        FeedPointer(window, RawEvent::Move, event.motion.x, event.motion.y);
        break;
      case SDL_MOUSEBUTTONDOWN:
      case SDL_MOUSEBUTTONUP:
        if (event.button.button == SDL_BUTTON_LEFT) {
          FeedPointer(window, event.button.state == SDL_PRESSED ? RawEvent::Down : RawEvent::Up, event.button.x,
                      event.button.y);
        }
        break;
      case SDL_MOUSEWHEEL:
        Input::Feed({.kind = RawEvent::Wheel, .wheel = {event.wheel.preciseX, event.wheel.preciseY}});
        break;
      case SDL_KEYDOWN:
      case SDL_KEYUP:
        FeedKey(event.key);
        break;
      case SDL_TEXTINPUT:
        Input::Feed({.kind = RawEvent::Text, .text = event.text.text});
        break;
      case SDL_WINDOWEVENT:
        OnWindowEvent(event);
        break;
      case SDL_RENDER_DEVICE_RESET:
        presenter->Invalidate(true);
        break;
      case SDL_QUIT:
        App::Quit();
        break;
      default:
        break;
    }
  }
}

void Window::OnWindowEvent(const SDL_Event& event) {
  switch (event.window.event) {
    case SDL_WINDOWEVENT_SIZE_CHANGED:
      FollowSize();
      break;
    case SDL_WINDOWEVENT_EXPOSED:
      presenter->Invalidate(false);
      break;
    case SDL_WINDOWEVENT_FOCUS_GAINED:
    case SDL_WINDOWEVENT_FOCUS_LOST:
      App::SetFocus(event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED);
      break;
    case SDL_WINDOWEVENT_CLOSE:
      App::CloseWindow();
      break;
    // Not MAXIMIZED: most desktops still report that of a maximised window after it was minimised.
    case SDL_WINDOWEVENT_MINIMIZED:
    case SDL_WINDOWEVENT_RESTORED:
      App::SetPaused(event.window.event == SDL_WINDOWEVENT_MINIMIZED);
      Sound::SetHeard(event.window.event == SDL_WINDOWEVENT_RESTORED);
      break;
    default:
      break;
  }
}

void Window::FollowSize() {
  const SDL_Point size = presenter->PixelSize();
  Screen::SetSize(size.x, size.y);
  presenter->Invalidate(false);
}

// Only the game's clock goes on while the machine sleeps.
bool Window::HasSlept() {
  const std::chrono::duration<double> awake = Clock::now().time_since_epoch();
  const double asleep = base::Clock::TimeSinceStartup().TotalSeconds() - awake.count();
  return asleep - std::exchange(secondsAsleep, asleep) > shortestSleep;
}

void Window::Show() {
  if ((SDL_GetWindowFlags(window) & SDL_WINDOW_MINIMIZED) != 0) {
    return;
  }
  // A reset of the loop forgets the size.
  if (const SDL_Point size = presenter->PixelSize(); size.x != Screen::Width() || size.y != Screen::Height()) {
    FollowSize();
  }
  // Some drivers lose the textures in a sleep, and nobody says so.
  if (HasSlept()) presenter->Invalidate(true);
  if (presenter->Show(Stage().DrawFrame(Artwork::Need::Soon))) changedAt = Time::ExactRealNow();
  Artwork::EndFrame();
}

}  // namespace engine
