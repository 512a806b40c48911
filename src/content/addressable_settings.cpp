/*
 * Registers two settings sections with their serialized members, and compares the
 * AddressableSettings that a game started with to newer ones. DiffersFrom passes each pair of
 * values to a helper that answers whether they differ and logs the difference on the way.
 */
#include "content/addressable_settings.h"

#include <fmt/core.h>

#include <algorithm>
#include <cmath>

#include "base/json.h"
#include "framework/utilities/version.h"

namespace content {
namespace {

using framework::ConsoleLog;

template <class T>
bool Differs(const char* name, const T& a, const T& b) {
  if (a == b) return false;
  ConsoleLog::Info(fmt::format("[OstrelAddressableSettings.Equals] {} differs: A={} vs B={}", name, a, b));
  return true;
}

// Order matters: the same entries in another sequence count as a difference. Unequal counts end
// the comparison at once, and otherwise only the first unequal element is logged.
template <class Pair>
bool ListDiffers(const std::vector<Pair>& a, const std::vector<Pair>& b) {
  if (a.size() != b.size()) {
    ConsoleLog::Info(
        fmt::format("[OstrelAddressableSettings.ListEquals] count differs: A={0} vs B={1}", a.size(), b.size()));
    return true;
  }
  const auto [inA, inB] = std::ranges::mismatch(a, b);
  // The sizes are equal here, so both iterators reach their ends together, and past this line both
  // can be dereferenced.
  if (inA == a.end()) return false;
  ConsoleLog::Info(fmt::format("[OstrelAddressableSettings.ListEquals] element {0} differs: A=[{1}]{2} vs B=[{3}]{4}",
                               inA - a.begin(), inA->key, base::ToJson(inA->value, base::mappedJson), inB->key,
                               base::ToJson(inB->value, base::mappedJson)));
  return true;
}

// The tolerance is relative: around 5 minutes it is about 0.000005. Two zeros are not near, as 0 <
// 0 is false, so the caller still needs the exact comparison in Differs to find them equal.
bool AreNear(float a, float b) {
  return std::abs(a - b) < 1e-6f * std::max(std::abs(a), std::abs(b));
}

}  // namespace

SETTINGS_SECTION(AddressableSettings);
SETTINGS_SECTION(OstrelAddressableSettings);

DESCRIBE(AddressableSettings) {
  type.FIELD(remoteBaseLoadPath).FIELD(catalogId).FIELD(bundleVersionOverride);
  type.FIELD(addressableLabelDownloadOptionsByName).FIELD(assetKeysByName);
  type.FIELD(durationInBackgroundToCheckAppRestartConditions).FIELD(checkForCatalogUpdatesMaxAttempts);
  type.FIELD(isNonErrorLoggingEnabled);
}

DESCRIBE(OstrelAddressableSettings) {
  type.FIELD(internetDetectionApproach).FIELD(postcardLabelMinIndexesByName);
}

// The number of update attempts and the logging switch are not compared, so a change in them alone
// asks for no restart.
bool AddressableSettings::DiffersFrom(const AddressableSettings& atStart) const {
  const float minutesAtStart = atStart.durationInBackgroundToCheckAppRestartConditions;
  const float minutes = durationInBackgroundToCheckAppRestartConditions;
  // Judges the newer value only. If it is no version, the override is left out of the comparison,
  // even when the one at the start was a version.
  const bool namesAVersion = framework::VersionValidator::IsValidVersion(bundleVersionOverride);
  // Filling an array runs all the comparisons and so logs all the differences; a chain of || would
  // stop at the first.
  const bool differences[] = {
      Differs("remoteBaseLoadPath", atStart.remoteBaseLoadPath, remoteBaseLoadPath),
      namesAVersion && Differs("bundleVersion", atStart.bundleVersionOverride, bundleVersionOverride),
      Differs("catalogId", atStart.catalogId, catalogId),
      !AreNear(minutesAtStart, minutes) &&
          Differs("durationInBackgroundToCheckAppRestartConditions", minutesAtStart, minutes),
      ListDiffers(atStart.addressableLabelDownloadOptionsByName, addressableLabelDownloadOptionsByName),
      ListDiffers(atStart.assetKeysByName, assetKeysByName),
  };
  return std::ranges::count(differences, true) > 0;
}

}  // namespace content
