#pragma once

#include <functional>
#include <string>

namespace rate_us {

struct AppReviewResult {
  bool Success = false;
  std::string Error = {};
};

// The store's review: a sheet with five stars, which needs the network. Like a phone's store it doesn't tell what the
// player has answered, or whether they have.
struct AppReviewManager {
  static void RequestReview(std::function<void(const AppReviewResult&)> callback);
};

}  // namespace rate_us
