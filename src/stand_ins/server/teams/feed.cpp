/*
 * Stores the news of the teams in one SQLite table, takes posts from players and hands a team's
 * messages to the game. The table of post kinds drives the players' side: at start-up a server
 * method is registered for each entry, and its handler turns the parameters into a Message and
 * posts it in the caller's own team. Post trims the team's messages after each insert. What may be
 * told once in a life is also recorded in a second table that isn't trimmed, so it is remembered
 * after the message itself has gone.
 */
#include "stand_ins/server/teams/feed.h"

#include <algorithm>
#include <array>

#include "stand_ins/server/server.h"
#include "stand_ins/server/teams/teams.h"

namespace stand_ins {
namespace {

using base::JsonValue;

constexpr int64_t messagesKept = 100;
constexpr int32_t feedIsRead = 1;
constexpr int32_t feedIsRefused = 2;
constexpr int32_t stickerSetCompleted = 25;
constexpr std::string_view api = "OstrelExtendedTeamsApi.";

// A post that players can send: the method's name without the api prefix, and the number that the
// message gets in the feed.
struct PostKind {
  std::string_view method;
  int32_t operation;
  // Where its numbers go among the custom parameters.
  std::array<const char*, 2> parameters{};
};

// An entry added here becomes a server method without further code. Kinds without parameter names
// send an empty object of custom parameters, except the sticker set, which CustomParameters
// handles by itself.
constexpr std::array postKinds{
    PostKind{"postPlayerReachesLevelMessage", 8},
    PostKind{"postPlayerPurchasesSeasonPass", 9},
    PostKind{"postPlayerReachesEndOfContent", 10},
    PostKind{"postPostcardCompleted", 14, {"operationPostcardCompletedId"}},
    PostKind{"postCardBackUnlocked", 15, {"operationCardBackId"}},
    PostKind{"postQuestCompleted", 16, {"operationQuestCompletedId"}},
    PostKind{"postEpisodeRaceCompleted", 17, {"operationEpisodeRaceId"}},
    PostKind{"postEpisodeChaseCompleted", 18, {"operationEpisodeChaseRank"}},
    PostKind{"postDiggingCompleted", 19},
    PostKind{"postTeamEventMilestoneNews", 21, {"operationTeamEventId", "operationTeamEventMilestoneId"}},
    PostKind{"postDiceRollCompleted", 22},
    PostKind{"postGlobeTrottingCompleted", 23},
    PostKind{"postStickerCollectionCompleted", 24},
    PostKind{"postStickerCollectionSetCompleted", stickerSetCompleted},
    PostKind{"postDiggingHardCompleted", 26},
    PostKind{"postGlobeTrottingHardCompleted", 27},
};

JsonValue CustomParameters(const PostKind& kind, const JsonValue& parameters) {
  JsonValue custom = JsonValue::Object();
  // Unused names are null and end the loop. For postTeamEventMilestoneNews, the parameters [7, 3]
  // become operationTeamEventId 7 and operationTeamEventMilestoneId 3.
  for (size_t index = 0; index < kind.parameters.size() && kind.parameters[index]; ++index) {
    custom.Set(kind.parameters[index], parameters[index].AsInteger());
  }
  // Its parameter is an object with a text in it, which the table of numbers can't describe.
  if (kind.operation == stickerSetCompleted) {
    custom.Set("operationStickerCollectionSetName", parameters[0]["collectionSetName"].AsText());
  }
  return custom;
}

// The index is a template argument, so each method has a handler of its own that knows its kind.
template <size_t kind>
JsonValue ServePost(const Request& request) {
  const Message message = Message::Posted(postKinds[kind].method, request.params, request.coreUserId);
  // The team is looked up from the caller and not taken from the parameters, so nobody can post in
  // another team's feed.
  const std::optional<Member> poster = Teams(request).MembershipOf(request.coreUserId);
  if (!poster) throw RpcError(RpcError::invalidParams, "Only a team's members post in its feed.");
  Feed(request.database, poster->teamId).Post(message, request.nowMs);
  return JsonValue::Object();
}

template <size_t... kinds>
bool AddPostMethods(std::index_sequence<kinds...>) {
  // The fold registers one kind after the other, and would stop at the first for which AddMethod
  // answers false.
  return (Server::AddMethod(std::string(api) + std::string(postKinds[kinds].method), &ServePost<kinds>) && ...);
}

// Setting this value is what registers the methods; nothing reads it afterwards. AddMethod
// therefore has to work while static objects are still being initialised.
[[maybe_unused]] const bool arePostsServed = AddPostMethods(std::make_index_sequence<postKinds.size()>());

}  // namespace

Message Message::Posted(std::string_view method, const JsonValue& parameters, int64_t coreUserId) {
  const auto kind = std::ranges::find(postKinds, method, &PostKind::method);
  if (kind == postKinds.end()) throw RpcError(RpcError::methodNotFound, "No such post: " + std::string(method));

  // Kinds such as 14 have no name in Operation. An enum class holds an int, so the cast keeps the
  // number as it is.
  Message message{static_cast<Operation>(kind->operation), coreUserId};
  // A level is a member of the message itself, while the other kinds put theirs into an object of
  // custom parameters.
  if (message.operation == Operation::ReachedLevel) {
    message.details.Set("operationLevel", parameters[0].AsInteger());
  } else {
    message.details.Set("customOperationParametersDto", CustomParameters(*kind, parameters));
  }
  return message;
}

Feed::Feed(Database& database, int64_t teamId) : database(database), teamId(teamId) {
  database.Execute(
      "CREATE TABLE IF NOT EXISTS team_feed (id INTEGER PRIMARY KEY AUTOINCREMENT, team INTEGER NOT NULL, "
      "time INTEGER NOT NULL, operation INTEGER NOT NULL, user INTEGER NOT NULL, details TEXT NOT NULL)");
  database.Execute("CREATE INDEX IF NOT EXISTS feed_by_team ON team_feed (team)");
  // An older database begins with what its feeds tell.
  database.Execute(
      "CREATE TABLE IF NOT EXISTS lifetime_news AS SELECT DISTINCT user, operation, details FROM team_feed");
  // CREATE TABLE AS makes no constraints, so the rule that nothing is told twice rests on this
  // index. DISTINCT above keeps the copied rows from breaking it.
  database.Execute("CREATE UNIQUE INDEX IF NOT EXISTS all_lifetime_news ON lifetime_news (user, operation, details)");
}

int64_t Feed::Post(const Message& message, int64_t atMs) {
  database.Execute("INSERT INTO team_feed VALUES (NULL, ?, ?, ?, ?, ?)",
                   {teamId, atMs, static_cast<int>(message.operation), message.coreUserId, message.details.ToString()});
  const int64_t id = database.First("SELECT last_insert_rowid()")->front().Integer();
  // SQLite takes an OFFSET only after a LIMIT, and -1 means no limit. The newest hundred are
  // skipped and the rest deleted, so the 101st message pushes out the oldest.
  database.Execute(
      "DELETE FROM team_feed WHERE id IN (SELECT id FROM team_feed WHERE team = ? ORDER BY id DESC LIMIT -1 OFFSET ?)",
      {teamId, messagesKept});
  return id;
}

void Feed::PostOnceInALife(const Message& message, int64_t atMs) {
  // RETURNING gives a row only if one was inserted, so this both asks and records in one
  // statement. The details are compared as text: another level is other news.
  const auto isNew =
      database.First("INSERT OR IGNORE INTO lifetime_news VALUES (?, ?, ?) RETURNING 1",
                     {message.coreUserId, static_cast<int>(message.operation), message.details.ToString()});
  if (isNew) Post(message, atMs);
}

bool Feed::Tells(Operation operation, int64_t coreUserId) {
  // This looks at the messages still kept for this team. Once a message has been trimmed, the
  // answer is no again.
  const auto row = database.First("SELECT 1 FROM team_feed WHERE team = ? AND operation = ? AND user = ?",
                                  {teamId, static_cast<int>(operation), coreUserId});
  return row.has_value();
}

bool Feed::Tells(const Message& message) {
  const auto row =
      database.First("SELECT 1 FROM team_feed WHERE team = ? AND operation = ? AND user = ? AND details = ?",
                     {teamId, static_cast<int>(message.operation), message.coreUserId, message.details.ToString()});
  return row.has_value();
}

JsonValue Feed::Read(int64_t offset, int64_t limit, int64_t giftsAfterId) {
  // Gifts up to the given message are left out before anything is counted, so they take up no
  // places within the limit.
  const std::vector<SqlRow> rows = database.Query(
      "SELECT id, time, operation, user, details FROM team_feed WHERE team = ? AND (operation != ? OR id > ?) "
      "ORDER BY id",
      {teamId, static_cast<int>(Operation::BoughtSeasonPass), giftsAfterId});
  const int64_t count = std::clamp<int64_t>(limit, 0, std::ssize(rows));
  // With 30 rows and a limit of 20, an offset of -1 starts at row 10 and gives the last 20. An
  // offset of 25 gives the remaining 5, and one past the end gives none.
  const int64_t first = offset < 0 ? std::ssize(rows) - count : offset;

  JsonValue messages = JsonValue::Array();
  for (int64_t index = first; index < std::ssize(rows) && index - first < count; ++index) {
    const SqlRow& row = rows[static_cast<size_t>(index)];
    // The stored details are the start of the message, and the columns are added to them as
    // further members.
    JsonValue message = JsonValue::Parse(row[4].Text());
    message.Set("id", row[0].Integer());
    message.Set("timestampMs", row[1].Integer());
    message.Set("teamActivityOperation", row[2].Integer());
    message.Set("operationTeamMember", row[3].Integer());
    messages.Append(std::move(message));
  }
  return messages;
}

void Feed::BringBack(int64_t nowMs) {
  // The ids stay as they are, and so does the order in which messages are read.
  database.Execute("UPDATE team_feed SET time = ?2 WHERE team = ?1 AND time > ?2", {teamId, nowMs});
}

SERVER_METHOD("OstrelExtendedTeamsApi.pollTeamActivityFeed") {
  const int64_t chatId = request.params[0].AsInteger();
  const std::optional<Member> reader = Teams(request).MembershipOf(request.coreUserId);
  // The chat's id is the team's id, so this lets members read the feed of their own team and no
  // other.
  const bool mayRead = reader && reader->teamId == chatId;
  JsonValue answer = JsonValue::Object();
  answer.Set("resultCodeId", mayRead ? feedIsRead : feedIsRefused);
  if (!mayRead) return answer;

  // A join empties the game's list of claimed gifts, so an earlier gift could be claimed again.
  Feed feed(request.database, chatId);
  answer.Set("messages",
             feed.Read(request.params[1].AsInteger(), request.params[2].AsInteger(), reader->joinMessageId));
  return answer;
}

}  // namespace stand_ins
