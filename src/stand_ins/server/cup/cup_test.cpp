/*
 * Plays the shipped cup through the server's methods at chosen dates and checks where the player
 * stands, which scores count and how the rivals behave. The fixture keeps a present moment that
 * GoTo sets and Call sends along, so a test can move the date forwards and backwards. Each test
 * has a server of its own in a temporary folder.
 */
#include <fmt/core.h>
#include <gmock/gmock.h>

#include "base/digest.h"
#include "stand_ins/server/players.h"
#include "stand_ins/server/population.h"
#include "stand_ins/server/server.h"

namespace stand_ins {
namespace {

namespace fs = std::filesystem;
using base::DateTime;
using base::JsonValue;

// With the shipped cup, whose first day is 5 January.
class CupServer : public testing::Test {
 protected:
  static constexpr int64_t user = 7001;
  static constexpr char cupId[] = "2026-01-05_0000_RavUriroTournament-SundaeCup";

  CupServer() {
    Players players(server.Db());
    players.Create(user);
    players.Update(user, JsonValue::Parse(R"({"playerLevelProgressionDataDto": {"levelIndex": 61}})"));
  }
  ~CupServer() override { fs::remove_all(folder); }

  // Day 1 is 5 January, the first day of the cup.
  void GoTo(int day, int hour = 12) { now = DateTime::Utc(2026, 1, 4 + day, hour); }
  // `members` is put right behind the id within the same object, so it has to begin with a comma.
  JsonValue Call(const std::string& method, const std::string& members = {}) {
    const std::string params = fmt::format(R"([{{"tournamentId": "{}"{}}}])", cupId, members);
    return JsonValue::Parse(
        server.Call("OstrelRavuriroApi." + method, params, {user, now.ToUnixMilliseconds(), "KEY"}));
  }
  static int64_t CodeOf(const JsonValue& answer) { return answer["result"]["resultCode"].AsInteger(); }
  // The stage's name, or else the code.
  std::string Place(const std::string& method) {
    const JsonValue answer = Call(method);
    // Holds for the codes -8 and -5 too, as the plan is sent even without a current stage.
    EXPECT_EQ(answer["tournament"]["stages"].Items().size(), 11u);
    return CodeOf(answer) == 0 ? answer["currentStage"]["name"].AsText() : std::to_string(CodeOf(answer));
  }
  // Builds the checksum as the server does. Another key than the session's therefore makes a wrong
  // one, while another scorer still gets a matching one.
  int64_t Post(int64_t stage, const std::string& name, int64_t score, const std::string& key = "KEY",
               int64_t scorer = user) {
    const std::string checksum = base::Sha256(fmt::format("{}{}{}{}{}{}", key, cupId, scorer, stage, name, score));
    return CodeOf(Call(
        "postScore", fmt::format(R"(, "scorerId": {}, "stageId": {}, "stageName": "{}", "score": {}, "checksum": "{}")",
                                 scorer, stage, name, score, checksum)));
  }
  // Asks for the stage with getOrAssign, so it also lets the player join or moves them on before
  // it posts.
  void Score(int64_t tokens) {
    const JsonValue stage = Call("getOrAssign")["currentStage"];
    EXPECT_EQ(Post(stage["id"].AsInteger(), stage["name"].AsText(), tokens), 0);
  }
  // Null if the answer doesn't list the player.
  static JsonValue OwnRow(const JsonValue& answer) {
    for (const JsonValue& row : answer["leaderboard"]["rankedScores"].Items()) {
      if (row["scorerId"].AsInteger() == user) return row;
    }
    return {};
  }
  std::map<int64_t, int64_t> Tokens() {
    const JsonValue answer = Call("get");
    std::map<int64_t, int64_t> tokens;
    for (const JsonValue& row : answer["leaderboard"]["rankedScores"].Items()) {
      tokens[row["scorerId"].AsInteger()] = row["score"].AsInteger();
    }
    return tokens;
  }

  // Members are made in the order of their declaration: the folder must exist before the server
  // gets a path in it, which is why creating it is a member as well.
  const fs::path folder = fs::temp_directory_path() / base::NewGuid();
  const bool isMade = fs::create_directories(folder);
  Server server{folder / "server.sqlite", fs::read_symlink("/proc/self/exe").parent_path() / "assets/server"};
  DateTime now = DateTime::Utc(2026, 1, 5, 12);
};

TEST_F(CupServer, OnlyAssigningMovesThePlayerAndThenThroughEveryEndedStage) {
  EXPECT_EQ(Place("get"), "-8");
  EXPECT_EQ(Place("getOrAssign"), "QualificationRound1");
  GoTo(3);
  EXPECT_EQ(Place("get"), "QualificationRound1");
  // With 0 tokens the player is put behind all rivals, even those with none, and so comes last of
  // 20.
  EXPECT_EQ(OwnRow(Call("get"))["rank"].AsInteger(), 20);
  EXPECT_EQ(Place("getOrAssign"), "SecondChance1");
  Score(5000);
  GoTo(5);
  EXPECT_EQ(Place("getOrAssign"), "SecondChance2");
  GoTo(6);
  EXPECT_EQ(Place("getOrAssign"), "-5");
  EXPECT_EQ(Place("get"), "-5");
  // The player never reached the last stage, so its 20 rows are all made up.
  EXPECT_TRUE(OwnRow(Call("getFinalStageLeaderboard")).IsNull());
  EXPECT_EQ(Call("getFinalStageLeaderboard")["leaderboard"]["rankedScores"].Items().size(), 20u);
}

// On day 3 the tokens for the second qualifiers are already stored, but that stage hasn't begun.
// The player must therefore still see the result of the first.
TEST_F(CupServer, ADateThatWasAheadLeadsNobodyOn) {
  EXPECT_EQ(Place("getOrAssign"), "QualificationRound1");
  for (const int wrongDay : {3, 6}) {
    GoTo(wrongDay);
    Place("getOrAssign");
    GoTo(1);
    EXPECT_EQ(Place("get"), "QualificationRound1");
  }
  // Nor do the tokens that were won on it hide the stage's result.
  Score(5000);
  GoTo(4);
  Score(5000);
  for (const int day : {1, 3}) {
    GoTo(day);
    EXPECT_EQ(Place("get"), "QualificationRound1");
  }
}

// A date behind sets the stored place back, but the scores remain. On day 9 the walk follows them
// from stage to stage up to KnockOut2 again, without a call to getOrAssign.
TEST_F(CupServer, ADateThatWasBehindTakesNoStageAway) {
  for (const int day : {1, 4, 6, 8}) {
    GoTo(day);
    Score(5000);
  }
  for (const int wrongDay : {1, 3, 5}) {
    GoTo(wrongDay);
    Place("getOrAssign");
    GoTo(9);
    EXPECT_EQ(Place("get"), "KnockOut2");
    EXPECT_EQ(Tokens().at(user), 5000);
  }
}

// On day 3 the first qualifiers are over, so the next entry point is taken before it starts.
// Posting to it gives -12 until then.
TEST_F(CupServer, ALatecomerEntersTheSecondQualifiers) {
  GoTo(3);
  EXPECT_EQ(Place("getOrAssign"), "QualificationRound2");
  EXPECT_EQ(Post(3, "QualificationRound2", 1), -12);
}

TEST_F(CupServer, NobodyEntersAfterTheQualifiers) {
  GoTo(5);
  EXPECT_EQ(Place("getOrAssign"), "-5");
}

TEST_F(CupServer, TheRivalsGrowThroughTheStageAndStandStillAtItsEnd) {
  Call("getOrAssign");
  const auto early = Tokens();
  EXPECT_EQ(Tokens(), early);
  GoTo(2, 23);
  const auto atTheEnd = Tokens();
  ASSERT_EQ(atTheEnd.size(), 20u);
  // Each rival is compared with their own earlier tokens, which also shows that the same people
  // are in the group at both times.
  for (const auto& [id, tokens] : atTheEnd) {
    if (id == user) continue;
    EXPECT_TRUE(FindPerson(id));
    EXPECT_GE(tokens, early.at(id));
  }
  EXPECT_NE(atTheEnd, early);
  // Only `get` is called, so the player still stands in the first stage on day 9 and its final
  // standings are shown.
  GoTo(9);
  EXPECT_EQ(Tokens(), atTheEnd);
}

// Posts 2000 tokens for the two days of the first stage and 1000 for the one day of the second.
// The 5000 in the stages between only carry the player to the finals, where 2000 must end below
// rank 3.
TEST_F(CupServer, TenPlainWinsADayPassTheQualifiersButMissThePodium) {
  constexpr int64_t tenPlainWins = 1000;
  Score(2 * tenPlainWins);
  GoTo(4);
  EXPECT_EQ(Place("getOrAssign"), "QualificationRound2");
  Score(tenPlainWins);
  GoTo(6);
  EXPECT_EQ(Place("getOrAssign"), "KnockOut1");
  for (const int day : {6, 8, 10, 11}) {
    GoTo(day);
    Score(5000);
  }
  GoTo(12);
  Score(2 * tenPlainWins);
  GoTo(13);
  EXPECT_EQ(Place("get"), "Finals");
  EXPECT_EQ(Place("getOrAssign"), "-5");
  EXPECT_GT(OwnRow(Call("getFinalStageLeaderboard"))["rank"].AsInteger(), 3);
}

// Each refused post breaks a different rule and so gets a code of its own. All those made after
// joining offer 900, more than the 219 that count, so one accepted by mistake would show in the
// last line.
TEST_F(CupServer, AScoreCountsOnlyFromItsOwnerInTheirOpenStage) {
  EXPECT_EQ(Post(1, "QualificationRound1", 5), -8);
  Score(219);
  EXPECT_EQ(Post(1, "QualificationRound1", 900, "ANOTHER KEY"), -10);
  EXPECT_EQ(Post(1, "QualificationRound1", 900, "KEY", user + 1), -11);
  EXPECT_EQ(Post(2, "SecondChance1", 900), -9);
  EXPECT_EQ(Post(99, "Finals", 900), -3);
  GoTo(3);
  EXPECT_EQ(Post(1, "QualificationRound1", 900), -4);
  EXPECT_EQ(Tokens().at(user), 219);
}

}  // namespace
}  // namespace stand_ins
