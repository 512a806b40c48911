#pragma once
// The last occurrences of an event that a record remembers: by their ids, or with more about each. After a wrong date,
// today's is still among them, so that none pays a second time, and what belongs to it can come back.
//
//   kit::Remember(data.paidSeasons, data.season, &Season::id);

#include <cstdint>
#include <functional>
#include <type_traits>
#include <vector>

namespace kit {

// If the clock goes back by so much after an end, the date was wrong then: a day, less what may have been played on it.
inline constexpr int64_t secondsOfAWrongDay = 18 * 60 * 60;

// In place of what was remembered of the same one.
template <class Occurrence, class IdOf = std::identity>
void Remember(std::vector<Occurrence>& lastOnes, std::type_identity_t<Occurrence> newest, IdOf idOf = {}) {
  constexpr size_t toRemember = 3;
  const auto isTheSame = [&](const Occurrence& one) { return std::invoke(idOf, one) == std::invoke(idOf, newest); };
  std::erase_if(lastOnes, isTheSame);
  lastOnes.push_back(std::move(newest));
  if (lastOnes.size() > toRemember) lastOnes.erase(lastOnes.begin());
}

}  // namespace kit
