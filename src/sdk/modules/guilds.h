/*
 * Declares the guild operations and the callback types for their outcomes. Requests take their
 * arguments first, then a success and a failure callback, a handler for the registered callbacks
 * and an optional dispatcher. Success hands over an optional value, except for leaving a guild,
 * and failure hands over a result code. Handles from all requests are given up through one shared
 * method.
 */
#pragma once

#include "native/modules/social.h"
#include "sdk/ystra_module.h"

namespace sdk {

using GuildsGuildSuccessCallback = std::function<void(const std::optional<GuildsGuild>&)>;
using GuildsGuildListSuccessCallback = std::function<void(const std::optional<GuildsGuildList>&)>;
using GuildsCommonGuildSettingsSuccessCallback = std::function<void(const std::optional<GuildsCommonGuildSettings>&)>;
using GuildsSearchSuccessCallback = std::function<void(const std::optional<GuildsGuildSearchResultList>&)>;
using GuildsSuccessCallback = std::function<void()>;
using GuildsFailureCallback = std::function<void(GuildsResultCode)>;

// The server's groups, which the game shows as teams. A request answers a handle; when its success or failure has
// come, the caller unsubscribes the handle and disposes the handler.
struct IGuilds : public virtual IYstraModule {
  // Takes no guild id, so the caller learns which guild it was from the success callback. Context
  // and realm are both strings; mind their order.
  virtual int64_t AutoJoinGuild(const std::string& context, const std::string& realm,
                                GuildsGuildSuccessCallback onSuccess, GuildsFailureCallback onFailure,
                                NativeAllocationsHandler& handler, IThreadDispatcher* dispatcher = nullptr) = 0;
  // The counterpart of AutoJoinGuild for a known guild id. As with the other guild callbacks,
  // check that the optional guild is present before using it.
  virtual int64_t JoinGuild(int64_t guildId, GuildsGuildSuccessCallback onSuccess, GuildsFailureCallback onFailure,
                            NativeAllocationsHandler& handler, IThreadDispatcher* dispatcher = nullptr) = 0;
  // The member list may be left empty with std::nullopt, while the creation parameters are
  // required.
  virtual int64_t CreateGuild(const std::string& context, const std::string& realm,
                              const std::optional<GuildsCoreUserIds>& memberCoreUserIds,
                              const GuildsCreationParams& creationParams, GuildsGuildSuccessCallback onSuccess,
                              GuildsFailureCallback onFailure, NativeAllocationsHandler& handler,
                              IThreadDispatcher* dispatcher = nullptr) = 0;
  // There are no separate update parameters: the creation type is used again, without context,
  // realm or members.
  virtual int64_t UpdateGuild(int64_t guildId, const GuildsCreationParams& creationParams,
                              GuildsGuildSuccessCallback onSuccess, GuildsFailureCallback onFailure,
                              NativeAllocationsHandler& handler, IThreadDispatcher* dispatcher = nullptr) = 0;
  // Success brings no guild, so a caller that needs the id afterwards must have kept it.
  virtual int64_t LeaveGuild(int64_t guildId, GuildsSuccessCallback onSuccess, GuildsFailureCallback onFailure,
                             NativeAllocationsHandler& handler, IThreadDispatcher* dispatcher = nullptr) = 0;
  // Delivers one guild for the given context; RequestMyGuilds takes no context and delivers a
  // list.
  virtual int64_t RequestMyGuild(const std::string& context, GuildsGuildSuccessCallback onSuccess,
                                 GuildsFailureCallback onFailure, NativeAllocationsHandler& handler,
                                 IThreadDispatcher* dispatcher = nullptr) = 0;
  virtual int64_t RequestMyGuilds(GuildsGuildListSuccessCallback onSuccess, GuildsFailureCallback onFailure,
                                  NativeAllocationsHandler& handler, IThreadDispatcher* dispatcher = nullptr) = 0;
  // Works by id alone, in contrast to RequestMyGuild.
  virtual int64_t RequestGuild(int64_t guildId, GuildsGuildSuccessCallback onSuccess, GuildsFailureCallback onFailure,
                               NativeAllocationsHandler& handler, IThreadDispatcher* dispatcher = nullptr) = 0;
  // The user is named by core user id, after the guild id. On success the callback gets a guild,
  // not the member.
  virtual int64_t KickMember(int64_t guildId, int64_t coreUserId, GuildsGuildSuccessCallback onSuccess,
                             GuildsFailureCallback onFailure, NativeAllocationsHandler& handler,
                             IThreadDispatcher* dispatcher = nullptr) = 0;
  // Takes the status to set as an enum value, after guild and user.
  virtual int64_t ChangeMemberStatus(int64_t guildId, int64_t coreUserId, GuildsMemberStatusType status,
                                     GuildsGuildSuccessCallback onSuccess, GuildsFailureCallback onFailure,
                                     NativeAllocationsHandler& handler, IThreadDispatcher* dispatcher = nullptr) = 0;
  // The user id names the member that the ownership goes to.
  virtual int64_t TransferOwnership(int64_t guildId, int64_t coreUserId, GuildsGuildSuccessCallback onSuccess,
                                    GuildsFailureCallback onFailure, NativeAllocationsHandler& handler,
                                    IThreadDispatcher* dispatcher = nullptr) = 0;
  // The route with callbacks to the same settings type that GetCommonGuildSettings returns at
  // once.
  virtual int64_t RequestCommonGuildSettings(GuildsCommonGuildSettingsSuccessCallback onSuccess,
                                             GuildsFailureCallback onFailure, NativeAllocationsHandler& handler,
                                             IThreadDispatcher* dispatcher = nullptr) = 0;
  // Delivers GuildsGuildSearchResultList, which is not the list type of RequestMyGuilds, so the
  // two need different callbacks.
  virtual int64_t SearchGuilds(const GuildsSearchParams& searchParams, GuildsSearchSuccessCallback onSuccess,
                               GuildsFailureCallback onFailure, NativeAllocationsHandler& handler,
                               IThreadDispatcher* dispatcher = nullptr) = 0;
  // Differs from SearchGuilds only in its parameter type; the callbacks are interchangeable.
  virtual int64_t SuggestGuilds(const GuildsSuggestParams& suggestParams, GuildsSearchSuccessCallback onSuccess,
                                GuildsFailureCallback onFailure, NativeAllocationsHandler& handler,
                                IThreadDispatcher* dispatcher = nullptr) = 0;
  // What the library already has, if anything.
  virtual std::optional<GuildsCommonGuildSettings> GetCommonGuildSettings() = 0;
  // Takes a handle returned by a request. It has no part in disposing the
  // NativeAllocationsHandler, which the caller passed in and still holds.
  virtual void UnsubscribeCallback(int64_t callbackHandle) = 0;
};

// The caller owns the returned module, which gets its configuration only here.
std::unique_ptr<IGuilds> MakeGuilds(const Needs& needs, const GuildsConfig& config);

}  // namespace sdk
