#pragma once

#include "features/stickers/drop_simulation.h"
#include "features/stickers/screens/collection_popup.h"

namespace engine {
class Label;
class TextField;
class Toggle;
}  // namespace engine

namespace stickers {

// A developer's: opens packs in thought, and draws the averages. Each run empties the player's album.
class StickerCollectionDebugPopup final : public CollectionPopup {
 public:
  static void Describe(base::Describing<StickerCollectionDebugPopup>& type);
  static engine::Ref<StickerCollectionDebugPopup> Open(const Model& model);

 private:
  void OnOpened() override;
  void Generate(int runs);
  void Display(const std::vector<DropStats>& runs);

  // In the order of the packs. Each has the buttons Less10, Less1, More1 and More10 beside it.
  std::vector<engine::Ref<engine::TextField>> packAmounts;
  // Their children are a column for each rarity.
  engine::Ref<engine::SceneObject> graphTotal;
  engine::Ref<engine::SceneObject> graphDuplicates;
  engine::Ref<engine::Toggle> shuffle;
  engine::Ref<engine::Toggle> convert;
  engine::Ref<engine::Label> totals;
  engine::Ref<engine::Label> boughtLabel;
  engine::Ref<engine::Button> generateOnce;
  engine::Ref<engine::Button> generate100;
  engine::Ref<engine::Button> clear;
};

}  // namespace stickers
