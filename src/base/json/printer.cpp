/*
 * Builds JSON text by appending to one string. The flag justOpened tells whether a comma is due,
 * and depth sets the indentation and stops runaway nesting, so Open and Close must pair up.
 */
#include "base/json/printer.h"

#include "base/errors.h"

namespace base {
namespace {

constexpr size_t deepestPrinted = 128;

}  // namespace

void JsonPrinter::Open(char bracket) {
  if (++depth > deepestPrinted) throw JsonError("The value is nested too deeply for JSON. Does it hold itself?");
  json += bracket;
  justOpened = true;
}

void JsonPrinter::Close(char bracket) {
  // Lowered first, so that the bracket lines up with the line that opened it; empty brackets stay
  // together as [] or {}.
  --depth;
  if (!justOpened) BreakLine();
  json += bracket;
  // What was closed counts as a piece, so the next one gets a comma.
  justOpened = false;
}

void JsonPrinter::Element() {
  if (!justOpened) json += ',';
  justOpened = false;
  BreakLine();
}

void JsonPrinter::Key(std::string_view key) {
  Element();
  Text(key);
  json += ':';
  if (indented) json += ' ';
}

void JsonPrinter::BreakLine() {
  if (!indented) return;
  json += '\n';
  json.append(2 * depth, ' ');
}

void JsonPrinter::Value(const JsonValue& value) {
  using Kind = JsonValue::Kind;
  if (value.kind == Kind::Null) return Bare("null");
  if (value.kind == Kind::Text) return Text(value.scalar);
  if (value.kind == Kind::Bool || value.kind == Kind::Number) return Bare(value.scalar);
  const bool isObject = value.kind == Kind::Object;
  Open(isObject ? '{' : '[');
  for (size_t i = 0; i < value.items.size(); ++i) {
    isObject ? Key(value.keys[i]) : Element();
    Value(value.items[i]);
  }
  Close(isObject ? '}' : ']');
}

}  // namespace base
