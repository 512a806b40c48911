#pragma once

#include <functional>

#include "base/enum.h"
#include "contracts/services.h"
#include "framework/context/game_service.h"

namespace device {

// The ads module knows them by their names.
ENUM(AdsPlacement, None = 0, PreLevelFreeEntry = 1, PostLevelExtraCoins = 2, TimerBonusTimeReduction = 3,
     RefillBonusTimeReduction = 4, EgpMoreCards = 5)

// Each may be empty.
struct AdCallbacks {
  std::function<void()> loadSuccessfully = {};
  std::function<void()> loadFailed = {};
  // The button may be shown.
  std::function<void()> prompted = {};
  std::function<void()> rewarded = {};
  // Watched to its end, or aborted.
  std::function<void()> finishedSuccessfully = {};
  std::function<void()> finishedFailed = {};
};

// Keeps an ad loaded for every placement, and grants nothing. However an ad finishes, the music returns and the next is
// loaded. Each operation answers whether it was done; a placement without an ad refuses all.
class IAdsService : public virtual framework::IGameService {
 public:
  virtual bool Unlocked() const = 0;
  virtual bool HasInternetAccess() const = 0;
  // A fresh ad in place of the placement's.
  virtual bool TryPreloadRewardedAd(AdsPlacement placement) = 0;
  // In place of the last caller's. They outlast a preload.
  virtual bool TrySetRewardedAdCallbacks(AdsPlacement placement, AdCallbacks callbacks) = 0;
  virtual bool TrySetBetMultiplier(int32_t multiplier) = 0;
  virtual bool IsRewardedAdReady(AdsPlacement placement) = 0;
  // Leads to `prompted`; then show the ad or abort it.
  virtual bool TryRequestRewardedAd(AdsPlacement placement) = 0;
  virtual bool TryShowRewardedAd(AdsPlacement placement) = 0;
  virtual bool TryAbortRewardedAd(AdsPlacement placement) = 0;
  // Tells the ads module of a button that had no ad to offer.
  virtual bool TrySetCtaNotShown(AdsPlacement placement) = 0;
};

}  // namespace device

SERVICE_GETTER(AdsService, device::IAdsService)
