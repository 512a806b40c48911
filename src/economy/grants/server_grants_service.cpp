/*
 * Runs the common cycle around Connect and AskServer, which the derived services supply.
 * Initialize ends before the login, and a background routine then syncs at once and on each
 * arrival or lasting focus at home. NoteUnshown has to run before AnnounceGrants, whose call to
 * the rewards service restores what was noted.
 */
#include "economy/grants/server_grants_service.h"

#include <fmt/core.h>

#include "base/text.h"
#include "contracts/economy/rewards_service.h"
#include "economy/home_events.h"
#include "engine_support/coroutines/waits.h"
#include "ui/localization/localization.h"
#include "ui/toasts/toast_service.h"

namespace economy {

base::Routine ServerGrantsService::Initialize() {
  co_yield needs.SdkReady();
  co_yield engine_support::WaitForServices<ui::IToastNotificationService, IRewardsService>();
  co_yield Connect();
  isInitialized = true;
  subscriptions += RunInBackground(SyncFromLoginOn());
}

base::Routine ServerGrantsService::SyncFromLoginOn() {
  co_yield base::Until(needs.isLoggedIn);
  Sync();
  subscriptions += OnLastingFocusAtHome(bus, [this] { Sync(); });
  subscriptions += OnArrivalAtHome(bus, [this] { Sync(); });
}

void ServerGrantsService::NoteUnshown() {
  unshown.Note();
  // The items are dropped so that the next answer does not note them again; the popup type belongs
  // to the service and stays.
  unshown = {.popupType = unshown.popupType};
}

void ServerGrantsService::Sync() {
  // Asked anew, as the login can have ended since the wait.
  const bool isLoggedIn = needs.isLoggedIn();
  Note(syncName, "IsLoggedIn: " + base::TextOf(isLoggedIn));
  if (isLoggedIn) AskServer();
}

void ServerGrantsService::AnnounceGrants() const {
  Services::ToastNotificationService().Trigger(
      {ui::Localization::Get("General.ToastNotification.Compensation.Title"),
       ui::Localization::Get("General.ToastNotification.Compensation.Description")});
  Services::Rewards().TryRestoreRewards();
}

void ServerGrantsService::Note(const std::string& operation, const std::string& text) const {
  framework::Log::Info(fmt::format("{}.{}, {}", name, operation, text));
}

}  // namespace economy
