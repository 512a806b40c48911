#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "base/json_text.h"
#include "base/object.h"
#include "base/time.h"
#include "contracts/economy/item_kinds.h"
#include "contracts/services.h"

namespace telemetry {

// What events say about the player, gathered from the services that stand above this folder.
class ITrackingFacts : public virtual base::Object {
 public:
  struct ActiveBooster {
    economy::TimeLimitedBooster booster;
    base::TimeSpan remaining;
  };

  virtual int32_t LevelOrdinal() const = 0;
  // Of the level that runs, or of the one whose win popup is open; otherwise 0.
  virtual int64_t GameRoundId() const = 0;
  virtual bool IsInMetaScene() const = 0;
  virtual int64_t RealBalance(rules::ItemType item) const = 0;

  virtual int32_t AreaIndex() const = 0;
  virtual std::string AreaName(int32_t index) const = 0;
  virtual int32_t StakeMultiplier() const = 0;
  virtual void AppendCatchTheTrollDetails(base::JsonObjectBuilder& details) const = 0;

  virtual std::vector<ActiveBooster> ActiveBoosters() const = 0;
  virtual base::TimeSpan BoosterDuration(rules::ItemType item) const = 0;
};

}  // namespace telemetry

SERVICE_GETTER(TrackingFacts, telemetry::ITrackingFacts)
