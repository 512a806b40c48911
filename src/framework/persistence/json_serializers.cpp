/*
 * Turns described records into JSON and back, in a style that the derived class picks. The three
 * methods run their work through Complaining, which logs a failure and rethrows it. The two
 * derived classes add only a style and the wording of their complaints.
 */
#include "framework/persistence/json_serializers.h"

#include "base/errors.h"
#include "base/text.h"
#include "framework/guards.h"
#include "framework/logging.h"

namespace framework {
namespace {

template <class Work>
auto Complaining(std::string_view complaint, std::string_view json, Work work) {
  try {
    return work();
  } catch (...) {
    const std::string error = base::FullText(std::current_exception());
    ConsoleLog::Error(base::Fill(complaint, {{"0", error}, {"1", std::string(json)}}));
    // A bare throw passes on the same exception object, with its type intact.
    throw;
  }
}

}  // namespace

std::string StyledJsonSerializer::ToText(const DataType& type, const void* value) const {
  // An absent value is the text "null", which FromText turns back into an absent value.
  if (!value) return "null";
  return Complaining(complaints.writing, {}, [&] { return WriteJson(type.description, value, style, prettyPrint); });
}

std::shared_ptr<void> StyledJsonSerializer::FromText(const DataType& type, std::string_view json) const {
  if (base::Trim(json) == "null") return nullptr;
  return Complaining(complaints.reading, json, [&] {
    // If reading fails, the shared pointer frees the new object, and the caller never sees a
    // half-filled one.
    const std::shared_ptr<void> value = type.description.Create();
    ReadJson(type.description, value.get(), json, style, type.description.name);
    return value;
  });
}

void StyledJsonSerializer::FillFromText(const DataType& type, void* existingObject, std::string_view json) const {
  Complaining(complaints.filling, json, [&] {
    // Checked inside the work, so that a missing object is logged like a failure of reading.
    Guard::Against.Null(existingObject, "existingObject");
    ReadJson(type.description, existingObject, json, style, type.description.name);
  });
}

// The complaints are kept as views, which is sound for literals because they last as long as the
// program.
LibraryJsonSerializer::LibraryJsonSerializer(bool prettyPrint)
    : StyledJsonSerializer(base::mappedJson, prettyPrint,
                           {.writing = "[Json] Serialization error: {0}",
                            .reading = "[Json] Deserialization error: {0};\nJson Content:\n{1}",
                            .filling = "[Json] Populate error: {0};\nJson Content:\n{1}"}) {}

BelgorJsonSerializer::BelgorJsonSerializer(bool prettyPrint)
    : StyledJsonSerializer(base::savedJson, prettyPrint,
                           {.writing = "Error serializing object: {0}",
                            .reading = "Error deserializing JSON: {0}; JSON content: {1}",
                            .filling = "Error deserializing JSON into existing object: {0}; JSON content: {1}"}) {}

}  // namespace framework
