/*
 * Turns the SDK's callback-driven compliance flow into a routine that can be waited for.
 * TriggerFlowAndWait starts the flow and checks a flag every frame, and OnReport sets that flag
 * when the finishing report comes in. The flag and the outcome are atomic, because reports arrive
 * on another thread.
 */
#include "device/compliance_hub_service.h"

#include "base/errors.h"
#include "base/text.h"
#include "framework/logging.h"
#include "sdk/host/ystra_service.h"

namespace device {

using framework::ConsoleLog;

base::Routine ComplianceHubService::Initialize() {
  while (!ystra.IsInitialized()) co_yield base::nextFrame;
  isInitialized = true;
}

base::Routine ComplianceHubService::TriggerFlowAndWait() {
  ConsoleLog::Info("[ComplianceHubService.TriggerFlowAndWait] TRIGGER");
  // Cleared before the trigger: a flag left from an earlier flow would end the wait at once, and
  // clearing it later could wipe out a quick report.
  hasFlowFinished = false;
  TriggerFlow(std::bind_front(&ComplianceHubService::OnReport, this));
  while (!hasFlowFinished) co_yield base::nextFrame;
}

void ComplianceHubService::TriggerFlow(sdk::ComplianceHubFlowReportCallback callback) {
  Unsubscribe();
  sdk::IComplianceHub& hub = *ystra.Sdk().ComplianceHub();
  callbackHandle = hub.SubscribeToFlowReports(std::move(callback), handler);
  try {
    hub.TriggerFlow();
  } catch (...) {
    Unsubscribe();
    ConsoleLog::Error("[ComplianceHubService.TriggerFlow] TriggerFlow failed: " +
                      base::FullText(std::current_exception()));
    throw;
  }
}

void ComplianceHubService::OnReport(sdk::ComplianceHubFlowReportCaller caller,
                                    const sdk::ComplianceHubFlowModulesReport& report) {
  if (caller != sdk::ComplianceHubFlowReportCaller::YSTRA_COMPLIANCE_HUB_FLOW_REPORT_FINISHED) return;
  // Stored before the flag, so that whoever sees the flow finished reads its outcome and not the
  // previous one.
  isBlocked = report.IsBlocked;
  ConsoleLog::Info("[ComplianceHubService.TriggerFlowAndWait] DONE | IsBlocked: " + base::TextOf(report.IsBlocked));
  hasFlowFinished = true;
}

void ComplianceHubService::Unsubscribe() {
  if (!handler) return;
  if (sdk::IComplianceHub* hub = ystra.Sdk().ComplianceHub()) hub->CancelTriggerFlow(callbackHandle);
  handler.Dispose();
}

}  // namespace device
