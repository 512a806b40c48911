/*
 * Small helpers for scene objects: finding the object behind a reference, setting one coordinate,
 * and tying waits, clean-up and delayed actions to objects that may vanish in the meantime.
 */
#include "engine_support/objects/scene_objects.h"

#include "engine/animation/animator.h"
#include "engine/core/scenes.h"

namespace engine_support {
namespace {

// Reads the whole position and writes it back, so the other axes stay: axis 1 with the value 5
// turns (1, 2, 3) into (1, 5, 3).
void SetLocalCoordinate(engine::Transform& transform, int axis, float value) {
  engine::Vec3 position = transform.LocalPosition();
  position[axis] = value;
  transform.SetLocalPosition(position);
}

// The action is taken by value, because the coroutine's frame must own it through the wait.
base::Routine Delayed(std::function<void()> action, float seconds) {
  co_yield engine::Wait::Seconds(seconds);
  if (action) action();
}

}  // namespace

engine::SceneObject& GetEntiva(engine::Object* obj) {
  // Must come first, as the error below dereferences the pointer to name its type.
  framework::Guard::Against.Null(obj, "obj");
  if (auto* object = dynamic_cast<engine::SceneObject*>(obj)) return *object;
  if (auto* component = dynamic_cast<engine::Component*>(obj)) return component->Owner();
  throw base::Error("Object is not hierarchy object?! Type=" + base::NameOf(typeid(*obj)));
}

void SetLocalPositionX(engine::Transform& transform, float newValue) {
  SetLocalCoordinate(transform, 0, newValue);
}

void SetLocalPositionY(engine::Transform& transform, float newValue) {
  SetLocalCoordinate(transform, 1, newValue);
}

void SetLocalPositionZ(engine::Transform& transform, float newValue) {
  SetLocalCoordinate(transform, 2, newValue);
}

base::Subscription DisposableMaterial(engine::Ref<engine::Object> material) {
  return base::Subscription([material] {
    // Checked only when the subscription ends, since the object may have been destroyed by then.
    if (material) material->Destroy();
  });
}

base::Routine WaitOut(engine::Ref<engine::Animator> animator) {
  // The reference is tested anew at each check, so an animator destroyed midway ends the wait.
  return base::Until([animator] { return !animator || animator->NormalizedTime() >= 1; });
}

framework::IAsync<> ToAsync(const engine::Ref<engine::SceneLoad>& operation) {
  return framework::ToAsync(operation->Done());
}

engine::RoutineHandle RunAfterSeconds(engine::Component& behaviour, std::function<void()> action, float seconds) {
  return behaviour.Start(Delayed(std::move(action), seconds));
}

}  // namespace engine_support
