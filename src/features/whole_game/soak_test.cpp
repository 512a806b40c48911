// Eight weeks of the whole game as it ships. docs/calendar.md has what these players meet, and what they are paid.

#include <fmt/core.h>
#include <gmock/gmock.h>

#include <numeric>

#include "app/testing/regular_player.h"
#include "base/text.h"
#include "contracts/levels/level_progression_service.h"
#include "economy/player_level.h"
#include "economy/settings/economy_settings.h"
#include "features/whole_game/testing/accounts.h"
#include "features/whole_game/testing/way_log.h"
#include "kit/home/home_screen.h"

namespace whole_game {
namespace {

using base::DateTime;
using base::TimeSpan;
using Break = app::RegularPlayer::Break;

constexpr int days = 56;
constexpr int levelsADay = 10;
// From here on there is enough that could stand in the way.
constexpr int32_t firstLevelOfTheWay = 34;

struct Row {
  std::string name;
  // It must not be met earlier.
  int32_t level = 1;
  // How it is met: a place of the home screen, the root of a popup, a live offer's title, or a line of the diary.
  std::string sign;
  // In the Accounts, if it pays. It must have paid something.
  std::string source{};
  // A line of the diary, for what pays nothing or only the lucky.
  std::string deed{};
};

const std::vector<Row> calendar{
    {"postcards", 2, "Tasks", "Tasks"},
    {"treat trail", 4, "TreatTrail", "TreatTrail"},
    {"shop", 5, "Shop"},
    {"coin chest", 5, "CoinChest", "FreeCoinWidget"},
    {"login calendar", 6, "LoginCalendar", "DailyLoginCalendar"},
    {"wheel", 8, "spins the shop's wheel", "Wheel"},
    {"card backs", 10, "CardBackPopup"},
    {"star tournament", 11, "plays in the star tournament", "Tournament", "plays in the star tournament"},
    {"quests", 12, "Quests", "QuestEvents"},
    {"conversion offer", 18, "ConversionOffer"},
    {"ads", 19, "watches an ad", "Ads"},
    // It comes with the 20th return from a level, and a lost one counts.
    {"promotion", 10, "takes the promotion's gift", "Server"},
    {"profile", 22, "PlayerProfilePopup"},
    {"teams", 23, "TeamFeedPopup", "Teams", "helps a mate"},
    {"hi-lo", 25, "HiLo", "VuDaZuzuro", "plays hi-lo"},
    {"hard-level offer", 25, "HardLevelPopup"},
    {"friend meter", 27, "FriendOMeter", "FriendOMeter", "invites a friend"},
    {"crown cards", 28, "AlbumsPopup", "Collections", "claims in the albums"},
    {"leagues", 32, "plays in a league", "WeeklyLeagues", "plays in a league"},
    {"stake", 33, "changes the stake"},
    {"stickers", 34, "Stickers", "StickerCollection"},
    {"piggy bank", 35, "PiggyBank", "PiggyBank"},
    {"chase", 36, "Chase", "EpisodeChase", "joins a chase"},
    {"rate-us", 37, "RateUsPopup"},
    {"generic offers", 38, "GenericOffer"},
    {"1+X offers", 38, "Offer1PlusX"},
    {"bazaar", 38, "OfferBazaar"},
    {"buy-them-all", 38, "OfferBuyThemAll"},
    {"three sizes", 38, "OfferSML"},
    {"season pass", 39, "SeasonPass", "SeasonPass"},
    {"team event", 41, "Bubblegum", "BubblegumEvent"},
    {"digging", 42, "Digging", "DiggingEvent", "digs for sweets"},
    {"cascading offer", 43, "CascadingOffer", "Offers"},
    {"calendar offer", 43, "BalloonPostPopup"},
    {"race", 44, "Race", "EpisodeRaceTournament", "joins a race"},
    {"catalog's offer", 46, "AirMailPopup"},
    {"dice board", 47, "DiceRoll", "DiceRoll", "rolls the dice"},
    {"jigsaw", 49, "Jigsaw", "ZuradiZorod"},
    {"troll hunt", 50, "hunts the troll", "CatchTheTroll"},
    {"tower", 52, "Tower", "DeredIrUravedi", "climbs to the tenth floor"},
    {"daily tasks", 55, "DailyTasks", "DailyTasks"},
    // It pays from the chest's source.
    {.name = "coin jar", .level = 66, .sign = "CoinRefill", .deed = "empties the coin jar"},
    {"tug of war", 57, "TugOfWar", "TugOfWar"},
    {"globe trotting", 60, "GlobeTrotting", "GlobeTrotting"},
    {"cup", 62, "Cup", "RavUriroTournament"},
    {"on-fire", 72, "OnFireInfoPopup"},
    {.name = "rounds", .sign = "EndOfContent", .source = "EndOfContent"},
};

struct Person {
  std::string name;
  // Of January 2026, whose 5th is a Monday and the first day of a fortnight.
  int firstDay = 5;
  int thrift = 1;
  bool squanders = false;
};

void PrintTo(const Person& person, std::ostream* out) {
  *out << person.name;
}

struct Meeting {
  int day = 0;
  int32_t level = 0;
};

// With --gtest_random_seed=N they have other whims.
class LongSoak : public app::RegularPlayer, public testing::WithParamInterface<Person> {
 protected:
  void Install() {
    const Person& person = GetParam();
    const int seed = person.firstDay + 1000 * GTEST_FLAG_GET(random_seed);
    whims = base::Random(seed);
    base::SharedRandom() = base::Random(seed);
    temper = {.lengthOfABreak = TimeSpan::FromMinutes(20),
              .timeToThink = TimeSpan::FromSeconds(1),
              .steadiness = 3,
              .thrift = person.thrift,
              .squanders = person.squanders,
              .declinesInvitations = true};
    firstMidnight = DateTime::Utc(2026, 1, person.firstDay);
    Prepare(
        {.features = {app::all}, .activities = {app::all}, .lessons = {app::all}, .date = firstMidnight.AddHours(9)});
    Launch();
    WaitForTheDeal();
  }

  // Some levels in the morning and the others in the evening, or all at one of those times.
  void LiveTheDay() {
    const int inTheMorning = day == 1 ? levelsADay / 2 : std::clamp(whims.Next(-5, 16), 0, levelsADay);
    SitDown(7, inTheMorning);
    SitDown(18, levelsADay - inTheMorning);
  }

  void SitDown(int earliestHour, int levels) {
    levelsDue += levels;
    if (levelsWon >= levelsDue) return;
    const DateTime time = firstMidnight.AddDays(day - 1).AddHours(earliestHour).AddMinutes(whims.Next(180));
    if (levelsWon > 0) ComeBackAt(time);
    // What they play beyond their share, they play less the next time.
    while (levelsWon < levelsDue || IsGripped()) PlayALevel();
  }

  void ComeBackAt(DateTime time) {
    const TimeSpan span = std::max(time - base::Clock::UtcNow(), TimeSpan::Zero());
    if (!IsOffline() && FeelsLike("leaves the game running", 5)) return StayAway(span, Break::LookAway);
    const Break how = FeelsLike("has the game killed", 3) ? Break::Kill : Break::Quit;
    StayAway(span, how, FeelsLike("comes back offline", 10));
  }

  void PlayALevel() {
    const int32_t level = economy::MainLevelOrdinal();
    const TimeSpan waitedBefore = waitedForCoins;
    WinTheNextLevel();
    ++levelsWon;
    longestWait = std::max(longestWait, waitedForCoins - waitedBefore);
    if (economy::MainLevelOrdinal() == LastLevel()) feesAtTheLastLevel = PurseInFees();

    accounts.ReadOn(level);
    for (const auto& [item, balance] : accounts.Balances()) EXPECT_EQ(Owned(item), balance) << base::TextOf(item);
    for (const std::string& error : TakeErrors()) ADD_FAILURE() << "Logged at level " << level << ": " << error;
    TakeWarnings();
  }

  void LookAround() override {
    if (IsOnTheWay() && !IsFollowingAWhim() && economy::MainLevelOrdinal() > firstLevelOfTheWay) {
      way.Look(WinsCollected(), IsPottering());
    }
    const Meeting now{day, economy::MainLevelOrdinal()};
    for (const auto& popup : ui::PopupManager::Instance().ActivePopups()) {
      const std::string& name = popup->Owner().Name();
      met.try_emplace(name.substr(0, name.find("(Clone)")), now);
    }
    if (diary.size() != std::exchange(linesInTheDiary, diary.size())) {
      for (const auto& line : diary) met.try_emplace(line.first, now);
    }
    const auto home = kit::HomeScreen::Current();
    if (!home || !kit::IsIdleAtHome()) return;
    for (const kit::HomePlace place : base::ValuesOf<kit::HomePlace>()) {
      if (home->Shows(place)) met.try_emplace(base::TextOf(place), now);
    }
  }

  static double PurseInFees() {
    return static_cast<double>(Coins()) / static_cast<double>(Settings::Economy().GetGameStartCost().Amount());
  }

  double PurseOnAverage() const {
    return std::accumulate(purses.begin(), purses.end(), 0.0) / static_cast<double>(purses.size());
  }

  Earnings PaidBy(const std::string& source) const {
    const auto found = accounts.BySource().find(source);
    return found == accounts.BySource().end() ? Earnings() : found->second;
  }

  Earnings PaidByAllFeatures() const {
    Earnings sum;
    for (const Row& row : calendar) sum += PaidBy(row.source);
    return sum;
  }

  void ExpectToHaveUsed(const Row& row) {
    SCOPED_TRACE(row.name);
    ASSERT_TRUE(met.contains(row.sign)) << "Never met";
    EXPECT_GE(met[row.sign].level, row.level);
    if (!row.deed.empty()) {
      EXPECT_TRUE(diary.contains(row.deed)) << "This player never " << row.deed;
    } else if (!row.source.empty()) {
      EXPECT_GT(PaidBy(row.source).fees, 0);
    }
  }

  void PrintTheTable() {
    const auto print = [](std::string_view name, std::string_view when, const Earnings& paid) {
      fmt::print("{:18} {:10} {:8} {:9} {:7.1f}\n", name, when, paid.coins, paid.boostersInCoins, paid.fees);
    };
    fmt::print("{:18} {:10} {:>8} {:>9} {:>7}\n", GetParam().name, "day  level", "coins", "boosters", "fees");
    for (const Row& row : calendar) {
      const auto first = met.find(row.sign);
      const bool isMet = first != met.end();
      print(row.name, isMet ? fmt::format("{:3} {:6}", first->second.day, first->second.level) : "never",
            PaidBy(row.source));
    }
    print("all features", "", PaidByAllFeatures());
    print("welcome gifts", "", PaidBy("Welcome"));
    print("levels at no stake", "", accounts.LevelsWithoutStakes());
    print("levels", fmt::format("{} won", levelsWon), PaidBy("EndLevelReward"));
    print("entries", "", PaidBy("LevelCost"));
    print("boosters bought", "", PaidBy("BoosterPurchase"));
    print("boosters used", "", PaidBy("BoosterUsed"));
    print("help when broke", "", PaidBy("GameRewards"));
    fmt::print("Purse: {:.0f} fees on average, {:.0f} at level {}. Longest wait for coins: {:.1f} hours.\n",
               PurseOnAverage(), feesAtTheLastLevel, LastLevel(), longestWait.TotalHours());
    way.Print();
    for (const auto& [what, times] : diary) fmt::print("{:5} times: {}\n", times, what);
  }

  DateTime firstMidnight;
  int day = 1;
  int levelsDue = 0;
  int levelsWon = 0;
  int timesStuck = 0;
  Accounts accounts;
  WayLog way;
  std::map<std::string, Meeting> met;
  size_t linesInTheDiary = 0;
  TimeSpan longestWait{};
  double feesAtTheLastLevel = 0;
  // In entry fees, at the end of each day of play.
  std::vector<double> purses;
};

TEST_P(LongSoak, ARegularPlayerLivesEightWeeks) {
  Install();
  for (; day <= days && timesStuck < 5; ++day) {
    SCOPED_TRACE(fmt::format("Day {}", day));
    if (day > 1 && FeelsLike("takes a day off", 9)) continue;
    try {
      LiveTheDay();
    } catch (const base::Error& error) {
      ADD_FAILURE() << "Stuck at level " << levelsWon + 1 << ": " << error.what();
      // A run takes minutes, so it goes on to find more.
      ++timesStuck;
      Kill();
      Launch();
    }
    purses.push_back(PurseInFees());
    fmt::print("Day {:2}: {:3} levels won, {:3.0f} entry fees in the purse\n", day, levelsWon, purses.back());
    std::fflush(stdout);
  }
  PrintTheTable();

  for (const Row& row : calendar) ExpectToHaveUsed(row);
  EXPECT_GT(met["EndOfContent"].level, LastLevel());
  for (const char* what : {"takes a day off", "has the game killed", "comes back offline", "buys cards", "gives up"}) {
    EXPECT_TRUE(diary.contains(what)) << "This player never " << what;
  }
  EXPECT_TRUE(GetParam().squanders || diary.contains("lights the oven")) << "Only the poor can't afford its stake";
  EXPECT_EQ(accounts.PurchasesForMoney(), 0);
  // Stakes would make this a matter of luck.
  const Earnings levels = accounts.LevelsWithoutStakes();
  EXPECT_THAT(PaidByAllFeatures().fees / levels.fees, testing::AllOf(testing::Ge(0.75), testing::Le(1.75)));
  if (!GetParam().squanders) {
    // With other whims the same player has anything from 78 to 156.
    EXPECT_THAT(PaidBy("FreeCoinWidget").fees, testing::AllOf(testing::Ge(70), testing::Le(170))) << "Chest and jar";
  }
  // Whims move this by a few wins of 100.
  EXPECT_GE(way.FreeWays(), 0.6);
  EXPECT_LE(way.WaysWithASale(), 0.08);
  // One opens at each arrival at home, and who plays a small game on the way arrives twice.
  EXPECT_LE(way.WaysWithTwoSales(), 1);
  EXPECT_LE(longestWait.TotalHours(), 24);
  // The stakes' luck moves a single evening's purse by a hundred fees.
  EXPECT_LE(PurseOnAverage(), 60);
}

INSTANTIATE_TEST_SUITE_P(, LongSoak,
                         testing::Values(Person{.name = "Monday", .firstDay = 5},
                                         Person{.name = "Wednesday", .firstDay = 14, .thrift = 2},
                                         Person{.name = "Friday", .firstDay = 23},
                                         Person{.name = "Sunday", .firstDay = 25, .squanders = true}),
                         testing::PrintToStringParamName());

}  // namespace
}  // namespace whole_game
