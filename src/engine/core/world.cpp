#include "engine/core/world.h"

#include <algorithm>

#include "engine/core/fields.h"
#include "engine/core/loop.h"
#include "engine/core/time.h"
#include "engine/core/transform.h"

namespace engine {
namespace {

// For so long a late callback still finds the references of a destroyed component as they were.
constexpr int64_t framesOfGrace = 1800;

}  // namespace

World& World::Get() {
  // Never freed: static references elsewhere may be let go of after it would have been.
  static World* world = new World;
  return *world;
}

World::World() {
  AddScene("Untitled");
}

std::vector<Ref<SceneObject>> World::RootsOf(int scene) const {
  std::vector<Ref<SceneObject>> found = roots;
  std::erase_if(found, [&](const Ref<SceneObject>& root) { return root->scene != scene; });
  return found;
}

void World::AddScene(std::string name) {
  scenes.push_back({++lastSceneId, std::move(name)});
}

void World::RemoveScene(int scene) {
  for (auto left = RootsOf(scene); !left.empty(); left = RootsOf(scene)) {
    for (const Ref<SceneObject>& root : left) {
      root->DestroyNow();
      root->scene = 0;
    }
  }
  std::erase_if(scenes, [&](const Scene& each) { return each.id == scene; });
}

void World::Enlist(Component& component) {
  component.updateSlot = static_cast<int>(effective.size());
  effective.push_back(&component);
}

void World::Strike(Component& component) {
  effective[static_cast<size_t>(component.updateSlot)] = nullptr;
  component.updateSlot = -1;
}

void World::CloseGaps() {
  std::erase(effective, nullptr);
  int slot = 0;
  for (Component* component : effective) {
    component->updateSlot = slot++;
  }
}

template <class Hook>
void World::ForEachEffective(Hook hook) {
  // What is enabled during the pass stands beyond `count`, and waits for the next one.
  const size_t count = effective.size();
  for (size_t i = 0; i < count && i < effective.size(); ++i) {
    if (Component* component = effective[i]) {
      Guarded([&] { hook(*component); }, component);
    }
  }
}

void World::FixedUpdate(float seconds) {
  ForEachEffective([&](Component& component) {
    if (component.startedFlag) {
      component.OnFixedUpdate(seconds);
    }
  });
}

void World::Update(float seconds) {
  CloseGaps();
  ForEachEffective([&](Component& component) {
    if (!std::exchange(component.startedFlag, true)) {
      component.OnStarted();
    }
    if (component.effectiveFlag) {
      component.OnUpdate(seconds);
    }
  });
}

void World::LateUpdate(float seconds) {
  ForEachEffective([&](Component& component) {
    if (component.startedFlag) {
      component.OnLateUpdate(seconds);
    }
  });
}

void World::TellFocus(bool hasFocus) {
  ForEachEffective([&](Component& component) { component.OnFocus(hasFocus); });
}

void World::TellPause(bool isPaused) {
  ForEachEffective([&](Component& component) { component.OnPause(isPaused); });
}

void World::TellQuit() {
  ForEachEffective([](Component& component) { component.OnQuit(); });
}

void World::MarkForDestruction(Object& object, float afterSeconds) {
  marked.push_back({&object, Time::ExactNow() + std::max(afterSeconds, 0.0f)});
}

void World::DestroyMarked() {
  SweepGraves(false);
  // A hook may mark more, which then go in the same frame.
  for (size_t i = 0; i < marked.size(); ++i) {
    if (marked[i].due <= Time::ExactNow()) {
      marked[i].object->DestroyNow();
    }
  }
  std::erase_if(marked, [](const Marked& each) { return !each.object; });
}

void World::Bury(Object& object) {
  graves.push_back({&object, Time::Frame()});
}

// A scene object and its transform hold each other, so that either leads to the other to the end.
bool World::TryFree(Object& object) {
  auto* node = dynamic_cast<SceneObject*>(&object);
  if (node == nullptr) {
    return object.holderCount == 1;
  }
  if (node->holderCount > 2 || node->place->holderCount > 1) {
    return false;
  }
  node->components.clear();
  return true;
}

void World::SweepGraves(bool breakAllRings) {
  // A destructor may bury more.
  for (Grave& grave : std::exchange(graves, {})) {
    if (breakAllRings || Time::Frame() - grave.since == framesOfGrace) {
      DropDeadReferences(*grave.object);
    }
    if (TryFree(*grave.object)) {
      grave.object = nullptr;
    } else {
      graves.push_back(std::move(grave));
    }
  }
}

void World::Clear() {
  while (!roots.empty() || !prototypes.empty()) {
    Ref<SceneObject> root = roots.empty() ? prototypes.back() : roots.back();
    root->DestroyNow();
    root->Unlink();
  }
  marked.clear();
  CloseGaps();
  for (size_t before = 0; before != graves.size();) {
    before = graves.size();
    SweepGraves(true);
  }
  scenes.clear();
  AddScene("Untitled");
}

}  // namespace engine
