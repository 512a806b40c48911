/*
 * Plays the opening of a sticker pack from the torn wrapper to the last token. Open is the routine
 * that leads: it sets the counter back to the balance before the pack, lets the stickers come out
 * into a grid, and then gives each its own ending. Duplicates worth tokens burst towards the
 * target and raise the counter, new stickers fly to the collection, and the others explode. The
 * number of bursts under way ties the callbacks to the routine, which waits for it to reach 0
 * before the view leaves.
 */
#include "features/stickers/screens/pack_opening.h"

#include "contracts/audio/audio_events.h"
#include "contracts/economy/inventory_service.h"
#include "engine/animation/animator.h"
#include "engine/canvas/ui_transform.h"
#include "engine/core/registry.h"
#include "engine/templates/template.h"
#include "engine/widgets/label.h"
#include "ui/animation/animation_extensions.h"
#include "ui/animation/ui_animations_helper.h"
#include "ui/bursts/effect_manager.h"
#include "ui/bursts/reward_presentation_settings.h"
#include "ui/controls/input_blocker.h"
#include "ui/controls/state_root.h"

namespace stickers {
namespace {

using engine::Tween;
using engine::Tweens;
using engine::TweenSequence;
using engine::Vec2;

constexpr float cellSize = 280;
constexpr float rowSpacing = 50;
constexpr float columnSpacing = 70;
constexpr float padding = 32;
constexpr float secondsUntilTorn = 1;
constexpr float secondsToLook = 2.5f;
constexpr float secondsBetweenOutcomes = 0.1f;

}  // namespace

// Lays the stickers out in two rows around the centre, the upper one taking the odd sticker. Five
// give 3 columns: x of -350, 0 and 350 at y 165, then -350 and 0 at y -165. A count of 0 gives an
// empty list, as the loop is not entered.
std::vector<Vec2> GetGridAnchoredPositions(size_t count, Vec2 containerSize) {
  const size_t columns = (count + 1) / 2;
  const Vec2 step(cellSize + columnSpacing, cellSize + rowSpacing);
  // The farthest a cell's centre may lie from the middle. A container 700 wide allows 318, so -350
  // becomes -318. Under 64 in either direction this turns negative, which std::clamp does not
  // permit.
  const Vec2 reach = containerSize / 2.0f - Vec2(padding);
  std::vector<Vec2> cells;
  for (size_t index = 0; index < count; ++index) {
    const float x = (static_cast<float>(index % columns) - static_cast<float>(columns - 1) / 2) * step.x;
    const float y = (index < columns ? step.y : -step.y) / 2;
    cells.push_back({std::clamp(x, -reach.x, reach.x), std::clamp(y, -reach.y, reach.y)});
  }
  return cells;
}

COMPONENT(StickerCollectionTokensTarget);

DESCRIBE(StickerPackView) {
  type.FIELD(looks).FIELD(animator).FIELD(stickerView).FIELD(grid).FIELD(pack).FIELD(dim);
  type.FIELD(tokenCount).FIELD(target);
}
COMPONENT(StickerPackView);

// The pack is taken by value because the routine outlives the call and reads it again after its
// pauses.
base::Routine StickerPackView::Open(OpenedPack opened, bool isDimmed) {
  // Lives in the routine's frame, so it stays in force across the yields until the routine ends.
  ui::InputBlocker blocker;
  blocker.WithTapToSpeedupHandler([] { audio::AudioEvents::StickerCollectionPackOpenFast.Trigger(); });
  audio::AudioEvents::StickerCollectionPackOpen.Trigger();
  looks->SetState(base::TextOf(opened.type));
  // One parent has a ground of its own; behind the other, the home screen would show.
  dim->SetActive(isDimmed);
  // The balance already includes this pack's tokens, so they are taken off and counted in again as
  // the bursts land. With a balance of 130 and 30 from the pack, the counter starts at 100.
  CountTokens(int64_t{Services::Inventory().GetStickerTokens().RealBalance()} - opened.Tokens());
  const std::vector<View> views = RevealStickers(opened);
  co_yield base::ToRoutine(ui::PlayState(*animator, "Open", 0, Life()));
  co_yield engine::Wait::Seconds(secondsToLook);

  std::vector<base::Task<>> outcomes;
  // Views and drawn stickers share their index, as RevealStickers adds one view for each in the
  // same order. The delay makes the endings follow one another: the third starts after 0.2
  // seconds.
  for (size_t index = 0; index < views.size(); ++index) {
    const DrawnSticker& drawn = opened.drawn[index];
    const float delay = static_cast<float>(index) * secondsBetweenOutcomes;
    // Both kinder endings need a target to fly to. Without one every sticker explodes, and with
    // one so does a duplicate that is worth no tokens.
    if (target && drawn.tokens > 0) {
      outcomes.push_back(AnimateDuplicateSticker(views[index], drawn.tokens, delay).Done());
    } else if (target && !drawn.isDuplicate) {
      outcomes.push_back(AnimateStickerFlyingToCollection(views[index], delay).Done());
    } else {
      outcomes.push_back(AnimateStickerExplode(views[index], delay).Done());
    }
  }
  co_yield base::ToRoutine(base::WhenAll(outcomes));
  // The counter goes with this view, so it waits for its tokens.
  co_yield base::Until([this] { return burstsUnderWay == 0; });
  co_yield base::ToRoutine(ui::PlayState(*animator, "Leave", 0, Life()));
}

// The views are made at once but stay hidden for a second, until the pack is torn while the "Open"
// animation plays.
std::vector<StickerPackView::View> StickerPackView::RevealStickers(const OpenedPack& opened) {
  const std::vector<Vec2> cells = GetGridAnchoredPositions(opened.drawn.size(), grid->Size());
  std::vector<View> views;
  for (const DrawnSticker& drawn : opened.drawn) {
    const View view = engine::Instantiate(stickerView, &grid->Owner());
    view->ShowDrawn(drawn);
    view->Owner().SetActive(false);
    // The cell is chosen when the lambda is made, before push_back, so views.size() is still this
    // sticker's own index.
    const auto comeOut = [this, view, cell = cells[views.size()]] {
      view->Owner().SetActive(true);
      view->Place().SetPosition(pack->Place().Position());
      Tweens::MoveAnchored(engine::UiTransform::Of(*view), cell, 0.5f).Ease(engine::Easing::OutCubic);
    };
    Tweens::After(secondsUntilTorn, comeOut).Bind(view);
    views.push_back(view);
  }
  return views;
}

// The burst begins once the sticker has shrunk away. It has to raise burstsUnderWay before this
// tween counts as done, or Open would find 0 and go on without the tokens.
Tween StickerPackView::AnimateDuplicateSticker(const View& view, int32_t tokens, float delay) {
  return Tweens::Scale(view->Place(), 0, 0.4f).Delay(delay).Then([this, view, tokens] {
    BurstIntoTokens(tokens, view->Place().Position());
  });
}

Tween StickerPackView::AnimateStickerFlyingToCollection(const View& view, float delay) {
  TweenSequence flight = Tweens::Sequence();
  flight.Pause(delay).Append(Tweens::Move(view->Place(), target->CollectionPosition(), 0.6f));
  return flight.Join(Tweens::Scale(view->Place(), 0.3f, 0.5f)).Bind(view).Then([this, view] {
    view->Owner().SetActive(false);
    ui::UiAnimationsHelper::TriggerVFX(target->VFX());
  });
}

// The pause of 1 second holds the tween open after the explosion is set off, so Open does not move
// on at once.
Tween StickerPackView::AnimateStickerExplode(const View& view, float delay) {
  TweenSequence burst = Tweens::Sequence();
  burst.Pause(delay).Append(Tweens::Scale(view->Place(), 1.1f, 0.5f));
  return burst.Call([view] { view->ExplodeAnimation(); }).Pause(1).Bind(view);
}

void StickerPackView::BurstIntoTokens(int32_t amount, engine::Vec3 start) {
  const ui::IBurst burst = ui::EffectManager::ShowStickerTokenBurst(
      amount, start, target->CollectionPosition(), Settings::RewardPresentation().coinBurstSettings, true);
  // Raised before the callback is attached, so the count cannot be lowered first.
  ++burstsUnderWay;
  burst.OnFirstParticleFinished([self = engine::Ref<StickerPackView>(this), amount] {
    // The view may be gone by the time a particle lands, and then there is no counter left to
    // raise.
    if (!self) return;
    --self->burstsUnderWay;
    // The full amount is added when the first particle arrives, not bit by bit with each one.
    self->CountTokens(amount);
    self->target->Bounce();
  });
}

// Takes a difference, not a total: Open passes the starting balance through it, and each burst
// adds its own tokens.
void StickerPackView::CountTokens(int64_t more) {
  shownTokens += more;
  tokenCount->SetText(std::to_string(shownTokens));
}

}  // namespace stickers
