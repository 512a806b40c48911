#pragma once

#include "contracts/scenes/ostrel_scene.h"

namespace scenes {

// The consent flow has passed.
struct LeavingBootSceneEvent {};

// The first scene after the start has loaded.
struct ApplicationLoadedEvent {
  OstrelScene Scene;
};

struct ApplicationFocusEvent {
  bool Focus;
};

struct ApplicationQuitEvent {};

// Asks the game to start anew in place. A request during a restart is dropped.
struct RestartRequestedEvent {};

}  // namespace scenes
