#pragma once

#include "base/json_value.h"
#include "stand_ins/storage/database.h"

namespace stand_ins {

// The players' records, each a JSON object of sections. A player who was never created, or has been lost, is an
// RpcError: an empty or partial record in its place would wipe their device.
class Players {
 public:
  explicit Players(Database& database);

  // With an empty record, unless there is one.
  void Create(int64_t coreUserId);
  void Erase(int64_t coreUserId);
  bool Knows(int64_t coreUserId);
  base::JsonValue RecordOf(int64_t coreUserId);
  // The level that they play next, counted from 1. It is 1 for one who has sent none, or is unknown.
  int32_t LevelOf(int64_t coreUserId);
  // Replaces sections whole. Those that are left out, null or an empty list stay.
  void Update(int64_t coreUserId, const base::JsonValue& sections);

 private:
  Database& database;
};

}  // namespace stand_ins
