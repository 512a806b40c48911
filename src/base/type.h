#pragma once
// One description a record serves JSON, overrides, templates, native layouts, equality and hash.
//
//   struct Offer {                                         // offer.h, which includes only base/describe_fwd.h
//     static void Describe(base::Describing<Offer>& type);
//     int32_t price = 0;
//     std::vector<std::string> items;
//   };
//
//   DESCRIBE(Offer) {                                      // offer.cpp
//     type.FIELD(price, {.key = "p"}).FIELD(items);
//   }
//
// A member may be a bool, an integer, a float, a double, a std::string, an enumeration, a described record, a
// CustomType, or a vector, map, optional or shared_ptr of these.

#include <optional>
#include <type_traits>
#include <typeinfo>

#include "base/type_info.h"

// Defines Record::Describe, whose parameter is called `type`, and lets FindType know the record.
#define DESCRIBE(Record)                                                     \
  [[maybe_unused]] static const bool BASE_JOIN(isDescribed, __COUNTER__) =   \
      ::base::detail::RegisterType(typeid(Record), &::base::TypeOf<Record>); \
  void Record::Describe([[maybe_unused]] ::base::Describing<Record>& type)

// type.FIELD(price) is short for type.Add<&Offer::price>("price").
#define FIELD(member, ...) \
  Add<&std::remove_reference_t<decltype(type)>::Described::member>(#member __VA_OPT__(, ) __VA_ARGS__)

#define BASE_JOIN(a, b) BASE_JOIN_EXPANDED(a, b)
#define BASE_JOIN_EXPANDED(a, b) a##b

namespace base {

template <class T>
const Type& TypeOf();

// Specialise this with `static void Fill(Type&)` for a leaf that generic code shall not look into. Fill may be empty:
// the owner knows its leaves by Type::key, or a whole template of them by Type::family.
template <class T>
struct CustomType;

template <class R>
class Describing {
 public:
  using Described = R;

  explicit Describing(Type& type) : type(type) {}

  // Where files know the record by another name than its class's.
  Describing& Name(std::string_view stored) {
    type.name = stored;
    return *this;
  }

  // Mapped JSON knows only the members that have a key.
  Describing& KeysOnly() {
    type.keysOnly = true;
    return *this;
  }

  // JSON holds the record's one member in place of the record.
  Describing& Plain() {
    type.plain = true;
    return *this;
  }

  // JSON may hold the record's first member in place of the record. It is still written whole.
  Describing& Shorthand() {
    type.shorthand = true;
    return *this;
  }

  // Takes over the members of a base. Call it first.
  template <class Base>
  Describing& From() {
    detail::AddBase(type, &TypeOf<Base>, &ToBase<Base>);
    return *this;
  }

  template <auto Pointer>
  Describing& Add(std::string_view name, const Member& member = {}) {
    using Value = std::remove_cvref_t<decltype(std::declval<R&>().*Pointer)>;
    detail::AddField(type, name, member, &TypeOf<Value>, &AddressOf<Pointer, Value>);
    return *this;
  }

  // A write-only member: reading it from a text calls a method of one parameter.
  template <auto Setter>
  Describing& Set(std::string_view name) {
    using Value = decltype(ParameterOf(Setter));
    detail::AddSetter(type, name, &TypeOf<Value>, [](void* record, void* value) {
      (static_cast<R*>(record)->*Setter)(std::move(*static_cast<Value*>(value)));
    });
    return *this;
  }

  // A method that is called whenever JSON has been read into the record.
  template <auto Method>
  Describing& AfterRead() {
    type.afterRead = [](void* record) { (static_cast<R*>(record)->*Method)(); };
    return *this;
  }

 private:
  template <class Base>
  static void* ToBase(void* record) {
    return static_cast<Base*>(static_cast<R*>(record));
  }

  template <auto Pointer, class Value>
  static void* AddressOf(void* record) {
    return const_cast<Value*>(&(static_cast<R*>(record)->*Pointer));
  }

  template <class Result, class Owner, class Parameter>
  static std::remove_cvref_t<Parameter> ParameterOf(Result (Owner::*)(Parameter));

  Type& type;
};

template <class T>
bool Equal(const T& a, const T& b) {
  return Equal(TypeOf<T>(), &a, &b);
}

template <class T>
int32_t Hash(const T& value) {
  return Hash(TypeOf<T>(), &value);
}

}  // namespace base

#include "base/type_making.h"
