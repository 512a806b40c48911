/*
 * Writes the items of a text into C++ objects by following their type descriptions. ReadField
 * walks a dotted name down to a member, ReadValue picks the way to read it by its type, and
 * records, lists and maps call back into these for their parts. Readers registered through
 * ValueReader come before the built-in ways. The scope is handed down to references, which search
 * for nodes outward from it.
 */
#include "engine/templates/values.h"

#include <fmt/core.h>

#include <charconv>
#include <cmath>
#include <unordered_map>

#include "engine/assets/assets.h"
#include "engine/core/component.h"
#include "engine/core/fields.h"

namespace engine {
namespace {

using Kind = base::Type::Kind;

// Made on first use, because ValueReader objects in other source files may register before this
// file's globals are initialised.
auto& Readers() {
  static std::unordered_map<base::TypeKey, std::function<void(void*, const Item&)>, base::TypeKeyHash> readers;
  return readers;
}

// The `+` turns the lambda into a plain function pointer, whose result type tells which type of
// value the reader is for.
const ValueReader pairs(+[](const Item& item) { return item.AsVec2(); });
const ValueReader quadruples(+[](const Item& item) { return item.AsVec4(); });
const ValueReader colors(+[](const Item& item) { return item.AsColor(); });
const ValueReader rotations(+[](const Item& item) { return FromEuler(item.AsVec3()); });

bool IsNone(const Item& item) {
  return item.kind == Item::Word && item.text == "none";
}

// Takes over the name and place of `near`, so that an error in a split-off part still names the
// field and the line.
Item WordItem(std::string text, const Item& near) {
  return {Item::Word, near.name, std::move(text), {}, near.where};
}

template <class Number>
Number ReadExactly(const Item& item, std::string_view expected) {
  Number number = 0;
  const char* end = item.text.data() + item.text.size();
  const auto result = std::from_chars(item.text.data(), end, number);
  // Text left over is an error: for a whole number, `1.5` stops at the point and is refused.
  if (result.ec != std::errc() || result.ptr != end || !std::isfinite(number)) item.FailExpecting(expected);
  return number;
}

void ReadEnum(const base::Type& type, void* value, const Item& item) {
  const auto number = type.names->Parse(item.AsText(), true);
  // A name that is known but whose number can't be stored falls through to the error as well.
  if (number && type.StoreInteger(value, *number)) return;
  std::string names;
  for (const auto& entry : type.names->Entries()) {
    // No further name is added once the list has reached 200 characters, which keeps the message
    // short for large enums.
    if (names.size() < 200) names += fmt::format("{}{}", names.empty() ? "" : ", ", entry.name);
  }
  item.FailExpecting("one of " + names);
}

// Searches from the inside out: below the scope's node, then that node itself, then the same for
// its parent and so on. From B in Shelf/Box/B, the name A is not found at B or Box, but below
// Shelf. The nearest match wins, which lets nested copies bind to their own nodes.
SceneObject* FindNode(std::string_view path, const Scope& scope) {
  for (SceneObject* from = scope.node; from != nullptr;) {
    if (Ref<SceneObject> found = from->Find(path)) return found.Get();
    if (from->Name() == path) return from;
    // At the root of the scope the search goes on at `outside` instead of the parent; when that is
    // null, it ends.
    from = from == scope.root ? scope.outside : from->Parent().Get();
  }
  return nullptr;
}

Ref<Object> FindTarget(const AssetType& type, const Item& item, const Scope& scope) {
  const std::string& name = item.AsText();
  // A type that lives in files skips the nodes, so a node that happens to have the same name can't
  // get in the way.
  if (SceneObject* node = type.home == AssetType::InFile ? nullptr : FindNode(name, scope)) {
    if (Object* fitting = FindFitting(*node, type)) return fitting;
    // A node of that name without a fitting component is no error yet, since an asset may go by
    // the same name.
    if (!Assets::Knows(name, type)) item.FailExpecting("a node with a " + base::NameOf(type.key));
  }
  if (!Assets::Knows(name, type)) {
    const std::string_view what = type.home == AssetType::InFile ? "the path of a" : "a node or a template with a";
    item.FailExpecting(fmt::format("{} {}", what, base::NameOf(type.key)));
  }
  try {
    return Assets::Get(name, type);
  } catch (const base::Error& error) {
    // Thrown again with the place of the reference in front, so the message leads to the line that
    // asked for the asset.
    item.where.Fail(error.what());
  }
}

void ReadCustom(const base::Type& type, void* value, const Item& item, const Scope& scope) {
  if (const ReferenceType* reference = ReferenceType::Of(type)) {
    // `none` clears the reference without any search.
    reference->assign(value, IsNone(item) ? nullptr : FindTarget(reference->target, item, scope).Get());
    return;
  }
  const std::string& text = item.AsText();
  try {
    // The conversion can refuse by answering false or by throwing; either way the error carries
    // the item's line.
    if (type.fromText != nullptr && type.fromText(value, text)) return;
  } catch (const base::Error& error) {
    item.where.Fail(error.what());
  }
  item.FailExpecting(fmt::format("a {}", type.name));
}

// The items of a list, or the parts of a word with commas.
std::vector<Item> Parts(const Item& item) {
  if (item.kind == Item::List) return item.items;
  // A quoted text stays one part, commas and all.
  if (item.kind != Item::Word) return {item};
  std::vector<Item> parts;
  for (size_t start = 0; start <= item.text.size();) {
    const size_t end = std::min(item.text.find(',', start), item.text.size());
    parts.push_back(WordItem(item.text.substr(start, end - start), item));
    start = end + 1;
  }
  return parts;
}

void ReadMember(const base::Field& field, void* object, const Item& item, const Scope& scope) {
  // An ordinary member is written in place. A write-only one has no address to write to, so its
  // value is read into a temporary and then handed to the setter, whose complaints get the item's
  // line.
  if (!field.IsWriteOnly()) return ReadValue(field.type(), field.In(object), item, scope);
  const std::shared_ptr<void> value = field.type().Create();
  ReadValue(field.type(), value.get(), item, scope);
  try {
    field.Set(object, value.get());
  } catch (const base::Error& error) {
    item.where.Fail(error.what());
  }
}

// Accepts `{left=3 right=4}` by name or `3,4` by position. A Vec3 is handled apart, so that two
// numbers keep its present z.
void ReadRecord(const base::Type& type, void* value, const Item& item, const Scope& scope) {
  if (item.kind == Item::Record) {
    for (const Item& member : item.items) ReadField(type, value, member, scope);
  } else if (type.key == typeid(Vec3)) {
    *static_cast<Vec3*>(value) = item.AsVec3(static_cast<Vec3*>(value)->z);
  } else if (type.fields.size() == 1) {
    // A record with a single member is written as that member, without braces.
    ReadMember(type.fields[0], value, item, scope);
  } else {
    const std::vector<Item> parts = Parts(item);
    if (parts.size() > type.fields.size()) item.FailExpecting(fmt::format("the members of a {}", type.name));
    // Fewer parts than members leave the remaining members as they were: `wrapping=3` sets left
    // and keeps right.
    for (size_t i = 0; i < parts.size(); ++i) ReadMember(type.fields[i], value, parts[i], scope);
  }
}

void ReadList(const base::Type& type, void* value, const Item& item, const Scope& scope) {
  // Emptied first, so a list in the text replaces the old one instead of adding to it.
  type.resize(value, 0);
  if (IsNone(item)) return;
  // Anything but a list counts as a list of one, which is why `Mint=5` in the sample gives [5].
  const size_t count = item.kind == Item::List ? item.items.size() : 1;
  type.resize(value, count);
  for (size_t i = 0; i < count; ++i) {
    const Item& element = item.kind == Item::List ? item.items[i] : item;
    // Set for lists whose elements have no address of their own, as in std::vector<bool>.
    if (type.storeFlag != nullptr) {
      type.storeFlag(value, i, element.AsBool());
    } else {
      ReadValue(type.element(), type.at(value, i), element, scope);
    }
  }
}

// The key is read by its own type, so `Cherry` becomes the enum's value before the entry is looked
// up.
void* EntryOf(const base::Type& map, void* value, const Item& key) {
  const std::shared_ptr<void> read = map.keyType().Create();
  ReadValue(map.keyType(), read.get(), key);
  return map.entry(value, read.get());
}

void ReadMap(const base::Type& type, void* value, const Item& item, const Scope& scope) {
  if (item.kind != Item::Record) item.FailExpecting("{key=value ...}");
  // Giving the map whole drops its old entries, while a path such as `prices.Mint=5` goes through
  // ReadPath and keeps the others.
  type.resize(value, 0);
  for (const Item& entry : item.items) {
    if (entry.name.empty()) entry.FailExpecting("key=value");
    ReadValue(type.element(), EntryOf(type, value, WordItem(entry.name, item)), entry, scope);
  }
}

// A shared record may begin with the name of its class: {Subclass field=1}.
void ReadAbsentOrPresent(const base::Type& type, void* value, const Item& item, const Scope& scope) {
  if (IsNone(item)) return type.resize(value, 0);
  const bool hasWord = item.kind == Item::Record && !item.items.empty() && item.items[0].name.empty();
  // A nameless first item can also be a flag of the record, as in `{sticky weight=2}`. It is taken
  // as a class only if a type of that name exists.
  if (type.kind == Kind::Shared && hasWord && base::FindType(std::string_view(item.items[0].text)) != nullptr) {
    const base::TypedPointer made = base::CreateInto(type, value, item.items[0].text);
    // The class exists but doesn't fit this field.
    if (made.object == nullptr) item.items[0].FailExpecting(fmt::format("a kind of {}", type.element().name));
    // Uses the description of the class that was made, so fields that only the subclass has are
    // found. Item 0 was its name.
    for (size_t i = 1; i < item.items.size(); ++i) ReadField(*made.type, made.object, item.items[i], scope);
    return;
  }
  // Without a class name the declared type itself must be made, which is impossible for an
  // abstract one, for example.
  if (!type.element().CanCreate()) item.FailExpecting(fmt::format("{{a kind of {} ...}}", type.element().name));
  type.resize(value, 1);
  ReadValue(type.element(), type.at(value, 0), item, scope);
}

[[noreturn]] void FailUnknownField(const base::Type& record, std::string_view name, const Location& where) {
  std::string names;
  for (const base::Field& field : record.fields) names += fmt::format("{}{}", names.empty() ? "" : ", ", field.name);
  where.Fail(fmt::format("expected a field of {} ({}), found \"{}\"", record.name, names, name.substr(0, 60)));
}

void ReadPath(const base::Type& type, void* object, std::string_view path, const Item& item, const Scope& scope,
              int depth) {
  // Bounds the recursion. Passing through an optional or shared value counts as a step too.
  if (depth > 16) item.where.Fail("expected a field's name of at most 16 steps");
  if (type.kind == Kind::Map) {
    // All that is left of the path is the key, dots included, so a path can't lead on into the
    // entry.
    return ReadValue(type.element(), EntryOf(type, object, WordItem(std::string(path), item)), item, scope);
  }
  if ((type.kind == Kind::Optional || type.kind == Kind::Shared) && type.element().CanCreate()) {
    // Makes sure that there is a value to step into, so a member can be set without giving the
    // whole value first.
    type.resize(object, 1);
    return ReadPath(type.element(), type.at(object, 0), path, item, scope, depth + 1);
  }
  // For `wrapping.right` this is "wrapping", and "right" goes to the next call. Without a dot,
  // find answers npos and the name is the whole path, which marks the last step below.
  const std::string_view name = path.substr(0, path.find('.'));
  const base::Field* field = type.FindField(name, true);
  if (field == nullptr) FailUnknownField(type, name, item.where);
  if (name.size() == path.size()) return ReadMember(*field, object, item, scope);
  // Nothing can be stepped into here, since a write-only field offers no address, only a setter
  // for the complete value.
  if (field->IsWriteOnly()) item.where.Fail(fmt::format("expected {} to be given whole", name));
  ReadPath(field->type(), field->In(object), path.substr(name.size() + 1), item, scope, depth + 1);
}

}  // namespace

void ReadValue(const base::Type& type, void* value, const Item& item, const Scope& scope) {
  // Braces always go member by member, even for a type with its own reader: `#f00` goes to the
  // colour reader, `{r=1}` to ReadRecord.
  const bool byMembers = type.kind == Kind::Record && item.kind == Item::Record;
  if (const auto reader = Readers().find(type.key); reader != Readers().end() && !byMembers) {
    return reader->second(value, item);
  }
  switch (type.kind) {
    case Kind::Bool:
      *static_cast<bool*>(value) = item.AsBool();
      return;
    case Kind::Float:
      *static_cast<float*>(value) = item.AsFloat();
      return;
    case Kind::Double:
      *static_cast<double*>(value) = ReadExactly<double>(item, "a number");
      return;
    case Kind::Text:
      *static_cast<std::string*>(value) = item.AsText();
      return;
    case Kind::Enum:
      // An enum that has no names is read as its number.
      if (type.names != nullptr) return ReadEnum(type, value, item);
      [[fallthrough]];
    case Kind::Integer:
      // Read as 64 bits first and narrowed afterwards: 99999999999 is a valid whole number, but
      // StoreInteger refuses it for an int.
      if (type.StoreInteger(value, ReadExactly<int64_t>(item, "a whole number"))) return;
      item.FailExpecting("a number that fits");
    case Kind::Record:
      return ReadRecord(type, value, item, scope);
    case Kind::List:
      return ReadList(type, value, item, scope);
    case Kind::Map:
      return ReadMap(type, value, item, scope);
    case Kind::Optional:
    case Kind::Shared:
      return ReadAbsentOrPresent(type, value, item, scope);
    case Kind::Opaque:
    case Kind::Custom:
      return ReadCustom(type, value, item, scope);
  }
}

void ReadField(const base::Type& record, void* object, const Item& item, const Scope& scope) {
  if (!item.name.empty()) return ReadPath(record, object, item.name, item, scope, 0);
  if (item.kind != Item::Word) item.FailExpecting("field=value");
  // A bare word switches a flag on: `sticky` is read as `sticky=true`.
  ReadPath(record, object, item.text, {Item::Word, item.text, "true", {}, item.where}, scope, 0);
}

// Tries the node itself, then its components, then each child's whole branch in order, and answers
// the first match. A reference may therefore name a node whose fitting component sits deeper down;
// null means that the branch has none.
Object* FindFitting(SceneObject& node, const AssetType& type) {
  if (type.matches(node)) return &node;
  for (const Ref<Component>& component : node.Components()) {
    if (type.matches(*component)) return &*component;
  }
  for (const Ref<SceneObject>& child : node.Children()) {
    if (Object* found = FindFitting(*child, type)) return found;
  }
  return nullptr;
}

void ValueReader::Add(std::type_index type, std::function<void(void*, const Item&)> read) {
  // A second reader for the same type replaces the first.
  Readers()[type] = std::move(read);
}

}  // namespace engine
