#pragma once
// Which numbers a record takes from a file or from the server. One that it doesn't is an error of the reader, just like
// a wrong type. So whoever uses the record may add and scale its numbers, and count up to those that have a limit.
//
//   | a member                                       | holds                                                |
//   | with "id", "seed" or "bits" in its name        | whatever fits                                        |
//   | of 32 bits, with "level" or "ordinal" in it    | up to two billion: each round after the last level   |
//   |                                                | adds a million                                       |
//   | of 64 bits, with "second", "ms" or "millis"    | up to the milliseconds of the year 9999              |
//   | of 64 bits otherwise                           | up to the ticks of that year                         |
//   | any other                                      | up to `greatestAmount`                               |
//
// Each may be as far below 0. Where that is too much or too little, say so beside the description:
//
//   LIMITS(DiceRollUserData, {"tile", 0, 23}, {"laps", 0, base::greatestAmount});
//
// The limit of a list or a map holds for each of its values. `base::NotEmpty("stages")` is one for a list itself.

#include <initializer_list>
#include <optional>

#include "base/type.h"

#define LIMITS(Record, ...)                                              \
  [[maybe_unused]] static const bool BASE_JOIN(isLimited, __COUNTER__) = \
      ::base::AddLimits(&::base::TypeOf<Record>, {__VA_ARGS__})

namespace base {

inline constexpr int32_t greatestAmount = 10'000'000;

struct Limit {
  std::string_view member;
  double least = -greatestAmount;
  double greatest = greatestAmount;
  bool mayBeEmpty = true;
};

constexpr Limit NotEmpty(std::string_view member) {
  return {.member = member, .mayBeEmpty = false};
}

bool AddLimits(TypeGetter record, std::initializer_list<Limit> limits);
// Each with its record.
std::vector<std::pair<const Type*, Limit>> AllLimits();

// For a number of that type in that member: what should have stood there, or nothing if it is believed.
std::optional<std::string> Doubt(const Type& record, const Field& member, const Type& numberType, double number);
bool MayBeEmpty(const Type& record, const Field& list);

// For a record that was not read from JSON. An InvalidDataError names the member.
void RequireBelievable(const Type& type, const void* value);

}  // namespace base
