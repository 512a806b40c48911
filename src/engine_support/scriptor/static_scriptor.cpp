/*
 * Creates the host object on first use and shares it through one stored handle until that is
 * reset.
 */
#include "engine_support/scriptor/static_scriptor.h"

#include <optional>

#include "engine/core/loop.h"

namespace engine_support {
namespace {

std::optional<StaticScriptor> scriptor;
const engine::ResetHook forgetScriptor(&StaticScriptor::ResetStatics);

}  // namespace

void StaticScriptorHost::OnDestroyed() {
  UpdateSignal.Reset();
  LateUpdateSignal.Reset();
  ApplicationFocusSignal.Reset();
  ApplicationPauseSignal.Reset();
  ApplicationQuitSignal.Reset();
}

StaticScriptor StaticScriptor::GetInstance() {
  // Asks whether a handle was made, not whether its host still lives, so a destroyed host is not
  // replaced here.
  if (!scriptor) scriptor = StaticScriptor(engine::SceneObject::Create("StaticObject")->Add<StaticScriptorHost>());
  return *scriptor;
}

void StaticScriptor::ResetStatics() {
  scriptor.reset();
}

engine::RoutineHandle StaticScriptor::StartCoroutine(base::Routine routine) const {
  return host ? host->Start(std::move(routine)) : engine::RoutineHandle();
}

}  // namespace engine_support
