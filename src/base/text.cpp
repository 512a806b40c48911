/*
 * Turns numbers into text and back, cuts and joins strings, and converts between UTF-8 and 16-bit
 * units. The parsers share ParseNumber, which trims first and takes the whole text or nothing. All
 * unit counting goes through TakeCharacter, which shortens the view it is given, so its callers
 * loop until the view is empty. Functions that return a string_view point into the caller's text,
 * which must outlive the result.
 */
#include "base/text.h"

#include <fmt/core.h>

#include <algorithm>
#include <charconv>
#include <cmath>

namespace base {
namespace {

constexpr char32_t replacementCharacter = 0xFFFD;

char Lower(char letter) {
  return letter >= 'A' && letter <= 'Z' ? static_cast<char>(letter + ('a' - 'A')) : letter;
}

char Upper(char letter) {
  return letter >= 'a' && letter <= 'z' ? static_cast<char>(letter - ('a' - 'A')) : letter;
}

// The gap from 0xD800 to 0xDFFF belongs to the surrogates, which are halves of a UTF-16 pair and
// no characters.
bool IsCharacter(char32_t code) {
  return code < 0xD800 || (code >= 0xE000 && code <= 0x10FFFF);
}

std::string WithDigits(double value, int digits) {
  if (std::isnan(value)) return "NaN";
  if (std::isinf(value)) return value > 0 ? "Infinity" : "-Infinity";
  // Zero is handled apart, since a negative zero would otherwise be written with its sign.
  return value == 0 ? "0" : fmt::format("{:.{}G}", value, digits);
}

template <class Number>
std::optional<Number> ParseNumber(std::string_view text) {
  text = Trim(text);
  // from_chars accepts a minus but no plus, so the plus is taken off here. Before a minus it stays
  // and makes the parse fail, or "+-1" would read as -1.
  if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
  Number number{};
  const char* end = text.data() + text.size();
  const auto [stop, error] = std::from_chars(text.data(), end, number);
  if (stop != end || error != std::errc()) return std::nullopt;
  return number;
}

}  // namespace

std::string TextOf(float value) {
  return WithDigits(value, 7);
}

std::string TextOf(double value) {
  return WithDigits(value, 15);
}

std::optional<int32_t> ParseInt32(std::string_view text) {
  return ParseNumber<int32_t>(text);
}

std::optional<int64_t> ParseInt64(std::string_view text) {
  return ParseNumber<int64_t>(text);
}

std::optional<double> ParseDouble(std::string_view text) {
  const auto number = ParseNumber<double>(text);
  // from_chars also reads words such as "inf" and "nan"; they count as no number here.
  return number && std::isfinite(*number) ? number : std::nullopt;
}

std::optional<bool> ParseBool(std::string_view text) {
  if (EqualsAnyCase(Trim(text), "true")) return true;
  if (EqualsAnyCase(Trim(text), "false")) return false;
  return std::nullopt;
}

std::string_view Trim(std::string_view text) {
  constexpr std::string_view blanks = " \t\n\v\f\r";
  // For a text of blanks only, find_first_not_of gives npos, which min turns into the full size.
  // On the empty rest, find_last_not_of gives npos, and adding 1 wraps it to 0.
  text.remove_prefix(std::min(text.find_first_not_of(blanks), text.size()));
  return text.substr(0, text.find_last_not_of(blanks) + 1);
}

bool IsBlank(std::string_view text) {
  return Trim(text).empty();
}

bool Contains(std::string_view text, std::string_view part) {
  return text.find(part) != text.npos;
}

std::string_view WithoutByteOrderMark(std::string_view text) {
  constexpr std::string_view mark = "\xEF\xBB\xBF";
  return text.starts_with(mark) ? text.substr(mark.size()) : text;
}

std::string ToLower(std::string_view text) {
  std::string result(text);
  for (char& letter : result) letter = Lower(letter);
  return result;
}

std::string ToUpper(std::string_view text) {
  std::string result(text);
  for (char& letter : result) letter = Upper(letter);
  return result;
}

bool EqualsAnyCase(std::string_view a, std::string_view b) {
  return std::equal(a.begin(), a.end(), b.begin(), b.end(), [](char x, char y) { return Lower(x) == Lower(y); });
}

std::vector<std::string> Split(std::string_view text, char separator) {
  std::vector<std::string> parts;
  for (;;) {
    const size_t end = text.find(separator);
    // Without a separator end is npos and the whole rest is the last part. So an empty text gives
    // one empty part, and "a," gives "a" and "".
    parts.emplace_back(text.substr(0, end));
    if (end == text.npos) return parts;
    text.remove_prefix(end + 1);
  }
}

std::string Join(const std::vector<std::string>& parts, std::string_view separator) {
  std::string text;
  for (const std::string& part : parts) {
    // Compares addresses and not contents, so an empty first part is still followed by a
    // separator.
    if (&part != parts.data()) text += separator;
    text += part;
  }
  return text;
}

std::string ReplaceAll(std::string_view text, std::string_view from, std::string_view to) {
  std::string result;
  // An empty from would be found at 0 forever. What was put in is never searched again, because
  // only the rest of text is.
  for (size_t found = text.find(from); found != text.npos && !from.empty(); found = text.find(from)) {
    result.append(text.substr(0, found)).append(to);
    text.remove_prefix(found + from.size());
  }
  return result.append(text);
}

std::string Fill(std::string_view text, const std::map<std::string, std::string>& values) {
  std::string result;
  for (size_t close = text.find('}'); close != text.npos; close = text.find('}')) {
    // Pairs each closing brace with the nearest opening one before it, so "{a{b}" looks up b.
    // Without an opening brace or a value, everything up to the closing brace is copied as it
    // stands.
    const size_t open = text.rfind('{', close);
    const auto value =
        open == text.npos ? values.end() : values.find(std::string(text.substr(open + 1, close - open - 1)));
    if (value == values.end()) {
      result += text.substr(0, close + 1);
    } else {
      result.append(text.substr(0, open)).append(value->second);
    }
    text.remove_prefix(close + 1);
  }
  return result.append(text);
}

char32_t TakeCharacter(std::string_view& text) {
  constexpr char32_t smallestOfLength[] = {0, 0x80, 0x800, 0x10000};
  const auto lead = static_cast<unsigned char>(text.front());
  text.remove_prefix(1);
  if (lead < 0x80) return lead;
  if (lead < 0xC0 || lead >= 0xF8) return replacementCharacter;
  const int following = lead >= 0xF0 ? 3 : lead >= 0xE0 ? 2 : 1;
  // Keeps the payload bits of the lead byte: 5, 4 or 3 of them for 1, 2 or 3 following bytes.
  char32_t character = lead & (0x3F >> following);
  for (int i = 0; i < following; ++i) {
    // The byte that breaks the sequence is left in the text, since it may begin the next
    // character.
    if (text.empty() || (text.front() & 0xC0) != 0x80) return replacementCharacter;
    character = (character << 6) | (text.front() & 0x3F);
    text.remove_prefix(1);
  }
  // Refuses a character written with more bytes than it needs: C0 AF gives 0x2F, below the 0x80
  // that two bytes start at.
  return character >= smallestOfLength[following] && IsCharacter(character) ? character : replacementCharacter;
}

void AppendCharacter(std::string& text, char32_t character) {
  constexpr char32_t leadOfLength[] = {0x00, 0xC0, 0xE0, 0xF0};
  if (!IsCharacter(character)) character = replacementCharacter;
  // Each comparison that holds adds a byte. U+00E9 has one following: 0xC0 | 3 gives C3, then 0x80
  // | 0x29 gives A9.
  const int following = (character >= 0x80) + (character >= 0x800) + (character >= 0x10000);
  text += static_cast<char>(leadOfLength[following] | (character >> (6 * following)));
  for (int i = following - 1; i >= 0; --i) text += static_cast<char>(0x80 | ((character >> (6 * i)) & 0x3F));
}

std::u16string ToUnits(std::string_view text) {
  std::u16string units;
  while (!text.empty()) {
    const char32_t character = TakeCharacter(text);
    if (character < 0x10000) {
      units += static_cast<char16_t>(character);
    } else {
      // U+1F36C becomes D83C DF6C. The low half needs no subtraction, as 0x10000 leaves the lower
      // ten bits alone.
      units += static_cast<char16_t>(0xD800 + ((character - 0x10000) >> 10));
      units += static_cast<char16_t>(0xDC00 + (character & 0x3FF));
    }
  }
  return units;
}

size_t UnitCount(std::string_view text) {
  return ToUnits(text).size();
}

std::string_view CutToUnits(std::string_view text, size_t units) {
  for (std::string_view rest = text; !rest.empty();) {
    // Measured before the character is taken, so a cut falls in front of the one that no longer
    // fits.
    const size_t taken = text.size() - rest.size();
    const size_t needed = TakeCharacter(rest) < 0x10000 ? 1 : 2;
    if (needed > units) return text.substr(0, taken);
    units -= needed;
  }
  return text;
}

}  // namespace base
