// The machine's date is wrong for an hour. Afterwards the player meets every event, and still has what is theirs.
#include <gmock/gmock.h>

#include <regex>

#include "app/testing/statement.h"
#include "contracts/economy/rewards_service.h"
#include "contracts/economy/time_limited_boosters_service.h"
#include "engine/core/loop.h"
#include "engine/platform/files.h"
#include "engine/widgets/label.h"
#include "features/season_pass/season_pass_service.h"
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
using Amounts = std::map<std::string, int64_t>;

struct WrongHour {
  std::string Name() const {
    return fmt::format("{} minutes, {}", by.TotalMinutes(), isSetInPlay ? "in play" : "between");
  }

  TimeSpan by;
  // Or before a start.
  bool isSetInPlay = false;
};

struct Day {
  Home home;
  // Where the player stands in what goes on.
  Amounts progress;
  // The balance of each item but coins.
  Amounts owned;
  // The coins that each feature has paid until then.
  Amounts paid;
  // How often the login calendar has given something.
  int64_t gifts = 0;
};

// Every frame has the same luck, so that two lives differ by their dates only.
bool hasEvenLuck = false;
const engine::PhaseHook evenLuck(engine::Phase::Input, [] {
  if (hasEvenLuck) base::SharedRandom() = base::Random(1);
});

class WrongDate : public EagerPlayer {
 protected:
  WrongDate() { hasEvenLuck = true; }
  ~WrongDate() override { hasEvenLuck = false; }

  // The first day, with an hour in which the date may be wrong, and a win in that hour.
  void LiveThrough(const WrongHour& hour, bool wins = true) {
    StartAndSettle();
    WinWithoutPaying();
    SetTheDate(hour.by, hour.isSetInPlay);
    homes.push_back(LookAtHome());
    if (wins) WinWithoutPaying();
    PassTime(TimeSpan::FromHours(1));
    SettleAtHome();
    homes.push_back(LookAtHome());
    SetTheDate(-hour.by, hour.isSetInPlay);
  }

  // With a season pass for this week and the last, tokens and a booster that runs, in the Gold League.
  void StartWithMuchToLoseOn(DateTime noon, int32_t level = 75) {
    levelOfEachDay = level;
    StartOn(noon.AddDays(-7), level);
    WinWithoutPaying();
    ComeBackOn(noon);
    JoinAll();
    Give(ItemType::SeasonPassPremiumTicket, 1);
    for (const auto& [place, token] : {std::pair{HomePlace::Stickers, ItemType::StickerToken},
                                       {HomePlace::Tower, ItemType::DeredIrUravediJackpotPart}}) {
      if (LookAtHome().contains(place)) Give(token, 30);
    }
    Services::Rewards().ResolveAndClaim(rules::InventoryItem{ItemType::UfoTLB, 24 * 60}, {});
    Services::PlayerData().GetPersistedData<tournaments::LeaguesTournamentUserData>().Modify(
        [](auto& week) { week.League = tournaments::LeagueTier::Gold; });
  }

  // Home once a day for a win, from today on. They come a little later each day, when what lasts a day is over.
  std::vector<Day> LiveOnFor(int days) {
    std::vector<Day> life{Today()};
    for (int day = 1; day <= days; ++day) {
      ComeBackOn(start.AddDays(day).AddMinutes(10 * day));
      WinWithoutPaying();
      life.push_back(Today());
      homes.push_back(life.back().home);
    }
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
  // They win it once a day, unless it is 0.
  int32_t levelOfEachDay = 0;

 private:
  void SetTheDate(TimeSpan by, bool inPlay) {
    if (!inPlay) Quit();
    PassTime(by);
    if (!inPlay) BeginLaunch();
    SettleAtHome();
  }

  void WinWithoutPaying() {
    if (levelOfEachDay == 0) return;
    JumpIntoLevel(levelOfEachDay, {.coins = static_cast<uint32_t>(Coins())});
    SettleAtHome();
  }

  static Day Today() {
    const auto gifts = std::ranges::count(app::TransactionsAfter(0), economy::GameFeature::DailyLoginCalendar,
                                          &app::Transaction::feature);
    return {LookAtHome(), Progress(), Earned(false), Earned(true), gifts};
  }

  // Other tokens turn into coins when their event ends, also by a wrong date.
  static Amounts Progress() {
    const auto album = stickers::StickerCollectionModel::Running();
    const auto boosters = Services::TimeLimitedBoostersService().GetActivatedTimeLimitedBoosters();
    return {{"League", static_cast<int64_t>(Services::LeaguesTournament().CurrentLeague())},
            {"Points of the season", Services::SeasonPass().CurrentSeason().Points()},
            {"Season passes", ScriptedPlayer::Owned(ItemType::SeasonPassPremiumTicket)},
            {"Stickers", album ? album->Progress().stickers : 0},
            {"Sticker tokens", ScriptedPlayer::Owned(ItemType::StickerToken)},
            {"Parts of the jackpot", ScriptedPlayer::Owned(ItemType::DeredIrUravediJackpotPart)},
            {"Running boosters", std::ssize(boosters)}};
  }

  // By item, or by feature for coins. They buy what they are offered, which doesn't count.
  static Amounts Earned(bool coins) {
    Amounts earned;
    for (const app::Transaction& entry : app::TransactionsAfter(0)) {
      if (entry.type == economy::TransactionType::RealMoneyPurchase) continue;
      if ((entry.item == ItemType::Coins) != coins) continue;
      earned[coins ? "Coins of " + base::TextOf(entry.feature) : base::TextOf(entry.item)] += entry.change;
    }
    return earned;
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
void ExpectTheSameEvents(const std::vector<Day>& life, const std::vector<Day>& usual, const WrongHour& hour) {
  for (int day = 1; day < std::ssize(life); ++day) {
    for (const auto& [place, time] : usual[day].home) {
      if (!IsAnEvent(place) || MayBeMissing(place, day, usual.front().home, hour)) continue;
      EXPECT_TRUE(life[day].home.contains(place)) << base::TextOf(place) << " is missing on day " << day;
    }
  }
}

int64_t AmountOf(const Amounts& amounts, const std::string& name) {
  const auto found = amounts.find(name);
  return found == amounts.end() ? 0 : found->second;
}

// The win of the wrong hour may count for another week. So there are two usual lives, one with it and one without. Some
// coins depend on what is tapped first.
void ExpectNothingMissing(const Amounts& left, const Amounts& usual, const Amounts& orElse) {
  for (const auto& [name, amount] : usual) {
    const int64_t least = std::min(amount, AmountOf(orElse, name)) - (name.starts_with("Coins") ? 50 : 0);
    if (AmountOf(left, name) >= least) continue;
    ADD_FAILURE() << "Missing: " << name << ", " << AmountOf(left, name) << " in place of " << amount;
  }
}

// The first stage of an event that ran in that hour, and the tokens of a win. There is also a daily gift for each date.
int64_t SmallChangeOf(const std::string& name) {
  if (name == "Coins of DailyLoginCalendar") return 2500;
  return name.starts_with("Coins") ? 200 : 5;
}

void ExpectNothingTwice(const Amounts& paid, const Amounts& usual, const Amounts& orElse) {
  for (const auto& [name, amount] : paid) {
    const int64_t most = std::max(AmountOf(usual, name), AmountOf(orElse, name));
    if (amount <= most + SmallChangeOf(name)) continue;
    ADD_FAILURE() << "Twice: " << name << ", " << amount << " in place of " << most;
  }
}

void ExpectDailyGifts(const std::vector<Day>& life) {
  for (int day = 1; day < std::ssize(life); ++day) {
    EXPECT_GT(life[day].gifts, life[day - 1].gifts) << "There is no gift on day " << day;
  }
}

// The usual player comes home at noon, and on the first day of the leagues still has the last week's.
void ExpectNoLongerCountdowns(const std::vector<Home>& homes, const std::vector<Day>& usual) {
  Home longest;
  for (const Day& day : usual) {
    for (const auto& [place, time] : day.home) {
      longest[place] = std::max(longest[place], time + TimeSpan::FromDays(1.5));
    }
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
  LiveThrough({}, false);
  const std::vector<Day> usual = LiveOnFor(days);
  ReturnToTheBeginning();
  const WrongHour hour{TimeSpan::FromDays(30), true};
  LiveThrough(hour);
  const std::vector<Day> life = LiveOnFor(days);
  ExpectTheSameEvents(life, usual, hour);
  ExpectDailyGifts(life);
  for (int day = 0; day <= days; ++day) {
    ExpectNothingMissing(life[day].progress, usual[day].progress, usual[day].progress);
  }
}

enum class Way { Ahead = 1, Behind = -1 };

class LongWrongDate : public WrongDate, public testing::WithParamInterface<std::tuple<int, int, Way>> {};

TEST_P(LongWrongDate, LeavesAFortnightAsItWouldHaveBeen) {
  constexpr int days = 14;
  constexpr int daysOfTheWholeCalendar = 28;
  const auto [level, weekday, way] = GetParam();
  StartWithMuchToLoseOn(DateTime::Utc(2026, 1, 4, 12).AddDays(weekday), level);
  KeepTheBeginning();
  LiveThrough({}, false);
  const std::vector<Day> withoutThatWin = LiveOnFor(days);
  ReturnToTheBeginning();
  LiveThrough({});
  const std::vector<Day> usual = LiveOnFor(daysOfTheWholeCalendar);
  bool isSetInPlay = weekday % 2 == 0;
  for (const double hours : {1.0 / 30, 12.0, 24.0, 3 * 24.0, 7 * 24.0, 14 * 24.0, 30 * 24.0, 365 * 24.0}) {
    const WrongHour hour{TimeSpan::FromHours(hours * static_cast<int>(way)), isSetInPlay};
    isSetInPlay = !isSetInPlay;
    SCOPED_TRACE(hour.Name());
    ReturnToTheBeginning();
    homes.clear();
    LiveThrough(hour);
    const std::vector<Day> life = LiveOnFor(days);
    ExpectTheSameEvents(life, usual, hour);
    for (const auto amounts : {&Day::owned, &Day::paid}) {
      ExpectNothingMissing(life[days].*amounts, usual[days].*amounts, withoutThatWin[days].*amounts);
      ExpectNothingTwice(life[days].*amounts, usual[days].*amounts, withoutThatWin[days].*amounts);
    }
    // A small slip may have brought tomorrow's gift, and on a Sunday the next season. Both stay.
    const bool isSmall = std::abs(hour.by.TotalDays()) <= 1;
    if (!isSmall) ExpectDailyGifts(life);
    if (!isSmall || weekday != 0) {
      ExpectNothingMissing(life.front().progress, usual.front().progress, withoutThatWin.front().progress);
    }
    ExpectNoLongerCountdowns(homes, usual);
  }
}

std::string NameOf(const testing::TestParamInfo<std::tuple<int, int, Way>>& info) {
  const auto [level, weekday, way] = info.param;
  return fmt::format("Level{}{}{}", level, base::TextOf(static_cast<base::DayOfWeek>(weekday)),
                     way == Way::Ahead ? "Ahead" : "Behind");
}

INSTANTIATE_TEST_SUITE_P(, LongWrongDate,
                         testing::Combine(testing::Values(20, 75, 121), testing::Range(0, 7),
                                          testing::Values(Way::Ahead, Way::Behind)),
                         NameOf);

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
  const std::vector<Day> usual = LiveOnFor(28);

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
    for (const auto& [place, time] : usual[days].home) {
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
