#pragma once

#include "base/signal.h"
#include "contracts/player_data/card_back_settings.h"
#include "features/profile/player_profile_stats_service.h"
#include "features/teams/team.h"
#include "framework/disposables.h"

namespace teams {

using player_data::CardBackType;

struct TeamMemberInspectEvent;

// How lately somebody has done something.
ENUM(StarTournamentParticipationStatus, CurrentlyPlaying = 1, PlayedLastWeek = 2, PlayedTwoWeeksAgo = 3,
     PlayedMoreThanTwoWeeksAgo = 4, Unknown = 5)

// Both in Unix seconds.
StarTournamentParticipationStatus ParticipationStatus(int64_t timestamp, int64_t now);

// What a profile shows of one player.
class IPlayerProfileService : public framework::StartingService, public virtual base::IDisposable {
 public:
  // After each answer about profiles, whoever has asked and whatever it held.
  base::Signal<> StatsUpdated;

  virtual int64_t PlayerId() const = 0;
  virtual bool IsCurrentPlayer() const = 0;
  virtual std::string PlayerName() const = 0;
  virtual int32_t PlayerAvatarId() const = 0;
  virtual int32_t LevelOrdinal() const = 0;
  virtual bool HasReachedEndOfContent() const = 0;
  virtual CardBackType EquippedCardBack() const = 0;
  virtual std::vector<CardBackType> UnlockedAndEquippedCardBacks() const = 0;
  virtual TeamPtr PlayerTeam() const = 0;
  bool IsTeamLeader() const;

  // The server's word on this player, with their crowns. Null until it has come.
  const profile::PlayerProfileData* Record() const;
  void RequestPlayerProfileStats() const;
  StarTournamentParticipationStatus LastParticipationStatus() const;
  StarTournamentParticipationStatus LastActiveStatus() const;

  void Dispose() override { subscriptions.Dispose(); }

 protected:
  base::Routine Start() override;
  // Before the listeners hear of it.
  virtual void OnStats(const profile::PlayerProfileStatsUpdatedEvent& /*event*/) {}

  framework::CompositeDisposable subscriptions;

 private:
  void Receive(const profile::PlayerProfileStatsUpdatedEvent& event);

  std::optional<profile::PlayerProfileData> playerProfileData;
};

// The player's own, which the device knows best.
class PlayerProfileService final : public IPlayerProfileService {
 public:
  int64_t PlayerId() const override;
  bool IsCurrentPlayer() const override { return true; }
  std::string PlayerName() const override;
  int32_t PlayerAvatarId() const override;
  int32_t LevelOrdinal() const override;
  bool HasReachedEndOfContent() const override;
  CardBackType EquippedCardBack() const override;
  // The one in use, and then the newest first.
  std::vector<CardBackType> UnlockedAndEquippedCardBacks() const override;
  TeamPtr PlayerTeam() const override;

 private:
  base::Routine Start() override;
  void OnStats(const profile::PlayerProfileStatsUpdatedEvent& event) override;
  base::Task<> SetUpOnTheServer();
};

// That of the member who was tapped last. It opens the profile when one is.
class PlayerTeamProfileService final : public IPlayerProfileService {
 public:
  int64_t PlayerId() const override { return team ? member.Id.Value : -1; }
  bool IsCurrentPlayer() const override;
  std::string PlayerName() const override { return member.Name; }
  int32_t PlayerAvatarId() const override;
  int32_t LevelOrdinal() const override { return member.Level + 1; }
  bool HasReachedEndOfContent() const override { return false; }
  CardBackType EquippedCardBack() const override;
  std::vector<CardBackType> UnlockedAndEquippedCardBacks() const override;
  TeamPtr PlayerTeam() const override { return team; }

  // In the mate's team.
  bool IsCurrentPlayerTeamLeader() const;
  // Both answer whether it was done.
  base::Task<bool> MakeLeader();
  base::Task<bool> KickFromTeam();

 private:
  base::Routine Start() override;
  void OnTeamMemberInspect(const TeamMemberInspectEvent& event);

  TeamMember member;
  TeamPtr team;
};

}  // namespace teams

SERVICE_GETTER(PlayerProfile, teams::PlayerProfileService)
SERVICE_GETTER(PlayerTeamProfile, teams::PlayerTeamProfileService)
