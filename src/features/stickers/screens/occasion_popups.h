#pragma once
// The popups of a collection's beginning, of its full sets and of its end.

#include "features/stickers/screens/collection_popup.h"
#include "features/stickers/screens/sticker_views.h"
#include "kit/views/info_popup.h"

namespace engine {
class CanvasGroup;
}
namespace kit {
class RewardView;
class TimeTag;
}  // namespace kit

namespace stickers {

// Shows the gift, which is given once the popup has closed.
class StickerCollectionIntroPopup final : public CollectionPopup {
 public:
  static void Describe(base::Describing<StickerCollectionIntroPopup>& type);
  static engine::Ref<StickerCollectionIntroPopup> Open(const Model& model);

 private:
  void OnOpened() override;

  engine::Ref<ui::Localized> title;
  engine::Ref<engine::Button> claimButton;
  engine::Ref<kit::TimeTag> timeTag;
  engine::Ref<StickerCollectionStickerPackView> pack;
};

class StickerCollectionInfoPopup final : public kit::InfoPopup {
 public:
  static void Describe(base::Describing<StickerCollectionInfoPopup>& type);
  static engine::Ref<StickerCollectionInfoPopup> Open(const Model& model);

 private:
  base::OptionalText TrackingDetails() const override;

  engine::Ref<kit::TimeTag> timeTag;
  Model model;
};

// The full suitcase bursts into its prize, whose balance rises at the player's tap.
class StickerCollectionCelebrationPopup final : public CollectionPopup {
 public:
  static void Describe(base::Describing<StickerCollectionCelebrationPopup>& type);
  static engine::Ref<StickerCollectionCelebrationPopup> Open(const Model& model, const StickerSet& set,
                                                             economy::Granted prize);

 private:
  base::Routine CompleteSetFlow();
  engine::Tween ShowCompletedSet();
  engine::Tween ShowReward();

  engine::Ref<StickerCollectionStickerSetView> suitcaseView;
  engine::Ref<ui::Localized> title;
  engine::Ref<engine::ProgressBar> progressBar;
  engine::Ref<kit::RewardView> reward;
  engine::Ref<engine::SceneObject> explosionVFX;
  engine::Ref<engine::SceneObject> checkImage;
  engine::Ref<engine::SceneObject> tapHint;
  engine::OptionalRef<ui::StateRoot> root;
  std::vector<rules::InventoryReservationTicket> tickets;
};

// At a tap the suitcases are packed away.
class StickerCollectionOutroPopup final : public kit::Popup {
 public:
  static void Describe(base::Describing<StickerCollectionOutroPopup>& type);
  static engine::Ref<StickerCollectionOutroPopup> Open(const Outro& outro);

 private:
  base::Routine PackUpAtATap();

  engine::OptionalRef<ui::Localized> title;
  engine::Ref<engine::SceneObject> dustVfx;
  engine::Ref<engine::CanvasGroup> suitcases;
};

}  // namespace stickers
