#pragma once
// A team as the game sees it. Guilds carry no names and levels: those come from `IDuvedodozUsers`.

#include <memory>
#include <string>
#include <vector>

#include "base/enum.h"
#include "base/id.h"
#include "features/teams/feed/team_feed.h"

namespace teams {

ENUM(TeamMemberRole, None = 0, Member = 1, Admin = 2, Owner = 3)

inline bool IsLeader(TeamMemberRole role) {
  return role == TeamMemberRole::Admin || role == TeamMemberRole::Owner;
}

// An admin may act on another admin, and nobody on the owner.
inline bool CanAdministrate(TeamMemberRole role, TeamMemberRole targetRole) {
  return IsLeader(role) && targetRole != TeamMemberRole::Owner;
}

struct TeamMember {
  bool operator==(const TeamMember& other) const { return Id == other.Id; }

  base::Id Id{};
  std::string Name{};
  // An index: the screens show one more.
  int32_t Level = 0;
  TeamMemberRole Role = TeamMemberRole::None;
};

struct Team {
  // Null for one who isn't in it.
  const TeamMember* Member(base::Id id) const;
  bool HasMember(base::Id id) const { return Member(id) != nullptr; }
  TeamMemberRole RoleOf(base::Id id) const;
  bool HasAdminRights(base::Id id) const { return IsLeader(RoleOf(id)); }
  bool IsOwner(base::Id id) const { return RoleOf(id) == TeamMemberRole::Owner; }
  // Highest first. Equals keep their order.
  std::vector<TeamMember> OrderedByLevel() const;
  // In that order, from 1; 0 for one who isn't in it.
  int32_t Rank(base::Id id) const;

  base::Id Id{};
  std::string Name{};
  int32_t Icon = 0;
  int32_t MemberCount = 0;
  // The sum of the members' levels.
  int32_t Score = 0;
  std::string Description{};
  // One from a search or a suggestion has a count, but no members, score or chat.
  std::vector<TeamMember> Members{};
  base::Id ChatId{};
  // Only the player's own team has its feed fetched.
  teams::TeamFeed TeamFeed{};
};

// A team is never changed: each fetch makes another. Null stands for none.
using TeamPtr = std::shared_ptr<const Team>;

// Who takes over from an owner who leaves: the admin with the highest level, or else the member. None if nobody is
// left.
std::optional<TeamMember> CalculateNextOwner(const Team& team);

struct TeamCreationData {
  std::string TeamName{};
  std::string TeamDescription{};
  int32_t Icon = 0;
};

}  // namespace teams
