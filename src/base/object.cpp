/*
 * Turns a type's runtime key into readable names, with or without scopes. The first request for a
 * type demangles its name and keeps both forms in one table under a mutex; later requests return
 * references into that table. Nothing is removed from it, and an unordered_map doesn't move its
 * entries when it grows, so those references stay valid.
 */
#include "base/object.h"

#include <cxxabi.h>

#include <cstdlib>
#include <memory>
#include <mutex>
#include <unordered_map>

namespace base {
namespace {

struct TypeNames {
  std::string simple;
  std::string full;
};

std::string Demangled(TypeKey type) {
  const std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr),
                                                    std::free);
  return name ? name.get() : type.name();
}

std::string WithoutScopes(const std::string& fullName) {
  // The search starts at the first '<', so scopes inside template arguments don't count:
  // a::Box<b::C> becomes Box<b::C>.
  const size_t lastScope = fullName.rfind("::", fullName.find('<'));
  return lastScope == std::string::npos ? fullName : fullName.substr(lastScope + 2);
}

const TypeNames& NamesOf(TypeKey type) {
  static std::mutex mutex;
  // Never freed: destructors of other statics still name types.
  static auto& known = *new std::unordered_map<TypeKey, TypeNames, TypeKeyHash>;
  const std::scoped_lock lock(mutex);
  const auto [entry, isNew] = known.try_emplace(type);
  TypeNames& names = entry->second;
  if (isNew) {
    names.full = Demangled(type);
    names.simple = WithoutScopes(names.full);
  }
  return names;
}

}  // namespace

const std::string& NameOf(TypeKey type) {
  return NamesOf(type).simple;
}

const std::string& FullNameOf(TypeKey type) {
  return NamesOf(type).full;
}

}  // namespace base
