#pragma once

#include <optional>

#include "base/question.h"
#include "base/task.h"
#include "contracts/services.h"
#include "features/teams/current_team_data.h"
#include "features/teams/team.h"
#include "framework/context/starting_service.h"
#include "framework/disposables.h"
#include "rules/economy/currency.h"

namespace native {
struct GuildsGuild;
struct GuildsGuildSearchResultList;
}  // namespace native

namespace teams {

class GuildsService;
class IDuvedodozUsers;
class ITeamResourceRequestService;
class ITeamTrackingService;
struct TeamServiceSettings;

// The player's team was set: to another, to the same as just fetched, or to none.
struct CurrentPlayerTeamUpdatedEvent {};

struct TeamMemberKickedEvent {
  base::Id TeamId;
  base::Id MemberId;
};

// One who leaves meanwhile is warned.
inline base::Question<bool()> isBubblegumEventOngoing{"bubblegum", [] { return false; }};

// The player's team, and the only one who changes a membership. Nothing is tried twice, and of calls that overlap the
// last answer counts. A call that the guilds module has refused fails with a GuildsError.
class ITeamService : public virtual framework::IGameService {
 public:
  using Teams = std::vector<TeamPtr>;

  // Switched on, and the player has the level.
  virtual bool FeatureEnabled() const = 0;
  virtual const TeamServiceSettings& Settings() const = 0;
  // The lengths that the server allows.
  virtual base::Task<> FetchRemoteSettings() = 0;

  // From the cache, if it is there and no refresh is forced.
  virtual base::Task<TeamPtr> Team(base::Id id, bool forceRefresh) = 0;
  // Of a team in the cache, which a search or a suggestion empties.
  virtual std::optional<teams::TeamMember> TeamMember(base::Id id) const = 0;
  // Its level is an ordinal.
  virtual teams::TeamMember CurrentPlayer() const = 0;

  // With its requests and its feed. It happens by itself at each arrival at home.
  virtual base::Task<TeamPtr> FetchCurrentPlayerTeam() = 0;
  // None before the first fetch, and after one that the guilds module has failed.
  virtual TeamPtr CurrentPlayerTeam() const = 0;
  bool IsCurrentPlayerInTeam() const { return CurrentPlayerTeam() != nullptr; }

  virtual base::Task<Teams> FetchSuggestedTeams() = 0;
  virtual base::Task<Teams> SearchForTeams(std::string query) = 0;

  // Each answers the team as it is afterwards. Founding charges nothing here.
  virtual base::Task<TeamPtr> CreateTeam(TeamCreationData creationData) = 0;
  virtual base::Task<TeamPtr> JoinTeam(base::Id teamId) = 0;
  // An owner hands the team over first. None if it cannot be fetched any more.
  virtual base::Task<TeamPtr> LeaveTeam(base::Id teamId) = 0;
  virtual base::Task<TeamPtr> KickTeamMember(base::Id teamId, base::Id memberId) = 0;
  virtual base::Task<TeamPtr> SetTeamMemberRole(base::Id teamId, base::Id memberId, TeamMemberRole role) = 0;

  virtual rules::Currency TeamCreationCost() const = 0;
  virtual rules::Coins TeamFeedSeasonPassGift() const = 0;
  virtual teams::CurrentTeamPersistedData& CurrentTeamPersistedData() = 0;
};

class TeamService final : public ITeamService, public framework::StartingService, public virtual base::IDisposable {
 public:
  TeamService(TeamServiceSettings& settings, GuildsService& guilds, IDuvedodozUsers& users,
              ITeamResourceRequestService& requests, ITeamTrackingService& tracking,
              teams::CurrentTeamPersistedData& saved, framework::IEventBus& bus)
      : settings(settings),
        guilds(guilds),
        users(users),
        requests(requests),
        tracking(tracking),
        saved(saved),
        bus(bus) {}

  bool FeatureEnabled() const override;
  const TeamServiceSettings& Settings() const override { return settings; }
  base::Task<> FetchRemoteSettings() override;
  base::Task<TeamPtr> Team(base::Id id, bool forceRefresh) override;
  std::optional<teams::TeamMember> TeamMember(base::Id id) const override;
  teams::TeamMember CurrentPlayer() const override;
  base::Task<TeamPtr> FetchCurrentPlayerTeam() override;
  TeamPtr CurrentPlayerTeam() const override { return currentPlayerTeam; }
  base::Task<Teams> FetchSuggestedTeams() override;
  base::Task<Teams> SearchForTeams(std::string query) override;
  base::Task<TeamPtr> CreateTeam(TeamCreationData creationData) override;
  base::Task<TeamPtr> JoinTeam(base::Id teamId) override;
  base::Task<TeamPtr> LeaveTeam(base::Id teamId) override;
  base::Task<TeamPtr> KickTeamMember(base::Id teamId, base::Id memberId) override;
  base::Task<TeamPtr> SetTeamMemberRole(base::Id teamId, base::Id memberId, TeamMemberRole role) override;
  rules::Currency TeamCreationCost() const override;
  rules::Coins TeamFeedSeasonPassGift() const override;
  teams::CurrentTeamPersistedData& CurrentTeamPersistedData() override { return saved; }
  void Dispose() override { subscriptions.Dispose(); }

 private:
  using Messages = std::vector<TeamActivityFeedMessageDto>;

  base::Routine Start() override;
  base::Task<TeamPtr> FetchTeam(base::Id teamId);
  base::Task<std::optional<native::GuildsGuild>> FetchMyGuild();
  base::Task<TeamPtr> FetchWithFeed(native::GuildsGuild guild);
  base::Task<Messages> FetchMessages(base::Id chatId);
  base::Task<> HandOver(TeamPtr team);
  // The player has founded, joined or left a team.
  void ChangeMembership(TeamPtr team);
  // What was asked that many changes ago no longer tells which team the player is in.
  bool IsOutdated(int changesThen) const { return changesThen != membershipChanges; }
  void SetCurrentPlayerTeam(TeamPtr team);
  Teams CacheOnly(const native::GuildsGuildSearchResultList& results);
  void Cache(const TeamPtr& team);
  void Forget(base::Id teamId);

  TeamServiceSettings& settings;
  GuildsService& guilds;
  IDuvedodozUsers& users;
  ITeamResourceRequestService& requests;
  ITeamTrackingService& tracking;
  teams::CurrentTeamPersistedData& saved;
  framework::IEventBus& bus;
  Teams teamsCache;
  TeamPtr currentPlayerTeam;
  int membershipChanges = 0;
  framework::CompositeDisposable subscriptions;
};

}  // namespace teams

SERVICE_GETTER(Teams, teams::ITeamService)
