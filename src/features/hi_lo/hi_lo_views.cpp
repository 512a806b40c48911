/*
 * Moves the cards and the progress bar of the scene. The row view makes one card view for each
 * card and places them all from a single number, focus, so that laying out and sliding share one
 * calculation. The progression view keeps its markers in step with a fill that runs from one
 * milestone to the next. The routines wait for their animation or tween, so a caller can chain
 * them.
 */
#include "features/hi_lo/hi_lo_views.h"

#include <fmt/core.h>

#include "board/cards/card_faces.h"
#include "contracts/audio/audio_event_id.h"
#include "engine/animation/animator.h"
#include "engine/animation/tween.h"
#include "engine/canvas/ui_transform.h"
#include "engine/core/registry.h"
#include "engine/drawing/sprite.h"
#include "engine/templates/template.h"
#include "engine/widgets/image.h"
#include "engine/widgets/slider.h"
#include "engine_support/resources/required_resource.h"
#include "features/hi_lo/hi_lo_settings.h"
#include "framework/logging.h"

namespace hi_lo {
namespace {

using engine::Tweens;
using engine::Wait;

constexpr audio::AudioCue moveInSound{"PLAY_CARD_HUSTLE_INIT_SPREAD"};
constexpr audio::AudioCue discardSound{"PLAY_CARD_HUSTLE_LOSE_CARDS_FLY_OUT"};

// With a spacing of 304 this puts the first card at 5.5 * 304 + 13 = 1685 to the right of the
// middle.
constexpr float focusOutOfSight = -6;
constexpr float moveInSeconds = 0.55f;
constexpr float moveOnSeconds = 0.28f;
constexpr float secondsBetweenCards = 0.05f;
constexpr float progressionSeconds = 0.22f;
constexpr float revertSeconds = 0.1f;

// What the larger cards in the middle need beside the usual spacing, and how far they rise.
constexpr float middleGap = 13;
constexpr float middleLift = 38;

}  // namespace

DESCRIBE(VuDaZuzuroCardView) {
  type.FIELD(animator).FIELD(front).FIELD(back).FIELD(glow).FIELD(confetti);
}
COMPONENT(VuDaZuzuroCardView);

// Both faces are set before the card is shown, so turning it needs only the clip.
void VuDaZuzuroCardView::Initialize(rules::RankAndSuit card) {
  front->SetSprite(board::CardFaces::Of(card));
  back->SetSprite(
      engine_support::Resource<engine::Sprite>(Settings::VuDaZuzuroSettings().cardBackSpriteAssetPath.Path()));
}

// With None the card only turns, as the first card does, which nobody guesses. Otherwise a second
// clip follows whose name is the text of the feedback, so the enum's names and the animator's
// clips must agree. The confetti is switched either way before that clip starts.
base::Routine VuDaZuzuroCardView::Reveal(VuDaZuzuroFeedback feedback, bool isLastCard) {
  co_yield Play("Flip");
  if (feedback == VuDaZuzuroFeedback::None) co_return;
  confetti->SetActive(isLastCard && feedback == VuDaZuzuroFeedback::Correct);
  co_yield Play(base::TextOf(feedback));
}

base::Routine VuDaZuzuroCardView::Discard() {
  SetGlowing(false);
  co_yield Play("Discard");
}

// The name is taken by value, so it lives in the coroutine's frame and does not depend on a
// caller's temporary.
base::Routine VuDaZuzuroCardView::Play(std::string clip) {
  animator->Play(clip);
  co_yield Wait::Until([this] { return animator->NormalizedTime() >= 1; });
}

DESCRIBE(VuDaZuzuroRowView) {
  type.FIELD(cardTemplet).FIELD(spacing).FIELD(middleScale);
}
COMPONENT(VuDaZuzuroRowView);

// The list is cleared along with the children, or it would keep references to destroyed cards. The
// closing Arrange moves the new cards out of sight before MoveIn brings them on.
void VuDaZuzuroRowView::Lay(const Row& row) {
  Owner().DestroyAllChildren();
  cards.clear();
  for (const rules::RankAndSuit card : row) {
    framework::Log::Info(fmt::format("[VuDaZuzuroCardController.CreateCard] cardIndex: {}, cardRank: {}, cardSuit: {}",
                                     cards.size(), base::TextOf(card.Rank), base::TextOf(card.Suit)));
    cards.push_back(engine::Instantiate(cardTemplet, &Owner()));
    cards.back()->Initialize(card);
  }
  Arrange(focusOutOfSight);
}

base::Routine VuDaZuzuroRowView::MoveIn() {
  moveInSound.Trigger();
  co_yield SlideTo(0, moveInSeconds);
}

// Exactly one card glows, and the others are switched off in the same pass. If the row already has
// this focus, the routine ends without a slide.
base::Routine VuDaZuzuroRowView::MoveTo(int32_t current) {
  for (int32_t place = 0; const auto& card : cards) card->SetGlowing(place++ == current);
  if (static_cast<float>(current) != focus) co_yield SlideTo(static_cast<float>(current), moveOnSeconds);
}

// Throws if the place is outside the row. In a row of 8, place 7 is the last and may have
// confetti.
base::Routine VuDaZuzuroRowView::Reveal(int32_t place, VuDaZuzuroFeedback feedback) {
  return cards.at(static_cast<size_t>(place))->Reveal(feedback, place + 1 == std::ssize(cards));
}

// The first card turns without a verdict, the others as right guesses. They start 0.05 seconds
// apart, and only the last one started is waited for: with current at 2, the third card starts
// after 0.1 seconds.
base::Routine VuDaZuzuroRowView::RevealUpTo(int32_t current) {
  engine::RoutineHandle last = Start(Reveal(0, VuDaZuzuroFeedback::None));
  for (int32_t place = 1; place <= current; ++place) {
    co_yield Wait::Seconds(secondsBetweenCards);
    last = Start(Reveal(place, VuDaZuzuroFeedback::Correct));
  }
  co_yield engine::UntilEnded(last);
}

base::Routine VuDaZuzuroRowView::Discard() {
  discardSound.Trigger();
  engine::RoutineHandle last;
  for (const auto& card : cards) {
    last = Start(card->Discard());
    co_yield Wait::Seconds(secondsBetweenCards);
  }
  co_yield engine::UntilEnded(last);
}

// Starts from the present focus, so a slide goes on from where the row stands.
base::Routine VuDaZuzuroRowView::SlideTo(float newFocus, float seconds) {
  engine::Tween slide = Tweens::Value(focus, newFocus, seconds, [this](float value) { Arrange(value); });
  co_yield slide.Ease(engine::Easing::OutCubic).Bind(this).Done();
}

// Offsets are counted in cards from the middle. With focus 0 the first three cards are at -0.5,
// 0.5 and 1.5. The first two have nearness 1, so they are raised and enlarged, and stand at -165
// and 165; the third has nearness 0 and stands at 469. The gap passes through 0 as a card crosses
// the middle, so it does not jump.
void VuDaZuzuroRowView::Arrange(float newFocus) {
  focus = newFocus;
  float offset = -focus - 0.5f;
  for (const auto& card : cards) {
    const float nearness = engine::Clamp01(1.5f - std::abs(offset));
    const float gap = middleGap * std::clamp(2 * offset, -1.0f, 1.0f);
    engine::UiTransform::Of(*card).SetAnchoredPosition({offset * spacing + gap, middleLift * nearness});
    card->Place().SetLocalScale(engine::Lerp(1.0f, middleScale, nearness));
    offset += 1;
  }
}

DESCRIBE(VuDaZuzuroProgressionView) {
  type.FIELD(bar).FIELD(milestones).FIELD(milestone);
}
COMPONENT(VuDaZuzuroProgressionView);

// Makes one marker more than there are guesses, for the first card. With 3 guesses they stand at
// 0, 1/3, 2/3 and 1 of the bar. The number must be above 0, as it is the divisor.
void VuDaZuzuroProgressionView::Initialize(int32_t cardsToGuess) {
  milestones->DestroyAllChildren();
  markers.clear();
  // Not even the first card's marker is reached yet.
  reached = -1;
  bar->SetRange(0, static_cast<float>(cardsToGuess));
  bar->SetValue(0);
  for (int32_t place = 0; place <= cardsToGuess; ++place) {
    markers.push_back(engine::Instantiate(milestone, milestones));
    markers.back()->SetActive(true);
    engine::UiTransform::Of(*markers.back()).SetAnchor({static_cast<float>(place) / bar->Max(), 0.5f});
  }
}

// The bar fills first, then the markers up to the goal light up together. A goal of 0 lights the
// first marker without moving the bar.
base::Routine VuDaZuzuroProgressionView::ProgressTo(int32_t goal) {
  if (goal > 0) co_yield FillTo(goal, progressionSeconds);
  while (reached < goal) SetReached(++reached, true);
}

// From 2 it clears marker 2 and drains to 1, clears marker 1 and drains to 0, then clears marker
// 0. The bar's goal is held at 0 in that last step, while reached ends at -1, ready for the next
// ProgressTo.
base::Routine VuDaZuzuroProgressionView::Revert() {
  while (reached >= 0) {
    SetReached(reached--, false);
    co_yield FillTo(std::max(reached, 0), revertSeconds);
  }
}

base::Routine VuDaZuzuroProgressionView::FillTo(int32_t goal, float seconds) {
  const auto fill = [this](float value) { bar->SetValue(value); };
  co_yield Tweens::Value(bar->Value(), static_cast<float>(goal), seconds, fill).Bind(this).Done();
}

void VuDaZuzuroProgressionView::SetReached(int32_t place, bool isReached) {
  markers.at(static_cast<size_t>(place))->Find("Reached")->SetActive(isReached);
}

}  // namespace hi_lo
