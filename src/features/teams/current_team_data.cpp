/*
 * Keeps the player's team, the last feed activity seen and the gifts claimed, and carries them
 * between the local save and the server's record. Two static objects register the sections at
 * startup: a send and apply pair for the team, and a pair of converters for the times of the last
 * coin request. The setters check for a real change before they modify the data, since each
 * modification is saved.
 */
#include "features/teams/current_team_data.h"

#include <algorithm>

#include "base/type.h"
#include "features/teams/requests/team_resource_request_service.h"
#include "player_data/api/all_player_data_dto.h"
#include "player_data/sync/server_sections.h"

namespace teams {
namespace {

using player_data::AllPlayerDataDto;
using player_data::PlayerDataService;
using player_data::TeamGlobalUserDataDto;
using player_data::TeamLocalUserDataDto;

// The record holds a list, but one entry is sent, and ApplyCurrentTeam reads just the first.
void SendCurrentTeam(PlayerDataService& saves, AllPlayerDataDto& record) {
  const CurrentTeamUserData data = saves.GetPersistedData<CurrentTeamUserData>().Value();
  TeamLocalUserDataDto section{.guildId = data.teamId.Value,
                               .teamFeedLastSeenActivityId = data.teamFeedLastSeenActivityId.Value};
  for (const base::Id id : data.teamFeedActivitiesClaimed) section.claimedActivities->push_back(id.Value);
  record.teamLocalUserDataDtoList = std::vector{section};
}

void ApplyCurrentTeam(const AllPlayerDataDto& record, PlayerDataService& saves) {
  const auto& sections = record.teamLocalUserDataDtoList;
  // A record without a team entry deletes the local data, so nothing of an earlier state remains.
  if (!sections || sections->empty()) return saves.ForceDeleteLocalData<CurrentTeamUserData>();
  const TeamLocalUserDataDto& section = sections->front();
  CurrentTeamUserData data{.teamId = {section.guildId},
                           .teamFeedLastSeenActivityId = {section.teamFeedLastSeenActivityId}};
  // Without a list of claims the local one ends up empty, as the whole data is replaced.
  if (section.claimedActivities) {
    for (const int64_t id : *section.claimedActivities) data.teamFeedActivitiesClaimed.push_back({id});
  }
  saves.ForceOverrideLocalData(data);
}

// The constant exists for the call in its initializer, which runs before main.
[[maybe_unused]] const bool isCurrentTeamOnTheServer = [] {
  player_data::ServerSection::Add({&framework::DataType::Of<CurrentTeamUserData>, SendCurrentTeam, ApplyCurrentTeam});
  return true;
}();

// Both times travel as Unix milliseconds, and FromDto reads them back in the same order.
std::optional<TeamGlobalUserDataDto> ToDto(const TeamResourceRequestUserData& data) {
  return TeamGlobalUserDataDto{data.lastCoinRequestServerDateTime.Value().ToUnixMilliseconds(),
                               data.lastCoinRequestClientDateTime.Value().ToUnixMilliseconds()};
}

TeamResourceRequestUserData FromDto(const TeamGlobalUserDataDto& section, TeamResourceRequestUserData /*local*/) {
  return {base::DateTime::FromUnixMilliseconds(section.lastCoinRequestServerDateTime),
          base::DateTime::FromUnixMilliseconds(section.lastCoinRequestClientDateTime)};
}

const player_data::ServerSectionOf lastRequest(&AllPlayerDataDto::teamGlobalUserDataDto, &ToDto, &FromDto);

}  // namespace

DESCRIBE(CurrentTeamUserData) {
  type.FIELD(teamId).FIELD(teamFeedActivitiesClaimed).FIELD(teamFeedLastSeenActivityId);
}

void CurrentTeamPersistedData::SetTeamId(base::Id teamId) {
  if (teamId != TeamId()) ModifyData([teamId](CurrentTeamUserData& data) { data.teamId = teamId; });
}

bool CurrentTeamPersistedData::IsTeamFeedActivityClaimed(base::Id activityId) const {
  return std::ranges::count(Data().teamFeedActivitiesClaimed, activityId) > 0;
}

// A repeated claim changes nothing, so each id is in the list once. Inserting at the front keeps
// the newest first.
void CurrentTeamPersistedData::MarkTeamFeedActivityAsClaimed(base::Id activityId) {
  if (IsTeamFeedActivityClaimed(activityId)) return;
  ModifyData([activityId](CurrentTeamUserData& data) {
    data.teamFeedActivitiesClaimed.insert(data.teamFeedActivitiesClaimed.begin(), activityId);
  });
}

// The mark only moves forward: after 7, marking 5 does nothing and marking 9 makes it 9.
void CurrentTeamPersistedData::MarkTeamFeedActivityAsSeen(base::Id activityId) {
  if (IsTeamFeedActivitySeen(activityId)) return;
  ModifyData([activityId](CurrentTeamUserData& data) { data.teamFeedLastSeenActivityId = activityId; });
}

}  // namespace teams
