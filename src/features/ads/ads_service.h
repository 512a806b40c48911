#pragma once

#include <map>

#include "base/cancellation.h"
#include "contracts/hud/destinations.h"
#include "contracts/settings.h"
#include "features/ads/rewarded_video_handler.h"
#include "framework/context/starting_service.h"
#include "rewards/coins/out_of_coins_popup_controller.h"

namespace ads {

struct AdsSettings : virtual base::Object {
  static void Describe(base::Describing<AdsSettings>& type);

  int32_t unlockLevelRequirement = 50;
  // Of a won level's coins.
  int32_t moreRewardsPercentage = 20;
  int32_t preLevelFreeEntryAmount = 1;
  int32_t egpMoreCardsAmount = 2;
};

class AdsService final : public device::IAdsService,
                         public framework::StartingService,
                         public framework::ITickable,
                         public rewards::IFreeEntryAdOffer,
                         public hud::IMoreCardsAdOffer,
                         public virtual base::IDisposable {
 public:
  // With it and without the ads module, a popup stands in for every ad. Only tests turn it on.
  static inline bool simulatesAds = false;

  bool Unlocked() const override;
  bool HasInternetAccess() const override;
  bool TryPreloadRewardedAd(AdsPlacement placement) override;
  bool TrySetRewardedAdCallbacks(AdsPlacement placement, AdCallbacks callbacks) override;
  bool TrySetBetMultiplier(int32_t multiplier) override;
  bool IsRewardedAdReady(AdsPlacement placement) override;
  bool TryRequestRewardedAd(AdsPlacement placement) override;
  bool TryShowRewardedAd(AdsPlacement placement) override;
  bool TryAbortRewardedAd(AdsPlacement placement) override;
  bool TrySetCtaNotShown(AdsPlacement placement) override;

  int32_t PreLevelFreeEntryAmount() const override;
  int32_t EgpMoreCardsAmount() const override;

  // Fills the placements that have no ad, from time to time: the network comes back, and so does the day's share.
  void Tick() override;
  void Dispose() override;

 private:
  base::Routine Start() override;
  // Null, with a warning, unless it is there and valid.
  AdsRewardedVideoHandler* TryGetHandler(AdsPlacement placement) const;
  void MakeHandler(AdsPlacement placement);
  bool TryLoadRewardedAd(AdsPlacement placement);
  base::Task<> AfterTheAd(AdsPlacement placement, base::CancelToken token);

  bool hasAdsModule = false;
  std::unique_ptr<sdk::IAds> mockedAds;
  sdk::IAds* ads = nullptr;
  std::map<AdsPlacement, std::unique_ptr<AdsRewardedVideoHandler>> rewardedVideoHandlersByPlacement;
  base::DateTime lastFilling;
  base::CancelSource life;
};

}  // namespace ads

SETTINGS_GETTER(AdsSettings, ads::AdsSettings)
