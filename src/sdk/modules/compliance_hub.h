#pragma once

#include "native/modules/compliance_hub.h"
#include "sdk/ystra_module.h"

namespace sdk {

using ComplianceHubFlowReportCallback =
    std::function<void(ComplianceHubFlowReportCaller, const ComplianceHubFlowModulesReport&)>;

// Runs terms, age gate and consent in one flow. A report of the caller FINISHED ends a run.
struct IComplianceHub : public virtual IYstraModule {
  virtual int64_t SubscribeToFlowReports(ComplianceHubFlowReportCallback callback, NativeAllocationsHandler& handler,
                                         IThreadDispatcher* dispatcher = nullptr) = 0;
  virtual void TriggerFlow() = 0;
  // Ends a subscription.
  virtual void CancelTriggerFlow(int64_t callbackHandle) = 0;
};

std::unique_ptr<IComplianceHub> MakeComplianceHub(const Needs& needs, const std::optional<ComplianceHubConfig>& config);

}  // namespace sdk
