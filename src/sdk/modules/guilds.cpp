/*
 * Turns each guild operation into one native request with a success and a failure callback. The
 * request returns a handle, and the outcome comes later through whichever of the two routes the
 * library calls. Route numbers tell the callbacks apart: within this module no number is used
 * twice, success has an even number and failure the next odd one. The exception to the pattern is
 * the getter for common settings, which answers at once. The class itself holds no guild data.
 */
#include "sdk/modules/guilds.h"

#include "sdk/bridge/wrapper.h"

namespace sdk {
namespace {

struct Guilds final : Wrapper<IGuilds, GuildsApi> {
  using Wrapper::Wrapper;

  int64_t AutoJoinGuild(const std::string& context, const std::string& realm, GuildsGuildSuccessCallback onSuccess,
                        GuildsFailureCallback onFailure, NativeAllocationsHandler& handler,
                        IThreadDispatcher* dispatcher) override {
    // The arguments after the dispatcher follow the order of the native function, with the routes
    // last. Each route's label is the method's name plus OnSuccess or OnFailure, so a copied
    // method needs new labels as well as new numbers.
    return Request(Api::auto_join_guild, handler, dispatcher, context, realm,
                   Route<0>("AutoJoinGuildOnSuccess", onSuccess), Route<1>("AutoJoinGuildOnFailure", onFailure));
  }

  int64_t JoinGuild(int64_t guildId, GuildsGuildSuccessCallback onSuccess, GuildsFailureCallback onFailure,
                    NativeAllocationsHandler& handler, IThreadDispatcher* dispatcher) override {
    // Numbering goes on at 4 and not at 2. The gaps here and further down are part of the
    // numbering, so don't close them by renumbering.
    return Request(Api::join_guild, handler, dispatcher, guildId, Route<4>("JoinGuildOnSuccess", onSuccess),
                   Route<5>("JoinGuildOnFailure", onFailure));
  }

  int64_t CreateGuild(const std::string& context, const std::string& realm,
                      const std::optional<GuildsCoreUserIds>& memberCoreUserIds,
                      const GuildsCreationParams& creationParams, GuildsGuildSuccessCallback onSuccess,
                      GuildsFailureCallback onFailure, NativeAllocationsHandler& handler,
                      IThreadDispatcher* dispatcher) override {
    // The optional member list is passed on as it is, empty or not; nothing is filled in for a
    // missing one.
    return Request(Api::create_guild, handler, dispatcher, context, realm, memberCoreUserIds, creationParams,
                   Route<6>("CreateGuildOnSuccess", onSuccess), Route<7>("CreateGuildOnFailure", onFailure));
  }

  int64_t UpdateGuild(int64_t guildId, const GuildsCreationParams& creationParams, GuildsGuildSuccessCallback onSuccess,
                      GuildsFailureCallback onFailure, NativeAllocationsHandler& handler,
                      IThreadDispatcher* dispatcher) override {
    // Sends a whole GuildsCreationParams, the same type as for creation, next to the id of the
    // guild to change.
    return Request(Api::update_guild, handler, dispatcher, guildId, creationParams,
                   Route<8>("UpdateGuildOnSuccess", onSuccess), Route<9>("UpdateGuildOnFailure", onFailure));
  }

  int64_t LeaveGuild(int64_t guildId, GuildsSuccessCallback onSuccess, GuildsFailureCallback onFailure,
                     NativeAllocationsHandler& handler, IThreadDispatcher* dispatcher) override {
    // The one request here whose success callback takes no argument, so its route is built from
    // GuildsSuccessCallback and not from a guild callback.
    return Request(Api::leave_guild, handler, dispatcher, guildId, Route<10>("LeaveGuildOnSuccess", onSuccess),
                   Route<11>("LeaveGuildOnFailure", onFailure));
  }

  int64_t RequestMyGuild(const std::string& context, GuildsGuildSuccessCallback onSuccess,
                         GuildsFailureCallback onFailure, NativeAllocationsHandler& handler,
                         IThreadDispatcher* dispatcher) override {
    // Selects the guild by context, where RequestGuild does so by id. Both deliver a single
    // optional guild.
    return Request(Api::request_my_guild, handler, dispatcher, context, Route<12>("RequestMyGuildOnSuccess", onSuccess),
                   Route<13>("RequestMyGuildOnFailure", onFailure));
  }

  int64_t RequestMyGuilds(GuildsGuildListSuccessCallback onSuccess, GuildsFailureCallback onFailure,
                          NativeAllocationsHandler& handler, IThreadDispatcher* dispatcher) override {
    // Takes no arguments besides the callbacks and delivers a list, so its success type differs
    // from that of RequestMyGuild.
    return Request(Api::request_my_guilds, handler, dispatcher, Route<14>("RequestMyGuildsOnSuccess", onSuccess),
                   Route<15>("RequestMyGuildsOnFailure", onFailure));
  }

  int64_t RequestGuild(int64_t guildId, GuildsGuildSuccessCallback onSuccess, GuildsFailureCallback onFailure,
                       NativeAllocationsHandler& handler, IThreadDispatcher* dispatcher) override {
    // The numbers jump from 15 to 44 here, although the request has the same shape as those above.
    return Request(Api::request_guild, handler, dispatcher, guildId, Route<44>("RequestGuildOnSuccess", onSuccess),
                   Route<45>("RequestGuildOnFailure", onFailure));
  }

  int64_t KickMember(int64_t guildId, int64_t coreUserId, GuildsGuildSuccessCallback onSuccess,
                     GuildsFailureCallback onFailure, NativeAllocationsHandler& handler,
                     IThreadDispatcher* dispatcher) override {
    // Guild id first, then user id. Both are 64-bit integers, so a swap would compile without
    // complaint; the same holds for the next two methods.
    return Request(Api::kick_member, handler, dispatcher, guildId, coreUserId,
                   Route<52>("KickMemberOnSuccess", onSuccess), Route<53>("KickMemberOnFailure", onFailure));
  }

  int64_t ChangeMemberStatus(int64_t guildId, int64_t coreUserId, GuildsMemberStatusType status,
                             GuildsGuildSuccessCallback onSuccess, GuildsFailureCallback onFailure,
                             NativeAllocationsHandler& handler, IThreadDispatcher* dispatcher) override {
    // The new status follows the two ids, and the changed guild comes back through the same
    // success type as for KickMember.
    return Request(Api::change_member_status, handler, dispatcher, guildId, coreUserId, status,
                   Route<54>("ChangeMemberStatusOnSuccess", onSuccess),
                   Route<55>("ChangeMemberStatusOnFailure", onFailure));
  }

  int64_t TransferOwnership(int64_t guildId, int64_t coreUserId, GuildsGuildSuccessCallback onSuccess,
                            GuildsFailureCallback onFailure, NativeAllocationsHandler& handler,
                            IThreadDispatcher* dispatcher) override {
    return Request(Api::transfer_ownership, handler, dispatcher, guildId, coreUserId,
                   Route<56>("TransferOwnershipOnSuccess", onSuccess),
                   Route<57>("TransferOwnershipOnFailure", onFailure));
  }

  int64_t RequestCommonGuildSettings(GuildsCommonGuildSettingsSuccessCallback onSuccess,
                                     GuildsFailureCallback onFailure, NativeAllocationsHandler& handler,
                                     IThreadDispatcher* dispatcher) override {
    // Asks for the settings with callbacks, whereas GetCommonGuildSettings below returns them
    // directly. Both end in the same optional settings type.
    return Request(Api::request_common_guild_settings, handler, dispatcher,
                   Route<58>("RequestCommonGuildSettingsOnSuccess", onSuccess),
                   Route<59>("RequestCommonGuildSettingsOnFailure", onFailure));
  }

  int64_t SearchGuilds(const GuildsSearchParams& searchParams, GuildsSearchSuccessCallback onSuccess,
                       GuildsFailureCallback onFailure, NativeAllocationsHandler& handler,
                       IThreadDispatcher* dispatcher) override {
    // Routes 62 and 63 follow 59, another gap. The result type is shared with SuggestGuilds, so
    // one success callback can serve both.
    return Request(Api::search_guilds, handler, dispatcher, searchParams, Route<62>("SearchGuildsOnSuccess", onSuccess),
                   Route<63>("SearchGuildsOnFailure", onFailure));
  }

  int64_t SuggestGuilds(const GuildsSuggestParams& suggestParams, GuildsSearchSuccessCallback onSuccess,
                        GuildsFailureCallback onFailure, NativeAllocationsHandler& handler,
                        IThreadDispatcher* dispatcher) override {
    return Request(Api::suggest_guilds, handler, dispatcher, suggestParams,
                   Route<64>("SuggestGuildsOnSuccess", onSuccess), Route<65>("SuggestGuildsOnFailure", onFailure));
  }

  std::optional<GuildsCommonGuildSettings> GetCommonGuildSettings() override {
    // The record is taken with the getter and released with its matching discard function. This
    // needs no handler, dispatcher or later unsubscribing, as no callback is registered.
    return Take(Api::get_common_guild_settings, Api::discard_common_guild_settings);
  }

  // Serves the handles of all the requests above, whichever method returned them. There is no
  // separate cancel function for each kind of request.
  void UnsubscribeCallback(int64_t callbackHandle) override {
    CallIfAvailable(Api::unsubscribe_callback, callbackHandle);
  }
};

}  // namespace

std::unique_ptr<IGuilds> MakeGuilds(const Needs& needs, const GuildsConfig& config) {
  return std::make_unique<Guilds>(needs, config);
}

}  // namespace sdk
