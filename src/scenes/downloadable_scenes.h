#pragma once

#include <string>

#include "engine/core/object.h"

namespace engine {
class SceneLoad;
}

namespace scenes {

// Loads a scene that may have been downloaded, and tracks its failure.
class IDownloadableScenes : public virtual base::Object {
 public:
  virtual engine::Ref<engine::SceneLoad> LoadSceneAsync(const std::string& key, bool activateOnLoad) = 0;
};

}  // namespace scenes
