/*
 * Teaches the type descriptions about the engine's values and finds the references inside
 * described objects. The first half walks a value along its description and hands each reference
 * to a visitor, which may change it in place. The second half names the members of vectors,
 * colours and rectangles, and gives keys, layers, masks and asset references their conversions
 * from text.
 */
#include "engine/core/fields.h"

#include <algorithm>

#include "engine/core/registry.h"

namespace engine {
namespace {

using Kind = base::Type::Kind;

// Calls itself for what lies inside a record, map, list or optional. A record's member is reported
// under its own name, an element under the name of the field that holds it. Map keys are not
// visited.
void Visit(std::string_view field, const base::Type& type, const void* value, const ReferenceVisitor& visit) {
  if (const ReferenceType* reference = ReferenceType::Of(type)) {
    // Descriptions hand out const pointers, but visitors such as the one in DropDeadReferences
    // assign to the reference.
    visit(field, *reference, *static_cast<AnyRef*>(const_cast<void*>(value)));
  } else if (type.kind == Kind::Record) {
    for (const base::Field& member : type.fields) {
      // A write-only member has no value to look into.
      if (!member.IsWriteOnly()) Visit(member.name, member.type(), member.In(value), visit);
    }
  } else if (type.kind == Kind::Map) {
    type.forEach(value, [&](const void*, const void* entry) { Visit(field, type.element(), entry, visit); });
  } else if (type.kind == Kind::List || type.kind == Kind::Optional) {
    for (size_t i = 0; i < type.count(value); ++i) Visit(field, type.element(), type.at(value, i), visit);
  }
}

// For "a,b" the first round takes "a" and cuts two characters; the second takes "b", where min
// keeps the cut within the one that is left. Blanks are not trimmed, and an empty text gives a
// mask without layers.
LayerMask ParseMask(std::string_view names) {
  if (names == "all") return LayerMask::All();
  LayerMask mask{0};
  while (!names.empty()) {
    const std::string_view name = names.substr(0, names.find(','));
    mask.bits |= LayerMask::Of({name}).bits;
    names.remove_prefix(std::min(name.size() + 1, names.size()));
  }
  return mask;
}

// The parser is a template argument, so each instance is a plain function that fits `fromText`. It
// answers true whenever the parser returns, so a parser can report bad text only by throwing.
template <class T, T (*parse)(std::string_view)>
bool Store(void* value, std::string_view text) {
  *static_cast<T*>(value) = parse(text);
  return true;
}

Key ParseKey(std::string_view text) {
  return text;
}

AssetReference ParseReference(std::string_view text) {
  return {std::string(text)};
}

}  // namespace

// Looks up the object's actual class, not its static type. An unregistered class, or one without
// described fields, has nothing to visit.
void ForEachReference(Object& object, const ReferenceVisitor& visit) {
  const ObjectClass* known = ObjectClass::Find(typeid(object));
  if (known != nullptr && known->fields != nullptr) Visit({}, known->fields(), known->record(object), visit);
}

void DropDeadReferences(Object& object) {
  ForEachReference(object, [](std::string_view, const ReferenceType&, AnyRef& reference) {
    // A reference to a destroyed object tests as false but still holds its memory until it is
    // overwritten.
    if (!reference) reference = {};
  });
}

}  // namespace engine

namespace base {

void Describe(Describing<engine::Vec2>& type) {
  type.Name("Vec2").FIELD(x).FIELD(y);
}

void Describe(Describing<engine::Vec3>& type) {
  type.Name("Vec3").FIELD(x).FIELD(y).FIELD(z);
}

void Describe(Describing<engine::Vec4>& type) {
  type.Name("Vec4").FIELD(x).FIELD(y).FIELD(z).FIELD(w);
}

void Describe(Describing<engine::Quat>& type) {
  type.Name("Quat").FIELD(x).FIELD(y).FIELD(z).FIELD(w);
}

void Describe(Describing<engine::Color>& type) {
  type.FIELD(r).FIELD(g).FIELD(b).FIELD(a);
}

void Describe(Describing<engine::Rect>& type) {
  type.FIELD(x).FIELD(y).FIELD(width).FIELD(height);
}

void CustomType<engine::Key>::Fill(Type& type) {
  type.fromText = &engine::Store<engine::Key, &engine::ParseKey>;
}

void CustomType<engine::Layer>::Fill(Type& type) {
  type.fromText = &engine::Store<engine::Layer, &engine::Layer::Named>;
  type.toText = [](const void* layer) { return static_cast<const engine::Layer*>(layer)->Name(); };
}

void CustomType<engine::LayerMask>::Fill(Type& type) {
  type.fromText = &engine::Store<engine::LayerMask, &engine::ParseMask>;
}

void CustomType<engine::AssetReference>::Fill(Type& type) {
  type.fromText = &engine::Store<engine::AssetReference, &engine::ParseReference>;
  type.toText = [](const void* reference) { return static_cast<const engine::AssetReference*>(reference)->id; };
}

}  // namespace base
