#pragma once
// JSON of any shape, for where no record describes it. Members keep their order.

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "base/describe_fwd.h"

namespace base {

// As the member of a described record it takes whatever JSON stands there.
class JsonValue {
 public:
  enum class Kind { Null, Bool, Number, Text, Array, Object };

  static void Describe(Describing<JsonValue>& type);

  static JsonValue Parse(std::string_view json, std::string_view source = {});
  static JsonValue Array();
  static JsonValue Object();
  // A number, digit for digit.
  static JsonValue Number(std::string_view digits);

  JsonValue() = default;
  JsonValue(bool flag);
  JsonValue(int32_t number) : JsonValue(int64_t{number}) {}
  JsonValue(int64_t number);
  JsonValue(double number);
  JsonValue(std::string text);
  JsonValue(const char* text) : JsonValue(std::string(text)) {}

  Kind GetKind() const { return kind; }
  bool IsNull() const { return kind == Kind::Null; }

  // A JsonError when the value is something else.
  bool AsBool() const;
  int64_t AsInteger() const;
  double AsDouble() const;
  const std::string& AsText() const;

  // The elements of an array; the values of an object, parallel to its keys.
  const std::vector<JsonValue>& Items() const { return items; }
  const std::vector<std::string>& Keys() const { return keys; }
  const JsonValue* Find(std::string_view key) const;
  JsonValue* Find(std::string_view key);
  // Null for a member or an element that is not there.
  const JsonValue& operator[](std::string_view key) const;
  const JsonValue& operator[](size_t index) const;

  JsonValue& Append(JsonValue element);
  JsonValue& Set(std::string_view key, JsonValue value);
  bool Remove(std::string_view key);

  std::string ToString(bool indented = false) const;
  bool operator==(const JsonValue& other) const;

 private:
  friend class JsonScanner;
  friend class JsonPrinter;

  void Expect(Kind expected, std::string_view what) const;

  Kind kind = Kind::Null;
  std::string scalar;
  std::vector<std::string> keys;
  std::vector<JsonValue> items;
};

}  // namespace base
