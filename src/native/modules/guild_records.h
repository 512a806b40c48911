#pragma once

#include "base/enum.h"
#include "native/api.h"

namespace native {

ENUM(GuildsMemberStatusType, YSTRA_GUILDS_MEMBER_STATUS_MEMBER = 0, YSTRA_GUILDS_MEMBER_STATUS_OWNER = 1,
     YSTRA_GUILDS_MEMBER_STATUS_OFFICER = 2)
ENUM(GuildsPropertyType, YSTRA_GUILDS_PROPERTY_EDITABLE = 0, YSTRA_GUILDS_PROPERTY_COMPUTED = 1,
     YSTRA_GUILDS_PROPERTY_INTERNAL = 2, YSTRA_GUILDS_PROPERTY_COMMON = 3)
ENUM(GuildsResultCode, YSTRA_GUILDS_RESULT_CODE_OK = 0, YSTRA_GUILDS_RESULT_CODE_ALREADY_APPLIED = 1,
     YSTRA_GUILDS_RESULT_CODE_ALREADY_MEMBER = 2, YSTRA_GUILDS_RESULT_CODE_ALREADY_MEMBER_OF_A_GUILD = 3,
     YSTRA_GUILDS_RESULT_CODE_APPLICATION_REQUIRED = 4, YSTRA_GUILDS_RESULT_CODE_AUTO_JOIN_LIMIT_REACHED = 5,
     YSTRA_GUILDS_RESULT_CODE_BANNED = 6, YSTRA_GUILDS_RESULT_CODE_GUILD_CREATION_COOLING_DOWN = 7,
     YSTRA_GUILDS_RESULT_CODE_GUILD_IS_FULL = 8, YSTRA_GUILDS_RESULT_CODE_GUILD_IS_OPEN = 9,
     YSTRA_GUILDS_RESULT_CODE_GUILD_NAME_ALREADY_USED = 10, YSTRA_GUILDS_RESULT_CODE_INVALID_GUILD_ID = 11,
     YSTRA_GUILDS_RESULT_CODE_INVALID_GUILD_DESCRIPTION = 12, YSTRA_GUILDS_RESULT_CODE_INVALID_GUILD_NAME = 13,
     YSTRA_GUILDS_RESULT_CODE_TOO_MANY_APPLICATIONS = 14, YSTRA_GUILDS_RESULT_CODE_TOO_MANY_INVITES = 15,
     YSTRA_GUILDS_RESULT_CODE_TOO_MANY_MEMBERS = 16, YSTRA_GUILDS_RESULT_CODE_TOO_MANY_USER_APPLICATIONS = 17,
     YSTRA_GUILDS_RESULT_CODE_MEMBER_RECENTLY_LEFT = 18, YSTRA_GUILDS_RESULT_CODE_NO_INVITE = 19,
     YSTRA_GUILDS_RESULT_GUILD_IS_EXPIRED = 20, YSTRA_GUILDS_RESULT_GUILD_NOT_FOUND = 21,
     YSTRA_GUILDS_RESULT_CODE_NOT_AUTHORISED = 22, YSTRA_GUILDS_RESULT_CODE_NOT_MEMBER = 23,
     YSTRA_GUILDS_RESULT_CODE_OFFENSIVE_GUILD_DESCRIPTION = 24, YSTRA_GUILDS_RESULT_CODE_OFFENSIVE_GUILD_NAME = 25,
     YSTRA_GUILDS_RESULT_CODE_USER_LEVEL_TOO_LOW = 26, YSTRA_GUILDS_RESULT_INVALID_SESSION = 27,
     YSTRA_GUILDS_RESULT_CODE_RPC_ERROR = 28, YSTRA_GUILDS_RESULT_CODE_ERROR = 29)

struct GuildsProperty {
  Text Name;
  Text Value;
  GuildsPropertyType PropertyType = {};
  NATIVE_RECORD(GuildsProperty, Name, Value, PropertyType)
};
static_assert(LaidOut<GuildsProperty>(24, {0, 8, 16}));

struct GuildsGuildMember {
  int64_t CoreUserId = 0;
  GuildsMemberStatusType MemberStatus = {};
  std::vector<GuildsProperty> Properties;
  NATIVE_RECORD(GuildsGuildMember, CoreUserId, MemberStatus, Properties)
};
static_assert(LaidOut<GuildsGuildMember>(32, {0, 8, 16}));

struct GuildsGuildMetadata {
  int64_t GuildId = 0;
  int32_t MaxNumMembers = 0;
  std::vector<GuildsGuildMember> Members;
  NATIVE_RECORD(GuildsGuildMetadata, GuildId, MaxNumMembers, Members)
};
static_assert(LaidOut<GuildsGuildMetadata>(32, {0, 8, 16}));

struct GuildsInvite {
  int64_t Id = 0;
  int64_t GuildId = 0;
  Text Context;
  int64_t FromCoreUserId = 0;
  int64_t ToCoreUserId = 0;
  std::optional<GuildsGuildMetadata> Metadata;
  NATIVE_RECORD(GuildsInvite, Id, GuildId, Context, FromCoreUserId, ToCoreUserId, Metadata)
};
static_assert(LaidOut<GuildsInvite>(48, {0, 8, 16, 24, 32, 40}));

struct GuildsInviteList {
  std::vector<GuildsInvite> Invites;
  NATIVE_RECORD(GuildsInviteList, Invites)
};
static_assert(LaidOut<GuildsInviteList>(16, {0}));

struct GuildsApplication {
  int64_t Id = 0;
  int64_t GuildId = 0;
  Text Context;
  int64_t FromCoreUserId = 0;
  int64_t CreationTimestampMs = 0;
  NATIVE_RECORD(GuildsApplication, Id, GuildId, Context, FromCoreUserId, CreationTimestampMs)
};
static_assert(LaidOut<GuildsApplication>(40, {0, 8, 16, 24, 32}));

struct GuildsApplicationList {
  std::vector<GuildsApplication> Applications;
  NATIVE_RECORD(GuildsApplicationList, Applications)
};
static_assert(LaidOut<GuildsApplicationList>(16, {0}));

struct GuildsGuild {
  int64_t GuildId = 0;
  Text Context;
  Text Realm;
  Text Name;
  Text Description;
  bool IsApplicationRequired = false;
  bool IsAutoCreated = false;
  int32_t MaxNumMembers = 0;
  int32_t MinMemberLevel = 0;
  int64_t ExpirationTimestampMs = 0;
  int32_t AutoJoinLimit = 0;
  std::vector<GuildsGuildMember> Members;
  GuildsInviteList InviteList;
  GuildsApplicationList ApplicationList;
  std::vector<GuildsProperty> Properties;
  NATIVE_RECORD(GuildsGuild, GuildId, Context, Realm, Name, Description, IsApplicationRequired, IsAutoCreated,
                MaxNumMembers, MinMemberLevel, ExpirationTimestampMs, AutoJoinLimit, Members, InviteList,
                ApplicationList, Properties)
};
static_assert(LaidOut<GuildsGuild>(136, {0, 8, 16, 24, 32, 40, 41, 44, 48, 56, 64, 72, 88, 104, 120}));

struct GuildsGuildList {
  std::vector<GuildsGuild> Guilds;
  NATIVE_RECORD(GuildsGuildList, Guilds)
};
static_assert(LaidOut<GuildsGuildList>(16, {0}));

struct GuildsGuildSearchResult {
  int64_t GuildId = 0;
  Text Context;
  Text Realm;
  Text Name;
  Text Description;
  bool IsApplicationRequired = false;
  int32_t MaxNumMembers = 0;
  int32_t MinMemberLevel = 0;
  int32_t NumMembers = 0;
  int32_t AutoJoinLimit = 0;
  std::vector<GuildsProperty> Properties;
  NATIVE_RECORD(GuildsGuildSearchResult, GuildId, Context, Realm, Name, Description, IsApplicationRequired,
                MaxNumMembers, MinMemberLevel, NumMembers, AutoJoinLimit, Properties)
};
static_assert(LaidOut<GuildsGuildSearchResult>(80, {0, 8, 16, 24, 32, 40, 44, 48, 52, 56, 64}));

struct GuildsGuildSearchResultList {
  std::vector<GuildsGuildSearchResult> GuildSearchResults;
  NATIVE_RECORD(GuildsGuildSearchResultList, GuildSearchResults)
};
static_assert(LaidOut<GuildsGuildSearchResultList>(16, {0}));

struct GuildsMinMaxConstraints {
  int32_t Min = 0;
  int32_t Max = 0;
  NATIVE_RECORD(GuildsMinMaxConstraints, Min, Max)
};
static_assert(LaidOut<GuildsMinMaxConstraints>(8, {0, 4}));

struct GuildsCommonGuildSettings {
  GuildsMinMaxConstraints MinMaxNameConstraints;
  GuildsMinMaxConstraints MinMaxDescriptionConstraints;
  std::vector<GuildsProperty> Properties;
  NATIVE_RECORD(GuildsCommonGuildSettings, MinMaxNameConstraints, MinMaxDescriptionConstraints, Properties)
};
static_assert(LaidOut<GuildsCommonGuildSettings>(32, {0, 8, 16}));

struct GuildsCreationParams {
  Text Name;
  Text Description;
  bool IsApplicationRequired = false;
  int32_t MinMemberLevel = 0;
  int64_t ExpirationTimestampMs = 0;
  std::vector<GuildsProperty> Properties;
  NATIVE_RECORD(GuildsCreationParams, Name, Description, IsApplicationRequired, MinMemberLevel, ExpirationTimestampMs,
                Properties)
};
static_assert(LaidOut<GuildsCreationParams>(48, {0, 8, 16, 20, 24, 32}));

struct GuildsSearchParams {
  Text Context;
  int32_t MinMemberLevel = 0;
  Text Realm;
  Text SearchString;
  bool CanIncludeOwnGuild = false;
  std::vector<GuildsProperty> Properties;
  NATIVE_RECORD(GuildsSearchParams, Context, MinMemberLevel, Realm, SearchString, CanIncludeOwnGuild, Properties)
};
static_assert(LaidOut<GuildsSearchParams>(56, {0, 8, 16, 24, 32, 40}));

struct GuildsSuggestParams {
  Text Context;
  Text Realm;
  bool CanIncludeOwnGuild = false;
  std::vector<GuildsProperty> Properties;
  NATIVE_RECORD(GuildsSuggestParams, Context, Realm, CanIncludeOwnGuild, Properties)
};
static_assert(LaidOut<GuildsSuggestParams>(40, {0, 8, 16, 24}));

struct GuildsCoreUserIds {
  std::vector<int64_t> CoreUserIds;
  NATIVE_RECORD(GuildsCoreUserIds, CoreUserIds)
};
static_assert(LaidOut<GuildsCoreUserIds>(16, {0}));

}  // namespace native
