/*
 * Connects the game to push and local notifications. The token provider subscribes twice while it
 * is being built and passes what the library says to its public events, so the game just adds
 * handlers to them. Local notifications are plain calls for scheduling and cancelling.
 */
#include "sdk/modules/notifications.h"

#include "sdk/bridge/wrapper.h"

namespace sdk {
namespace {

class NotificationTokenProvider final : public Wrapper<INotificationTokenProvider, NotificationTokenProviderApi> {
 public:
  NotificationTokenProvider(const Needs& needs, const Text& appVersion) : Wrapper(needs, appVersion) {
    // std::cref makes the route refer to the event itself. With a copy, handlers the game adds
    // after construction would not be called. Keep holds the subscription, as the event lives
    // inside this object.
    Keep(Subscribe(Api::register_callback, Api::unregister_callback_handle, nullptr,
                   Route<0>("RegisterCallbackListener", std::cref(TokenReceived))));
    // A separate callback, but it is ended through the same unregister function as the token's.
    Keep(Subscribe(Api::register_permission_dialog_callback, Api::unregister_callback_handle, nullptr,
                   Route<1>("RegisterPermissionDialogCallbackCallback", std::cref(PermissionDialogResult))));
  }

  void EnableNotifications(bool isQuiet) override { Call(Api::enable_notifications, isQuiet); }

  bool IsPushAvailable() override { return Call(Api::is_push_available); }

  bool IsPushEnabled() override { return Call(Api::is_push_enabled); }
};

struct LocalNotification final : Wrapper<ILocalNotification, LocalNotificationApi> {
  using Wrapper::Wrapper;

  void ScheduleLocalNotification(int32_t secondsOffsetFromNow, const Text& title, const Text& bodyText,
                                 const Text& trackingType, const Text& titleKey) override {
    // The delay is in seconds counted from now, not a time of day.
    Call(Api::schedule_local_notification, secondsOffsetFromNow, title, bodyText, trackingType, titleKey);
  }

  void CancelAllNotification() override { Call(Api::cancel_all_notification); }
};

}  // namespace

std::unique_ptr<INotificationTokenProvider> MakeNotificationTokenProvider(const Needs& needs, const Text& appVersion) {
  return std::make_unique<NotificationTokenProvider>(needs, appVersion);
}

std::unique_ptr<ILocalNotification> MakeLocalNotification(const Needs& needs, const Text& appVersion) {
  return std::make_unique<LocalNotification>(needs, appVersion);
}

}  // namespace sdk
