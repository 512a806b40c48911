#pragma once

#include <cstdint>

namespace crown_cards {

struct AddCardToCollectionEvent {
  int32_t Set = 0;
  int32_t Position = 0;
  int32_t Rarity = 0;
};

// These two ask the CollectionsRewardService to pay.
struct ClaimRewardForCollectedCards {
  int32_t Counter = 0;
};
struct ClaimRewardForCollectionsSetEvent {
  int32_t SetIndex = 0;
};

// The popup of a claimed reward is closing. The record has known of the claim since the grant.
struct CollectionsRewardClaimedEvent {
  bool IsClaimedFromSet = false;
  // The set, or the number of the meter's rewards.
  int32_t Value = 0;
};

// Cards or claims have changed, and badges may have.
struct UpdateCollectionsNotificationEvent {};

// The albums or an opening take the screen over, and give it back. With the flag the home screen's buttons make way.
struct StartCollectionPackAnimation {
  bool PlayMetaAnimation = false;
};
struct EndCollectionPackAnimation {
  bool PlayMetaAnimation = false;
};

}  // namespace crown_cards
