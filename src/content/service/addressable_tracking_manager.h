/*
 * Gives the code that handles content one named method for each step and leaves only two
 * operations to an implementation. The named methods aren't virtual, except for the two that
 * fulfil the asset loader's own tracking interface, so the loader can report through the same
 * object. AddressableErrorInfo flattens an exception into texts, and AddressableTrackingManager
 * sends these with its session's values.
 */
#pragma once

#include <array>
#include <string>

#include "engine_support/resources/ostrel_resource_provider.h"
#include "framework/context/game_service.h"

namespace device {
// Declared only, as a pointer is all that this header needs; the source file includes the
// definition.
class ICrashReporterService;
}
namespace telemetry {
class ITrackingService;
}

namespace content {

// Hears of every step of the downloadable content. An implementation gets them all through two operations.
class IAddressableTrackingManager : public engine_support::IAssetLoadTracking, public virtual framework::IGameService {
 public:
  using Error = std::exception_ptr;
  using Name = const std::string&;

  // Goes with every later event.
  virtual void SetExtraInfo(std::string text) = 0;

  void TrackInitializationStarted();
  void TrackInitializationSuccess();
  void TrackInitializationFailed(const Error& error);
  void TrackCatalogCheckStarted(Name catalog);
  // Durations and retries are measured by the caller. Nothing here pairs a start with its end.
  void TrackCatalogCheckCompleted(Name catalog, int32_t toUpdate, int32_t retries, int64_t durationMs);
  void TrackCatalogCheckFailed(const Error& error, Name catalog, int64_t durationMs);
  void TrackCatalogUpdateStarted(Name catalog, int32_t count);
  void TrackCatalogUpdateSuccess(Name catalog, int32_t updated, int32_t retries, int64_t durationMs);
  void TrackCatalogUpdateFailed(const Error& error, Name catalog, int32_t retries, int64_t durationMs);
  void TrackGetDownloadSizeFailed(const Error& error, Name label);
  void TrackDownloadLabelStarted(Name label);
  void TrackDownloadLabelSucceeded(Name label, int64_t durationMs);
  void TrackDownloadLabelFailed(const Error& error, Name label, int64_t durationMs);
  // This one and the next are called through IAssetLoadTracking, so their signatures must follow
  // that interface.
  void TrackLoadAssetFailed(const Error& error, Name key, Name typeName) override;
  void TrackBelgorResourcesLoadFailed(const Error& error, Name path, Name typeName) override;
  void TrackUnloadSceneFailed(const Error& error, Name scene);
  void TrackUnhandledException(const Error& error, Name operation);

 protected:
  using Arguments = std::array<std::string, 4>;
  // All four places can be read at any time; those that a step doesn't use are empty.
  virtual void TrackSuccess(Name action, const Arguments& arguments) = 0;
  // Only the first three arguments are sent by the implementation below. It accepts a null error,
  // which goes out with the defaults of AddressableErrorInfo.
  virtual void TrackFailure(Name action, const Error& error, const Arguments& arguments) = 0;
};

// The last three are empty unless a download has failed.
struct AddressableErrorInfo {
  explicit AddressableErrorInfo(const std::exception_ptr& error);

  // This and the message below stay as they are only for a null error.
  std::string ExceptionType = "None";
  std::string ErrorMessage = "Unknown error";
  std::string Location;
  // Kept as text so that empty differs from zero: a download error with code 0 gives "0", and any
  // other error gives "".
  std::string HttpResponseCode;
  std::string WebRequestResult;
};

// Sends one generic event for each step, numbered from 1.
class AddressableTrackingManager final : public IAddressableTrackingManager {
 public:
  // Shared by all events; the action tells them apart.
  static constexpr char EventName[] = "addressables";

  // The crash reporter may be absent.
  AddressableTrackingManager(telemetry::ITrackingService& tracking, device::ICrashReporterService* crashReporter);

  // Replaces the earlier text instead of adding to it. Events already sent keep what they had.
  void SetExtraInfo(std::string text) override { extraInfo = std::move(text); }
  bool IsInitialized() const override { return isInitialized; }
  base::Routine Initialize() override;

 private:
  void TrackSuccess(Name action, const Arguments& arguments) override;
  void TrackFailure(Name action, const Error& error, const Arguments& arguments) override;

  // Not owned, so the service must outlive this object.
  telemetry::ITrackingService& tracking;
  // Not owned, and null when absent: each use has to test it.
  device::ICrashReporterService* crashReporter;
  std::string sessionId;
  std::string extraInfo;
  // The number of the last event sent, with successes and failures counted together.
  int32_t sequenceNumber = 0;
  bool isInitialized = false;
};

}  // namespace content
