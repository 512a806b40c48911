/*
 * Turns the source text of an enumeration into a table of names and values, and converts between
 * the two. The constructor reads the declaration from left to right and lets Evaluate look up the
 * entries made so far. Afterwards the table doesn't change: entries keep the declared order, which
 * decides between names of equal value, and the sorted values serve to take flag sets apart.
 */
#include "base/enum.h"

#include <algorithm>
#include <charconv>

#include "base/errors.h"
#include "base/text.h"

namespace base {
namespace {

std::optional<int64_t> ParseLiteral(std::string_view text) {
  const std::string digits = ReplaceAll(ToLower(text), "'", "");
  if (!digits.starts_with("0x") && !digits.starts_with("0b")) return ParseInt64(digits);
  int64_t value = 0;
  const char* end = digits.data() + digits.size();
  // from_chars accepts no prefix, hence the 2. Stopping before the end means a stray character, as
  // in "0x1G".
  if (std::from_chars(digits.data() + 2, end, value, digits[1] == 'x' ? 16 : 2).ptr != end) return std::nullopt;
  return value;
}

}  // namespace

// "Hearts = 0, Clubs, Last = Clubs" gives 0, 1 and 1. The names are views, so the declaration must
// outlive this object, as the literal from EnumText does.
EnumNames::EnumNames(std::string_view declaration, bool flags) : flags(flags) {
  int64_t next = 0;
  while (!IsBlank(declaration)) {
    const std::string_view item = declaration.substr(0, declaration.find(','));
    // The last item has no comma after it, and removing more than is left would be undefined.
    declaration.remove_prefix(std::min(item.size() + 1, declaration.size()));
    const size_t equals = item.find('=');
    if (equals != item.npos) next = Evaluate(item.substr(equals + 1));
    entries.push_back({Trim(item.substr(0, equals)), next});
    values.push_back(next++);
  }
  std::sort(values.begin(), values.end());
  values.erase(std::unique(values.begin(), values.end()), values.end());
}

int64_t EnumNames::Evaluate(std::string_view expression) const {
  constexpr std::string_view padding = " ()";
  expression.remove_prefix(std::min(expression.find_first_not_of(padding), expression.size()));
  expression = expression.substr(0, expression.find_last_not_of(padding) + 1);
  // Splitting at | first makes << bind tighter, as in C++: "1 << 2 | 1" is 4 | 1, so 5.
  if (const size_t bar = expression.find('|'); bar != expression.npos) {
    return Evaluate(expression.substr(0, bar)) | Evaluate(expression.substr(bar + 1));
  }
  if (const size_t shift = expression.find("<<"); shift != expression.npos) {
    return Evaluate(expression.substr(0, shift)) << Evaluate(expression.substr(shift + 2));
  }
  if (const auto number = ParseLiteral(expression)) return *number;
  if (const auto named = ValueOf(expression, false)) return *named;
  throw FormatError("An enumeration cannot read its value " + std::string(expression));
}

std::optional<int64_t> EnumNames::ValueOf(std::string_view name, bool anyCase) const {
  for (const Entry& entry : entries) {
    if (entry.name == name) return entry.value;
  }
  // A second pass, so that an exact match wins over an earlier name that differs in case.
  for (const Entry& entry : entries) {
    if (anyCase && EqualsAnyCase(entry.name, name)) return entry.value;
  }
  return std::nullopt;
}

std::string_view EnumNames::NameOf(int64_t value) const {
  for (const Entry& entry : entries) {
    if (entry.value == value) return entry.name;
  }
  return {};
}

std::string EnumNames::TextOf(int64_t value) const {
  if (const std::string_view name = NameOf(value); !name.empty()) return std::string(name);
  if (!flags || value == 0) return std::to_string(value);

  std::vector<std::string> names;
  int64_t unnamed = value;
  // Largest first, so that a combined name is preferred to its parts. With Read = 1, Write = 2,
  // ReadWrite = 3 and Run = 4, 7 gives "ReadWrite, Run"; inserting at the front restores ascending
  // order.
  for (auto bits = values.rbegin(); bits != values.rend(); ++bits) {
    if (*bits == 0 || (unnamed & *bits) != *bits) continue;
    names.emplace(names.begin(), NameOf(*bits));
    unnamed &= ~*bits;
  }
  // One bit without a name turns the whole text into a number.
  return unnamed == 0 ? Join(names, ", ") : std::to_string(value);
}

std::optional<int64_t> EnumNames::Parse(std::string_view text, bool anyCase) const {
  if (const auto named = ValueOf(text, anyCase)) return named;
  // A number is accepted even if no name has it, since TextOf writes such values as numbers.
  if (const auto number = ParseInt64(text)) return number;
  if (!flags && Contains(text, ",")) return std::nullopt;
  int64_t value = 0;
  for (const std::string& name : Split(text, ',')) {
    const auto bits = ValueOf(Trim(name), anyCase);
    if (!bits) return std::nullopt;
    value |= *bits;
  }
  return value;
}

}  // namespace base
