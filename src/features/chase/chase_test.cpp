/*
 * Checks the chase, from the arithmetic of its bots up to whole visits by a simulated player. The
 * first tests call the bot functions and the mock directly. The others let a player arrive at
 * home, join through the start popup and win levels while the clock is moved, and then look at the
 * service, the popups, the items owned and the tracked events. Their numbers follow from the chase
 * they play: 15 wins, five players and prizes for the first three.
 */
#include <gmock/gmock.h>

#include "app/testing/planned_reminders.h"
#include "app/testing/regular_player.h"
#include "app/testing/server_copy.h"
#include "app/testing/tracked_events.h"
#include "contracts/features/feature_events.h"
#include "contracts/hud/destinations.h"
#include "engine/animation/particles.h"
#include "engine/drawing/screen.h"
#include "engine/testing/finger.h"
#include "features/chase/chase_bots.h"
#include "features/chase/chase_cheats.h"
#include "features/chase/chase_popups.h"
#include "features/chase/chase_records.h"
#include "features/chase/testing/chase_mock.h"
#include "features/end_of_content/end_of_content_data.h"
#include "kit/flows.h"
#include "kit/home/home_screen.h"
#include "player_data/saves/player_data_service.h"
#include "rewards/popup/rewards_popup.h"
#include "tutorials/testing/hint_log.h"

namespace chase {
namespace {

using base::TimeSpan;
using rules::ItemType;
using testing::ElementsAre;
using Entry = kit::PredefinedTournamentParticipantEntry;
using enum EpisodeChaseStatus;

// One hour into a Monday on which the event is running. By the reminders below, this event ends on
// Wednesday 4 June at midnight and the next one begins on Monday 9 June.
const base::DateTime monday = base::DateTime::Utc(2025, 6, 2, 1);

// Three bots reach the goal of 3 wins, at 400, 500 and 600. Each gets a thousand for itself and
// for every bot that finished after it, so their values become 3003, 2003 and 1003 and ranking by
// value keeps the order of finishing. The entry with 2 wins is below the goal and stays as it is.
TEST(ChaseBots, TheEarlierOneFinishesTheHigherItStands) {
  kit::BotEntries entries{{1, 2, 100}, {1, 3, 400}, {2, 3, 500}, {3, 3, 600}};
  SeparateFinishers(entries, 3);
  EXPECT_THAT(entries, ElementsAre(Entry{1, 2, 100}, Entry{1, 3003, 400}, Entry{2, 2003, 500}, Entry{3, 1003, 600}));
}

// A bot that takes 90 for a win has entries at 0, 90, 180 and 270. The last one reaches the goal
// of 3 as the sole finisher, hence 1003. With a winRate of 0 the starting entry is left alone, and
// with one player, who is the human, there are no bots to make entries for.
TEST(ChaseBots, EachWinIsAnEntry) {
  EpisodeChaseSettings settings;
  settings.chaseLevelsCount = 3;
  settings.numPlayers = 2;
  settings.botSettings = {{90, 90, 1}};
  EXPECT_THAT(GenerateEntries(settings, 1),
              ElementsAre(Entry{1, 0, 0}, Entry{1, 1, 90}, Entry{1, 2, 180}, Entry{1, 1003, 270}));
  settings.botSettings = {{.winRate = 0}};
  EXPECT_THAT(GenerateEntries(settings, 1), ElementsAre(Entry{1, 0, 0}));
  settings.numPlayers = 1;
  EXPECT_THAT(GenerateEntries(settings, 1), testing::IsEmpty());
}

// The mock starts in ChaseOngoing, which counts as both joined and available. WithStatus changes
// the same object, so the last check also sees EventLocked: the feature is enabled then, but not
// unlocked.
TEST(ChaseMock, AnswersByItsStatus) {
  MockEpisodeChaseService chase;
  EXPECT_TRUE(chase.HasJoinedChase() && chase.IsEventAvailable());
  EXPECT_EQ(chase.WithParticipants(5).Participants().Participant(0).name, "YOU");
  EXPECT_TRUE(chase.WithStatus(EventLocked).FeatureEnabled());
  EXPECT_FALSE(chase.Unlocked());
}

// The player for the tests of the running game, with the steps they share. Arrive stops in front
// of whatever popup home shows, while LiftOff goes on until the chase is joined and its popups are
// gone.
class BalloonChase : public app::RegularPlayer {
 protected:
  static IEpisodeChaseService& Chase() { return Services::EpisodeChase(); }

  void Arrive(int32_t level) { StartAtHome(level, {.features = {"chase"}, .date = monday}); }
  // Level 36 is high enough for the event, as 35 is not. From there the chase ends at level 36 +
  // 15 = 51.
  void LiftOff(int32_t level = 36) {
    Arrive(level);
    Tap("EpisodeChaseStartPopup/StartButton");
    Tap("EpisodeChasePopup/CloseButton");
    WaitForNoPopup();
  }
  static int32_t BotsThatHaveFinished() {
    // A finisher's value is raised by thousands, so the first of four may stand at 4015. That is
    // why this compares with >= and not for equality.
    const auto isThrough = [](const kit::TournamentParticipant& each) { return !each.IsPlayer() && each.value >= 15; };
    return static_cast<int32_t>(std::ranges::count_if(Chase().Participants().Gather(), isThrough));
  }
};

// The start popup has no way out but its button, and a flow queued behind it has to wait until the
// chase popup that follows is closed as well.
TEST_F(BalloonChase, ThePlayerIsMadeToJoinAndTheQueueGoesOn) {
  Arrive(36);
  WaitToSee("Win 15 levels and be among the first three!");
  EXPECT_FALSE(CanTap("EpisodeChaseStartPopup/CloseButton"));
  bool hasRun = false;
  // This flow has no popup to show. Being asked for one is the sign that its turn has come.
  const auto behind = kit::QueueAtHome("TugOfWarFinish", [&hasRun] {
    return std::make_shared<kit::PopupFlow>([&hasRun] {
      hasRun = true;
      return nullptr;
    });
  });
  Tap("EpisodeChaseStartPopup/StartButton");
  WaitToSee("Level 51");
  // The start popup is gone by now, but the chase popup belongs to the same turn in the queue.
  EXPECT_FALSE(hasRun);
  Tap("EpisodeChasePopup/CloseButton");
  Await("the next flow", [&] { return hasRun; });

  const auto starts = app::TrackedGenericEvents("episode_chase", "chase_start");
  ASSERT_EQ(starts.size(), 1u);
  // The last position maps names to positions: opponents stand at 2 and the wins needed at 3. Five
  // players less the human make 4.
  EXPECT_EQ(starts[0][2], "4");
  EXPECT_EQ(starts[0][3], "15");
  EXPECT_EQ(starts[0][15], R"({"level_ordinal": "1", "opponents": "2", "levels_needed_to_win": "3", "time_left": "4", )"
                           R"("chase_id": "13", "event_id": "14"})");
}

// The button at home leads from a lost chase straight to the next one. A flow queued in the
// meantime must not come between the start popup and the chase popup.
TEST_F(BalloonChase, WhatElseWaitsAtHomeComesAfterTheNextChaseHasBeenSeen) {
  LiftOff();
  // A rank beyond the last place is shown as the last, so 99 becomes #5 among five players.
  EpisodeChaseCheats::FinishChase(99);
  WaitToSee("You finished #5!");
  WaitUntilHomeIsFree();
  Tap("EpisodeChaseButton/Dish");
  // It opens nothing, so it is done as soon as the queue reaches it.
  const base::Task<> prize =
      kit::QueueAtHome("RestoreRewards", [] { return std::make_shared<kit::PopupFlow>([] { return nullptr; }); });
  Tap("EpisodeChaseStartPopup/StartButton");
  WaitForPopup<EpisodeChasePopup>();
  EXPECT_FALSE(prize.IsDone());
  Tap("EpisodeChasePopup/CloseButton");
  Await("the prize", [&prize] { return prize.IsDone(); });
}

// Plays a chase to second place and checks that bots finishing later don't push the player down,
// that the prize and the event come once, and that the next chase can be joined from the play
// popup.
TEST_F(BalloonChase, TheRankAtTheFinishStandsAndIsPaid) {
  LiftOff();
  while (BotsThatHaveFinished() == 0) PassTime(TimeSpan::FromMinutes(10));
  // Level 50 is 14 wins after level 36, one short of the goal.
  JumpIntoLevel(50);
  EXPECT_EQ(Chase().PlayerValue(), 14);
  PlayToTheWin();
  Await("the win popup", [] { return CanTap("CollectButton"); });
  // The expected rank of 2 holds just when a single bot finished before the player. Another one
  // slipping in during the level would make the checks below meaningless, so the test stops here.
  ASSERT_EQ(BotsThatHaveFinished(), 1);
  // This leaves the other bots nearly the whole event to finish in. The rank was settled by the
  // player's win and stays at 2.
  PassTimeUntil(Chase().NextDeactivation() - TimeSpan::FromHours(1));
  EXPECT_EQ(Chase().PlayerRank(), 2);

  std::vector<int32_t> finishes;
  const auto listening = Services::EventBus().Listen<EpisodeChaseTournamentFinishedEvent>(
      [&](const EpisodeChaseTournamentFinishedEvent& finish) { finishes.push_back(finish.Rank); });
  const int64_t undos = Owned(ItemType::Undo);
  CollectTheRewards();
  WaitToSee("You finished #2!");
  // As if the button had opened one beside the flow's.
  ui::PopupManager::Instance().Open<EpisodeChasePopup>();
  WaitUntilHomeIsFree();
  // Second place pays two of these. A second payment, by the popup opened beside the flow's, would
  // show here as four.
  EXPECT_EQ(Owned(ItemType::Undo), undos + 2);
  EXPECT_THAT(finishes, ElementsAre(2));

  OpenThePlayPopup();
  Tap("ChaseWidget/JoinButton");
  Tap("EpisodeChaseStartPopup/StartButton");
  // The next chase starts at level 51, where the last one ended, so its goal is 51 + 15 = 66.
  WaitToSee("Level 66");
}

// No reminder is planned before joining. After it there is one for the end of the event, and two
// days later, at 01:00 on Wednesday and so past that end, it has given way to one for the next
// Monday.
TEST_F(BalloonChase, WhoIsInTheAirIsRemindedOfTheEndAndThenOfTheReturn) {
  Arrive(36);
  app::ExpectReminders(device::ReminderOrder::Chase, {});
  Tap("EpisodeChaseStartPopup/StartButton");
  app::ExpectReminders(device::ReminderOrder::Chase, {{"Events.BalloonChaseEnding", base::DateTime::Utc(2025, 6, 4)}});
  PassTime(TimeSpan::FromDays(2));
  app::ExpectReminders(device::ReminderOrder::Chase, {{"Events.BalloonChaseReady", base::DateTime::Utc(2025, 6, 9)}});
}

TEST_F(BalloonChase, TheServerKeepsAFinishedChase) {
  // Below the event's level no chase begins by itself, so nothing else writes to the record.
  Arrive(35);
  // It counts in milliseconds.
  const base::DateTime start = monday + TimeSpan::FromSeconds(0.25);
  // The fields hold values that differ from their neighbours and from the defaults, so that one
  // lost or swapped on the way to the server and back can be noticed. The quarter of a second, 250
  // milliseconds, does the same for the dates.
  Services::PlayerData().GetPersistedData<EpisodeChaseUserData>().Update(
      EpisodeChaseUserData{.joinedEventId = {1},
                           .numChasesStarted = 2,
                           .joinedTournamentId = {3},
                           .startLevelOrdinal = 4,
                           .randomSeed = {5},
                           .joinedTournamentStartDate = start,
                           .joinedTournamentEndDate = start.AddDays(1),
                           .joinedTournamentProgressionType = levels::LevelProgressionType::EndOfContent,
                           .playerHasFinishedTournament = true,
                           .playerFinishedTournamentDate = start.AddHours(2)});
  app::ExpectTheServersCopyToBeWhole<EpisodeChaseUserData>();
}

// A chase needs its goal to be an existing level. If the last level were 100, a start at 86 would
// aim for 101 and is refused, while a start at 85 aims for 100 and is allowed.
TEST_F(BalloonChase, NoneBeginsBelowItsLevelOrWithTooFewLevelsLeft) {
  Arrive(35);
  for (const auto& [level, status] : {std::pair(35, EventNotAvailable),
                                      {LastLevel() - 14, EventNotAvailable},
                                      {LastLevel() - 15, ChaseNeverJoined}}) {
    // The progression counts from zero, so level 35 is set as 34.
    Services::LevelProgression().SetCurrentLevel(level - 1);
    // Gives the service time to notice the new level and home time to open the popup.
    Run(0.5f);
    EXPECT_EQ(Chase().Status(), status) << level;
    EXPECT_EQ(SeesPopup<EpisodeChaseStartPopup>(), status == ChaseNeverJoined) << level;
  }
  // The start popup was left open by the last case. It has to go by itself when the event ends,
  // and the button at home with it.
  PassTimeUntil(Chase().NextDeactivation());
  WaitForNoPopup();
  EXPECT_FALSE(kit::HomeScreen::Current()->Shows(kit::HomePlace::Chase));
}

// Past the last level, wins are counted in rounds. These start again each week, partway through
// the chase, so the chase can't take its wins from the round number alone.
TEST_F(BalloonChase, AfterTheLastLevelItCountsRounds) {
  StartAtHome(LastLevel() + 1, {.features = {"chase", "end_of_content"}, .date = monday});
  // The invitation comes a visit after the news of the rounds.
  for (int visit = 0; visit < 2; ++visit) {
    if (visit > 0) RestartInPlace();
    WaitUntilHomeIsFree();
  }
  // The start popup has been answered on the way to the free home screen.
  ASSERT_EQ(Chase().Status(), ChaseOngoing);
  PlayTheNextLevel();
  PlayToTheWin();
  CollectTheRewards();
  WaitUntilHomeIsFree();
  EXPECT_EQ(Chase().PlayerValue(), 1);
  Tap("EpisodeChaseButton/Dish");
  // The chase began in round 1, so its end is round 1 + 15 = 16.
  WaitToSee("Round 16");
  Tap("EpisodeChasePopup/CloseButton");

  // The next week counts its rounds from 1 again.
  PassTimeUntil(monday + TimeSpan::FromHours(7));
  Run(1);
  WaitUntilHomeIsFree();
  // The round number has gone back to 1 while the chase goes on with the win it had. The next win
  // must make it 2.
  ASSERT_EQ(Services::GetService<hud::IEndOfContentRounds>().CurrentRound(), 1);
  EXPECT_EQ(Chase().Status(), ChaseOngoing);
  EXPECT_EQ(Chase().PlayerValue(), 1);
  PlayTheNextLevel();
  PlayToTheWin();
  CollectTheRewards();
  WaitUntilHomeIsFree();
  EXPECT_EQ(Chase().PlayerValue(), 2);
}

// The player comes on a Saturday and has 20 rounds to their name in that week. Sixty hours later
// it is Monday afternoon, and the chase that begins then must start from 0. Counted by mistake,
// those 20 rounds would exceed the 15 wins and finish the chase.
TEST_F(BalloonChase, TheRoundsOfAnotherWeekWinNoneAfterAWrongDate) {
  StartAtHome(LastLevel() + 1, {.features = {"chase", "end_of_content"}, .date = monday.AddDays(-2)});
  WaitUntilHomeIsFree();
  Services::PlayerData().GetPersistedData<end_of_content::EndOfContentUserData>().Modify(
      [](auto& week) { week.levelsWon = 20; });
  PassTime(TimeSpan::FromHours(60));
  for (int visit = 0; visit < 2; ++visit) {
    RestartInPlace();
    WaitUntilHomeIsFree();
  }
  ASSERT_EQ(Chase().Status(), ChaseOngoing);
  ASSERT_EQ(Chase().PlayerValue(), 0);
  // The first prize contains one of these, so an unchanged number shows that no chase was won on a
  // wrong date.
  const int64_t wildcards = Owned(ItemType::WildCard);
  for (const int days : {-3, -7, 7}) {
    SCOPED_TRACE(days);
    LookInOnAWrongDate(days);
    EXPECT_EQ(Chase().Status(), ChaseOngoing);
    EXPECT_EQ(Chase().PlayerValue(), 0);
    EXPECT_EQ(Owned(ItemType::WildCard), wildcards);
  }
}

// The game is killed at its writes while the prize is on its way, and started again after each
// kill. Wherever that happens, the player must end up with exactly one prize.
TEST_F(BalloonChase, ThePrizeIsPaidOnceWhereverTheGameIsKilledEvenIfTheEventEnds) {
  LiftOff();
  const int64_t wildcards = Owned(ItemType::WildCard);
  const base::DateTime end = Chase().NextDeactivation();
  EpisodeChaseCheats::FinishChase(1);
  int starts = 0;
  KillAtEveryWrite([] { WaitForPopup<rewards::RewardsPopup>(); },
                   [&] {
                     // Every second start comes after the event's end, so that the payment is
                     // tried both during the event and after it.
                     if (++starts % 2 == 0) PassTimeUntil(end);
                     Run(0.5f);
                     WaitUntilHomeIsFree();
                     EXPECT_EQ(Owned(ItemType::WildCard), wildcards + 1);
                   });
  // With at least four starts, both kinds have happened at least twice.
  EXPECT_GT(starts, 3);
}

// Ends one chase after another at a different rank and compares the decorations with what follows.
// The first three ranks have rays, a cloud, stars and a rewards popup, and the others have none of
// these.
TEST_F(BalloonChase, RaysAndStarsComeExactlyWhereAPrizeFollows) {
  LiftOff();
  const auto starsAroundThePlayer = [] {
    // Looked up on every call, because each end of a chase is shown by a popup of its own.
    const auto& balloons = engine::SceneObject::FindFirst<EpisodeChasePopup>()->Owner();
    return std::ranges::any_of(balloons.Below<engine::Particles>(), [](const auto& each) {
      return each->Owner().Name() == "Sparkles" && each->IsPlaying();
    });
  };
  const std::tuple<int32_t, std::string, bool> ends[] = {{1, "You came first!", true},
                                                         {2, "You finished #2!", true},
                                                         {3, "You finished #3!", true},
                                                         {4, "You finished #4!", false},
                                                         {99, "You finished #5!", false}};
  for (const auto& [rank, words, hasPrize] : ends) {
    SCOPED_TRACE(words);
    EpisodeChaseCheats::FinishChase(rank);
    WaitToSee(words);
    Run(1.8f);
    // A tap in the middle of the screen at this point must not close the popup, or the decorations
    // couldn't be checked.
    engine::Finger::Tap(engine::Vec2(engine::Screen::Size()) / 2.0f);
    EXPECT_TRUE(SeesPopup<EpisodeChasePopup>());
    EXPECT_EQ(engine::SceneObject::FindNamed("Rays") != nullptr, hasPrize);
    EXPECT_EQ(engine::SceneObject::FindNamed("Cloud") != nullptr, hasPrize);
    EXPECT_EQ(starsAroundThePlayer(), hasPrize);
    Await("the end of the popup", [] { return !SeesPopup<EpisodeChasePopup>(); });
    Run(0.3f);
    EXPECT_EQ(SeesPopup<rewards::RewardsPopup>(), hasPrize);
    WaitUntilHomeIsFree();
    EXPECT_EQ(Chase().Status(), ChaseNotJoined);
    // The chase is over after each case, so the next case needs a new one to finish.
    Chase().JoinChase();
  }
}

// Setting 40 means level 41, five wins after level 36. Neither a clock set back, by 4.8 hours at
// the least, nor one set a week ahead may end the chase or change those wins.
TEST_F(BalloonChase, OutlivesAWrongDate) {
  LiftOff();
  Services::LevelProgression().SetCurrentLevel(40);
  for (const double days : {-0.2, -3.0, -7.0, 7.0}) {
    SCOPED_TRACE(days);
    LookInOnAWrongDate(days);
    EXPECT_EQ(Chase().Status(), ChaseOngoing);
    EXPECT_EQ(Chase().PlayerValue(), 5);
  }
}

// Quitting drops what is in memory, so the bots have to be rebuilt from what was saved. The
// standings change with time, which is why both are taken at the same moment.
TEST_F(BalloonChase, ARestartInTheLastHourShowsTheSameBots) {
  LiftOff();
  const base::DateTime moment = Chase().NextDeactivation() - TimeSpan::FromMinutes(20);
  PassTimeUntil(moment);
  const kit::Standings before = Chase().Participants().Gather();
  Quit();
  Launch();
  PassTimeUntil(moment);
  EXPECT_EQ(Chase().Participants().Gather(), before);
  // Equal standings would prove little if the bots had not moved, so at least one must have
  // finished.
  EXPECT_GT(BotsThatHaveFinished(), 0);
}

// The player arrives on Sunday, before the event, and the lessons begin when Monday comes. The
// test does nothing but follow the hints, and they must lead to a joined chase with both texts
// shown in order.
TEST_F(BalloonChase, TheLessonsLeadIntoTheFirstChase) {
  StartAtHome(36, {.features = {"chase"},
                   .lessons = {"EpisodeChaseMetaButtonTutorial", "EpisodeChaseStartPopupTutorial"},
                   .date = monday - TimeSpan::FromDays(1)});
  const tutorials::HintLog log;
  PassTimeUntil(monday);
  // Each poll follows one hint if there is one, so the wait ends when no hint is left and the
  // chase is joined.
  Await("the first chase", [this] { return !FollowAHint() && Chase().HasJoinedChase(); });
  EXPECT_EQ(log.texts, tutorials::TextsOf({"Tutorials.Meta.EpisodeChase.Text1", "Tutorials.Meta.EpisodeChase.Text2"}));
  Tap("EpisodeChasePopup/CloseButton");
  Await("a free home screen", kit::IsIdleAtHome);
}

}  // namespace
}  // namespace chase
