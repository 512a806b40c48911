#pragma once

#include <functional>
#include <optional>

#include "base/task.h"
#include "contracts/services.h"
#include "features/teams/requests/team_resource_request.h"
#include "framework/context/starting_service.h"
#include "framework/persistence/persisted.h"
#include "rules/economy/currency.h"

namespace teams {

class GuildsService;
class IDuvedodozUsers;

// The server has answered, and has not done it.
struct RequestRefusedError : base::Error {
  explicit RequestRefusedError(int32_t resultCode) : Error(std::to_string(resultCode)) {}
};

// The requests of the team that was fetched last. It pays nothing: see `TeamPayouts`.
class ITeamResourceRequestService : public virtual framework::IGameService {
 public:
  using Requests = std::vector<TeamResourceRequest>;
  // Called as soon as the server has accepted, with the request as it is then.
  using OnAccepted = std::function<void(const TeamResourceRequest&)>;

  // It asks for nobody's name.
  virtual base::Task<> FetchTeamResourceRequests(base::Id teamId) = 0;
  virtual std::optional<TeamResourceRequest> RequestById(base::Id requestId) const = 0;
  virtual Requests RequestsMadeByUserId(base::Id userId) const = 0;
  virtual Requests RequestsByTeam(base::Id teamId) const = 0;
  Requests ActiveRequestsMadeByUserId(base::Id userId) const;
  Requests RequestsMadeByUserIdReadyToClaim(base::Id userId) const;

  // The new request comes with the next fetch.
  virtual base::Task<> SendCoinRequest(base::Id teamId) = 0;
  // If the answer to one of these two doesn't say how the request stands now, the list is fetched again. Once the
  // server has accepted they don't fail, even if that fetch does.
  virtual base::Task<> FulfillCoinRequest(base::Id teamId, base::Id requestId, OnAccepted onAccepted) = 0;
  virtual base::Task<> ClaimCoinRequest(base::Id teamId, base::Id requestId, OnAccepted onAccepted) = 0;

  // The helper's thank-you.
  virtual rules::Coins CoinRequestAppreciationCoins() const = 0;
  // What each help is worth to one who has asked at that level.
  virtual rules::Coins CoinRequestCompleteRewardCoins(int32_t levelOrdinal) const = 0;
  // To the player.
  rules::Coins CoinRequestCompleteRewardCoins() const;

  // Once a UTC day.
  virtual base::TimeSpan TimeUntilNextCoinRequest() const = 0;
  bool CanUserMakeCoinRequest() const { return TimeUntilNextCoinRequest() <= base::TimeSpan::Zero(); }
};

struct TeamResourceRequestUserData {
  static void Describe(base::Describing<TeamResourceRequestUserData>& type);

  base::SerializableDateTimeUtc lastCoinRequestServerDateTime{};
  base::SerializableDateTimeUtc lastCoinRequestClientDateTime{};
};

class TeamResourceRequestService final : public ITeamResourceRequestService,
                                         public framework::StartingService,
                                         private framework::ServiceWithPersistedData<TeamResourceRequestUserData> {
 public:
  TeamResourceRequestService(GuildsService& guilds, IDuvedodozUsers& users, const base::ITimeProvider& time,
                             framework::Persisted<TeamResourceRequestUserData> data)
      : ServiceWithPersistedData(data), guilds(guilds), users(users), time(time) {}

  base::Task<> FetchTeamResourceRequests(base::Id teamId) override;
  std::optional<TeamResourceRequest> RequestById(base::Id requestId) const override;
  Requests RequestsMadeByUserId(base::Id userId) const override;
  Requests RequestsByTeam(base::Id teamId) const override;
  base::Task<> SendCoinRequest(base::Id teamId) override;
  base::Task<> FulfillCoinRequest(base::Id teamId, base::Id requestId, OnAccepted onAccepted) override;
  base::Task<> ClaimCoinRequest(base::Id teamId, base::Id requestId, OnAccepted onAccepted) override;
  rules::Coins CoinRequestAppreciationCoins() const override;
  rules::Coins CoinRequestCompleteRewardCoins(int32_t levelOrdinal) const override;
  base::TimeSpan TimeUntilNextCoinRequest() const override;

 private:
  base::Routine Start() override;
  std::optional<TeamResourceRequest> Accepted(const OstrelGroupRequestResponseDto& answer, base::Id teamId);
  base::Task<> TryToFetchAgain(base::Id teamId);

  GuildsService& guilds;
  IDuvedodozUsers& users;
  const base::ITimeProvider& time;
  Requests requests;
};

}  // namespace teams

SERVICE_GETTER(TeamResourceRequests, teams::ITeamResourceRequestService)
