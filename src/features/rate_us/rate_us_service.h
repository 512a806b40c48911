/*
 * Holds the player's answer to the review request, together with the time and the level that go
 * with it. SetState takes a new answer, and CanAsk tells whether the request may be shown now.
 * Both work on one persisted record, which State reads directly.
 */
#pragma once

#include "base/enum.h"
#include "base/time.h"
#include "contracts/services.h"
#include "framework/context/starting_service.h"
#include "framework/disposables.h"
#include "framework/persistence/persisted.h"

namespace rate_us {

ENUM(RateUsState, NotRated = 0, Rated = 1, NotNow = 2, DontAskAgain = 3)

struct RateUsUserData {
  static void Describe(base::Describing<RateUsUserData>& type);

  // A player without a saved answer starts here.
  RateUsState rateUsState = RateUsState::NotRated;
  // Local.
  base::SerializableDateTime rateUsStateSetAtDateTime;
  int32_t rateUsStateSetAtLevelOrdinal = 0;
};

// Asks a player who comes home from a level for a review, until they have given one or refused for good.
class RateUsService final : public framework::StartingService,
                            public virtual base::IDisposable,
                            private framework::ServiceWithPersistedData<RateUsUserData> {
 public:
  explicit RateUsService(framework::Persisted<RateUsUserData> data);

  RateUsState State() const { return Data().rateUsState; }
  void SetState(RateUsState answer);
  bool CanAsk() const;

  void Dispose() override { subscriptions.Dispose(); }

 private:
  base::Routine Start() override;
  bool HasWaitedLongEnough() const;

  bool isRateUsDependencyDownloaded = false;
  // Dispose ends what is held here, so a listener that captures the service belongs in it.
  framework::CompositeDisposable subscriptions;
};

}  // namespace rate_us

SERVICE_GETTER(RateUsService, rate_us::RateUsService)
