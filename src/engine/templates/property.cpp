/*
 * Reaches one field of a live object through a textual address, to read it, write it, or remember
 * it and put it back; it also calls component methods by name. Find resolves the address once into
 * a Target, which copies of the Property share. All writes then go through Target::Change, which
 * knows whether to write in place, use a setter or switch a flag, and tells the component of
 * changed fields. Numeric values travel as a Vec4, of which the first `width` numbers count.
 */
#include "engine/templates/property.h"

#include <fmt/core.h>

#include <algorithm>
#include <cmath>
#include <cstring>

#include "base/errors.h"
#include "engine/core/loop.h"
#include "engine/core/registry.h"
#include "engine/core/transform.h"
#include "engine/templates/plan.h"
#include "engine/templates/values.h"

namespace engine {
namespace {

using Kind = base::Type::Kind;

[[noreturn]] void FailAddress(std::string_view address, std::string_view expected) {
  throw base::InvalidDataError(fmt::format("expected {} in the address \"{}\"", expected, address));
}

// How many numbers a value has; 0 means that it can't be handled as numbers.
int WidthOf(const base::Type& type) {
  if (type.key == typeid(Vec2)) return 2;
  if (type.key == typeid(Vec3)) return 3;
  if (type.key == typeid(Vec4) || type.key == typeid(Color) || type.key == typeid(Rect)) return 4;
  const Kind kind = type.kind;
  return kind == Kind::Bool || kind == Kind::Integer || kind == Kind::Float || kind == Kind::Double ? 1 : 0;
}

Vec4 LoadNumbers(const base::Type& type, const void* value, int width) {
  Vec4 numbers{};
  if (type.kind == Kind::Bool) {
    numbers.x = *static_cast<const bool*>(value) ? 1 : 0;
  } else if (type.kind == Kind::Integer) {
    numbers.x = static_cast<float>(type.LoadInteger(value));
  } else if (type.kind == Kind::Double) {
    numbers.x = static_cast<float>(*static_cast<const double*>(value));
  } else {
    // Vectors, colours and rectangles are taken as consecutive floats. Width 0 copies nothing and
    // leaves zeros.
    std::memcpy(static_cast<void*>(&numbers), value, static_cast<size_t>(width) * sizeof(float));
  }
  return numbers;
}

void StoreNumbers(const base::Type& type, void* value, int width, Vec4 numbers) {
  if (type.kind == Kind::Bool) {
    *static_cast<bool*>(value) = numbers.x >= 0.5f;
  } else if (type.kind == Kind::Integer) {
    // Rounds to the nearest whole number, halves away from zero: 2.5 becomes 3 and -2.5 becomes
    // -3.
    type.StoreInteger(value, std::llround(numbers.x));
  } else if (type.kind == Kind::Double) {
    *static_cast<double*>(value) = numbers.x;
  } else {
    std::memcpy(value, &numbers, static_cast<size_t>(width) * sizeof(float));
  }
}

// Values that own memory are assigned or copied piece by piece; copying their bytes would leave
// two owners of one buffer. Bytes are copied just for numbers, enums and keys.
void Copy(const base::Type& type, const void* from, void* to) {
  if (type.kind == Kind::Text) {
    *static_cast<std::string*>(to) = *static_cast<const std::string*>(from);
  } else if (ReferenceType::Of(type) != nullptr) {
    *static_cast<AnyRef*>(to) = *static_cast<const AnyRef*>(from);
  } else if (type.kind == Kind::Record) {
    for (const base::Field& field : type.fields) {
      // A write-only field has no stored value to take, so a copied record leaves it out.
      if (!field.IsWriteOnly()) Copy(field.type(), field.In(from), field.In(to));
    }
  } else if (WidthOf(type) == 1 || type.kind == Kind::Enum || type.key == typeid(Key)) {
    std::memcpy(to, from, type.size);
  } else if (type.kind == Kind::Optional || (type.kind == Kind::List && type.storeFlag == nullptr)) {
    // The target must have its elements before `at` can point to them.
    type.resize(to, type.count(from));
    for (size_t i = 0; i < type.count(from); ++i) Copy(type.element(), type.at(from, i), type.at(to, i));
  } else if (type.toText != nullptr && type.fromText != nullptr) {
    // The remaining types take a detour through their text, so they keep what that text can
    // express.
    type.fromText(to, type.toText(from));
  } else {
    throw base::InvalidDataError(fmt::format("expected a field whose value can be kept, found a {}", type.name));
  }
}

// Runs the action at most once per component, with the first matching class that has the method.
// Returns whether there was one.
template <class Action>
bool ForEachMethod(const SceneObject& node, std::string_view name, Action action) {
  // Gathered at the first call, so classes must be registered before that.
  static const std::vector<const ObjectClass*> classes = ObjectClass::All();
  bool found = false;
  // Goes through a copy of the list, since a called method may add or remove components.
  for (const Ref<Component>& component : std::vector(node.Components())) {
    for (const ObjectClass* type : classes) {
      const auto method = std::ranges::find(type->methods, name, &ObjectClass::Method::name);
      if (method == type->methods.end() || !component || !type->matches(*component)) continue;
      found = true;
      action(*component, *method);
      break;
    }
  }
  return found;
}

}  // namespace

// `type` describes the value to be written, and `way` how it gets there.
struct Property::Target {
  enum Way { InPlace, BySetter, ActiveFlag, EnabledFlag };

  void Resolve(const ObjectClass& known, std::string_view path, std::string_view address) {
    if (known.fields == nullptr) FailAddress(address, "a component that has fields");
    type = &known.fields();
    value = known.record(*component);
    while (!path.empty()) {
      const std::string_view name = path.substr(0, path.find('.'));
      path.remove_prefix(std::min(name.size() + 1, path.size()));
      // Nothing can follow a write-only field, as there is no stored value to step into. After
      // one, the lookup is skipped and a further step fails.
      const base::Field* field = way == InPlace ? type->FindField(name, true) : nullptr;
      if (field == nullptr) FailAddress(address, fmt::format("a field of {} in place of {}", type->name, name));
      type = &field->type();
      if (field->IsWriteOnly()) {
        // `value` stays at the record that holds the field, because the setter is called on that
        // record.
        way = BySetter;
        setter = field;
      } else {
        value = field->In(value);
      }
    }
  }

  // `write` gets the address of a value of the field's type.
  template <class Write>
  void Change(Write write) const {
    // A write after the component is gone does nothing.
    if (!component) return;
    if (way == InPlace) {
      write(value);
      component->OnFieldsChanged();
      return;
    }
    // There is no place to write to directly, so the value is built apart and then handed to the
    // setter or the flag.
    const std::shared_ptr<void> given = type->Create();
    write(given.get());
    if (way == BySetter) {
      setter->Set(value, given.get());
      component->OnFieldsChanged();
    } else if (way == ActiveFlag) {
      component->Owner().SetActive(*static_cast<bool*>(given.get()));
    } else {
      component->SetEnabled(*static_cast<bool*>(given.get()));
    }
  }

  Ref<Component> component;
  Way way = InPlace;
  // The two flags skip Resolve and rely on this default.
  const base::Type* type = &base::TypeOf<bool>();
  // The field, or the record whose setter it is.
  void* value = nullptr;
  const base::Field* setter = nullptr;
  int width = 0;
};

Property Property::Find(SceneObject& from, std::string_view address) {
  const Address parts = Address::Split(address);
  const Ref<SceneObject> node = from.Find(parts.node);
  if (!node) FailAddress(address, "a node below " + from.Name());
  // Without a component the address means the node's transform.
  const ObjectClass* named = parts.component.empty() ? PlainTransformClass() : ObjectClass::Find(parts.component);
  const auto& components = node->Components();
  const auto found = std::ranges::find_if(components, [&](const auto& each) { return named && named->matches(*each); });
  if (found == components.end()) FailAddress(address, "a component of " + node->Name());

  const auto target = std::make_shared<Target>();
  target->component = *found;
  // "active" belongs to a node and "enabled" to a component: ":active" is the node's flag, while
  // "Label.active" is looked up as a field.
  if (parts.field == (parts.component.empty() ? "active" : "enabled")) {
    target->way = parts.component.empty() ? Target::ActiveFlag : Target::EnabledFlag;
  } else {
    const Component& component = **found;
    // Uses the component's actual class, so an address that names a base class also reaches the
    // fields of the derived one.
    const ObjectClass* own = ObjectClass::Find(typeid(component));
    target->Resolve(own != nullptr ? *own : *named, parts.field, address);
  }
  target->width = WidthOf(*target->type);
  Property property;
  property.target = target;
  return property;
}

int Property::Width() const {
  return target->width;
}

bool Property::CanBeRead() const {
  return target->way != Target::BySetter;
}

Vec4 Property::Get() const {
  switch (target->way) {
    case Target::ActiveFlag:
      return {target->component->Owner().IsActive() ? 1 : 0, 0, 0, 0};
    case Target::EnabledFlag:
      return {target->component->IsEnabled() ? 1 : 0, 0, 0, 0};
    case Target::InPlace:
      return LoadNumbers(*target->type, target->value, target->width);
    default:
      // A field behind a setter can't be read and gives zeros.
      return {};
  }
}

void Property::Set(Vec4 value) const {
  target->Change([&](void* field) { StoreNumbers(*target->type, field, target->width, value); });
}

void Property::Set(const Item& value) const {
  target->Change([&](void* field) { ReadValue(*target->type, field, value, {&target->component->Owner()}); });
}

// Works out what Set would store without touching the component. The scratch value starts from the
// current numbers, so whatever ReadValue leaves alone keeps them.
Vec4 Property::Read(const Item& value) const {
  const std::shared_ptr<void> scratch = target->type->Create();
  StoreNumbers(*target->type, scratch.get(), target->width, Get());
  ReadValue(*target->type, scratch.get(), value, {&target->component->Owner()});
  return LoadNumbers(*target->type, scratch.get(), target->width);
}

std::function<void()> Property::Remember() const {
  if (!CanBeRead()) throw base::InvalidDataError("expected a field that can be read");
  // Flags fit into the Vec4 that Get returns, so they need no copy of their own.
  if (target->way != Target::InPlace) return [property = *this, flag = Get()] { property.Set(flag); };
  const std::shared_ptr<void> kept = target->type->Create();
  Copy(*target->type, target->value, kept.get());
  // The returned function owns the kept value and shares the target, so it works after this
  // Property is gone. If the value can't be copied, the error comes above, before anything has
  // changed.
  return [target = target, kept] { target->Change([&](void* field) { Copy(*target->type, kept.get(), field); }); };
}

bool HasMethod(const SceneObject& node, std::string_view method) {
  return ForEachMethod(node, method, [](Component&, const ObjectClass::Method&) {});
}

// True means that a component has the method, not that the call succeeded.
bool CallMethod(SceneObject& node, std::string_view method, std::string_view argument) {
  return ForEachMethod(node, method, [&](Component& component, const ObjectClass::Method& found) {
    Guarded([&] { found.call(component, argument); }, &component);
  });
}

}  // namespace engine
