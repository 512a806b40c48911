#pragma once

#include <atomic>

#include "framework/context/game_service.h"
#include "sdk/modules/compliance_hub.h"

namespace sdk {
class IYstraService;
}

namespace device {

// Age gate, terms and consent: the flow that every start runs before the first scene.
class IComplianceHubService : public virtual framework::IGameService {
 public:
  // The outcome of the last finished flow.
  virtual bool IsBlocked() const = 0;
  // Waits for as long as the player takes.
  virtual base::Routine TriggerFlowAndWait() = 0;
};

class ComplianceHubService final : public IComplianceHubService, public virtual base::IDisposable {
 public:
  explicit ComplianceHubService(sdk::IYstraService& ystra) : ystra(ystra) {}

  bool IsBlocked() const override { return isBlocked; }
  base::Routine TriggerFlowAndWait() override;
  // The callback gets every report, on the SDK's thread, and replaces the one of an earlier call.
  void TriggerFlow(sdk::ComplianceHubFlowReportCallback callback);

  bool IsInitialized() const override { return isInitialized; }
  base::Routine Initialize() override;
  void Dispose() override { Unsubscribe(); }

 private:
  void OnReport(sdk::ComplianceHubFlowReportCaller caller, const sdk::ComplianceHubFlowModulesReport& report);
  void Unsubscribe();

  sdk::IYstraService& ystra;
  sdk::NativeAllocationsHandler handler;
  int64_t callbackHandle = 0;
  bool isInitialized = false;
  std::atomic<bool> isBlocked = false;
  std::atomic<bool> hasFlowFinished = false;
};

}  // namespace device
