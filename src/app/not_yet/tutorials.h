#pragma once

#include "contracts/tutorials/tutorial_service.h"

namespace app {

// Stands where the tutorials will: none ever runs, and what they would hand out on a new player's road is handed out.
class NoTutorials final : public tutorials::ITutorialService {
 public:
  explicit NoTutorials(framework::IEventBus& bus);

  bool IsAnyTutorialRunning() const override { return false; }
  void ExitTutorialState() override {}
  bool HasFreeNewCardsBeenReceived() const override { return true; }

 private:
  base::Subscription levelStarts;
};

}  // namespace app
