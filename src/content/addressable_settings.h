#pragma once

#include <string>
#include <vector>

#include "content/service/addressable_labels_service.h"
#include "content/store/load_paths.h"
#include "contracts/settings.h"
#include "sdk/host/device_info_service.h"

namespace content {

struct AddressableSettings : virtual base::Object {
  static void Describe(base::Describing<AddressableSettings>& type);

  // Whether a game that started with `atStart` must restart to follow these. Logs each difference.
  bool DiffersFrom(const AddressableSettings& atStart) const;

  // A folder or an address. Only a release build follows it; any build takes one after "-remoteContent".
  std::string remoteBaseLoadPath;
  std::string catalogId = AddressableProfilesVariables::DefaultCatalogId;
  // Counts only if it is a version.
  std::string bundleVersionOverride = AddressableProfilesVariables::DefaultBundleVersion;
  LabelOptions addressableLabelDownloadOptionsByName;
  std::vector<framework::SerializableStringPair> assetKeysByName;
  // In minutes.
  float durationInBackgroundToCheckAppRestartConditions = 5;
  int32_t checkForCatalogUpdatesMaxAttempts = 3;
  bool isNonErrorLoggingEnabled = false;
};

struct OstrelAddressableSettings : virtual base::Object {
  static void Describe(base::Describing<OstrelAddressableSettings>& type);

  sdk::InternetDetectionApproach internetDetectionApproach = sdk::InternetDetectionApproach::Ystra;
  // A label of ten postcards, and the index of its first area.
  std::vector<framework::SerializablePair<std::string, int32_t>> postcardLabelMinIndexesByName;
};

}  // namespace content

SETTINGS_GETTER(AddressableSettings, content::AddressableSettings)
