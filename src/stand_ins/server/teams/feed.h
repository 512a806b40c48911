#pragma once

#include <string_view>

#include "base/json_value.h"
#include "stand_ins/storage/database.h"

namespace stand_ins {

// Those that the server has a use for. The players' posts have the others.
enum class Operation {
  Kicked = 1,
  Removed = 3,
  Added = 4,
  OwnershipChanged = 5,
  ReachedLevel = 8,
  BoughtSeasonPass = 9,
  RequestCreated = 11,
};

struct Message {
  // What a method such as "postQuestCompleted" says with these parameters. An RpcError if it says nothing.
  static Message Posted(std::string_view method, const base::JsonValue& parameters, int64_t coreUserId);

  Operation operation{};
  int64_t coreUserId = 0;
  // Further members of the message, as the game gets it.
  base::JsonValue details = base::JsonValue::Object();
};

// A team's news. Its channel has the team's id, and forgets what is older than its last hundred messages.
class Feed {
 public:
  Feed(Database& database, int64_t teamId);

  // Answers the message's id, which is higher than any before it in any team.
  int64_t Post(const Message& message, int64_t atMs);
  // Unless the player has told the same before, in whichever team.
  void PostOnceInALife(const Message& message, int64_t atMs);
  bool Tells(Operation operation, int64_t coreUserId);
  bool Tells(const Message& message);
  // Oldest first: the newest `limit`, or with an offset from 0 up, those after so many. Gifts only after that message.
  base::JsonValue Read(int64_t offset, int64_t limit, int64_t giftsAfterId);
  // Nothing was posted later than now.
  void BringBack(int64_t nowMs);

 private:
  Database& database;
  int64_t teamId;
};

}  // namespace stand_ins
