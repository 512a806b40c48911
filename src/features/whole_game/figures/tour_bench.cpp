#include <fmt/core.h>

#include <set>

#include "app/testing/frame_timer.h"
#include "app/testing/process.h"
#include "base/figure.h"
#include "engine/core/loop.h"
#include "engine/input/ui_events.h"
#include "engine/sound/sound.h"
#include "engine/testing/finger.h"
#include "engine/widgets/control.h"
#include "engine/window/window.h"
#include "features/whole_game/testing/veteran.h"

namespace whole_game {
namespace {

using engine::Finger;
using engine::Ref;
using engine::SceneObject;

constexpr int daysOfTheCalendar = 14;

// Taps every control that they haven't tapped yet, at home and wherever that leads.
class Sightseer : public Veteran {
 public:
  void LiveAFortnight() {
    isInAHurry = true;
    InAWindow([this] {
      Arrive();
      engine::Sound::OpenDevice();
      LookAtEverything();
    });
    for (int day = 1; day < daysOfTheCalendar; ++day) {
      Win(LevelOrdinal());
      InAWindow([this] {
        PassTime(base::TimeSpan::FromDays(1));
        LookAtEverything();
      });
    }
    InAWindow([this] {
      for (const int32_t onAnotherMat : {31, 119, 120}) Win(onAnotherMat);
    });
    engine::Sound::CloseDevice();
  }

 private:
  // One that really rasterises. Its first frame draws all of home, which a player has seen before a popup opens there.
  static void InAWindow(const std::function<void()>& visit) {
    const engine::Window window("Ostrel", width, height);
    Run(1);
    visit();
  }

  // These lead away. The regular player knows when to tap them.
  static bool IsAWayOut(const std::string& path) {
    const auto isInPath = [&path](const char* name) { return path.find(name) != std::string::npos; };
    return std::ranges::any_of(std::array{"Close", "StartButton", "Sheet"}, isInPath);
  }

  static Ref<SceneObject> ControlThatIsNotIn(const std::set<std::string>& paths) {
    for (const auto& control : SceneObject::FindAll<engine::Control>()) {
      const std::string path = control->Owner().Path();
      if (!control->IsUsable() || paths.contains(path) || IsAWayOut(path)) continue;
      const auto pressed = engine::UiEvents::PressTargetAt(Finger::PointOn(control->Owner()));
      if (pressed && pressed->IsBelow(control->Owner())) return &control->Owner();
    }
    return {};
  }

  static bool HasBackedOut() {
    if (!BackOutOfASheet()) BackOut();
    return !ui::PopupManager::Instance().HasActivePopups();
  }

  void LookAtEverything() {
    for (WaitUntilHomeIsFree(); const Ref<SceneObject> door = ControlThatIsNotIn(tapped); WaitUntilHomeIsFree()) {
      const std::string path = door->Path();
      Finger::Tap(*door);
      // There may be more behind it.
      if (!TapWhatIsNew()) tapped.insert(path);
      if (IsInLevel()) Win(LevelOrdinal());
      RunUntil(HasBackedOut, 5);
    }
  }

  // Whether there was anything.
  bool TapWhatIsNew() {
    for (bool wasAnything = false;; wasAnything = true) {
      Run(1);
      Await("the scene", ShowsAScene);
      Await("the sheet to go", [] { return !BackOutOfASheet(); });
      const bool isBack = IsAtHome() && !ui::PopupManager::Instance().HasActivePopups();
      const Ref<SceneObject> control = isBack || IsInLevel() ? nullptr : ControlThatIsNotIn(tapped);
      if (!control) return wasAnything;
      tapped.insert(control->Path());
      Finger::Tap(*control);
    }
  }

  std::set<std::string> tapped;
};

// Two frames for each popup: that in which it is made, which has the tap, and the next, in which it first shows.
class PopupTimer {
 public:
  PopupTimer() { current = this; }
  ~PopupTimer() { current = nullptr; }

  std::map<std::string, double> slowestOpenings;

 private:
  static void OnFrameEnd() {
    if (current) current->NoteWhatHasOpened();
  }

  void NoteWhatHasOpened() {
    const double frame = frames.milliseconds.back();
    for (const std::string& name : std::exchange(justOpened, {})) {
      slowestOpenings[name] = std::max(slowestOpenings[name], frameBefore + frame);
    }
    const auto before = std::exchange(open, ui::PopupManager::Instance().ActivePopups());
    for (const auto& popup : open) {
      if (std::ranges::find(before, popup) == before.end()) justOpened.push_back(popup->Owner().Name());
    }
    frameBefore = frame;
  }

  static inline PopupTimer* current = nullptr;
  static inline const engine::PhaseHook hook{engine::Phase::EndOfFrame, &OnFrameEnd, 1001};

  app::FrameTimer frames;
  double frameBefore = 0;
  std::vector<Ref<engine::Component>> open;
  std::vector<std::string> justOpened;
};

// The slowest of all that a fortnight shows. It names the five slowest.
FIGURE(popup_open_ms) {
  Sightseer player;
  const PopupTimer popups;
  player.LiveAFortnight();
  std::multimap<double, std::string, std::greater<>> ranking;
  for (const auto& [name, milliseconds] : popups.slowestOpenings) ranking.emplace(milliseconds, name);
  fmt::print(stderr, "Of {} popups:\n", ranking.size());
  for (const auto& [milliseconds, name] : ranking | std::views::take(5)) {
    fmt::print(stderr, "{:6.0f} {}\n", milliseconds, name);
  }
  return ranking.begin()->first;
}

// Over that fortnight, which ends with levels on all three mats.
FIGURE(peak_memory_mb) {
  Sightseer().LiveAFortnight();
  return app::PeakResidentMegabytes();
}

}  // namespace
}  // namespace whole_game
