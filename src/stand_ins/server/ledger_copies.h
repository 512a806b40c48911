#pragma once

#include "base/json_value.h"
#include "stand_ins/storage/database.h"

namespace stand_ins {

// What each player owns, as their device has last sent it: see `Belongings`.
class LedgerCopies {
 public:
  explicit LedgerCopies(Database& database);

  // Null if none was ever sent.
  base::JsonValue Of(int64_t coreUserId);
  void Keep(int64_t coreUserId, const base::JsonValue& copy);
  void Erase(int64_t coreUserId);

 private:
  Database& database;
};

}  // namespace stand_ins
