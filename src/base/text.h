#pragma once
// Texts are UTF-8. Nothing here depends on a culture: for what players read see base/culture.h.

#include <concepts>
#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace base {

// Where absent is not the same as empty.
using OptionalText = std::optional<std::string>;

// True or False; an integer's digits; 7 digits of a float and 15 of a double, as in 0.1, 60 and 1E+20.
template <std::integral T>
std::string TextOf(T value) {
  if constexpr (std::same_as<T, bool>) {
    return value ? "True" : "False";
  } else {
    return std::to_string(value);
  }
}
std::string TextOf(float value);
std::string TextOf(double value);

// Blanks around the number and a plus sign are accepted.
std::optional<int32_t> ParseInt32(std::string_view text);
std::optional<int64_t> ParseInt64(std::string_view text);
std::optional<double> ParseDouble(std::string_view text);
// "true" or "false", in any case.
std::optional<bool> ParseBool(std::string_view text);

std::string_view Trim(std::string_view text);
bool IsBlank(std::string_view text);
inline bool IsNullOrEmpty(const OptionalText& text) {
  return !text || text->empty();
}
bool Contains(std::string_view text, std::string_view part);
std::string_view WithoutByteOrderMark(std::string_view text);

// These three know the letters A to Z only.
std::string ToLower(std::string_view text);
std::string ToUpper(std::string_view text);
bool EqualsAnyCase(std::string_view a, std::string_view b);

// Empty parts are kept.
std::vector<std::string> Split(std::string_view text, char separator);
std::string Join(const std::vector<std::string>& parts, std::string_view separator);
std::string ReplaceAll(std::string_view text, std::string_view from, std::string_view to);

// Fills {0} or {name} in one pass, never looking at the values. A placeholder without a value stays.
std::string Fill(std::string_view text, const std::map<std::string, std::string>& values);

// Takes one character off the front of a text that is not empty. A broken sequence reads as U+FFFD.
char32_t TakeCharacter(std::string_view& text);
void AppendCharacter(std::string& text, char32_t character);

// Lengths and limits count 16-bit units. A cut never goes through a character.
std::u16string ToUnits(std::string_view text);
size_t UnitCount(std::string_view text);
std::string_view CutToUnits(std::string_view text, size_t units);

}  // namespace base
