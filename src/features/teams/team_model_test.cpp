/*
 * Checks the rules of the team model and the mapping from server data to it, without any screen.
 * The first tests call plain functions on teams built by hand, and one goes through the mock
 * service. The TeamMapping tests run messages, guilds and requests through the mapping, with mock
 * requests and users and a fixed present time, and look at what survives.
 */
#include <gmock/gmock.h>

#include "engine_support/testing/game_fixture.h"
#include "features/teams/guilds/team_mapping.h"
#include "features/teams/player_profile/player_profile_service.h"
#include "features/teams/testing/team_mocks.h"

namespace teams {
namespace {

using testing::ElementsAre;
using enum TeamMemberRole;

// Role goes before level: admin 4 at level 95 beats admin 2 at level 80, and member 3 is passed
// over despite level 120. Once both admins are members, 3 wins. An owner alone has no successor, a
// result that leaving a team has to handle.
TEST(TeamModel, TheBestAdminFollowsTheOwnerAndWithoutAdminsTheBestMember) {
  Team team{.Members = {{{1}, "", 200, Owner}, {{2}, "", 80, Admin}, {{3}, "", 120, Member}, {{4}, "", 95, Admin}}};
  EXPECT_EQ(CalculateNextOwner(team)->Id.Value, 4);
  team.Members[1].Role = team.Members[3].Role = Member;
  EXPECT_EQ(CalculateNextOwner(team)->Id.Value, 3);
  team.Members.resize(1);
  EXPECT_FALSE(CalculateNextOwner(team));
}

// Level 55 ranks first, and the two at level 40 follow in list order as 2 and 3. Rank 0 stands for
// somebody who is not in the team.
TEST(TeamModel, MembersOfOneLevelKeepTheirOrder) {
  const Team team{.Members = {{{1}, "", 40}, {{2}, "", 55}, {{3}, "", 40}}};
  EXPECT_THAT((std::vector{team.Rank({2}), team.Rank({1}), team.Rank({3}), team.Rank({4})}), ElementsAre(1, 2, 3, 0));
}

// Times are in seconds and each limit belongs to the nearer status: exactly 86'400 seconds ago is
// still 1, one second more is 2. A time slightly in the future, as from a clock that runs ahead,
// counts as 1.
TEST(TeamModel, ActivityIsToldInDaysAndWeeks) {
  constexpr int64_t now = 2'000'000;
  const std::pair<int64_t, int> cases[] = {
      {now + 5, 1}, {now - 86'400, 1}, {now - 86'401, 2}, {now - 604'800, 2}, {now - 604'801, 3}, {now - 1'209'601, 4},
      {0, 5}};
  for (const auto& [then, status] : cases) EXPECT_EQ(static_cast<int>(ParticipationStatus(then, now)), status) << then;
}

TEST(TeamModel, MockTeamsMakeThePlayerTheirOwnerWhenAsked) {
  // The fixed seed makes the generated teams the same in each run, which the name below relies on.
  base::Random random(3);
  const MockDuvedodozUsers users;
  const auto service = TeamServiceMocksFactory::CreateMockTeamService(random, Owner, users, 30);
  EXPECT_EQ(service->FetchSuggestedTeams().Result().back()->Name, "Royal Hearts");
  EXPECT_TRUE(service->CurrentPlayerTeam()->IsOwner(service->CurrentPlayer().Id));
  EXPECT_EQ(service->FetchTeamFeed().Result().Activities.size(), 30u);
  service->HasInternetConnection = false;
  // Being offline shows as a failed task, not as an empty list.
  EXPECT_TRUE(service->FetchSuggestedTeams().Error());
}

class TeamMapping : public engine_support::GameTest {
 protected:
  using Message = TeamActivityFeedMessageDto;

  // Returns the ids of the messages that the mapping kept, in feed order, so a test can name the
  // survivors.
  std::vector<int64_t> IdsShownOf(const std::vector<Message>& messages) const {
    std::vector<int64_t> ids;
    const TeamFeed feed = ToTeamFeed(messages, requests, users, now);
    for (const TeamFeedActivity& activity : feed.Activities) ids.push_back(activity.FeedActivityId.Value);
    return ids;
  }

  const base::DateTime now = base::DateTime::Utc(2026, 1, 8);
  MockTeamResourceRequestService requests;
  MockDuvedodozUsers users;
};

// One bad message must not cost the rest of the feed. Gift 1 is exactly a week old and stays, gift
// 2 is a millisecond older and goes. Messages 5 and 6 lack the part that their operation needs,
// and 9 has an unknown operation. Both requests have expired, but 8 stays because three helps were
// claimed.
TEST_F(TeamMapping, AMessageThatIsStaleHiddenOrMalformedCostsOnlyItself) {
  using Parameters = CustomOperationParametersDto;
  using Reference = GroupRequestFeedMessageDto;
  const int64_t aWeekAgo = now.AddDays(-7).ToUnixMilliseconds();
  requests.WithRequests({{.RequestId = {1}, .Status = RequestStatus::EXPIRED},
                         {.RequestId = {2}, .AmountClaimed = 3, .Status = RequestStatus::EXPIRED}});
  const std::vector<Message> messages{
      {1, aWeekAgo, 9},
      {2, aWeekAgo - 1, 9},
      {3, 0, 15, 0, 0, Parameters{.operationCardBackId = 110182}},
      {4, 0, 15, 0, 0, Parameters{.operationCardBackId = 110183}},
      {5, 0, 14},
      {6, 0, 11},
      {7, 0, 11, 0, 0, {}, Reference{1}},
      {8, 0, 11, 0, 0, {}, Reference{2}},
      {9, 0, 99},
      {10, 0, 25},
      {11, 0, 4},
  };
  EXPECT_THAT(IdsShownOf(messages), ElementsAre(1, 4, 8, 10, 11));

  // Each switch removes its own kind: the meta events 4 and 10, the gift 1 and the request 8. The
  // message about joining depends on none of them.
  Settings::TeamService().feedMetaEventsEnabled = false;
  Settings::TeamService().feedSeasonPassGiftEnabled = false;
  Settings::CoinRequest().featureEnabled = false;
  EXPECT_THAT(IdsShownOf(messages), ElementsAre(11));
}

// The first "icon" decides, and being unreadable it leaves 0 even though a readable one follows.
// The chat id beside it is still taken.
TEST_F(TeamMapping, APropertyThatIsNoNumberCostsOnlyItself) {
  const native::GuildsGuild guild{
      .GuildId = 5, .Name = "Bees", .Properties = {{"icon", "x"}, {"chatId", "12"}, {"icon", "3"}}};
  const Team team = ToTeam(guild, users);
  EXPECT_EQ(team.Icon, 0);
  EXPECT_EQ(team.ChatId.Value, 12);

  OstrelGroupRequestDto request;
  request.properties->push_back({"CREATED_TIME", "99999999999999999"});
  EXPECT_FALSE(ToTeamResourceRequest(request, {5}, users));
}

}  // namespace
}  // namespace teams
