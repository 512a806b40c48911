/*
 * Keeps the coin requests of the team fetched last and lets the player ask for coins, help a mate,
 * or claim what was given. Asking, helping and claiming share one path: await the guilds service,
 * pass the answer to Accepted, which throws on a refusal and refreshes the listed request, then
 * log and report. Helping and claiming hand the result to the caller before any further fetch. The
 * list lives in memory; the times of the last own request are persisted, and the daily wait is
 * worked out from them.
 */
#include "features/teams/requests/team_resource_request_service.h"

#include "base/type.h"
#include "contracts/economy/scaled_coins.h"
#include "contracts/levels/level_progression_service.h"
#include "economy/settings/economy_settings.h"
#include "engine_support/coroutines/waits.h"
#include "features/teams/guilds/duvedodoz_users.h"
#include "features/teams/guilds/guilds_service.h"
#include "features/teams/guilds/team_mapping.h"
#include "features/teams/team_settings.h"
#include "framework/calendar/wait.h"
#include "telemetry/generic_tracking.h"

namespace teams {
namespace {

using base::Id;
using base::Task;
using framework::Log;
using Requests = ITeamResourceRequestService::Requests;

const std::string logPrefix = "TeamResourceRequestService: ";

// Takes the list by value and thins out that copy, so the service's own list stays whole. The
// condition is negated because erase_if removes what matches; the order is kept.
template <class Condition>
Requests Those(Requests requests, Condition condition) {
  std::erase_if(requests, std::not_fn(condition));
  return requests;
}

// Plain coins are paid as they stand. Scaled coins are an amount that must first be converted for
// the level, so the same reward can differ between levels.
rules::Coins CoinsOf(const economy::SingleReward& reward, int32_t levelOrdinal) {
  const rules::ItemType type = economy::ToItemType(reward.type);
  if (!economy::IsScaledCoins(type)) return {reward.amount};
  return Services::ScaledCoinsConversion().ConvertToCoins(reward.amount, levelOrdinal, type);
}

// Returned unsent, so that a caller can append arguments before Track. The level is that of the
// player who acts, not of the one who asked.
telemetry::Generic CoinSharing(std::string_view trigger, const TeamResourceRequest& request) {
  const int32_t level = Services::CurrentLevelProgression().LevelOrdinal();
  return telemetry::Generic("coin_sharing", trigger)
      .With({level, request.TeamId.Value, request.RequestId.Value, request.AmountTarget});
}

}  // namespace

DESCRIBE(TeamResourceRequestUserData) {
  type.FIELD(lastCoinRequestServerDateTime).FIELD(lastCoinRequestClientDateTime);
}

Requests ITeamResourceRequestService::ActiveRequestsMadeByUserId(Id userId) const {
  // The time is read once, so all requests are judged by the same moment even around midnight. A
  // request from 23:50 UTC is no longer active at 00:10.
  const base::DateTime now = Services::TimeProvider().UtcNow();
  return Those(RequestsMadeByUserId(userId), [now](const TeamResourceRequest& each) { return each.IsActive(now); });
}

Requests ITeamResourceRequestService::RequestsMadeByUserIdReadyToClaim(Id userId) const {
  const base::DateTime now = Services::TimeProvider().UtcNow();
  // With a target of 5 and 2 helps, a request isn't claimable on its own day but is on the next.
  // With no helps it doesn't become claimable by waiting.
  return Those(RequestsMadeByUserId(userId), [now](const TeamResourceRequest& each) { return each.IsClaimable(now); });
}

rules::Coins ITeamResourceRequestService::CoinRequestCompleteRewardCoins() const {
  return CoinRequestCompleteRewardCoins(Services::CurrentLevelProgression().LevelOrdinal());
}

base::Routine TeamResourceRequestService::Start() {
  // Holds back the start until both services that this one calls are there.
  co_yield engine_support::WaitForServices<GuildsService, IDuvedodozUsers>();
}

Task<> TeamResourceRequestService::FetchTeamResourceRequests(Id teamId) {
  const std::string warning = logPrefix + "Failed to fetch team resource requests. Error code: ";
  const auto records = co_await WarnOnFailure(guilds.GetGroupRequests(teamId.Value), warning);
  // Cleared after the await, so a fetch that throws leaves the old list in place.
  requests.clear();
  for (const OstrelGroupRequestDto& record : records) {
    // A record that can't be converted is skipped, and the others still count.
    if (const auto request = ToTeamResourceRequest(record, teamId, users)) requests.push_back(*request);
  }
}

// Returns a copy, which stays valid when a fetch replaces the list.
std::optional<TeamResourceRequest> TeamResourceRequestService::RequestById(Id requestId) const {
  const auto found = std::ranges::find(requests, requestId, &TeamResourceRequest::RequestId);
  return found == requests.end() ? std::nullopt : std::optional(*found);
}

Requests TeamResourceRequestService::RequestsMadeByUserId(Id userId) const {
  return Those(requests, [userId](const TeamResourceRequest& each) { return each.RequestingCoreUserId == userId; });
}

Requests TeamResourceRequestService::RequestsByTeam(Id teamId) const {
  return Those(requests, [teamId](const TeamResourceRequest& each) { return each.TeamId == teamId; });
}

Task<> TeamResourceRequestService::SendCoinRequest(Id teamId) {
  const int32_t helps = Settings::CoinRequest().numRespondersPerRequest;
  const std::string warning = logPrefix + "SendCoinRequest failed. Error code: ";
  const auto answer = co_await WarnOnFailure(guilds.CreateCoinRequest(teamId.Value, helps), warning);
  // Stands in when the server accepted but sent no readable request: it has no id, and is dated by
  // the local clock.
  const TeamResourceRequest expected{.TeamId = teamId, .AmountTarget = helps, .RequestDate = time.UtcNow()};
  const TeamResourceRequest request = Accepted(answer, teamId).value_or(expected);
  // Reached only if Accepted didn't throw, so a refused request doesn't use up the day. Both the
  // request's own date and the local time are kept, since the two clocks may differ.
  UpdatePersistedData(TeamResourceRequestUserData{request.RequestDate, time.UtcNow()});
  Log::Info(logPrefix + "SendCoinRequest. Id: " + base::TextOf(request.RequestId));
  CoinSharing("help_requested", request).Track(Services::Tracking());
}

Task<> TeamResourceRequestService::FulfillCoinRequest(Id teamId, Id requestId, OnAccepted onAccepted) {
  const std::string warning = logPrefix + "FulfillCoinHelp failed. Error code: ";
  // The 1 is one help, not a number of coins.
  const auto answer = co_await WarnOnFailure(guilds.FulfillCoinRequest(teamId.Value, requestId.Value, 1), warning);
  const auto told = Accepted(answer, teamId);
  // Without a readable answer just the two ids are known, so progress and asker go into the event
  // as their defaults.
  const TeamResourceRequest request = told.value_or(TeamResourceRequest{.RequestId = requestId, .TeamId = teamId});
  Log::Info(logPrefix + "FulfillCoinHelp. Id: " + base::TextOf(requestId));
  CoinSharing("help_given", request)
      .With({request.AmountProgress, request.RequestingCoreUserId.Value})
      .Track(Services::Tracking());
  // Comes before the fetch, so the caller can act on the help even if the list can't be refreshed.
  onAccepted(request);
  if (!told) co_await TryToFetchAgain(teamId);
}

Task<> TeamResourceRequestService::ClaimCoinRequest(Id teamId, Id requestId, OnAccepted onAccepted) {
  // A copy, because the list may be replaced during the await below.
  std::optional<TeamResourceRequest> known = RequestById(requestId);
  if (!known) {
    Log::Warning(logPrefix + "ClaimCoinRequest failed. No request with id: " + base::TextOf(requestId));
    // Thrown before anything is sent, so the server knows nothing of this attempt.
    throw base::KeyNotFoundError(base::TextOf(requestId));
  }
  const std::string warning = logPrefix + "ClaimCoinRequest failed. Error code: ";
  const auto answer = co_await WarnOnFailure(
      guilds.ClaimCoinRequest(known->TeamId.Value, requestId.Value, known->AmountProgress), warning);
  // Only logs; Accepted throws for the same code further down, before onAccepted can run.
  if (answer.resultCode != 0) Log::Warning(warning + std::to_string(answer.resultCode));
  // Prepares the fallback: with a progress of 3 the copy has 3 claimed and so reads as completed.
  // The list itself isn't touched here.
  known->AmountClaimed = known->AmountProgress;
  const auto told = Accepted(answer, known->TeamId);
  const TeamResourceRequest request = told.value_or(*known);
  Log::Info(logPrefix + "ClaimCoinRequest. Id: " + base::TextOf(requestId));
  onAccepted(request);
  if (!told) co_await TryToFetchAgain(teamId);
}

// What the server has done is done, also if its answer holds no request that can be read. One that can be read is in
// the list at once.
std::optional<TeamResourceRequest> TeamResourceRequestService::Accepted(const OstrelGroupRequestResponseDto& answer,
                                                                        Id teamId) {
  if (answer.resultCode != 0) throw RequestRefusedError(answer.resultCode);
  if (!answer.groupRequestDto) return {};
  const auto told = ToTeamResourceRequest(*answer.groupRequestDto, teamId, users);
  if (!told) return {};
  // Replaces a listed request but adds none, so one that was just created stays out until the next
  // fetch.
  const auto listed = std::ranges::find(requests, told->RequestId, &TeamResourceRequest::RequestId);
  if (listed != requests.end()) *listed = *told;
  return told;
}

// Swallows the error because the server has already accepted by then; letting it through would
// make a successful help or claim look failed.
Task<> TeamResourceRequestService::TryToFetchAgain(Id teamId) {
  try {
    co_await FetchTeamResourceRequests(teamId);
  } catch (const base::Error&) {
    // It has been logged.
  }
}

rules::Coins TeamResourceRequestService::CoinRequestAppreciationCoins() const {
  // The thank-you is scaled to the helper's level at this moment.
  return CoinsOf(Settings::Economy().coinsRequestDonationReward, Services::CurrentLevelProgression().LevelOrdinal());
}

rules::Coins TeamResourceRequestService::CoinRequestCompleteRewardCoins(int32_t levelOrdinal) const {
  // The level is the caller's choice, so the worth can be worked out for somebody other than the
  // player.
  return CoinsOf(Settings::Economy().coinsRequestRequestReward, levelOrdinal);
}

base::TimeSpan TeamResourceRequestService::TimeUntilNextCoinRequest() const {
  const base::DateTime now = time.UtcNow();
  // The later of the two dates counts: with the server's on the 10th and the client's on the 9th,
  // the wait runs from the 10th.
  const base::DateTime latest =
      std::max(Data().lastCoinRequestServerDateTime.Value(), Data().lastCoinRequestClientDateTime.Value());
  // Lets the wait correct the stored moment. Both dates are overwritten, since the later one would
  // otherwise still win above.
  const auto save = [this](base::DateTime moment) { UpdatePersistedData(TeamResourceRequestUserData{moment, moment}); };
  return framework::Wait::ForTheDay(latest, now, save).Left();
}

}  // namespace teams
