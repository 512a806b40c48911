/*
 * Fills the views for a sticker, a suitcase, a pack and the token balance, and redraws them as the
 * collection changes. A sticker or suitcase needs its data before Initialize, because Initialize
 * hands over the model and then reads the data to draw. A suitcase feeds its stickers to an inner
 * list, if it has one, and passes its model and sticker callback on to them. Later changes arrive
 * as events, and the handlers read the model again instead of keeping a state of their own.
 */
#include "features/stickers/screens/sticker_views.h"

#include <fmt/core.h>

#include "base/culture.h"
#include "contracts/economy/inventory_service.h"
#include "contracts/economy/rewards_service.h"
#include "contracts/features/feature_events.h"
#include "engine/canvas/ui_transform.h"
#include "engine/core/registry.h"
#include "engine/widgets/button.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "engine/widgets/slider.h"
#include "features/stickers/screens/chest_popup.h"
#include "features/stickers/sticker_tracker.h"
#include "kit/views/reward_views.h"
#include "ui/controls/state_root.h"
#include "ui/formatting/item_format.h"
#include "ui/formatting/share_format.h"
#include "ui/items/item_icons.h"
#include "ui/localization/localized.h"

namespace stickers {
namespace {

using engine::Easing;
using engine::Ref;
using engine::Tweens;
using engine::Vec2;
using engine::Vec3;
using StickerView = StickerCollectionStickerView;
using SetView = StickerCollectionStickerSetView;

// Stuck on by hand.
constexpr std::array leans{5.0f, -4.0f, 3.0f, -5.0f, 4.0f, -3.0f};
// Pivots as shares of the suitcase's width and height. PlaySlideAnimation picks one by the sign of
// the tilt.
constexpr Vec2 leftFoot{0.225f, 0.0675f};
constexpr Vec2 rightFoot{0.85f, 0.135f};

// A rect is placed by its pivot, so a new pivot alone would make the picture jump. The new pivot's
// world position is therefore worked out while the old one still holds. With a width of 200 and a
// pivot going from 0.5 to 0.225, the shift is -0.275, which is 55 to the left of the old pivot.
void SetPivotKeepingPosition(engine::UiTransform& rect, Vec2 pivot) {
  const Vec2 size = rect.Size();
  const Vec2 shift = pivot - rect.Pivot();
  const Vec3 newPivot = rect.ToWorld({size.x * shift.x, size.y * shift.y, 0});
  rect.SetPivot(pivot);
  rect.SetPosition(newPivot);
}

// The full album is left standing after the last capstone, while its screens close.
template <class Action>
base::Subscription OnAlbumEmptied(const Model& model, Action action) {
  // The model is captured by reference, so one that is set after subscribing is seen too, and an
  // event before that does nothing. The referenced member must outlive the subscription.
  return Services::EventBus().Listen<StickerCollectionCapstoneEvent>([&model, action] {
    if (model && !model->IsAllCapstonesComplete()) action();
  });
}

}  // namespace

void ShowObtained(const Ref<engine::Label>& words, const Ref<engine::ProgressBar>& bar, int64_t obtained,
                  int64_t total) {
  if (words) words->SetText(ui::FormatProgress(obtained, total));
  // The casts avoid integer division, which would turn 3 of 6 into 0 and not 0.5. A total of zero
  // counts as full.
  if (bar) bar->SetShare(total > 0 ? static_cast<float>(obtained) / static_cast<float>(total) : 1);
}

DESCRIBE(StickerCollectionStickerView) {
  type.FIELD(picture).FIELD(outline).FIELD(stars).FIELD(selected).FIELD(newSign).FIELD(tokens).FIELD(content);
  type.FIELD(vfx).FIELD(button).FIELD(observable);
}
COMPONENT(StickerCollectionStickerView);

void StickerView::OnCreated() {
  OnClick(button, [this] {
    if (onTap) onTap(*Data());
  });
  Listen<&StickerView::OnObtained>(this);
  Own(OnAlbumEmptied(model, [this] { UpdateStatus(); }));
}

void StickerView::OnDataChanged() {
  // Rarities count from 0 and sprite names from 1, so Star1 shows "sticker-rarity-1".
  stars->SetSpriteNamed(fmt::format("sticker-rarity-{}", static_cast<int>(Data()->rarity) + 1));
  Select(false);
}

void StickerView::Initialize(Model newModel, OnTap newOnTap) {
  model = std::move(newModel);
  onTap = std::move(newOnTap);
  // The lean depends only on the place in the list, so it stays the same at each redraw: index 7
  // gives 7 % 6 = 1, which is -4 degrees. Outside a list the sticker stands straight. Picture and
  // outline share the angle, so that swapping them doesn't turn the sticker.
  const float lean = ParentList() ? leans[static_cast<size_t>(ListIndex()) % leans.size()] : 0;
  picture->Place().SetAngle(lean);
  outline->Place().SetAngle(lean);
  UpdateStatus();
}

void StickerView::UpdateStatus() {
  ShowPicture(model->IsStickerObtained(*Data()));
  newSign->SetActive(observable && model->IsStickerNew(*Data()));
}

void StickerView::Select(bool isSelected) {
  selected->SetActive(isSelected);
}

void StickerView::ShowPicture(bool isObtained) {
  picture->Owner().SetActive(isObtained);
  outline->Owner().SetActive(!isObtained);
  (isObtained ? picture : outline)->SetSpriteNamed(Data()->sprite + (isObtained ? "" : "-missing"));
}

// Takes everything from the draw and nothing from the model, so it also works on a view that was
// never initialized. The data must be set first, because ShowPicture reads the sprite's name from
// it.
void StickerView::ShowDrawn(const DrawnSticker& drawn) {
  SetData(drawn.sticker);
  ShowPicture(true);
  newSign->SetActive(!drawn.isDuplicate);
  tokens->Owner().SetActive(drawn.tokens > 0);
  tokens->SetText(fmt::format("+{}", drawn.tokens));
}

void StickerView::ExplodeAnimation() {
  content->SetActive(false);
  vfx->SetActive(true);
}

void StickerView::OnObtained(const StickerCollectionObtainedEvent& event) {
  // Compares addresses, so the event must point at the same sticker objects that the list was
  // given.
  if (model && std::ranges::count(event.Stickers, Data()) > 0) UpdateStatus();
}

DESCRIBE(StickerCollectionStickerSetView) {
  type.FIELD(root).FIELD(image).FIELD(setView).FIELD(title).FIELD(progress).FIELD(completion).FIELD(completeSign);
  type.FIELD(newsSign).FIELD(setButton).FIELD(reward).FIELD(mode);
}
COMPONENT(StickerCollectionStickerSetView);

void SetView::OnCreated() {
  OnClick(setButton, [this] {
    if (taps.onSet) taps.onSet(*Data());
  });
  OnClick(reward, [this] { OnRewardClick(); });
  // These events may come before Initialize. Refresh returns early while there is no model.
  Own(Services::EventBus().Listen<StickerCollectionObtainedEvent>([this] { Refresh(); }));
  Own(Services::EventBus().Listen<StickerCollectionObservedEvent>([this] { Refresh(); }));
  Own(OnAlbumEmptied(model, [this] { Refresh(); }));
}

void SetView::OnDataChanged() {
  image->SetSpriteNamed(mode == SuitcaseMode::Face ? Data()->faceSprite : Data()->sideSprite);
  if (!setView) return;
  Stickers all;
  // The list gets pointers into the set's own vector, so the set must stay in place as long as the
  // views show it.
  for (const Sticker& sticker : Data()->stickers) all.push_back(&sticker);
  setView->SetDataSource(all);
}

void SetView::Initialize(Model newModel, bool isActive, Taps newTaps) {
  model = std::move(newModel);
  active = isActive;
  taps = std::move(newTaps);
  Refresh();
  if (!setView) return;
  // Reaches only the item views that exist by now, which is why the data source has to be filled
  // beforehand.
  for (const Ref<StickerView>& view : setView->ItemViews<StickerView>()) view->Initialize(model, taps.onSticker);
}

void SetView::Activate() {
  active = true;
  Refresh();
}

void SetView::Refresh() {
  if (!model) return;
  const StickerSet& set = *Data();
  if (newsSign) newsSign->SetActive(model->HasNewStickers(set));
  // The sign for news is updated above this check even on an inactive suitcase. What follows may
  // be shared, and an inactive suitcase would overwrite the active one's title and count.
  if (!active) return;
  const int64_t obtained = model->ObtainedIn(set);
  if (title) title->SetKey(set.titleKey);
  ShowObtained(completion, progress, obtained, std::ssize(set.stickers));
  if (completeSign) completeSign->SetActive(obtained == std::ssize(set.stickers));
}

Ref<StickerView> SetView::GetStickerView(const Sticker& sticker) const {
  for (const Ref<StickerView>& view : setView->ItemViews<StickerView>()) {
    if (view->Data() == &sticker) return view;
  }
  return {};
}

void SetView::OnRewardClick() {
  // With a shared reward button every suitcase hears the tap, and only the active one may answer.
  // A completed set shows no preview.
  if (!active || model->IsSetComplete(*Data())) return;
  const economy::SingleReward prize = model->GetSetReward(*Data());
  if (prize.amount < 1) return;
  kit::ShowContents(Services::Rewards().ResolveToDisplay(economy::ToItem(prize), {}, false), reward->Owner(),
                    {"StickerCollection", fmt::format("Set{:02}", model->IdOf(*Data()))});
}

engine::TweenSequence SetView::PlaySlideAnimation(Vec3 localPosition, float tiltDegrees) {
  engine::TweenSequence slide = Tweens::Sequence();
  slide.Bind(this);
  slide.Append(Tweens::MoveLocal(Place(), localPosition, 1).Ease(Easing::OutCubic));
  if (tiltDegrees == 0) return slide;
  // Rocking needs the pivot on the corner that stays down. Without a tilt the pivot is left alone.
  SetPivotKeepingPosition(*root, tiltDegrees > 0 ? leftFoot : rightFoot);
  const auto tilt = [this](float degrees) { root->SetAngle(degrees); };
  // The tilt grows from 0.4 to 0.75 and falls back from 0.76 to 0.96, so the suitcase is upright
  // again just before its move ends at 1. OutBack swings slightly past upright before it settles.
  slide.At(0.4f, Tweens::Value(0, tiltDegrees, 0.35f, tilt).Ease(Easing::OutCubic));
  slide.At(0.76f, Tweens::Value(tiltDegrees, 0, 0.2f, tilt).Ease(Easing::OutBack));
  return slide;
}

DESCRIBE(StickerCollectionStickerPackView) {
  type.FIELD(image).FIELD(label);
}
COMPONENT(StickerCollectionStickerPackView);

void StickerCollectionStickerPackView::OnDataChanged() {
  image->SetSprite(ui::LoadIconSprite(economy::ToItemType(Data().type)).LoadedAsset());
  label->SetText(ui::Format(Data(), ui::ItemFormat::PrefixPlus));
}

DESCRIBE(StickerCollectionTokenView) {
  type.FIELD(button).FIELD(tokenRoot).FIELD(stickerCount);
}
COMPONENT(StickerCollectionTokenView);

void StickerCollectionTokenView::Initialize(Model newModel) {
  model = std::move(newModel);
  economy::IInventoryItem& tokens = *Services::Inventory().GetItem(rules::ItemType::StickerToken);
  Own(tokens.VisualizedBalanceUpdated.Subscribe([this](uint32_t balance, int32_t) { UpdateBalance(balance); }));
  // The subscription reports only later changes, so the present balance is shown by hand. The
  // model must be set by now, because UpdateBalance reads the chests from it.
  UpdateBalance(tokens.VisualizedBalance());
  OnClick(button, [this] { ShowChestPopup(); });
}

void StickerCollectionTokenView::UpdateBalance(uint32_t balance) {
  // Widened to 64 bits, so that a large unsigned balance can't turn negative in the comparison.
  // One affordable chest is enough: with 120 tokens and chests at 100 and 250 the state is
  // "Available".
  const auto isAffordable = [balance](const TokenChest& chest) { return chest.tokenCost <= int64_t{balance}; };
  stickerCount->SetText(base::Culture::Current().Grouped(balance));
  tokenRoot->SetState(std::ranges::any_of(model->Config().Chests(), isAffordable) ? "Available" : "Insufficient");
}

void StickerCollectionTokenView::ShowChestPopup() {
  StickerCollectionTracker::TrackGuiInteractionEvent(telemetry::GuiPlace::StickerCollectionMainPopup,
                                                     telemetry::GuiElement::StickerCollectionChestButton, *model);
  StickerCollectionChestPopup::Open(model);
}

}  // namespace stickers
