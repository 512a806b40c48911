#pragma once

#include <string>
#include <string_view>

#include "base/json_text.h"
#include "base/json_value.h"

namespace base {

// Puts the commas, line breaks and indentation between the pieces of a JSON text.
class JsonPrinter {
 public:
  explicit JsonPrinter(bool indented) : indented(indented) {}

  void Open(char bracket);
  void Close(char bracket);
  // One of these two comes before each value in brackets.
  void Element();
  void Key(std::string_view key);

  void Bare(std::string_view word) { json += word; }
  void Text(std::string_view text) { AppendQuoted(json, text); }
  void Value(const JsonValue& value);

  std::string Finish() { return std::move(json); }

 private:
  void BreakLine();

  std::string json;
  bool indented;
  bool justOpened = false;
  size_t depth = 0;
};

}  // namespace base
