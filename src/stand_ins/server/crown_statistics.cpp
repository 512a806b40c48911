/*
 * Replaces the crown statistics that a game sends with ones computed from a table of one row per
 * player and week. WithCrownStatistics drops the sent copy, has the reported week stored and then
 * sums up the table. The storing has to come first, as the summing reads a row that must exist by
 * then.
 */
#include "stand_ins/server/crown_statistics.h"

#include <algorithm>

namespace stand_ins {
namespace {

using base::JsonValue;

constexpr char statisticsSection[] = "starTournamentUserStatsDto";

int64_t NumberIn(const JsonValue& section, std::string_view key) {
  return section[key].GetKind() == JsonValue::Kind::Number ? section[key].AsInteger() : 0;
}

// Crowns never shrink, and only a new one counts as taking part. A week is over once the game has closed it, or has
// reported a later one.
void NoteWeek(const Request& request, const JsonValue& week) {
  const int64_t id = NumberIn(week, "id");
  const int64_t crowns = std::clamp<int64_t>(NumberIn(week, "crownsWon"), 0, INT32_MAX);
  const bool isOver = NumberIn(week, "endOfContentTournamentStartSecond") == 0;
  Database& database = request.database;
  database.Execute("INSERT OR IGNORE INTO crown_weeks VALUES (?, ?, 0, 0, 0, 0)", {request.coreUserId, id});
  // The condition on `crowns` guards the time as well: a second report of the same 4 crowns leaves
  // last_crown at the moment of the first.
  database.Execute("UPDATE crown_weeks SET crowns = ?3, last_crown = ?4 WHERE player = ?1 AND id = ?2 AND crowns < ?3",
                   {request.coreUserId, id, crowns, request.nowMs / 1000});
  database.Execute("UPDATE crown_weeks SET place = ?3, is_over = ?4 WHERE player = ?1 AND id = ?2",
                   {request.coreUserId, id, NumberIn(week, "rank"), isOver});
  // Until its first win, a new week still carries the last one's final rank.
  database.Execute(
      "UPDATE crown_weeks SET is_over = 1, place = CASE WHEN ?3 = 0 THEN ?4 ELSE place END "
      "WHERE player = ?1 AND id < ?2 AND NOT is_over",
      {request.coreUserId, id, crowns, NumberIn(week, "rank")});
}

JsonValue StatisticsOf(const Request& request) {
  // MIN with two arguments caps the total at the greatest int32. MIN with one picks the best
  // place, which is the lowest number, among closed weeks with crowns and a known place, or 0 if
  // there are none.
  const SqlRow all = *request.database.First(
      "SELECT MIN(SUM(crowns), 2147483647), MAX(crowns), MAX(last_crown), "
      "IFNULL(MIN(CASE WHEN is_over AND crowns > 0 AND place > 0 THEN place END), 0) FROM crown_weeks WHERE player = ?",
      {request.coreUserId});
  // There is a row to dereference because NoteWeek has just inserted one for this player.
  const SqlRow latest =
      *request.database.First("SELECT crowns FROM crown_weeks WHERE player = ? ORDER BY id DESC", {request.coreUserId});
  JsonValue statistics = JsonValue::Object();
  statistics.Set("totalNumberOfCrowns", all[0].Integer());
  statistics.Set("maxNumberOfCrowns", all[1].Integer());
  statistics.Set("gotACrownOnLastTournament", latest[0].Integer() > 0);
  statistics.Set("highestRankedTournament", all[3].Integer());
  statistics.Set("lastParticipationTimestampSeconds", all[2].Integer());
  return statistics;
}

}  // namespace

JsonValue WithCrownStatistics(const Request& request, JsonValue sections) {
  if (sections.GetKind() != JsonValue::Kind::Object) return sections;
  sections.Remove(statisticsSection);
  const JsonValue week = sections["endOfContentUserDataDto"];
  // NumberIn also gives 0 for an id that isn't a number. The answer then has no statistics at all,
  // not even the game's.
  if (NumberIn(week, "id") == 0) return sections;
  request.database.Execute(
      "CREATE TABLE IF NOT EXISTS crown_weeks (player INTEGER, id INTEGER, crowns INTEGER, place INTEGER, "
      "is_over INTEGER, last_crown INTEGER, PRIMARY KEY (player, id))");
  NoteWeek(request, week);
  sections.Set(statisticsSection, StatisticsOf(request));
  return sections;
}

}  // namespace stand_ins
