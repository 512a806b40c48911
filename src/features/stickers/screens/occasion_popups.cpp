/*
 * Shows a collection's special moments: its start, its rules, a completed set and its end. The
 * intro and info popups fill their views and wait for a button, while the celebration and the
 * outro run a routine that awaits tweens and a tap and then closes the popup. Each is made through
 * its static Open, which hands over the data the rest relies on. The celebration also holds the
 * reservation tickets of its prize until the tap.
 */
#include "features/stickers/screens/occasion_popups.h"

#include "engine/canvas/canvas.h"
#include "engine/canvas/ui_transform.h"
#include "engine/core/registry.h"
#include "engine/widgets/button.h"
#include "engine/widgets/slider.h"
#include "engine_support/coroutines/waits.h"
#include "features/stickers/sticker_tracker.h"
#include "kit/views/reward_views.h"
#include "kit/views/time_tag.h"
#include "player_data/settings/celebration_popup_settings.h"
#include "ui/controls/state_root.h"
#include "ui/localization/localization.h"
#include "ui/localization/localized.h"

namespace stickers {
namespace {

using engine::Easing;
using engine::Ref;
using engine::Tweens;
using ui::Localization;
using CelebrationPopup = StickerCollectionCelebrationPopup;

constexpr float rewardRise = 60;

}  // namespace

DESCRIBE(StickerCollectionIntroPopup) {
  type.From<kit::Popup>().FIELD(title).FIELD(claimButton).FIELD(timeTag).FIELD(pack);
}
COMPONENT(StickerCollectionIntroPopup);

Ref<StickerCollectionIntroPopup> StickerCollectionIntroPopup::Open(const Model& model) {
  return OpenFor<StickerCollectionIntroPopup>(model, model->UI().introPopup);
}

void StickerCollectionIntroPopup::OnOpened() {
  title->SetKey(model->UI().titleKey);
  pack->SetData(model->Config().IntroReward());
  timeTag->Follow([model = model] { return model->Countdown(); });
  CloseOnClick(claimButton, [this] { TrackPress(telemetry::GuiElement::ClaimButton); });
}

DESCRIBE(StickerCollectionInfoPopup) {
  type.From<kit::InfoPopup>().FIELD(timeTag);
}
COMPONENT(StickerCollectionInfoPopup);

// This popup derives from kit::InfoPopup, not from CollectionPopup, so it cannot use OpenFor and
// stores the model itself. TrackingDetails reads that copy.
Ref<StickerCollectionInfoPopup> StickerCollectionInfoPopup::Open(const Model& model) {
  const auto popup = ui::PopupManager::Instance().Open<StickerCollectionInfoPopup>(model->UI().infoPopup);
  popup->model = model;
  popup->timeTag->Follow([model] { return model->Countdown(); });
  return popup;
}

base::OptionalText StickerCollectionInfoPopup::TrackingDetails() const {
  return StickerCollectionTracker::GenerateGameDetails(*model);
}

DESCRIBE(StickerCollectionCelebrationPopup) {
  type.From<kit::Popup>().FIELD(suitcaseView).FIELD(title).FIELD(progressBar).FIELD(reward).FIELD(explosionVFX);
  type.FIELD(checkImage).FIELD(tapHint).FIELD(root);
}
COMPONENT(StickerCollectionCelebrationPopup);

Ref<CelebrationPopup> CelebrationPopup::Open(const Model& model, const StickerSet& set, economy::Granted prize) {
  const auto popup = OpenFor<CelebrationPopup>(model, model->UI().rewardPopup);
  // The tickets are moved into the popup, which must keep them until the flow releases them; the
  // rewards are a separate member and can still be read below.
  popup->tickets = std::move(prize.tickets);
  popup->title->Localize("Meta.Stickers.Reward.Title", Localization::Get(set.titleKey).Value);
  // One reward is shown, the first, even when the prize holds more. With none, the view is left
  // unfilled.
  if (!prize.rewards.Rewards.empty()) popup->reward->Show(prize.rewards.Rewards.front());
  // Hidden until ShowReward, so the prize is not seen before the suitcase has burst.
  popup->reward->Owner().SetActive(false);
  const bool isDressed = Settings::CelebrationPopupSettings().newPopupsEnabled;
  if (popup->root) popup->root->SetState(isDressed ? "StickerCollection" : "Default");
  popup->suitcaseView->SetData(&set);
  popup->suitcaseView->Initialize(model, true, {});
  // Started last, because the flow animates the suitcase and the reward that the lines above
  // prepare.
  popup->Start(popup->CompleteSetFlow());
  return popup;
}

// The steps run strictly one after another, since each yield waits for its tween to finish. The
// hint appears once the reward is in place, just before a tap is awaited.
base::Routine CelebrationPopup::CompleteSetFlow() {
  co_yield base::ToRoutine(ShowCompletedSet().Done());
  co_yield base::ToRoutine(ShowReward().Done());
  tapHint->SetActive(true);
  co_yield engine_support::WaitForUserTapCoroutine();
  // Released after the tap and before the popup closes, so the player is still looking when the
  // reserved amounts are let go.
  for (rules::InventoryReservationTicket& ticket : tickets) ticket.ReleaseAll();
  Close();
}

// The bar fills in 0.8 seconds, the check bounces in for 0.5 and rests for 1, all three shrink
// together in 0.4, and the explosion gets 0.5: 3.2 seconds in all. The bar starts from its present
// share, so it does not jump back.
engine::Tween CelebrationPopup::ShowCompletedSet() {
  const auto vanish = [](engine::Transform& place) { return Tweens::Scale(place, 0, 0.4f).Ease(Easing::InBack); };
  suitcaseView->Place().SetLocalScale(0.7f);
  checkImage->Place().SetLocalScale(0);
  engine::TweenSequence show = Tweens::Sequence();
  show.Append(Tweens::Value(progressBar->Share(), 1, 0.8f, [this](float share) { progressBar->SetShare(share); }));
  show.Append(Tweens::Scale(checkImage->Place(), 1, 0.5f).Ease(Easing::OutBounce)).Pause(1);
  show.Append(vanish(suitcaseView->Place())).Join(vanish(progressBar->Place())).Join(vanish(checkImage->Place()));
  return show.Call([this] { explosionVFX->SetActive(true); }).Pause(0.5f).Bind(this);
}

engine::Tween CelebrationPopup::ShowReward() {
  engine::UiTransform& place = engine::UiTransform::Of(*reward);
  // Scaled to nothing before it is activated, or it would flash at full size for a moment.
  place.SetLocalScale(0);
  reward->Owner().SetActive(true);
  // The returned tween is the scaling alone. This move runs beside it for the same 0.5 seconds, so
  // whoever waits for the one has waited for both.
  Tweens::MoveAnchored(place, place.AnchoredPosition() + engine::Vec2(0, rewardRise), 0.5f);
  return Tweens::Scale(place, 1, 0.5f).Ease(Easing::OutBounce);
}

DESCRIBE(StickerCollectionOutroPopup) {
  type.From<kit::Popup>().FIELD(title).FIELD(dustVfx).FIELD(suitcases);
}
COMPONENT(StickerCollectionOutroPopup);

// Works from the Outro alone, which names the popup and the title, so no model is needed here. The
// title is optional and is skipped when the popup has none.
Ref<StickerCollectionOutroPopup> StickerCollectionOutroPopup::Open(const Outro& outro) {
  const auto popup = ui::PopupManager::Instance().Open<StickerCollectionOutroPopup>(outro.popup);
  if (popup->title) popup->title->Localize("Meta.Stickers.EndPopup.Title", Localization::Get(outro.titleKey).Value);
  popup->Start(popup->PackUpAtATap());
  return popup;
}

base::Routine StickerCollectionOutroPopup::PackUpAtATap() {
  // Not the press that has closed the last popup.
  co_yield base::nextFrame;
  co_yield engine_support::WaitForUserTapCoroutine();
  engine::TweenSequence fade = Tweens::Sequence();
  fade.Append(Tweens::Scale(suitcases->Place(), 0, 0.5f).Ease(Easing::InBack));
  fade.Append(Tweens::Fade(*suitcases, 0, 0.5f)).Pause(0.7f);
  // The dust is placed at 0.3 seconds from the start of the sequence, while the suitcases are
  // still shrinking. The whole takes 0.5 + 0.5 + 0.7 = 1.7 seconds, and then the popup closes.
  co_yield base::ToRoutine(fade.At(0.3f, [this] { dustVfx->SetActive(true); }).Bind(this).Done());
  Close();
}

}  // namespace stickers
