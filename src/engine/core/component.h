#pragma once

#include <string>
#include <vector>

#include "engine/core/object.h"
#include "engine/core/routines.h"
#include "engine/core/scene_object.h"

namespace engine {

// What would stop the game later, a sentence each.
using Problems = std::vector<std::string>;

// Behaviour on a scene object. To use one in templates see "engine/core/registry.h".
// A constructor does nothing but set fields: the work begins in `OnCreated`.
class Component : public Object {
 public:
  SceneObject& Owner() const { return *ownerObject; }
  Transform& Place() const { return ownerObject->Place(); }
  // The owner's name.
  const std::string& Name() const override;
  void SetName(std::string newName) override;

  bool IsEnabled() const { return enabledFlag; }
  void SetEnabled(bool isEnabled);
  // Enabled, on an object that is active in the tree.
  bool IsEffective() const { return effectiveFlag; }

  template <class T>
  Ref<T> Get() const {
    return ownerObject->Get<T>();
  }
  base::CancelToken Life() const { return ownerObject->Life(); }
  void Own(base::Subscription subscription) { ownerObject->Own(std::move(subscription)); }

  // The first step runs inside the call. The routine ends when the object is deactivated.
  RoutineHandle Start(base::Routine routine);
  void Stop(const RoutineHandle& routine);
  void StopAll();

 protected:
  // Once, on inactive objects too; the whole template stands and its references are bound.
  virtual void OnCreated() {}
  virtual void OnEnabled() {}
  // Once, before the first update.
  virtual void OnStarted() {}
  virtual void OnFixedUpdate(float /*seconds*/) {}
  virtual void OnUpdate(float /*seconds*/) {}
  virtual void OnLateUpdate(float /*seconds*/) {}
  virtual void OnDisabled() {}
  virtual void OnDestroyed() {}

  virtual void OnFocus(bool /*hasFocus*/) {}
  virtual void OnPause(bool /*isPaused*/) {}
  virtual void OnQuit() {}

  // A clip or a state has written described fields.
  virtual void OnFieldsChanged() {}
  // The owner, or an object above it, has another parent.
  virtual void OnParentChanged() {}
  // A direct child came, went, changed its place in the row, or was switched on or off.
  virtual void OnChildrenChanged() {}
  // Asked by the template checker, on a bound tree in which no other hook has run.
  virtual void OnCheck(Problems& /*problems*/) const {}

 private:
  friend class Instantiation;
  friend class Property;
  friend class SceneObject;
  friend class Scheduler;
  friend class World;

  void Create();
  void RefreshEffect();
  void TearDown() final;

  Ref<SceneObject> ownerObject;
  int updateSlot = -1;
  bool enabledFlag = true;
  bool effectiveFlag = false;
  bool createdFlag = false;
  bool startedFlag = false;
  bool hostsRoutines = false;
};

}  // namespace engine
