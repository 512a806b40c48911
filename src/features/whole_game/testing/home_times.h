#pragma once
// What the home screen shows, to compare one day with another.

#include <map>
#include <vector>

#include "base/time.h"
#include "kit/home/home_widget.h"

namespace whole_game {

// The places that have a button, each with the longest time that it shows.
using Home = std::map<kit::HomePlace, base::TimeSpan>;

Home LookAt(const std::vector<kit::HomePlace>& places);
bool IsAnEvent(kit::HomePlace place);
// None may be longer than what an event usually shows.
void ExpectNoLongerCountdowns(const std::vector<Home>& homes, const std::vector<Home>& usual);

}  // namespace whole_game
