/*
 * Turns records into JSON and back by handing each call to one of two serializers. The choice
 * rests on a flag of the type alone, so a record is read in the form in which it was written.
 * Outside release builds a record is also checked against its description before it is written,
 * but a failure is only logged and the text is still made.
 */
#include "player_data/saves/ostrel_json_serializer.h"

#include "base/believable.h"
#include "base/errors.h"
#include "framework/context/global_context.h"
#include "framework/logging.h"

namespace player_data {

using framework::DataType;

namespace {

constexpr bool isIndented = !framework::GlobalContext::IsReleaseBuild;

// The next start would take the save for a damaged one. Its record needs other LIMITS.
void ComplainOfWhatCannotBeReadBack(const DataType& type, const void* value) {
  try {
    base::RequireBelievable(type.description, value);
  } catch (const base::InvalidDataError& error) {
    framework::ConsoleLog::Error(type.Name() + " cannot be read back: " + error.what());
  }
}

}  // namespace

OstrelJsonSerializer::OstrelJsonSerializer() : mapped(isIndented), byMembers(isIndented) {}

std::string OstrelJsonSerializer::ToText(const DataType& type, const void* value) const {
  // A null value has no members to check, so it goes straight to the serializer.
  if (value && !framework::GlobalContext::IsReleaseBuild) ComplainOfWhatCannotBeReadBack(type, value);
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
