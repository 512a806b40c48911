#pragma once

#include <list>
#include <string>

#include "contracts/services.h"
#include "framework/context/starting_service.h"
#include "sdk/native_allocations.h"

namespace sdk {
struct INativeSharing;
}

namespace device {

// Shares a text through the device's sheet. What came of it is only logged.
class NativeSharingService final : public framework::StartingService, public virtual base::IDisposable {
 public:
  static bool IsEnabled();

  bool IsAvailable() const { return sharing != nullptr; }
  // Does nothing unless it is available. The id names the message for tracking.
  void ShareText(const std::string& id, const std::string& text, const std::string& title = {},
                 const std::string& subject = {});

  void Dispose() override;

 private:
  base::Routine Start() override;

  sdk::INativeSharing* sharing = nullptr;
  // One for each share that awaits its answer.
  std::list<sdk::NativeAllocationsHandler> handlers;
};

}  // namespace device

SERVICE_GETTER(NativeSharing, device::NativeSharingService)
