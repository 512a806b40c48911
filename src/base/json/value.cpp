/*
 * Holds any JSON value as a kind, a scalar text and nested items. Booleans and numbers stay in the
 * scalar as text and are parsed when asked for, so a number keeps its digits. An object's names
 * stand in `keys` and its values at the same indexes in `items`, and whatever changes one must
 * change the other. JsonScanner fills values from text and JsonPrinter turns them back.
 */
#include <fmt/core.h>

#include <algorithm>

#include "base/errors.h"
#include "base/json/printer.h"
#include "base/json/scanner.h"
#include "base/json_value.h"
#include "base/text.h"
#include "base/type.h"

namespace base {
namespace {

// Lookups return a reference to this when they find nothing, so they can be chained: value["a"][1]
// is null when there is no "a".
const JsonValue nullValue;

}  // namespace

DESCRIBE(JsonValue) {
  type.Plain();
}

JsonValue JsonValue::Parse(std::string_view json, std::string_view source) {
  JsonScanner scanner(json, source);
  JsonValue value = scanner.TakeValue();
  // Text left over after the first value is an error.
  scanner.ExpectEnd();
  return value;
}

JsonValue JsonValue::Array() {
  JsonValue value;
  value.kind = Kind::Array;
  return value;
}

JsonValue JsonValue::Object() {
  JsonValue value;
  value.kind = Kind::Object;
  return value;
}

JsonValue JsonValue::Number(std::string_view digits) {
  JsonValue value;
  value.kind = Kind::Number;
  value.scalar = digits;
  return value;
}

JsonValue::JsonValue(bool flag) : kind(Kind::Bool), scalar(flag ? "true" : "false") {}
JsonValue::JsonValue(int64_t number) : kind(Kind::Number), scalar(std::to_string(number)) {}
JsonValue::JsonValue(double number) : kind(Kind::Number), scalar(JsonNumber(number)) {}
JsonValue::JsonValue(std::string text) : kind(Kind::Text), scalar(std::move(text)) {}

void JsonValue::Expect(Kind expected, std::string_view what) const {
  if (kind != expected) throw JsonError(fmt::format("Expected {}, but found {}", what, CutToUnits(ToString(), 60)));
}

bool JsonValue::AsBool() const {
  Expect(Kind::Bool, "true or false");
  return scalar == "true";
}

int64_t JsonValue::AsInteger() const {
  Expect(Kind::Number, "a whole number");
  // The kind alone is not enough: a number too large for 64 bits gets here too.
  if (const auto number = ParseInt64(scalar)) return *number;
  throw JsonError("Expected a whole number of 64 bits, but found " + scalar);
}

double JsonValue::AsDouble() const {
  Expect(Kind::Number, "a number");
  if (const auto number = ParseDouble(scalar)) return *number;
  throw JsonError("Expected a number within range, but found " + scalar);
}

const std::string& JsonValue::AsText() const {
  Expect(Kind::Text, "a text");
  return scalar;
}

const JsonValue* JsonValue::Find(std::string_view key) const {
  const auto found = std::find(keys.begin(), keys.end(), key);
  return found == keys.end() ? nullptr : &items[found - keys.begin()];
}

JsonValue* JsonValue::Find(std::string_view key) {
  return const_cast<JsonValue*>(std::as_const(*this).Find(key));
}

const JsonValue& JsonValue::operator[](std::string_view key) const {
  const JsonValue* member = Find(key);
  return member ? *member : nullValue;
}

const JsonValue& JsonValue::operator[](size_t index) const {
  return index < items.size() ? items[index] : nullValue;
}

JsonValue& JsonValue::Append(JsonValue element) {
  // A null turns into a list at its first element; any other kind must be a list already.
  if (IsNull()) kind = Kind::Array;
  Expect(Kind::Array, "a list");
  items.push_back(std::move(element));
  return *this;
}

JsonValue& JsonValue::Set(std::string_view key, JsonValue value) {
  if (IsNull()) kind = Kind::Object;
  Expect(Kind::Object, "an object");
  // Replacing keeps the member's place. Adding may move the items, so pointers from Find don't
  // outlive it.
  if (JsonValue* member = Find(key)) {
    *member = std::move(value);
  } else {
    keys.emplace_back(key);
    items.push_back(std::move(value));
  }
  return *this;
}

bool JsonValue::Remove(std::string_view key) {
  const auto found = std::find(keys.begin(), keys.end(), key);
  if (found == keys.end()) return false;
  // Goes first, as erasing from `keys` invalidates `found`, which gives the index.
  items.erase(items.begin() + (found - keys.begin()));
  keys.erase(found);
  return true;
}

std::string JsonValue::ToString(bool indented) const {
  JsonPrinter printer(indented);
  printer.Value(*this);
  return printer.Finish();
}

bool JsonValue::operator==(const JsonValue& other) const {
  // Compares digits and order: 1.5 differs from 1.50, and {"a":1,"b":2} from {"b":2,"a":1}.
  return kind == other.kind && scalar == other.scalar && keys == other.keys && items == other.items;
}

}  // namespace base
