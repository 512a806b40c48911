/*
 * Runs a component's life: creation, switching on and off, routines and the end. Whatever may
 * change its effect calls RefreshEffect, which derives the state afresh from the flags and the
 * tree and runs a hook only when it differs. Hooks run through Guarded, after the flags are set,
 * so a hook that calls back in meets the new state.
 */
#include "engine/core/component.h"

#include "engine/core/loop.h"
#include "engine/core/scheduler.h"
#include "engine/core/transform.h"
#include "engine/core/world.h"

namespace engine {

const std::string& Component::Name() const {
  return ownerObject.Identity() != nullptr ? ownerObject->Name() : Object::Name();
}

void Component::SetName(std::string newName) {
  ownerObject->SetName(std::move(newName));
}

void Component::SetEnabled(bool isEnabled) {
  enabledFlag = isEnabled;
  RefreshEffect();
}

RoutineHandle Component::Start(base::Routine routine) {
  if (objectDying || ownerObject->objectDying) {
    return {};
  }
  if (!ownerObject->IsActiveInTree()) {
    Console::Write(Console::Warning, "A routine can't start on the inactive object " + Name(), this);
    return {};
  }
  // Set before the start, as the first step runs inside the call and may already call StopAll.
  hostsRoutines = true;
  return Scheduler::Start(std::move(routine), this);
}

void Component::Stop(const RoutineHandle& routine) {
  routine.Stop();
}

void Component::StopAll() {
  if (std::exchange(hostsRoutines, false)) {
    Scheduler::StopAllOf(*this);
  }
}

void Component::Create() {
  if (!createdFlag && !objectDying) {
    createdFlag = true;
    Guarded([this] { OnCreated(); }, this);
  }
}

void Component::RefreshEffect() {
  bool effective = createdFlag && enabledFlag && !objectDying && ownerObject->IsActiveInTree();
  if (effective == effectiveFlag) {
    return;
  }
  // If OnEnabled disables the component, the nested call sees it as effective and runs OnDisabled
  // at once.
  effectiveFlag = effective;
  if (effective) {
    World::Get().Enlist(*this);
    Guarded([this] { OnEnabled(); }, this);
  } else {
    World::Get().Strike(*this);
    Guarded([this] { OnDisabled(); }, this);
  }
}

void Component::TearDown() {
  if (ownerObject.Identity() == nullptr) {
    return;
  }
  // A dying component can't be effective, so OnDisabled comes before OnDestroyed.
  RefreshEffect();
  if (createdFlag) {
    Guarded([this] { OnDestroyed(); }, this);
  }
  StopAll();
  // The transform stays with its owner. The owner's list is left alone when the owner is dying
  // too.
  if (this != &Place()) {
    World::Get().Bury(*this);
    if (!ownerObject->objectDying) {
      std::erase(ownerObject->components, Ref<Component>(this));
    }
  }
}

}  // namespace engine
