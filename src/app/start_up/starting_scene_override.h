#pragma once

#include <any>
#include <optional>

#include "contracts/scenes/ostrel_scene.h"

namespace app {

// Lets a tool have the next start lead to a scene of its choice, once.
struct StartingSceneOverride {
  // Answers the scene that it has begun to load.
  static std::optional<scenes::OstrelScene> LoadSceneIfAny();

  static inline std::optional<scenes::OstrelScene> Scene;
  // Handed to the scene's root.
  static inline std::any SceneContext;
};

}  // namespace app
