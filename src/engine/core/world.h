#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/core/component.h"

namespace engine {

// The engine's own books on all objects. Game code uses `Scenes` and `SceneObject` instead.
class World {
 public:
  struct Scene {
    int id = 0;
    std::string name;
  };
  static constexpr int persistentScene = -1;

  static World& Get();

  // The top-level objects of all scenes, persistent ones included, in order.
  const std::vector<Ref<SceneObject>>& Roots() const { return roots; }
  std::vector<Ref<SceneObject>> RootsOf(int scene) const;
  const std::vector<Scene>& LoadedScenes() const { return scenes; }
  int ActiveScene() const { return scenes.empty() ? 0 : scenes.back().id; }
  // The newest scene is the active one.
  void AddScene(std::string name);
  void RemoveScene(int scene);

  void FixedUpdate(float seconds);
  void Update(float seconds);
  void LateUpdate(float seconds);
  void TellFocus(bool hasFocus);
  void TellPause(bool isPaused);
  void TellQuit();

  void MarkForDestruction(Object& object, float afterSeconds);
  void DestroyMarked();
  void Clear();

 private:
  friend class Component;
  friend class SceneObject;

  struct Marked {
    Ref<Object> object;
    double due = 0;
  };
  struct Grave {
    Ref<Object> object;
    int64_t since = 0;
  };

  World();
  void Enlist(Component& component);
  void Strike(Component& component);
  void CloseGaps();
  template <class Hook>
  void ForEachEffective(Hook hook);

  void Bury(Object& object);
  bool TryFree(Object& object);
  void SweepGraves(bool breakAllRings);

  std::vector<Ref<SceneObject>> roots;
  std::vector<Ref<SceneObject>> prototypes;
  std::vector<Scene> scenes;
  int lastSceneId = 0;
  // With gaps where a component stopped being effective.
  std::vector<Component*> effective;
  std::vector<Marked> marked;
  // Destroyed objects wait here until nobody refers to them, and at least until the frame is over,
  // so that `this` stays good in a method that destroys its own object.
  std::vector<Grave> graves;
};

}  // namespace engine
