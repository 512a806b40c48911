#pragma once

#include <vector>

#include "base/subscription.h"
#include "economy/prerequisites.h"

namespace economy {

// Opens the server's channel to the SDK once the player is logged in, and all who take its messages are ready.
class LivetaskService final : public framework::IGameService, public virtual base::IDisposable {
 public:
  LivetaskService(Prerequisites needs, std::vector<const framework::IGameService*> receivers)
      : needs(std::move(needs)), receivers(std::move(receivers)) {}

  bool IsInitialized() const override { return isInitialized; }
  base::Routine Initialize() override;
  void Dispose() override;

 private:
  base::Routine EnableAfterLogin();

  Prerequisites needs;
  std::vector<const framework::IGameService*> receivers;
  base::Subscription enabling;
  bool isInitialized = false;
  bool isEnabled = false;
};

}  // namespace economy
