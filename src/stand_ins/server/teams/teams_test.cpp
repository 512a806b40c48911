/*
 * Drives a whole server through its RPC methods, with parameters and answers as JSON, and judges
 * it mostly by what those answers say. TeamWorld holds one server, four players and a clock that
 * stands still until a test moves it; each call carries that time along. What the made-up members
 * did in between shows up only with a later call, so tests move the clock first and ask
 * afterwards. The fixture gives each test a world of its own, and one test builds a second world
 * to compare with.
 */
#include <fmt/format.h>
#include <gmock/gmock.h>

#include <ctime>
#include <set>

#include "stand_ins/server/players.h"
#include "stand_ins/server/population.h"
#include "stand_ins/server/profiles.h"
#include "stand_ins/server/server.h"

namespace stand_ins {
namespace {

using base::JsonValue;
using testing::AllOf;
using testing::Ge;
using testing::Le;

constexpr int64_t minute = 60'000;
constexpr int64_t hour = 60 * minute;
constexpr int64_t day = 24 * hour;
constexpr int64_t player = 1;
// Team ids follow the order of the made-up teams in a new database. This one has all thirty places
// taken; the one below has three members. The first test checks both.
constexpr int64_t fullTeam = 31;
constexpr int64_t teamOfThree = 33;

// A server, at noon of some day.
struct TeamWorld {
  // Players 1 to 4 exist before the first call. The tests use 99 for somebody the server doesn't
  // know.
  TeamWorld() {
    for (int64_t id = 1; id <= 4; ++id) Players(server.Db()).Create(id);
  }

  JsonValue Call(const std::string& method, const std::string& parameters = "[]", int64_t caller = player) {
    return JsonValue::Parse(server.Call(method, parameters, {.coreUserId = caller, .nowMs = now}));
  }
  // 0 if it was done.
  int64_t RefusalOf(const std::string& method, const std::string& parameters, int64_t caller = player) {
    // Methods refuse in three ways. A resultCodeId counts from one, so 1 means done and gives 0,
    // and 4 gives 3. A resultCode is taken as it is, and a thrown error gives its own code. An
    // answer with neither field counts as done.
    try {
      const JsonValue answer = Call(method, parameters, caller);
      if (answer.Find("resultCodeId")) return answer["resultCodeId"].AsInteger() - 1;
      return answer.Find("resultCode") ? answer["resultCode"].AsInteger() : 0;
    } catch (const RpcError& error) {
      return error.code;
    }
  }

  void Join(int64_t team, int64_t who = player) { Call("Guilds.join", fmt::format("[{}]", team), who); }
  int64_t Found(const std::string& name) { return Call("Guilds.create", "[" + Details(name) + "]")["id"].AsInteger(); }
  int64_t SizeOf(int64_t team) { return std::ssize(Call("Guilds.get", fmt::format("[{}]", team))["members"].Items()); }
  // Tests take the last item as the latest message.
  std::vector<JsonValue> FeedOf(int64_t team) {
    return Call("OstrelExtendedTeamsApi.pollTeamActivityFeed", fmt::format("[{}, -1, 1000]", team))["messages"].Items();
  }
  // Asks for five. The request has no id yet, hence the 0; the answer brings the one that later
  // calls need.
  int64_t Ask(int64_t team, int64_t who = player) {
    return Call("OstrelGroupRequestApi.createRequest", OnRequest(team, 0, 5), who)["groupRequestDto"]["id"].AsInteger();
  }
  // An empty value if the team's answer doesn't list the request.
  JsonValue RequestOf(int64_t team, int64_t id) {
    const JsonValue answer = Call("OstrelGroupRequestApi.getRequests", fmt::format(R"([{{"externalId":{}}}])", team));
    for (const JsonValue& request : answer["requests"].Items()) {
      if (request["id"].AsInteger() == id) return request;
    }
    return {};
  }

  static std::string Details(const std::string& name) {
    return fmt::format(R"({{"name":"{}","description":"Hello","icon":"3"}})", name);
  }
  // Creating, helping and claiming share this form. The amount is what is asked for, given or
  // claimed in turn.
  static std::string OnRequest(int64_t team, int64_t id, int amount) {
    return fmt::format(R"([{{"context":{{"externalId":{}}},"type":1,"id":{},"amount":{}}}])", team, id, amount);
  }

  // The assets are looked for beside the test program itself, so the directory it is started from
  // doesn't matter.
  Server server{"", std::filesystem::read_symlink("/proc/self/exe").parent_path() / "assets/server"};
  int64_t now = base::DateTime::Utc(2026, 1, 7, 12).ToUnixMilliseconds();
};

class TeamServer : public testing::Test, public TeamWorld {};

TEST_F(TeamServer, ItsPeopleHaveNamesOfTheirOwnAndAreTheSameInEveryAnswer) {
  std::set<std::string> names;
  for (const Person& person : Population()) {
    EXPECT_TRUE(names.insert(person.name).second) << person.name;
    EXPECT_FALSE(IsRude(person.name)) << person.name;
  }
  // At most 29 leaves room for a player in each of these teams.
  for (int64_t team = 1; team <= 30; ++team) EXPECT_THAT(SizeOf(team), AllOf(Ge(20), Le(29)));
  EXPECT_EQ(SizeOf(fullTeam), 30);
  EXPECT_EQ(SizeOf(teamOfThree), 3);
  ASSERT_TRUE(FindPerson(MadeUpTeams().back().members.back() + 60)) << "Some have no team.";

  const Person& owner = *FindPerson(Call("Guilds.get", "[2]")["members"][0]["coreUserId"].AsInteger());
  // A single parameter that is a list. The unknown 99 is left out of the answer instead of failing
  // it, so two profiles come back and the player's is at index 1.
  const std::string ids = fmt::format("[[{}, 99, {}]]", owner.coreUserId, player);
  const JsonValue profiles = Call("OstrelPlayerProfileApi.getPlayerProfiles", ids);
  ASSERT_EQ(profiles.Items().size(), 2u);
  EXPECT_EQ(profiles[0]["playerCustomizationData"]["name"].AsText(), owner.name);
  EXPECT_EQ(profiles[0]["teamName"].AsText(), "Lolly League");
  EXPECT_EQ(profiles[1]["starTournamentUserStats"]["totalNumberOfCrowns"].AsInteger(), 0);
  EXPECT_EQ(Call("OstrelExtendedTeamsApi.getTeamMembersFromCuids", ids)[0]["ostrelName"].AsText(), owner.name);
}

TEST_F(TeamServer, MadeUpTeamsDescribeThemselvesInThePlayersLanguage) {
  // The environment belongs to the whole process. It is back to English before anything is
  // checked, so that later tests don't run in German.
  setenv("LC_ALL", "de_AT.UTF-8", 1);
  const JsonValue inGerman = Call("Guilds.get", "[3]");
  setenv("LC_ALL", "en_US.UTF-8", 1);
  EXPECT_EQ(inGerman["description"].AsText(), "Noch ein Level, dann ins Bett. Ehrlich.");
  EXPECT_EQ(Call("Guilds.get", "[3]")["description"].AsText(), "One more level, then bed. Honestly.");
}

TEST_F(TeamServer, TheSameClockGivesTheSameWorldHoweverOftenItIsAskedAndOneSetBackRepeatsNothing) {
  // Has its own server and clock. It gets the same join at the same time, and is then asked only
  // once, after five days.
  TeamWorld rarelyAsked;
  Join(1);
  rarelyAsked.Join(1);
  const int64_t before = std::ssize(FeedOf(1));
  // 120 calls an hour apart, against a single one in the other world. Five days fit into the week
  // that one catch-up covers at most; over a longer gap the two could rightly differ.
  for (int hours = 0; hours < 5 * 24; ++hours) {
    now += hour;
    FeedOf(1);
  }
  rarelyAsked.now = now;
  const std::vector<JsonValue> feed = FeedOf(1);
  EXPECT_TRUE(feed == rarelyAsked.FeedOf(1));
  // That is 8 to 11 messages a day.
  EXPECT_THAT(std::ssize(feed) - before, AllOf(Ge(40), Le(55)));

  // Neither the look at the earlier time nor the return may add a message, or the feeds would no
  // longer be equal.
  now -= 3 * day;
  FeedOf(1);
  now += 3 * day;
  EXPECT_TRUE(feed == FeedOf(1));

  // Of the 400 days a catch-up lives through a week at most, which bounds the new ids. Comparing
  // ids also counts messages that the feed might no longer list.
  now += 400 * day;
  EXPECT_LE(FeedOf(1).back()["id"].AsInteger() - feed.back()["id"].AsInteger(), 71);
}

TEST_F(TeamServer, WhoJoinsATeamFindsTheMembersThatEveryAnswerHasShown) {
  for (const auto& [method, parameters] :
       {std::pair("Guilds.suggest", "[false]"), {"Guilds.search", R"(["cr", false])"}, {"Guilds.get", "[7]"}}) {
    SCOPED_TRACE(method);
    const JsonValue answer = Call(method, parameters);
    // A single team answers as an object with members, the other two methods as a list, of which
    // the first team is taken.
    const JsonValue& shown = answer.Find("members") ? answer : answer[0];
    std::vector<JsonValue> members =
        Call("Guilds.join", fmt::format("[{}]", shown["id"].AsInteger()))["members"].Items();
    // Members come in the order of joining, so the newcomer is last. Without them, the list must
    // equal the one shown before in every field.
    ASSERT_EQ(members.back()["coreUserId"].AsInteger(), player);
    members.pop_back();
    EXPECT_TRUE(members == shown["members"].Items());
    // A player can be in one team only, so the next round couldn't join otherwise.
    Call("Guilds.leave", fmt::format("[{}]", shown["id"].AsInteger()));
  }
}

TEST_F(TeamServer, InTimeTheMatesTellOfEverythingAndNeverTurnOnThePlayer) {
  Join(1);
  std::set<int64_t> operations;
  for (int week = 0; week < 8; ++week) {
    now += 7 * day;
    // Collects over all visits, as no single week needs to bring every operation. A player whom
    // the mates had put out would be refused the feed here.
    for (const JsonValue& message : FeedOf(1)) operations.insert(message["teamActivityOperation"].AsInteger());
    EXPECT_THAT(SizeOf(1), AllOf(Ge(20), Le(30)));
  }
  // Others may occur as well, but none of these may be lacking after eight weeks.
  EXPECT_THAT(operations, testing::IsSupersetOf({3, 4, 9, 11, 14, 15, 17, 18, 19, 21, 22, 23, 24, 26, 27}));
}

TEST_F(TeamServer, ANewTeamFillsUpEvenWhenThePlayerHasFoundedManyBefore) {
  for (int number = 0; number < 9; ++number) {
    const int64_t team = Found(fmt::format("Team {}", number));
    now += 5 * minute;
    // The founder and at least one newcomer after five minutes.
    EXPECT_GE(SizeOf(team), 2);
    // Completes exactly two days since the founding. At least 21 members then mean twenty
    // newcomers for each team, or 180 over the nine rounds, and a person can't be in two teams at
    // once.
    now += 2 * day - 5 * minute;
    EXPECT_GE(SizeOf(team), 21);
    Call("Guilds.leave", fmt::format("[{}]", team));
  }
}

TEST_F(TeamServer, MatesHelpWithinTwoHoursAndAShortRequestWaitsForTheNextDay) {
  Join(1);
  // Team 1 has at least twenty mates, enough for the five asked for. In the team of three, the
  // other player has only three mates and can't get more than three.
  const int64_t filled = Ask(1);
  Join(teamOfThree, 2);
  const int64_t shortOne = Ask(teamOfThree, 2);
  now += 2 * hour;
  EXPECT_EQ(RequestOf(1, filled)["progress"].AsInteger(), 5);
  // The three are not to be had on the same day, although all mates had two hours to help.
  EXPECT_NE(RefusalOf("OstrelGroupRequestApi.claim", OnRequest(teamOfThree, shortOne, 3), 2), 0);

  // Two and ten hours after noon make midnight UTC, so the next day has begun and the short
  // request gives out its three.
  now += 10 * hour;
  EXPECT_EQ(RefusalOf("OstrelGroupRequestApi.claim", OnRequest(teamOfThree, shortOne, 3), 2), 0);
  // A filled request that nobody has claimed must still be there after a month.
  now += 30 * day;
  EXPECT_EQ(RequestOf(1, filled)["statusId"].AsInteger(), 1);
  EXPECT_EQ(RefusalOf("OstrelGroupRequestApi.claim", OnRequest(1, filled, 5)), 0);

  const int64_t next = Ask(1);
  now += 4 * day;
  // Player 2 belongs to another team and looks at this one first. That must not cost the asker the
  // help of the four days.
  Call("Guilds.get", "[1]", 2);
  EXPECT_EQ(RequestOf(1, next)["progress"].AsInteger(), 5) << "Whoever looks at the team first";
}

TEST_F(TeamServer, AYearOfWeeklyVisitsMakesNoListSlowerAndNoMateRepeatThemselves) {
  // Messages with these operations must differ from each other in more than their id and time.
  constexpr std::array onceInALife{8, 14, 15};
  constexpr int weeks = 52;
  constexpr int compared = 5;
  Join(1);
  std::set<int64_t> read;
  std::set<std::string> news;
  std::clock_t atTheStart = 0;
  std::clock_t atTheEnd = 0;
  for (int week = 0; week < weeks; ++week) {
    now += 7 * day;
    for (JsonValue message : FeedOf(1)) {
      // Visits can find messages of earlier weeks again. Without this, each of those would pass
      // for a repetition.
      if (!read.insert(message["id"].AsInteger()).second) continue;
      if (std::ranges::count(onceInALife, message["teamActivityOperation"].AsInteger()) == 0) continue;
      // With the id and the time left in, no two messages would ever be equal and the check would
      // prove nothing.
      message.Remove("id");
      message.Remove("timestampMs");
      EXPECT_TRUE(news.insert(message.ToString()).second) << message.ToString();
    }
    // Measures the processor time of this process, not the time on the wall. The first five weeks
    // are added up and compared with the last five.
    const std::clock_t before = std::clock();
    Call("Guilds.suggest", "[false]");
    if (week < compared) atTheStart += std::clock() - before;
    if (week >= weeks - compared) atTheEnd += std::clock() - before;
  }
  // Other programs may slow either of them.
  EXPECT_LT(atTheEnd, 4 * atTheStart);
}

TEST_F(TeamServer, AYearOnAWrongDateSilencesNobody) {
  Join(1);
  const std::string ask = "OstrelGroupRequestApi.createRequest";
  // Asks once with the clock a year ahead. Back at the right time that request still bars a new
  // one, but only until the next day, not for a year.
  now += 365 * day;
  EXPECT_EQ(RefusalOf(ask, OnRequest(1, 0, 5)), 0);
  now -= 365 * day;
  EXPECT_NE(RefusalOf(ask, OnRequest(1, 0, 5)), 0);
  const int64_t latest = FeedOf(1).back()["id"].AsInteger();
  now += day;
  EXPECT_EQ(RefusalOf(ask, OnRequest(1, 0, 5)), 0);
  // One new message could be the player's own doing, so more than one is needed to show that the
  // mates speak again.
  EXPECT_GT(FeedOf(1).back()["id"].AsInteger(), latest + 1);
}

TEST_F(TeamServer, AMemberGetsNoGiftFromBeforeTheirLatestJoin) {
  const int64_t team = Found("Gift Shop");
  // Polls the feed anew at each use, as the player sees it at that moment.
  const auto gifts = [&] {
    return std::ranges::count_if(FeedOf(team), [](const auto& each) { return each["teamActivityOperation"] == 9; });
  };
  Join(team, 2);
  Call("OstrelExtendedTeamsApi.postPlayerPurchasesSeasonPass", "[]", 2);
  EXPECT_EQ(gifts(), 1);
  // The team lives on, because player 2 stays and takes it over. The player can therefore join the
  // same team again, and their new join is later than the gift.
  Call("Guilds.leave", fmt::format("[{}]", team));
  Join(team);
  EXPECT_EQ(gifts(), 0);
}

TEST_F(TeamServer, ForbiddenCallsAreRefusedAndChangeNothing) {
  constexpr int64_t owner = player;
  constexpr int64_t admin = 2;
  constexpr int64_t member = 3;
  constexpr int64_t outsider = 4;
  const int64_t team = Found("Strict Club");
  Join(team, admin);
  Join(team, member);
  // The 2 is Rank::Admin.
  Call("Guilds.changeStatus", fmt::format("[{}, {}, 2]", team, admin));
  const std::string help = "OstrelGroupRequestApi.fulfillRequest";
  const std::string claim = "OstrelGroupRequestApi.claim";
  const std::string ask = "OstrelGroupRequestApi.createRequest";
  // Three requests in three states follow: this one has one of its five, the next is filled but
  // unclaimed, and the third is filled and claimed. A player has one each, since a second would be
  // refused.
  const int64_t open = Ask(team);
  Call(help, OnRequest(team, open, 1), member);
  const int64_t full = Call(ask, OnRequest(team, 0, 1), member)["groupRequestDto"]["id"].AsInteger();
  Call(help, OnRequest(team, full, 1));
  const int64_t claimed = Call(ask, OnRequest(team, 0, 1), admin)["groupRequestDto"]["id"].AsInteger();
  Call(help, OnRequest(team, claimed, 1));
  Call(claim, OnRequest(team, claimed, 1), admin);

  // The rest can be a number or text with several parameters: "3, 2" gives the team, player 3 and
  // rank 2.
  const auto on = [team](auto rest) { return fmt::format("[{}, {}]", team, rest); };
  const struct {
    int64_t caller;
    std::string method;
    std::string parameters;
    int64_t code;
  } forbidden[] = {
      {outsider, "Guilds.kick", on(member), 23},
      {outsider, "Guilds.update", on(Details("Mine Now")), 23},
      {outsider, "Guilds.leave", on(0), 23},
      {outsider, "Guilds.join", fmt::format("[{}]", fullTeam), 8},
      {outsider, "Guilds.join", "[999]", 21},
      {outsider, "Guilds.create", "[" + Details("strict CLUB") + "]", 10},
      {outsider, "Guilds.create", "[" + Details("The Idiots") + "]", 25},
      {outsider, "Guilds.create", "[" + Details("    ") + "]", 25},
      {outsider, "Guilds.create", "[" + Details("A name too long!") + "]", 13},
      {outsider, "OstrelExtendedTeamsApi.pollTeamActivityFeed", on("-1, 10"), 1},
      {outsider, "OstrelExtendedTeamsApi.postDiceRollCompleted", "[]", RpcError::invalidParams},
      {outsider, "OstrelGroupRequestApi.getRequests", fmt::format(R"([{{"externalId":{}}}])", team), 1},
      {outsider, ask, OnRequest(team, 0, 5), 1},
      {outsider, help, OnRequest(team, open, 1), 1},
      {outsider, "OstrelAllPlayerDataApi.updatePlayerName", R"([" "])", 2},
      {outsider, "OstrelAllPlayerDataApi.updatePlayerName", R"(["Big_LOSER"])", 2},
      {99, "Guilds.join", "[1]", 27},
      {member, "Guilds.join", "[1]", 3},
      {member, "Guilds.create", "[" + Details("Second") + "]", 3},
      {member, "Guilds.kick", on(admin), 22},
      {member, "Guilds.changeStatus", on("3, 2"), 22},
      {member, "Guilds.update", on(Details("Mine Now")), 22},
      {member, "Guilds.kick", fmt::format("[1, {}]", MadeUpTeams()[0].members[5]), 23},
      {member, ask, OnRequest(team, 0, 5), 3},
      {member, help, OnRequest(team, open, 1), 4},
      {member, claim, OnRequest(team, full, 2), 2},
      {admin, "Guilds.kick", on(owner), 22},
      {admin, "Guilds.kick", on(MadeUpTeams()[0].members[5]), 23},
      {admin, "Guilds.changeStatus", on("1, 0"), 22},
      {admin, "Guilds.changeStatus", on("3, 1"), 22},
      {admin, "Guilds.transferOwnership", on(member), 22},
      {admin, help, OnRequest(team, full, 1), 4},
      {admin, help, OnRequest(team, open, 3), 2},
      {admin, claim, OnRequest(team, full, 1), 5},
      {admin, claim, OnRequest(team, claimed, 1), 5},
      {owner, help, OnRequest(team, open, 1), 4},
      {owner, claim, OnRequest(team, open, 1), 5},
  };
  // Counted after the preparations. The clock stands still from here on, so catching up has
  // nothing to write either, and a difference can only come from the refused call.
  const int64_t changes = server.Db().ChangeCount();
  for (const auto& call : forbidden) {
    SCOPED_TRACE(fmt::format("{} calls {} {}", call.caller, call.method, call.parameters));
    EXPECT_EQ(RefusalOf(call.method, call.parameters, call.caller), call.code);
    EXPECT_EQ(server.Db().ChangeCount(), changes);
  }
}

}  // namespace
}  // namespace stand_ins
