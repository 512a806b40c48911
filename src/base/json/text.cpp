/*
 * Turns texts and numbers into JSON text and joins them into objects on one line. AppendQuoted
 * copies runs of plain bytes whole and hands each other character to AppendSpecial.
 * JsonObjectBuilder collects finished members in one string, and ToString puts the braces around
 * it.
 */
#include "base/text.h"

#include <fmt/core.h>

#include <charconv>
#include <cmath>

#include "base/json_text.h"

namespace base {
namespace {

// The bytes of a multi-byte character fail this whether char is signed or not: they are either
// negative or above '~'.
bool IsPlain(char byte) {
  return byte >= ' ' && byte <= '~' && byte != '"' && byte != '\\';
}

void AppendSpecial(std::string& json, char32_t character, bool ascii) {
  constexpr std::u32string_view meanings = U"\"\\\b\f\n\r\t";
  // Parallel to `meanings`: the letter at an index escapes the character at the same index.
  constexpr std::string_view letters = "\"\\bfnrt";
  if (const size_t index = meanings.find(character); index != meanings.npos) {
    json += {'\\', letters[index]};
    return;
  }
  std::string encoded;
  AppendCharacter(encoded, character);
  if (character >= ' ' && !ascii) {
    json += encoded;
    return;
  }
  for (const char16_t unit : ToUnits(encoded)) json += fmt::format("\\u{:04X}", static_cast<int>(unit));
}

template <class Number>
std::string ShortestDigits(Number number) {
  if (!std::isfinite(number)) return "0.0";
  // The limits keep fixed notation short enough for the buffer; 1e20 is written as 1e+20.
  const bool ordinary = number == 0 || (std::abs(number) >= 1e-5 && std::abs(number) < 1e15);
  char digits[48];
  const auto format = ordinary ? std::chars_format::fixed : std::chars_format::scientific;
  std::string text(digits, std::to_chars(digits, std::end(digits), number, format).ptr);
  if (ordinary && text.find('.') == text.npos) text += ".0";
  return text;
}

}  // namespace

void AppendQuoted(std::string& json, std::string_view text, bool ascii) {
  json += '"';
  while (!text.empty()) {
    size_t plain = 0;
    while (plain < text.size() && IsPlain(text[plain])) ++plain;
    json.append(text.data(), plain);
    text.remove_prefix(plain);
    if (!text.empty()) AppendSpecial(json, TakeCharacter(text), ascii);
  }
  json += '"';
}

std::string Quoted(std::string_view text, bool ascii) {
  std::string json;
  AppendQuoted(json, text, ascii);
  return json;
}

std::string JsonNumber(float number) {
  return ShortestDigits(number);
}

std::string JsonNumber(double number) {
  return ShortestDigits(number);
}

JsonObjectBuilder& JsonObjectBuilder::Add(std::string_view key, int64_t number) {
  return AddBare(key, std::to_string(number));
}

JsonObjectBuilder& JsonObjectBuilder::Add(std::string_view key, std::string_view text) {
  return AddBare(key, Quoted(text));
}

JsonObjectBuilder& JsonObjectBuilder::AddBare(std::string_view key, std::string_view value) {
  // The separator goes before each member but the first, so none trails.
  if (!members.empty()) members += blanks == Blanks::Both ? ", " : ",";
  AppendQuoted(members, key);
  members += blanks == Blanks::None ? ":" : ": ";
  members += value;
  return *this;
}

}  // namespace base
