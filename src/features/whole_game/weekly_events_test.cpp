// A date that was wrong costs a weekly event nothing, and brings none back that is over.
#include <gmock/gmock.h>

#include "app/testing/regular_player.h"
#include "features/dice/dice_service.h"
#include "features/digging/digging_event_service.h"
#include "features/globe_trotting/globe_trotting_service.h"
#include "features/hi_lo/hi_lo_service.h"
#include "features/troll_hunt/troll_service.h"
#include "player_data/saves/player_data_service.h"

namespace whole_game {
namespace {

using base::DateTime;
using base::TimeSpan;
using rules::ItemType;

// One weekly event as the tests need it: when it runs, how to get on in it and how to read that
// back. The functions ask for the service at each call, because the tables below are built before
// any game has started.
struct EventOfTheWeek {
  std::string feature;
  // One minute old.
  DateTime date;
  std::function<kit::WeeklyEvent&()> service;
  // In the middle of it.
  std::function<void()> play;
  // Has to be above zero after `play`, or the tests could not tell kept progress from lost.
  std::function<int32_t()> progress;
  ItemType token = ItemType::None;
  // Stays empty for the endless events, which FinishedEvents never gets to see.
  std::function<void()> finish{};
};

// For a failure's message.
void PrintTo(const EventOfTheWeek& event, std::ostream* out) {
  *out << event.feature;
}

DateTime AfterTheBeginning(int32_t dayOfJanuary) {
  // The minute matters to the smallest error: two minutes back from 00:01 on the 6th is 23:59 on
  // the 5th, before the beginning.
  return DateTime::Utc(2026, 1, dayOfJanuary).AddMinutes(1);
}

auto TrollData() {
  return Services::PlayerData().GetPersistedData<troll_hunt::CatchTheTrollUserData>();
}

const std::vector<EventOfTheWeek> withAnEnd{
    {.feature = "dice",
     .date = AfterTheBeginning(6),
     .service = []() -> kit::WeeklyEvent& { return Services::DiceRoll(); },
     .play = [] { Services::DiceRoll().SetTile(7); },
     .progress = [] { return Services::DiceRoll().Tile(); },
     .token = ItemType::Dices,
     .finish = [] { Services::DiceRoll().CheatSetLap(100); }},
    {.feature = "digging",
     .date = AfterTheBeginning(9),
     .service = []() -> kit::WeeklyEvent& { return Services::DiggingEventService(); },
     .play = [] { Services::DiggingEventService().CheatStartHardMode(); },
     .progress = [] { return Services::DiggingEventService().CurrentStage(); },
     .token = ItemType::DiggingSpoon,
     .finish = [] { Services::DiggingEventService().CheatEndEvent(); }},
    {.feature = "globe_trotting",
     .date = AfterTheBeginning(8),
     .service = []() -> kit::WeeklyEvent& { return Services::GlobeTrottingService(); },
     .play = [] { Services::GlobeTrottingService().AddPassports(4); },
     .progress = [] { return Services::GlobeTrottingService().Passports(); },
     .finish = [] { Services::GlobeTrottingService().AddPassports(33); }}};

const std::vector<EventOfTheWeek> endless{
    {.feature = "hi_lo",
     .date = AfterTheBeginning(5),
     .service = []() -> kit::WeeklyEvent& { return Services::HiLo(); },
     .play = [] { Services::HiLo().MarkTierAsComplete(); },
     .progress = [] { return Services::HiLo().CurrentTierUserData().currentIndex; },
     .token = ItemType::VuDaZuzuroTokens},
    {.feature = "troll_hunt",
     .date = AfterTheBeginning(7),
     .service = []() -> kit::WeeklyEvent& { return Services::CatchTheTroll(); },
     .play = [] { TrollData().Modify([](auto& data) { data.totalHunts = 3; }); },
     .progress = [] { return Services::CatchTheTroll().CurrentEventTotalHunts(); }}};

class WeeklyEvents : public app::RegularPlayer, public testing::WithParamInterface<EventOfTheWeek> {
 protected:
  void Arrive() {
    StartAtHome(75, {.features = {Event().feature}, .date = Event().date});
    WaitUntilHomeIsFree();
    ASSERT_TRUE(Event().service().IsRunning());
  }
  // Moves the clock by an amount, not to a date, so a call with the opposite amount undoes it. The
  // frame and the wait let the game react to the new date before anything is checked.
  void SetTheClock(TimeSpan by) {
    PassTime(by);
    Run(1);
    WaitUntilHomeIsFree();
  }
  static const EventOfTheWeek& Event() { return GetParam(); }
  // Zero for events without a token, so that the same comparison holds for all of them.
  static int64_t Tokens() { return Event().token == ItemType::None ? 0 : Owned(Event().token); }
};

TEST_P(WeeklyEvents, GoOnWhereAWrongDateHasInterruptedThem) {
  Arrive();
  Event().play();
  if (Event().token != ItemType::None) Give(Event().token, 5);
  WaitUntilHomeIsFree();
  const int32_t progress = Event().progress();
  const int64_t tokens = Tokens();
  ASSERT_GT(progress, 0);
  // The errors into the past come first. One into the future ends the event and takes the tokens,
  // after which the earlier ones would find none to compare.
  for (const TimeSpan error : {TimeSpan::FromMinutes(-2), TimeSpan::FromDays(-7), TimeSpan::FromDays(-30),
                               TimeSpan::FromDays(7), TimeSpan::FromDays(30)}) {
    SCOPED_TRACE(base::TextOf(error));
    SetTheClock(error);
    SetTheClock(-error);
    EXPECT_TRUE(Event().service().IsRunning());
    EXPECT_EQ(Event().progress(), progress);
    // After an end they are exchanged.
    EXPECT_EQ(Tokens(), error < TimeSpan::Zero() ? tokens : 0);
  }
}

TEST_P(WeeklyEvents, GoOnOnTheirLastDayAfterAnHourInTheNext) {
  Arrive();
  // Leaves twelve hours. A day ahead is then twelve hours past the end, the extra hour makes it
  // thirteen, and the day back leads to eleven hours before the end, where the event has to run
  // again with its progress.
  PassTime(Event().service().TimeLeft() - TimeSpan::FromHours(12));
  Event().play();
  WaitUntilHomeIsFree();
  const int32_t progress = Event().progress();
  SetTheClock(TimeSpan::FromDays(1));
  EXPECT_FALSE(Event().service().IsRunning());
  SetTheClock(TimeSpan::FromHours(1));
  SetTheClock(TimeSpan::FromDays(-1));
  EXPECT_TRUE(Event().service().IsRunning());
  EXPECT_EQ(Event().progress(), progress);
}

// A suite of its own, so that it can be given only the events that can be finished.
class FinishedEvents : public WeeklyEvents {};

TEST_P(FinishedEvents, StayOverWhateverTheDateWasMeanwhile) {
  Arrive();
  // An hour in, the two minutes back below still fall within the event: from 01:01 to 00:59. It
  // must stay over even on a date on which it would run.
  PassTime(TimeSpan::FromHours(1));
  Event().finish();
  Run(1);
  WaitUntilHomeIsFree();
  ASSERT_FALSE(Event().service().IsRunning());
  // Not undone, unlike the pairs in the loop, which start from here and return here.
  SetTheClock(TimeSpan::FromMinutes(-2));
  EXPECT_FALSE(Event().service().IsRunning());
  for (const int days : {7, 30, -30}) {
    SetTheClock(TimeSpan::FromDays(days));
    SetTheClock(TimeSpan::FromDays(-days));
    EXPECT_FALSE(Event().service().IsRunning()) << days;
  }
}

// Names each test after its feature. The names must differ within a suite and can't hold spaces or
// hyphens.
constexpr auto featureOf = [](const auto& info) { return info.param.feature; };
INSTANTIATE_TEST_SUITE_P(WithAnEnd, WeeklyEvents, testing::ValuesIn(withAnEnd), featureOf);
INSTANTIATE_TEST_SUITE_P(Endless, WeeklyEvents, testing::ValuesIn(endless), featureOf);
INSTANTIATE_TEST_SUITE_P(, FinishedEvents, testing::ValuesIn(withAnEnd), featureOf);

}  // namespace
}  // namespace whole_game
