#pragma once
// A type as generic code sees it. Most files want base/type.h, which also makes them.

#include <cstddef>
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "base/describe_fwd.h"
#include "base/enum.h"
#include "base/object.h"

namespace base {

// Types name each other through functions, so that a record may hold its own kind.
using TypeGetter = const Type& (*)();
using Cast = void* (*)(void*);

// What is special about one member of a record.
struct Member {
  std::string_view key = {};    // its name in mapped JSON
  std::string_view alias = {};  // another name that is read there
  bool bare = false;            // mapped JSON: a record of one member (a time stamp) as that member's value
  bool whole = false;           // saved JSON: absent is written as a record of defaults
  bool hidden = false;          // never in JSON
  bool pairs = false;           // mapped JSON: a map in its saved form
  bool notNull = false;         // reading null is an error
};

struct Field : Member {
  std::string_view name;
  TypeGetter type = nullptr;
  Cast address = nullptr;                           // null for a write-only member
  void (*set)(void* owner, void* value) = nullptr;  // only for a write-only member
  std::vector<Cast> toOwner;                        // from the record to the base that declares the member

  bool IsWriteOnly() const { return set != nullptr; }
  void* In(void* record) const { return address(Owner(record)); }
  const void* In(const void* record) const { return In(const_cast<void*>(record)); }
  void Set(void* record, void* value) const { set(Owner(record), value); }
  void* Owner(void* record) const {
    for (const Cast cast : toOwner) record = cast(record);
    return record;
  }
};

// An object together with its type.
struct TypedPointer {
  const Type* type = nullptr;
  void* object = nullptr;
};

struct Type {
  // Opaque is a class without a description, such as an interface.
  enum class Kind { Bool, Integer, Float, Double, Text, Enum, Record, List, Map, Optional, Shared, Custom, Opaque };
  struct Base {
    TypeGetter type;
    Cast cast;
  };
  using EntryVisitor = std::function<void(const void* key, const void* value)>;

  Type(const std::type_info& id, size_t size);

  // A new default value; an error for a type that has no public default constructor.
  std::shared_ptr<void> Create() const;
  bool CanCreate() const { return make != nullptr || makeShared != nullptr; }

  // Integers and enumerations, of any width. Storing answers false when the value doesn't fit.
  int64_t LoadInteger(const void* value) const;
  bool StoreInteger(void* value, int64_t number) const;

  const Field* FindField(std::string_view fieldName, bool anyCase = false) const;
  // Whether this is `other`, or is described as coming From it.
  bool DerivesFrom(const Type& other) const;
  // The part of an object that is a `target` (a described base, or any class under Object); null when it has none.
  void* Upcast(void* object, const Type& target) const;

  Kind kind = Kind::Record;
  TypeKey key;
  std::string_view name;  // the stored name: the class's own unless the description pins another
  size_t size;
  bool isSigned = false;
  void* (*make)() = nullptr;
  void (*destroy)(void*) = nullptr;
  std::shared_ptr<void> (*makeShared)() = nullptr;  // for classes that hand out shared pointers to themselves

  // Enum; null for one that wasn't declared with ENUM.
  const EnumNames* names = nullptr;

  // Record. The members of its bases come first.
  std::vector<Field> fields;
  std::vector<Base> bases;
  bool keysOnly = false;
  bool plain = false;
  bool shorthand = false;
  void (*afterRead)(void*) = nullptr;
  Object* (*toObject)(void*) = nullptr;
  void* (*fromObject)(Object*) = nullptr;

  // List, Optional and Shared hold `count` elements, the last two at most one. A Map is emptied by resizing it to 0.
  TypeGetter element = nullptr;
  size_t (*count)(const void*) = nullptr;
  void* (*at)(const void*, size_t index) = nullptr;
  void (*resize)(void*, size_t count) = nullptr;
  // Only for a list of bool, whose `at` answers a copy: stores an element.
  void (*storeFlag)(void*, size_t index, bool flag) = nullptr;

  // Map. `entry` finds or adds the value of a key.
  TypeGetter keyType = nullptr;
  void (*forEach)(const void*, const EntryVisitor&) = nullptr;
  void* (*entry)(void*, const void* key) = nullptr;

  // Shared. `pointee` is the object as its own class, where that is described; `point` takes a pointer to an `element`.
  TypedPointer (*pointee)(const void*) = nullptr;
  void (*point)(void*, const std::shared_ptr<void>& target) = nullptr;

  // Custom. With the two text functions it has a JSON form, equality and a hash. The rest is for its owner.
  std::string (*toText)(const void*) = nullptr;
  bool (*fromText)(void*, std::string_view) = nullptr;
  std::string_view family;
  const void* extra = nullptr;
};

// Only records described with DESCRIBE are found, so a text can create nothing else.
const Type* FindType(TypeKey key);
const Type* FindType(std::string_view storedName);
std::vector<const Type*> DescribedTypes();

// Points a Shared member at a new object of the named type. Answers no object when there is no such type, or when it
// doesn't fit the member.
TypedPointer CreateInto(const Type& shared, void* member, std::string_view storedName);

// All members in order; absent equals only absent.
bool Equal(const Type& type, const void* a, const void* b);
int32_t Hash(const Type& type, const void* value);

// Makes every number zero, every text and list empty, and all that may be absent absent.
void Blank(const Type& type, void* value);

namespace detail {
bool RegisterType(const std::type_info& id, TypeGetter type);
void AddField(Type& record, std::string_view name, const Member& member, TypeGetter type, Cast address);
void AddSetter(Type& record, std::string_view name, TypeGetter type, void (*set)(void*, void*));
void AddBase(Type& record, TypeGetter base, Cast cast);
TypedPointer AsOwnClass(TypedPointer declared, const std::type_info& id, const void* whole);
}  // namespace detail

}  // namespace base
