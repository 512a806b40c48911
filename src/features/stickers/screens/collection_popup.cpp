/*
 * Gives popups of a collection their tracking details, taken from the model, and lets them close
 * themselves once a capstone event finds all capstones complete.
 */
#include "features/stickers/screens/collection_popup.h"

#include "contracts/features/feature_events.h"
#include "features/stickers/sticker_tracker.h"

namespace stickers {

base::OptionalText CollectionPopup::TrackingDetails() const {
  return StickerCollectionTracker::GenerateGameDetails(*model);
}

void CollectionPopup::CloseAfterTheLastCapstone() {
  Own(Services::EventBus().Listen<StickerCollectionCapstoneEvent>([this] {
    if (model->IsAllCapstonesComplete()) Close();
  }));
}

}  // namespace stickers
