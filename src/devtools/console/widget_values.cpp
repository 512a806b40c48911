/*
 * Turns text into colours and numbers into text, and sorts texts by the numbers in them. The
 * functions share no state.
 */
#include "devtools/console/widget_values.h"

#include <fmt/core.h>

#include "base/errors.h"
#include "base/text.h"

namespace devtools {
namespace {

constexpr std::string_view digits = "0123456789";

std::string WithPaddedNumbers(std::string text, size_t width) {
  for (size_t start = text.find_first_of(digits); start != std::string::npos;) {
    const size_t end = std::min(text.find_first_not_of(digits, start), text.size());
    // The width must be no less than the run of digits, or the unsigned subtraction would wrap
    // round. With width 8, "Level 9" becomes "Level 00000009".
    text.insert(start, width - (end - start), '0');
    start = text.find_first_of(digits, start + width);
  }
  return text;
}

}  // namespace

std::optional<engine::Color> TryParseColor(std::string_view text) {
  const auto parts = base::Split(text, '/');
  if (parts.size() != 4) return std::nullopt;
  const auto part = [&](size_t index) {
    const auto number = base::ParseDouble(parts[index]);
    if (!number) throw base::FormatError(fmt::format("\"{}\" is no colour.", text));
    return static_cast<float>(*number);
  };
  return engine::Color{part(0), part(1), part(2), part(3)};
}

std::string StringOptions::Convert(double number) {
  // 1 gives "1.0000000" and is cut to "1.0"; 0.25 gives "0.2500000" and is cut to "0.25".
  std::string text = fmt::format("{:.7f}", number);
  while (text.ends_with('0') && !text.ends_with(".0")) text.pop_back();
  return text;
}

std::vector<std::string> StringOptions::SortNatural(std::vector<std::string> texts) {
  // No number is longer than its text.
  size_t width = 0;
  for (const std::string& text : texts) width = std::max(width, text.size());
  // Only the sort keys are padded. The texts come back unchanged, and those with equal keys, such
  // as "A1" and "A01", keep their order.
  std::ranges::stable_sort(texts, {}, [width](const std::string& text) { return WithPaddedNumbers(text, width); });
  return texts;
}

}  // namespace devtools
