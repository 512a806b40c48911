/*
 * Plays the war as a regular player would, from the lesson and the joining through levels to the
 * paid prizes, mostly in the running game. The fixture starts on a Saturday of the event at level
 * 57 and puts the player in the queens' team against the kings, so the tests know which cards
 * count. Many tests then move the clock, forwards past the end or back to a wrong date, and
 * compare the owned undos with the number before: a first place in a winning team is worth three
 * of them.
 */
#include <gmock/gmock.h>

#include "app/testing/feature_hooks.h"
#include "app/testing/planned_reminders.h"
#include "app/testing/regular_player.h"
#include "app/testing/server_copy.h"
#include "app/testing/tracked_events.h"
#include "contracts/levels/level_progression_service.h"
#include "contracts/tutorials/tutorial_service.h"
#include "features/tug_of_war/testing/pulling.h"
#include "features/tug_of_war/testing/tug_of_war_mock.h"
#include "features/tug_of_war/tug_of_war_bots.h"
#include "features/tug_of_war/tug_of_war_popups.h"
#include "features/tug_of_war/tug_of_war_record.h"
#include "features/tug_of_war/tug_of_war_views.h"
#include "hud/counters/reward_view.h"
#include "kit/flows.h"
#include "kit/home/home_screen.h"
#include "rules/simulator/duvedodoz_simulator.h"
#include "tutorials/testing/hint_log.h"

namespace tug_of_war {
namespace {

using base::TimeSpan;
using rules::CardRank;
using rules::ItemType;
using enum TeamType;

// The mock stands without a lead for either side, and the even share must still count as a win for
// the player's team.
TEST(TugOfWarStanding, ATieIsThePlayers) {
  const WarStanding atTheStart = MockTugOfWarService().Standing();
  EXPECT_TRUE(atTheStart.IsPlayerTeamFirst());
  EXPECT_EQ(atTheStart.TeamShare(), 0.5f);
  EXPECT_EQ((WarStanding{.teamScore = 30, .opponentScore = 10}.TeamShare()), 0.75f);
}

class TugOfWar : public app::RegularPlayer {
 protected:
  // In the popup that tells the result.
  static float AcrossTheField(std::string_view name) {
    // Measured from the middle of the field: below zero is the side of the player's team, above
    // zero that of the rivals.
    const auto field = engine::SceneObject::FindFirst<TugOfWarPull>();
    return (field->Owner().Find(name)->Place().Position() - field->Place().Position()).x;
  }

  void Arrive() {
    StartAtHome(57, {.features = {"tug_of_war"}, .date = saturday});
    // The teams are drawn by a random seed, so they are set here. Without this the queens below
    // would count in some runs only.
    BeInTeam(TeamQueen, TeamKing);
  }
  // The points go straight to the service, without a level. With 500 of them the tests expect a
  // first place and a won war.
  void Pull(int32_t points) {
    Arrive();
    War().JoinTournament();
    War().AddPlayerScore(points);
  }
  void SeeItThrough() {
    Run(0.5f);
    WaitUntilHomeIsFree();
  }
  static int32_t Count() { return War().PlayerScoreCollectedInGameplay; }
  static int64_t OnTheCounter() {
    const auto counters = engine::SceneObject::FindFirst<hud::CoreUIRewardView>();
    return counters->FeatureDisplayContainer().FirstBelow<hud::CoreUIValueDisplay>()->DisplayedAmount();
  }
  static rules::Cards OnTheTableau(CardRank rank) {
    rules::Cards cards;
    for (const rules::CardPtr& card : Rules().Tableau().GetRemainingCards()) {
      const auto* ranked = rules::As<rules::IRegularCard>(card);
      if (ranked && ranked->Rank() == rank) cards.push_back(card);
    }
    return cards;
  }
};

TEST_F(TugOfWar, ItWaitsForItsLevelAndTheLessonLeadsIntoTheTeam) {
  // One level below the one that opens the event, so the button must be missing until the level
  // goes up.
  StartAtHome(56, {.features = {"tug_of_war"}, .lessons = {"TugOfWarTutorial"}, .date = saturday});
  EXPECT_FALSE(kit::HomeScreen::Current()->Shows(kit::HomePlace::TugOfWar));
  const tutorials::HintLog log;
  Services::LevelProgression().IncreaseCurrentLevel();
  Run(0.3f);
  Services::Tutorials().EnterTutorialState();
  FollowTheLesson();
  EXPECT_EQ(log.texts, tutorials::TextsOf({"Tutorials.Meta.TugOfCards.Access", "Tutorials.Meta.TugOfCards.Info",
                                           "Tutorials.Meta.TugOfCards.Join", "Tutorials.Meta.TugOfCards.Main"}));
  EXPECT_TRUE(War().IsBattleOngoing());
  // The second team is drawn from those left over, so it can't be the player's own.
  EXPECT_NE(War().Team(), War().Standing().opponentTeam);
  // The player is one of the twenty.
  EXPECT_EQ(War().Participants().Count(), 20);
  EXPECT_EQ(app::TrackedGenericEvents("tug_war", "war_start").size(), 1u);
}

TEST_F(TugOfWar, WhatElseWaitsAtHomeComesAfterTheTeamHasBeenSeen) {
  Arrive();
  Tap("TugOfWarButton/Dish");
  // This flow has no popup to show, so it's done as soon as home lets it run. As long as it isn't,
  // the tug of war still holds home.
  const base::Task<> prize =
      kit::QueueAtHome("RestoreRewards", [] { return std::make_shared<kit::PopupFlow>([] { return nullptr; }); });
  Tap("TugOfWarInfoPopup/DoneButton");
  Tap("TugOfWarJoinPopup/JoinButton");
  WaitForPopup<TugOfWarPopup>();
  EXPECT_FALSE(prize.IsDone());
  Tap("TugOfWarPopup/CloseButton");
  Await("the prize", [&prize] { return prize.IsDone(); });
}

TEST_F(TugOfWar, TheTeamsCardsCountWithTheStakeAndAWinAddsThem) {
  Pull(0);
  JumpIntoLevel(57, {.boosters = {ItemType::UfoPreGameBooster}});
  EXPECT_EQ(OnTheCounter(), 1) << "The saucer took a queen before the first card";

  JumpIntoLevel(57, {.seed = 2, .multiplier = 2});
  // Gathered before the first move, while all the queens that can count still lie there. Their
  // number gives the expected total at the end.
  const rules::Cards queens = OnTheTableau(CardRank::Q);
  // Without a queen nothing could be counted, and without a king it wouldn't show that the rivals'
  // cards are left out.
  ASSERT_FALSE(queens.empty());
  ASSERT_FALSE(OnTheTableau(CardRank::K).empty());
  while (Count() == 0) ASSERT_TRUE(PlayAMove());
  // One queen at a stake of 2 counts twice, and the undo has to take back both points.
  EXPECT_EQ(Count(), 2);
  WaitForRest();
  Undo();
  EXPECT_EQ(Count(), 0);

  // The one that has come back lies open.
  const rules::Cards open = Rules().Tableau().GetCardsOnTop();
  // The undone move has put its queen back on top, so one of the first queens must be among the
  // open cards. The booster is aimed at it, to show that a card removed without a move counts too.
  const auto queen = std::ranges::find_first_of(open, queens);
  ASSERT_NE(queen, open.end());
  PlayALollipop();
  UseTheBoosterOn(*queen);
  WaitForRest();
  EXPECT_EQ(Count(), 2);

  PlayToTheWin();
  CollectTheRewards();
  // With three queens this is 6. The queen that was undone and taken again must not add to it
  // twice.
  EXPECT_EQ(War().PlayerValue(), 2 * std::ssize(queens));
}

TEST_F(TugOfWar, NeitherAWinBeforeJoiningNorAQuitAddsAnything) {
  Arrive();
  EXPECT_FALSE(app::StakeIconAt(rewards::StakeIconOrder::TugOfWar));
  JumpIntoLevel(57);
  PlayToTheWin();
  // A whole level is won before joining, so its queens have surely come by, yet none is counted.
  EXPECT_EQ(Count(), 0);
  CollectTheRewards();
  War().JoinTournament();
  JumpIntoLevel(57);
  while (Count() == 0) ASSERT_TRUE(PlayAMove());
  ChooseFromTheMenu("EndGame");
  WaitToSee("Keep playing");
  // One queen at the plain stake is the one point that a quit would lose.
  EXPECT_THAT(app::AmountsAtRisk(), testing::ElementsAre(1));
  TapText("Keep playing");
  WaitForNoPopup();
  GiveUp();
  // The point was counted in the level but not yet added to the war, as only a win does that.
  EXPECT_EQ(War().PlayerValue(), 0);
  EXPECT_EQ(Count(), 0);
}

TEST_F(TugOfWar, ItShowsInTheStakeWidgetAndTheRemindersOnItsDays) {
  Arrive();
  // Nothing is planned for a player who hasn't joined.
  app::ExpectReminders(device::ReminderOrder::TugOfWar, {});
  War().JoinTournament();
  // The war that holds this Saturday ends as Monday begins, two dates on. Once it's over, the
  // reminder is for the next Saturday, seven dates on.
  app::ExpectReminders(device::ReminderOrder::TugOfWar, {{"Events.TugOfCardsEnding", saturday.Date().AddDays(2)}});
  EXPECT_EQ(app::StakeIconAt(rewards::StakeIconOrder::TugOfWar), War().RewardType());
  PassTime(TimeSpan::FromDays(2));
  app::ExpectReminders(device::ReminderOrder::TugOfWar, {{"Events.TugOfCardsReady", saturday.Date().AddDays(7)}});
  EXPECT_FALSE(app::StakeIconAt(rewards::StakeIconOrder::TugOfWar));
}

TEST_F(TugOfWar, TheWinnersDragTheLosersIntoThePuddleHoweverCloseItWas) {
  Arrive();
  // The first two ends are one point apart, the third is a tie, which the player's team wins. The
  // places don't follow from the scores: the third has the last place in a winning team.
  const struct {
    int64_t ours;
    int64_t theirs;
    int32_t position;
    bool isWon;
  } ends[] = {{500, 499, 1, true}, {499, 500, 10, false}, {500, 500, 20, true}, {900, 100, 1, true}};
  for (const auto& [ours, theirs, position, isWon] : ends) {
    SCOPED_TRACE(ours);
    const auto popup = TugOfWarFinishedPopup::Open({.team = TeamQueen,
                                                    .opponentTeam = TeamKing,
                                                    .teamScore = ours,
                                                    .opponentScore = theirs,
                                                    .position = position});
    Run(2);
    EXPECT_TRUE(Sees(isWon ? "Your team won!" : "Lost, but well pulled!"));
    EXPECT_TRUE(Sees("You ranked #" + std::to_string(position)));
    const float toTheWinners = isWon ? -1 : 1;
    // The losers must end up nearer to the middle than the knot, and the knot on the winners'
    // side, even with a lead of a single point.
    EXPECT_LT(std::abs(AcrossTheField(isWon ? "Rivals" : "Team")), std::abs(AcrossTheField("Knot")));
    EXPECT_GT(AcrossTheField("Knot") * toTheWinners, 0);
    popup->Close();
    WaitForNoPopup();
  }
}

TEST_F(TugOfWar, WhoReturnsInTheNextWarIsPaidTheOldOne) {
  Pull(500);
  const int64_t undos = Owned(ItemType::Undo);
  Quit();
  // A week leads into the days of the next war, so one launch has to pay the old war and start the
  // new one with no points.
  PassTime(TimeSpan::FromDays(7));
  Launch();
  WaitToSee("You ranked #1 in your team.");
  EXPECT_TRUE(Sees("Your team won!"));
  EXPECT_TRUE(War().IsTournamentStarted());
  EXPECT_EQ(War().PlayerValue(), 0);
  WaitUntilHomeIsFree();
  EXPECT_EQ(Owned(ItemType::Undo), undos + 3);
}

TEST_F(TugOfWar, BothPrizesArePaidOnceWhereverTheGameIsKilled) {
  Pull(500);
  const int64_t undos = Owned(ItemType::Undo);
  const base::DateTime after = War().NextDeactivation() + TimeSpan::FromHours(1);
  const auto seeItThrough = [&] {
    PassTimeUntil(after);
    Run(0.5f);
    WaitUntilHomeIsFree();
  };
  // The count is made after another passage through home, so a debt that a kill has left open is
  // settled first. Fewer than three undos would be a lost prize, more a double one.
  KillAtEveryWrite(seeItThrough, [&] {
    seeItThrough();
    EXPECT_EQ(Owned(ItemType::Undo), undos + 3);
  });

  // A clock that is set back doesn't bring it round again.
  PassTime(TimeSpan::FromHours(-2));
  Run(0.5f);
  EXPECT_FALSE(War().IsTournamentStarted());
  EXPECT_FALSE(kit::HomeScreen::Current()->Shows(kit::HomePlace::TugOfWar));
}

TEST_F(TugOfWar, AWrongDateNeitherPaysNorTakesAnything) {
  // Friday, so the look a day ahead falls into a war that hasn't come yet. The coins are noted
  // after it.
  StartAtHome(57, {.features = {"tug_of_war"}, .date = saturday.AddDays(-1)});
  LookInOnAWrongDate(1);
  const int64_t coins = Coins();
  PassTime(TimeSpan::FromDays(1));
  SeeItThrough();
  War().JoinTournament();
  War().AddPlayerScore(1);
  const TeamType team = War().Team();
  // The last one lands in the days of the war a week before. On returning, the joined war must be
  // there with its team and its point.
  for (const double days : {-0.6, -3.0, -7.0}) {
    SCOPED_TRACE(days);
    LookInOnAWrongDate(days);
    EXPECT_TRUE(War().IsBattleOngoing());
    EXPECT_EQ(War().PlayerValue(), 1);
    EXPECT_EQ(War().Team(), team);
    EXPECT_EQ(Coins(), coins);
  }
}

TEST_F(TugOfWar, AWarThatAWrongDateHasEndedGoesOnAndPaysOnce) {
  Pull(500);
  const int64_t undos = Owned(ItemType::Undo);
  const base::DateTime after = War().NextDeactivation() + TimeSpan::FromHours(1);
  // The week forwards ends the war and pays it. The week back brings it round again, and the
  // number of undos must stay.
  for (const int days : {7, -7}) {
    PassTime(TimeSpan::FromDays(days));
    SeeItThrough();
    EXPECT_EQ(Owned(ItemType::Undo), undos + 3);
  }
  // The points have come back with the war. Its true end then finds the same places paid already
  // and adds nothing.
  EXPECT_EQ(War().PlayerValue(), 500);
  PassTimeUntil(after);
  SeeItThrough();
  EXPECT_EQ(Owned(ItemType::Undo), undos + 3);
}

TEST_F(TugOfWar, AnEndThatAWrongDateHasHiddenIsPaidAllTheSame) {
  Pull(500);
  const int64_t undos = Owned(ItemType::Undo);
  // A week back hides the war behind an earlier date. Ten days on from there is three days after
  // its Saturday, when it's already over.
  for (const int days : {-7, 10}) {
    PassTime(TimeSpan::FromDays(days));
    SeeItThrough();
  }
  EXPECT_EQ(Owned(ItemType::Undo), undos + 3);
}

TEST_F(TugOfWar, ARestartInTheLastHourShowsTheSameBots) {
  Pull(7);
  app::ExpectTheServersCopyToBeWhole<TugOfWarUserData>();
  const base::DateTime moment = War().NextDeactivation() - TimeSpan::FromMinutes(20);
  PassTimeUntil(moment);
  const kit::Standings team = War().Participants().Gather();
  const int64_t opponents = War().Standing().opponentScore;
  Quit();
  Launch({"-simulateOffline"});
  // Set to the same moment again, because the bots' scores depend on the time that has passed.
  PassTimeUntil(moment);
  EXPECT_EQ(War().Participants().Gather(), team);
  EXPECT_EQ(War().Standing().opponentScore, opponents);
  // Two scores of zero would be equal as well and prove nothing.
  EXPECT_GT(opponents, 0);
}

// A level has two or three cards of a rank.
TEST_F(TugOfWar, AnEveningOfTenWinsReachesAPrize) {
  Arrive();
  int rewarded = 0;
  for (int32_t seed = 0; seed < 100; ++seed) {
    const kit::PredefinedTournamentParticipantsProvider bots(
        GenerateTeams(Settings::TugOfWarSettings(), seed).teammates, kit::DuvedodozPlayerNameGenerator(seed));
    // Ten wins with two cards each make 20 points. A bot with exactly 20 isn't ahead.
    const auto isAhead = [](const kit::TournamentParticipant& bot) { return bot.value > 20; };
    // Fewer than ten bots ahead means the tenth place or better. The bots are taken after two
    // days, and at least 90 of the 100 seeds must leave that place open.
    rewarded += std::ranges::count_if(bots.GetParticipantsAtTime(TimeSpan::FromDays(2)), isAhead) < 10;
  }
  RecordProperty("rewarded", rewarded);
  EXPECT_GE(rewarded, 90);
}

}  // namespace
}  // namespace tug_of_war
