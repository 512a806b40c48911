/*
 * Accepts tracking calls and drops them, so nothing is recorded. It counts as initialized from the
 * start, whether or not Initialize has been called.
 */
#pragma once

#include "content/service/addressable_tracking_manager.h"

namespace content {

class NullAddressableTrackingManager final : public IAddressableTrackingManager {
 public:
  void SetExtraInfo(std::string) override {}
  bool IsInitialized() const override { return true; }
  base::Routine Initialize() override { return {}; }

 private:
  void TrackSuccess(Name, const Arguments&) override {}
  void TrackFailure(Name, const Error&, const Arguments&) override {}
};

}  // namespace content
