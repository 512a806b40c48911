/*
 * Loads one scene at a time and hands it over to its root. LoadSceneAsync refuses or announces the
 * load, then Load waits for the engine, finds the root, initializes it and announces the change.
 */
#include "engine_support/scenes/simple_scene_manager.h"

#include "engine/core/scenes.h"

namespace engine_support {
namespace {

// The first top-level object with a root wins; the id only serves the error text.
engine::Ref<ISceneRoot> FindRoot(const SceneId& scene) {
  for (const auto& object : engine::Scenes::Roots()) {
    if (const auto root = object->Get<ISceneRoot>()) return root;
  }
  throw base::InvalidOperationError("Cannot find root in scene: " + scene.Id);
}

}  // namespace

framework::IAsync<> SimpleSceneManager::LoadSceneAsync(SceneId scene, std::any data) {
  if (IsLoadingInProgress()) {
    framework::Log::Error("Cannot load scene until previous scene do not finish loading!");
    return framework::Async<>::Failed();
  }
  framework::Log::Info("Started loading scene: " + scene.Id);
  eventBus.Publish(SceneLoadingStartedEvent{currentScene, scene});
  loadingOperation = framework::ToAsync(Load(scene, std::move(data)));
  return loadingOperation;
}

base::Task<> SimpleSceneManager::Load(SceneId scene, std::any data) {
  const auto load = engine::Scenes::Load(scene.Id);
  co_await load->Done();
  if (load->HasFailed()) throw base::InvalidDataError(load->Error());
  currentRoot = FindRoot(scene);
  // Scene and root are both switched before Initialize, so the root already sees itself as
  // current. If Initialize throws, they stay switched and no SceneChangedEvent follows.
  const SceneId oldScene = std::exchange(currentScene, scene);
  currentRoot->Initialize(context, data);
  eventBus.Publish(SceneChangedEvent{oldScene, scene});
}

}  // namespace engine_support
