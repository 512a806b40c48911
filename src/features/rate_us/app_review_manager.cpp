/*
 * Asks for a store review on a sheet and reports the end through a callback, or fails at once
 * without internet access.
 */
#include "features/rate_us/app_review_manager.h"

#include "framework/logging.h"
#include "sdk/host/device_info_service.h"
#include "sdk/sheet_door.h"

namespace rate_us {

using framework::ConsoleLog;

// The callback may be empty. Without a network it runs before this method returns, so callers must
// be ready for that; otherwise it runs later, when the sheet is answered.
void AppReviewManager::RequestReview(std::function<void(const AppReviewResult&)> callback) {
  ConsoleLog::Info("AppReviewManager.LaunchAndroidReview, initializing ReviewManager...");
  if (!Services::DeviceInfoService().GetHasInternetAccess()) {
    ConsoleLog::Error("AppReviewManager.LaunchAndroidReview, requestReviewFlow failed: NoNetwork");
    if (callback) callback({.Error = "Error: NoNetwork"});
    return;
  }
  ConsoleLog::Info("AppReviewManager.LaunchAndroidReview, reviewFlow requested successfully");
  const native::Sheet review{.title = {"Device.Review.Title"},
                             .text = {"Device.Review.Text"},
                             .hasStars = true,
                             .buttons = {{"Cancel"}, {"Send"}}};
  // The answer itself is dropped: Cancel and Send both give Success, which means only that the
  // sheet was shown and left.
  sdk::Sheets().Ask(review, [callback](const native::SheetAnswer&) {
    ConsoleLog::Info("AppReviewManager.LaunchAndroidReview, reviewFlow launched successfully");
    if (callback) callback({.Success = true});
  });
}

}  // namespace rate_us
