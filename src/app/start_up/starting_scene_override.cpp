/*
 * Hands out the chosen scene once: scene and context are exchanged for empty values, so the next
 * start finds no choice.
 */
#include "app/start_up/starting_scene_override.h"

#include <utility>

#include "scenes/scene_manager.h"

namespace app {

std::optional<scenes::OstrelScene> StartingSceneOverride::LoadSceneIfAny() {
  const std::optional<scenes::OstrelScene> scene = std::exchange(Scene, std::nullopt);
  if (scene) scenes::OSceneManager::LoadScene(*scene, std::exchange(SceneContext, {}));
  return scene;
}

}  // namespace app
