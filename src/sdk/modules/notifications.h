/*
 * Declares two modules: one for push notifications, whose token and permission result arrive
 * through events, and one for notifications the device shows itself. The factories hand ownership
 * to the caller.
 */
#pragma once

#include "native/modules/notifications.h"
#include "sdk/event.h"
#include "sdk/ystra_module.h"

namespace sdk {

// The push token, and the permission to notify.
struct INotificationTokenProvider : public virtual IYstraModule {
  Event<const std::vector<uint8_t>&> TokenReceived;
  Event<NotificationTokenProviderPermissionInteractionResult> PermissionDialogResult;

  virtual void EnableNotifications(bool isQuiet) = 0;
  virtual bool IsPushAvailable() = 0;
  virtual bool IsPushEnabled() = 0;
};

// Notifications that the device shows by itself.
struct ILocalNotification : public virtual IYstraModule {
  // The delay counts in seconds from the moment of the call, so 3600 means one hour later.
  virtual void ScheduleLocalNotification(int32_t secondsOffsetFromNow, const Text& title, const Text& bodyText,
                                         const Text& trackingType, const Text& titleKey) = 0;
  // Scheduling returns no id, so this interface cannot cancel a single notification.
  virtual void CancelAllNotification() = 0;
};

std::unique_ptr<INotificationTokenProvider> MakeNotificationTokenProvider(const Needs& needs, const Text& appVersion);
std::unique_ptr<ILocalNotification> MakeLocalNotification(const Needs& needs, const Text& appVersion);

}  // namespace sdk
