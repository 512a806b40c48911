/*
 * Reports each compliance flow as passed. One report is built from the configuration at the start
 * and goes to the listeners at each trigger, with only its blocked flag set anew.
 */
#include "native/modules/compliance_hub.h"

#include "stand_ins/sdk/subscribers.h"

namespace stand_ins {
namespace {

// The enabled flags come from the configuration, but the results do not depend on them: a disabled
// flow carries the same good result.
ComplianceHubFlowModulesReport AllIsWell(const ComplianceHubConfig& config) {
  return {
      .RightToBeForgotten = {config.RtbfEnabled,
                             RightToBeForgottenFlowResult::YSTRA_RIGHT_TO_BE_FORGOTTEN_NON_BLOCKING},
      .TermsOfUse =
          {config.TouEnabled,
           TermsOfUseViewsTriggerFlowResult::YSTRA_TERMS_OF_USE_VIEWS_TRIGGER_FLOW_RESULT_SUCCESSALREADYACCEPTED},
      .PrivacyAgeCompliance =
          {config.AgeGateEnabled, ComplianceHubAgeGateFlowResult::YSTRA_COMPLIANCE_HUB_AGE_GATE_FLOW_RESULT_SUCCESS,
           PrivacyAgeComplianceAgeGateStatus::YSTRA_PRIVACY_AGE_COMPLIANCE_AGE_GATE_STATUS_AGENOTREQUIRED},
      .AttConsent = {config.AttEnabled, AttConsentTrackingAuthorizationStatus::YSTRA_ATT_CONSENT_AUTHORIZED},
      .OtConsent = {config.OtConsentEnabled, false, OtConsentShowResult::YSTRA_OT_CONSENT_SHOW_RESULT_SUCCESS},
  };
}

// Nothing leaves the machine, so there is nothing to consent to. A failing flow blocks the player.
struct ComplianceHub : Module {
  using Api = ComplianceHubApi;

  void Start(const std::optional<ComplianceHubConfig>& config) {
    Serve(Api::subscribe_to_flow_reports, [this](Api::OnReport callback) { return listeners.Add(callback); });
    // The handle is one from `subscribe_to_flow_reports`, as `trigger_flow` returns none.
    Serve(Api::cancel_trigger_flow, [this](int64_t handle) { listeners.Remove(handle); });
    // The lambda owns its copy of the report and writes to it, hence `mutable`. The flag is
    // overwritten each time, so one failing trigger does not block the next.
    Serve(Api::trigger_flow, [this, report = AllIsWell(config.value_or(ComplianceHubConfig{}))]() mutable {
      report.IsBlocked = Failing();
      listeners.Notify(ComplianceHubFlowReportCaller::YSTRA_COMPLIANCE_HUB_FLOW_REPORT_FINISHED, report);
    });
  }

  Subscribers<Api::OnReport> listeners{*this};
};

}  // namespace

EXPORT_MODULE(ComplianceHub, compliance_hub)

}  // namespace stand_ins
