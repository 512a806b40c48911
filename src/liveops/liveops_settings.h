#pragma once

#include <string>
#include <vector>

#include "base/enum.h"
#include "contracts/settings.h"

namespace liveops {

ENUM(LiveopsEnvironment, Develop = 0, Release = 1);

struct LiveopsConfiguration {
  static void Describe(base::Describing<LiveopsConfiguration>& type);

  // A row for every LiveopsType of this program.
  static std::vector<LiveopsConfiguration> OfAllTypes();

  std::string type;
  int32_t generation = 0;
};

struct LiveopsSettings : virtual base::Object {
  static void Describe(base::Describing<LiveopsSettings>& type);
  // Stands for the CDN in the address of what is downloaded.
  static constexpr char CDNToken[] = "$CDN$";

  // A preference, which a release build neither follows nor changes.
  static LiveopsEnvironment Environment();
  static void SetEnvironment(LiveopsEnvironment environment);

  // The folder or address that content which hasn't shipped comes from; empty for none.
  const std::string& CDN() const;
  // -1 for a type that is not supported.
  int32_t GetGeneration(const std::string& type) const;
  void Disable() { enabled = false; }

  bool enabled = true;
  std::string developCDN;
  std::string releaseCDN;
  std::vector<LiveopsConfiguration> configurations = LiveopsConfiguration::OfAllTypes();
};

struct LiveopsCheats {
  static LiveopsEnvironment Environment() { return LiveopsSettings::Environment(); }
  // What was downloaded is deleted, and comes again from the other root.
  static void ChangeEnvironment(LiveopsEnvironment environment);
};

}  // namespace liveops

SETTINGS_GETTER(Liveops, liveops::LiveopsSettings)
