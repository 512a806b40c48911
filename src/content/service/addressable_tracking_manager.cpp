/*
 * Turns each reported step of the downloadable content into one telemetry event. The named methods
 * pack their details as text into the places of Arguments and pass them to TrackSuccess or
 * TrackFailure, which put the session, a running number and the extra info around them. Both draw
 * on the same counter, so successes and failures form one sequence. A failure is also written to
 * the log and marked in the crash reporter, if there is one, before its event is built.
 */
#include "content/service/addressable_tracking_manager.h"

#include <fmt/core.h>

#include "base/digest.h"
#include "base/text.h"
#include "content/store/addressable_logger.h"
#include "content/store/remote_files.h"
#include "contracts/device/crash_reporter_service.h"
#include "engine/platform/app.h"
#include "telemetry/generic_tracking.h"
#include "telemetry/tracking_service.h"

namespace content {
namespace {

using base::TextOf;

// A null error gives an empty text and is never asked for a stack. A stack of 1000 characters goes
// out whole, while one of 1001 is cut to its first 400.
std::string ShortStackOf(const std::exception_ptr& error) {
  const std::string stack = error ? base::StackOf(error) : "";
  return stack.size() > 1000 ? stack.substr(0, 400) : stack;
}

}  // namespace

void IAddressableTrackingManager::TrackInitializationStarted() {
  TrackSuccess("init_started", {});
}

void IAddressableTrackingManager::TrackInitializationSuccess() {
  TrackSuccess("init_success", {});
}

void IAddressableTrackingManager::TrackInitializationFailed(const Error& error) {
  TrackFailure("init_failed", error, {});
}

void IAddressableTrackingManager::TrackCatalogCheckStarted(Name catalog) {
  TrackSuccess("catalog_check_started", {catalog});
}

// What a place means depends on the action: the retries are third here and in
// TrackCatalogUpdateSuccess, but second in TrackCatalogUpdateFailed. Moving a value changes the
// event for whoever reads it.
void IAddressableTrackingManager::TrackCatalogCheckCompleted(Name catalog, int32_t toUpdate, int32_t retries,
                                                             int64_t durationMs) {
  TrackSuccess("catalog_check_completed", {catalog, TextOf(toUpdate), TextOf(retries), TextOf(durationMs)});
}

void IAddressableTrackingManager::TrackCatalogCheckFailed(const Error& error, Name catalog, int64_t durationMs) {
  TrackFailure("catalog_check_failed", error, {catalog, TextOf(durationMs)});
}

void IAddressableTrackingManager::TrackCatalogUpdateStarted(Name catalog, int32_t count) {
  TrackSuccess("catalog_update_started", {catalog, TextOf(count)});
}

void IAddressableTrackingManager::TrackCatalogUpdateSuccess(Name catalog, int32_t updated, int32_t retries,
                                                            int64_t durationMs) {
  TrackSuccess("catalog_update_success", {catalog, TextOf(updated), TextOf(retries), TextOf(durationMs)});
}

// Fills all three places that TrackFailure sends on. A fourth detail would fit into Arguments but
// not reach the event.
void IAddressableTrackingManager::TrackCatalogUpdateFailed(const Error& error, Name catalog, int32_t retries,
                                                           int64_t durationMs) {
  TrackFailure("catalog_update_failed", error, {catalog, TextOf(retries), TextOf(durationMs)});
}

void IAddressableTrackingManager::TrackGetDownloadSizeFailed(const Error& error, Name label) {
  TrackFailure("get_download_size_failed", error, {label});
}

void IAddressableTrackingManager::TrackDownloadLabelStarted(Name label) {
  TrackSuccess("download_label_started", {label});
}

void IAddressableTrackingManager::TrackDownloadLabelSucceeded(Name label, int64_t durationMs) {
  TrackSuccess("download_label_succeeded", {label, TextOf(durationMs)});
}

void IAddressableTrackingManager::TrackDownloadLabelFailed(const Error& error, Name label, int64_t durationMs) {
  TrackFailure("download_label_failed", error, {label, TextOf(durationMs)});
}

void IAddressableTrackingManager::TrackLoadAssetFailed(const Error& error, Name key, Name typeName) {
  TrackFailure("load_asset_failed", error, {key, typeName});
}

void IAddressableTrackingManager::TrackBelgorResourcesLoadFailed(const Error& error, Name path, Name typeName) {
  TrackFailure("belgor_resources_load_failed", error, {path, typeName});
}

void IAddressableTrackingManager::TrackUnloadSceneFailed(const Error& error, Name scene) {
  TrackFailure("unload_scene_failed", error, {scene});
}

void IAddressableTrackingManager::TrackUnhandledException(const Error& error, Name operation) {
  TrackFailure("unhandled_exception", error, {operation});
}

// A null error keeps the defaults of the fields. Otherwise the general kind and message are taken
// first, and a download error then replaces the message with its bare reason, as its location and
// codes have fields of their own.
AddressableErrorInfo::AddressableErrorInfo(const std::exception_ptr& error) {
  if (!error) return;
  ExceptionType = base::KindOf(error);
  ErrorMessage = base::MessageOf(error);
  if (const RemoteProviderError* remote = RemoteProviderError::In(error)) {
    ErrorMessage = remote->reason;
    Location = remote->location;
    HttpResponseCode = TextOf(remote->responseCode);
    WebRequestResult = TextOf(remote->result);
  }
}

// The session id is made once for each manager, so it ties together the events that share one
// count.
AddressableTrackingManager::AddressableTrackingManager(telemetry::ITrackingService& tracking,
                                                       device::ICrashReporterService* crashReporter)
    : tracking(tracking), crashReporter(crashReporter), sessionId(base::NewGuid()) {}

// Looks again in each frame until the services are ready. An absent crash reporter holds nothing
// up.
base::Routine AddressableTrackingManager::Initialize() {
  while (!tracking.IsInitialized() || (crashReporter && !crashReporter->IsInitialized())) co_yield base::nextFrame;
  isInitialized = true;
}

// Places that the caller left out are empty strings, not missing ones. Each success therefore has
// nine values, with the extra info last, whatever the action.
void AddressableTrackingManager::TrackSuccess(Name action, const Arguments& arguments) {
  telemetry::Generic(EventName, action)
      .With({engine::App::Version(), sessionId, ++sequenceNumber, "SUCCESS"})
      .With({arguments[0], arguments[1], arguments[2], arguments[3], extraInfo})
      .Track(tracking);
}

// The warnings come before the event, so the log has the failure whatever becomes of the sending.
void AddressableTrackingManager::TrackFailure(Name action, const Error& error, const Arguments& arguments) {
  AddressableLogger::LogWarning(fmt::format("[AddressableTrackingManager] {} failed ({}, {}, {})", action, arguments[0],
                                            arguments[1], arguments[2]));
  AddressableLogger::LogWarning("[AddressableTrackingManager] " + base::FullText(error));
  // Nothing here takes the mark back: one failure marks the reports for the rest of the run, even
  // if a later attempt works.
  if (crashReporter) crashReporter->SetCrashReportAttribute("AddressablesErrorOccurred", "true");

  const AddressableErrorInfo info(error);
  // The order is fixed: four common values, five about the error, then the stack, three details
  // and the extra info, 14 in all. The number is raised before it is sent, so a failure after two
  // successes is number 3.
  telemetry::Generic(EventName, action)
      .With({engine::App::Version(), sessionId, ++sequenceNumber, "ERROR"})
      .With({info.ExceptionType, info.Location, info.WebRequestResult, info.HttpResponseCode, info.ErrorMessage})
      .With({ShortStackOf(error), arguments[0], arguments[1], arguments[2], extraInfo})
      .Track(tracking);
}

}  // namespace content
