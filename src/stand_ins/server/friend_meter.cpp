// No real friend can be counted, since a link names no sender. A made-up one answers each invitation instead.

#include "stand_ins/server/settings_rules.h"

namespace stand_ins {
namespace {

constexpr char shareIdOfTheMeter[] = "friendometer";
constexpr int64_t secondsUntilAFriendComes = 5 * 60;
constexpr int64_t mostFriendsADay = 2;
constexpr int64_t secondsADay = 24 * 3600;

// The table is made on each access, so the season's count and the sharing call both work on a
// fresh database, whichever comes first.
Database& Invitations(const Request& request) {
  request.database.Execute("CREATE TABLE IF NOT EXISTS invitations (player INTEGER, second INTEGER)");
  return request.database;
}

int64_t InvitationsBetween(const Request& request, int64_t firstSecond, int64_t endSecond) {
  const auto row =
      Invitations(request).First("SELECT COUNT(*) FROM invitations WHERE player = ? AND second >= ? AND second < ?",
                                 {request.coreUserId, firstSecond, endSecond});
  return row->front().Integer();
}

const RuleValue invites("invites", [](const Request& request, const Occurrence& season) {
  // The 1 lets an invitation count when it is exactly 300 seconds old, as the end of the range is
  // left out. One noted at second 1000 counts at 1300, where the bound is 1001, but not at 1299,
  // where it is 1000.
  const int64_t answeredBefore = request.nowMs / 1000 - secondsUntilAFriendComes + 1;
  return InvitationsBetween(request, season.start.ToUnixSeconds(),
                            std::min(answeredBefore, season.end.ToUnixSeconds()));
});

}  // namespace

// Takes the share's id.
SERVER_METHOD("SharingApi.noteShare") {
  const int64_t now = request.nowMs / 1000;
  // Days are UTC days. At second 200000 the last midnight is 172800.
  const int64_t midnight = now - now % secondsADay;
  // Shares of other things, and those beyond two a day, are not noted, yet they get the same empty
  // answer.
  if (request.params[0].AsText() == shareIdOfTheMeter &&
      InvitationsBetween(request, midnight, midnight + secondsADay) < mostFriendsADay) {
    Invitations(request).Execute("INSERT INTO invitations VALUES (?, ?)", {request.coreUserId, now});
  }
  return base::JsonValue::Object();
}

}  // namespace stand_ins
