#pragma once
// For a section that holds a list:
//
//   return CupDataDto{Each(data.Records(), RecordToDto)};

#include <algorithm>
#include <functional>
#include <iterator>
#include <optional>
#include <type_traits>
#include <vector>

namespace player_data {

// Each entry, converted.
template <class From, class Convert>
auto Each(const std::vector<From>& list, Convert convert) {
  std::vector<std::invoke_result_t<Convert, const From&>> converted;
  std::ranges::transform(list, std::back_inserter(converted), convert);
  return converted;
}

// Nothing for a list that is absent.
template <class From, class Convert>
auto Each(const std::optional<std::vector<From>>& list, Convert convert) {
  return list ? Each(*list, convert) : decltype(Each(*list, convert))();
}

}  // namespace player_data
