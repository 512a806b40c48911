/*
 * Turns JSON text into values whose layout is known through a Type. Read picks a method by the
 * type's kind, and records, lists, maps and pointers call it again for their parts, while one
 * shared scanner moves through the text. Each step must therefore take exactly its own value, and
 * ReadPairs, which jumps about, has to put the scanner back. The field being read is kept in
 * place, so that doubtful numbers and empty lists can be judged by it. An error is thrown and ends
 * the whole read, which may leave the value partly filled.
 */
#include <fmt/core.h>

#include <charconv>
#include <cmath>
#include <optional>
#include <utility>

#include "base/believable.h"
#include "base/json.h"
#include "base/json/scanner.h"
#include "base/text.h"
#include "base/time.h"

namespace base {
namespace {

using Kind = Type::Kind;

// Takes the whole text or nothing: "12x" and numbers out of range both give nullopt.
template <class Number>
std::optional<Number> FromDigits(std::string_view digits) {
  Number number{};
  const char* end = digits.data() + digits.size();
  const auto [stop, error] = std::from_chars(digits.data(), end, number);
  if (stop != end || error != std::errc()) return std::nullopt;
  return number;
}

// 5.0 and 1e3 count as whole numbers.
bool StoreWhole(const Type& type, void* value, std::string_view digits) {
  // Numbers from 2^63 up don't fit int64_t, so they are parsed as unsigned and the cast carries
  // their bits through.
  if (!type.isSigned && type.size == 8) {
    const auto number = FromDigits<uint64_t>(digits);
    return number && type.StoreInteger(value, static_cast<int64_t>(*number));
  }
  if (const auto number = FromDigits<int64_t>(digits)) return type.StoreInteger(value, *number);
  const auto number = FromDigits<double>(digits);
  // Up to this limit, just below 2^53, a double holds whole numbers exactly. 1e3 passes as 1000,
  // 2.5 fails on trunc, and infinity fails on the limit.
  if (!number || std::trunc(*number) != *number || std::abs(*number) > 9e15) return false;
  return type.StoreInteger(value, static_cast<int64_t>(*number));
}

// Serves map keys and quoted integers, where the text is all there is. A type with names is
// settled by them alone, and a record with a single field passes the text on to that field, so an
// Id can be a key: "7" gives Value 7.
bool StoreFromText(const Type& type, void* value, std::string_view text, bool anyCase) {
  if (type.kind == Kind::Text) {
    *static_cast<std::string*>(value) = text;
    return true;
  }
  if (type.names) {
    const auto number = type.names->Parse(text, anyCase);
    return number && type.StoreInteger(value, *number);
  }
  if (type.kind == Kind::Integer || type.kind == Kind::Enum) return StoreWhole(type, value, text);
  if (type.fromText) return type.fromText(value, text);
  return type.fields.size() == 1 && StoreFromText(type.fields[0].type(), type.fields[0].In(value), text, anyCase);
}

class Reader {
 public:
  Reader(std::string_view text, const JsonStyle& style, std::string_view source, bool strict)
      : scanner(text, source), style(style), strict(strict) {}

  void ReadAll(const Type& type, void* value) {
    Read(type, value);
    scanner.ExpectEnd();
  }

 private:
  using Column = std::vector<JsonScanner>;

  // The member that is being read, if any.
  struct Place {
    const Type* record = nullptr;
    const Field* field = nullptr;
  };

  void Read(const Type& type, void* value, const Member& member = {}) {
    // The word is tested last because taking it moves the scanner. A null that is not allowed here
    // is left for the switch below.
    if (scanner.Peek() == 'n' && !member.notNull && TakesNull(type, member) && scanner.TakeWord("null")) {
      return ReadNull(type, value);
    }
    switch (type.kind) {
      case Kind::Bool:
        return ReadBool(*static_cast<bool*>(value));
      case Kind::Integer:
      case Kind::Enum:
        return ReadInteger(type, value);
      case Kind::Float:
        return ReadNumber(type, *static_cast<float*>(value));
      case Kind::Double:
        return ReadNumber(type, *static_cast<double*>(value));
      case Kind::Text:
        return ReadText(*static_cast<std::string*>(value));
      case Kind::Record:
        return ReadRecord(type, value, member);
      case Kind::List:
        return ReadList(type, value, member);
      case Kind::Map:
        return style.names == JsonStyle::Own || member.pairs ? ReadPairs(type, value) : ReadMap(type, value);
      case Kind::Optional:
        type.resize(value, 1);
        return Read(type.element(), type.at(value, 0), member);
      case Kind::Shared:
        return ReadShared(type, value, member);
      default:
        return ReadCustom(type, value);
    }
  }

  bool TakesNull(const Type& type, const Member& member) const {
    const bool isNumber = type.kind == Kind::Bool || type.kind == Kind::Integer || type.kind == Kind::Enum ||
                          type.kind == Kind::Float || type.kind == Kind::Double;
    return !isNumber || style.blankFirst || member.bare;
  }

  // A record that is held by value cannot be absent, so it stays as it is.
  void ReadNull(const Type& type, void* value) const {
    // A JsonValue can hold null itself, so it is set even where a record would stay as it is.
    if (type.key == typeid(JsonValue)) *static_cast<JsonValue*>(value) = {};
    if (type.kind != Kind::Record || style.blankFirst) Blank(type, value);
  }

  void ReadBool(bool& flag) {
    if (scanner.TakeWord("true")) {
      flag = true;
    } else if (scanner.TakeWord("false")) {
      flag = false;
    } else {
      const auto written = scanner.Peek() == '"' ? ParseBool(scanner.TakeText()) : std::nullopt;
      if (!written) scanner.Expected("true or false");
      flag = *written;
    }
  }

  void ReadInteger(const Type& type, void* value) {
    const bool quoted = scanner.Peek() == '"';
    const std::string_view text = quoted ? scanner.TakeText() : scanner.TakeNumber("a whole number");
    if (type.kind == Kind::Integer) RefuseTheUnbelievable(type, FromDigits<double>(text).value_or(0), text);
    if (quoted ? StoreFromText(type, value, text, style.anyCase) : StoreWhole(type, value, text)) return;
    const std::string expected =
        type.names ? fmt::format("a value of {}", type.name) : fmt::format("a whole number of {} bits", type.size * 8);
    Refuse(expected, text);
  }

  template <class Number>
  void ReadNumber(const Type& type, Number& value) {
    const std::string_view text = scanner.Peek() == '"' ? scanner.TakeText() : scanner.TakeNumber();
    const auto number = FromDigits<Number>(text);
    // from_chars accepts "nan" and "inf", which can arrive in quotes, hence the finite test.
    if (!number || !std::isfinite(*number)) Refuse("a number", text);
    RefuseTheUnbelievable(type, *number, text);
    value = *number;
  }

  void RefuseTheUnbelievable(const Type& type, double number, std::string_view text) const {
    // Without a field there is nothing to judge by, as for a number at the root. Elements of a
    // list in a field are judged by that field.
    if (!place.field) return;
    if (const auto expected = Doubt(*place.record, *place.field, type, number)) Refuse(*expected, text);
  }

  void ReadText(std::string& text) { text = scanner.Peek() == '"' ? scanner.TakeText() : scanner.TakeNumber("a text"); }

  void ReadCustom(const Type& type, void* value) {
    if (!type.fromText) scanner.Fail(fmt::format("{} has no description, so it cannot be read", type.name));
    // An enumeration with a written form of its own may still come as a number.
    const bool isBare = type.names && scanner.Peek() != '"';
    const std::string text = isBare ? scanner.TakeValue().ToString() : std::string(scanner.TakeText());
    if (!type.fromText(value, text)) Refuse(fmt::format("a {}", type.name), text);
  }

  void ReadShared(const Type& type, void* slot, const Member& member) {
    const std::string name = style.names == JsonStyle::Keys ? scanner.PeekTypeName() : std::string();
    TypedPointer target = type.pointee(slot);
    // An object already there is kept and filled in place if the text names its class or no class.
    // Naming another class replaces it: a slot with a B, given "$type": "C", gets a new C.
    if (!name.empty() && (!target.object || target.type->name != name)) {
      target = CreateInto(type, slot, name);
      if (!target.object) Refuse(fmt::format("the name of a kind of {}", type.element().name), name);
    } else if (!target.object) {
      if (!type.element().CanCreate()) scanner.Expected(fmt::format("the \"$type\" of a {}", type.element().name));
      type.resize(slot, 1);
      target = type.pointee(slot);
    }
    // The object's own type, not the declared one, so that a derived class gets its own members
    // too.
    Read(*target.type, target.object, member);
  }

  void ReadRecord(const Type& type, void* record, const Member& member) {
    if (type.plain && type.key == typeid(JsonValue)) {
      *static_cast<JsonValue*>(record) = scanner.TakeValue();
    } else if (member.bare && scanner.Peek() != '{' && type.key == typeid(UnixTimestamp)) {
      ReadBareTimestamp(*static_cast<UnixTimestamp*>(record));
    } else if (type.plain || ((member.bare || type.shorthand) && scanner.Peek() != '{')) {
      // A plain record, or a bare or shorthand one that doesn't open with a brace, is written as
      // just its first field: 5 instead of {"id": 5}. The field gets no Member, so notNull, pairs
      // and bare end here.
      const Place outer = std::exchange(place, {&type, &type.fields.at(0)});
      Read(type.fields[0].type(), type.fields[0].In(record));
      place = outer;
    } else {
      ReadFields(type, record);
    }
    if (type.afterRead) Check(type, record);
  }

  // What the record itself refuses is an error of the text like any other.
  void Check(const Type& type, void* record) const {
    try {
      type.afterRead(record);
    } catch (const InvalidDataError& error) {
      // The scanner stands past the record by now, so the error names the line where the record
      // ends.
      scanner.Fail(error.what());
    }
  }

  void ReadBareTimestamp(UnixTimestamp& timestamp) {
    const JsonValue value = scanner.TakeValue();
    const std::string text = value.GetKind() == JsonValue::Kind::Text ? value.AsText() : value.ToString();
    // What can't be parsed becomes the default timestamp and is no error.
    timestamp = UnixTimestamp::TryParse(text).value_or(UnixTimestamp{});
  }

  void ReadFields(const Type& type, void* record) {
    if (style.blankFirst) Blank(type, record);
    size_t likely = 0;
    uint64_t alreadyRead = 0;
    scanner.ForEachMember([&](std::string_view key) {
      // The key may lie in the scanner's text buffer, which the next text overwrites, so it is
      // used up before the value is read.
      const Field* field = FindField(type, key, likely);
      // ReadShared just peeks at "$type", so it turns up again here and must pass even in a strict
      // read.
      if (!field && strict && key != "$type") Refuse(fmt::format("a member of {}", type.name), key);
      const size_t index = field ? field - type.fields.data() : 0;
      // Shifting by 64 or more is undefined, so fields from index 64 on go without a bit.
      const uint64_t bit = index < 64 ? uint64_t{1} << index : 0;
      // For a field with a bit, its own name beats its alias in either order: if the name came
      // first, the alias is skipped; if the alias came first, the name is read over it.
      const bool isOutrankedAlias = field && (alreadyRead & bit) && key == field->alias;
      if (!field || isOutrankedAlias) return scanner.SkipValue();
      alreadyRead |= bit;
      likely = index + 1;
      const Place outer = std::exchange(place, {&type, field});
      ReadField(*field, record);
      place = outer;
    });
  }

  void ReadField(const Field& field, void* record) {
    if (!field.IsWriteOnly()) return Read(field.type(), field.In(record), field);
    const std::shared_ptr<void> value = field.type().Create();
    Read(field.type(), value.get(), field);
    field.Set(record, value.get());
  }

  // Members mostly come in the order in which they were written, so the search begins at the likely one.
  const Field* FindField(const Type& type, std::string_view key, size_t likely) const {
    if (likely < type.fields.size() && IsCalled(type, type.fields[likely], key, false)) return &type.fields[likely];
    for (const Field& field : type.fields) {
      if (IsCalled(type, field, key, false)) return &field;
    }
    // Tried last, so that an exact name wins over one that differs in case.
    for (const Field& field : type.fields) {
      if (style.anyCase && IsCalled(type, field, key, true)) return &field;
    }
    return nullptr;
  }

  bool IsCalled(const Type& type, const Field& field, std::string_view key, bool anyCase) const {
    const auto matches = [&](std::string_view name) { return anyCase ? EqualsAnyCase(name, key) : name == key; };
    // An empty key would match a field that has no alias.
    if (field.hidden || key.empty()) return false;
    if (style.names == JsonStyle::Own) return matches(field.name);
    if (style.names == JsonStyle::LowerFirst) return EqualsAnyCase(field.name, key);
    if (field.key.empty()) return !type.keysOnly && (matches(field.name) || matches(field.alias));
    return matches(field.key) || matches(field.alias);
  }

  void ReadList(const Type& type, void* list, const Member& member) {
    const Type& element = type.element();
    size_t count = 0;
    if (scanner.Peek() != '[') scanner.Expected("a list");
    // Looks ahead with a copy of the scanner, so that the real one still stands at the bracket for
    // the loop below.
    if (place.field && !MayBeEmpty(*place.record, *place.field) && JsonScanner(scanner).TakeValue().Items().empty()) {
      Refuse(fmt::format("something in {}", place.field->name), "[]");
    }
    type.resize(list, 0);
    scanner.ForEachElement([&] {
      // Grown by one each time, since the length is not known ahead; the address is asked for
      // after growing because growth may move the elements.
      type.resize(list, ++count);
      if (!type.storeFlag) return Read(element, type.at(list, count - 1), {.bare = member.bare});
      bool flag = false;
      Read(element, &flag);
      type.storeFlag(list, count - 1, flag);
    });
  }

  void ReadMap(const Type& type, void* map) {
    const std::shared_ptr<void> key = type.keyType().Create();
    scanner.ForEachMember([&](std::string_view name) {
      if (!StoreFromText(type.keyType(), key.get(), name, style.anyCase)) {
        Refuse(fmt::format("a {}", type.keyType().name), name);
      }
      Read(type.element(), type.entry(map, key.get()));
    });
  }

  // The two lists may come in any order, so their elements are only found at first, and then read in pairs.
  void ReadPairs(const Type& type, void* map) {
    Column keys;
    Column values;
    scanner.ForEachMember([&](std::string_view name) {
      if (name == "keys") return FindElements(keys);
      if (name == "values") return FindElements(values);
      scanner.SkipValue();
    });
    const JsonScanner after = scanner;
    type.resize(map, 0);
    for (size_t i = 0; i < keys.size(); ++i) {
      const std::shared_ptr<void> key = type.keyType().Create();
      ReadWrapped(keys[i], type.keyType(), key.get());
      // With keys a, a, b and values 1, 2, 3 the count grows for the first a and for b, giving a =
      // 1 and b = 3.
      const size_t countBefore = type.count(map);
      void* value = type.entry(map, key.get());
      // The first of two equal keys holds, and a key without a value has the default.
      if (type.count(map) > countBefore && i < values.size()) ReadWrapped(values[i], type.element(), value);
    }
    scanner = after;
  }

  void FindElements(Column& column) {
    scanner.ForEachElement([&] {
      column.push_back(scanner);
      scanner.SkipValue();
    });
  }

  void ReadWrapped(const JsonScanner& element, const Type& type, void* value) {
    scanner = element;
    scanner.ForEachMember([&](std::string_view name) {
      // Elements look like {"value": x}; without that member the value keeps what it had.
      if (name == "value") return Read(type, value);
      scanner.SkipValue();
    });
  }

  [[noreturn]] void Refuse(std::string_view expected, std::string_view found) const {
    // The scanner may already be past the refused text, so the message quotes what was found
    // instead of what comes next.
    scanner.Fail(fmt::format("expected {}, but found {}", expected, CutToUnits(found, 60)));
  }

  JsonScanner scanner;
  const JsonStyle& style;
  bool strict;
  Place place;
};

}  // namespace

void ReadJson(const Type& type, void* value, std::string_view text, const JsonStyle& style, std::string_view source) {
  Reader(text, style, source, false).ReadAll(type, value);
}

void ReadJsonStrictly(const Type& type, void* value, std::string_view text, const JsonStyle& style,
                      std::string_view source) {
  Reader(text, style, source, true).ReadAll(type, value);
}

}  // namespace base
