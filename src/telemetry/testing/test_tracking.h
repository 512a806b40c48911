/*
 * Stands in for the tracking service and its facts in tests. Code under test reads the public
 * fields through the facts interface and leaves its events in a list, in the order sent, for the
 * test to inspect. Set the fields before the call that is tested, since they are read when an
 * event is built.
 */
#pragma once

#include <map>
#include <string>
#include <vector>

#include "framework/context/context.h"
#include "telemetry/tracking_facts.h"
#include "telemetry/tracking_service.h"

namespace telemetry {

// Tracking for a test's context: keeps the events, and tells the facts that the test sets.
class TestTracking final : public ITrackingService, public ITrackingFacts {
 public:
  // Registers one under both interfaces. GUI events also need an ITimeProvider.
  static TestTracking& AddTo(framework::GameContext& context) {
    TestTracking& tracking = context.Add<ITrackingService, TestTracking>();
    context.RegisterService<ITrackingFacts>(tracking);
    return tracking;
  }

  bool IsInitialized() const override { return true; }
  base::Routine Initialize() override { return {}; }
  std::string FunnelId() const override { return "funnel"; }
  void TrackEvent(const std::string& data) override { events.push_back(data); }

  int32_t LevelOrdinal() const override { return levelOrdinal; }
  int64_t GameRoundId() const override { return gameRoundId; }
  bool IsInMetaScene() const override { return isInMetaScene; }
  // A balance that the test has not set is 0; the check comes first because at() throws for a
  // missing key.
  int64_t RealBalance(rules::ItemType item) const override { return balances.contains(item) ? balances.at(item) : 0; }
  int32_t AreaIndex() const override { return 0; }
  std::string AreaName(int32_t) const override { return "street"; }
  int32_t StakeMultiplier() const override { return 1; }
  void AppendCatchTheTrollDetails(base::JsonObjectBuilder&) const override {}
  std::vector<ActiveBooster> ActiveBoosters() const override { return activeBoosters; }
  // The same for every item, so DurationForItemType gives 900 for any time-limited booster.
  base::TimeSpan BoosterDuration(rules::ItemType) const override { return base::TimeSpan::FromMinutes(15); }

  std::vector<std::string> events;
  int32_t levelOrdinal = 7;
  int64_t gameRoundId = 99;
  bool isInMetaScene = false;
  std::map<rules::ItemType, int64_t> balances;
  std::vector<ActiveBooster> activeBoosters;
};

}  // namespace telemetry
