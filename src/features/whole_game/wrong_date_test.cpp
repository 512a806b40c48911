// The machine's date is wrong for an hour. Afterwards the player meets every event, and still has what is theirs.
#include <gmock/gmock.h>

#include <regex>

#include "contracts/economy/rewards_service.h"
#include "contracts/economy/time_limited_boosters_service.h"
#include "engine/platform/files.h"
#include "engine/widgets/label.h"
#include "features/stickers/sticker_model.h"
#include "features/tournaments/leagues/leagues_tournament.h"
#include "features/whole_game/testing/eager_player.h"
#include "kit/home/home_screen.h"
#include "player_data/saves/player_data_service.h"
#include "sdk/control.h"

namespace whole_game {
namespace {

namespace fs = std::filesystem;
using base::DateTime;
using base::TimeSpan;
using engine::Files;
using kit::HomePlace;
using rules::ItemType;

// The places at home that have a button, each with the longest time that it shows.
using Home = std::map<HomePlace, TimeSpan>;
using Belongings = std::map<std::string, int64_t>;

struct WrongHour {
  std::string Name() const { return fmt::format("{} hours, {}", by.TotalHours(), isSetInPlay ? "in play" : "between"); }

  TimeSpan by;
  // Or before a start.
  bool isSetInPlay;
};

class WrongDate : public EagerPlayer {
 protected:
  void LiveThrough(const WrongHour& hour) {
    StartAndSettle();
    const Belongings before = Owned();
    SetTheDate(hour.by, hour.isSetInPlay);
    homes.push_back(LookAtHome());
    WinWithoutPaying();
    PassTime(TimeSpan::FromHours(1));
    SettleAtHome();
    homes.push_back(LookAtHome());
    SetTheDate(-hour.by, hour.isSetInPlay);
    const Belongings after = Owned();
    for (const auto& [name, amount] : before) EXPECT_GE(after.at(name), amount) << name;
  }

  // With a booster that runs, in the Gold League.
  void StartWithMuchToLoseOn(DateTime noon) {
    StartOn(noon);
    Services::Rewards().ResolveAndClaim(rules::InventoryItem{ItemType::UfoTLB, 24 * 60}, {});
    Services::PlayerData().GetPersistedData<tournaments::LeaguesTournamentUserData>().Modify(
        [](auto& week) { week.League = tournaments::LeagueTier::Gold; });
  }

  // Home once a day, from today on.
  std::vector<Home> LiveOnFor(int days) {
    std::vector<Home> life{LookAtHome()};
    for (int day = 1; day <= days; ++day) {
      ComeBackOn(start.AddDays(day));
      life.push_back(LookAtHome());
    }
    homes.insert(homes.end(), life.begin(), life.end());
    return life;
  }

  void ComeBackOn(DateTime date) {
    Quit();
    PassTimeUntil(date);
    StartAndSettle();
  }

  static Home LookAtHome() {
    Home home;
    for (const HomePlace place : PlacesToLookInto()) home[place] = LongestTimeAt(place);
    return home;
  }

  // All that they have seen.
  std::vector<Home> homes;

 private:
  void SetTheDate(TimeSpan by, bool inPlay) {
    if (!inPlay) Quit();
    PassTime(by);
    if (!inPlay) BeginLaunch();
    SettleAtHome();
  }

  void WinWithoutPaying() {
    JumpIntoLevel(LevelOrdinal(), {.coins = static_cast<uint32_t>(Coins())});
    SettleAtHome();
  }

  static Belongings Owned() {
    using enum ItemType;
    Belongings owned;
    for (const ItemType item : {Coins, WildCard, Undo, Lollipop, UfoPreGameBooster, ColorBombPreGameBooster,
                                Plus2PreGameBooster, FreeEntry, SeasonPassPremiumTicket}) {
      owned[base::TextOf(item)] = ScriptedPlayer::Owned(item);
    }
    const auto album = stickers::StickerCollectionModel::Running();
    owned["Stickers"] = album ? album->Progress().stickers : 0;
    owned["Running boosters"] = std::ssize(Services::TimeLimitedBoostersService().GetActivatedTimeLimitedBoosters());
    owned["League"] = static_cast<int64_t>(Services::LeaguesTournament().CurrentLeague());
    return owned;
  }

  static TimeSpan LongestTimeAt(HomePlace place) {
    TimeSpan longest;
    for (const auto& label : kit::HomeScreen::Current()->WidgetAt(place)->Below<engine::Label>()) {
      longest = std::max(longest, TimeIn(label->Text()));
    }
    return longest;
  }

  // "2d 5h"
  static TimeSpan TimeIn(const std::string& text) {
    static const std::map<char, int64_t> units{
        {'d', base::ticksPerDay}, {'h', base::ticksPerHour}, {'m', base::ticksPerMinute}, {'s', base::ticksPerSecond}};
    static const std::regex part(R"((\d+)([dhms])\b)");
    TimeSpan sum;
    for (auto each = std::sregex_iterator(text.begin(), text.end(), part); each != std::sregex_iterator(); ++each) {
      sum += TimeSpan{units.at((*each)[2].str()[0])} * std::stoll((*each)[1]);
    }
    return sum;
  }
};

bool IsAnEvent(HomePlace place) {
  return kit::PanelOf(place) != kit::HomePanel::Offers;
}

// Only one that the wrong date had ended less than a day before, and until its end.
bool MayBeMissing(HomePlace place, int day, const Home& atTheBeginning, const WrongHour& hour) {
  if (!atTheBeginning.contains(place)) return false;
  const TimeSpan untilTheEnd = atTheBeginning.at(place);
  const TimeSpan wrongTime = hour.by + TimeSpan::FromHours(1);
  return TimeSpan::FromDays(day) < untilTheEnd && wrongTime >= untilTheEnd &&
         hour.by < untilTheEnd + TimeSpan::FromDays(1);
}

// From the next day on.
void ExpectTheSameEvents(const std::vector<Home>& life, const std::vector<Home>& usual, const WrongHour& hour) {
  for (int day = 1; day < std::ssize(life); ++day) {
    for (const auto& [place, time] : usual[day]) {
      if (!IsAnEvent(place) || MayBeMissing(place, day, usual.front(), hour)) continue;
      EXPECT_TRUE(life[day].contains(place)) << base::TextOf(place) << " is missing on day " << day;
    }
  }
}

// The usual player comes home at noon, and on the first day of the leagues still has the last week's.
void ExpectNoLongerCountdowns(const std::vector<Home>& homes, const std::vector<Home>& usual) {
  Home longest;
  for (const Home& home : usual) {
    for (const auto& [place, time] : home) longest[place] = std::max(longest[place], time + TimeSpan::FromDays(1.5));
  }
  for (const Home& home : homes) {
    for (const auto& [place, time] : home) {
      if (!longest.contains(place)) continue;
      EXPECT_LE(time.TotalDays(), longest.at(place).TotalDays()) << base::TextOf(place);
    }
  }
}

TEST_F(WrongDate, AnHourInTheNextMonthTakesNothingAway) {
  constexpr int days = 2;
  StartWithMuchToLoseOn(DateTime::Utc(2026, 1, 7, 12));
  KeepTheBeginning();
  StartAndSettle();
  const std::vector<Home> usual = LiveOnFor(days);
  ReturnToTheBeginning();
  const WrongHour hour{TimeSpan::FromDays(30), true};
  LiveThrough(hour);
  ExpectTheSameEvents(LiveOnFor(days), usual, hour);
}

enum class Way { Ahead = 1, Behind = -1 };

class LongWrongDate : public WrongDate, public testing::WithParamInterface<std::tuple<int, Way>> {};

TEST_P(LongWrongDate, LeavesAFortnightAsItWouldHaveBeen) {
  constexpr int days = 15;
  constexpr int daysOfTheWholeCalendar = 28;
  const auto [weekday, way] = GetParam();
  StartWithMuchToLoseOn(DateTime::Utc(2026, 1, 5, 12).AddDays(weekday));
  KeepTheBeginning();
  StartAndSettle();
  const std::vector<Home> usual = LiveOnFor(daysOfTheWholeCalendar);
  for (const double hours : {1, 2 * 24, 30 * 24, 365 * 24}) {
    for (const bool isSetInPlay : {false, true}) {
      const WrongHour hour{TimeSpan::FromHours(hours * static_cast<int>(way)), isSetInPlay};
      SCOPED_TRACE(hour.Name());
      ReturnToTheBeginning();
      homes.clear();
      LiveThrough(hour);
      ExpectTheSameEvents(LiveOnFor(days), usual, hour);
      ExpectNoLongerCountdowns(homes, usual);
    }
  }
}

std::string NameOf(const testing::TestParamInfo<std::tuple<int, Way>>& info) {
  const auto [weekday, way] = info.param;
  return base::TextOf(static_cast<base::DayOfWeek>(weekday + 1)) + (way == Way::Ahead ? "Ahead" : "Behind");
}

INSTANTIATE_TEST_SUITE_P(, LongWrongDate,
                         testing::Combine(testing::Values(0, 2, 5), testing::Values(Way::Ahead, Way::Behind)), NameOf);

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

constexpr int shares = 8;

class LongSavedMoments : public WrongDate, public testing::WithParamInterface<int> {
 protected:
  void Put(const SavedMoment& moment) const {
    const fs::path file = Files::Data() / "PlayerData" / moment.save;
    std::string text = Files::Read(file).value();
    Files::Replace(file, text.replace(moment.position, moment.number.size(), moment.aYearLater));
  }
};

// The server's copies would mend the saves before they are read.
TEST_P(LongSavedMoments, OfAYearAheadKeepNothingWaiting) {
  constexpr int days = 14;
  StartOn(DateTime::Utc(2026, 1, 10, 12));
  KeepTheBeginning();
  StartAndSettle();
  const std::vector<Home> usual = LiveOnFor(28);

  ReturnToTheBeginning();
  std::vector<SavedMoment> moments;
  for (const fs::path& save : Files::List(Files::Data() / "PlayerData")) {
    const std::vector<SavedMoment> found = MomentsIn(save, start);
    moments.insert(moments.end(), found.begin(), found.end());
  }
  for (size_t index = GetParam(); index < moments.size(); index += shares) {
    const SavedMoment& moment = moments[index];
    SCOPED_TRACE(fmt::format("{} at {}", moment.save.string(), moment.position));
    ReturnToTheBeginning();
    homes.clear();
    Put(moment);
    sdk::Control().FilterAnswers([](const std::string& method, const std::string& result) {
      return method.ends_with("getAllPlayerData") ? "null" : result;
    });
    StartAndSettle();
    homes.push_back(LookAtHome());
    sdk::Control().FilterAnswers(nullptr);
    ComeBackOn(start.AddDays(days));
    homes.push_back(LookAtHome());
    for (const auto& [place, time] : usual[days]) {
      if (IsAnEvent(place)) {
        EXPECT_TRUE(homes.back().contains(place)) << base::TextOf(place) << " is missing";
      }
    }
    ExpectNoLongerCountdowns(homes, usual);
  }
}

INSTANTIATE_TEST_SUITE_P(, LongSavedMoments, testing::Range(0, shares), testing::PrintToStringParamName());

}  // namespace
}  // namespace whole_game
