// The team event: one record for each player and event. An event's id is the start of its window in Unix seconds.

#include "stand_ins/server/team_event.h"

#include <algorithm>
#include <cmath>
#include <set>

#include "base/random.h"
#include "stand_ins/server/population.h"
#include "stand_ins/server/teams/teams.h"

namespace stand_ins {
namespace {

using base::JsonValue;

constexpr char section[] = "bubbleGumPlayerDataDtoList";
// Limits both the events that have records and the finishes kept for each player.
constexpr int32_t keptEvents = 5;
constexpr int32_t chests = 3;
constexpr double windowSeconds = 3 * 24 * 3600;

// So many mates or more collect the whole total, which leaves the last chest to the player.
constexpr int32_t matesOfAFullTeam = 19;
// `GoalsOf` spreads about this total over the mates, with `bestMatesTotal` for the first.
constexpr double matesTotal = 420;
constexpr double bestMatesTotal = 45;
constexpr int32_t matesForEachIdler = 7;

// `claimed` has a bit for each chest. A made-up mate has a `goal` in place of a score.
Database& Tables(const Request& request) {
  // Every path to the tables goes through here, so they exist before the first query without any
  // separate set-up.
  request.database.Execute(
      "CREATE TABLE IF NOT EXISTS gum_records (player INTEGER, event INTEGER, team INTEGER, goal INTEGER, "
      "score INTEGER DEFAULT 0, last_active INTEGER DEFAULT 0, claimed INTEGER DEFAULT 0, PRIMARY KEY (player, "
      "event))");
  request.database.Execute(
      "CREATE TABLE IF NOT EXISTS gum_finishes (player INTEGER, event INTEGER, PRIMARY KEY (player, event))");
  return request.database;
}

// Anything but a number, a missing member included, counts as 0. No event has that id, as
// registering one requires at least 1.
int64_t NumberOf(const JsonValue& value) {
  return value.GetKind() == JsonValue::Kind::Number ? value.AsInteger() : 0;
}

// Each collects the same share of what the one before does, and the last few nothing.
std::vector<int32_t> GoalsOf(int32_t mates) {
  // A smaller team gets the goals of a full one, and the caller hands out only as many as it has
  // mates. They collect just a part of the total. With 19, 19 / 7 = 2 are idle and 17 collect.
  const int32_t count = std::max(mates, matesOfAFullTeam);
  const int32_t collectors = count - count / matesForEachIdler;
  // The sum of a geometric series; it would divide by zero at a share of 1. With 17 collectors a
  // share of 0.8 gives about 220, so the loop raises it. It stops short of 1, where the sum would
  // near 17 * 45 = 765.
  const auto totalAt = [=](double share) { return bestMatesTotal * (1 - std::pow(share, collectors)) / (1 - share); };
  double share = 0.8;
  while (totalAt(share) < matesTotal) share += 0.0005;
  std::vector<int32_t> goals;
  for (int32_t place = 0; place < count; ++place) {
    // Each goal is rounded by itself, so the sum can miss the total by a few.
    goals.push_back(place < collectors ? static_cast<int32_t>(std::lround(bestMatesTotal * std::pow(share, place)))
                                       : 0);
  }
  return goals;
}

// Some start quickly and some finish quickly, so the ranks change on the way.
int64_t CollectedBy(int64_t mate, int64_t eventId, int64_t goal, int64_t nowMs) {
  // An event's id is its start, so this is the part of the window that has passed, kept within 0
  // and 1. At 1 the pace no longer matters and the whole goal is reached.
  const double passed = std::clamp(static_cast<double>(nowMs / 1000 - eventId) / windowSeconds, 0.0, 1.0);
  // Seeded by mate and event, so the pace is the same at each request and a score never falls.
  // Halfway to a goal of 45, a pace of 0.7 gives 28 and one of 1.3 gives 18.
  const double pace = 0.7 + 0.6 * base::Random(SeedOf(mate, eventId)).NextDouble();
  return std::llround(static_cast<double>(goal) * std::pow(passed, pace));
}

JsonValue FinishesOf(const Request& request, int64_t player) {
  JsonValue ids = JsonValue::Array();
  for (const SqlRow& row :
       request.database.Query("SELECT event FROM gum_finishes WHERE player = ? ORDER BY event", {player})) {
    ids.Append(row[0].Integer());
  }
  return ids;
}

// `RecordOf` reads the columns by their position, so change both together.
constexpr char selectRecords[] = "SELECT player, event, team, goal, score, last_active, claimed FROM gum_records ";

JsonValue RecordOf(const Request& request, const SqlRow& row) {
  const int64_t player = row[0].Integer();
  const int64_t eventId = row[1].Integer();
  JsonValue claimed = JsonValue::Array();
  for (int32_t chest = 0; chest < chests; ++chest) {
    // A stored 5 has bits 0 and 2 set and becomes [0,2].
    if (row[6].Integer() & (1 << chest)) claimed.Append(chest);
  }
  JsonValue record = JsonValue::Object();
  record.Set("coreUserId", player);
  record.Set("eventId", eventId);
  record.Set("guildId", row[2].Integer());
  // Nothing is stored as a mate collects: their score is worked out from the goal and the time of
  // the request. A goal of 0 adds nothing to a player's own score.
  record.Set("score", row[4].Integer() + CollectedBy(player, eventId, row[3].Integer(), request.nowMs));
  record.Set("lastActive", row[5].Integer());
  record.Set("claimedMilestones", claimed);
  record.Set("finishRewardsClaimedEventIds", FinishesOf(request, player));
  return record;
}

JsonValue RecordsOf(const Request& request, const std::vector<SqlRow>& rows) {
  JsonValue records = JsonValue::Array();
  for (const SqlRow& row : rows) records.Append(RecordOf(request, row));
  return records;
}

// A cleared record has no event, and only its finishes count.
void Book(const Request& request, const JsonValue& upload) {
  Database& database = Tables(request);
  int64_t claimed = 0;
  for (const JsonValue& chest : upload["claimedMilestones"].Items()) {
    // Skips numbers that are no chest, which also keeps the shift within its range.
    if (NumberOf(chest) >= 0 && NumberOf(chest) < chests) claimed |= int64_t{1} << NumberOf(chest);
  }
  // Scores and times only grow and claims only add up, so a late or repeated upload takes nothing
  // back: chests [1] and then [0] are stored as 2 | 1 = 3. An event for which the caller was never
  // registered has no row, and nothing is booked.
  database.Execute(
      "UPDATE gum_records SET score = MAX(score, ?), last_active = MAX(last_active, ?), claimed = claimed | ? "
      "WHERE player = ? AND event = ?",
      {std::min<int64_t>(NumberOf(upload["score"]), INT32_MAX), NumberOf(upload["lastActive"]), claimed,
       request.coreUserId, NumberOf(upload["eventId"])});
  for (const JsonValue& id : upload["finishRewardsClaimedEventIds"].Items()) {
    database.Execute("INSERT OR IGNORE INTO gum_finishes VALUES (?, ?)", {request.coreUserId, NumberOf(id)});
  }
  // Keeps the finishes with the highest event ids, which are the latest.
  database.Execute(
      "DELETE FROM gum_finishes WHERE player = ?1 AND event NOT IN "
      "(SELECT event FROM gum_finishes WHERE player = ?1 ORDER BY event DESC LIMIT ?2)",
      {request.coreUserId, keptEvents});
}

// Both methods below start with this, so only members can register a team or see its records.
int64_t CallersTeam(const Request& request, Teams& teams) {
  const int64_t teamId = NumberOf(request.params[0]["guildId"]);
  if (!teams.IsIn(request.coreUserId, teamId)) throw RpcError(RpcError::invalidParams, "Not a member of that team.");
  return teamId;
}

// One who hasn't begun yet moves with their team.
void Enrol(Database& database, int64_t player, int64_t eventId, int64_t teamId, int32_t goal) {
  // The conditions look at the row already there. A mate with a goal or a player with a score
  // stays with the old team, and a goal once given is never changed.
  database.Execute(
      "INSERT INTO gum_records (player, event, team, goal) VALUES (?, ?, ?, ?) ON CONFLICT (player, event) "
      "DO UPDATE SET team = excluded.team WHERE goal = 0 AND score = 0 AND last_active = 0",
      {player, eventId, teamId, goal});
}

}  // namespace

JsonValue WithTeamEventRecords(const Request& request, JsonValue sections) {
  if (sections.GetKind() != JsonValue::Kind::Object || sections[section].Items().empty()) return sections;
  // Booked before the query below, so the answer includes what was just sent.
  for (const JsonValue& upload : sections[section].Items()) Book(request, upload);
  const std::string own = selectRecords + std::string("WHERE player = ? ORDER BY event");
  sections.Set(section, RecordsOf(request, request.database.Query(own, {request.coreUserId})));
  return sections;
}

SERVER_METHOD("OstrelBubbleGumApi.setBubbleGumEvent") {
  Teams teams(request);
  const int64_t teamId = CallersTeam(request, teams);
  const int64_t eventId = NumberOf(request.params[0]["eventId"]);
  // The id is the start in seconds, so an event in the future is refused.
  if (eventId < 1 || eventId > request.nowMs / 1000) throw RpcError(RpcError::invalidParams, "No such event.");

  // A set drops repeated ids and sorts them, so the order in which the game lists them does not
  // change who gets which goal.
  std::set<int64_t> members;
  for (const JsonValue& id : request.params[0]["teamIds"].Items()) {
    if (teams.IsIn(NumberOf(id), teamId)) members.insert(NumberOf(id));
  }
  Database& database = Tables(request);
  // The whole total is handed out at once, so a mate who is registered later collects nothing.
  const bool isFirst = !database.First("SELECT 1 FROM gum_records WHERE team = ? AND event = ?", {teamId, eventId});
  std::vector<int32_t> goals = GoalsOf(static_cast<int32_t>(std::ranges::count_if(members, FindPerson)));
  // The seed ties the handing out to this team and event.
  base::Random random(SeedOf(teamId, eventId));
  base::ShuffleForward(goals, random);
  auto goal = goals.begin();
  for (const int64_t member : members) {
    // The iterator moves on only for made-up mates. `GoalsOf` gives at least one goal for each of
    // them, so it cannot run past the end.
    Enrol(database, member, eventId, teamId, isFirst && FindPerson(member) ? *goal++ : 0);
  }
  // Counts distinct events over all teams, so a sixth event removes the oldest one's records for
  // everybody.
  database.Execute(
      "DELETE FROM gum_records WHERE event NOT IN (SELECT DISTINCT event FROM gum_records ORDER BY event DESC LIMIT ?)",
      {keptEvents});
  return JsonValue::Object();
}

// Gum stays with the team in which it was collected.
SERVER_METHOD("OstrelBubbleGumApi.getBubbleGumDataByGuildId") {
  Teams teams(request);
  const int64_t teamId = CallersTeam(request, teams);
  const std::string ofTheTeam = selectRecords + std::string("WHERE team = ? ORDER BY event, player");
  JsonValue answer = JsonValue::Object();
  // Asks by the team stored in the record, so those who have left since are still listed.
  answer.Set("teamMembersEvents", RecordsOf(request, Tables(request).Query(ofTheTeam, {teamId})));
  answer.Set("serverTime", request.nowMs);
  return answer;
}

}  // namespace stand_ins
