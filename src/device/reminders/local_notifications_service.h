/*
 * Declares the interface through which the game schedules and cancels reminders, and the service
 * that implements it on top of two sdk modules. The sdk types are only declared in advance, so
 * that users of this header don't depend on the sdk's own.
 */
#pragma once

#include <string>

#include "contracts/services.h"
#include "framework/context/starting_service.h"
#include "framework/disposables.h"

namespace sdk {
struct ILocalNotification;
struct INotificationTokenProvider;
}  // namespace sdk

namespace device {

// Filled and unpacked by position in places, so a change in the order of the fields must be
// carried over to those places.
struct LocalNotification {
  int32_t secondsOffsetFromNow = 0;
  std::string title;
  std::string bodyText;
  std::string trackingType;
  std::string titleKey;
};

// Hands reminders to the device. Where it can't show any, nothing happens.
class ILocalNotificationsService : public virtual framework::IGameService {
 public:
  virtual void ScheduleLocalNotification(const LocalNotification& notification) = 0;
  virtual void CancelAllNotifications() = 0;
  // May ask for the permission, and doesn't wait for the answer.
  virtual void EnableNotifications() = 0;
};

class LocalNotificationsService final : public ILocalNotificationsService,
                                        public framework::StartingService,
                                        public virtual base::IDisposable {
 public:
  void ScheduleLocalNotification(const LocalNotification& notification) override;
  void CancelAllNotifications() override;
  void EnableNotifications() override;
  void Dispose() override { subscriptions.Dispose(); }

 private:
  base::Routine Start() override;

  // Both stay null until Start has fetched them, and may be null afterwards too, so each use
  // checks first. The service doesn't delete them.
  sdk::ILocalNotification* localNotification = nullptr;
  sdk::INotificationTokenProvider* notificationTokenProvider = nullptr;
  framework::CompositeDisposable subscriptions;
};

}  // namespace device

SERVICE_GETTER(LocalNotificationsService, device::ILocalNotificationsService)
