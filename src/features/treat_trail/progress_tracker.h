#pragma once

#include <functional>
#include <map>
#include <vector>

#include "base/subscription.h"
#include "features/treat_trail/treat_trail_settings.h"

namespace treat_trail {

class TreatTrailService;

// Turns what happens all over the game into progress. Which steps take it, if any, is the service's to say.
class TreatTrailProgressTracker {
 public:
  TreatTrailProgressTracker(TreatTrailService& trail, const TreatTrailSettings& settings);
  TreatTrailProgressTracker(const TreatTrailProgressTracker&) = delete;

 private:
  void FollowTheLevels();
  void FollowTheTournaments(int32_t rankThreshold);
  void FollowThePurse();
  void FollowTheOtherFeatures();

  template <class Event, class Handler>
  void Listen(Handler handler);
  // Each such event is worth what the function answers.
  template <class Event>
  void Count(TreatTrailStepType type, std::function<int64_t(const Event&)> worth);
  template <class Event>
  void CountEach(TreatTrailStepType type);
  template <class Event>
  void CountInALevel(TreatTrailStepType type);

  TreatTrailService& trail;
  // What the running level and its retries have brought, less what was undone. It counts with the outcome.
  std::map<TreatTrailStepType, int32_t> pendingCounts;
  std::vector<base::Subscription> subscriptions;
};

}  // namespace treat_trail
