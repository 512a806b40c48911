/*
 * Runs the two full-screen popups of the album. The main one lists the sets, and a press on a set
 * opens the second popup, where the chosen set stands between its neighbours in a ring. Three set
 * views are reused there: a move slides them, swaps which member holds which view, and refills the
 * one that went round. The pointer to the current set steers the rest, since neighbours, selection
 * and tracking are worked out from it. Events for obtained stickers and capstones refresh the
 * counts while the popups are open.
 */
#include "features/stickers/screens/album_popups.h"

#include <cmath>

#include "contracts/audio/audio_events.h"
#include "contracts/features/feature_events.h"
#include "engine/canvas/ui_transform.h"
#include "engine/core/registry.h"
#include "engine/widgets/button.h"
#include "engine/widgets/label.h"
#include "engine/widgets/slider.h"
#include "features/stickers/screens/occasion_popups.h"
#include "features/stickers/sticker_tracker.h"
#include "kit/views/time_tag.h"
#include "ui/controls/scrollable_list_view.h"
#include "ui/formatting/item_format.h"
#include "ui/localization/localized.h"
#include "ui/widgets/effects.h"

namespace stickers {
namespace {

using audio::AudioEvents::StickerCollectionAirportBell;
using audio::AudioEvents::StickerCollectionSuitcase;
using engine::Ref;
using engine::Tweens;
using telemetry::GuiElement;
using MainPopup = StickerCollectionMainPopup;
using SetPopup = StickerCollectionStickerSetPopup;

// The tilt given to the incoming suitcase, with the sign of the direction; the one that leaves
// gets 0.
constexpr float tiltDegrees = 12;
// The belt's picture repeats after this width, and moves by four of them for a suitcase.
constexpr float beltTile = 480;
// A whole number of tiles, so a slide ends with the picture where it began: fmod(1920, 480) is 0,
// and the next slide can start from 0 without a jump.
constexpr float beltTravel = 4 * beltTile;

}  // namespace

DESCRIBE(StickerCollectionMainPopup) {
  type.From<kit::Popup>().FIELD(title).FIELD(tokenView).FIELD(timeTag).FIELD(completion).FIELD(progress);
  type.FIELD(capstone).FIELD(round).FIELD(collection).FIELD(infoButton).FIELD(chestsButton);
}
COMPONENT(StickerCollectionMainPopup);

Ref<MainPopup> MainPopup::Open(const Model& model) {
  return OpenFor<MainPopup>(model, model->UI().mainPopup);
}

void MainPopup::OnOpened() {
  title->SetKey(model->UI().titleKey);
  UpdateProgress();
  UpdateCapstone();
  // The callback keeps its own copy of the model, so it does not reach through this popup.
  timeTag->Follow([model = model] { return model->Countdown(); });
  tokenView->Initialize(model);
  ShowSets();
  OnClick(chestsButton, [this] { tokenView->ShowChestPopup(); });
  OnClick(infoButton, [this] {
    TrackPress(GuiElement::InfoButton);
    StickerCollectionInfoPopup::Open(model);
  });
  Own(Services::EventBus().Listen<StickerCollectionObtainedEvent>([this] { UpdateProgress(); }));
  // The check for the end comes first, so after the last capstone the popup closes instead of
  // drawing one more round.
  Own(Services::EventBus().Listen<StickerCollectionCapstoneEvent>([this] {
    if (model->IsAllCapstonesComplete()) return Close();
    UpdateProgress();
    UpdateCapstone();
  }));
}

void MainPopup::OnClosing(bool isCloseButtonClicked) {
  if (!isCloseButtonClicked) TrackPress(GuiElement::CloseButton);
}

// The list gets pointers into the model's collection, not copies, because the set popup tells sets
// apart by address. The data source has to be set before the loop, which initializes the item
// views made for it.
void MainPopup::ShowSets() {
  std::vector<const StickerSet*> sets;
  for (const StickerSet& set : model->Collection()) sets.push_back(&set);
  collection->SetDataSource(sets);
  for (const auto& view : collection->ItemViews<StickerCollectionStickerSetView>()) {
    view->Initialize(model, true, {.onSet = [this](const StickerSet& set) { SetPopup::Open(model, set); }});
  }
}

void MainPopup::UpdateProgress() {
  ShowObtained(completion, progress, model->Progress().stickers, std::ssize(model->Config().GetStickers()));
}

// The round shown is the one being played, held at the last. With 3 capstones, none complete gives
// round 1 of 3, and all complete gives min(4, 3), still 3. Without a reward the label reads 0.
void MainPopup::UpdateCapstone() {
  const auto reward = model->GetCapstoneReward();
  const int64_t rounds = std::ssize(model->Config().Capstones());
  capstone->SetText(reward ? ui::Format(*reward, ui::ItemFormat::ThousandsK) : "0");
  round->Localize("Meta.Stickers.Album.Round", std::min(model->Progress().capstones + 1, rounds), rounds);
}

DESCRIBE(StickerCollectionStickerSetPopup) {
  type.From<kit::Popup>().FIELD(tokenView).FIELD(prevSetView).FIELD(currSetView).FIELD(nextSetView).FIELD(selection);
  type.FIELD(selectionName).FIELD(selectionCount).FIELD(belt).FIELD(swipeDetector).FIELD(prevButton);
  type.FIELD(nextButton).FIELD(infoButton);
}
COMPONENT(StickerCollectionStickerSetPopup);

// The set is not owned and must be an element of the model's collection, since InitializeSet
// compares addresses. It is stored after OpenFor returns, and OnOpened dereferences it, so
// OnOpened has to run later than this.
Ref<SetPopup> SetPopup::Open(const Model& model, const StickerSet& set) {
  const auto popup = OpenFor<SetPopup>(model, model->UI().setPopup);
  popup->set = &set;
  return popup;
}

void SetPopup::OnOpened() {
  // The three resting places are read once, before any slide. The views trade places later, but
  // slides still aim at these fixed points.
  prevPosition = prevSetView->Place().LocalPosition();
  currPosition = currSetView->Place().LocalPosition();
  nextPosition = nextSetView->Place().LocalPosition();
  tokenView->Initialize(model);
  InitializeSet(prevSetView, Neighbour(-1));
  InitializeSet(nextSetView, Neighbour(1));
  InitializeSet(currSetView, *set);
  EnterSet();

  OnClick(prevButton, [this] { Move(-1); });
  OnClick(nextButton, [this] { Move(1); });
  OnClick(infoButton, [this] { StickerCollectionInfoPopup::Open(model); });
  Own(swipeDetector->Swiped.Subscribe([this](engine::Vec3 swipe) {
    // The detector also feels what is meant for a popup in front.
    if (ui::PopupManager::Instance().ActivePopups().back().As<SetPopup>()) Move(swipe.x > 0 ? -1 : 1);
  }));
  Listen<&SetPopup::OnObtained>(this);
  Own(Services::EventBus().Listen<StickerCollectionCapstoneEvent>([this] { UpdateSelection(); }));
  CloseAfterTheLastCapstone();
  StickerCollectionAirportBell.Trigger();
}

// Ids count from 1, so the id less 1 is the index. Adding count keeps the left side of % from
// going negative: with 5 sets, the first set's previous one is (0 + 5 - 1) % 5 = 4, the last, and
// the last set's next one is (4 + 5 + 1) % 5 = 0.
const StickerSet& SetPopup::Neighbour(int direction) const {
  const int64_t count = std::ssize(model->Collection());
  return model->Collection()[static_cast<size_t>((model->IdOf(*set) - 1 + count + direction) % count)];
}

// The view is marked as the current one when its set is the very object that set points to, so set
// must be up to date before this is called.
void SetPopup::InitializeSet(const SetView& view, const StickerSet& shown) {
  view->SetData(&shown);
  view->Initialize(model, &shown == set, {.onSticker = [this](const Sticker& sticker) { SelectSticker(sticker); }});
}

// Going forward from views A, B, C as previous, current and next, the swaps leave B, C, A; A is
// then refilled with the set after C's. The members change at once, without waiting for the slide.
void SetPopup::Move(int direction) {
  SetView& ahead = direction > 0 ? nextSetView : prevSetView;
  SetView& behind = direction > 0 ? prevSetView : nextSetView;
  Slide(ahead, behind, direction);
  // This must come before the swaps, because it looks for the selected sticker in the view that is
  // still current.
  UnSelectSticker();
  currSetView->Deactivate();
  // The one ahead comes to the middle, and the one behind goes round to take its place.
  std::swap(currSetView, behind);
  std::swap(currSetView, ahead);
  set = currSetView->Data();
  currSetView->Activate();
  // After the swaps ahead names the view that went round, and set is already the new one, so
  // Neighbour counts from there.
  InitializeSet(ahead, Neighbour(direction));
  EnterSet();
}

void SetPopup::Slide(const SetView& incoming, const SetView& wrapping, int direction) {
  // A quick second move can arrive within a running slide, so the old tweens are ended before the
  // places are set anew.
  for (const engine::Tween& slide : slides) slide.Kill(true);
  StickerCollectionSuitcase.Trigger();
  const auto sign = static_cast<float>(direction);
  const auto scroll = [this](float way) { belt->SetOffset({-std::fmod(way, beltTile), 0}); };
  // The wrapping view jumps without animation to the side that the incoming one is leaving.
  wrapping->Place().SetLocalPosition(direction > 0 ? nextPosition : prevPosition);
  slides = {currSetView->PlaySlideAnimation(direction > 0 ? prevPosition : nextPosition, 0),
            incoming->PlaySlideAnimation(currPosition, sign * tiltDegrees),
            Tweens::Value(0, sign * beltTravel, 1, scroll).Ease(engine::Easing::OutCubic).Bind(this)};
}

// Expects set and currSetView to agree already, as SelectSticker turns away stickers of other
// sets. An empty set leaves the selection as it was.
void SetPopup::EnterSet() {
  if (!set->stickers.empty()) SelectSticker(set->stickers.front());
  StickerCollectionTracker::TrackSetShown(*model, *set);
  model->ObserveStickers(*set);
}

// A flick may begin and end on a sticker whose set is leaving.
void SetPopup::SelectSticker(const Sticker& sticker) {
  if (!set->Holds(&sticker)) return;
  // The old sticker is read from the selection's data, so its mark has to go before SetData
  // replaces it.
  UnSelectSticker();
  selection->SetData(&sticker);
  selection->Initialize(model);
  UpdateSelection();
  // A tap during the quarter second of the last punch would otherwise start a second one on top of
  // it.
  Tweens::KillOf(selection->Place(), true);
  Tweens::Punch(selection->Place(), engine::Vec3(0.12f), 0.25f);
  if (const auto view = currSetView->GetStickerView(sticker)) {
    view->UpdateStatus();
    view->Select(true);
  }
}

void SetPopup::UnSelectSticker() {
  const auto view = selection->HasData() ? currSetView->GetStickerView(*selection->Data()) : nullptr;
  // Right after a move the selection still holds a sticker of the set just left, which the new
  // current view may not have.
  if (!view) return;
  view->UpdateStatus();
  view->Select(false);
}

void SetPopup::UpdateSelection() {
  if (!selection->HasData()) return;
  const int32_t count = model->Record().GetStickerAmount(selection->Data()->reference);
  selectionName->SetKey(selection->Data()->nameKey);
  selectionCount->Localize(count > 0 ? "Meta.Stickers.Set.Owned" : "Meta.Stickers.Set.Missing", count);
}

// A frame later, so that the stickers' views have said "New" first.
void SetPopup::OnObtained(const StickerCollectionObtainedEvent& event) {
  // Stickers of other sets change nothing in the middle, so the event is dropped unless one
  // belongs to the current set.
  if (std::ranges::none_of(event.Stickers, [this](const Sticker* sticker) { return set->Holds(sticker); })) return;
  UpdateSelection();
  Tweens::After(0, [this] { model->ObserveStickers(*set); }).Bind(this);
}

}  // namespace stickers
