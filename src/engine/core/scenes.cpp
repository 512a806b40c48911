#include "engine/core/scenes.h"

#include "engine/assets/assets.h"
#include "engine/core/frames.h"
#include "engine/core/loop.h"
#include "engine/core/world.h"
#include "engine/templates/instantiation.h"
#include "engine/templates/template.h"

namespace engine {
namespace {

const ResetHook forgetListeners([] { Scenes::SceneLoaded = {}; });

Ref<Template> ReadScene(const std::string& name) {
  const std::string usual = "scenes/" + name;
  return Assets::Get<Template>(Assets::Knows<Template>(usual) ? usual : name);
}

void ReplaceScenes(const std::string& name, const Template& scene) {
  // Built first, so that a broken scene leaves the old one standing.
  Instantiation next(scene.Plan());
  World& world = World::Get();
  while (!world.LoadedScenes().empty()) world.RemoveScene(world.LoadedScenes().front().id);
  world.AddScene(name);
  next.WakeAsScene();
}

}  // namespace

base::Signal<> Scenes::SceneLoaded;

base::Task<> SceneLoad::Run(Ref<SceneLoad> load) {
  co_await Frames::Next();
  try {
    const Ref<Template> scene = ReadScene(load->Name());
    load->ready.TrySetResult();
    if (!load->activation.IsDone()) co_await Frames::Until([&pending = *load] { return pending.activation.IsDone(); });
    ReplaceScenes(load->Name(), *scene);
  } catch (...) {
    load->error = base::MessageOf(std::current_exception());
    Console::WriteException(std::current_exception());
  }
  if (!load->HasFailed()) Guarded([] { Scenes::SceneLoaded.Emit(); });
  load->ready.TrySetResult();
  load->done.TrySetResult();
}

Ref<SceneLoad> Scenes::Load(std::string_view name, bool activate) {
  Ref<SceneLoad> load = New<SceneLoad>();
  load->SetName(std::string(name));
  if (activate) load->Activate();
  SceneLoad::Run(load).Forget();
  return load;
}

void Scenes::CreateEmpty(std::string_view name) {
  World::Get().AddScene(std::string(name));
}

base::Task<> Scenes::Unload(std::string name) {
  co_await Frames::Next();
  for (const World::Scene& scene : World::Get().LoadedScenes()) {
    if (scene.name == name) {
      World::Get().RemoveScene(scene.id);
      break;
    }
  }
}

std::vector<std::string> Scenes::Loaded() {
  std::vector<std::string> names;
  for (const World::Scene& scene : World::Get().LoadedScenes()) names.push_back(scene.name);
  return names;
}

std::string Scenes::Active() {
  const auto& scenes = World::Get().LoadedScenes();
  return scenes.empty() ? "" : scenes.back().name;
}

std::vector<Ref<SceneObject>> Scenes::Roots(Which scenes) {
  const World& world = World::Get();
  return scenes == Which::All ? world.Roots() : world.RootsOf(world.ActiveScene());
}

}  // namespace engine
