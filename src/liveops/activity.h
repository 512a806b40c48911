#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "base/enum.h"
#include "base/time.h"
#include "framework/persistence/data_persister.h"

namespace liveops {

// Hidden takes a running event away until it is active again, Paused keeps out new players, Halted ends it for good.
ENUM(ActivityStatus, Active = 0, Hidden = 1, Paused = 2, Halted = 3);

struct Schedule {
  static void Describe(base::Describing<Schedule>& type);

  // By the present date, which may have been set.
  bool IsStillToCome() const;
  bool IsOver() const;

  base::UnixTimestamp from;
  base::UnixTimestamp till;
};

// The version of the content that is published for one generation of its format.
struct BundleMetadata {
  static void Describe(base::Describing<BundleMetadata>& type);

  int32_t generation = 0;
  int32_t version = 0;
};

// One occurrence of an event, as the game server lists it.
struct Activity {
  static void Describe(base::Describing<Activity>& type);

  // From the server's form. Throws unless the text is an activity whose times are dates.
  static Activity Parse(std::string_view json);

  // Also that of its record and its model.
  std::string ID() const { return date + "_" + xx + "_" + name; }
  // "ID (g1v2)"
  std::string ToString() const;
  // Fills in ContentGeneration and ContentVersion, and answers whether that generation is published.
  bool SelectGeneration(int32_t generation);

  std::string date;
  std::string xx;
  std::string name;
  std::string type;
  std::string content;
  ActivityStatus status = ActivityStatus::Active;
  Schedule schedule;
  // JSON that takes the place of the content's config, if it was written for that config's version.
  std::string payload;
  int32_t payloadVersion = 0;
  std::vector<BundleMetadata> bundles;

  int32_t ContentGeneration = 0;
  int32_t ContentVersion = 0;
};

// The last list that came from the server.
struct ActivityCatalog : framework::IClientOnlyData {
  static void Describe(base::Describing<ActivityCatalog>& type);

  std::vector<Activity> activitiesTLE;
};

}  // namespace liveops
