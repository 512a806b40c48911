/*
 * Looks up a team's members, ranks them by level and picks an heir, working on sorted copies so
 * that the team itself stays unchanged.
 */
#include "features/teams/team.h"

#include <algorithm>

#include "base/text.h"
#include "base/type.h"
#include "features/teams/team_settings.h"

namespace teams {

// The pointer leads into Members, so it must not outlive the team.
const TeamMember* Team::Member(base::Id id) const {
  const auto found = std::ranges::find(Members, id, &TeamMember::Id);
  return found == Members.end() ? nullptr : &*found;
}

TeamMemberRole Team::RoleOf(base::Id id) const {
  const TeamMember* member = Member(id);
  return member ? member->Role : TeamMemberRole::None;
}

std::vector<TeamMember> Team::OrderedByLevel() const {
  std::vector<TeamMember> ordered = Members;
  std::ranges::stable_sort(ordered, std::greater(), &TeamMember::Level);
  return ordered;
}

// Equal levels still get different ranks: levels 30, 50, 50 rank as 3, 1, 2.
int32_t Team::Rank(base::Id id) const {
  const std::vector<TeamMember> ordered = OrderedByLevel();
  const auto found = std::ranges::find(ordered, id, &TeamMember::Id);
  return found == ordered.end() ? 0 : static_cast<int32_t>(found - ordered.begin()) + 1;
}

std::optional<TeamMember> CalculateNextOwner(const Team& team) {
  std::vector<TeamMember> heirs = team.OrderedByLevel();
  std::erase_if(heirs, [](const TeamMember& member) { return member.Role == TeamMemberRole::Owner; });
  if (heirs.empty()) return {};
  // The heirs are sorted, so the first admin found has the highest level among admins, even below
  // a plain member's.
  const auto admin = std::ranges::find(heirs, TeamMemberRole::Admin, &TeamMember::Role);
  return admin == heirs.end() ? heirs.front() : *admin;
}

}  // namespace teams
