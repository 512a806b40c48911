/*
 * Declares the popup that trades tokens for chests, with a list entry for each chest. Callers go
 * through Open, which hands over the model that OnOpened needs to fill the views.
 */
#pragma once

#include "features/stickers/screens/collection_popup.h"

namespace kit {
class TimeTag;
}
namespace ui {
class ListView;
}

namespace stickers {

class StickerCollectionTokenView;

// Where tokens buy chests of packs.
class StickerCollectionChestPopup final : public CollectionPopup {
 public:
  static void Describe(base::Describing<StickerCollectionChestPopup>& type);
  static engine::Ref<StickerCollectionChestPopup> Open(const Model& model);

 private:
  void OnOpened() override;

  engine::Ref<StickerCollectionTokenView> tokenView;
  engine::Ref<kit::TimeTag> timeTag;
  engine::Ref<ui::ListView> suitcases;
};

}  // namespace stickers
