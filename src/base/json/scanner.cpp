/*
 * Cuts JSON text into pieces by moving one position from begin to end. Peek skips blanks and
 * comments, so methods that start with it can be called between pieces, while SkipDigits,
 * TakeEscape and TakeUnit work inside a piece and must not skip. Open and Continue drive the
 * member and element loops and count the depth. The first error throws.
 */
#include "base/json/scanner.h"

#include <fmt/core.h>

#include <algorithm>
#include <charconv>

#include "base/errors.h"
#include "base/text.h"

namespace base {
namespace {

constexpr int deepestNesting = 128;

bool IsHighSurrogate(char32_t unit) {
  return unit >= 0xD800 && unit < 0xDC00;
}

}  // namespace

// The end is measured from the untrimmed text, as a byte-order mark shifts just the front.
JsonScanner::JsonScanner(std::string_view json, std::string_view source)
    : begin(WithoutByteOrderMark(json).data()), at(begin), end(json.data() + json.size()), source(source) {}

void JsonScanner::SkipBlanks() {
  while (at != end) {
    if (*at == ' ' || *at == '\n' || *at == '\r' || *at == '\t') {
      ++at;
      continue;
    }
    const std::string_view rest(at, end);
    if (rest.starts_with("//")) {
      at = std::find(at, end, '\n');
    } else if (rest.starts_with("/*")) {
      const size_t close = rest.find("*/", 2);
      if (close == rest.npos) Fail("expected the end of the comment");
      at += close + 2;
    } else {
      return;
    }
  }
}

bool JsonScanner::Take(char sign) {
  if (Peek() != sign) return false;
  ++at;
  return true;
}

bool JsonScanner::TakeWord(std::string_view word) {
  if (Peek() != word.front() || !std::string_view(at, end).starts_with(word)) return false;
  at += word.size();
  return true;
}

bool JsonScanner::SkipDigits() {
  const char* first = at;
  while (at != end && *at >= '0' && *at <= '9') ++at;
  return at != first;
}

std::string_view JsonScanner::TakeNumber(std::string_view expected) {
  const bool negative = Take('-');
  // Take has passed the minus sign, so step back to include it.
  const char* first = negative ? at - 1 : at;
  if (!SkipDigits()) Expected(expected);
  if (at != end && *at == '.') {
    ++at;
    if (!SkipDigits()) Expected("a digit");
  }
  if (at != end && (*at == 'e' || *at == 'E')) {
    ++at;
    if (at != end && (*at == '+' || *at == '-')) ++at;
    if (!SkipDigits()) Expected("a digit");
  }
  return {first, at};
}

std::string_view JsonScanner::TakeText() {
  if (!Take('"')) Expected("a text");
  unescaped.clear();
  for (;;) {
    const char* first = at;
    while (at != end && *at != '"' && *at != '\\') ++at;
    if (at == end) Expected("a closing quote");
    const std::string_view run(first, at);
    const bool closed = *at++ == '"';
    // Without escapes the answer is a view of the input, uncopied; otherwise the runs gather in
    // the buffer.
    if (closed && unescaped.empty()) return run;
    unescaped += run;
    if (closed) return unescaped;
    TakeEscape();
  }
}

void JsonScanner::TakeEscape() {
  // The two strings run in parallel: the letter at an index stands for the character at the same
  // index.
  constexpr std::string_view letters = "\"\\/'bfnrt";
  constexpr std::string_view meanings = "\"\\/'\b\f\n\r\t";
  if (at == end) Expected("an escape");
  const char letter = *at++;
  if (const size_t index = letters.find(letter); index != letters.npos) {
    unescaped += meanings[index];
    return;
  }
  if (letter != 'u') Fail("expected an escape after the backslash");
  char32_t character = TakeUnit();
  // Characters above 0xFFFF come as two escapes: D83D and DE00 give 0x10000 + (0x3D << 10) + 0x200
  // = 0x1F600.
  if (IsHighSurrogate(character) && std::string_view(at, end).starts_with("\\u")) {
    at += 2;
    const char32_t low = TakeUnit();
    if (low >= 0xDC00 && low < 0xE000) {
      character = 0x10000 + ((character - 0xD800) << 10) + (low - 0xDC00);
    } else {
      // Not the second half, so all six characters of its escape are put back to be read on their
      // own.
      at -= 6;
    }
  }
  AppendCharacter(unescaped, character);
}

char32_t JsonScanner::TakeUnit() {
  uint32_t unit = 0;
  // The length is tested first, so that from_chars stays within the text.
  if (end - at < 4 || std::from_chars(at, at + 4, unit, 16).ptr != at + 4) Expected("four hexadecimal digits");
  at += 4;
  return unit;
}

std::string_view JsonScanner::TakeKey() {
  if (Peek() != '"') Expected("a member's name in quotes");
  const std::string_view key = TakeText();
  if (!Take(':')) Expected("a colon");
  return key;
}

bool JsonScanner::Open(char opening, char closing, std::string_view what) {
  if (!Take(opening)) Expected(what);
  // Empty brackets end here without raising depth, which Continue lowers just for those that had
  // content.
  if (Take(closing)) return false;
  if (++depth > deepestNesting) Fail(fmt::format("expected at most {} levels of nesting", deepestNesting));
  return true;
}

bool JsonScanner::Continue(char closing) {
  // A comma promises another piece, so TakeValue fails on [1,].
  if (Take(',')) return true;
  if (!Take(closing)) Expected(fmt::format("a comma or {}", closing));
  --depth;
  return false;
}

JsonValue JsonScanner::TakeValue() {
  if (TakeWord("null")) return {};
  if (TakeWord("true")) return true;
  if (TakeWord("false")) return false;
  if (Peek() == '"') return std::string(TakeText());
  if (Peek() == '[') {
    JsonValue array = JsonValue::Array();
    ForEachElement([&] { array.items.push_back(TakeValue()); });
    return array;
  }
  if (Peek() != '{') return JsonValue::Number(TakeNumber("a value"));
  JsonValue object = JsonValue::Object();
  ForEachMember([&](std::string_view key) {
    // Copied before TakeValue, which may overwrite the buffer that the key views.
    object.keys.emplace_back(key);
    object.items.push_back(TakeValue());
  });
  return object;
}

std::string JsonScanner::PeekTypeName() const {
  JsonScanner ahead = *this;
  if (!ahead.Take('{') || ahead.Peek() != '"' || ahead.TakeKey() != "$type") return {};
  // Copied, as the view may point into the buffer of the scanner that ends here.
  return std::string(ahead.TakeText());
}

void JsonScanner::ExpectEnd() {
  SkipBlanks();
  if (at != end) Expected("the end of the text");
}

void JsonScanner::Expected(std::string_view what) {
  // Blanks are skipped so that the message quotes the next real piece.
  SkipBlanks();
  const std::string_view coming = CutToUnits(std::string_view(at, std::find(at, end, '\n')), 20);
  Fail(fmt::format("expected {}, but found {}", what, at == end ? "the end of the text" : coming));
}

void JsonScanner::Fail(std::string_view problem) const {
  const auto line = std::count(begin, at, '\n') + 1;
  throw JsonError(fmt::format("{}, line {}: {}", source.empty() ? "JSON" : source, line, problem));
}

}  // namespace base
