// The methods behind the guilds module. They refuse with an RpcError that has the module's result code.

#include <algorithm>

#include "base/random.h"
#include "base/text.h"
#include "native/modules/guild_records.h"
#include "stand_ins/server/population.h"
#include "stand_ins/server/profiles.h"
#include "stand_ins/server/teams/team_life.h"
#include "stand_ins/server/teams/teams.h"

namespace stand_ins {
namespace {

using base::JsonValue;
using native::GuildsResultCode;
using enum GuildsResultCode;

constexpr int32_t shortestName = 3;
constexpr int32_t longestName = 15;
constexpr int32_t longestDescription = 100;
// These two cap how many teams one answer lists, since writing a team also lets it catch up on its
// missed life.
constexpr size_t teamsSuggested = 12;
constexpr size_t mostTeamsFound = 40;

// Throwing ends the method, so the code after a call may rely on the condition, as NamedTeam does
// when it unwraps the team.
void Require(bool isAllowed, GuildsResultCode otherwise) {
  if (!isAllowed) throw RpcError(static_cast<int32_t>(otherwise), base::TextOf(otherwise));
}

// The teams, as one caller may see and change them.
class Guilds {
 public:
  // Making a Guilds is also the session check: a caller without a face in the database gets no
  // further. It keeps a reference to the request, so it mustn't outlive the handler.
  explicit Guilds(const Request& request) : teams(request), request(request) {
    Require(FaceOf(request.database, request.coreUserId).has_value(), YSTRA_GUILDS_RESULT_INVALID_SESSION);
  }

  // The one that the first parameter names.
  Team NamedTeam() {
    const std::optional<Team> team = teams.Find(request.params[0].AsInteger());
    Require(team.has_value(), YSTRA_GUILDS_RESULT_GUILD_NOT_FOUND);
    return *team;
  }

  // Refuses a caller who isn't in the named team, so no separate check of membership is needed
  // before it.
  Member Caller() { return MemberOfTheNamedTeam(request.coreUserId); }

  // Admins pass as well as the owner.
  void RequireALeader() { Require(Caller().rank != Rank::Member, YSTRA_GUILDS_RESULT_CODE_NOT_AUTHORISED); }

  // The member whom the second parameter names, if the caller may act on them.
  Member Subordinate() {
    RequireALeader();
    const Member member = MemberOfTheNamedTeam(request.params[1].AsInteger());
    // An admin may act on another admin, but nobody on the owner or on themselves.
    Require(member.rank != Rank::Owner && member.coreUserId != request.coreUserId,
            YSTRA_GUILDS_RESULT_CODE_NOT_AUTHORISED);
    return member;
  }

  void RequireNoTeam() {
    // This asks about membership in whichever team, unlike Caller, which asks about the named one.
    Require(!teams.MembershipOf(request.coreUserId), YSTRA_GUILDS_RESULT_CODE_ALREADY_MEMBER_OF_A_GUILD);
  }

  bool HasRoom(const Team& team) { return std::ssize(teams.MembersOf(team.id)) < Teams::mostMembers; }

  JsonValue Join(const Team& team) {
    // Tested before RequireNoTeam, which would otherwise answer first with its more general code
    // for somebody who is in this very team.
    Require(!teams.IsIn(request.coreUserId, team.id), YSTRA_GUILDS_RESULT_CODE_ALREADY_MEMBER);
    RequireNoTeam();
    Require(HasRoom(team), YSTRA_GUILDS_RESULT_CODE_GUILD_IS_FULL);
    // Mates never take the last seat.
    CatchUp(teams, team.id, request);
    // The steps that the team has missed are lived through before this, while the caller isn't a
    // member yet. So older news gets lower ids than what is posted after the caller has joined.
    teams.Admit(request.coreUserId, team.id, request.nowMs);
    return ToJson(team);
  }

  // Works on a copy and stores nothing, so a failed check leaves the team as it was. Fields other
  // than these three pass through unchanged, which lets create and update share it.
  Team WithDetails(Team team, const JsonValue& details) {
    team.name = base::Trim(details["name"].AsText());
    team.description = details["description"].AsText();
    team.icon = details["icon"].AsText();
    const auto length = static_cast<int64_t>(base::UnitCount(details["name"].AsText()));
    // The order of the checks decides the code: a name that is both rude and too long is answered
    // as offensive.
    Require(!base::IsBlank(team.name) && !IsRude(team.name), YSTRA_GUILDS_RESULT_CODE_OFFENSIVE_GUILD_NAME);
    Require(length >= shortestName && length <= longestName, YSTRA_GUILDS_RESULT_CODE_INVALID_GUILD_NAME);
    Require(!IsRude(team.description), YSTRA_GUILDS_RESULT_CODE_OFFENSIVE_GUILD_DESCRIPTION);
    Require(base::UnitCount(team.description) <= longestDescription,
            YSTRA_GUILDS_RESULT_CODE_INVALID_GUILD_DESCRIPTION);
    // The team itself is left out, so that an update may keep its name or change just the case of
    // its letters.
    const auto isANamesake = [&](const Team& other) {
      return other.id != team.id && base::EqualsAnyCase(other.name, team.name);
    };
    Require(std::ranges::none_of(teams.All(), isANamesake), YSTRA_GUILDS_RESULT_CODE_GUILD_NAME_ALREADY_USED);
    return team;
  }

  // Some that have room, and others each day.
  std::vector<Team> Suggestions(bool withOwn) {
    std::vector<Team> open = Visible(withOwn);
    std::erase_if(open, [this](const Team& team) { return !HasRoom(team); });
    // The date is the seed, so the order holds for the whole day as long as the same teams are
    // open.
    base::Random random(SeedOf(request.Now().Date().ticks, 0));
    base::ShuffleForward(open, random);
    // Without the minimum, a shorter list would be filled up with empty teams.
    open.resize(std::min(open.size(), teamsSuggested));
    return open;
  }

  std::vector<Team> Matches(const std::string& query, bool withOwn) {
    // Both sides are in lower case, so the case of the query doesn't matter. Unlike Suggestions,
    // full teams are found too.
    const std::string wanted = base::ToLower(base::Trim(query));
    std::vector<Team> found = Visible(withOwn);
    std::erase_if(found, [&](const Team& team) { return !base::Contains(base::ToLower(team.name), wanted); });
    found.resize(std::min(found.size(), mostTeamsFound));
    return found;
  }

  JsonValue ToJson(const Team& team) {
    // Whoever joins it later finds the members that they have seen here.
    CatchUp(teams, team.id, request);
    JsonValue members = JsonValue::Array();
    for (const Member& member : teams.MembersOf(team.id)) {
      JsonValue entry = JsonValue::Object();
      entry.Set("coreUserId", member.coreUserId);
      entry.Set("status", static_cast<int32_t>(member.rank));
      members.Append(std::move(entry));
    }
    // CatchUp has changed the stored team and not this copy. What is read from it here are fields
    // that CatchUp leaves alone; the members were read afterwards.
    JsonValue guild = JsonValue::Object();
    guild.Set("id", team.id);
    guild.Set("name", team.name);
    guild.Set("description", InThePlayersLanguage(team.description));
    guild.Set("icon", team.icon);
    guild.Set("chatId", team.id);
    guild.Set("maxMembers", Teams::mostMembers);
    guild.Set("members", std::move(members));
    return guild;
  }

  JsonValue ToJson(const std::vector<Team>& list) {
    // A newcomer may come from another of these teams.
    for (const Team& team : list) CatchUp(teams, team.id, request);
    // By now the teams have caught up, so the call within ToJson finds no steps left. With a
    // single loop, somebody could move on from a team already written and be listed twice.
    JsonValue guilds = JsonValue::Array();
    for (const Team& team : list) guilds.Append(ToJson(team));
    return guilds;
  }

  Teams teams;

 private:
  Member MemberOfTheNamedTeam(int64_t coreUserId) {
    Require(teams.IsIn(coreUserId, NamedTeam().id), YSTRA_GUILDS_RESULT_CODE_NOT_MEMBER);
    // IsIn has just confirmed the membership, so there is a value to unwrap.
    return *teams.MembershipOf(coreUserId);
  }

  std::vector<Team> Visible(bool withOwn) {
    std::vector<Team> all = teams.All();
    if (!withOwn) std::erase_if(all, [this](const Team& team) { return teams.IsIn(request.coreUserId, team.id); });
    return all;
  }

  const Request& request;
};

// Sent as a pair, the lowest first: the name's range is [3, 15].
JsonValue Range(int32_t min, int32_t max) {
  JsonValue range = JsonValue::Array();
  range.Append(min);
  range.Append(max);
  return range;
}

}  // namespace

SERVER_METHOD("Guilds.getSettings") {
  (void)request;
  JsonValue settings = JsonValue::Object();
  // The same constants are enforced in WithDetails, so the game is told the limits that the server
  // applies.
  settings.Set("name", Range(shortestName, longestName));
  settings.Set("description", Range(0, longestDescription));
  return settings;
}

// [guildId]
SERVER_METHOD("Guilds.get") {
  Guilds guilds(request);
  return guilds.ToJson(guilds.NamedTeam());
}

// A list of none or one.
SERVER_METHOD("Guilds.getMine") {
  Guilds guilds(request);
  std::vector<Team> mine;
  if (const auto member = guilds.teams.MembershipOf(request.coreUserId))
    mine.push_back(*guilds.teams.Find(member->teamId));
  return guilds.ToJson(mine);
}

// [withOwn]
SERVER_METHOD("Guilds.suggest") {
  Guilds guilds(request);
  return guilds.ToJson(guilds.Suggestions(request.params[0].AsBool()));
}

// [query, withOwn]
SERVER_METHOD("Guilds.search") {
  Guilds guilds(request);
  return guilds.ToJson(guilds.Matches(request.params[0].AsText(), request.params[1].AsBool()));
}

// [guildId]
SERVER_METHOD("Guilds.join") {
  Guilds guilds(request);
  return guilds.Join(guilds.NamedTeam());
}

SERVER_METHOD("Guilds.joinAny") {
  Guilds guilds(request);
  // A caller who already has a team isn't caught here, but by Join.
  const std::vector<Team> open = guilds.Suggestions(false);
  Require(!open.empty(), YSTRA_GUILDS_RESULT_GUILD_NOT_FOUND);
  return guilds.Join(open.front());
}

// [{name, description, icon}]
SERVER_METHOD("Guilds.create") {
  Guilds guilds(request);
  guilds.RequireNoTeam();
  // A founding date is what makes arrivals come in the first days. The second date starts the
  // team's life now, so no past is made up for it.
  Team team = guilds.WithDetails({.foundedMs = request.nowMs, .livedUntilMs = request.nowMs}, request.params[0]);
  // ToJson needs the id that Found gives out.
  team.id = guilds.teams.Found(team, request.coreUserId);
  return guilds.ToJson(team);
}

// [guildId, {name, description, icon}]
SERVER_METHOD("Guilds.update") {
  Guilds guilds(request);
  guilds.RequireALeader();
  // The stored team is the base, so dates and the count of arrivals survive the update.
  const Team team = guilds.WithDetails(guilds.NamedTeam(), request.params[1]);
  guilds.teams.Update(team);
  return guilds.ToJson(team);
}

// [guildId]
SERVER_METHOD("Guilds.leave") {
  Guilds guilds(request);
  guilds.teams.Leave(guilds.Caller(), request.nowMs);
  return JsonValue::Object();
}

// [guildId, coreUserId]
SERVER_METHOD("Guilds.kick") {
  Guilds guilds(request);
  guilds.teams.Kick(guilds.Subordinate(), request.nowMs);
  // The team is read anew, and ToJson lists the members as they are after the kick.
  return guilds.ToJson(guilds.NamedTeam());
}

// [guildId, coreUserId, status]
SERVER_METHOD("Guilds.changeStatus") {
  Guilds guilds(request);
  const Member member = guilds.Subordinate();
  const int64_t status = request.params[2].AsInteger();
  // The number is checked before the cast, so nothing but these two ranks gets through. Ownership
  // changes in Guilds.transferOwnership instead.
  const bool isBelowTheOwner = status == static_cast<int>(Rank::Member) || status == static_cast<int>(Rank::Admin);
  Require(isBelowTheOwner, YSTRA_GUILDS_RESULT_CODE_NOT_AUTHORISED);
  guilds.teams.SetRank(member.coreUserId, static_cast<Rank>(status));
  return guilds.ToJson(guilds.NamedTeam());
}

// [guildId, coreUserId]
SERVER_METHOD("Guilds.transferOwnership") {
  Guilds guilds(request);
  // Subordinate alone would let an admin through. It still refuses the owner as their own
  // successor.
  Require(guilds.Caller().rank == Rank::Owner, YSTRA_GUILDS_RESULT_CODE_NOT_AUTHORISED);
  guilds.teams.HandOver(guilds.Subordinate(), request.nowMs);
  return guilds.ToJson(guilds.NamedTeam());
}

}  // namespace stand_ins
