#pragma once

#include <string>
#include <vector>

#include "base/task.h"
#include "contracts/services.h"
#include "features/teams/requests/group_request_calls.h"
#include "features/teams/team_calls.h"
#include "framework/context/starting_service.h"
#include "framework/logging.h"
#include "native/modules/guild_records.h"

namespace framework {
class IDelayedCallbackService;
}
namespace sdk {
struct IGuilds;
class IIdentityProvider;
class IYstraService;
}  // namespace sdk

namespace teams {

using native::GuildsGuild;
using native::GuildsResultCode;

// The guilds module has said no. Its message is the code's name.
struct GuildsError : base::Error {
  explicit GuildsError(GuildsResultCode code) : Error(base::TextOf(code)), code(code) {}

  GuildsResultCode code;
};

// The one door to the guilds module, whose calls fail with a GuildsError, and to the server's calls about teams, which
// fail with a kit::ServerError. It has no rules of its own. An answer that comes after its end is dropped.
class GuildsService : public framework::StartingService, public virtual base::IDisposable {
 public:
  template <class T = void>
  using Task = base::Task<T>;
  using RequestAnswer = OstrelGroupRequestResponseDto;

  GuildsService(sdk::IYstraService& ystra, sdk::IIdentityProvider& identity);
  ~GuildsService() override;

  bool IsMyGuild(const GuildsGuild& guild) const;
  Task<GuildsGuild> AutoJoinGuild(const std::string& context, const std::string& realm);
  Task<GuildsGuild> JoinGuild(int64_t guildId);
  Task<GuildsGuild> CreateGuild(const std::string& context, const std::string& realm,
                                const native::GuildsCreationParams& creationParams);
  Task<GuildsGuild> UpdateGuild(int64_t guildId, const native::GuildsCreationParams& creationParams);
  Task<> LeaveGuild(int64_t guildId);
  Task<GuildsGuild> RequestMyGuild(const std::string& context);
  Task<native::GuildsGuildList> RequestMyGuilds();
  Task<GuildsGuild> RequestGuild(int64_t guildId);
  // What the module has already, if anything.
  std::optional<native::GuildsCommonGuildSettings> GetCommonGuildSettings();
  Task<native::GuildsCommonGuildSettings> RequestCommonGuildSettings();
  Task<native::GuildsGuildSearchResultList> SearchGuilds(const native::GuildsSearchParams& searchParams);
  Task<native::GuildsGuildSearchResultList> SuggestGuilds(const native::GuildsSuggestParams& suggestParams);
  Task<GuildsGuild> KickMember(int64_t guildId, int64_t coreUserId);
  Task<GuildsGuild> ChangeMemberStatusType(int64_t guildId, int64_t coreUserId, native::GuildsMemberStatusType status);
  Task<GuildsGuild> TransferOwnership(int64_t guildId, int64_t coreUserId);

  Task<std::vector<TeamMemberDto>> GetTeamMemberDtoFromCuids(const std::vector<int64_t>& coreUserIds);
  Task<TeamActivityFeedResponseDto> RequestTeamActivityFeed(int64_t chatId, int32_t offset, int32_t limit);
  // None when the server refuses to tell.
  Task<std::vector<OstrelGroupRequestDto>> GetGroupRequests(int64_t guildId);
  Task<RequestAnswer> CreateCoinRequest(int64_t guildId, int32_t amount);
  Task<RequestAnswer> FulfillCoinRequest(int64_t guildId, int64_t requestId, int32_t amount);
  Task<RequestAnswer> ClaimCoinRequest(int64_t guildId, int64_t requestId, int32_t amount);

  void Dispose() override { life.Cancel(); }

 protected:
  base::Routine Start() override;
  // Every answer passes through here.
  virtual void Deliver(const std::function<void()>& answer) { answer(); }

 private:
  template <class Result, class Send>
  Task<Result> AskTheModule(Send send);
  template <class Result, class Send>
  Task<Result> AskTheServer(Send send);

  sdk::IYstraService& ystra;
  sdk::IIdentityProvider& identity;
  sdk::IGuilds* guilds = nullptr;
  std::optional<OstrelExtendedTeamsApi> guildsExtensions;
  std::optional<OstrelGroupRequestApi> groupRequests;
  base::CancelSource life;
};

// For development: every answer comes late, by the delay of the DelayedCallbackServiceSettings.
class GuildsServiceWithSimulatedDelay final : public GuildsService {
 public:
  GuildsServiceWithSimulatedDelay(framework::IDelayedCallbackService& delays, sdk::IYstraService& ystra,
                                  sdk::IIdentityProvider& identity)
      : GuildsService(ystra, identity), delays(delays) {}

 private:
  base::Routine Start() override;
  void Deliver(const std::function<void()>& answer) override;

  framework::IDelayedCallbackService& delays;
};

// Passes the call's failure on, after a warning that ends with its message.
template <class T>
base::Task<T> WarnOnFailure(base::Task<T> call, std::string warning) {
  try {
    co_return co_await call;
  } catch (const base::Error& error) {
    framework::Log::Warning(warning + error.what());
    throw;
  }
}

}  // namespace teams

SERVICE_GETTER(Guilds, teams::GuildsService)
