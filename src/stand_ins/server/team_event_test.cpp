/*
 * Tests the team event through the server's public methods, with one real player among made-up
 * teams. `Join` picks the team that `Register` and `Records` then use, and `now` is both the clock
 * of each call and, mostly, the id of the event. Scores of mates therefore change just by moving
 * `now`.
 */
#include <fmt/format.h>
#include <fmt/ranges.h>
#include <gmock/gmock.h>

#include <numeric>

#include "stand_ins/server/players.h"
#include "stand_ins/server/population.h"
#include "stand_ins/server/server.h"

namespace stand_ins {
namespace {

using base::JsonValue;

constexpr int64_t player = 1;
constexpr int64_t day = 24 * 3600;
constexpr int64_t monday = 1'748'822'400;

class TeamEventServer : public testing::Test {
 protected:
  TeamEventServer() { Players(server.Db()).Create(player); }

  JsonValue Call(const std::string& method, const std::string& parameters) {
    // `now` is in seconds, like event ids, while the server takes milliseconds.
    return JsonValue::Parse(server.Call(method, parameters, {.coreUserId = player, .nowMs = now * 1000}));
  }

  void Join(int64_t id) {
    team = id;
    Call("Guilds.join", fmt::format("[{}]", team));
  }

  void Register(int64_t eventId) {
    // Team ids count from 1 and the list from 0.
    std::vector<int64_t> ids = MadeUpTeams().at(static_cast<size_t>(team - 1)).members;
    ids.push_back(player);
    Call("OstrelBubbleGumApi.setBubbleGumEvent",
         fmt::format(R"([{{"eventId":{},"guildId":{},"teamIds":[{}]}}])", eventId, team, fmt::join(ids, ",")));
  }

  std::vector<JsonValue> Records() {
    const std::string request = fmt::format(R"([{{"guildId":{}}}])", team);
    return Call("OstrelBubbleGumApi.getBubbleGumDataByGuildId", request)["teamMembersEvents"].Items();
  }

  void Upload(const std::string& record) {
    Call("OstrelAllPlayerDataApi.updateAllPlayerDataIgnoringNulls",
         R"([{"bubbleGumPlayerDataDtoList":[)" + record + "]}]");
  }

  Server server{"", std::filesystem::read_symlink("/proc/self/exe").parent_path() / "assets/server"};
  int64_t now = monday;
  int64_t team = 1;
};

TEST_F(TeamEventServer, TheMatesOfAnyLargeTeamStopShortOfTheLastChest) {
  int largeTeams = 0;
  for (int64_t id = 1; id <= std::ssize(MadeUpTeams()); ++id) {
    const size_t mates = MadeUpTeams()[static_cast<size_t>(id - 1)].members.size();
    // Takes the first four teams with 19 to 29 mates.
    if (mates < 19 || mates > 29 || ++largeTeams > 4) continue;
    // A week of its own for each team, so the player's record from the team before is not in the
    // way.
    now = monday + id * 7 * day;
    Join(id);
    Register(now);
    for (const JsonValue& record : Records()) EXPECT_EQ(record["score"].AsInteger(), 0);
    // Five days are past the three of the window, so all mates have reached their goals.
    now += 5 * day;
    std::vector<int64_t> scores;
    for (const JsonValue& record : Records()) scores.push_back(record["score"].AsInteger());
    // The tolerance is for the rounding of each goal.
    EXPECT_NEAR(static_cast<double>(std::reduce(scores.begin(), scores.end())), 420, 6);
    EXPECT_EQ(std::ranges::max(scores), 45);
    // With 19 mates, two are idle, and the player has collected nothing either.
    EXPECT_GE(std::ranges::count(scores, 0), 3);
    Call("Guilds.leave", fmt::format("[{}]", id));
  }
  EXPECT_GT(largeTeams, 0);
}

TEST_F(TeamEventServer, UploadsMergeByEventAndFiveEventsAreKeptForMembersOnly) {
  // Both calls are refused before the player has joined.
  EXPECT_THROW(Records(), RpcError);
  EXPECT_THROW(Register(monday), RpcError);
  Join(1);
  Register(monday);
  Upload(fmt::format(R"({{"eventId":{},"score":30,"claimedMilestones":[1]}})", monday));
  // The lower score must not replace the 30, but its chest is added to the one already claimed.
  Upload(fmt::format(R"({{"eventId":{},"score":20,"claimedMilestones":[0]}})", monday));
  // Registering again must not reset the record.
  Register(monday);
  // A cleared record: it adds a finish, but no second record.
  Upload(R"({"eventId":0,"score":0,"finishRewardsClaimedEventIds":[5]})");
  const JsonValue own = Call("OstrelAllPlayerDataApi.getAllPlayerData", "[]")["bubbleGumPlayerDataDtoList"];
  ASSERT_EQ(own.Items().size(), 1u);
  EXPECT_EQ(own[0]["score"].AsInteger(), 30);
  EXPECT_EQ(own[0]["claimedMilestones"].ToString(), "[0,1]");
  EXPECT_EQ(own[0]["finishRewardsClaimedEventIds"].ToString(), "[5]");

  // These make six events with the first, so the one of `monday` is dropped and the next week's
  // comes first.
  for (int week = 1; week <= 5; ++week) Register(now += 7 * day);
  EXPECT_EQ(Records().front()["eventId"].AsInteger(), monday + 7 * day);
}

}  // namespace
}  // namespace stand_ins
