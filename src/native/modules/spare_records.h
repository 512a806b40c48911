/*
 * Keeps the native form of records that no slot declared beside them uses. They build on types of
 * the guild, identity and JSON-RPC modules, so a change to one of those can move offsets here too.
 * Each `static_assert` then fails at compile time, which is how a mismatch shows although the game
 * never passes these records.
 */
#pragma once

#include "base/enum.h"
#include "native/api.h"
#include "native/modules/guild_records.h"
#include "native/modules/identity.h"
#include "native/modules/json_rpc.h"

namespace native {

// Records of slots that the game doesn't call. They are part of the library's interface all the same.

ENUM(TermsOfUseStatus, YSTRA_TERMS_OF_USE_STATUS_REQUIRED = 0,
     YSTRA_TERMS_OF_USE_STATUS_REQUIRED_BECAUSE_NEVER_ACCEPTED_AND_COMPLIANT = 1,
     YSTRA_TERMS_OF_USE_STATUS_REQUIRED_BECAUSE_NEVER_ACCEPTED_AND_NOT_COMPLIANT = 2,
     YSTRA_TERMS_OF_USE_STATUS_DISPLAYED_REGULATION_NOT_COMPLIANT = 3,
     YSTRA_TERMS_OF_USE_STATUS_VERSION_APPROVED_AND_PENDIND_SERVER_BACKUP = 4,
     YSTRA_TERMS_OF_USE_STATUS_VERSION_APPROVED_AND_USER_ALREADY_ACCEPTED = 5)
ENUM(TermsOfUseResult, YSTRA_TERMS_OF_USE_RESULT_BACKEND_UNREACHABLE = 0, YSTRA_TERMS_OF_USE_RESULT_SUCCESS = 1,
     YSTRA_TERMS_OF_USE_RESULT_OUTDATED_VERSION_SUCCESS = 2, YSTRA_TERMS_OF_USE_RESULT_MISMATCHED_TYPE_SUCCESS = 3,
     YSTRA_TERMS_OF_USE_RESULT_UNDEFINED = 4, YSTRA_TERMS_OF_USE_RESULT_OLDER_VERSION_ERROR = 5,
     YSTRA_TERMS_OF_USE_RESULT_INVALID_VERSION_ERROR = 6, YSTRA_TERMS_OF_USE_RESULT_INVALID_TYPE_ERROR = 7)
ENUM(PopupWebviewMessageType, YSTRA_POPUP_WEBVIEW_MESSAGE_TYPE_PAGE_LOADED = 0,
     YSTRA_POPUP_WEBVIEW_MESSAGE_TYPE_PAGE_LOAD_ERROR = 1, YSTRA_POPUP_WEBVIEW_MESSAGE_TYPE_PAGE_RUNTIME_ERROR = 2,
     YSTRA_POPUP_WEBVIEW_MESSAGE_TYPE_PAGE_TRACK_REQUEST = 3, YSTRA_POPUP_WEBVIEW_MESSAGE_TYPE_BACK_BUTTON = 4,
     YSTRA_POPUP_WEBVIEW_MESSAGE_TYPE_CUSTOM = 5)

struct DeviceInfoDisplayInfo {
  uint32_t ScreenWidth = 0;
  uint32_t ScreenHeight = 0;
  uint32_t ScreenDpiX = 0;
  uint32_t ScreenDpiY = 0;
  NATIVE_RECORD(DeviceInfoDisplayInfo, ScreenWidth, ScreenHeight, ScreenDpiX, ScreenDpiY)
};
static_assert(LaidOut<DeviceInfoDisplayInfo>(16, {0, 4, 8, 12}));

struct LevelApiClientEntry {
  int64_t LevelDefinitionId = 0;
  Text LevelDefinitionFilename;
  NATIVE_RECORD(LevelApiClientEntry, LevelDefinitionId, LevelDefinitionFilename)
};
static_assert(LaidOut<LevelApiClientEntry>(16, {0, 8}));

// The count comes before the pointer, the reverse of how a `std::vector` field is laid out, so
// this can't be written as a list. Nothing here ties Size to Ids: whoever fills or reads the
// record must keep the two in step.
struct LevelIdList {
  uint32_t Size = 0;
  Pointer Ids = nullptr;
  NATIVE_RECORD(LevelIdList, Size, Ids)
};
// Size ends at 4, and 4 bytes of padding bring the pointer to 8.
static_assert(LaidOut<LevelIdList>(16, {0, 8}));

struct IdentityAuthenticationMergeStatusData {
  IdentityAuthenticationMethod AuthenticationMethod = {};
  IdentityMergeStatus MergeStatus = {};
  int64_t OldCuid = 0;
  int64_t NewCuid = 0;
  NATIVE_RECORD(IdentityAuthenticationMergeStatusData, AuthenticationMethod, MergeStatus, OldCuid, NewCuid)
};
// The two 4-byte enumerations share the first 8 bytes, so OldCuid follows at 8 without padding.
static_assert(LaidOut<IdentityAuthenticationMergeStatusData>(24, {0, 4, 8, 16}));

struct IdentityIdentityData {
  int64_t CoreUserId = 0;
  Text SignUpToken;
  Text AuthenticationToken;
  IdentityAuthenticationMethod AuthenticationMethod = {};
  NATIVE_RECORD(IdentityIdentityData, CoreUserId, SignUpToken, AuthenticationToken, AuthenticationMethod)
};
// The method ends at 28, and the size rounds up to 32 for the 8-byte alignment.
static_assert(LaidOut<IdentityIdentityData>(32, {0, 8, 16, 24}));

struct TokenRequestResponse {
  Text Token;
  // Embedded here, but behind a pointer in JsonRpcResponse. It therefore can't be absent, takes
  // its full 24 bytes after the token, 8 + 24 = 32, and has code 0 by default.
  JsonRpcError Error;
  NATIVE_RECORD(TokenRequestResponse, Token, Error)
};
static_assert(LaidOut<TokenRequestResponse>(32, {0, 8}));

struct TermsOfUseData {
  Pointer Data = nullptr;
  // Both enumerations default to 0, which reads as REQUIRED for the status and BACKEND_UNREACHABLE
  // for the result. A fresh record thus doesn't look like an acceptance.
  TermsOfUseStatus Status = {};
  TermsOfUseResult Result = {};
  NATIVE_RECORD(TermsOfUseData, Data, Status, Result)
};
// Status and Result are 4 bytes each and fill 8 to 15, so the record ends at 16 without padding.
static_assert(LaidOut<TermsOfUseData>(16, {0, 8, 12}));

// An instance of the web view, or the context of a module or a user.
struct PopupWebviewHandle {
  Pointer Impl = nullptr;
  NATIVE_RECORD(PopupWebviewHandle, Impl)
};
// With one pointer as its only field, the handle has the size and alignment of a bare pointer, but
// a type of its own.
static_assert(LaidOut<PopupWebviewHandle>(8, {0}));

struct PopupWebviewMessageFromUser {
  PopupWebviewMessageType Type = {};
  Text Name;
  Text Payload;
  // The embedded handle takes the 8 bytes at 24, just as its pointer alone would.
  PopupWebviewHandle UserContext;
  // Inside this record the name means this field and hides any type of that name in the namespace.
  Pointer UserData = nullptr;
  NATIVE_RECORD(PopupWebviewMessageFromUser, Type, Name, Payload, UserContext, UserData)
};
// Type takes 4 bytes and is padded to 8. Four pointers follow, from 8 to 32, so the size is 8 + 4
// * 8 = 40.
static_assert(LaidOut<PopupWebviewMessageFromUser>(40, {0, 8, 16, 24, 32}));

struct GuildsProperties {
  std::vector<GuildsProperty> Properties;
  NATIVE_RECORD(GuildsProperties, Properties)
};
// Holds a pointer and a count whatever the element is, so a change to GuildsProperty alone doesn't
// alter these numbers.
static_assert(LaidOut<GuildsProperties>(16, {0}));

}  // namespace native
