#pragma once
// The pieces that the collection's screens are made of.

#include <functional>

#include "engine/animation/tween.h"
#include "features/stickers/sticker_model.h"
#include "ui/controls/list_view.h"

namespace engine {
class Image;
class Label;
class ProgressBar;
class UiTransform;
}  // namespace engine
namespace ui {
class Localized;
class StateRoot;
}  // namespace ui

namespace stickers {

// One sticker with its stars. It follows the collection. Template: stickers/sticker.
// Field: observable, whether it says "New" until its set has been seen.
class StickerCollectionStickerView final : public ui::ListItemOf<const Sticker*> {
 public:
  using OnTap = std::function<void(const Sticker&)>;
  static void Describe(base::Describing<StickerCollectionStickerView>& type);

  void Initialize(Model newModel, OnTap newOnTap = {});
  void UpdateStatus();
  void Select(bool isSelected) override;
  // As it comes out of a pack: new, or with its tokens.
  void ShowDrawn(const DrawnSticker& drawn);
  void ExplodeAnimation();

 private:
  void OnCreated() override;
  void OnDataChanged() override;
  void ShowPicture(bool isObtained);
  void OnObtained(const StickerCollectionObtainedEvent& event);

  engine::Ref<engine::Image> picture;
  engine::Ref<engine::Image> outline;
  engine::Ref<engine::Image> stars;
  engine::Ref<engine::SceneObject> selected;
  engine::Ref<engine::SceneObject> newSign;
  engine::Ref<engine::Label> tokens;
  engine::Ref<engine::SceneObject> content;
  engine::Ref<engine::SceneObject> vfx;
  engine::OptionalRef<engine::Button> button;
  bool observable = true;
  Model model;
  OnTap onTap;
};

ENUM(SuitcaseMode, Face = 0, Side = 1)

// A set as a suitcase. Its title, bar, count and prize may be shared with other suitcases: the active one fills them.
class StickerCollectionStickerSetView final : public ui::ListItemOf<const StickerSet*> {
 public:
  struct Taps {
    std::function<void(const StickerSet&)> onSet{};
    StickerCollectionStickerView::OnTap onSticker{};
  };
  static void Describe(base::Describing<StickerCollectionStickerSetView>& type);

  void Initialize(Model newModel, bool isActive, Taps newTaps);
  void Activate();
  void Deactivate() { active = false; }
  // Absent for a sticker of another set.
  engine::Ref<StickerCollectionStickerView> GetStickerView(const Sticker& sticker) const;
  // With a tilt it rocks on a corner as it stops.
  engine::TweenSequence PlaySlideAnimation(engine::Vec3 localPosition, float tiltDegrees);

 private:
  void OnCreated() override;
  void OnDataChanged() override;
  void Refresh();
  void OnRewardClick();

  engine::Ref<engine::UiTransform> root;
  engine::Ref<engine::Image> image;
  engine::OptionalRef<ui::ListView> setView;
  engine::OptionalRef<ui::Localized> title;
  engine::OptionalRef<engine::ProgressBar> progress;
  engine::OptionalRef<engine::Label> completion;
  engine::OptionalRef<engine::SceneObject> completeSign;
  engine::OptionalRef<engine::SceneObject> newsSign;
  engine::OptionalRef<engine::Button> setButton;
  engine::OptionalRef<engine::Button> reward;
  SuitcaseMode mode = SuitcaseMode::Face;
  Model model;
  Taps taps;
  bool active = false;
};

// A pack or another reward, and how many. Template: stickers/pack.
class StickerCollectionStickerPackView final : public ui::ListItemOf<economy::SingleReward> {
 public:
  static void Describe(base::Describing<StickerCollectionStickerPackView>& type);

 private:
  void OnDataChanged() override;

  engine::Ref<engine::Image> image;
  engine::Ref<engine::Label> label;
};

// The shown balance of tokens, with a mark while it buys a chest. Its button leads to the chests.
class StickerCollectionTokenView final : public ui::UiControl {
 public:
  static void Describe(base::Describing<StickerCollectionTokenView>& type);

  void Initialize(Model newModel);
  void ShowChestPopup();

 private:
  void UpdateBalance(uint32_t balance);

  engine::OptionalRef<engine::Button> button;
  engine::Ref<ui::StateRoot> tokenRoot;
  engine::Ref<engine::Label> stickerCount;
  Model model;
};

// "3/6", and the bar to match. Either may be absent.
void ShowObtained(const engine::Ref<engine::Label>& words, const engine::Ref<engine::ProgressBar>& bar,
                  int64_t obtained, int64_t total);

}  // namespace stickers
