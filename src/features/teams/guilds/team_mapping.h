#pragma once
// How guilds and the server's answers become the game's teams, requests and feed. The directory must know the players
// beforehand. What is malformed costs only that value, or that entry.

#include "features/teams/team.h"
#include "native/modules/guild_records.h"

namespace teams {

class IDuvedodozUsers;
class ITeamResourceRequestService;

inline constexpr char GuildsRealm[] = "PellarDravikDuvedodoz";
inline constexpr char GuildsContext[] = "Teams";

Team ToTeam(const native::GuildsGuildSearchResult& result);
Team ToTeam(const native::GuildsGuild& guild, const IDuvedodozUsers& users);
native::GuildsCreationParams ToCreationParams(const TeamCreationData& data);
native::GuildsMemberStatusType ToGuildsMemberStatusType(TeamMemberRole role);

// None without a time of creation that can be read.
std::optional<TeamResourceRequest> ToTeamResourceRequest(const OstrelGroupRequestDto& dto, base::Id teamId,
                                                         const IDuvedodozUsers& users);

// Only the messages that the game shows, as the settings stand.
TeamFeed ToTeamFeed(const std::vector<TeamActivityFeedMessageDto>& messages,
                    const ITeamResourceRequestService& requests, const IDuvedodozUsers& users, base::DateTime now);

}  // namespace teams
