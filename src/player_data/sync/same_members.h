#pragma once

#include "base/type.h"

namespace player_data {

// Copies what two records have under one name, whatever its case: members, lists and records of their own.
//   - An Id or a seed stands for its number, and an enumeration for another with the same numbers.
//   - UnixTimestampDto is a time. A plain number isn't, as it may count seconds or milliseconds: such a member is left
//     out, and the answer is false.
//   - SingleRewardDto is a SingleReward.
//   - What is absent in the one becomes a new value in the other.
bool CopySameMembers(const base::Type& from, const void* source, const base::Type& to, void* target);

[[noreturn]] void ThrowLeftOut(const base::Type& from);

// The start of a conversion that spells out the rest. Other members stay as `to` has them.
template <class To, class From>
To SameMembers(const From& from, To to = {}) {
  CopySameMembers(base::TypeOf<From>(), &from, base::TypeOf<To>(), &to);
  return to;
}

// The same, but an error if a member had to be left out.
template <class To, class From>
To AllMembers(const From& from, To to) {
  if (!CopySameMembers(base::TypeOf<From>(), &from, base::TypeOf<To>(), &to)) ThrowLeftOut(base::TypeOf<From>());
  return to;
}

}  // namespace player_data
