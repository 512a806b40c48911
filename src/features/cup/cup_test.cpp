/*
 * Plays the cup as a player meets it: the tests tap through the running game, move its clock and
 * look at popups, the home button, coins and tracked events. Most of a story's steps come from
 * Contestant, which joins the cup, scores and ends stages. Trouble is made through sdk::Control,
 * which can fail, delay or silence a call and also records them. Several tests close and start the
 * game again to see what it has remembered. Coins are usually noted before a step and compared
 * after it, so the order of those lines matters.
 */
#include <fmt/core.h>
#include <gmock/gmock.h>

#include "app/testing/feature_hooks.h"
#include "app/testing/other_events.h"
#include "app/testing/regular_player.h"
#include "app/testing/server_copy.h"
#include "app/testing/tracked_events.h"
#include "contracts/devtools/cup_play_mode.h"
#include "contracts/devtools/play_mode.h"
#include "contracts/session/end_game_data.h"
#include "engine/widgets/label.h"
#include "features/cup/testing/contestant.h"
#include "features/cup/testing/mocked_cup_api.h"
#include "features/profile/player_avatar_icon.h"
#include "features/profile/player_name_popup.h"
#include "features/teams/guilds/duvedodoz_users.h"
#include "kit/flows.h"
#include "kit/views/leaderboard.h"
#include "liveops/activity_service.h"
#include "rewards/popup/rewards_popup.h"
#include "sdk/testing/sdk_fixture.h"
#include "tutorials/testing/hint_log.h"
#include "ui/controls/state_root.h"

namespace cup {
namespace {

using base::TimeSpan;
using rules::ItemType;
using namespace testing;

class CupStory : public Contestant<app::RegularPlayer> {
 protected:
  // Both switches are global and outlive a test, so they are put back here, which also happens
  // when a test stops early at a failed assertion.
  ~CupStory() override {
    devtools::UseRavUriroTournamentCustomPlayMode = false;
    devtools::CustomPlayModeSettings::UseCustomPlayModeInitializer = false;
  }

  static bool SeesAnyPopup() { return ui::PopupManager::Instance().HasActivePopups(); }
  static std::string LookOfTheButton() {
    // Gives the home screen a moment to follow the last change. "hidden" is this helper's own
    // word, while the other answers are states of the button.
    Run(0.3f);
    if (!ShowsTheButton()) return "hidden";
    return kit::HomeScreen::Current()->WidgetAt(kit::HomePlace::Cup)->Get<ui::StateRoot>()->State();
  }
  static auto Tracked(std::string_view trigger) { return app::TrackedGenericEvents("RedarididIzidaDev", trigger); }
  static size_t CallsTo(std::string_view method) {
    return std::ranges::count_if(sdk::Control().Calls(), [&](const sdk::RecordedCall& call) {
      // Looks for a piece of text, not for a whole name: "OstrelRavuriroApi.get" also counts
      // getOrAssign and getFinalStageLeaderboard.
      return (call.name + base::Join(call.arguments, " ")).find(method) != std::string::npos;
    });
  }
  void StartAgain() {
    Launch();
    WaitForHome();
    // The model comes some time after the home screen, and until then CurrentModel is null.
    Await("the cup", [] { return RavUriroTournamentModel::CurrentModel() != nullptr; });
  }
  // Answers the tokens that the level's end shows.
  int32_t WinALevel() {
    PlayToTheWin();
    CollectTheRewards();
    const auto data = kit::HomeScreen::Current()->Data();
    WaitUntilHomeIsFree();
    return session::AmountOf(data->LevelWonRewards, economy::RewardType::RavUriroTournamentToken);
  }
};

TEST_F(CupStory, APlayerWithoutANameIsInvitedOnceAndJoinsWithOne) {
  Arrive();
  Tap("CupBeginsPopup/DoneButton");
  // Closing the name popup without a name means not joining. The level that follows must bring no
  // second invitation and no stake icon for the cup.
  Close<profile::PlayerNamePopup>();
  JumpIntoLevel(62);
  GiveUp();
  Run(3);
  EXPECT_FALSE(SeesAnyPopup());
  EXPECT_EQ(LookOfTheButton(), "NotJoined");
  EXPECT_FALSE(app::StakeIconAt(rewards::StakeIconOrder::Cup));

  Tap("CupButton/Dish");
  Tap("CupBeginsPopup/DoneButton");
  WaitForPopup<profile::PlayerNamePopup>();
  engine::Finger::Type("Pip");
  Tap("ConfirmButton");
  WaitToSee("Let's go");
  Tap("CupBeginsPopup/DoneButton");
  const auto popup = WaitForPopup<RavUriroTournamentMainPopup>();
  Run(1);

  const auto rows = popup->Owner().FirstBelow<kit::Leaderboard>()->ItemViews<kit::RankRow>();
  std::set<std::string> names;
  std::set<int32_t> faces;
  for (const auto& row : rows) {
    names.insert(row->Data().name);
    faces.insert(row->Owner().FirstBelow<profile::PlayerAvatarIcon>()->IconId());
  }
  // A set drops duplicates, so 20 names mean 20 rows that all differ.
  EXPECT_THAT(names, AllOf(SizeIs(20), Contains("Pip"), Not(Contains(""))));
  EXPECT_GT(faces.size(), 5u);
  // The divider comes right after the tenth row, index 9: the first ten go through.
  EXPECT_EQ(popup->Owner().Find("EliminationDivider")->SiblingIndex(), rows.at(9)->Owner().SiblingIndex() + 1);
  EXPECT_EQ(popup->Get<ui::StateRoot>()->State(), "Eliminating");
  EXPECT_THAT(Tracked("tournament_started"), SizeIs(1));
  EXPECT_THAT(Tracked("stage_started"), SizeIs(1));

  Score(winningTokens);
  Tap("RefreshButton");
  WaitToSee("You are going through!");
  // The popup on screen has been replaced by a new one with the new standings. The old pointer
  // turns false when its object is gone.
  Await("the old standings to go", [&] { return !popup; });
}

TEST_F(CupStory, WinsAddUpOnTheServerAndAQuitPostsNothing) {
  Join();
  Tap("CupButton/Dish");
  Tap("CupMainPopup/Play/PlayButton");
  Tap("StartButton");
  WaitForTheDeal();
  const int32_t first = WinALevel();
  JumpIntoLevel(63, {.multiplier = 2});
  const int32_t second = WinALevel();
  EXPECT_GE(first, 69);
  // The stake of 2 doubles the least that a win can bring.
  EXPECT_GE(second, 2 * 69);
  EXPECT_EQ(app::StakeIconAt(rewards::StakeIconOrder::Cup), economy::RewardType::RavUriroTournamentToken);
  JumpIntoLevel(65);
  PlayAMove();
  ChooseFromTheMenu("EndGame");
  WaitToSee("Keep playing");
  EXPECT_THAT(app::AmountsAtRisk(), ElementsAre(Gt(0)));
  // Turns back from the warning first, and then gives up for good. The server must still end up
  // with the two wins alone.
  TapText("Keep playing");
  WaitForNoPopup();
  GiveUp();
  app::ExpectTheServersCopyToBeWhole<RavUriroTournamentData>();

  Quit();
  StartAgain();
  // The standings are read from the server after the start, so the score can't be compared before
  // this.
  Await("the standings", [] { return Model().PlayerStatus() == PlayerStatus::StageOngoing; });
  EXPECT_EQ(Model().CurrentPlayer().Value, first + second);
  const auto rounds = Tracked("gameround");
  // Stops the test if a round is missing, because the lines below reach into the list by index.
  // The quit is tracked as a round too.
  ASSERT_THAT(rounds, SizeIs(3));
  EXPECT_EQ(rounds[0][4], "QualificationRound1");
  EXPECT_EQ(rounds[0][6], "win");
  EXPECT_EQ(rounds[2][6], "lose");
  EXPECT_EQ(rounds[2][14], Model().ID() + "_1");
}

TEST_F(CupStory, AWinAfterTheStagesEndPromisesNoTokens) {
  Join();
  JumpIntoLevel(62);
  // The stage runs out during the level, so a win that began in time still brings nothing.
  PassTimeUntil(Day(3));
  EXPECT_EQ(WinALevel(), 0);
}

TEST_F(CupStory, AChampionLivesThroughAWholeCup) {
  Join();
  EXPECT_EQ(LookOfTheButton(), "Playing");
  Score(winningTokens);
  const int64_t coins = Coins();
  PassTimeUntil(Day(2, 23));
  WaitForPopup<RavUriroTournamentStageEndedCooldownPopup>();
  // The stage is over, but its result is held back for the cooldown of two minutes.
  EXPECT_EQ(LookOfTheButton(), "WaitingForStageResults");
  PassTime(TimeSpan::FromMinutes(2));
  WaitToSee("You are through to the next stage!");
  // The popup with the result pays nothing yet; the coins come with the reward after it.
  EXPECT_EQ(Coins(), coins);
  TakeTheReward();
  EXPECT_EQ(Coins(), coins + CoinsFor(600));

  EXPECT_EQ(LookOfTheButton(), "BreakDay");
  Tap("CupButton/Dish");
  WaitForPopup<RavUriroTournamentBreakDayPopup>();
  PassTimeUntil(Day(4, 2));
  WaitForPopup<RavUriroTournamentStageStartsPopup>();
  // The start of the next stage has closed the popup of the break, which was left open on purpose.
  EXPECT_FALSE(SeesPopup<RavUriroTournamentBreakDayPopup>());
  Tap("CupStageStartsPopup/Window");
  Close<RavUriroTournamentMainPopup>();

  WinUntil("Finals");
  Tap("CupButton/Dish");
  const auto list = WaitForPopup<RavUriroTournamentMainPopup>()->Leaderboard();
  Run(1);
  // In the finals the divider comes after the third row, index 2, since three places win a trophy.
  EXPECT_EQ(list->Owner().Find("EliminationDivider")->SiblingIndex(),
            list->Get<kit::Leaderboard>()->ActiveViews().at(2)->Owner().SiblingIndex() + 1);
  Close<RavUriroTournamentMainPopup>();
  const int64_t coinsBeforeTheFinals = Coins();
  EndTheStageWith(winningTokens);
  EXPECT_EQ(Coins(), coinsBeforeTheFinals + CoinsFor(5000));
  EXPECT_EQ(LookOfTheButton(), "hidden");
  EXPECT_THAT(Tracked("stage_ended"), SizeIs(7));

  // With the finals behind the player, the cup must leave the server alone: no call in the 40
  // seconds that follow. The same recording later shows that the restart on day 13 does ask again,
  // for the winners.
  sdk::Control().StartRecording();
  Run(40);
  EXPECT_EQ(CallsTo("OstrelRavuriroApi"), 0u);
  EXPECT_FALSE(SeesAnyPopup());

  PassTimeUntil(Day(13));
  RestartInPlace();
  const auto winners = WaitForPopup<RavUriroTournamentGrandWinnersPopup>();
  Run(1);
  EXPECT_GT(CallsTo("OstrelRavuriroApi"), 0u);
  EXPECT_EQ(winners->Owner().Find("Winner1/Name")->Get<engine::Label>()->Text(), "Pip");
  Close<RavUriroTournamentGrandWinnersPopup>();

  const std::string lastCup = Model().ID();
  PassTimeUntil(Day(15));
  // Asks for the activities at once, so that the next cup is found. It has an ID of its own and
  // starts with no tokens in the first round.
  Services::Activities().Fetch(true);
  WaitForPopup<RavUriroTournamentTournamentBeginsPopup>();
  EXPECT_NE(Model().ID(), lastCup);
  EXPECT_EQ(StageName(), "QualificationRound1");
  EXPECT_EQ(Model().CurrentPlayer().Value, 0);
}

TEST_F(CupStory, EveryEndSaysHowItWent) {
  struct Outcome {
    std::string stage;
    int32_t rank;
    std::string result;
    // Of the reward, if there is one.
    std::string title;
  };
  // The ranks lie on both sides of the limits, such as 10 and 11 in a qualification round. An
  // empty title means that this place opens no reward popup.
  const std::vector<Outcome> outcomes{
      {"QualificationRound1", 1, "You are through to the next stage!", "You're through!"},
      {"QualificationRound1", 10, "You are through to the next stage!", "You're through!"},
      {"QualificationRound1", 11, "Not quite. But you get a second chance!", ""},
      {"QualificationRound1", 20, "Not this time. But you get a second chance!", ""},
      {"SecondChance1", 1, "You are back in the cup!", "You're through!"},
      {"SecondChance1", 6, "This cup is over for you.", "Thank you!"},
      {"QuarterFinals", 10, "You are through to the next stage!", "You're through!"},
      {"QuarterFinals", 20, "This cup is over for you.", "Thank you!"},
      {"Finals", 1, "Champion!", "Champion!"},
      {"Finals", 2, "Silver!", "Silver!"},
      {"Finals", 3, "Bronze!", "Bronze!"},
      {"Finals", 4, "No trophy this time", "Thank you!"},
      {"Finals", 20, "No trophy this time", "Thank you!"}};
  Join();
  const ModelPtr model = RavUriroTournamentModel::CurrentModel();
  for (const Outcome& outcome : outcomes) {
    SCOPED_TRACE(fmt::format("{} at rank {}", outcome.stage, outcome.rank));
    // The same stages come up several times, so what was recorded for the outcome before has to
    // go, or its reward would count as collected.
    Model().Record().SetStageRecords({});
    // Kept in a variable, because the iterator that find returns must not outlive its list.
    const std::vector<CupStagePtr> stages = Model().Cup().Stages();
    const CupStagePtr stage = *std::ranges::find(stages, outcome.stage, &CupStage::Name);
    // Opened directly for a stage and a rank, which spares playing up to each of these ends.
    RavUriroTournamentStageEndedPopup::Open(model, stage, outcome.rank);
    Run(1);
    EXPECT_TRUE(Sees(outcome.result));
    Close<RavUriroTournamentStageEndedPopup>();

    // Who has no next stage for this rank is out.
    const bool isOut = !Model().Cup().NextStageForRank(stage->Id, outcome.rank);
    const auto reward = RavUriroTournamentRewardPopup::Open(model, {stage, outcome.rank, 100, isOut});
    ASSERT_EQ(reward != nullptr, !outcome.title.empty());
    if (!reward) continue;
    Run(1);
    EXPECT_TRUE(Sees(outcome.title));
    reward->Close();
    Await("it to close", [&] { return !reward; });
  }
}

TEST_F(CupStory, ALoserComesBackOnceAndIsThenOut) {
  Join();
  int64_t coins = Coins();
  EndTheStageWith(100);
  // Losing the first round pays nothing, as a second chance follows.
  EXPECT_EQ(Coins(), coins);
  EXPECT_EQ(LookOfTheButton(), "WaitingForNextStageSecondChance");
  BeginTheNextStage();
  EXPECT_EQ(LookOfTheButton(), "PlayingSecondChance");
  EndTheStageWith(winningTokens);
  BeginTheNextStage();
  EXPECT_EQ(StageName(), "QualificationRound2");

  // Noted again, after the reward for the second chance that was won. From here the player loses
  // round 2 and the stage after it, and is paid CoinsFor(200) once.
  coins = Coins();
  EndTheStageWith(0);
  BeginTheNextStage();
  EndTheStageWith(0);
  EXPECT_EQ(LookOfTheButton(), "hidden");
  Quit();
  StartAgain();
  Run(5);
  // A new start must not bring back the farewell, nor track the end of the cup a second time.
  EXPECT_FALSE(SeesAnyPopup());
  EXPECT_EQ(Model().PlayerStatus(), PlayerStatus::KnockedOut);
  EXPECT_EQ(Coins(), coins + CoinsFor(200));
  EXPECT_THAT(Tracked("tournament_ended"), SizeIs(1));
}

TEST_F(CupStory, WhoSleepsThroughTheirSecondChanceIsConsoledOnce) {
  Join();
  const int64_t coins = Coins();
  // Two stages end in this one jump, and the player hears of the last.
  PassTimeUntil(Day(6));
  WaitToSee("This cup is over for you.");
  TakeTheReward();
  EXPECT_EQ(Model().PlayerStatus(), PlayerStatus::KnockedOut);
  // The reward has been recorded as collected, so the restart neither shows nor pays it again.
  RestartInPlace();
  Run(5);
  EXPECT_FALSE(SeesAnyPopup());
  EXPECT_EQ(Coins(), coins + CoinsFor(200));
}

TEST_F(CupStory, AStageThatEndsWhileTheGameIsClosedPaysTheTrueRankOnce) {
  Join();
  Score(2000);
  const int64_t expected = Coins() + CoinsFor(300);
  // The game is closed before the stage ends, so the final rank is known only from the server,
  // after the next start.
  Quit();
  PassTimeUntil(Day(3));
  StartAgain();
  WaitForPopup<RavUriroTournamentStageEndedPopup>();
  EXPECT_THAT(Model().CurrentPlayer().Rank, AllOf(Gt(3), Le(10)));

  // Interrupts the taking of the reward at its writes and lets the game recover after each. If the
  // popup comes back, the reward is taken then; if not, it must have been paid already. Either way
  // the coins must match exactly, neither missing nor doubled.
  const int kills = KillAtEveryWrite([] { TakeTheReward(); },
                                     [&] {
                                       Await("the next stage", [] {
                                         // Null while the game is still starting.
                                         const ModelPtr model = RavUriroTournamentModel::CurrentModel();
                                         if (SeesPopup<RavUriroTournamentStageEndedPopup>()) TakeTheReward();
                                         return model && model->PlayerStatus() == PlayerStatus::BreakDay;
                                       });
                                       EXPECT_EQ(Coins(), expected);
                                     });
  // With a single interruption the test would say little about the states between two writes.
  EXPECT_GT(kills, 1);
}

TEST_F(CupStory, AStageThatAWrongDateHasEndedPaysWhatABetterPlaceAdds) {
  Join();
  const int64_t coins = Coins();
  const int64_t undos = Owned(ItemType::Undo);
  // The totals are 100, 2000 and 2000 tokens. The first place pays no coins, the second
  // CoinsFor(300), and the third is no better and adds nothing.
  for (const int32_t tokens : {100, 1900, 0}) {
    Score(tokens);
    LookInOnAWrongDate(2);
    RestartInPlace();
    WaitUntilHomeIsFree();
  }
  EXPECT_EQ(Coins(), coins + CoinsFor(300));
  Score(winningTokens);
  SkipToTheResult();
  TakeTheReward();
  BeginTheNextStage();
  EXPECT_EQ(StageName(), "QualificationRound2");
  // The better place is worth CoinsFor(600), of which CoinsFor(300) were paid before, so just the
  // difference is added. The stage's paidRank is what remembers the earlier place.
  EXPECT_EQ(Coins(), coins + CoinsFor(600));
  EXPECT_EQ(Owned(ItemType::Undo), undos + 2);
}

TEST_F(CupStory, ARewardThatIsNotCollectedByTheCupsEndComesAfterIt) {
  Join();
  Score(2000);
  const int64_t expected = Coins() + CoinsFor(300);
  Quit();
  PassTimeUntil(Day(14, 23, 30));
  // At first its results can't be read.
  for (const std::vector<std::string>& arguments : {std::vector<std::string>{"-simulateOffline"}, {}}) {
    Launch(arguments);
    WaitForHome();
    Run(5);
    WaitUntilHomeIsFree();
    Quit();
  }
  // A third start shows that the coins were saved, and that they aren't paid again.
  Launch();
  EXPECT_EQ(Coins(), expected);
}

TEST_F(CupStory, StandingsFromBeforeTheEndDecideNoReward) {
  Join();
  Score(1200);
  Tap("CupButton/Dish");
  // With 1200 tokens the player is among the winners for now. The others overtake them before the
  // end, so these standings must not be used for the reward.
  WaitToSee("You are going through!");
  const int64_t coins = Coins();
  PassTimeUntil(Day(3));
  WaitToSee("you get a second chance");
  TakeTheReward();
  EXPECT_EQ(Coins(), coins);
}

TEST_F(CupStory, ARankThatNobodyKnowsIsNotTheFirst) {
  Join();
  // The server moves them on, and the game has forgotten the old group when it starts again.
  Score(winningTokens);
  // Clears what the game knows of its stages, so that the end of this one is not held to be dealt
  // with.
  Model().Record().SetStageRecords({});
  PassTimeUntil(Day(3));
  Await("the break", [] { return Model().PlayerStatus() == PlayerStatus::BreakDay; });
  // Stage 1 is back with its reward uncollected, but after the restart the group that would give
  // its rank is gone. The api answers rank 1 for such a group, and taking that at its word would
  // pay a winner's coins.
  Model().Record().SetStageRecords({{.id = {99}}, {.id = {1}}});
  const int64_t coins = Coins();
  Run(1);
  Quit();
  StartAgain();
  TakeTheReward();
  EXPECT_EQ(Coins(), coins);
  EXPECT_EQ(Model().PlayerStatus(), PlayerStatus::BreakDay);
}

TEST_F(CupStory, TroubleWithTheServerPaysNothingAndBlocksNobody) {
  Join();
  Score(winningTokens);
  const int64_t coins = Coins();
  const std::string method = "OstrelRavuriroApi.get";
  sdk::Control().StartRecording();
  sdk::Control().Inject(method, {.fails = true});
  PassTimeUntil(Day(3));
  Run(25);
  // One call in 25 seconds: a failure is not followed at once by another attempt. The text also
  // matches the other calls that begin with "get".
  EXPECT_EQ(CallsTo(method), 1u);

  // An answer that arrives but has no stages must be treated like one that fails.
  const native::Fault withoutStages{.result = R"({"result": {"resultCode": -5}, "tournament": {"stages": []}})"};
  for (const native::Fault& fault : {native::Fault{.fails = true}, withoutStages, native::Fault{.silent = true}}) {
    sdk::Control().Inject(method, fault);
    Tap("CupButton/Dish");
    // Long enough even for the server that stays silent: by then the tap has been given up, and
    // the button can be used again.
    Run(11);
    EXPECT_FALSE(SeesAnyPopup());
    EXPECT_TRUE(CanTap("CupButton/Dish"));
  }
  // Zero times lifts the fault.
  sdk::Control().Inject(method, {.times = 0});
  Run(20);
  // The clock is now 61 seconds behind the game's, and the result is held back. With the 58
  // seconds set further down it appears.
  sdk::Control().SetClock([] { return base::Clock::UtcNow().AddSeconds(-61).ToUnixMilliseconds(); });
  Tap("CupButton/Dish");
  Run(35);
  EXPECT_FALSE(SeesAnyPopup());
  EXPECT_TRUE(CanTap("CupButton/Dish"));
  EXPECT_EQ(Coins(), coins);

  sdk::Control().SetClock([] { return base::Clock::UtcNow().AddSeconds(-58).ToUnixMilliseconds(); });
  Await("the result", SeesPopup<RavUriroTournamentStageEndedPopup>, 35);
}

TEST_F(CupStory, ATapWaitsForAServerThatIsAskedAlready) {
  Join();
  Score(winningTokens);
  SkipToTheResult();
  // Slows down the request that follows the result, so that the tap below falls into the wait for
  // it.
  sdk::Control().Inject("OstrelRavuriroApi.getOrAssign", {.slowFrames = 300});
  Close<RavUriroTournamentStageEndedPopup>();
  Await("the reward", HasOpenedTheReward);
  EXPECT_EQ(LookOfTheButton(), "WaitingForStageResults");
  Tap("CupButton/Dish");
  // The tap wasn't lost. It opens the popup of the break once the answer is there, without a
  // second tap.
  WaitForPopup<RavUriroTournamentBreakDayPopup>();
}

TEST_F(CupStory, ACupThatEndsDuringAnOfflineVisitStillPays) {
  Join();
  Score(2000);
  const int64_t expected = Coins() + CoinsFor(300);
  sdk::Control().SetOffline(true);
  PassTimeUntil(Day(14, 23, 30));
  Run(5);
  // The cup has ended while the game kept running offline, and its model is gone. The reward has
  // to come without it.
  EXPECT_FALSE(RavUriroTournamentModel::CurrentModel());
  sdk::Control().SetOffline(false);
  PassTime(TimeSpan::FromMinutes(11));
  // The reward comes in the general rewards popup, not in the cup's own.
  WaitForPopup<rewards::RewardsPopup>();
  EXPECT_EQ(Coins(), expected);
}

TEST_F(CupStory, OfflineItStaysAway) {
  Join();
  Score(winningTokens);
  const int64_t coins = Coins();
  Quit();
  PassTimeUntil(Day(3));
  Launch({"-simulateOffline"});
  Run(5);
  EXPECT_EQ(LookOfTheButton(), "hidden");
  EXPECT_EQ(Coins(), coins);
  PlayTheNextLevel();
  // Without the cup a win promises no tokens, though the level itself can be played as usual.
  EXPECT_EQ(WinALevel(), 0);
}

// One of the calls that the cup makes.
class CupInTrouble : public CupStory, public WithParamInterface<const char*> {
 protected:
  static void Suffer(const native::Fault& fault) { sdk::Control().Inject(GetParam(), fault); }
  static void Recover() { Suffer({.times = 0}); }
};
INSTANTIATE_TEST_SUITE_P(Calls, CupInTrouble,
                         Values("OstrelRavuriroApi.get", "OstrelRavuriroApi.getOrAssign", "OstrelRavuriroApi.postScore",
                                "OstrelRavuriroApi.getFinalStageLeaderboard",
                                "OstrelExtendedTeamsApi.getTeamMembersFromCuids"));

// Takes one fault through a whole stage and the next fault through the stage after it, so a single
// cup covers the four. The fault is set again before each phase, because one with a count of 1 is
// used up by the first call it hits.
TEST_P(CupInTrouble, ACallThatFailsOnceOrAnswersLateCostsNothing) {
  constexpr float patience = 120;
  const native::Fault faults[] = {
      {.fails = true, .times = 1}, {.slowFrames = 60}, {.slowFrames = 300}, {.slowFrames = 1200}};
  Join();
  for (const native::Fault& fault : faults) {
    SCOPED_TRACE(StageName());
    const Id stage = Model().Cup().CurrentStage()->Id;
    Suffer(fault);
    RestartInPlace();
    PassTime(TimeSpan::FromMinutes(11));
    const auto isOn = [] {
      const ModelPtr model = RavUriroTournamentModel::CurrentModel();
      return model && model->PlayerStatus() == PlayerStatus::StageOngoing;
    };
    Await("the cup", isOn, patience);

    Suffer(fault);
    // Two scores, so that the second goes out after the first may have failed or still be on its
    // way. The server must end up with their sum, winningTokens, and not count the first twice.
    Score(winningTokens - 1);
    Score(1);
    Suffer(fault);
    PassTimeUntil(Model().Cup().EndOfCooldown(*Model().Cup().CurrentStage()).AddMinutes(1));
    Await("the result", SeesPopup<RavUriroTournamentStageEndedPopup>, patience);
    EXPECT_EQ(Model().Cup().Api().UserScoreForStage(Services::DuvedodozUsers().CurrentUser().Id, stage), winningTokens);

    Suffer(fault);
    const int64_t coins = Coins();
    Close<RavUriroTournamentStageEndedPopup>();
    Await("the reward", HasOpenedTheReward);
    EXPECT_GT(Coins(), coins);
    // A cup that waits for its server must not hold up other events.
    EXPECT_TRUE(app::CanAnotherEventBegin());
    const auto isMovedOn = [&] { return Model().Cup().CurrentStage()->Id != stage; };
    // Read before the check below: if the stage hasn't changed by then, it hadn't when the button
    // was looked at either.
    const std::string look = LookOfTheButton();
    if (!isMovedOn()) {
      EXPECT_EQ(look, "WaitingForStageResults");
    }
    Await("the next stage", isMovedOn, patience);
    // The next stage begins without trouble, and the loop then sets its own fault.
    Recover();
    BeginTheNextStage();
  }
}

TEST_F(CupStory, EachLessonComesOnceOverItsPopup) {
  Arrive({"RavUriroTournamentTutorialTournamentBegins", "RavUriroTournamentTutorialLeaderboard",
          "RavUriroTournamentTutorialStageEnded"});
  const tutorials::HintLog log;
  // A hint may need several steps, so it is followed until it is gone.
  const auto readTheHint = [this] {
    Await("a hint", SeesAHint);
    Await("it to go", [this] { return FollowAHint(); });
  };
  readTheHint();
  AcceptWithAName();
  readTheHint();
  Close<RavUriroTournamentMainPopup>();
  Score(winningTokens);
  SkipToTheResult();
  readTheHint();
  TakeTheReward();
  BeginTheNextStage();
  // A second stage ends here without a lesson. The log must hold the three texts, once and in this
  // order.
  EndTheStageWith(winningTokens);
  EXPECT_EQ(log.texts, tutorials::TextsOf({"Tutorials.Meta.Tournament.Text1", "Tutorials.Meta.Tournament.Text4",
                                           "Tutorials.Meta.Tournament.Text5"}));
}

TEST_F(CupStory, TheRegularPlayerJoinsAndTakesTheReward) {
  Arrive({"RavUriroTournamentTutorialTournamentBegins", "RavUriroTournamentTutorialLeaderboard",
          "RavUriroTournamentTutorialStageEnded"});
  // Nothing is tapped for the cup in this test. The regular player deals with whatever stands in
  // the way of the home screen, and that must be enough to join and later to collect.
  WaitUntilHomeIsFree();
  WinTheNextLevel();
  WaitUntilHomeIsFree();
  EXPECT_GT(Model().CurrentPlayer().Value, 0);
  Score(winningTokens);
  SkipToTheResult();
  WaitUntilHomeIsFree();
  EXPECT_TRUE(Model().Record().OfStage({1}).hasCollectedReward);
}

TEST_F(CupStory, APreparedCupShowsNoPopupThatItsSettingsHaveSeen) {
  Arrive();
  Tap("CupBeginsPopup/DoneButton");
  Close<profile::PlayerNamePopup>();
  // Stage 5 is the one running on day 10, KnockOut1, and its intro counts as seen. That is why no
  // popup may open below.
  const RavUriroTournamentTestSettings settings{.ravUriroMockedCupJson = TestCupJson(),
                                                .ravUriroProgress = {.Day = 10},
                                                .ravUriroUserRank = 4,
                                                .stageRecords = {{.id = {5}, .hasSeenStageIntroPopup = true}}};
  // Prepared data is refused until the custom play mode has been switched on.
  EXPECT_THROW(MockedCupApi::CreateFromCustomPlayData(settings), base::InvalidOperationError);
  devtools::UseRavUriroTournamentCustomPlayMode = true;
  devtools::CustomPlayModeSettings::UseCustomPlayModeInitializer = true;
  const base::Subscription preparing = InitializePlayMode(settings);
  Finish(Model().Init(MockedCupApi::CreateFromCustomPlayData(settings)));
  Finish(Model().TryTriggerMetaFlow());
  Run(2);
  EXPECT_FALSE(SeesAnyPopup());
  EXPECT_EQ(StageName(), "KnockOut1");
  EXPECT_EQ(Model().CurrentPlayer().Value, 1500);

  sdk::Control().StartRecording();
  RestartInPlace();
  // In the custom play mode a restart doesn't read the player's data from the server. With the
  // cup's switch off it does so again, in the same recording.
  EXPECT_EQ(CallsTo("OstrelAllPlayerDataApi.get"), 0u);
  devtools::UseRavUriroTournamentCustomPlayMode = false;
  RestartInPlace();
  EXPECT_GT(CallsTo("OstrelAllPlayerDataApi.get"), 0u);
}

}  // namespace
}  // namespace cup
