/*
 * Turns the numbers that a timeline animates into the poses of a chest and of reward slots. Init
 * picks the timeline, builds the slots and prepares the outro, so it has to run before either
 * routine plays. From then on each change of a number calls one of the progress methods, which
 * place things from positions kept in the view's own space. The outro number passes through a
 * sequenced tween to FlyStep or BurstStep for a slot, and both end in Arrive, which marks the slot
 * and releases its reservation. Once the timeline has ended, the slots are hidden and the reveals
 * run.
 */
#include "rewards/popup/rewards_popup_view.h"

#include <algorithm>

#include "contracts/audio/audio_event_id.h"
#include "contracts/economy/item_kinds.h"
#include "engine/canvas/ui_transform.h"
#include "engine/core/registry.h"
#include "engine/templates/template.h"
#include "engine/widgets/image.h"
#include "engine_support/screen/ui_rects.h"
#include "rewards/hand_out/collection_targets.h"
#include "rewards/popup/reward_reveal.h"
#include "rewards/popup/rewards_popup_settings.h"
#include "ui/animation/animation_extensions.h"
#include "ui/animation/cuedeck_extensions.h"
#include "ui/animation/ui_animations_helper.h"
#include "ui/bursts/effect_manager.h"
#include "ui/header/currency_view.h"
#include "ui/header/header_controller.h"
#include "ui/helpers/entiva_utils.h"
#include "ui/popups/popup_base.h"

namespace rewards {
namespace {

using engine::Ref;
using engine::SceneObject;
using engine::Vec3;
using rules::ItemType;
using ui::EffectManager;
using ui::UiAnimationsHelper;

// A share of one slot's own progress, not of the whole outro.
constexpr float arrivalProgress = 0.9f;
// Up to this share a slot swells, and past it the slot bursts. At progress 0.1 the scale is 1 +
// 0.2 * (0.1 / 0.2) = 1.1.
constexpr float burstProgress = 0.2f;
constexpr float swelling = 0.2f;
constexpr float lightFadeSeconds = 0.5f;
constexpr audio::AudioCue arrivalSound{"PLAY_REWARDS_GIFTBOX_ITEM_ADDED"};

void BounceTheCoinCounter() {
  const Ref<ui::HeaderController> header = EffectManager::Header();
  if (!header || !header->CoinsView()->IsEffective()) return;
  UiAnimationsHelper::TriggerVFX(header->CoinsVFX());
  // The effect lasts as long as the bounce. It is tested again at the end because it may be gone
  // by then.
  UiAnimationsHelper::AnimateBounce(header->CoinsView()->Place())->OnFinished([effect = header->CoinsVFX()] {
    if (effect) UiAnimationsHelper::StopVFX(effect);
  });
}

// Whatever is neither coins nor a card back goes to the booster target. A target that isn't in the
// scene is passed over, so the reward still arrives, only without a reaction.
void TriggerCollectionVfx(ItemType type) {
  if (type == ItemType::Coins) {
    BounceTheCoinCounter();
  } else if (economy::IsCardBack(type) || economy::IsCardBackPart(type)) {
    if (const auto albums = SceneObject::FindFirst<AlbumsCollectionTarget>()) albums->Bounce();
  } else if (const auto playButton = SceneObject::FindFirst<BoosterCollectionTarget>()) {
    if (playButton->VFX()) UiAnimationsHelper::TriggerVFX(playButton->VFX());
    playButton->Bounce();
  }
}

// A timeline writes every number in every frame, and one that stands still must not undo what another has posed.
base::Subscription WhenItMoves(ui::AnimationControlledProgress& number, float from, std::function<void(float)> pose) {
  // The last value sits behind a shared pointer so that the lambda can change it without being
  // mutable, and so that copies of the lambda agree on it.
  return number.ProgressChanged.Subscribe([last = std::make_shared<float>(from), pose](float progress) {
    // The exchange stores the new number and compares the old one: after a start at 0, the writes
    // 0, 0.3, 0.3 pose once, with 0.3.
    if (std::exchange(*last, progress) != progress) pose(progress);
  });
}

}  // namespace

DESCRIBE(RewardsPopupView) {
  type.FIELD(rewardPositions).FIELD(genericRewardItem).FIELD(tokenConversionRewardItem).FIELD(chestHolder);
  type.FIELD(openChest).FIELD(closedChest).FIELD(backgroundImage).FIELD(lightBackgroundImage);
  type.FIELD(chestProgress).FIELD(introProgress).FIELD(outroProgress).FIELD(backgroundAlpha);
  type.FIELD(flyingTimeline).FIELD(burstingTimeline).FIELD(singleTimeline);
}
COMPONENT(RewardsPopupView);

void RewardsPopupView::OnCreated() {
  // Each number is taken to start at 0, so nothing is posed until it first leaves 0.
  Own(WhenItMoves(*chestProgress, 0, [this](float progress) { OnChestProgress(progress); }));
  Own(WhenItMoves(*introProgress, 0, [this](float progress) { OnIntroProgress(progress); }));
  Own(WhenItMoves(*outroProgress, 0, [this](float progress) { OnOutroProgress(progress); }));
  Own(WhenItMoves(*backgroundAlpha, 0, [this](float alpha) { OnBackgroundAlphaChanged(alpha); }));
}

void RewardsPopupView::OnDestroyed() {
  timeline = {};
  popupBackgroundImage = {};
}

// The bundle is stored first because the three Init steps at the end read it. Slots come before
// the outro, which is built over them.
void RewardsPopupView::Init(economy::RewardBundle bundle, const RewardsPopupOptions& options) {
  rewardsBundle = std::move(bundle);
  tickets = options.rewardReservationTickets;
  timeline = options.flyingRewards ? flyingTimeline : burstingTimeline;
  // A single reward overrides the choice of timeline only. Whether the outro flies or bursts still
  // follows flyingRewards.
  if (options.singleReward) timeline = singleTimeline;
  startPosition =
      Place().ToLocal(engine_support::ToWorldPositionFor(options.startPosition, engine::UiTransform::Of(*this)));
  // Read before the chest moves: OnChestProgress overwrites the holder's position, and the chest
  // and the rewards both need the resting place later.
  chestRestPosition = Place().ToLocal(chestHolder->Place().Position());

  // An active overlay of the popup around this view is faded in place of the view's own image,
  // which is then disabled so that there aren't two backgrounds.
  const Ref<ui::PopupBase> frame = Owner().Above<ui::PopupBase>();
  const bool usesTheFrame = frame && frame->BackgroundOverlayImage()->Owner().IsActive();
  popupBackgroundImage = usesTheFrame ? frame->BackgroundOverlayImage() : backgroundImage;
  backgroundImage->SetEnabled(!usesTheFrame);
  // Set by hand, since a timeline that begins with alpha 0 is no change and reaches no pose.
  OnBackgroundAlphaChanged(0);

  InitChest();
  InitSlots(options.eventTokenItem);
  InitOutro(options.flyingRewards);
}

void RewardsPopupView::InitChest() {
  chestHolder->SetActive(false);
  // Comes before the early return, because it is the bundle without a chest that needs the track
  // muted.
  timeline->Mute("Chest Tessel Events", !rewardsBundle.ChestType);
  if (!rewardsBundle.ChestType) return;
  const auto& looks = Settings::RewardsPopupSettings().GetVisualSettingsFor(*rewardsBundle.ChestType);
  openChest->SetSprite(Load<engine::Sprite>(looks.openChestTexture.Path()));
  closedChest->SetSprite(Load<engine::Sprite>(looks.closedChestTexture.Path()));
}

void RewardsPopupView::InitSlots(const std::optional<rules::InventoryItem>& eventTokenItem) {
  const Ref<SceneObject> parent = &rewardPositions->Owner();
  // A token conversion shows one slot however many rewards there are, with the first reward as its
  // cost. The bundle must then hold at least one reward.
  if (eventTokenItem) {
    slots.push_back(engine::Instantiate(tokenConversionRewardItem, parent));
    slots.back()->SetItemWithoutPrefix(*eventTokenItem);
    slots.back()->SetCostItem(rewardsBundle.Rewards.front());
  } else {
    for (const rules::InventoryItem& reward : rewardsBundle.Rewards) {
      slots.push_back(engine::Instantiate(genericRewardItem, parent));
      slots.back()->SetItem(reward);
    }
  }
  hasArrived.assign(slots.size(), false);
  // Waits until all the slots exist, because both the scale and the position depend on their
  // number. The slots stay off until a progress method turns them on.
  for (int i = 0; i < Count(); ++i) {
    slots[i]->Owner().SetActive(false);
    slots[i]->Place().SetLocalScale(rewardPositions->ScaleFor(Count()));
    Put(slots[i]->Place(), SlotPosition(i));
  }
}

void RewardsPopupView::InitOutro(bool isFlying) {
  // Destinations are filled for a flight only, and BurstStep doesn't read them. Slot i stands for
  // reward i, and a lone token slot for the first reward.
  for (int i = 0; isFlying && i < Count(); ++i) destinations.push_back(DestinationOf(rewardsBundle.Rewards[i].Type));
  const auto step = isFlying ? &RewardsPopupView::FlyStep : &RewardsPopupView::BurstStep;
  // The tween may step a slot again after it has arrived. The flag keeps the sound, the effect and
  // the release to once per slot.
  outro.emplace(slots, [this, step](const Slot&, int index, double progress) {
    if (!hasArrived[index]) (this->*step)(index, static_cast<float>(progress));
  });
  const engine::TimelineClip* clip =
      ui::GetClipByName(*timeline, isFlying ? "Rewards Outro" : "Rewards Explosion Outro");
  const double withoutClip = isFlying ? 1 : 0.3;
  const double delay = Settings::RewardsPopupSettings().rewardsOutroDelay;
  // The delay is shared out among the slots: a setting of 1 second gives each of 4 slots 0.25
  // seconds.
  outro->StartDelayPerItem = base::TimeSpan::FromSeconds(delay / Count());
  outro->SetTotalDuration(base::TimeSpan::FromSeconds(clip ? clip->duration : withoutClip));
}

Vec3 RewardsPopupView::DestinationOf(ItemType type) const {
  const Ref<ui::CollectionPointController> points = EffectManager::CollectionPoint();
  // Without collection points a reward flies back to where the show started.
  if (!points) return startPosition;
  return Place().ToLocal(EffectManager::OnPlaneOf(engine::UiTransform::Of(*this), points->GetCollectionPoint(type)));
}

Vec3 RewardsPopupView::SlotPosition(int index) const {
  return Place().ToLocal(rewardPositions->GetWorldPosition(Count(), index));
}

void RewardsPopupView::Put(engine::Transform& thing, Vec3 position) const {
  thing.SetPosition(Place().ToWorld(position));
}

void RewardsPopupView::OnBackgroundAlphaChanged(float alpha) {
  // There is no image before Init has chosen one, and the subscription is older than that.
  if (popupBackgroundImage) ui::SetAlpha(*popupBackgroundImage, alpha);
}

void RewardsPopupView::OnChestProgress(float progress) {
  const engine::Curve& swerve = Settings::RewardsPopupSettings().chestOffsetCurve;
  // With a chest only the chest travels. Without one the slots make the same journey themselves,
  // each to its own position.
  if (rewardsBundle.ChestType) {
    chestHolder->SetActive(true);
    Put(chestHolder->Place(), LerpWithOffset(swerve, progress, startPosition, chestRestPosition));
    return;
  }
  for (int i = 0; i < Count(); ++i) {
    slots[i]->Owner().SetActive(true);
    Put(slots[i]->Place(), LerpWithOffset(swerve, progress, startPosition, SlotPosition(i)));
  }
}

void RewardsPopupView::OnIntroProgress(float progress) {
  const RewardsPopupSettings& curves = Settings::RewardsPopupSettings();
  for (int i = 0; i < Count(); ++i) {
    slots[i]->Owner().SetActive(true);
    // Without a chest the slots have already been brought in by the chest number, so here they
    // only need to be on.
    if (!rewardsBundle.ChestType) continue;
    // Only the movable part leaves the chest. The slot itself stays where InitSlots put it.
    Put(slots[i]->MovablePart(), glm::mix(chestRestPosition, SlotPosition(i), engine::Clamp01(progress)));
    slots[i]->SetAlphas(curves.rewardsIntroIconAlphaCurve.At(progress),
                        curves.rewardsIntroLabelAlphaCurve.At(progress));
  }
}

void RewardsPopupView::OnOutroProgress(float progress) {
  if (outro) outro->Seek(engine::Clamp01(progress));
}

void RewardsPopupView::FlyStep(int index, float progress) {
  const RewardsPopupSettings& curves = Settings::RewardsPopupSettings();
  // Position and scale follow the eased value, while the alphas and the arrival follow the plain
  // progress. Changing the easing therefore doesn't shift the moment of arrival.
  const float eased = curves.rewardsOutroEasing.At(progress);
  RewardsPopupReward& slot = *slots[index];
  Put(slot.MovablePart(),
      LerpWithOffset(curves.rewardsOutroOffsetCurve, eased, SlotPosition(index), destinations[index]));
  slot.MovablePart().SetLocalScale(curves.rewardsOutroScaleCurve.At(eased));
  slot.SetAlphas(curves.rewardsOutroIconAlphaCurve.At(progress), curves.rewardsOutroLabelAlphaCurve.At(progress));
  if (progress < arrivalProgress) return;
  TriggerCollectionVfx(rewardsBundle.Rewards[index].Type);
  Arrive(index);
}

void RewardsPopupView::BurstStep(int index, float progress) {
  if (progress <= burstProgress) {
    slots[index]->MovablePart().SetLocalScale(1 + swelling * engine::Clamp01(progress / burstProgress));
    return;
  }
  slots[index]->Burst();
  Arrive(index);
}

void RewardsPopupView::Arrive(int index) {
  // From here on the outro skips this slot.
  hasArrived[index] = true;
  arrivalSound.Trigger();
  ReleaseRewardReservation(rewardsBundle.Rewards[index].Type);
}

void RewardsPopupView::ReleaseRewardReservation(ItemType type) {
  // Takes the first ticket of the type only, so two rewards of one type use up two tickets, one at
  // each arrival. Having no ticket is fine.
  const auto ticket = std::ranges::find(tickets, type, &rules::InventoryReservationTicket::Type);
  if (ticket == tickets.end()) return;
  // Copied and erased before the release, so that whoever reads the tickets during it no longer
  // finds this one.
  rules::InventoryReservationTicket released = *ticket;
  tickets.erase(ticket);
  released.ReleaseAll();
}

void RewardsPopupView::ReleaseAllReservations() {
  // The member is emptied before the first release, so a second call finds nothing to do.
  for (rules::InventoryReservationTicket& ticket : std::exchange(tickets, {})) ticket.ReleaseAll();
}

engine::Tween RewardsPopupView::FadeLightBackground(float alpha) {
  // Quick at first: behind an opened pack it would stand for a moment with nothing on it.
  return engine::Tweens::Fade(*lightBackgroundImage, alpha, lightFadeSeconds).Ease(engine::Easing::OutCubic);
}

base::Routine RewardsPopupView::PlayToTapToCollectAndWait() {
  return ui::PlayToMarkerAndWait(timeline, "Tap To Collect");
}

base::Routine RewardsPopupView::PlayToEndAndWait(economy::GameFeature gameFeature) {
  co_yield ui::PlayToMarkerAndWait(timeline);
  // Otherwise the rewards could still be seen during the reveals.
  for (const Slot& slot : slots) slot->Owner().SetActive(false);
  // A named local lives in the coroutine's frame, and so lasts while RunEach is awaited.
  const auto reveal = [this, gameFeature](RewardReveal& each) { return each.Reveal(this, gameFeature); };
  co_yield RewardReveal::RunEach(reveal);
}

}  // namespace rewards
