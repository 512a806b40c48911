#pragma once

#include <any>

#include "base/enum.h"

namespace scenes {

// Meta is the home screen, Core a level.
ENUM(OstrelScene, Boot = 0, Meta = 1, MainMenu = 2, Core = 3, LevelEditor = 4, DiceRoll = 5, VuDaZuzuro = 6,
     DeredIrUravedi = 7)

// A load was accepted; nothing is unloaded yet.
struct SceneLoadingStartedEvent {
  OstrelScene OldScene;
  OstrelScene NewScene;
};

// The new scene's root is current, and about to be initialized.
struct SceneChangeEvent {
  OstrelScene OldScene;
  OstrelScene NewScene;
};

// The new scene is ready.
struct SceneChangedEvent {
  OstrelScene OldScene;
  OstrelScene NewScene;
  // What was handed to its root.
  std::any Data;
};

}  // namespace scenes
