/*
 * Turns sets of weekdays into lists and label texts, and reads them back from text. One table of
 * labels serves both directions, so what is written can be read again. The type description at the
 * end connects these functions to serialization.
 */
#include "framework/calendar/day_of_week_mask.h"

#include <algorithm>
#include <array>

#include "base/text.h"
#include "framework/logging.h"

namespace framework {
namespace {

struct Label {
  DayOfWeekMask day;
  std::string_view text;
};

using enum DayOfWeekMask;
// The order is that of the written labels, not of the bits: 65 becomes SAT|SUN, though Sunday is
// the lowest bit.
constexpr std::array<Label, 7> week{{{Monday, "MON"},
                                     {Tuesday, "TUE"},
                                     {Wednesday, "WED"},
                                     {Thursday, "THU"},
                                     {Friday, "FRI"},
                                     {Saturday, "SAT"},
                                     {Sunday, "SUN"}}};

}  // namespace

std::vector<base::DayOfWeek> GetAllActiveDays(DayOfWeekMask mask) {
  std::vector<base::DayOfWeek> days = base::ValuesOf<base::DayOfWeek>();
  std::erase_if(days, [mask](base::DayOfWeek day) { return !HasDay(mask, day); });
  return days;
}

std::string ToLabelString(DayOfWeekMask mask) {
  std::vector<std::string> labels;
  for (const Label& label : week) {
    if (HasFlagFast(mask, label.day)) labels.emplace_back(label.text);
  }
  return base::Join(labels, "|");
}

std::optional<DayOfWeekMask> TryParseDays(std::string_view text) {
  DayOfWeekMask mask = Nothing;
  // Answered before the split, since a blank piece matches no label and would be an error.
  if (base::IsBlank(text)) return mask;
  for (const std::string& piece : base::Split(text, '|')) {
    const auto label = std::ranges::find(week, piece, &Label::text);
    // One wrong label rejects the whole text, even after days that were found.
    if (label == week.end()) {
      ConsoleLog::Info("[DayOfWeek] Input value: " + std::string(text));
      ConsoleLog::Error("[DayOfWeek] Invalid format!");
      return std::nullopt;
    }
    mask |= label->day;
  }
  return mask;
}

}  // namespace framework

void base::CustomType<framework::DayOfWeekMask>::Fill(Type& type) {
  using framework::DayOfWeekMask;
  type.names = &NamesOf<DayOfWeekMask>();
  type.toText = [](const void* mask) { return ToLabelString(*static_cast<const DayOfWeekMask*>(mask)); };
  type.fromText = [](void* mask, std::string_view text) {
    // A number is taken as bits, so 62 is 2 + 4 + 8 + 16 + 32, Monday to Friday.
    const auto bits = ParseInt32(text);
    *static_cast<DayOfWeekMask*>(mask) =
        bits ? static_cast<DayOfWeekMask>(*bits) : framework::TryParseDays(text).value_or(DayOfWeekMask::Nothing);
    // Text that fits neither form has become Nothing above, so a bad mask is not reported as a
    // failure here.
    return true;
  };
}
