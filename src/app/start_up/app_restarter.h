#pragma once

namespace app {

// Starts the game anew without ending the process. The save files and the connecting screen stay; the scenes, the
// services and the SDK go. Lower floors ask for it with a scenes::RestartRequestedEvent.
class AppReStarter {
 public:
  // A request during a restart is logged and dropped.
  static void RestartAndLoadBootScene();
  static bool IsRestarting();

  // The same way down, without the pauses and the new start.
  static void TearDownAtOnce();
};

}  // namespace app
