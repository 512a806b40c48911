/*
 * Keeps the table of classes that text can ask for by name. Static Registration objects fill it
 * before main, and lookups by name or type key return pointers to the same entries. They stay
 * valid because map nodes don't move and no entry is removed.
 */
#include "engine/core/registry.h"

#include <fmt/core.h>

#include <cstdlib>
#include <map>
#include <unordered_map>

namespace engine {
namespace {

struct Classes {
  std::map<std::string, ObjectClass, std::less<>> byName;
  std::unordered_map<std::type_index, const ObjectClass*> byKey;
};

Classes& Registered() {
  static auto* classes = new Classes;
  return *classes;
}

}  // namespace

const ObjectClass* ObjectClass::Find(std::string_view name) {
  auto found = Registered().byName.find(name);
  return found == Registered().byName.end() ? nullptr : &found->second;
}

const ObjectClass* ObjectClass::Find(std::type_index key) {
  auto found = Registered().byKey.find(key);
  return found == Registered().byKey.end() ? nullptr : found->second;
}

ObjectClass& ObjectClass::Add(ObjectClass added) {
  // Adding the same type again gives back the existing entry; only a different type under a taken
  // name is refused.
  ObjectClass& entry = Registered().byName.try_emplace(added.name, added).first->second;
  if (entry.key != added.key) {
    // This runs before main, where nobody could catch an error.
    fmt::print(stderr, "Two classes are registered under the name {}.\n", added.name);
    std::abort();
  }
  Registered().byKey[entry.key] = &entry;
  return entry;
}

bool ObjectClass::IsA(const ObjectClass& other) const {
  // Makes a temporary object for the other class to test with its cast, so a class without a
  // default constructor matches only itself.
  return this == &other || (make != nullptr && other.matches(*make()));
}

std::vector<const ObjectClass*> ObjectClass::All() {
  std::vector<const ObjectClass*> all;
  for (const auto& [name, entry] : Registered().byName) {
    all.push_back(&entry);
  }
  return all;
}

}  // namespace engine
