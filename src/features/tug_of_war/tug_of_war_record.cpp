/*
 * Carries a player's war between its own record and the section of the server's copy, and holds
 * the small tables that follow from a team. SameMembers brings over the bulk of the members, while
 * the two teams cross as plain numbers and are cast by hand. The tables are read through one
 * clamped index, so their entries must stand in the order of TeamType: jack, queen, king.
 */
#include "features/tug_of_war/tug_of_war_record.h"

#include <array>

#include "base/type.h"
#include "features/tug_of_war/tug_of_war.h"
#include "player_data/api/all_player_data_dto.h"
#include "player_data/sync/server_sections.h"

namespace tug_of_war {
namespace {

using Dto = player_data::TugOfWarPlayerDataDto;

// A damaged record may have any number.
size_t IndexOf(TeamType team) {
  // A team of 7 becomes 2, the king, and -1 becomes 0, the jack, so a table of three isn't read
  // past its ends.
  return static_cast<size_t>(std::clamp(team, TeamType::TeamJack, TeamType::TeamKing));
}

std::optional<Dto> ToDto(const TugOfWarUserData& data) {
  auto section = player_data::SameMembers<Dto>(data);
  section.teamType = static_cast<int32_t>(data.team);
  section.opponentTeamType = static_cast<int32_t>(data.opponentTeam);
  return section;
}

TugOfWarUserData FromDto(const Dto& section, TugOfWarUserData local) {
  auto data = player_data::SameMembers<TugOfWarUserData>(section);
  // What this device has paid is kept for the same war alone: carried over to another id, it would
  // cut the prizes of that war.
  if (local.tournamentId == data.tournamentId) {
    data.paidPosition = local.paidPosition;
    data.paidTeamPlace = local.paidTeamPlace;
  }
  data.team = static_cast<TeamType>(section.teamType);
  data.opponentTeam = static_cast<TeamType>(section.opponentTeamType);
  return data;
}

const player_data::ServerSectionOf section(&player_data::AllPlayerDataDto::tugOfWarPlayerDataDto, &ToDto, &FromDto);

}  // namespace

DESCRIBE(TugOfWarUserData) {
  type.FIELD(tournamentId).FIELD(tournamentStartSecond).FIELD(tournamentEndSecond).FIELD(team).FIELD(opponentTeam);
  type.FIELD(playerScore).FIELD(randomSeed).FIELD(tournamentState).FIELD(infoPopupShownOnce);
  type.FIELD(paidPosition).FIELD(paidTeamPlace);
}

DESCRIBE(WarStanding) {
  type.FIELD(team).FIELD(opponentTeam).FIELD(teamScore).FIELD(opponentScore).FIELD(playerScore).FIELD(position);
}

float WarStanding::TeamShare() const {
  const int64_t all = teamScore + opponentScore;
  // Without any points both halves are even, which also avoids a division by zero. 30 against 10
  // gives 0.75.
  return all == 0 ? 0.5f : static_cast<float>(teamScore) / static_cast<float>(all);
}

const TeamLooks& TeamLooks::Of(TeamType team) {
  static constexpr std::array<TeamLooks, 3> teams{{
      {"Meta.TugOfCards.TeamTitleJ", "General.TeamsPopup.Team03", "tug-jack", "tug-emblem-jack", "tug-bar-jack",
       "court-jack"},
      {"Meta.TugOfCards.TeamTitleQ", "General.TeamsPopup.Team01", "tug-queen", "tug-emblem-queen", "tug-bar-queen",
       "court-queen"},
      {"Meta.TugOfCards.TeamTitleK", "General.TeamsPopup.Team02", "tug-king", "tug-emblem-king", "tug-bar-king",
       "court-king"},
  }};
  return teams[IndexOf(team)];
}

rules::ItemType ToItemType(TeamType team) {
  using enum rules::ItemType;
  return std::array{TugOfWarJacks, TugOfWarQueens, TugOfWarKings}[IndexOf(team)];
}

economy::RewardType ITugOfWarService::RewardType() const {
  using enum economy::RewardType;
  return std::array{TugOfWarJacks, TugOfWarQueens, TugOfWarKings}[IndexOf(Team())];
}

}  // namespace tug_of_war
