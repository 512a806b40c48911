// A server that is away, fails or is late.

#include <gmock/gmock.h>

#include "app/testing/other_events.h"
#include "contracts/economy/rewards_service.h"
#include "contracts/settings.h"
#include "engine/testing/finger.h"
#include "features/teams/guilds/guilds_service.h"
#include "features/teams/requests/team_resource_request_service.h"
#include "features/teams/screens/team_browsing.h"
#include "features/teams/screens/team_feed_popup.h"
#include "features/teams/team_service.h"
#include "features/teams/testing/team_story.h"
#include "features/teams/testing/team_walks.h"
#include "framework/calendar/delayed_callback_service.h"
#include "rewards/popup/rewards_popup.h"
#include "sdk/host/identity_provider.h"
#include "sdk/host/ystra_service.h"

namespace teams {
namespace {

constexpr char getNames[] = "OstrelExtendedTeamsApi.getTeamMembersFromCuids";
constexpr char getRequests[] = "OstrelGroupRequestApi.getRequests";

// Three of the tests below demand that each of these was really called, so a name that no round
// reaches makes them fail.
constexpr std::array calls{"guilds.request_common_guild_settings",
                           "guilds.request_my_guild",
                           "guilds.request_guild",
                           "guilds.suggest_guilds",
                           "guilds.search_guilds",
                           "guilds.join_guild",
                           "guilds.create_guild",
                           "guilds.leave_guild",
                           "guilds.kick_member",
                           "guilds.change_member_status",
                           "guilds.transfer_ownership",
                           getNames,
                           "OstrelExtendedTeamsApi.pollTeamActivityFeed",
                           getRequests,
                           "OstrelGroupRequestApi.createRequest",
                           "OstrelGroupRequestApi.fulfillRequest",
                           "OstrelGroupRequestApi.claim",
                           "OstrelPlayerProfileApi.getPlayerProfiles",
                           "OstrelAllPlayerDataApi.updatePlayerName"};

// Stands where the seconds of lateness would, so 0 means a failure and not an answer in time.
constexpr int failsOnce = 0;

// Trouble can outlast the step that asked for it, so a test takes it away before it expects things
// to go right again.
class TeamsInTrouble : public TeamStory {
 protected:
  TeamsInTrouble() { StartWithAName(); }

  // By what a player can reach.
  void GetHome() {
    // The wait comes first, as popups can be tapped away only once the input is free.
    WaitForTheServer();
    CloseThePopups();
    EXPECT_FALSE(IsInputBlocked());
    EXPECT_TRUE(CanTap("TeamButton/Dish"));
    // Whoever calls this goes on with a clock that is a day further, not just with a screen free
    // of popups.
    PassTime(base::TimeSpan::FromDays(1));
  }

  static void CloseThePopups() {
    AwaitOnScreen("for the popups to go", [] {
      // The condition is also the action: each try makes one tap, on the action button, else on
      // the close button, else on a bare point for popups that offer neither, and then asks
      // whether a popup is left.
      if (!TapIfThere("ActionButton") && !TapIfThere("CloseButton")) engine::Finger::Tap(engine::Vec2(2, 300));
      return !ui::PopupManager::Instance().HasActivePopups();
    });
    Run(0.3f);
  }

  // The call fails once, or answers so late.
  static void Suffer(const std::string& call, int secondsLate) {
    constexpr int framesASecond = 60;
    const bool fails = secondsLate == failsOnce;
    // Five seconds late become 300 slow frames. A failure is used up by one call, while lateness
    // holds until Heal.
    sdk::Control().Inject(call, {.slowFrames = secondsLate * framesASecond, .fails = fails, .times = fails ? 1 : -1});
  }
  // Needed after a failure too, which stays in wait if no call has met it.
  static void Heal(const std::string& call) { sdk::Control().Inject(call, {.times = 0}); }

  // The last run of 0.6 seconds is part of the result, so even a tap that asks the server nothing
  // takes about that long.
  static double SecondsUntilFreeAfter(const std::function<void()>& tap) {
    constexpr float patience = 90;
    constexpr float untilThePopupAsks = 0.6f;
    const base::DateTime before = base::Clock::UtcNow();
    tap();
    // A popup that has just opened may ask the server in its turn and block the input again. So
    // the input has to be free still after 0.6 seconds, or the wait begins anew.
    do {
      Await("the server", [] { return !IsInputBlocked(); }, patience);
      Run(untilThePopupAsks);
    } while (IsInputBlocked());
    return (base::Clock::UtcNow() - before).TotalSeconds();
  }

  // Allows three visits, since trouble may spoil one, and stops at the first that has paid. The
  // check at the end is for equality, so paying twice fails just as paying nothing does.
  void VisitTheTeamUntilItHasPaid(int64_t coins, const std::function<void()>& act) {
    const int64_t expected = Coins() + coins;
    for (int visit = 0; visit < 3 && Coins() < expected; ++visit) {
      SecondsUntilFreeAfter([] { Tap("TeamButton/Dish"); });
      SecondsUntilFreeAfter(act);
      if (SeesPopup<rewards::RewardsPopup>()) TakeTheRewards();
      CloseThePopups();
    }
    EXPECT_EQ(Coins(), expected);
  }

  // A walk passes over what it cannot tap, so this shows that it has got anywhere.
  static int64_t CountOf(const std::string& name) {
    // Matches the name of the call or one of its arguments, so a method that is named inside a
    // more general call counts as well.
    return std::ranges::count_if(sdk::Control().Calls(), [&](const sdk::RecordedCall& call) {
      return call.name == name || std::ranges::count(call.arguments, name) > 0;
    });
  }
};

TEST_F(TeamsInTrouble, OfflineTheButtonSaysSoAndTheProfileStillOpens) {
  Quit();
  Launch({"-simulateOffline"});
  Tap("TeamButton/Dish");
  WaitToSee("Offline");
  GetHome();
  Walk(rounds[2]);
  EXPECT_TRUE(Sees("Pip's profile"));
  GetHome();
}

TEST_F(TeamsInTrouble, WithSimulatedDelayAnswersComeLate) {
  GuildsServiceWithSimulatedDelay slow(Services::GetService<framework::IDelayedCallbackService>(),
                                       Services::GetService<sdk::IYstraService>(), Services::Identity());
  engine::StartRoutine(slow.Initialize());
  Await("the service", [&] { return slow.IsInitialized(); });
  // With a delay of 2 seconds nothing may be there after 1.9, and both answers must be there after
  // 2.2. They are asked for together, so the delays have to run side by side and not add up to 4.
  Settings::Get<framework::DelayedCallbackServiceSettings>().delay = 2;
  const auto guild = slow.RequestGuild(cupcakeCrew.Value);
  const auto users = slow.GetTeamMemberDtoFromCuids({500'001});
  Run(1.9f);
  EXPECT_FALSE(guild.IsDone() || users.IsDone());
  Run(0.3f);
  EXPECT_EQ(guild.Result().Name, "Cupcake Crew");
  EXPECT_EQ(users.Result().size(), 1u);
}

TEST_F(TeamsInTrouble, AnAnswerThatOutlivesARestartReachesNobody) {
  Join(cupcakeCrew);
  for (const char* call : {"guilds.request_my_guild", "json_rpc.invoke"}) {
    // 200 frames are a good 3 seconds at 60 a second. The restart after 0.1 comes well before the
    // answer, and the 4 seconds that follow leave it time to arrive.
    sdk::Control().Inject(call, {.slowFrames = 200, .times = 1});
    const base::Task<TeamPtr> fetch = Services::Teams().FetchCurrentPlayerTeam();
    Run(0.1f);
    RestartInPlace();
    Run(4);
    // The old task may fail or stay unfinished, but it must not succeed.
    EXPECT_NE(fetch.Status(), base::TaskStatus::Succeeded);
  }
}

TEST_F(TeamsInTrouble, ALateAnswerFromBeforeAChangeOfTeamsDoesNotUndoIt) {
  // Starts a fetch with one answer held back, changes the membership meanwhile, and tells which
  // team the player is in once that fetch is over. An empty id means none.
  const auto teamAfter = [](const char* lateCall, const std::function<void()>& change) {
    sdk::Control().Inject(lateCall, {.slowFrames = 200, .times = 1});
    const base::Task<TeamPtr> fetch = Services::Teams().FetchCurrentPlayerTeam();
    Run(0.5f);
    change();
    // Shows that the change has really overtaken the fetch; otherwise the test could pass with
    // nothing late.
    EXPECT_FALSE(fetch.IsDone());
    Finish(fetch);
    return Services::Teams().IsCurrentPlayerInTeam() ? Services::Teams().CurrentPlayerTeam()->Id : base::Id();
  };
  const auto leave = [](base::Id team) { Finish(Services::Teams().LeaveTeam(team)); };
  // The three steps build on each other: from no team to cupcakeCrew, from there to teamOfThree,
  // and from that to none. The middle one holds back the names instead of the guild.
  EXPECT_EQ(teamAfter("guilds.request_my_guild", [] { Join(cupcakeCrew); }), cupcakeCrew);
  const auto changeTeams = [&] {
    leave(cupcakeCrew);
    Join(teamOfThree);
  };
  EXPECT_EQ(teamAfter(getNames, changeTeams), teamOfThree);
  EXPECT_EQ(teamAfter("guilds.request_my_guild", [&] { leave(teamOfThree); }), base::Id());
}

TEST_F(TeamsInTrouble, WhoJoinsSeesTheirTeamThoughItsNamesCannotBeFetched) {
  sdk::Control().Inject(getNames, {.fails = true, .times = 1});
  Join(cupcakeCrew);
  Run(1);
  // The first member must have some name although the call for names has failed; which one does
  // not matter here.
  EXPECT_NE(Services::Teams().CurrentPlayerTeam()->Members.front().Name, "");
  Finish(Services::Teams().LeaveTeam(cupcakeCrew));

  Tap("TeamButton/Dish");
  Tap("ViewButton");
  WaitForTheServer();
  // Comes after the wait, so that it hits what joining asks for and not the popup that shows the
  // team.
  sdk::Control().Inject(getNames, {.fails = true});
  Tap("TeamDetailsPopup/JoinButton");
  WaitToSee("Pip joined the team");
}

TEST_F(TeamsInTrouble, PopupsMayBeSweptAwayWhileAnyAnswerIsTwoSecondsLate) {
  for (const Taps& round : rounds) {
    // Walks the round anew up to each of its taps. For taps A, B and C it tries A, then A and B,
    // then all three, and only the last tap of each walk meets late answers.
    for (auto last = round.begin(); last != round.end(); ++last) {
      SCOPED_TRACE(*last);
      Walk({round.begin(), last});
      for (const char* call : calls) sdk::Control().Inject(call, {.slowFrames = 120, .times = 1});
      Try(*last);
      // The answers take 120 frames, or 2 seconds, so the popups vanish while they are on their
      // way. The 2.5 seconds below let them arrive with the popups gone.
      Run(0.2f);
      ui::PopupManager::Instance().CloseAll();
      // Clears the delays that this tap has not used up, lest they hit the next walk.
      for (const char* call : calls) sdk::Control().Inject(call, {.times = 0});
      Run(2.5f);
      GetHome();
    }
  }
  for (const char* call : calls) EXPECT_GT(CountOf(call), 0) << call;
}

TEST_F(TeamsInTrouble, AScreenShowsWhatTheLastOneHasJustFetched) {
  Join(cupcakeCrew);
  for (const char* call : {"guilds.request_my_guild", getRequests, getNames}) {
    Suffer(call, 5);
    const double waited = SecondsUntilFreeAfter([] { Tap("TeamButton/Dish"); });
    EXPECT_TRUE(SeesPopup<TeamFeedPopup>());
    // One answer is 5 seconds late, so 7 leaves room for a single wait; two in a row would take
    // 10.
    EXPECT_LT(waited, 7) << call;
    Heal(call);
    CloseThePopups();
  }
}

// One of the calls, which fails once, and then answers 1, 5 and 20 seconds late.
class LongLateTeams : public TeamsInTrouble, public testing::WithParamInterface<const char*> {
 protected:
  static constexpr std::array troubles{failsOnce, 1, 5, 20};
};

TEST_P(LongLateTeams, NobodyWaitsForMoreThanOneAnswerAndOtherEventsBegin) {
  constexpr int secondsWithoutTrouble = 3;
  for (const int trouble : troubles) {
    SCOPED_TRACE(trouble);
    for (const Taps& round : rounds) {
      Suffer(GetParam(), trouble);
      // Also shows that the round before has left nothing open that would keep other events away.
      EXPECT_TRUE(app::CanAnotherEventBegin());
      for (const char* control : round) {
        ScrollTo(control);
        // The limit is 8 seconds for an answer 5 late, where two in a row would take 10, and 23
        // for one 20 late. After a failure just the 3 seconds are left. Scrolling is not part of
        // the measured time.
        EXPECT_LT(SecondsUntilFreeAfter([control] { Try(control); }), trouble + secondsWithoutTrouble) << control;
        if (SeesPopup<rewards::RewardsPopup>()) TakeTheRewards();
      }
      Heal(GetParam());
      GetHome();
    }
  }
  EXPECT_GT(CountOf(GetParam()), 0);
}

TEST_P(LongLateTeams, AHelpAndARequestPayOnceWithinTheNextVisits) {
  ITeamResourceRequestService& requests = Services::TeamResourceRequests();
  Join(cupcakeCrew);
  for (const int trouble : troubles) {
    SCOPED_TRACE(trouble);
    const TeamFeedActivity plea = PassTimeUntilTheFeedHas(IsAPlea);
    Suffer(GetParam(), trouble);
    const auto help = [&] {
      // A visit whose feed has not opened gives no help, and a later one then tries again.
      if (CanTap("TeamFeedPopup/InfoButton")) TapInTheFeed(plea, "HelpButton");
    };
    VisitTheTeamUntilItHasPaid(requests.CoinRequestAppreciationCoins().Amount, help);

    Heal(GetParam());
    // The request is sent in good health, so that only collecting its reward meets the trouble.
    Finish(requests.SendCoinRequest(cupcakeCrew));
    PassTime(base::TimeSpan::FromHours(2));
    Suffer(GetParam(), trouble);
    // The factor 5 equals the default of numRespondersPerRequest, one reward for each who answers.
    // Nothing is tapped in the feed: the visit alone has to bring the coins.
    VisitTheTeamUntilItHasPaid(5 * requests.CoinRequestCompleteRewardCoins().Amount, [] {});
    Heal(GetParam());
    PassTime(base::TimeSpan::FromDays(1));
  }
}

// Each of the 19 calls goes through both tests, which makes 38, and each of these gets a fixture
// of its own.
INSTANTIATE_TEST_SUITE_P(Calls, LongLateTeams, testing::ValuesIn(calls));

class LongSanitizedTeams : public TeamsInTrouble, public testing::WithParamInterface<const char*> {};

TEST_P(LongSanitizedTeams, ACallThatFailsLeavesNobodyStuck) {
  int64_t failures = 0;
  for (const Taps& round : rounds) {
    // The failing starts at each tap in turn: for A, B and C it spoils all three, then B and C,
    // then C alone. The taps before it are walked in good health.
    for (auto first = round.begin(); first != round.end(); ++first) {
      SCOPED_TRACE(*first);
      Walk({round.begin(), first});
      sdk::Control().Inject(GetParam(), {.fails = true});
      // Subtracting the count before the spoilt walk and adding the one after it leaves the calls
      // made in between: 4 before and 7 after add 3. Calls from healthy walks thus cannot hide
      // that the failure was never met.
      failures -= CountOf(GetParam());
      Walk({first, round.end()});
      failures += CountOf(GetParam());
      sdk::Control().Inject(GetParam(), {.times = 0});
      GetHome();
    }
    // The round is walked once more without trouble, outside the count.
    Walk(round);
    GetHome();
  }
  EXPECT_GT(failures, 0);
}

INSTANTIATE_TEST_SUITE_P(LongCalls, LongSanitizedTeams, testing::ValuesIn(calls));

}  // namespace
}  // namespace teams
