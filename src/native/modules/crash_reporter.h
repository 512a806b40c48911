#pragma once

#include "base/enum.h"
#include "native/api.h"

namespace native {

ENUM(CrashAnalyticsCrashInfoIdentifier, YSTRA_CRASH_ANALYTICS_CRASH_DATA_IDENTIFIER_GAME_VERSION = 0,
     YSTRA_CRASH_ANALYTICS_CRASH_DATA_IDENTIFIER_OS_VERSION = 1,
     YSTRA_CRASH_ANALYTICS_CRASH_DATA_IDENTIFIER_BACKTRACE = 2, YSTRA_CRASH_ANALYTICS_CRASH_DATA_IDENTIFIER_OTHER = 3,
     YSTRA_CRASH_ANALYTICS_CRASH_DATA_IDENTIFIER_ANDROID_FRAME_POINTER_GUESS = 4,
     YSTRA_CRASH_ANALYTICS_CRASH_DATA_IDENTIFIER_ANDROID_STACK_POINTER_GUESS = 5,
     YSTRA_CRASH_ANALYTICS_CRASH_DATA_IDENTIFIER_ANDROID_SIGNAL_STACK_GUESS = 6,
     YSTRA_CRASH_ANALYTICS_CRASH_DATA_IDENTIFIER_ANDROID_SIGNAL_STACK_GUESS_FULL_RANGE = 7,
     YSTRA_CRASH_ANALYTICS_CRASH_DATA_IDENTIFIER_ANDROID_SIGNAL_MARKER_GUESS = 8,
     YSTRA_CRASH_ANALYTICS_CRASH_DATA_IDENTIFIER_ANDROID_APP_UPDATE_MARKER_GUESS = 9,
     YSTRA_CRASH_ANALYTICS_CRASH_DATA_IDENTIFIER_COUNTRY_CODE = 10,
     YSTRA_CRASH_ANALYTICS_CRASH_DATA_IDENTIFIER_INVALID = 11,
     YSTRA_CRASH_ANALYTICS_CRASH_DATA_IDENTIFIER_MINIDUMP = 12,
     YSTRA_CRASH_ANALYTICS_CRASH_DATA_IDENTIFIER_ABORT_MESSAGE = 13,
     YSTRA_CRASH_ANALYTICS_CRASH_DATA_IDENTIFIER_EXTRA_BACKTRACE = 14)

struct CrashReporterApi : Api<ModuleId::CrashReporter> {
  using OnSent = Callback<bool, UserData>;
  SLOT(0, ystra_init_crash_data, void(uint64_t timestamp));
  SLOT(1, ystra_add_crash_data_version, void(std::string component, std::string version));
  SLOT(2, ystra_add_crash_data_info, void(CrashAnalyticsCrashInfoIdentifier, std::string value));
  SLOT(3, ystra_add_crash_data_log_message, void(std::string message));
  SLOT(4, ystra_add_crash_data_load_address, void(std::string loadAddress));
  SLOT(7, ystra_send_crash_data, void(OnSent, UserData));
  SLOT(8, ystra_did_last_session_crash, bool());
};

struct BreadcrumbApi : Api<ModuleId::Breadcrumb> {
  using OnMessage = Callback<Text, UserData>;
  SLOT(1, subscribe, int64_t(OnMessage, UserData));
  SLOT(2, unsubscribe, bool(int64_t id));
};

// What `ystra_assert_set_handler` takes, with its user data. Is told file, line and the failed expression.
using OnAssertion = Callback<std::string, int32_t, std::string, UserData>;

}  // namespace native
