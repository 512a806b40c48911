// The machine's date is wrong for an hour. Afterwards the player meets every event, and still has what is theirs.
#include <gtest/gtest.h>

#include "app/testing/statement.h"
#include "contracts/economy/rewards_service.h"
#include "contracts/economy/time_limited_boosters_service.h"
#include "engine/core/loop.h"
#include "features/season_pass/season_pass_service.h"
#include "features/stickers/sticker_model.h"
#include "features/tournaments/leagues/leagues_tournament.h"
#include "features/whole_game/testing/eager_player.h"
#include "features/whole_game/testing/home_times.h"
#include "player_data/saves/player_data_service.h"

namespace whole_game {
namespace {

using base::DateTime;
using base::TimeSpan;
using kit::HomePlace;
using rules::ItemType;

using Amounts = std::map<std::string, int64_t>;

struct WrongHour {
  std::string Name() const {
    return fmt::format("{} minutes, {}", by.TotalMinutes(), isSetInPlay ? "in play" : "between");
  }

  TimeSpan by;
  // Or before a start.
  bool isSetInPlay = false;
  bool hasAWin = true;
};

struct Day {
  Home home;
  // Where the player stands in what goes on.
  Amounts progress;
  // All that they have got until then: daily gifts, items, and the coins of each feature.
  Amounts earned;
};

constexpr char dailyGifts[] = "Daily gifts";
constexpr char coinsOfTheCup[] = "Coins of RavUriroTournament";
constexpr char coinsOfTheTeamEvent[] = "Coins of BubblegumEvent";

// Every frame has the same luck, so that two lives differ by their dates only.
bool hasEvenLuck = false;
const engine::PhaseHook evenLuck(engine::Phase::Input, [] {
  if (hasEvenLuck) base::SharedRandom() = base::Random(1);
});

class WrongDate : public EagerPlayer {
 protected:
  WrongDate() { hasEvenLuck = true; }
  ~WrongDate() override { hasEvenLuck = false; }

  // The first day, with an hour in which the date may be wrong.
  void LiveThrough(const WrongHour& hour) {
    StartAndSettle();
    WinWithoutPaying();
    SetTheDate(hour.by, hour.isSetInPlay);
    homes.push_back(LookAt(PlacesToLookInto()));
    if (hour.hasAWin) WinWithoutPaying();
    PassTime(TimeSpan::FromHours(1));
    SettleAtHome();
    homes.push_back(LookAt(PlacesToLookInto()));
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
      if (LookAt(PlacesToLookInto()).contains(place)) Give(token, 30);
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

  // All that they have seen.
  std::vector<Home> homes;

 private:
  // They win it once a day.
  int32_t levelOfEachDay = 0;

  void SetTheDate(TimeSpan by, bool inPlay) {
    if (!inPlay) Quit();
    PassTime(by);
    if (!inPlay) BeginLaunch();
    SettleAtHome();
  }

  void WinWithoutPaying() {
    JumpIntoLevel(levelOfEachDay, {.coins = static_cast<uint32_t>(Coins())});
    SettleAtHome();
  }

  static Day Today() { return {LookAt(PlacesToLookInto()), Progress(), Earned()}; }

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

  // They buy what they are offered, which doesn't count. The gifts differ from day to day, so they are only counted.
  static Amounts Earned() {
    Amounts earned;
    for (const app::Transaction& entry : app::TransactionsAfter(0)) {
      if (entry.type == economy::TransactionType::RealMoneyPurchase) continue;
      if (entry.feature == economy::GameFeature::DailyLoginCalendar) {
        ++earned[dailyGifts];
      } else if (entry.item == ItemType::Coins) {
        earned["Coins of " + base::TextOf(entry.feature)] += entry.change;
      } else {
        earned[base::TextOf(entry.item)] += entry.change;
      }
    }
    return earned;
  }
};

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

// The win of the wrong hour may count for another week. So there are two usual lives, one with it and one without. The
// leftovers of an event are worth some coins more or less, depending on what is tapped first.
void ExpectNothingMissing(const Amounts& left, const Amounts& usual, const Amounts& orElse) {
  for (const auto& [name, amount] : usual) {
    const int64_t least = std::min(amount, AmountOf(orElse, name)) - (name.starts_with("Coins") ? 25 : 0);
    EXPECT_GE(AmountOf(left, name), least) << "Missing: " << name;
  }
}

// The first stage of an event that ran in that hour, and the tokens of its win. Its date has a gift, which may be the
// chest of two things, and after an hour in yesterday there is today's again. An older team event pays the two chests
// that the mates reach on their own.
int64_t SmallChangeOf(const std::string& name) {
  if (name == dailyGifts) return 3;
  if (name == coinsOfTheTeamEvent) return 450;
  return name.starts_with("Coins") ? 150 : 5;
}

void ExpectNothingTwice(const Amounts& earned, const Amounts& usual, const Amounts& orElse) {
  for (const auto& [name, amount] : earned) {
    const int64_t most = std::max(AmountOf(usual, name), AmountOf(orElse, name));
    EXPECT_LE(amount, most + SmallChangeOf(name)) << "Twice: " << name;
  }
}

void ExpectDailyGifts(const std::vector<Day>& life) {
  for (int day = 1; day < std::ssize(life); ++day) {
    EXPECT_GT(AmountOf(life[day].earned, dailyGifts), AmountOf(life[day - 1].earned, dailyGifts)) << "on day " << day;
  }
}

TEST_F(WrongDate, AnHourInTheNextMonthTakesNothingAway) {
  constexpr int days = 2;
  StartWithMuchToLoseOn(DateTime::Utc(2026, 1, 7, 12));
  KeepTheBeginning();
  LiveThrough({.hasAWin = false});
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
  LiveThrough({.hasAWin = false});
  const std::vector<Day> withoutThatWin = LiveOnFor(days);
  ReturnToTheBeginning();
  LiveThrough({});
  const std::vector<Day> usual = LiveOnFor(daysOfTheWholeCalendar);
  const std::vector<Home> usualHomes = homes;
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
    Amounts usuallyEarned = usual[days].earned;
    // A fortnight after a Thursday is the fourth day of the next cup. Whoever has met it there by a wrong date begins
    // it with the second qualifiers, and has the prize of the last day two days later.
    if (weekday == 4 && way == Way::Ahead && hours == 14 * 24) {
      usuallyEarned[coinsOfTheCup] = AmountOf(usual[days - 1].earned, coinsOfTheCup);
    }
    ExpectNothingMissing(life[days].earned, usuallyEarned, withoutThatWin[days].earned);
    ExpectNothingTwice(life[days].earned, usual[days].earned, withoutThatWin[days].earned);
    // A small slip may have brought tomorrow's gift, on a Sunday the next season, and on a Wednesday, if it was less
    // than a day, the league's next week. All of them stay.
    const bool isSmall = hours <= 24;
    const bool mayEndSomething = (weekday == 0 && isSmall) || (weekday == 3 && hours < 24);
    if (!isSmall) ExpectDailyGifts(life);
    if (!mayEndSomething) {
      ExpectNothingMissing(life.front().progress, usual.front().progress, withoutThatWin.front().progress);
    }
    ExpectNoLongerCountdowns(homes, usualHomes);
  }
}

std::string NameOf(const testing::TestParamInfo<std::tuple<int, int, Way>>& info) {
  const auto [level, weekday, way] = info.param;
  return fmt::format("Level{}{}{}", level, base::TextOf(static_cast<base::DayOfWeek>(weekday)),
                     way == Way::Ahead ? "Ahead" : "Behind");
}

INSTANTIATE_TEST_SUITE_P(, LongWrongDate,
                         testing::Combine(testing::Values(20, 75, app::ScriptedPlayer::LastLevel() + 1),
                                          testing::Range(0, 7), testing::Values(Way::Ahead, Way::Behind)),
                         NameOf);

}  // namespace
}  // namespace whole_game
