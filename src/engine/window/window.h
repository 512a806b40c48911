#pragma once

#include <functional>
#include <memory>
#include <string>

struct SDL_Window;
union SDL_Event;

namespace engine {

class Presenter;
class Sprite;

// The game's one window. While it lives, each frame of the loop reads its input and is shown in it.
// It uses the graphics processor if there is one; OSTREL_RENDERER=software or =gpu decides instead.
class Window {
 public:
  // A size of 0 is chosen to suit the desktop. Throws an invalid-operation error without a display.
  explicit Window(const std::string& title, int width = 0, int height = 0);
  Window(const Window&) = delete;
  ~Window();

  void SetIcon(const Sprite& picture);

  // Runs frames in real time, with sound, until the game or the player quits, and answers the exit code.
  int Run();
  // The same without sound, until the condition holds.
  void RunUntil(const std::function<bool()>& condition);

  // For the loop.
  void ReadEvents();
  void Show();

 private:
  void Open(const std::string& title, int width, int height);
  void OnWindowEvent(const SDL_Event& event);
  void FollowSize();
  // Whether the machine has, since this was last asked.
  bool HasSlept();
  // 0 while the display says how many frames it takes.
  int FramesInSecond() const;
  // How long the next frame can wait beyond its usual time.
  float SecondsToRest() const;

  SDL_Window* window = nullptr;
  std::unique_ptr<Presenter> presenter;
  bool accelerated = false;
  // When the picture changed last, in real time since the start.
  double changedAt = 0;
  // Of the machine, counted from no particular moment.
  double secondsAsleep = 0;
};

}  // namespace engine
