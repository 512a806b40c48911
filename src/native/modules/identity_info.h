#pragma once

#include "base/enum.h"
#include "native/api.h"
#include "native/modules/identity.h"

namespace native {

ENUM(IdentityEmailVerificationStatus, EMAIL_VERIFICATION_STATUS_NOT_VERIFIED = -1,
     EMAIL_VERIFICATION_STATUS_STARTED = 1, EMAIL_VERIFICATION_STATUS_VERIFIED = 2,
     EMAIL_VERIFICATION_STATUS_ATTEMPTS_EXCEEDED = 3)

struct PlayerAvatar {
  Text Url;
  Text Size;
  NATIVE_RECORD(PlayerAvatar, Url, Size)
};
static_assert(LaidOut<PlayerAvatar>(16, {0, 8}));

struct PlayerInfo {
  int64_t CoreUserId = 0;
  Text Name;
  Text FirstName;
  Text Country;
  int64_t LastSignInTimestampMs = 0;
  std::vector<PlayerAvatar> Avatars;
  NATIVE_RECORD(PlayerInfo, CoreUserId, Name, FirstName, Country, Avatars, LastSignInTimestampMs)
};
static_assert(LaidOut<PlayerInfo>(56, {0, 8, 16, 24, 32, 48}));

struct IdentityInfoProviderConfig {
  bool EnablePersistence = false;
  IdentityCloudstorageAccessMode CloudstorageAccessMode = {};
  NATIVE_RECORD(IdentityInfoProviderConfig, EnablePersistence, CloudstorageAccessMode)
};
static_assert(LaidOut<IdentityInfoProviderConfig>(8, {0, 4}));

// Which data have changed.
struct IdentityInfoProviderDataFilter {
  bool CoreUserId = false;
  bool SessionKey = false;
  bool AuthenticationMethod = false;
  bool AuthenticationMethodForSs = false;
  bool AccountInfo = false;
  bool SessionInfo = false;
  NATIVE_RECORD(IdentityInfoProviderDataFilter, CoreUserId, SessionKey, AuthenticationMethod, AuthenticationMethodForSs,
                AccountInfo, SessionInfo)
};
static_assert(LaidOut<IdentityInfoProviderDataFilter>(6, {0, 1, 2, 3, 4, 5}));

// Which events have happened, or are asked for.
struct IdentityInfoProviderLogicFilter {
  bool CuidChanged = false;
  bool AccountMerged = false;
  bool SessionValid = false;
  bool SessionInvalid = false;
  bool LoggedOut = false;
  bool AccountInfoReceived = false;
  bool FacebookFriendsPermissionGranted = false;
  NATIVE_RECORD(IdentityInfoProviderLogicFilter, CuidChanged, AccountMerged, SessionValid, SessionInvalid, LoggedOut,
                AccountInfoReceived, FacebookFriendsPermissionGranted)
};
static_assert(LaidOut<IdentityInfoProviderLogicFilter>(7, {0, 1, 2, 3, 4, 5, 6}));

struct IdentityInfoProviderSessionInfo {
  int64_t CoreUserId = 0;
  int64_t PreviousCoreUserId = 0;
  Text SessionKey;
  IdentityAuthenticationMethod AuthenticationMethod = {};
  IdentityAuthenticationMethod AuthenticationMethodForSs = {};
  IdentityRetrievalSource RetrievalSource = {};
  IdentityMergeStatus MergeStatus = {};
  NATIVE_RECORD(IdentityInfoProviderSessionInfo, CoreUserId, PreviousCoreUserId, SessionKey, AuthenticationMethod,
                AuthenticationMethodForSs, RetrievalSource, MergeStatus)
};
static_assert(LaidOut<IdentityInfoProviderSessionInfo>(40, {0, 8, 16, 24, 28, 32, 36}));

struct IdentityInfoProviderAccountInfo {
  Text EmailAddress;
  Text CurrentNetworkMail;
  bool AvatarUploadEnabled = false;
  bool AccountEditable = false;
  IdentityEmailVerificationStatus EmailVerificationStatus = {};
  native::PlayerInfo PlayerInfo;
  NATIVE_RECORD(IdentityInfoProviderAccountInfo, PlayerInfo, EmailAddress, CurrentNetworkMail, AvatarUploadEnabled,
                AccountEditable, EmailVerificationStatus)
};
static_assert(LaidOut<IdentityInfoProviderAccountInfo>(80, {0, 56, 64, 72, 73, 76}));

struct IdentityInfoProviderExternalInfo {
  bool FacebookHasPermissionFriends = false;
  bool FacebookSignInSourceAvailable = false;
  NATIVE_RECORD(IdentityInfoProviderExternalInfo, FacebookHasPermissionFriends, FacebookSignInSourceAvailable)
};
static_assert(LaidOut<IdentityInfoProviderExternalInfo>(2, {0, 1}));

struct IdentityInfoProviderIdentityInfo {
  IdentityInfoProviderSessionInfo SessionInfo;
  IdentityInfoProviderAccountInfo AccountInfo;
  IdentityInfoProviderExternalInfo ExternalInfo;
  NATIVE_RECORD(IdentityInfoProviderIdentityInfo, SessionInfo, AccountInfo, ExternalInfo)
};
static_assert(LaidOut<IdentityInfoProviderIdentityInfo>(128, {0, 40, 120}));

struct IdentityInfoProviderNotification {
  IdentityInfoProviderDataFilter DataChanges;
  IdentityInfoProviderLogicFilter LogicChanges;
  std::optional<IdentityInfoProviderIdentityInfo> IdentityInfo;
  NATIVE_RECORD(IdentityInfoProviderNotification, IdentityInfo, DataChanges, LogicChanges)
};
static_assert(LaidOut<IdentityInfoProviderNotification>(24, {0, 8, 14}));

struct IdentityInfoProviderApi : Api<ModuleId::IdentityInfoProvider, IdentityInfoProviderConfig> {
  using OnNotification = Callback<IdentityInfoProviderNotification, UserData>;
  SLOT(2, is_cuid_valid, bool());
  SLOT(7, is_session_valid, bool());
  SLOT(9, subscribe_to_identity_logic, int64_t(OnNotification, IdentityInfoProviderLogicFilter, UserData));
  SLOT(10, unsubscribe, void(int64_t handle));
};

}  // namespace native
