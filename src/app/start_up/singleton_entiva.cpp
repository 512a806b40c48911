/*
 * Remembers the newest scene object under each name, in one map shared by all instances.
 */
#include "app/start_up/singleton_entiva.h"

#include <map>

#include "engine/core/registry.h"

namespace app {
namespace {

std::map<std::string, engine::Ref<engine::SceneObject>> instances;

}  // namespace

COMPONENT(SingletonEntiva);

void SingletonEntiva::Clear() {
  instances.clear();
}

void SingletonEntiva::OnCreated() {
  // A name not yet in the map yields an empty reference, so nothing is destroyed.
  if (const auto older = std::exchange(instances[Name()], &Owner())) older->Destroy();
}

}  // namespace app
