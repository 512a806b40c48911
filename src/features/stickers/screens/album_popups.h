#pragma once

#include "features/stickers/screens/collection_popup.h"
#include "features/stickers/screens/sticker_views.h"

namespace kit {
class TimeTag;
}
namespace ui {
class ScrollableListView;
class SwipeDetector;
}  // namespace ui

namespace stickers {

// The album: all sets as suitcases on a belt, below the way to the next capstone.
class StickerCollectionMainPopup final : public CollectionPopup, public ui::IFullScreenPopup {
 public:
  static void Describe(base::Describing<StickerCollectionMainPopup>& type);
  static engine::Ref<StickerCollectionMainPopup> Open(const Model& model);

 private:
  void OnOpened() override;
  void OnClosing(bool isCloseButtonClicked) override;
  void ShowSets();
  void UpdateProgress();
  void UpdateCapstone();

  engine::Ref<ui::Localized> title;
  engine::Ref<StickerCollectionTokenView> tokenView;
  engine::Ref<kit::TimeTag> timeTag;
  engine::Ref<engine::Label> completion;
  engine::Ref<engine::ProgressBar> progress;
  engine::Ref<engine::Label> capstone;
  engine::Ref<ui::Localized> round;
  engine::Ref<ui::ScrollableListView> collection;
  engine::Ref<engine::Button> infoButton;
  engine::Ref<engine::Button> chestsButton;
};

// One set between its neighbours, with one sticker enlarged. The sets go round, and the one in the middle is seen.
class StickerCollectionStickerSetPopup final : public CollectionPopup, public ui::IFullScreenPopup {
 public:
  static void Describe(base::Describing<StickerCollectionStickerSetPopup>& type);
  static engine::Ref<StickerCollectionStickerSetPopup> Open(const Model& model, const StickerSet& set);

 private:
  using SetView = engine::Ref<StickerCollectionStickerSetView>;

  void OnOpened() override;
  const StickerSet& Neighbour(int direction) const;
  void InitializeSet(const SetView& view, const StickerSet& shown);
  // 1 to the next set, -1 to the previous one.
  void Move(int direction);
  void Slide(const SetView& incoming, const SetView& wrapping, int direction);
  void EnterSet();
  void SelectSticker(const Sticker& sticker);
  void UnSelectSticker();
  void UpdateSelection();
  void OnObtained(const StickerCollectionObtainedEvent& event);

  engine::Ref<StickerCollectionTokenView> tokenView;
  // They change names as they change places.
  SetView prevSetView;
  SetView currSetView;
  SetView nextSetView;
  engine::Ref<StickerCollectionStickerView> selection;
  engine::Ref<ui::Localized> selectionName;
  engine::Ref<ui::Localized> selectionCount;
  engine::Ref<engine::UiTransform> belt;
  engine::Ref<ui::SwipeDetector> swipeDetector;
  engine::Ref<engine::Button> prevButton;
  engine::Ref<engine::Button> nextButton;
  engine::Ref<engine::Button> infoButton;

  const StickerSet* set = nullptr;
  engine::Vec3 prevPosition{};
  engine::Vec3 currPosition{};
  engine::Vec3 nextPosition{};
  std::vector<engine::Tween> slides;
};

}  // namespace stickers
