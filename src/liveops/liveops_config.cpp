/*
 * Turns a payload's text into a new config by way of the fields that the config's own class has
 * described.
 */
#include "liveops/liveops_config.h"

#include "base/json.h"
#include "base/json_value.h"
#include "base/text.h"
#include "engine/core/registry.h"

namespace liveops {

DESCRIBE(LiveopsConfig) {
  type.KeysOnly().FIELD(version).FIELD(preserve);
}

engine::Ref<LiveopsConfig> LiveopsConfig::ParsePayload(const std::string& payload) const {
  if (base::IsBlank(payload) || base::JsonValue::Parse(payload, "Payload").IsNull()) return {};
  // typeid looks at the object, not at LiveopsConfig, so a derived config gets its own fields.
  const engine::ObjectClass& ownClass = *engine::ObjectClass::Find(typeid(*this));
  const engine::Ref<engine::Object> parsed = ownClass.make();
  base::ReadJson(ownClass.fields(), ownClass.record(*parsed), payload, base::mappedJson, "Payload");
  return parsed.As<LiveopsConfig>();
}

}  // namespace liveops
