#pragma once

#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "app/testing/beginning.h"
#include "base/clock.h"
#include "engine/testing/test_world.h"

namespace app {

// The whole game without a window: a new install, the real SDK library and server, and a clock that moves with the
// frames from Wednesday 2025-06-04 at noon. Chance is seeded, so a run can be repeated.
// It serves tests, figures and gallery entries.
class RunningGame : public engine::TestWorld {
 public:
  RunningGame();
  ~RunningGame() override;

  // Sets the world up for the launches from now on: features, activities, lessons, date and zone.
  // A story that never does has no feature but the essential ones, no activity, and all tutorials finished.
  void Prepare(const Beginning& beginning);

  // Starts the program with this command line, and runs until the first scene is there and uncovered.
  void Launch(std::vector<std::string> arguments = {});
  // As the player closes the window.
  void Quit();
  // As the system ends the process: the data folder stays as it is at this moment.
  void Kill();
  // The game's own restart, without a new process.
  void RestartInPlace();

  // Plays the stretch once. Then, for each of its writes, starts the game as
  // if it had been killed right after it, and calls the check as soon as the first scene stands. Each costs a launch,
  // so keep the stretch short. Answers how many there were.
  int KillAtEveryWrite(const std::function<void()>& stretch, const std::function<void()>& check);

  // Moves the clock of the game, the library and the server at a stroke, also backwards. A game that runs gets a frame
  // to notice.
  void PassTime(base::TimeSpan span);
  void PassTimeUntil(base::DateTime utc) { PassTime(utc - base::Clock::UtcNow()); }

  // The server's own files, which replace the shipped ones of their names.
  static std::filesystem::path ServerFolder();

  bool IsRunning() const { return isRunning; }
  // Whether a scene stands, with no load under way and no cover over it.
  static bool ShowsAScene();
  // Runs frames until the condition holds; an error that says what was awaited if it never does.
  static void Await(std::string_view what, const std::function<bool()>& condition, float atMostSeconds = 30);

 protected:
  // The first half of Launch: no frame has run yet.
  void BeginLaunch(std::vector<std::string> arguments = {});
  // Runs a launch that has begun up to the frame in which it leaves the boot scene, and acts just before.
  void LeaveBoot(const std::function<void()>& action = {});
  const Beginning& Prepared() const { return prepared; }

 private:
  base::ScopedClock clock{base::DateTime::Utc(2025, 6, 4, 12)};
  bool isRunning = false;
  Beginning prepared;
  bool isWorldSetUp = false;
  bool isPlayerSetUp = false;
  std::vector<std::string> lastArguments;
};

// Fails on every error that is logged and not taken.
class RunningGameTest : public testing::Test, public RunningGame {
 public:
  ~RunningGameTest() override {
    Quit();
    for (const std::string& error : TakeErrors()) ADD_FAILURE() << "Logged: " << error;
  }
};

}  // namespace app
