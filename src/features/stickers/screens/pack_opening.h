#pragma once

#include "features/stickers/screens/sticker_views.h"
#include "rewards/hand_out/collection_targets.h"

namespace engine {
class Animator;
}

namespace stickers {

// Where a pack's new stickers and tokens fly to.
class StickerCollectionTokensTarget final : public rewards::CollectionTarget {};

// The opening of one pack. It tears, its stickers lie down in two rows, and each goes its way. A tap hurries it.
// Its states are the names of the packs.
class StickerPackView final : public ui::UiControl {
 public:
  static void Describe(base::Describing<StickerPackView>& type);

  base::Routine Open(OpenedPack opened, bool isDimmed);

 private:
  using View = engine::Ref<StickerCollectionStickerView>;

  std::vector<View> RevealStickers(const OpenedPack& opened);
  engine::Tween AnimateDuplicateSticker(const View& view, int32_t tokens, float delay);
  engine::Tween AnimateStickerFlyingToCollection(const View& view, float delay);
  engine::Tween AnimateStickerExplode(const View& view, float delay);
  void BurstIntoTokens(int32_t amount, engine::Vec3 start);
  void CountTokens(int64_t more);

  engine::Ref<ui::StateRoot> looks;
  engine::Ref<engine::Animator> animator;
  View stickerView;
  engine::Ref<engine::UiTransform> grid;
  engine::Ref<engine::SceneObject> pack;
  engine::Ref<engine::SceneObject> dim;
  engine::Ref<engine::Label> tokenCount;
  engine::OptionalRef<StickerCollectionTokensTarget> target;
  int64_t shownTokens = 0;
  int burstsUnderWay = 0;
};

// The middles of so many cells in two rows, the upper one filled first.
std::vector<engine::Vec2> GetGridAnchoredPositions(size_t count, engine::Vec2 containerSize);

}  // namespace stickers
