#pragma once

#include "base/enum.h"
#include "native/api.h"

namespace native {

ENUM(IdentityAuthenticationMethod, YSTRA_IDENTITY_AUTHENTICATION_SIGNUP_TOKEN = 0,
     YSTRA_IDENTITY_AUTHENTICATION_EMAIL_AND_PASSWORD = 1, YSTRA_IDENTITY_AUTHENTICATION_FACEBOOK = 2,
     YSTRA_IDENTITY_AUTHENTICATION_SIGNIN_WITH_APPLE = 3)
ENUM(IdentityConnectionState, YSTRA_IDENTITY_DISCONNECTED = 0, YSTRA_IDENTITY_CONNECTING = 1,
     YSTRA_IDENTITY_CONNECTED = 2)
ENUM(IdentityRetrievalSource, YSTRA_IDENTITY_RETRIEVAL_SOURCE_NONE = 0, YSTRA_IDENTITY_RETRIEVAL_SOURCE_DISK = 1,
     YSTRA_IDENTITY_RETRIEVAL_SOURCE_CLOUD = 2)
ENUM(IdentityCloudstorageAccessMode, YSTRA_IDENTITY_CLOUDSTORAGE_NONE = 0, YSTRA_IDENTITY_CLOUDSTORAGE_READ = 1,
     YSTRA_IDENTITY_CLOUDSTORAGE_WRITE = 2, YSTRA_IDENTITY_CLOUDSTORAGE_READ_AND_WRITE = 3)
ENUM(IdentityMergeStatus, YSTRA_IDENTITY_MERGED = 0, YSTRA_IDENTITY_NOT_MERGED = 1, YSTRA_IDENTITY_NO_MERGE_NEEDED = 2,
     YSTRA_IDENTITY_MERGE_UNKNOWN = 3, YSTRA_IDENTITY_MERGE_CONFLICT = 4)
ENUM(IdentityResult, YSTRA_IDENTITY_SUCCESS = 0, YSTRA_IDENTITY_RESULT_BUSY = 1, YSTRA_IDENTITY_RESULT_DISCONNECTED = 2,
     YSTRA_IDENTITY_RESULT_USER_FORGOTTEN = 3, YSTRA_IDENTITY_RESULT_SESSION_EXPIRED = 4,
     YSTRA_IDENTITY_RESULT_CONNECTIVITY_ERROR = 5, YSTRA_IDENTITY_RESULT_CANCELLED = 6,
     YSTRA_IDENTITY_RESULT_INTERNAL_ERROR = 7, YSTRA_IDENTITY_RESULT_EXTERNAL_ERROR = 8,
     YSTRA_IDENTITY_RESULT_ALREADY_USED = 9, YSTRA_IDENTITY_RESULT_UNLINKED_ACCOUNT = 10,
     YSTRA_IDENTITY_RESULT_ALREADY_LINKED = 11, YSTRA_IDENTITY_RESULT_CREDENTIALS_ALREADY_USED = 12,
     YSTRA_IDENTITY_RESULT_INVALID_PARAMETERS = 13, YSTRA_IDENTITY_RESULT_INVALID_CREDENTIALS = 14,
     YSTRA_IDENTITY_RESULT_JSONRPC_GENERIC_ERROR = 15, YSTRA_IDENTITY_RESULT_UNKNOWN = 16,
     YSTRA_IDENTITY_RESULT_ERROR_MERGE_CONFLICT = 17, YSTRA_IDENTITY_RESULT_NO_SESSION = 18,
     YSTRA_IDENTITY_RESULT_UPDATED_WITH_MERGE = 19, YSTRA_IDENTITY_RESULT_FORCE_EXTERNAL_AUTHENTICATION = 20,
     YSTRA_IDENTITY_RESULT_ERROR_WEAK_PASSWORD = 21, YSTRA_IDENTITY_RESULT_MANUAL_REAUTH_NEEDED = 22)
ENUM(SignInSource, YSTRA_SIGN_IN_SOURCE_FACEBOOK = 0, YSTRA_SIGN_IN_SOURCE_FACEBOOK_IOS = 1,
     YSTRA_SIGN_IN_SOURCE_FACEBOOK_ANDROID = 3, YSTRA_SIGN_IN_SOURCE_UNKNOWN = 6, YSTRA_SIGN_IN_SOURCE_VASTHOLD_IOS = 7,
     YSTRA_SIGN_IN_SOURCE_VASTHOLD_ANDROID = 8, YSTRA_SIGN_IN_SOURCE_VASTHOLD_AMAZONANDROID = 17,
     YSTRA_SIGN_IN_SOURCE_FACEBOOK_AMAZONANDROID = 18, YSTRA_SIGN_IN_SOURCE_VASTHOLD_CORVEL = 20,
     YSTRA_SIGN_IN_SOURCE_FACEBOOK_MOBILEDEV = 21, YSTRA_SIGN_IN_SOURCE_VASTHOLD_MOBILEDEV = 22,
     YSTRA_SIGN_IN_SOURCE_VASTHOLD_WINDOWSPLATFORM = 54, YSTRA_SIGN_IN_SOURCE_FACEBOOK_WINDOWSPLATFORM = 55,
     YSTRA_SIGN_IN_SOURCE_APPLE_IOS = 90, YSTRA_SIGN_IN_SOURCE_APPLE_MOBILEDEV = 91,
     YSTRA_SIGN_IN_SOURCE_VASTHOLD_GOOGLE_PLAY_GAMES_WINDOWS = 95,
     YSTRA_SIGN_IN_SOURCE_FACEBOOK_GOOGLE_PLAY_GAMES_WINDOWS = 96, YSTRA_SIGN_IN_SOURCE_VASTHOLD_ANDROID_QUILLANT = 101,
     YSTRA_SIGN_IN_SOURCE_FACEBOOK_ANDROID_QUILLANT = 102, YSTRA_SIGN_IN_SOURCE_VASTHOLD_ANDROID_QUILLANT_AMAZON = 108,
     YSTRA_SIGN_IN_SOURCE_FACEBOOK_ANDROID_QUILLANT_AMAZON = 109,
     YSTRA_SIGN_IN_SOURCE_VASTHOLD_ANDROID_QUILLANT_SAMSUNG = 110,
     YSTRA_SIGN_IN_SOURCE_FACEBOOK_ANDROID_QUILLANT_SAMSUNG = 111,
     YSTRA_SIGN_IN_SOURCE_VASTHOLD_ANDROID_QUILLANT_HUAWEI = 112,
     YSTRA_SIGN_IN_SOURCE_FACEBOOK_ANDROID_QUILLANT_HUAWEI = 113,
     YSTRA_SIGN_IN_SOURCE_VASTHOLD_ANDROID_QUILLANT_ONESTORE = 114,
     YSTRA_SIGN_IN_SOURCE_FACEBOOK_ANDROID_QUILLANT_ONESTORE = 115,
     YSTRA_SIGN_IN_SOURCE_VASTHOLD_ANDROID_QUILLANT_XIAOMI = 116,
     YSTRA_SIGN_IN_SOURCE_FACEBOOK_ANDROID_QUILLANT_XIAOMI = 117,
     YSTRA_SIGN_IN_SOURCE_VASTHOLD_ANDROID_QUILLANT_APTOIDE = 118,
     YSTRA_SIGN_IN_SOURCE_FACEBOOK_ANDROID_QUILLANT_APTOIDE = 119,
     YSTRA_SIGN_IN_SOURCE_VASTHOLD_ANDROID_QUILLANT_GAMESHUB = 120,
     YSTRA_SIGN_IN_SOURCE_FACEBOOK_ANDROID_QUILLANT_GAMESHUB = 121,
     YSTRA_SIGN_IN_SOURCE_VASTHOLD_ANDROID_QUILLANT_INSTANTPLAYS = 122,
     YSTRA_SIGN_IN_SOURCE_FACEBOOK_ANDROID_QUILLANT_INSTANTPLAYS = 123,
     YSTRA_SIGN_IN_SOURCE_VASTHOLD_ANDROID_QUILLANT_WSA = 124, YSTRA_SIGN_IN_SOURCE_FACEBOOK_ANDROID_QUILLANT_WSA = 125,
     YSTRA_SIGN_IN_SOURCE_FACEBOOK_INSTANTGAMES = 134)

// The retry interval is in milliseconds.
struct IdentityConfig {
  bool RetriesEnabled = false;
  int64_t RetryInterval = 0;
  IdentityCloudstorageAccessMode CloudstorageAccessMode = {};
  bool AccountImporterEnabled = false;
  bool SessionKeyCacheEnabled = false;
  Pointer CoreIdentityBackendApiCpp = nullptr;
  Pointer CorvelAccountBackendApiCpp = nullptr;
  NATIVE_RECORD(IdentityConfig, RetriesEnabled, RetryInterval, CloudstorageAccessMode, AccountImporterEnabled,
                SessionKeyCacheEnabled, CoreIdentityBackendApiCpp, CorvelAccountBackendApiCpp)
};
static_assert(LaidOut<IdentityConfig>(40, {0, 8, 16, 20, 21, 24, 32}));

struct IdentityConnectionData {
  int64_t CoreUserId = 0;
  IdentityAuthenticationMethod AuthenticationMethod = {};
  IdentityConnectionState ConnectionState = {};
  IdentityResult ConnectionResultCode = {};
  native::SignInSource SignInSource = {};
  Text SessionKey;
  IdentityRetrievalSource RetrievalSource = {};
  NATIVE_RECORD(IdentityConnectionData, CoreUserId, AuthenticationMethod, ConnectionState, ConnectionResultCode,
                SignInSource, SessionKey, RetrievalSource)
};
static_assert(LaidOut<IdentityConnectionData>(40, {0, 8, 12, 16, 20, 24, 32}));

struct IdentityViewsControllerConfig {
  Text IdentityViewsPath;
  bool EnableAvatarUpload = false;
  Text AvatarUploadDeeplinkUrl;
  Text AvatarUploadDeeplinkHandler;
  bool PasswordlessHvoEnabled = false;
  int64_t EmailVerificationCancelAttempts = 0;
  NATIVE_RECORD(IdentityViewsControllerConfig, IdentityViewsPath, EnableAvatarUpload, AvatarUploadDeeplinkUrl,
                AvatarUploadDeeplinkHandler, PasswordlessHvoEnabled, EmailVerificationCancelAttempts)
};
static_assert(LaidOut<IdentityViewsControllerConfig>(48, {0, 8, 16, 24, 32, 40}));

struct IdentityEmailPasswordConfig {
  Pointer AppEmailAndPasswordIdentityApi = nullptr;
  NATIVE_RECORD(IdentityEmailPasswordConfig, AppEmailAndPasswordIdentityApi)
};
static_assert(LaidOut<IdentityEmailPasswordConfig>(8, {0}));

// Takes the app's id and version.
struct IdentityApi : Api<ModuleId::Identity, int64_t, Text, IdentityConfig> {
  using OnSuccess = Callback<UserData>;
  using OnFailure = Callback<IdentityResult, UserData>;
  using OnSessionExpired = Callback<UserData>;
  SLOT(0, automatic_connect, void());
  SLOT(6, get_connection_data, Lent<std::optional<IdentityConnectionData>>());
  SLOT(8, discard_connection_data, void(Lent<std::optional<IdentityConnectionData>>));
  SLOT(12, subscribe_to_connect, int64_t(OnSuccess, OnFailure, UserData));
  SLOT(20, subscribe_to_session_expired, int64_t(OnSessionExpired, UserData));
  SLOT(22, unsubscribe_callback, void(int64_t handle));
};

// Takes the app's id.
struct IdentityViewsControllerApi : Api<ModuleId::IdentityViewsController, int32_t, IdentityViewsControllerConfig> {
  SLOT(1, load_and_show, void());
};

struct SessionKeyProviderApi : Api<ModuleId::SessionKeyProvider> {
  using OnChanged = Callback<Text, UserData>;
  SLOT(0, subscribe_and_notify, int64_t(OnChanged, UserData));
  SLOT(1, unsubscribe, void(int64_t handle));
  SLOT(2, get, Lent<Text>());
  SLOT(3, free_session_key, void(Lent<Text>));
  SLOT(4, has_session_key, bool());
};

using IdentityEmailPasswordApi = Api<ModuleId::IdentityEmailPassword, IdentityEmailPasswordConfig>;
using SignInSourceProviderApi = Api<ModuleId::SignInSourceProvider>;
using CuidProviderApi = Api<ModuleId::CuidProvider>;

}  // namespace native
