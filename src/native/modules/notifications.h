/*
 * Describes push tokens, the permission dialog, local notifications and live activities. A token
 * or a permission result reaches the game through a callback that was registered with its user
 * data, while the `is_push_` slots answer directly.
 */
#pragma once

#include "base/enum.h"
#include "native/api.h"

namespace native {

ENUM(NotificationTokenProviderPermissionInteractionResult,
     YSTRA_NOTIFICATION_TOKEN_PROVIDER_PERMISSION_INTERACTION_RESULT_GRANTED = 0,
     YSTRA_NOTIFICATION_TOKEN_PROVIDER_PERMISSION_INTERACTION_RESULT_DENIED = 1,
     YSTRA_NOTIFICATION_TOKEN_PROVIDER_PERMISSION_INTERACTION_RESULT_UNKNOWN = 2)

// Each of the three takes the app's version.

struct NotificationTokenProviderApi : Api<ModuleId::NotificationTokenProvider, Text> {
  using OnToken = Callback<Array<uint8_t, "token">, Count<uint64_t>, UserData>;
  using OnPermission = Callback<NotificationTokenProviderPermissionInteractionResult, UserData>;
  SLOT(0, register_callback, int64_t(OnToken, UserData));
  SLOT(1, register_permission_dialog_callback, int64_t(OnPermission, UserData));
  // Takes the same 64-bit type that both register slots return, so one slot serves token and
  // permission callbacks alike.
  SLOT(2, unregister_callback_handle, void(int64_t handle));
  SLOT(3, enable_notifications, void(bool isQuiet));
  SLOT(4, is_push_available, bool());
  SLOT(5, is_push_enabled, bool());
};

struct LocalNotificationApi : Api<ModuleId::LocalNotification, Text> {
  // The delay is relative and in seconds: 90 means a minute and a half from the call, not a time
  // of day.
  SLOT(0, schedule_local_notification,
       void(int32_t secondsFromNow, Text title, Text body, Text trackingType, Text titleKey));
  SLOT(2, cancel_all_notification, void());
};

using LiveActivitiesApi = Api<ModuleId::LiveActivities, Text>;

}  // namespace native
