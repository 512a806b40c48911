#include "features/teams/player_profile/player_profile_service.h"

#include "contracts/levels/level_progression_service.h"
#include "engine_support/coroutines/waits.h"
#include "features/card_backs/card_back_service.h"
#include "features/profile/player_avatar_service.h"
#include "features/profile/player_name_service.h"
#include "features/profile/profile_settings.h"
#include "features/teams/player_profile/player_profile_popup.h"
#include "features/teams/player_profile/player_profile_tracking.h"
#include "features/teams/screens/team_details_popup.h"
#include "features/teams/team_service.h"
#include "kit/flows.h"
#include "kit/waits.h"
#include "player_data/saves/player_data_service.h"
#include "player_data/sync/player_data_sync_service.h"
#include "sdk/host/identity_provider.h"

namespace teams {
namespace {

using base::Task;
using framework::Log;
using profile::PlayerProfileData;
using profile::PlayerProfileStatsUpdatedEvent;
using Status = StarTournamentParticipationStatus;

constexpr int64_t day = 24 * 3600;

Task<bool> Succeeds(Task<> call, const char* failure) {
  try {
    co_await call;
    co_return true;
  } catch (const base::Error&) {
    Log::Info(failure);
    co_return false;
  }
}

}  // namespace

Status ParticipationStatus(int64_t timestamp, int64_t now) {
  if (timestamp < 1) return Status::Unknown;
  if (now <= timestamp || now - timestamp <= day) return Status::CurrentlyPlaying;
  if (now - timestamp <= 7 * day) return Status::PlayedLastWeek;
  return now - timestamp <= 14 * day ? Status::PlayedTwoWeeksAgo : Status::PlayedMoreThanTwoWeeksAgo;
}

base::Routine IPlayerProfileService::Start() {
  co_yield kit::WaitForThePlayer();
  co_yield engine_support::WaitForServices<profile::IPlayerNameService, profile::IPlayerAvatarService,
                                           profile::PlayerProfileStatsService, card_backs::CardBackService,
                                           ITeamService>();
  subscriptions += Services::EventBus().Listen<&IPlayerProfileService::Receive>(this);
}

void IPlayerProfileService::Receive(const PlayerProfileStatsUpdatedEvent& event) {
  if (event.playerProfileData && event.playerProfileData->id == PlayerId()) playerProfileData = event.playerProfileData;
  OnStats(event);
  StatsUpdated.Emit();
}

const PlayerProfileData* IPlayerProfileService::Record() const {
  return playerProfileData && playerProfileData->id == PlayerId() ? &*playerProfileData : nullptr;
}

void IPlayerProfileService::RequestPlayerProfileStats() const {
  Services::PlayerProfileStats().RequestPlayerProfileStats({PlayerId()});
}

bool IPlayerProfileService::IsTeamLeader() const {
  const TeamPtr team = PlayerTeam();
  return team && team->HasAdminRights({PlayerId()});
}

Status IPlayerProfileService::LastParticipationStatus() const {
  const PlayerProfileData* record = Record();
  if (!record) return Status::Unknown;
  return ParticipationStatus(record->starTournamentUserStatsData.lastParticipationTimestampSeconds,
                             record->serverTimestampSeconds);
}

Status IPlayerProfileService::LastActiveStatus() const {
  const PlayerProfileData* record = Record();
  return record ? ParticipationStatus(record->lastTimeActiveTimestampSeconds, record->serverTimestampSeconds)
                : Status::Unknown;
}

base::Routine PlayerProfileService::Start() {
  co_yield IPlayerProfileService::Start();
  if (Settings::PlayerProfileSettings().featureEnabled) RequestPlayerProfileStats();
}

void PlayerProfileService::OnStats(const PlayerProfileStatsUpdatedEvent& event) {
  if (!event.playerProfileData) {
    if (Settings::PlayerProfileSettings().featureEnabled) SetUpOnTheServer().Forget();
    return;
  }
  // An avatar that the server has not been sent yet is newer than the one that it knows.
  const auto& chosen = event.playerProfileData->playerCustomizationData;
  if (event.playerProfileData->id != PlayerId() || !chosen ||
      Services::PlayerDataSync().IsDirty("PlayerCustomizationData"))
    return;
  if (chosen->AvatarId != PlayerAvatarId()) Services::PlayerAvatar().SetPlayerAvatar(chosen->AvatarId);
}

// The server may have no profile of the player yet. A name makes one, and so does a save with their card back.
Task<> PlayerProfileService::SetUpOnTheServer() {
  try {
    co_await Services::PlayerName().SetPlayerName(PlayerName());
  } catch (const base::Error&) {
    // Not by equipping it again, which would count as a change of the player's.
    if (Services::CardBacks().Unlocked()) {
      Services::PlayerData().SetPlayerSelectedCardBackId(static_cast<int32_t>(EquippedCardBack()));
    }
  }
}

int64_t PlayerProfileService::PlayerId() const {
  return Services::Identity().GetCoreUserId();
}

std::string PlayerProfileService::PlayerName() const {
  return Services::PlayerName().PlayerName();
}

int32_t PlayerProfileService::PlayerAvatarId() const {
  return Services::PlayerAvatar().CurrentPlayerAvatar();
}

int32_t PlayerProfileService::LevelOrdinal() const {
  return Services::LevelProgression().LevelOrdinal();
}

bool PlayerProfileService::HasReachedEndOfContent() const {
  return Services::LevelProgression().HasReachedEndOfContent();
}

CardBackType PlayerProfileService::EquippedCardBack() const {
  return Services::CardBacks().EquippedCardBack();
}

std::vector<CardBackType> PlayerProfileService::UnlockedAndEquippedCardBacks() const {
  std::vector<CardBackType> owned = Services::CardBacks().OwnedCardBacks();
  const CardBackType equipped = EquippedCardBack();
  std::ranges::sort(owned, std::greater(), [equipped](CardBackType each) { return std::pair(each == equipped, each); });
  return owned;
}

TeamPtr PlayerProfileService::PlayerTeam() const {
  return Services::Teams().CurrentPlayerTeam();
}

base::Routine PlayerTeamProfileService::Start() {
  co_yield IPlayerProfileService::Start();
  subscriptions += Services::EventBus().Listen<&PlayerTeamProfileService::OnTeamMemberInspect>(this);
}

void PlayerTeamProfileService::OnTeamMemberInspect(const TeamMemberInspectEvent& event) {
  Services::PlayerProfileTracking().TrackPlayerTeamGUIInteraction(*event.Team);
  if (!profile::IsProfileActive() || !kit::IsAtHome()) return;
  const std::optional<TeamMember> tapped = Services::Teams().TeamMember(event.TeamMemberId);
  if (!tapped) return Log::Warning("The tapped team member is not known: " + base::TextOf(event.TeamMemberId));

  if (tapped->Id == Services::Teams().CurrentPlayer().Id) {
    PlayerProfilePopup::Open(Services::PlayerProfile());
  } else {
    member = *tapped;
    team = event.Team;
    PlayerProfilePopup::Open(*this);
  }
}

bool PlayerTeamProfileService::IsCurrentPlayer() const {
  return PlayerId() == Services::Teams().CurrentPlayer().Id.Value;
}

int32_t PlayerTeamProfileService::PlayerAvatarId() const {
  return Record() && Record()->playerCustomizationData ? Record()->playerCustomizationData->AvatarId : 0;
}

CardBackType PlayerTeamProfileService::EquippedCardBack() const {
  if (!Record() || !Record()->playerCustomizationData) return CardBackType::CardBack1;
  const auto selected = static_cast<CardBackType>(Record()->playerCustomizationData->SelectedCardBackId);
  return Settings::CardBackSettings().HasSetting(selected) ? selected : CardBackType::CardBack1;
}

std::vector<CardBackType> PlayerTeamProfileService::UnlockedAndEquippedCardBacks() const {
  std::vector<CardBackType> owned;
  if (!Record()) return owned;
  for (const player_data::CardBackSetting& setting : Settings::CardBackSettings().cardBacksSettings) {
    if (std::ranges::count(Record()->unlockedCardBackItemTypeIds, static_cast<int64_t>(setting.Id)) > 0)
      owned.push_back(setting.Id);
  }
  return owned;
}

bool PlayerTeamProfileService::IsCurrentPlayerTeamLeader() const {
  return team && team->HasAdminRights(Services::Teams().CurrentPlayer().Id);
}

Task<bool> PlayerTeamProfileService::MakeLeader() {
  const Task<> call = Services::Teams().SetTeamMemberRole(team->Id, member.Id, TeamMemberRole::Admin);
  const bool isPromoted = co_await Succeeds(call, "Failed to promote to leader.");
  if (isPromoted) Log::Info("Team member promoted to leader.");
  co_return isPromoted;
}

Task<bool> PlayerTeamProfileService::KickFromTeam() {
  return Succeeds(Services::Teams().KickTeamMember(team->Id, member.Id), "Failed to Kick from team");
}

}  // namespace teams
