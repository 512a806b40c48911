/*
 * Describes guilds, player lookup and action codes, each configured with a pointer to a backend
 * API object. Guild requests return a number at once and report later through one callback for
 * success and one for failure, which gets a GuildsResultCode; both are given the same user data.
 * Changes to a guild or its members mostly hand back the guild. The common settings can also be
 * read directly, without a callback.
 */
#pragma once

#include "native/api.h"
#include "native/modules/guild_records.h"

namespace native {

struct GuildsConfig {
  uint64_t CacheSize = 0;
  // An opaque address that the game only passes on. Equality and hash look at the address itself
  // and not at what lies behind it.
  Pointer BackendApi = nullptr;
  NATIVE_RECORD(GuildsConfig, CacheSize, BackendApi)
};
static_assert(LaidOut<GuildsConfig>(16, {0, 8}));

struct PlayerLookupConfig {
  Pointer BackendApi = nullptr;
  NATIVE_RECORD(PlayerLookupConfig, BackendApi)
};
static_assert(LaidOut<PlayerLookupConfig>(8, {0}));

struct ActionCodeConfig {
  Pointer BackendApi = nullptr;
  NATIVE_RECORD(ActionCodeConfig, BackendApi)
};
static_assert(LaidOut<ActionCodeConfig>(8, {0}));

struct GuildsApi : Api<ModuleId::Guilds, GuildsConfig> {
  using OnGuild = Callback<std::optional<GuildsGuild>, UserData>;
  using OnGuildList = Callback<std::optional<GuildsGuildList>, UserData>;
  using OnSettings = Callback<std::optional<GuildsCommonGuildSettings>, UserData>;
  using OnFound = Callback<std::optional<GuildsGuildSearchResultList>, UserData>;
  using OnDone = Callback<UserData>;
  using OnFailure = Callback<GuildsResultCode, UserData>;

  SLOT(0, auto_join_guild, int64_t(std::string context, std::string realm, OnGuild, OnFailure, UserData));
  SLOT(2, join_guild, int64_t(int64_t guildId, OnGuild, OnFailure, UserData));
  // Takes the same GuildsCreationParams as `update_guild`, so a change to that record affects both
  // creating and updating.
  SLOT(3, create_guild,
       int64_t(std::string context, std::string realm, std::optional<GuildsCoreUserIds>, GuildsCreationParams, OnGuild,
               OnFailure, UserData));
  SLOT(4, update_guild, int64_t(int64_t guildId, GuildsCreationParams, OnGuild, OnFailure, UserData));
  // Success brings no guild, only the user data: OnDone has no other argument.
  SLOT(5, leave_guild, int64_t(int64_t guildId, OnDone, OnFailure, UserData));
  SLOT(6, request_my_guild, int64_t(std::string context, OnGuild, OnFailure, UserData));
  SLOT(9, request_my_guilds, int64_t(OnGuildList, OnFailure, UserData));
  // Looks a guild up by its id, whereas `request_my_guild` goes by a context.
  SLOT(32, request_guild, int64_t(int64_t guildId, OnGuild, OnFailure, UserData));
  SLOT(37, kick_member, int64_t(int64_t guildId, int64_t coreUserId, OnGuild, OnFailure, UserData));
  SLOT(38, change_member_status,
       int64_t(int64_t guildId, int64_t coreUserId, GuildsMemberStatusType, OnGuild, OnFailure, UserData));
  SLOT(39, transfer_ownership, int64_t(int64_t guildId, int64_t coreUserId, OnGuild, OnFailure, UserData));
  SLOT(40, request_common_guild_settings, int64_t(OnSettings, OnFailure, UserData));
  // Returns the settings directly, and they may be absent. What it gives is lent: pass it to
  // `discard_common_guild_settings`, which takes the same type, once it has been read.
  SLOT(41, get_common_guild_settings, Lent<std::optional<GuildsCommonGuildSettings>>());
  SLOT(42, discard_common_guild_settings, void(Lent<std::optional<GuildsCommonGuildSettings>>));
  SLOT(44, search_guilds, int64_t(GuildsSearchParams, OnFound, OnFailure, UserData));
  SLOT(45, suggest_guilds, int64_t(GuildsSuggestParams, OnFound, OnFailure, UserData));
  // Takes a handle of the 64-bit type that the requests above return.
  SLOT(46, unsubscribe_callback, void(int64_t handle));
};

using PlayerLookupApi = Api<ModuleId::PlayerLookup, PlayerLookupConfig>;
using ActionCodeApi = Api<ModuleId::ActionCode, ActionCodeConfig>;

}  // namespace native
