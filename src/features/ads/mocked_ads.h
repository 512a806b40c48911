#pragma once
// For a run without the ads module.

#include "features/ads/rewarded_video_handler.h"

namespace ads {

// Its placements agree to everything, and raise no event.
std::unique_ptr<sdk::IAds> MakeMockedAds();

// Raises the events itself, and shows a popup in place of the ad: its button counts as having watched.
std::unique_ptr<AdsRewardedVideoHandler> MakeMockedHandler(AdsPlacement placement);

}  // namespace ads
