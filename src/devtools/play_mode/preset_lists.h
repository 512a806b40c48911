#pragma once
// What the fields of a preset choose from. A number in the preset is a place in its list.

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace devtools {

using Choices = std::vector<std::string>;

// In these three, a 0 is the present day, month or year in UTC. The two lists begin with that choice.
Choices MonthNames();
Choices DayNames(int32_t month, int32_t year = 0);
std::string WeekdayNames(int32_t month, int32_t day, int32_t year = 0);

Choices Languages();

// In the order of the alphabet.
Choices TutorialNames();
// None, all, and then the names.
Choices TutorialNamesSelectList();

// An ArgumentOutOfRangeError that names the field and its choices, unless the list has that place.
void RequireChoice(std::string_view field, int32_t place, const Choices& choices);

}  // namespace devtools
