#pragma once

#include "base/enum.h"
#include "native/api.h"
#include "native/modules/privacy.h"

namespace native {

ENUM(ComplianceHubRestrictionType, YSTRA_COMPLIANCE_HUB_RESTRICTION_TYPE_PARTIAL = 0,
     YSTRA_COMPLIANCE_HUB_RESTRICTION_TYPE_FULL = 1)
ENUM(ComplianceHubRestrictionRepeat, YSTRA_COMPLIANCE_HUB_RESTRICTION_REPEAT_ONLY_ONCE = 0,
     YSTRA_COMPLIANCE_HUB_RESTRICTION_REPEAT_ALWAYS = 1)
ENUM(ComplianceHubFlowReportCaller, YSTRA_COMPLIANCE_HUB_FLOW_REPORT_FINISHED = 0,
     YSTRA_COMPLIANCE_HUB_FLOW_REPORT_RIGHT_TO_BE_FORGOTTEN = 1, YSTRA_COMPLIANCE_HUB_FLOW_REPORT_TERMS_OF_USE = 2,
     YSTRA_COMPLIANCE_HUB_FLOW_REPORT_PRIVACY_AGE_COMPLIANCE = 3, YSTRA_COMPLIANCE_HUB_FLOW_REPORT_OT_CONSENT = 4)
ENUM(RightToBeForgottenFlowResult, YSTRA_RIGHT_TO_BE_FORGOTTEN_BLOCKING = 0,
     YSTRA_RIGHT_TO_BE_FORGOTTEN_NON_BLOCKING = 1)
ENUM(ComplianceHubAgeGateFlowResult, YSTRA_COMPLIANCE_HUB_AGE_GATE_FLOW_RESULT_SUCCESS = 0,
     YSTRA_COMPLIANCE_HUB_AGE_GATE_FLOW_RESULT_WEBVIEW_DISPLAYED = 1,
     YSTRA_COMPLIANCE_HUB_AGE_GATE_FLOW_RESULT_WEBVIEW_NOT_DISPLAYED = 2,
     YSTRA_COMPLIANCE_HUB_AGE_GATE_FLOW_RESULT_AGE_REQUEST_FAILURE = 3)

struct ComplianceHubConfig {
  Text ClientVersion;
  ComplianceHubRestrictionType RestrictionType = {};
  ComplianceHubRestrictionRepeat RestrictionRepeat = {};
  bool RtbfEnabled = false;
  bool AgeGateEnabled = false;
  bool TouEnabled = false;
  bool AttEnabled = false;
  bool OtConsentEnabled = false;
  PrivacyAgeComplianceAndroidForcedScenario DebugAgeRangeAndroid = {};
  PrivacyAgeComplianceAmazonForcedScenario DebugAgeRangeAmazon = {};
  PrivacyAgeComplianceSamsungForcedScenario DebugAgeRangeSamsung = {};
  PrivacyAgeComplianceIosForceEligibleOverride DebugAgeRangeIos = {};
  NATIVE_RECORD(ComplianceHubConfig, ClientVersion, RestrictionType, RestrictionRepeat, RtbfEnabled, AgeGateEnabled,
                TouEnabled, AttEnabled, OtConsentEnabled, DebugAgeRangeAndroid, DebugAgeRangeAmazon,
                DebugAgeRangeSamsung, DebugAgeRangeIos)
};
static_assert(LaidOut<ComplianceHubConfig>(40, {0, 8, 12, 16, 17, 18, 19, 20, 24, 28, 32, 36}));

struct ComplianceHubReportRightToBeForgotten {
  bool Triggered = false;
  RightToBeForgottenFlowResult Result = {};
  NATIVE_RECORD(ComplianceHubReportRightToBeForgotten, Triggered, Result)
};
static_assert(LaidOut<ComplianceHubReportRightToBeForgotten>(8, {0, 4}));

struct ComplianceHubReportTermsOfUse {
  bool Triggered = false;
  TermsOfUseViewsTriggerFlowResult Result = {};
  NATIVE_RECORD(ComplianceHubReportTermsOfUse, Triggered, Result)
};
static_assert(LaidOut<ComplianceHubReportTermsOfUse>(8, {0, 4}));

struct ComplianceHubReportPrivacyAgeCompliance {
  bool Triggered = false;
  ComplianceHubAgeGateFlowResult FlowResult = {};
  PrivacyAgeComplianceAgeGateStatus AgeGateStatus = {};
  NATIVE_RECORD(ComplianceHubReportPrivacyAgeCompliance, Triggered, FlowResult, AgeGateStatus)
};
static_assert(LaidOut<ComplianceHubReportPrivacyAgeCompliance>(12, {0, 4, 8}));

struct ComplianceHubReportAtt {
  bool Triggered = false;
  AttConsentTrackingAuthorizationStatus Result = {};
  NATIVE_RECORD(ComplianceHubReportAtt, Triggered, Result)
};
static_assert(LaidOut<ComplianceHubReportAtt>(8, {0, 4}));

struct ComplianceHubReportOtConsent {
  bool Triggered = false;
  bool IsDialogShown = false;
  OtConsentShowResult Result = {};
  NATIVE_RECORD(ComplianceHubReportOtConsent, Triggered, IsDialogShown, Result)
};
static_assert(LaidOut<ComplianceHubReportOtConsent>(8, {0, 1, 4}));

// The state of all steps so far.
struct ComplianceHubFlowModulesReport {
  bool IsBlocked = false;
  ComplianceHubReportRightToBeForgotten RightToBeForgotten;
  ComplianceHubReportTermsOfUse TermsOfUse;
  ComplianceHubReportPrivacyAgeCompliance PrivacyAgeCompliance;
  ComplianceHubReportAtt AttConsent;
  ComplianceHubReportOtConsent OtConsent;
  NATIVE_RECORD(ComplianceHubFlowModulesReport, IsBlocked, RightToBeForgotten, TermsOfUse, PrivacyAgeCompliance,
                AttConsent, OtConsent)
};
static_assert(LaidOut<ComplianceHubFlowModulesReport>(48, {0, 4, 12, 20, 32, 40}));

struct ComplianceHubApi : Api<ModuleId::ComplianceHub, std::optional<ComplianceHubConfig>> {
  using OnReport = Callback<ComplianceHubFlowReportCaller, ComplianceHubFlowModulesReport, UserData>;
  SLOT(0, subscribe_to_flow_reports, int64_t(OnReport, UserData));
  SLOT(1, trigger_flow, void());
  SLOT(2, cancel_trigger_flow, void(int64_t handle));
};

}  // namespace native
