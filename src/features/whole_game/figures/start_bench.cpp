#include <fmt/core.h>
#include <unistd.h>

#include <cstdio>
#include <cstdlib>

#include "app/testing/process.h"
#include "base/figure.h"
#include "engine/core/time.h"
#include "engine/platform/files.h"
#include "engine/window/window.h"
#include "features/whole_game/testing/veteran.h"

namespace whole_game {
namespace {

constexpr char savesVariable[] = "OSTREL_MEASURED_SAVES";

// In real time: a player waits for the frames too.
void StartUpTo(Veteran& player, bool (*isThere)()) {
  constexpr float longestStart = 60;
  player.BeginLaunch();
  engine::Window window("Ostrel", Veteran::width, Veteran::height);
  window.RunUntil([isThere] { return isThere() || engine::Time::RealNow() > longestStart; });
  if (!isThere()) throw base::Error("The game has not started.");
}

double SecondsToTheHomeScreen(const std::filesystem::path& saves) {
  Veteran player;
  app::Beginning later = Veteran::TheBusiestDay();
  later.date = *later.date + base::TimeSpan::FromHours(3);
  player.Prepare(later);
  std::filesystem::rename(saves, engine::Files::Data());
  StartUpTo(player, Veteran::IsAtHome);
  if (Veteran::LevelOrdinal() != Veteran::level) throw base::Error("These are not the veteran's saves.");
  return app::SecondsSinceProcessStart();
}

double FigureOfANewProcess(std::string_view name) {
  const std::string command = fmt::format("/proc/{}/exe {}", getpid(), name);
  const std::unique_ptr<FILE, int (*)(FILE*)> output(popen(command.c_str(), "r"), &pclose);
  double value = 0;
  if (!output || std::fscanf(output.get(), "%*s %lf", &value) != 1) throw base::Error("The new process has failed.");
  return value;
}

// A new install, from the start of the process to the first frame of level 1.
FIGURE(start_seconds) {
  Veteran player;
  player.Prepare(Veteran::TheBusiestDay());
  StartUpTo(player, Veteran::IsInLevel);
  return app::SecondsSinceProcessStart();
}

// The same for a player at level 75, to the home screen. This process makes the saves, and a second one starts from
// them.
FIGURE(home_start_seconds) {
  if (const char* saves = std::getenv(savesVariable)) return SecondsToTheHomeScreen(saves);
  Veteran player;
  player.Arrive();
  player.Quit();
  setenv(savesVariable, engine::Files::Data().c_str(), 1);
  const double seconds = FigureOfANewProcess("home_start_seconds");
  unsetenv(savesVariable);
  return seconds;
}

}  // namespace
}  // namespace whole_game
