#pragma once

#include <string>

#include "framework/context/game_service.h"
#include "sdk/native_allocations.h"

namespace sdk {
class IYstraService;
}
namespace tutorials {
class ITutorialService;
}

namespace device {

// When the server blocks this version, shows a popup that can't be closed and whose button opens the store.
class ForcedGameUpdateService final : public framework::IGameService {
 public:
  ForcedGameUpdateService(sdk::IYstraService& ystra, tutorials::ITutorialService& tutorials)
      : ystra(ystra), tutorials(tutorials) {}
  ~ForcedGameUpdateService() override { handler.Dispose(); }

  bool IsInitialized() const override { return isInitialized; }
  base::Routine Initialize() override;

 private:
  void OnForcedGameUpdateCallback(const std::string& redirectUrl);

  sdk::IYstraService& ystra;
  tutorials::ITutorialService& tutorials;
  sdk::NativeAllocationsHandler handler;
  bool isInitialized = false;
};

}  // namespace device
