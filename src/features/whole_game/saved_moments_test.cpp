// A moment that a record has saved lies a year ahead. Nothing waits for it.
#include <gtest/gtest.h>

#include <regex>

#include "engine/platform/files.h"
#include "features/whole_game/testing/eager_player.h"
#include "features/whole_game/testing/home_times.h"
#include "sdk/control.h"

namespace whole_game {
namespace {

namespace fs = std::filesystem;
using base::DateTime;
using engine::Files;

// A date in a save, as the record describes itself: Unix seconds, Unix milliseconds or ticks.
struct SavedMoment {
  fs::path save;
  size_t position = 0;
  std::string number;
  std::string aYearLater;
};

std::vector<SavedMoment> MomentsIn(const fs::path& save, DateTime now) {
  constexpr int64_t secondsOfAYear = 365 * 86'400;
  struct Unit {
    int64_t now;
    int64_t second;
  };
  const std::array units{Unit{now.ToUnixSeconds(), 1}, Unit{now.ToUnixMilliseconds(), 1000},
                         Unit{now.ticks, base::ticksPerSecond}};
  static const std::regex longNumber(R"(\b\d{10,18}\b)");
  const std::string text = Files::Read(save).value();
  std::vector<SavedMoment> moments;
  for (auto each = std::sregex_iterator(text.begin(), text.end(), longNumber); each != std::sregex_iterator(); ++each) {
    const int64_t number = std::stoll(each->str());
    for (const Unit& unit : units) {
      const int64_t year = secondsOfAYear * unit.second;
      if (std::abs(number - unit.now) > year / 4) continue;
      moments.push_back(
          {save.filename(), static_cast<size_t>(each->position()), each->str(), std::to_string(number + year)});
    }
  }
  return moments;
}

// In the records of a player who takes part in everything.
std::vector<SavedMoment> AllMoments(DateTime now) {
  std::vector<SavedMoment> moments;
  for (const fs::path& save : Files::List(Files::Data() / "PlayerData")) {
    std::ranges::move(MomentsIn(save, now), std::back_inserter(moments));
  }
  return moments;
}

void PutAYearAhead(const SavedMoment& moment) {
  const fs::path file = Files::Data() / "PlayerData" / moment.save;
  std::string text = Files::Read(file).value();
  Files::Replace(file, text.replace(moment.position, moment.number.size(), moment.aYearLater));
}

constexpr int shares = 8;

class LongSavedMoments : public EagerPlayer, public testing::WithParamInterface<int> {
 protected:
  Home HomeOn(int day) {
    ComeBackOn(start.AddDays(day));
    return LookAt(PlacesToLookInto());
  }

  // The server's copies would mend the saves before they are read.
  Home HomeWithoutTheServersCopies() {
    sdk::Control().FilterAnswers([](const std::string& method, const std::string& result) {
      return method.ends_with("getAllPlayerData") ? "null" : result;
    });
    const Home home = HomeOn(0);
    sdk::Control().FilterAnswers(nullptr);
    return home;
  }
};

TEST_P(LongSavedMoments, OfAYearAheadKeepNothingWaiting) {
  constexpr int aFortnight = 14;
  constexpr int daysOfTheWholeCalendar = 28;
  StartOn(DateTime::Utc(2026, 1, 10, 12));
  KeepTheBeginning();
  std::vector<Home> usual;
  for (int day = 0; day <= daysOfTheWholeCalendar; ++day) usual.push_back(HomeOn(day));

  ReturnToTheBeginning();
  const std::vector<SavedMoment> moments = AllMoments(start);
  for (size_t index = GetParam(); index < moments.size(); index += shares) {
    const SavedMoment& moment = moments[index];
    SCOPED_TRACE(fmt::format("{} at {}", moment.save.string(), moment.position));
    ReturnToTheBeginning();
    PutAYearAhead(moment);
    const Home today = HomeWithoutTheServersCopies();
    const Home later = HomeOn(aFortnight);
    for (const auto& [place, time] : usual[aFortnight]) {
      EXPECT_TRUE(!IsAnEvent(place) || later.contains(place)) << base::TextOf(place) << " is missing";
    }
    ExpectNoLongerCountdowns({today, later}, usual);
  }
}

INSTANTIATE_TEST_SUITE_P(, LongSavedMoments, testing::Range(0, shares), testing::PrintToStringParamName());

}  // namespace
}  // namespace whole_game
