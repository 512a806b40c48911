/*
 * Keeps a JSON record for each player in one table, and serves the calls that load and save it.
 * What is sent to be saved passes through the crown statistics, then through the team event
 * records, and Update merges the outcome into the stored record section by section. Create has to
 * come before the first load or save, as both throw for a player without a row.
 */
#include "stand_ins/server/players.h"

#include <algorithm>

#include "stand_ins/server/crown_statistics.h"
#include "stand_ins/server/server.h"
#include "stand_ins/server/team_event.h"

namespace stand_ins {
namespace {

using base::JsonValue;

// Only null and the empty list are passed over. An empty object or a 0 does replace what is
// stored.
bool SaysNothing(const JsonValue& section) {
  return section.IsNull() || (section.GetKind() == JsonValue::Kind::Array && section.Items().empty());
}

}  // namespace

Players::Players(Database& database) : database(database) {
  database.Execute("CREATE TABLE IF NOT EXISTS players (id INTEGER PRIMARY KEY, record TEXT NOT NULL)");
}

void Players::Create(int64_t coreUserId) {
  database.Execute("INSERT OR IGNORE INTO players VALUES (?, '{}')", {coreUserId});
}

void Players::Erase(int64_t coreUserId) {
  database.Execute("DELETE FROM players WHERE id = ?", {coreUserId});
}

bool Players::Knows(int64_t coreUserId) {
  return database.First("SELECT 1 FROM players WHERE id = ?", {coreUserId}).has_value();
}

JsonValue Players::RecordOf(int64_t coreUserId) {
  const auto row = database.First("SELECT record FROM players WHERE id = ?", {coreUserId});
  if (!row) throw RpcError(RpcError::unknownPlayer, "Unknown player: " + std::to_string(coreUserId));
  return JsonValue::Parse(row->front().Text());
}

int32_t Players::LevelOf(int64_t coreUserId) {
  const auto row = database.First(
      "SELECT CAST(record ->> '$.playerLevelProgressionDataDto.levelIndex' AS INTEGER) FROM players WHERE id = ?",
      {coreUserId});
  if (!row || row->front().IsNull()) return 1;
  // The saved index counts from 0, so 22 gives level 23, and a negative one gives level 1. The
  // upper bound leaves room for the 1 that is added, which could otherwise overflow.
  return static_cast<int32_t>(std::clamp<int64_t>(row->front().Integer(), 0, INT32_MAX - 1)) + 1;
}

void Players::Update(int64_t coreUserId, const JsonValue& sections) {
  if (sections.GetKind() != JsonValue::Kind::Object) throw RpcError(RpcError::invalidParams, "A record is an object.");
  // This throws for an unknown player, so the UPDATE below can't quietly miss its row.
  JsonValue record = RecordOf(coreUserId);
  for (const std::string& key : sections.Keys()) {
    if (!SaysNothing(sections[key])) record.Set(key, sections[key]);
  }
  database.Execute("UPDATE players SET record = ? WHERE id = ?", {record.ToString(), coreUserId});
}

SERVER_METHOD("OstrelAllPlayerDataApi.getAllPlayerData") {
  return Players(request.database).RecordOf(request.coreUserId);
}

SERVER_METHOD("OstrelAllPlayerDataApi.updateAllPlayerDataIgnoringNulls") {
  // Both additions are worked out before Update, while the table still holds the old record.
  const JsonValue sections = WithTeamEventRecords(request, WithCrownStatistics(request, request.params[0]));
  Players(request.database).Update(request.coreUserId, sections);
  return JsonValue::Object();
}

}  // namespace stand_ins
