/*
 * Reads the countdowns on the home screen's buttons as time spans, and checks those of some days
 * against the usual ones. LookAt needs the home screen to be there, with a widget at each place
 * asked for. Its results go to ExpectNoLongerCountdowns, which reports each excess instead of
 * stopping at the first.
 */
#include "features/whole_game/testing/home_times.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <regex>

#include "engine/widgets/label.h"
#include "kit/home/home_screen.h"

namespace whole_game {
namespace {

using base::TimeSpan;
using kit::HomePlace;

// "2d 5h"
TimeSpan TimeIn(const std::string& text) {
  static const std::map<char, int64_t> units{
      {'d', base::ticksPerDay}, {'h', base::ticksPerHour}, {'m', base::ticksPerMinute}, {'s', base::ticksPerSecond}};
  // The parts are added up: "2d 5h" gives 53 hours. The word boundary keeps out "5min", and a text
  // without a time gives zero.
  static const std::regex part(R"((\d+)([dhms])\b)");
  TimeSpan sum;
  for (auto each = std::sregex_iterator(text.begin(), text.end(), part); each != std::sregex_iterator(); ++each) {
    sum += TimeSpan{units.at((*each)[2].str()[0])} * std::stoll((*each)[1]);
  }
  return sum;
}

TimeSpan LongestTimeAt(HomePlace place) {
  TimeSpan longest;
  for (const auto& label : kit::HomeScreen::Current()->WidgetAt(place)->Below<engine::Label>()) {
    longest = std::max(longest, TimeIn(label->Text()));
  }
  return longest;
}

}  // namespace

Home LookAt(const std::vector<HomePlace>& places) {
  Home home;
  for (const HomePlace place : places) home[place] = LongestTimeAt(place);
  return home;
}

bool IsAnEvent(HomePlace place) {
  return kit::PanelOf(place) != kit::HomePanel::Offers;
}

// The usual player comes home at noon, and on the first day of the leagues still has the last week's.
void ExpectNoLongerCountdowns(const std::vector<Home>& homes, const std::vector<Home>& usual) {
  Home longest;
  for (const Home& home : usual) {
    for (const auto& [place, time] : home) {
      // If the usual homes show 6 days at most, 7 days and 12 hours still pass, and 8 days fail.
      longest[place] = std::max(longest[place], time + TimeSpan::FromDays(1.5));
    }
  }
  for (const Home& home : homes) {
    for (const auto& [place, time] : home) {
      // What the usual homes never showed has nothing to be compared with.
      if (!longest.contains(place)) continue;
      EXPECT_LE(time.TotalDays(), longest.at(place).TotalDays()) << base::TextOf(place);
    }
  }
}

}  // namespace whole_game
