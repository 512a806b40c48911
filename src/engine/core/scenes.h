#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "base/signal.h"
#include "base/task.h"
#include "engine/core/scene_object.h"

namespace engine {

class SceneLoad : public Object {
 public:
  // The scene's file is read, and only `Activate` is missing.
  bool IsReady() const { return ready.IsDone(); }
  bool IsDone() const { return done.IsDone(); }
  // The error is logged, and the old scene stays.
  bool HasFailed() const { return !error.empty(); }
  const std::string& Error() const { return error; }

  // The scenes change in the next frame, never inside the call.
  void Activate() { activation.TrySetResult(); }
  // Both end normally after a failure too.
  base::Task<> Ready() const { return ready.GetTask(); }
  base::Task<> Done() const { return done.GetTask(); }

 private:
  friend struct Scenes;

  static base::Task<> Run(Ref<SceneLoad> load);

  base::TaskSource<> ready;
  base::TaskSource<> activation;
  base::TaskSource<> done;
  std::string error;
};

// A scene is a template in assets/scenes/.
struct Scenes {
  // Replaces all scenes and keeps the persistent objects.
  static Ref<SceneLoad> Load(std::string_view name, bool activate = true);
  // Beside those that are loaded; new objects go into it from now on.
  static void CreateEmpty(std::string_view name);
  // Takes a frame.
  static base::Task<> Unload(std::string name);

  // The active scene comes last.
  static std::vector<std::string> Loaded();
  static std::string Active();
  // The top-level objects of the active scene; with `Which::All` of all scenes, and the persistent ones.
  static std::vector<Ref<SceneObject>> Roots(Which scenes = Which::Active);

  static base::Signal<> SceneLoaded;
};

}  // namespace engine
