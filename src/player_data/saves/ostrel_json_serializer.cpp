#include "player_data/saves/ostrel_json_serializer.h"

#include "framework/context/global_context.h"

namespace player_data {

using framework::DataType;

constexpr bool isIndented = !framework::GlobalContext::IsReleaseBuild;

OstrelJsonSerializer::OstrelJsonSerializer() : mapped(isIndented), byMembers(isIndented) {}

std::string OstrelJsonSerializer::ToText(const DataType& type, const void* value) const {
  return For(type).ToText(type, value);
}

std::shared_ptr<void> OstrelJsonSerializer::FromText(const DataType& type, std::string_view json) const {
  return For(type).FromText(type, json);
}

void OstrelJsonSerializer::FillFromText(const DataType& type, void* existingObject, std::string_view json) const {
  For(type).FillFromText(type, existingObject, json);
}

const framework::IJsonSerializer& OstrelJsonSerializer::For(const DataType& type) const {
  if (type.isMappedJson) return mapped;
  return byMembers;
}

}  // namespace player_data
