/*
 * Connects the game's reminders and permission requests with the notification modules of the sdk,
 * and logs what those modules report. Start waits for the sdk's service before it fetches both
 * modules; until then their pointers are null and calls through the interface pass without effect.
 * The token provider is optional, and its absence ends Start early but leaves local reminders
 * working. What Start subscribes to is held in one collection, which Dispose clears.
 */
#include "device/reminders/local_notifications_service.h"

#include <fmt/core.h>

#include "base/text.h"
#include "engine_support/coroutines/waits.h"
#include "framework/console/command_set.h"
#include "framework/context/registration.h"
#include "sdk/host/ystra_service.h"
#include "sdk/modules/notifications.h"

namespace device {
namespace {

using namespace framework;

const ServiceGroup services("device/notifications", [](Registration& game) {
  game.Add<ILocalNotificationsService, LocalNotificationsService>();
});

const CommandSet commands("MetaConsoleCommands", CommandScope::Home, [](Declarations& add) {
  add.Group("Notifications");
  // Goes through the service like any other reminder, so it shows nothing while the local module
  // is absent.
  add.Button("Show notification in 5 seconds", [] {
    Services::LocalNotificationsService().ScheduleLocalNotification({5, "Don't forget your daily reward 🤩",
                                                                     "Collect your free coins before they expire! 🃏",
                                                                     "2ndDayReminderNotification", "Reminders"});
  });
});

}  // namespace

base::Routine LocalNotificationsService::Start() {
  co_yield engine_support::WaitForServices<sdk::IYstraService>();
  sdk::Ystra& modules = Services::GetService<sdk::IYstraService>().Sdk();
  // Fetched before the check below, so that it is set even when Start ends there.
  localNotification = modules.LocalNotification();
  notificationTokenProvider = modules.NotificationTokenProvider();
  if (!notificationTokenProvider) {
    co_return Log::Warning(
        "LocalNotificationsService.Initialize: NotificationTokenProvider is unavailable, push notifications will be "
        "disabled.");
  }
  // Whoever has the token can send to this device, so only its size is logged.
  subscriptions += notificationTokenProvider->TokenReceived.Subscribe([](const std::vector<uint8_t>& token) {
    Log::Info(
        fmt::format("LocalNotificationsService.NotificationTokenProviderCallback, token: {} bytes", token.size()));
  });
  subscriptions += notificationTokenProvider->PermissionDialogResult.Subscribe([](auto result) {
    Log::Info("LocalNotificationsService.NotificationPermissionDialogCallback, result: " + base::TextOf(result));
  });
  Log::Info(fmt::format("LocalNotificationsService.Initialize, isPushAvailable: {}, isPushEnabled: {}",
                        base::TextOf(notificationTokenProvider->IsPushAvailable()),
                        base::TextOf(notificationTokenProvider->IsPushEnabled())));
}

// A reminder that comes before Start has fetched the module is dropped. It is not kept for later.
void LocalNotificationsService::ScheduleLocalNotification(const LocalNotification& notification) {
  if (!localNotification) return;
  // The names bind by position, so they must follow the order of the fields in LocalNotification.
  const auto& [seconds, title, bodyText, trackingType, titleKey] = notification;
  // In a release build the reminder's words stay out of the log.
  if (!GlobalContext::IsReleaseBuild) {
    Log::Info(fmt::format(
        "LocalNotificationsService.ScheduleLocalNotification, secondsOffsetFromNow: {}, title: {}, trackingType: {}, "
        "titleKey: {}",
        seconds, title, trackingType, titleKey));
  }
  localNotification->ScheduleLocalNotification(seconds, title, bodyText, trackingType, titleKey);
}

void LocalNotificationsService::CancelAllNotifications() {
  if (localNotification) localNotification->CancelAllNotification();
}

void LocalNotificationsService::EnableNotifications() {
  if (notificationTokenProvider) notificationTokenProvider->EnableNotifications(false);
}

}  // namespace device
