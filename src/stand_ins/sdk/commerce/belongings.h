#pragma once

#include "base/json_value.h"
#include "stand_ins/storage/database.h"

namespace stand_ins {

// The library's tables whose rows belong to a user, taken together. User 0 is a player who has no account yet.
class Belongings {
 public:
  explicit Belongings(Database& database) : database(database) {}

  // Rows from the time when they had no user go to user 0.
  void MakeTables();
  void HandOver(int64_t from, int64_t to);
  void Erase(int64_t user);

  // A list of rows for each table, without the journal.
  base::JsonValue Of(int64_t user);
  // Balances are added up: what is here already was earned from nothing, while the copy was out of reach.
  void Add(int64_t user, const base::JsonValue& copy);

 private:
  Database& database;
};

}  // namespace stand_ins
