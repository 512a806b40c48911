/*
 * Turns the callbacks of the guilds module and of the server's team calls into tasks. Each public
 * request hands a small sending function to AskTheModule or AskTheServer, which add the callbacks
 * and complete the task. Both pass answers through Deliver, the one place where a subclass can
 * hold them back, and both first check the token of life, so that nothing is delivered after the
 * service has ended. Start must have finished before the server is asked, because the two server
 * APIs are used without a check. Module calls made too early fail with a GuildsError instead.
 */
#include "features/teams/guilds/guilds_service.h"

#include <algorithm>

#include "engine_support/coroutines/waits.h"
#include "framework/calendar/delayed_callback_service.h"
#include "kit/server_call.h"
#include "sdk/host/identity_provider.h"
#include "sdk/host/ystra_service.h"
#include "sdk/modules/guilds.h"
#include "sdk/ystra.h"

namespace teams {
namespace {

using base::Task;
using native::GuildsCreationParams;
using native::GuildsGuildSearchResultList;

constexpr auto coins = static_cast<int32_t>(GroupRequestType::COINS);
constexpr int32_t teamsDomain = 1;

// What the module wants ended by hand when it has answered.
struct PendingCall {
  // Whether this is the first answer.
  bool End(sdk::IGuilds& guilds) {
    // The flag is set before anything is released, so a second callback finds it true and releases
    // nothing twice.
    if (std::exchange(hasEnded, true)) return false;
    // The handle is stored only when the send has returned. An answer that arrives from within the
    // send finds 0 here and has nothing to unsubscribe by.
    if (handle != 0) guilds.UnsubscribeCallback(handle);
    handler.Dispose();
    return true;
  }

  int64_t handle = 0;
  sdk::NativeAllocationsHandler handler;
  bool hasEnded = false;
};

std::exception_ptr ErrorOf(GuildsResultCode code) {
  return std::make_exception_ptr(GuildsError(code));
}

void Succeed(const base::TaskSource<>& source) {
  source.TrySetResult();
}

// The module can report success without a record. A caller that expects one could do nothing with
// that, so it becomes a failure with the general error code.
template <class Record>
void Succeed(const base::TaskSource<Record>& source, const std::optional<Record>& record) {
  if (record) {
    source.TrySetResult(*record);
  } else {
    source.TrySetError(ErrorOf(GuildsResultCode::YSTRA_GUILDS_RESULT_CODE_ERROR));
  }
}

}  // namespace

GuildsService::GuildsService(sdk::IYstraService& ystra, sdk::IIdentityProvider& identity)
    : ystra(ystra), identity(identity) {}

GuildsService::~GuildsService() {
  // Pending callbacks hold their own token and look at it before they use the service, so
  // cancelling here keeps a later answer from reaching a destroyed object.
  life.Cancel();
}

base::Routine GuildsService::Start() {
  // The SDK and the server's address are read only once both services are ready. Until then guilds
  // is null and both APIs are empty.
  co_yield base::Until([this] { return ystra.IsInitialized() && identity.IsInitialized(); });
  guildsExtensions.emplace(ystra.Sdk().JsonRpc(), ystra.ServerUrl());
  groupRequests.emplace(ystra.Sdk().JsonRpc(), ystra.ServerUrl());
  guilds = ystra.Sdk().Guilds();
}

// Send gets three things to pass to the module: a success callback, a failure callback and the
// handler that holds the call's native allocations. It returns the handle of the subscription.
// Send runs before this method returns, and not at all without a module, so the callers' lambdas
// may capture their arguments by reference and use guilds unchecked.
template <class Result, class Send>
Task<Result> GuildsService::AskTheModule(Send send) {
  const base::TaskSource<Result> source;
  if (!guilds) {
    source.TrySetError(ErrorOf(GuildsResultCode::YSTRA_GUILDS_RESULT_CODE_ERROR));
    return source.GetTask();
  }
  const auto call = std::make_shared<PendingCall>();
  // Ending the call frees the module's callbacks while one of them runs, so this works on a copy of itself.
  const auto finish = [this, call, module = guilds, alive = life.Token()](std::function<void()> answer) {
    // End comes first, so the module's callbacks and allocations are released even when the
    // service is over. Only the delivery depends on the token, and a task whose answer is dropped
    // here gets neither a result nor an error.
    if (call->End(*module) && !alive.IsCancelled()) Deliver(answer);
  };
  // The callback takes one record, or none for a call such as LeaveGuild, and the matching Succeed
  // is chosen by that. The record is captured by value, because Deliver may run the answer long
  // after this callback has returned.
  const auto onSuccess = [finish, source](const auto&... record) {
    const auto copy = finish;
    copy([source, record...] { Succeed(source, record...); });
  };
  const auto onFailure = [finish, source](GuildsResultCode code) {
    const auto copy = finish;
    copy([source, code] { source.TrySetError(ErrorOf(code)); });
  };
  call->handle = send(onSuccess, onFailure, call->handler);
  return source.GetTask();
}

// ServerCall makes the task and its two callbacks. Each is wrapped before it goes to send, so a
// response and an error alike meet the token check and Deliver before the task learns of them.
template <class Result, class Send>
Task<Result> GuildsService::AskTheServer(Send send) {
  const auto sendThroughDeliver = [&](auto onResponse, auto onError) {
    const auto delivered = [this, alive = life.Token()](auto callback) {
      return [this, alive, callback](const auto& answer) {
        // The answer is copied into the function, since a delayed Deliver runs it when the
        // reference is no longer valid.
        if (!alive.IsCancelled()) Deliver([callback, answer] { callback(answer); });
      };
    };
    send(delivered(onResponse), delivered(onError));
  };
  return kit::ServerCall<Result>(sendThroughDeliver);
}

bool GuildsService::IsMyGuild(const GuildsGuild& guild) const {
  return std::ranges::count(guild.Members, identity.GetCoreUserId(), &native::GuildsGuildMember::CoreUserId) > 0;
}

Task<GuildsGuild> GuildsService::AutoJoinGuild(const std::string& context, const std::string& realm) {
  // The pack holds what AskTheModule adds behind the call's own arguments: success, failure and
  // the allocations handler, in this order. The other module calls below work the same way.
  return AskTheModule<GuildsGuild>([&](auto&&... rest) { return guilds->AutoJoinGuild(context, realm, rest...); });
}

Task<GuildsGuild> GuildsService::JoinGuild(int64_t guildId) {
  return AskTheModule<GuildsGuild>([&](auto&&... rest) { return guilds->JoinGuild(guildId, rest...); });
}

Task<GuildsGuild> GuildsService::CreateGuild(const std::string& context, const std::string& realm,
                                             const GuildsCreationParams& creationParams) {
  return AskTheModule<GuildsGuild>(
      [&](auto&&... rest) { return guilds->CreateGuild(context, realm, std::nullopt, creationParams, rest...); });
}

Task<GuildsGuild> GuildsService::UpdateGuild(int64_t guildId, const GuildsCreationParams& creationParams) {
  return AskTheModule<GuildsGuild>(
      [&](auto&&... rest) { return guilds->UpdateGuild(guildId, creationParams, rest...); });
}

Task<> GuildsService::LeaveGuild(int64_t guildId) {
  // With void there is no record to miss, so success alone completes the task.
  return AskTheModule<void>([&](auto&&... rest) { return guilds->LeaveGuild(guildId, rest...); });
}

Task<GuildsGuild> GuildsService::RequestMyGuild(const std::string& context) {
  return AskTheModule<GuildsGuild>([&](auto&&... rest) { return guilds->RequestMyGuild(context, rest...); });
}

Task<native::GuildsGuildList> GuildsService::RequestMyGuilds() {
  return AskTheModule<native::GuildsGuildList>([&](auto&&... rest) { return guilds->RequestMyGuilds(rest...); });
}

Task<GuildsGuild> GuildsService::RequestGuild(int64_t guildId) {
  return AskTheModule<GuildsGuild>([&](auto&&... rest) { return guilds->RequestGuild(guildId, rest...); });
}

std::optional<native::GuildsCommonGuildSettings> GuildsService::GetCommonGuildSettings() {
  // Before Start has fetched the module there is none to ask, which looks to the caller the same
  // as a module that has no settings yet.
  return guilds ? guilds->GetCommonGuildSettings() : std::nullopt;
}

Task<native::GuildsCommonGuildSettings> GuildsService::RequestCommonGuildSettings() {
  return AskTheModule<native::GuildsCommonGuildSettings>(
      [&](auto&&... rest) { return guilds->RequestCommonGuildSettings(rest...); });
}

Task<GuildsGuildSearchResultList> GuildsService::SearchGuilds(const native::GuildsSearchParams& searchParams) {
  return AskTheModule<GuildsGuildSearchResultList>(
      [&](auto&&... rest) { return guilds->SearchGuilds(searchParams, rest...); });
}

Task<GuildsGuildSearchResultList> GuildsService::SuggestGuilds(const native::GuildsSuggestParams& suggestParams) {
  return AskTheModule<GuildsGuildSearchResultList>(
      [&](auto&&... rest) { return guilds->SuggestGuilds(suggestParams, rest...); });
}

Task<GuildsGuild> GuildsService::KickMember(int64_t guildId, int64_t coreUserId) {
  return AskTheModule<GuildsGuild>([&](auto&&... rest) { return guilds->KickMember(guildId, coreUserId, rest...); });
}

Task<GuildsGuild> GuildsService::ChangeMemberStatusType(int64_t guildId, int64_t coreUserId,
                                                        native::GuildsMemberStatusType status) {
  return AskTheModule<GuildsGuild>(
      [&](auto&&... rest) { return guilds->ChangeMemberStatus(guildId, coreUserId, status, rest...); });
}

Task<GuildsGuild> GuildsService::TransferOwnership(int64_t guildId, int64_t coreUserId) {
  return AskTheModule<GuildsGuild>(
      [&](auto&&... rest) { return guilds->TransferOwnership(guildId, coreUserId, rest...); });
}

Task<std::vector<TeamMemberDto>> GuildsService::GetTeamMemberDtoFromCuids(const std::vector<int64_t>& coreUserIds) {
  return AskTheServer<std::vector<TeamMemberDto>>(
      [&](auto&&... rest) { guildsExtensions->GetTeamMembersFromCuids(coreUserIds, rest...); });
}

Task<TeamActivityFeedResponseDto> GuildsService::RequestTeamActivityFeed(int64_t chatId, int32_t offset,
                                                                         int32_t limit) {
  return AskTheServer<TeamActivityFeedResponseDto>(
      [&](auto&&... rest) { guildsExtensions->PollTeamActivityFeed(chatId, offset, limit, rest...); });
}

// This is a coroutine, so the context lives until the answer has come. A refusal, or an answer
// without a list, becomes an empty list and can't be told from a team without requests. A failed
// call still throws its kit::ServerError.
Task<std::vector<OstrelGroupRequestDto>> GuildsService::GetGroupRequests(int64_t guildId) {
  const OstrelGroupRequestContextDto context{teamsDomain, guildId};
  const auto send = [&](auto&&... rest) { groupRequests->GetRequests(context, rest...); };
  const auto answer = co_await AskTheServer<OstrelGroupRequestListResponseDto>(send);
  if (answer.resultCode != 0 || !answer.requests) co_return std::vector<OstrelGroupRequestDto>();
  co_return *answer.requests;
}

Task<GuildsService::RequestAnswer> GuildsService::CreateCoinRequest(int64_t guildId, int32_t amount) {
  const OstrelCreateGroupRequestDto wish{OstrelGroupRequestContextDto{teamsDomain, guildId}, coins, amount};
  // The answer is passed on as it came, here and in the two calls below. Unlike in
  // GetGroupRequests, a refusal isn't turned into anything else.
  return AskTheServer<RequestAnswer>([&](auto&&... rest) { groupRequests->CreateRequest(wish, rest...); });
}

Task<GuildsService::RequestAnswer> GuildsService::FulfillCoinRequest(int64_t guildId, int64_t requestId,
                                                                     int32_t amount) {
  const OstrelGroupRequestParamsDto help{OstrelGroupRequestContextDto{coins, guildId}, requestId, amount};
  return AskTheServer<RequestAnswer>([&](auto&&... rest) { groupRequests->FulfillRequest(help, rest...); });
}

Task<GuildsService::RequestAnswer> GuildsService::ClaimCoinRequest(int64_t guildId, int64_t requestId, int32_t amount) {
  const OstrelGroupRequestParamsDto claim{OstrelGroupRequestContextDto{coins, guildId}, requestId, amount};
  return AskTheServer<RequestAnswer>([&](auto&&... rest) { groupRequests->Claim(claim, rest...); });
}

base::Routine GuildsServiceWithSimulatedDelay::Start() {
  // The ordinary start comes first, then the wait for the service that Deliver needs.
  co_yield GuildsService::Start();
  co_yield engine_support::WaitForServices<framework::IDelayedCallbackService>();
}

void GuildsServiceWithSimulatedDelay::Deliver(const std::function<void()>& answer) {
  // Delay wraps the answer in another function, and it is the call of that one that sets the delay
  // going.
  delays.Delay(answer)();
}

}  // namespace teams
