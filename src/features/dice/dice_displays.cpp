/*
 * Drives the board's progress readouts, the gift box and the animation of a tile's prize. The
 * widget and the bar both take their numbers from CurrentStretch, which reads the laps from the
 * dice service, so they must be refreshed after the service has counted a lap, not before. The
 * gift box and the bar build their tooltips through one shared helper. A prize runs as a single
 * tween sequence, and when the prize is dice, the end of the flight lets the visible balance catch
 * up with the real one.
 */
#include "features/dice/dice_displays.h"

#include <fmt/core.h>

#include "contracts/audio/audio_events.h"
#include "contracts/economy/inventory_service.h"
#include "economy/settings/economy_settings.h"
#include "engine/animation/animator.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/ui_transform.h"
#include "engine/core/registry.h"
#include "engine/drawing/camera.h"
#include "engine/widgets/button.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "engine/widgets/slider.h"
#include "features/dice/dice_board.h"
#include "features/dice/dice_service.h"
#include "kit/milestone_track.h"
#include "ui/controls/state_root.h"
#include "ui/items/item_icons.h"
#include "ui/localization/localized.h"
#include "ui/tooltips/tooltip.h"

namespace dice {
namespace {

using economy::RewardType;
using engine::Easing;
using engine::Tweens;
using engine::Vec3;
using kit::MilestoneTrack;

// The way to the next milestone: in tiles to the first, and in laps to the others. Absent past the last.
std::optional<MilestoneTrack::Progress> CurrentStretch(int32_t tilesDone) {
  const auto track = MilestoneTrack::OfGoals(Settings::DiceRollSettings().milestones);
  const int32_t laps = Services::DiceRoll().Laps();
  // An absent result makes the widget and the bar's round text keep what they last showed.
  if (track.IsComplete(laps)) return {};
  const MilestoneTrack::Progress stretch = track.ProgressAt(laps);
  // Index 0 is the stretch to the first milestone. It swaps the lap figures for tiles, so the
  // gauge moves with the pawn during that stretch.
  return stretch.index > 0 ? stretch : MilestoneTrack::Progress{.collected = tilesDone, .needed = numTiles};
}

// Milestones are numbered from 1 here, as both callers do.
ui::TooltipBuilder TooltipOf(int32_t milestone, Vec3 place) {
  const auto gift = ResolveToDisplay(Settings::Economy().GetDiceRollMilestoneReward(milestone));
  return ui::TooltipBuilder(place).InWorldSpace().AsReward().WithRewards(gift);
}

}  // namespace

void ShowAllDice() {
  // The counter in the scene shows the visualized balance, which can lag behind the real one until
  // this runs. It serves both as a callback in the prize's sequence and as a last step before the
  // scene is left.
  Services::Inventory().Item(rules::ItemType::Dices).SyncRealAndVisualizedBalance();
}

DESCRIBE(DiceRollProgressWidget) {
  type.FIELD(progress).FIELD(words);
}
COMPONENT(DiceRollProgressWidget);

void DiceRollProgressWidget::UpdateProgress(int32_t tile) {
  // Tiles are numbered from 1, so a pawn on tile 1 has done 0 tiles and one on tile 4 has done 3.
  const auto stretch = CurrentStretch(tile - 1);
  if (!stretch) return;
  progress->SetShare(stretch->Share());
  // The choice of text must match the unit that CurrentStretch picked: tiles at index 0, laps
  // after it.
  words->Localize(stretch->index == 0 ? "Meta.DiceRoll.Tiles" : "Meta.DiceRoll.Laps", stretch->collected,
                  stretch->needed);
}

DESCRIBE(DiceRollProgressBar) {
  type.FIELD(progression).FIELD(roundText);
}
COMPONENT(DiceRollProgressBar);

void DiceRollProgressBar::Init() {
  // The order of the segments gives the milestone numbers, from 1. UpdateProgress walks the same
  // list from 0.
  for (int32_t milestone = 1; const auto& segment : progression) {
    const auto gift = segment->FirstBelow<engine::Button>();
    // The position is read at the tap rather than now, so the tooltip follows a segment that has
    // moved since.
    OnClick(gift, [this, milestone, gift] { ShowTooltip(milestone, gift->Place().Position()); });
    ++milestone;
  }
  UpdateProgress();
}

void DiceRollProgressBar::UpdateProgress() {
  const int32_t reached = Services::DiceRoll().MilestonesReached();
  const auto stretch = CurrentStretch(Services::DiceRoll().Tile());
  if (stretch) roundText->Localize("Meta.DiceRoll.Round", stretch->index + 1);
  for (int32_t index = 0; const auto& segment : progression) {
    const auto gauge = segment->FirstBelow<engine::Slider>();
    // With two milestones reached, segments 0 and 1 are full and the rest are emptied. The segment
    // of the current stretch then gets its partial share, so that line has to come second.
    gauge->SetShare(index < reached ? 1 : 0);
    if (stretch && index == stretch->index) gauge->SetShare(stretch->Share());
    // Each segment must have children with these two names, besides a button and a slider below
    // it.
    segment->Find("ClaimedMarker")->SetActive(index < reached);
    segment->Find("Box")->SetActive(index >= reached);
    ++index;
  }
}

void DiceRollProgressBar::ShowTooltip(int32_t milestone, Vec3 place) const {
  TooltipOf(milestone, place)
      .WithClickSource("DiceRollProgressBar")
      .WithDetails(fmt::format("Reward {0}", milestone))
      .Show();
}

DESCRIBE(DiceRollGiftBoxController) {
  type.FIELD(stateRoot).FIELD(animator);
}
COMPONENT(DiceRollGiftBoxController);

void DiceRollGiftBoxController::OnCreated() {
  // The milestone is read at the tap, so one subscription serves the box through all its states.
  OnClick(Get<engine::Button>(), [this] { ShowTooltip(); });
}

void DiceRollGiftBoxController::ShowNextGiftBox() {
  // With two milestones reached this picks state "3". It has to follow the service's FinishLap, or
  // the box that was just opened would come back.
  milestone = Services::DiceRoll().MilestonesReached() + 1;
  stateRoot->SetState(std::to_string(milestone));
  animator->Play("appear");
}

void DiceRollGiftBoxController::OpenGiftBox() {
  animator->Play("open_lid");
}

void DiceRollGiftBoxController::ShowTooltip() const {
  TooltipOf(milestone, Place().Position())
      .WithClickSource("DiceRollGiftBoxController")
      .WithDetails(fmt::format("Reward Box {0}", milestone))
      .WithOrientation(ui::ToolTipOrientation::Vertical)
      .Show();
}

DESCRIBE(DiceRollTileRewardView) {
  type.FIELD(worldCamera).FIELD(uiCamera).FIELD(rewardNotification).FIELD(icon).FIELD(amountLabel).FIELD(burstVFX);
  type.FIELD(diceCounter);
}
COMPONENT(DiceRollTileRewardView);

void DiceRollTileRewardView::ShowReward(Vec3 worldPosition, const economy::SingleReward& reward) {
  // With `complete`, dice that are still on their way arrive.
  rewardSequence.Kill(true);
  // Calling front() relies on at least one displayed reward coming back for the single one passed
  // in.
  const economy::SingleReward shown = ResolveToDisplay({reward}).front();
  icon->SetSpriteNamed(ui::GetIconPath(economy::ToItemType(shown.type)).Path());
  // A doubler is shown without a number. An amount of 5 reads "+5".
  amountLabel->SetText(shown.type == RewardType::DicesRewardDoubler ? "" : fmt::format("+{0}", shown.amount));

  engine::Transform& place = rewardNotification->Place();
  // The tile lies in the world and the notification on a canvas, so the position goes by way of
  // the screen. Without a result the prize starts at the local origin, where it is headed anyway.
  const auto overTheTile =
      engine::UiTransform::Of(*this).LocalPointUnder(worldCamera->WorldToScreen(worldPosition), &*uiCamera);
  place.SetLocalPosition(Vec3(overTheTile.value_or(engine::Vec2(0)), 0));
  // The last run left the notification faded out and, after dice, shrunk to nothing, so scale,
  // alpha and the burst are set anew before the tweens start.
  place.SetLocalScale(0.5f);
  rewardNotification->SetAlpha(0);
  rewardNotification->Owner().SetActive(true);
  burstVFX->SetActive(false);

  rewardSequence = Tweens::Sequence();
  rewardSequence.Bind(this);
  // Fade, growth and move start together, the longest taking 0.8 seconds. The punch adds 0.4, so
  // the prize has settled after about 1.2 seconds.
  rewardSequence.Append(Tweens::Fade(*rewardNotification, 1, 0.5f))
      .Join(Tweens::Scale(place, 1.8f, 0.8f).Ease(Easing::InOutSine))
      .Join(Tweens::MoveLocal(place, Vec3(0), 0.7f).Ease(Easing::InOutSine))
      .Append(Tweens::Punch(place, Vec3(0.2f), 0.4f, 8));
  if (shown.type == RewardType::Dices) {
    AppendFlightToTheCounter();
  } else {
    rewardSequence.Call([this] {
      audio::AudioEvents::DiceSparkle.Trigger();
      burstVFX->SetActive(true);
    });
  }
  // Both branches end here, so the notification is switched off after dice too, although they have
  // already shrunk out of sight.
  rewardSequence.Append(Tweens::Fade(*rewardNotification, 0, 0.3f)).Call([this] {
    rewardNotification->Owner().SetActive(false);
  });
}

void DiceRollTileRewardView::AppendFlightToTheCounter() {
  engine::Transform& place = rewardNotification->Place();
  // The counter's position is brought into this view's space, and its depth is dropped to keep the
  // flight in the plane of the canvas.
  const Vec3 counter(engine::Vec2(Place().ToLocal(diceCounter->Position())), 0);
  // ShowAllDice comes after the flight and before the counter's punch, so the number rises as the
  // dice arrive.
  rewardSequence.Call([] { audio::AudioEvents::DiceScreenAndFlies.Trigger(); })
      .Append(Tweens::Scale(place, 0, 0.8f).Ease(Easing::InOutQuad))
      .Join(Tweens::MoveLocal(place, counter, 0.7f).Ease(Easing::InOutSine))
      .Call(&ShowAllDice)
      .Append(Tweens::Punch(*diceCounter, Vec3(0.1f), 0.4f, 6));
}

}  // namespace dice
