/*
 * Keeps the coins that team members ask of each other in an SQLite table, and serves the methods
 * with which the game lists, makes, helps and claims such requests. A handler first gets the
 * caller's team through RequestsIn, which yields nothing for an outsider. Then it loads a request
 * with Find, tests it with the rules of CoinRequest, changes that copy and writes it back with
 * Save. Whether a request is open, completed or expired isn't stored, but worked out from its
 * helpers, its claim and the clock whenever it is sent.
 */
#include "stand_ins/server/teams/coin_requests.h"

#include <algorithm>

#include "stand_ins/server/server.h"
#include "stand_ins/server/teams/feed.h"
#include "stand_ins/server/teams/teams.h"

namespace stand_ins {
namespace {

using base::JsonValue;

constexpr int64_t dayMs = 24 * 3600 * 1000;
constexpr int32_t coins = 1;

enum class Status { Open = 1, Completed = 2, Expired = 3 };
enum class Result { Ok = 0, NotAMember = 1, Invalid = 2, AskedToday = 3, NoHelpWanted = 4, NothingToClaim = 5 };

// ToRequest reads these columns by their position, so the two must change together.
const std::string selectRequests = "SELECT id, asker, created, target, claimed, helpers FROM coin_requests ";

int64_t StartOfTheDay(int64_t ms) {
  // Cutting off the remainder rounds down to a multiple of a day: 90,000,000 becomes 86,400,000.
  // No time zone enters into it.
  return ms - ms % dayMs;
}

CoinRequest ToRequest(const SqlRow& row) {
  CoinRequest request{row[0].Integer(), row[1].Integer(), row[2].Integer(), static_cast<int32_t>(row[3].Integer()),
                      static_cast<int32_t>(row[4].Integer())};
  // The helpers are stored as a JSON list of user ids, in the order in which they helped.
  const JsonValue helpers = JsonValue::Parse(row[5].Text());
  for (const JsonValue& helper : helpers.Items()) request.helpers.push_back(helper.AsInteger());
  return request;
}

// The game lets only an open request be claimed, so a helped one stays open, however full or old it is.
Status StatusOf(const CoinRequest& request, int64_t nowMs) {
  if (request.claimed > 0) return Status::Completed;
  return request.IsExpiredAt(nowMs) ? Status::Expired : Status::Open;
}

JsonValue ToJson(const CoinRequest& request, int64_t nowMs) {
  JsonValue responses = JsonValue::Array();
  for (const int64_t helper : request.helpers) {
    JsonValue response = JsonValue::Object();
    response.Set("coreUserId", helper);
    // A helper gives one coin, which is why the number of helpers is also the progress.
    response.Set("amount", 1);
    responses.Append(std::move(response));
  }
  JsonValue created = JsonValue::Object();
  created.Set("name", "CREATED_TIME");
  // Sent as text, in whole seconds: 90,500 ms becomes "90".
  created.Set("value", std::to_string(request.createdMs / 1000));
  JsonValue properties = JsonValue::Array();
  properties.Append(std::move(created));

  JsonValue json = JsonValue::Object();
  json.Set("id", request.id);
  json.Set("coreUserId", request.askerId);
  json.Set("type", coins);
  json.Set("target", request.target);
  json.Set("progress", request.Progress());
  json.Set("claimed", request.claimed);
  json.Set("statusId", static_cast<int32_t>(StatusOf(request, nowMs)));
  json.Set("responses", std::move(responses));
  json.Set("properties", std::move(properties));
  return json;
}

JsonValue Answer(Result result) {
  JsonValue answer = JsonValue::Object();
  answer.Set("resultCode", static_cast<int32_t>(result));
  return answer;
}

JsonValue Answer(const CoinRequest& request, int64_t nowMs) {
  JsonValue answer = Answer(Result::Ok);
  answer.Set("groupRequestDto", ToJson(request, nowMs));
  return answer;
}

// Those of the team that the context names, if the caller is in it.
std::optional<CoinRequests> RequestsIn(const JsonValue& context, const Request& request) {
  const int64_t teamId = context["externalId"].AsInteger();
  if (!Teams(request).IsIn(request.coreUserId, teamId)) return {};
  CoinRequests requests(request.database, teamId);
  // This comes before anything is read. A request dated day 30 would keep its asker from asking
  // again until day 31, even with the clock back at day 10. Moved to now, it blocks them for the
  // rest of day 10 at most.
  requests.BringBack(request.nowMs);
  return requests;
}

}  // namespace

bool CoinRequest::TakesHelpFrom(int64_t coreUserId) const {
  // The age isn't looked at here, so a caller has to test for expiry as well.
  return claimed == 0 && Progress() < target && coreUserId != askerId && std::ranges::count(helpers, coreUserId) == 0;
}

bool CoinRequest::IsClaimableAt(int64_t nowMs) const {
  // With a target of 5 and 2 helpers, a request made at 23:00 can be claimed from midnight on, an
  // hour later. With 5 helpers it can be claimed at once, and with none not at all.
  return claimed == 0 && Progress() > 0 && (Progress() >= target || createdMs < StartOfTheDay(nowMs));
}

bool CoinRequest::IsExpiredAt(int64_t nowMs) const {
  // A full 24 hours count here, not the turn of the day as for a claim. A single helper keeps a
  // request from expiring.
  return helpers.empty() && nowMs - createdMs >= dayMs;
}

CoinRequests::CoinRequests(Database& database, int64_t teamId) : database(database), teamId(teamId) {
  database.Execute(
      "CREATE TABLE IF NOT EXISTS coin_requests (id INTEGER PRIMARY KEY, team INTEGER NOT NULL, "
      "asker INTEGER NOT NULL, created INTEGER NOT NULL, target INTEGER NOT NULL, claimed INTEGER NOT NULL, "
      "helpers TEXT NOT NULL)");
  // MayAsk and the inner query of ForgetSettled both look up an asker's requests by date.
  database.Execute("CREATE INDEX IF NOT EXISTS requests_by_asker ON coin_requests (asker, created)");
}

std::optional<CoinRequest> CoinRequests::Find(int64_t id) {
  // The team is part of the condition, so that a member can't reach another team's request by its
  // id.
  const auto row = database.First(selectRequests + "WHERE id = ? AND team = ?", {id, teamId});
  return row ? std::optional(ToRequest(*row)) : std::nullopt;
}

std::vector<CoinRequest> CoinRequests::Recent(int64_t nowMs) {
  std::vector<CoinRequest> requests;
  // A request that nobody has helped holds the very text '[]' that Ask writes, so comparing the
  // text is enough.
  const std::string recent = "WHERE team = ? AND (created >= ? OR (claimed = 0 AND helpers != '[]')) ORDER BY id";
  for (const SqlRow& row : database.Query(selectRequests + recent, {teamId, nowMs - 7 * dayMs})) {
    requests.push_back(ToRequest(row));
  }
  return requests;
}

bool CoinRequests::MayAsk(int64_t coreUserId, int64_t nowMs) {
  // The day of the clock counts, not 24 hours: whoever asked at 23:59 may ask again two minutes
  // later.
  return !database.First("SELECT 1 FROM coin_requests WHERE asker = ? AND created >= ?",
                         {coreUserId, StartOfTheDay(nowMs)});
}

void CoinRequests::ForgetSettled(int64_t nowMs) {
  // Coins that wait to be claimed are kept, however old. The newer request that must exist keeps
  // MayAsk right, since the latest date of an asker isn't lost.
  database.Execute(
      "DELETE FROM coin_requests AS old WHERE created < ? AND (claimed > 0 OR helpers = '[]') AND EXISTS "
      "(SELECT 1 FROM coin_requests WHERE asker = old.asker AND created > old.created)",
      {nowMs - 14 * dayMs});
}

void CoinRequests::BringBack(int64_t nowMs) {
  database.Execute("UPDATE coin_requests SET created = ?1 WHERE created > ?1", {nowMs});
}

CoinRequest CoinRequests::Ask(int64_t coreUserId, int32_t target, int64_t atMs) {
  database.Execute("INSERT INTO coin_requests VALUES (NULL, ?, ?, ?, ?, 0, '[]')", {teamId, coreUserId, atMs, target});
  // Read before the feed is touched, because a post inserts a row too and would replace this id.
  const int64_t id = database.First("SELECT last_insert_rowid()")->front().Integer();

  JsonValue reference = JsonValue::Object();
  reference.Set("groupRequestId", id);
  Message message{Operation::RequestCreated, coreUserId};
  message.details.Set("groupRequestFeedMessageDto", reference);
  Feed(database, teamId).Post(message, atMs);
  return {id, coreUserId, atMs, target};
}

void CoinRequests::Save(const CoinRequest& request) {
  JsonValue helpers = JsonValue::Array();
  for (const int64_t helper : request.helpers) helpers.Append(helper);
  // These are the two columns that change after Ask. The list is replaced as a whole, so the
  // request must be a fresh copy, or helpers saved in the meantime would be lost.
  database.Execute("UPDATE coin_requests SET claimed = ?, helpers = ? WHERE id = ?",
                   {request.claimed, helpers.ToString(), request.id});
}

SERVER_METHOD("OstrelGroupRequestApi.getRequests") {
  std::optional<CoinRequests> requests = RequestsIn(request.params[0], request);
  if (!requests) return Answer(Result::NotAMember);
  JsonValue list = JsonValue::Array();
  for (const CoinRequest& each : requests->Recent(request.nowMs)) list.Append(ToJson(each, request.nowMs));
  JsonValue answer = Answer(Result::Ok);
  answer.Set("requests", std::move(list));
  return answer;
}

SERVER_METHOD("OstrelGroupRequestApi.createRequest") {
  const JsonValue& wish = request.params[0];
  const int64_t target = wish["amount"].AsInteger();
  std::optional<CoinRequests> requests = RequestsIn(wish["context"], request);
  if (!requests) return Answer(Result::NotAMember);
  // The target is still 64 bits wide here, so a huge number is refused before the cast below could
  // wrap it into the range. It stays under the size of a full team because the asker can't help.
  if (wish["type"].AsInteger() != coins || target < 1 || target >= Teams::mostMembers) return Answer(Result::Invalid);
  if (!requests->MayAsk(request.coreUserId, request.nowMs)) return Answer(Result::AskedToday);
  return Answer(requests->Ask(request.coreUserId, static_cast<int32_t>(target), request.nowMs), request.nowMs);
}

SERVER_METHOD("OstrelGroupRequestApi.fulfillRequest") {
  const JsonValue& help = request.params[0];
  std::optional<CoinRequests> requests = RequestsIn(help["context"], request);
  if (!requests) return Answer(Result::NotAMember);
  std::optional<CoinRequest> helped = requests->Find(help["id"].AsInteger());
  if (!helped || help["amount"].AsInteger() != 1) return Answer(Result::Invalid);
  // TakesHelpFrom covers who may help and whether there is room; the age is the second test.
  if (!helped->TakesHelpFrom(request.coreUserId) || helped->IsExpiredAt(request.nowMs))
    return Answer(Result::NoHelpWanted);
  helped->helpers.push_back(request.coreUserId);
  requests->Save(*helped);
  return Answer(*helped, request.nowMs);
}

SERVER_METHOD("OstrelGroupRequestApi.claim") {
  const JsonValue& claim = request.params[0];
  const int64_t amount = claim["amount"].AsInteger();
  std::optional<CoinRequests> requests = RequestsIn(claim["context"], request);
  if (!requests) return Answer(Result::NotAMember);
  std::optional<CoinRequest> claimed = requests->Find(claim["id"].AsInteger());
  // An amount of at least 1 matters, since a claimed count above 0 is what marks a request as
  // completed. With 3 helpers, 1 to 3 are accepted, and whichever it is closes the request.
  if (!claimed || amount < 1 || amount > claimed->Progress()) return Answer(Result::Invalid);
  if (claimed->askerId != request.coreUserId || !claimed->IsClaimableAt(request.nowMs))
    return Answer(Result::NothingToClaim);
  claimed->claimed = static_cast<int32_t>(amount);
  requests->Save(*claimed);
  return Answer(*claimed, request.nowMs);
}

}  // namespace stand_ins
