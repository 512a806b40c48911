/*
 * Turns scene values into names and asset keys, throwing for values that have none.
 */
#include "scenes/scene_names.h"

#include "base/errors.h"

namespace scenes {

std::string GetSceneName(OstrelScene scene) {
  if (!base::IsDefined(scene)) throw base::ArgumentOutOfRangeError("scene");
  if (scene == OstrelScene::DiceRoll) return "DiceGame";
  if (scene == OstrelScene::VuDaZuzuro) return "VuDaZuzuroGame";
  return base::TextOf(scene);
}

bool IsDownloadable(OstrelScene scene) {
  using enum OstrelScene;
  return scene == Meta || scene == Core || scene == DiceRoll || scene == VuDaZuzuro;
}

std::string GetScenePath(OstrelScene scene) {
  using enum OstrelScene;
  // DiceRoll, for example, gives "Assets/AddressableResources/Scenes/DiceGame.templet".
  if (IsDownloadable(scene)) return "Assets/AddressableResources/Scenes/" + GetSceneName(scene) + ".templet";
  // These scenes exist but have no key, so their error differs from that for an unknown value.
  if (scene == Boot || scene == MainMenu || scene == LevelEditor) {
    throw base::Error("scene cannot be loaded by its path");
  }
  throw base::ArgumentOutOfRangeError("scene");
}

}  // namespace scenes
