/*
 * Forwards the compliance flow to the native library: a subscription registers one callback for
 * reports, and a separate call starts the flow.
 */
#include "sdk/modules/compliance_hub.h"

#include "sdk/bridge/wrapper.h"

namespace sdk {
namespace {

struct ComplianceHub final : Wrapper<IComplianceHub, ComplianceHubApi> {
  using Wrapper::Wrapper;

  int64_t SubscribeToFlowReports(ComplianceHubFlowReportCallback callback, NativeAllocationsHandler& handler,
                                 IThreadDispatcher* dispatcher) override {
    return Request(Api::subscribe_to_flow_reports, handler, dispatcher,
                   Route<0>("SubscribeToFlowReportsTriggerFlowCallback", callback));
  }

  void TriggerFlow() override { Call(Api::trigger_flow); }

  // Takes the handle that SubscribeToFlowReports returned. Despite the name, TriggerFlow returns
  // nothing that could be passed here.
  void CancelTriggerFlow(int64_t callbackHandle) override { CallIfAvailable(Api::cancel_trigger_flow, callbackHandle); }
};

}  // namespace

std::unique_ptr<IComplianceHub> MakeComplianceHub(const Needs& needs,
                                                  const std::optional<ComplianceHubConfig>& config) {
  return std::make_unique<ComplianceHub>(needs, config);
}

}  // namespace sdk
