/*
 * Writes a described object as JSON by walking its Type at run time. WriteJson makes one Writer
 * for the call; Write picks a form by the type's kind and calls itself for elements, fields and
 * pointees, with one printer taking the output in order. The JsonStyle decides on names, enum
 * forms, map forms and absent members, while a Member carries the options of a single field down
 * to its value.
 */
#include <charconv>

#include "base/errors.h"
#include "base/json.h"
#include "base/json/printer.h"
#include "base/text.h"

namespace base {
namespace {

using Kind = Type::Kind;

bool IsAbsent(const Type& type, const void* value) {
  return (type.kind == Kind::Optional || type.kind == Kind::Shared) && type.count(value) == 0;
}

// A key must become a text. Names come before digits, so an enum with names gives "Closed" rather
// than 1, whatever the style says of enums. A record with a single field stands for that field,
// through as many layers as there are.
std::string KeyText(const Type& type, const void* key) {
  if (type.kind == Kind::Text) return *static_cast<const std::string*>(key);
  if (type.names) return type.names->TextOf(type.LoadInteger(key));
  if (type.kind == Kind::Integer || type.kind == Kind::Enum) return TextOf(type.LoadInteger(key));
  if (type.toText) return type.toText(key);
  if (type.fields.size() == 1) return KeyText(type.fields[0].type(), type.fields[0].In(key));
  throw JsonError(FullNameOf(type.key) + " cannot be the name of a JSON member.");
}

class Writer {
 public:
  Writer(const JsonStyle& style, bool indented) : style(style), printer(indented) {}

  void Write(const Type& type, const void* value, const Member& member = {}) {
    switch (type.kind) {
      case Kind::Bool:
        return printer.Bare(*static_cast<const bool*>(value) ? "true" : "false");
      case Kind::Integer:
        return WriteInteger(type, value);
      case Kind::Float:
        return printer.Bare(JsonNumber(*static_cast<const float*>(value)));
      case Kind::Double:
        return printer.Bare(JsonNumber(*static_cast<const double*>(value)));
      case Kind::Text:
        return printer.Text(*static_cast<const std::string*>(value));
      case Kind::Enum:
        return WriteEnum(type, value);
      case Kind::Record:
        return WriteRecord(type, value, member);
      case Kind::List:
        return WriteList(type, value, member);
      case Kind::Map:
        // Pairs can hold keys of any type that Write can handle; the plain form needs keys that
        // KeyText can turn into a text.
        return style.names == JsonStyle::Own || member.pairs ? WritePairs(type, value) : WriteMap(type, value);
      case Kind::Optional:
        return type.count(value) ? Write(type.element(), type.at(value, 0), member) : WriteAbsent(type, member);
      case Kind::Shared:
        return type.count(value) ? WriteShared(type, value, member) : WriteAbsent(type, member);
      default:
        if (!type.toText) throw JsonError(FullNameOf(type.key) + " has no description, so it has no JSON form.");
        return printer.Text(type.toText(value));
    }
  }

  std::string Finish() { return printer.Finish(); }

 private:
  void WriteInteger(const Type& type, const void* value) {
    char digits[24];
    const int64_t number = type.LoadInteger(value);
    // LoadInteger gives signed 64 bits. The cast brings back the unsigned value, or UINT64_MAX
    // would come out as -1.
    const auto written = type.isSigned ? std::to_chars(digits, std::end(digits), number)
                                       : std::to_chars(digits, std::end(digits), static_cast<uint64_t>(number));
    printer.Bare({digits, written.ptr});
  }

  void WriteEnum(const Type& type, const void* value) {
    if (!style.enumNames || !type.names) return WriteInteger(type, value);
    const std::string text = type.names->TextOf(type.LoadInteger(value));
    // What TextOf gives as digits is written as a number, without quotes.
    ParseInt64(text) ? printer.Bare(text) : printer.Text(text);
  }

  void WriteAbsent(const Type& type, const Member& member) {
    if (!member.whole || style.names != JsonStyle::Own) return printer.Bare("null");
    // The temporary from Create lives until the end of this statement, so the default object
    // outlasts the Write.
    Write(type.element(), type.element().Create().get());
  }

  void WriteShared(const Type& type, const void* value, const Member& member) {
    const TypedPointer own = type.pointee(value);
    // In the style with keys, only an object of another type than the member declares needs its
    // name: a Chest in a pointer to Prize gets "$type", a Prize does not.
    if (own.type->key == type.element().key || style.names != JsonStyle::Keys) {
      return Write(*own.type, own.object, member);
    }
    printer.Open('{');
    printer.Key("$type");
    printer.Text(own.type->name);
    WriteFields(*own.type, own.object);
    printer.Close('}');
  }

  void WriteRecord(const Type& type, const void* record, const Member& member) {
    if (type.plain || (member.bare && style.names == JsonStyle::Keys)) {
      // JsonValue describes no fields, so it has to be caught before the field lookup below.
      if (type.key == typeid(JsonValue)) return printer.Value(*static_cast<const JsonValue*>(record));
      return Write(type.fields.at(0).type(), type.fields[0].In(record));
    }
    printer.Open('{');
    WriteFields(type, record);
    printer.Close('}');
  }

  void WriteFields(const Type& type, const void* record) {
    const bool keysOnly = type.keysOnly && style.names == JsonStyle::Keys;
    for (const Field& field : type.fields) {
      if (field.hidden || field.IsWriteOnly() || (keysOnly && field.key.empty())) continue;
      const void* value = field.In(record);
      // Has to come before WriteName, or a name would stand without a value.
      if (style.leaveOutAbsent && IsAbsent(field.type(), value)) continue;
      WriteName(field);
      Write(field.type(), value, field);
    }
  }

  void WriteName(const Field& field) {
    if (style.names == JsonStyle::LowerFirst) {
      // Only the first letter changes and the field's key is ignored: GameID, with the key id,
      // becomes gameID.
      return printer.Key(ToLower(field.name.substr(0, 1)).append(field.name.substr(1)));
    }
    printer.Key(style.names == JsonStyle::Keys && !field.key.empty() ? field.key : field.name);
  }

  void WriteList(const Type& type, const void* list, const Member& member) {
    const Type& element = type.element();
    const size_t count = type.count(list);
    printer.Open('[');
    for (size_t i = 0; i < count; ++i) {
      printer.Element();
      // The member's options go on to each element, so a bare field makes its elements bare.
      Write(element, type.at(list, i), member);
    }
    printer.Close(']');
  }

  void WriteMap(const Type& type, const void* map) {
    printer.Open('{');
    type.forEach(map, [&](const void* key, const void* value) {
      printer.Key(KeyText(type.keyType(), key));
      Write(type.element(), value);
    });
    printer.Close('}');
  }

  // Walks the map twice. The nth key belongs to the nth value, so forEach must keep its order
  // between the two.
  void WritePairs(const Type& type, const void* map) {
    printer.Open('{');
    printer.Key("keys");
    printer.Open('[');
    type.forEach(map, [&](const void* key, const void*) { WriteWrapped(type.keyType(), key); });
    printer.Close(']');
    printer.Key("values");
    printer.Open('[');
    type.forEach(map, [&](const void*, const void* value) { WriteWrapped(type.element(), value); });
    printer.Close(']');
    printer.Close('}');
  }

  void WriteWrapped(const Type& type, const void* value) {
    printer.Element();
    printer.Open('{');
    printer.Key("value");
    Write(type, value);
    printer.Close('}');
  }

  // Belongs to the caller and must outlive the writer.
  const JsonStyle& style;
  JsonPrinter printer;
};

}  // namespace

std::string WriteJson(const Type& type, const void* value, const JsonStyle& style, bool indented) {
  Writer writer(style, indented);
  writer.Write(type, value);
  return writer.Finish();
}

}  // namespace base
