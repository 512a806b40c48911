// A server that is away, fails or is late.

#include <gmock/gmock.h>

#include "contracts/settings.h"
#include "engine/testing/finger.h"
#include "features/teams/guilds/guilds_service.h"
#include "features/teams/screens/team_browsing.h"
#include "features/teams/team_service.h"
#include "features/teams/testing/team_story.h"
#include "features/teams/testing/team_walks.h"
#include "framework/calendar/delayed_callback_service.h"
#include "sdk/host/identity_provider.h"
#include "sdk/host/ystra_service.h"

namespace teams {
namespace {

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
                           "OstrelExtendedTeamsApi.getTeamMembersFromCuids",
                           "OstrelExtendedTeamsApi.pollTeamActivityFeed",
                           "OstrelGroupRequestApi.getRequests",
                           "OstrelGroupRequestApi.createRequest",
                           "OstrelGroupRequestApi.fulfillRequest",
                           "OstrelGroupRequestApi.claim",
                           "OstrelPlayerProfileApi.getPlayerProfiles",
                           "OstrelAllPlayerDataApi.updatePlayerName"};

class TeamsInTrouble : public TeamStory {
 protected:
  TeamsInTrouble() { StartWithAName(); }

  // By what a player can reach.
  void GetHome() {
    WaitForTheServer();
    CloseThePopups();
    EXPECT_FALSE(IsInputBlocked());
    EXPECT_TRUE(CanTap("TeamButton/Dish"));
    PassTime(base::TimeSpan::FromDays(1));
  }

  static void CloseThePopups() {
    AwaitOnScreen("for the popups to go", [] {
      if (!TapIfThere("ActionButton") && !TapIfThere("CloseButton")) engine::Finger::Tap(engine::Vec2(2, 300));
      return !ui::PopupManager::Instance().HasActivePopups();
    });
    Run(0.3f);
  }

  // A walk passes over what it cannot tap, so this shows that it has got anywhere.
  static int64_t CountOf(const std::string& name) {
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
    sdk::Control().Inject(call, {.slowFrames = 200, .times = 1});
    const base::Task<TeamPtr> fetch = Services::Teams().FetchCurrentPlayerTeam();
    Run(0.1f);
    RestartInPlace();
    Run(4);
    EXPECT_NE(fetch.Status(), base::TaskStatus::Succeeded);
  }
}

TEST_F(TeamsInTrouble, WhoJoinsSeesTheirTeamThoughItsNamesCannotBeFetched) {
  constexpr char getNames[] = "OstrelExtendedTeamsApi.getTeamMembersFromCuids";
  sdk::Control().Inject(getNames, {.fails = true, .times = 1});
  Join(cupcakeCrew);
  Run(1);
  EXPECT_NE(Services::Teams().CurrentPlayerTeam()->Members.front().Name, "");
  Finish(Services::Teams().LeaveTeam(cupcakeCrew));

  Tap("TeamButton/Dish");
  Tap("ViewButton");
  WaitForTheServer();
  sdk::Control().Inject(getNames, {.fails = true});
  Tap("TeamDetailsPopup/JoinButton");
  WaitToSee("Pip joined the team");
}

TEST_F(TeamsInTrouble, PopupsMayBeSweptAwayWhileAnyAnswerIsTwoSecondsLate) {
  for (const Taps& round : rounds) {
    for (auto last = round.begin(); last != round.end(); ++last) {
      SCOPED_TRACE(*last);
      Walk({round.begin(), last});
      for (const char* call : calls) sdk::Control().Inject(call, {.slowFrames = 120, .times = 1});
      Try(*last);
      Run(0.2f);
      ui::PopupManager::Instance().CloseAll();
      for (const char* call : calls) sdk::Control().Inject(call, {.times = 0});
      Run(2.5f);
      GetHome();
    }
  }
  for (const char* call : calls) EXPECT_GT(CountOf(call), 0) << call;
}

class LongSanitizedTeams : public TeamsInTrouble, public testing::WithParamInterface<const char*> {};

TEST_P(LongSanitizedTeams, ACallThatFailsLeavesNobodyStuck) {
  int64_t failures = 0;
  for (const Taps& round : rounds) {
    for (auto first = round.begin(); first != round.end(); ++first) {
      SCOPED_TRACE(*first);
      Walk({round.begin(), first});
      sdk::Control().Inject(GetParam(), {.fails = true});
      failures -= CountOf(GetParam());
      Walk({first, round.end()});
      failures += CountOf(GetParam());
      sdk::Control().Inject(GetParam(), {.times = 0});
      GetHome();
    }
    Walk(round);
    GetHome();
  }
  EXPECT_GT(failures, 0);
}

INSTANTIATE_TEST_SUITE_P(LongCalls, LongSanitizedTeams, testing::ValuesIn(calls));

}  // namespace
}  // namespace teams
