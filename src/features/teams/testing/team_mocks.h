/*
 * Stands in for four service interfaces with canned or held answers. Most queries reply with
 * constants or with fields that the With... calls fill; those return the object itself, so a setup
 * can be chained. Team changes go through one shared refusal, while coin requests are fulfilled
 * and claimed through one shared acceptance. The factory functions at the end build teams,
 * members, feeds and a ready team service from a random source that the caller passes in.
 */
#pragma once
// The teams' services without a server. In them the player has the id 0.

#include "base/random.h"
#include "features/teams/guilds/duvedodoz_users.h"
#include "features/teams/requests/team_resource_request_service.h"
#include "features/teams/team_service.h"
#include "features/teams/team_settings.h"
#include "features/teams/team_tracking.h"

namespace teams {

// It adds no fields to Team, so code that takes a plain Team loses nothing when it is given this
// one.
struct MockTeam : Team {
  explicit MockTeam(base::Id id);

  MockTeam& WithName(std::string name);
  MockTeam& WithIcon(int32_t icon);
  MockTeam& WithMembers(std::vector<TeamMember> members);
};

// It shows the teams that it was given, and refuses every change.
class MockTeamService final : public ITeamService {
 public:
  MockTeamService();

  MockTeamService& WithSuggestedTeams(Teams suggested);
  MockTeamService& WithTeamFeed(TeamFeed feed);
  TeamMemberRole CurrentPlayerRole() const;
  // This isn't part of ITeamService, so only code that holds the mock by its own type can call it.
  base::Task<TeamFeed> FetchTeamFeed() const { return base::FromResult(teamFeed); }
  // Inside the class this method's name hides the type of the same name, so the type has to be
  // written with `teams::`. TeamMember and CurrentTeamPersistedData need it for the same reason.
  teams::DuvedodozUser DuvedodozUser(base::Id id) const;

  bool FeatureEnabled() const override { return true; }
  const TeamServiceSettings& Settings() const override { return settings; }
  base::Task<> FetchRemoteSettings() override { return Refuse(); }
  base::Task<TeamPtr> Team(base::Id id, bool forceRefresh) override;
  std::optional<teams::TeamMember> TeamMember(base::Id id) const override;
  // Built anew on each call, so the role follows whatever CurrentPlayerRole() gives at that
  // moment.
  teams::TeamMember CurrentPlayer() const override { return {{0}, "YOU", 99, CurrentPlayerRole()}; }
  // Although this only reads, it is refused like a change. Code that needs the player's team here
  // has to use CurrentPlayerTeam().
  base::Task<TeamPtr> FetchCurrentPlayerTeam() override { return Refuse(); }
  TeamPtr CurrentPlayerTeam() const override;
  base::Task<Teams> FetchSuggestedTeams() override;
  // The text is ignored: any search, even for an empty text, finds all of `teams`.
  base::Task<Teams> SearchForTeams(std::string) override { return base::FromResult(teams); }
  base::Task<TeamPtr> CreateTeam(TeamCreationData) override { return Refuse(); }
  base::Task<TeamPtr> JoinTeam(base::Id) override { return Refuse(); }
  base::Task<TeamPtr> LeaveTeam(base::Id) override { return Refuse(); }
  base::Task<TeamPtr> KickTeamMember(base::Id, base::Id) override { return Refuse(); }
  base::Task<TeamPtr> SetTeamMemberRole(base::Id, base::Id, TeamMemberRole) override { return Refuse(); }
  rules::Currency TeamCreationCost() const override { return rules::Coins{1500}; }
  rules::Coins TeamFeedSeasonPassGift() const override { return {100}; }
  // A reference to the mock's own field, so what a caller writes is still there on the next call.
  teams::CurrentTeamPersistedData& CurrentTeamPersistedData() override { return saved; }
  bool IsInitialized() const override { return true; }
  base::Routine Initialize() override { return {}; }

  bool HasInternetConnection = true;

 private:
  // Static, so a refusal can't touch the mock's state.
  static base::Task<TeamPtr> Refuse();

  TeamServiceSettings settings;
  Teams teams;
  TeamFeed teamFeed;
  // Members are built in this order and destroyed in reverse, so the persister exists before
  // `saved` and outlives it.
  std::shared_ptr<framework::IDataPersister> persister;
  teams::CurrentTeamPersistedData saved;
};

// It accepts everything, and knows a request of any id.
class MockTeamResourceRequestService final : public ITeamResourceRequestService {
 public:
  MockTeamResourceRequestService& WithRequests(Requests given);
  // Ten of them.
  MockTeamResourceRequestService& WithMockedRequests(base::IRandom& random);

  base::Task<> FetchTeamResourceRequests(base::Id) override { return {}; }
  std::optional<TeamResourceRequest> RequestById(base::Id requestId) const override;
  // This list and the next stay empty even after WithRequests or WithMockedRequests.
  Requests RequestsMadeByUserId(base::Id) const override { return {}; }
  Requests RequestsByTeam(base::Id) const override { return {}; }
  base::Task<> SendCoinRequest(base::Id) override { return {}; }
  // Helping and claiming both end in Accept. Only the second id, the request's, is used; the first
  // is dropped.
  base::Task<> FulfillCoinRequest(base::Id, base::Id id, OnAccepted onAccepted) override {
    return Accept(id, onAccepted);
  }
  base::Task<> ClaimCoinRequest(base::Id, base::Id id, OnAccepted onAccepted) override {
    return Accept(id, onAccepted);
  }
  rules::Coins CoinRequestAppreciationCoins() const override { return {1250}; }
  rules::Coins CoinRequestCompleteRewardCoins(int32_t) const override { return {3250}; }
  // Zero means no waiting time, so the player can ask again at once.
  base::TimeSpan TimeUntilNextCoinRequest() const override { return base::TimeSpan::Zero(); }
  bool IsInitialized() const override { return true; }
  base::Routine Initialize() override { return {}; }

 private:
  base::Task<> Accept(base::Id requestId, const OnAccepted& onAccepted) const;

  Requests requests;
};

// It keeps no state, and asking for users loads nothing. CurrentUser() must use the same id as
// MockTeamService::CurrentPlayer(), or the two would describe different players.
class MockDuvedodozUsers final : public IDuvedodozUsers {
 public:
  base::Task<> RequestDuvedodozUsers(std::vector<base::Id>) override { return {}; }
  DuvedodozUser User(base::Id id) const override;
  DuvedodozUser CurrentUser() const override { return User({0}); }
  bool IsInitialized() const override { return true; }
  base::Routine Initialize() override { return {}; }
};

// Each event is dropped, so screens can report what they do without anything being sent.
class MockTeamTrackingService final : public ITeamTrackingService {
 public:
  void Track(TeamGuiEvent) override {}
  void TeamFeedClaimSeasonPassGiftButtonPressed(const Team&, const TeamFeedActivity&) override {}
  void JoinedTeam(const Team&) override {}
  void CreatedTeam(const Team&) override {}
  void SearchedTeam(int32_t) override {}
  void LeftTeam(const Team&) override {}
};

// `role` is the player's, in the teams that they are in: an owner, or else a member.
namespace TeamServiceMocksFactory {

// The caller owns the result. `random` is passed by a non-const reference and may be moved on by
// each call, so the same data comes back only from the same starting state and the same order of
// calls.
std::unique_ptr<MockTeamService> CreateMockTeamService(base::IRandom& random, TeamMemberRole role,
                                                       const IDuvedodozUsers& users, int32_t messageCount);
ITeamService::Teams CreateSuggestedTeams(int32_t count, base::IRandom& random, TeamMemberRole role);
std::vector<TeamMember> GenerateMembers(base::IRandom& random, TeamMemberRole role);
TeamFeed CreateTeamFeed(int32_t messageCount, base::IRandom& random, const IDuvedodozUsers& users);

}  // namespace TeamServiceMocksFactory
}  // namespace teams
