/*
 * Keeps teams and their members in two SQL tables, which the first request to a new database
 * creates and fills with the made-up teams. Building a Teams for a request lets the caller's own
 * team catch up first, so whatever is read afterwards is up to date. Joining, leaving and changes
 * of owner touch both the members table and the team's feed, in an order that matters. Several
 * methods run more than one statement, and none opens a transaction of its own.
 */
#include "stand_ins/server/teams/teams.h"

#include "stand_ins/server/population.h"
#include "stand_ins/server/teams/feed.h"
#include "stand_ins/server/teams/team_life.h"

namespace stand_ins {
namespace {

// ToTeam reads these columns by position, so both change together. The space at the end lets
// callers append their WHERE or ORDER BY.
const std::string selectTeams = "SELECT id, name, description, icon, founded, arrivals, lived_until FROM teams ";
const std::string selectMembers = "SELECT user, team, rank, join_message FROM team_members ";

Team ToTeam(const SqlRow& row) {
  return {.id = row[0].Integer(),
          .name = row[1].Text(),
          .description = row[2].Text(),
          .icon = row[3].Text(),
          .foundedMs = row[4].IsNull() ? std::nullopt : std::optional(row[4].Integer()),
          .arrivals = static_cast<int32_t>(row[5].Integer()),
          .livedUntilMs = row[6].Integer()};
}

SqlValue FoundedOf(const Team& team) {
  return team.foundedMs ? SqlValue(*team.foundedMs) : SqlValue();
}

Member ToMember(const SqlRow& row) {
  return {row[0].Integer(), row[1].Integer(), static_cast<Rank>(row[2].Integer()), row[3].Integer()};
}

// A made-up team of three thus has an owner, two admins and no plain member.
Rank RankByPlace(size_t place) {
  if (place == 0) return Rank::Owner;
  return place <= 2 ? Rank::Admin : Rank::Member;
}

}  // namespace

// CatchUp gets this object while it is being built, which works because the database is set and
// the tables exist by then. Building another Teams from the same request in there would lead back
// here without end.
Teams::Teams(const Request& request) : database(request.database) {
  if (!database.First("SELECT 1 FROM sqlite_master WHERE name = 'teams'")) MakeTables();
  if (const std::optional<Member> caller = MembershipOf(request.coreUserId)) CatchUp(*this, caller->teamId, request);
}

// AUTOINCREMENT keeps a deleted team's id, and with it the feed of that id, from passing to a
// later team. In team_members, number grows with each insertion and so gives the order of joining,
// while UNIQUE holds a user to one team at a time.
void Teams::MakeTables() {
  database.Execute(
      "CREATE TABLE teams (id INTEGER PRIMARY KEY AUTOINCREMENT, name TEXT NOT NULL, description TEXT NOT NULL, "
      "icon TEXT NOT NULL, founded INTEGER, arrivals INTEGER NOT NULL, lived_until INTEGER NOT NULL)");
  database.Execute(
      "CREATE TABLE team_members (number INTEGER PRIMARY KEY, user INTEGER NOT NULL UNIQUE, team INTEGER NOT NULL, "
      "rank INTEGER NOT NULL, join_message INTEGER NOT NULL)");
  database.Execute("CREATE INDEX members_by_team ON team_members (team)");
  for (const MadeUpTeam& team : MadeUpTeams()) {
    // Insert ignores the 0 and answers the id that the table has chosen, which the members below
    // need.
    const int64_t id = Insert(Team{0, team.name, team.description, std::to_string(team.icon)});
    for (size_t place = 0; place < team.members.size(); ++place)
      Insert(Member{team.members[place], id, RankByPlace(place)});
  }
}

std::optional<Team> Teams::Find(int64_t teamId) {
  const auto row = database.First(selectTeams + "WHERE id = ?", {teamId});
  return row ? std::optional(ToTeam(*row)) : std::nullopt;
}

std::vector<Team> Teams::All() {
  std::vector<Team> teams;
  for (const SqlRow& row : database.Query(selectTeams + "ORDER BY id")) teams.push_back(ToTeam(row));
  return teams;
}

std::vector<Member> Teams::MembersOf(int64_t teamId) {
  std::vector<Member> members;
  for (const SqlRow& row : database.Query(selectMembers + "WHERE team = ? ORDER BY number", {teamId})) {
    members.push_back(ToMember(row));
  }
  return members;
}

std::optional<Member> Teams::MembershipOf(int64_t coreUserId) {
  const auto row = database.First(selectMembers + "WHERE user = ?", {coreUserId});
  return row ? std::optional(ToMember(*row)) : std::nullopt;
}

bool Teams::IsIn(int64_t coreUserId, int64_t teamId) {
  const std::optional<Member> member = MembershipOf(coreUserId);
  return member && member->teamId == teamId;
}

int64_t Teams::Found(const Team& team, int64_t ownerId) {
  const int64_t id = Insert(team);
  Insert(Member{ownerId, id, Rank::Owner});
  return id;
}

// Writes every column, so pass a team that was just read: an older copy would also set back
// arrivals and livedUntilMs.
void Teams::Update(const Team& team) {
  database.Execute(
      "UPDATE teams SET name = ?, description = ?, icon = ?, founded = ?, arrivals = ?, lived_until = ? WHERE id = ?",
      {team.name, team.description, team.icon, FoundedOf(team), team.arrivals, team.livedUntilMs, team.id});
}

// The message comes first because the member's row stores its id. Whether there is room is for the
// caller to check.
void Teams::Admit(int64_t coreUserId, int64_t teamId, int64_t atMs) {
  const int64_t messageId = Feed(database, teamId).Post({Operation::Added, coreUserId}, atMs);
  Insert(Member{coreUserId, teamId, Rank::Member, messageId});
}

void Teams::Leave(const Member& member, int64_t atMs) {
  // With the row gone first, MembersOf below lists only those who stay. The rank is still known
  // from the argument.
  database.Execute("DELETE FROM team_members WHERE user = ?", {member.coreUserId});
  Feed(database, member.teamId).Post({Operation::Removed, member.coreUserId}, atMs);
  const std::vector<Member> others = MembersOf(member.teamId);
  if (others.empty()) {
    database.Execute("DELETE FROM teams WHERE id = ?", {member.teamId});
  } else if (member.rank == Rank::Owner) {
    HandOver(others.front(), atMs);
  }
}

// Names no heir and deletes no empty team, unlike Leave, so it is not for an owner or a last
// member.
void Teams::Kick(const Member& member, int64_t atMs) {
  database.Execute("DELETE FROM team_members WHERE user = ?", {member.coreUserId});
  Feed(database, member.teamId).Post({Operation::Kicked, member.coreUserId}, atMs);
}

void Teams::SetRank(int64_t coreUserId, Rank rank) {
  database.Execute("UPDATE team_members SET rank = ? WHERE user = ?", {static_cast<int>(rank), coreUserId});
}

void Teams::HandOver(const Member& heir, int64_t atMs) {
  // Must run before the heir is raised: afterwards this loop would find the heir as an owner too
  // and make them an admin.
  for (const Member& member : MembersOf(heir.teamId)) {
    if (member.rank == Rank::Owner) SetRank(member.coreUserId, Rank::Admin);
  }
  SetRank(heir.coreUserId, Rank::Owner);
  Feed(database, heir.teamId).Post({Operation::OwnershipChanged, heir.coreUserId}, atMs);
}

int64_t Teams::Insert(const Team& team) {
  // The values stand in the order of the table's columns, and NULL lets SQLite choose the id.
  database.Execute("INSERT INTO teams VALUES (NULL, ?, ?, ?, ?, ?, ?)",
                   {team.name, team.description, team.icon, FoundedOf(team), team.arrivals, team.livedUntilMs});
  return database.First("SELECT last_insert_rowid()")->front().Integer();
}

void Teams::Insert(const Member& member) {
  database.Execute("INSERT INTO team_members VALUES (NULL, ?, ?, ?, ?)",
                   {member.coreUserId, member.teamId, static_cast<int>(member.rank), member.joinMessageId});
}

}  // namespace stand_ins
