#pragma once

#include <string>

#include "base/subscription.h"
#include "engine/core/object.h"
#include "framework/context/game_service.h"
#include "sdk/native_allocations.h"

namespace sdk {
class IYstraService;
}
namespace tutorials {
class ITutorialService;
}
namespace ui {
class GenericButtonPopup;
}

namespace device {

// When the server blocks this version, shows a popup in every scene that can't be closed and whose button opens the
// store.
class ForcedGameUpdateService final : public framework::IGameService {
 public:
  ForcedGameUpdateService(sdk::IYstraService& ystra, tutorials::ITutorialService& tutorials)
      : ystra(ystra), tutorials(tutorials) {}
  ~ForcedGameUpdateService() override { handler.Dispose(); }

  bool IsInitialized() const override { return isInitialized; }
  base::Routine Initialize() override;

 private:
  void OnForcedGameUpdateCallback(const std::string& redirectUrl);
  void ShowPopup(const std::string& redirectUrl);

  sdk::IYstraService& ystra;
  tutorials::ITutorialService& tutorials;
  sdk::NativeAllocationsHandler handler;
  engine::Ref<ui::GenericButtonPopup> popup;
  base::Subscription sceneChanges;
  bool isInitialized = false;
};

}  // namespace device
