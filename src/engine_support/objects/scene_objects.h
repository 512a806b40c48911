#pragma once
// What scene objects can do beyond the engine's own Get, GetOrAdd, Children, SetLayer and Own.

#include <functional>
#include <string_view>
#include <vector>

#include "base/errors.h"
#include "engine/core/transform.h"
#include "framework/async/async.h"
#include "framework/guards.h"

namespace engine {
class Animator;
class SceneLoad;
}  // namespace engine

namespace engine_support {

// The scene object itself, or a component's.
engine::SceneObject& GetEntiva(engine::Object* obj);

// Children without such a component are passed over.
template <class T>
std::vector<engine::Ref<T>> GetDirectChildren(const engine::SceneObject& parent) {
  std::vector<engine::Ref<T>> found;
  for (const auto& child : parent.Children()) {
    if (const auto component = child->Get<T>()) found.push_back(component);
  }
  return found;
}

void SetLocalPositionX(engine::Transform& transform, float newValue);
void SetLocalPositionY(engine::Transform& transform, float newValue);
void SetLocalPositionZ(engine::Transform& transform, float newValue);

// Answers the disposable.
template <class T>
std::shared_ptr<T> DisposeWhenDestroyed(std::shared_ptr<T> disposable, engine::SceneObject& owner) {
  owner.Own(disposable);
  return disposable;
}

// Destroys a material, or any other object that was made at run time, with whoever holds the answer.
base::Subscription DisposableMaterial(engine::Ref<engine::Object> material);

template <class T>
engine::Ref<T> NullOrDestroyed(engine::Ref<T> input) {
  if (!input) throw base::NullReferenceError("Belgor Object is null or destroyed");
  return input;
}

template <class T>
engine::Ref<T> NullOrDestroyed(engine::Ref<T> input, std::string_view paramName, std::string_view message = {}) {
  return framework::Guard::Against.Null(std::move(input), paramName, message);
}

// Until the clip on the first layer has run to its end, or the animator is switched off or gone.
base::Routine WaitOut(engine::Ref<engine::Animator> animator);
// Succeeds when the load has ended, whichever way.
framework::IAsync<> ToAsync(const engine::Ref<engine::SceneLoad>& operation);
// In scaled time. The action is dropped with the component.
engine::RoutineHandle RunAfterSeconds(engine::Component& behaviour, std::function<void()> action, float seconds);

}  // namespace engine_support
