/*
 * Drives one card on the mat, from Activate, which ties it to its card in the rules, to
 * Deactivate, which lets go of it. Moves and flips are handed to the view as animations, while the
 * controller itself changes the parent, the location and the mat's shared run of clears. Longer
 * flows go through the animation queue, tagged with the move they belong to. Most methods use the
 * card or the mat and so need an activated controller.
 */
#include "board/cards/card_controller.h"

#include <glm/common.hpp>
#include <limits>

#include "board/mat/mat_controller.h"
#include "contracts/audio/audio_events.h"
#include "engine/core/registry.h"
#include "engine/drawing/camera.h"
#include "player_data/settings/special_card_settings.h"
#include "rules/simulator/duvedodoz_simulator.h"
#include "ui/tooltips/tooltip.h"

namespace board {

using namespace engine;

DESCRIBE(CardController) {
  type.FIELD(view);
}
COMPONENT(CardController);

void CardController::Activate(rules::CardPtr newCard, CardMatLocation location, MatController& matController) {
  card = std::move(newCard);
  matLocation = location;
  mat = &matController;
  view->SetupFromICard(*card);
  // Comes last, so that a subclass finds the card, the mat and the view ready.
  OnActivate();
}

void CardController::Deactivate() {
  // The flag stops a second call that arrives while the first is still finishing the queue. It is
  // cleared at the end, so the controller can be activated again.
  if (!card || std::exchange(isDeactivating, true)) return;
  // The card is still set while the queue is flushed and OnDeactivate runs, as both may need it.
  animationQueue.FlushQueue();
  Tweens::KillOf(Place());
  OnDeactivate();
  subscriptions.clear();
  card = nullptr;
  isDeactivating = false;
}

rules::DuvedodozSimulator& CardController::Simulator() const {
  return mat->Simulator();
}

void CardController::PlayAnimation(CardAnimationId id) {
  view->PlayAnimation(MuteAnimator() ? CardAnimationId::Idle : id);
}

void CardController::FlipCard(bool isFacingUp, bool doAnimation, bool forceFlip) {
  FlipCard(isFacingUp, {}, doAnimation, false, forceFlip);
}

// A flip that is under way turns round; any other animation goes on undisturbed.
void CardController::FlipCard(bool isFacingUp, Vec3 targetPosition, bool doAnimation, bool doTranslation,
                              bool forceFlip) {
  if (!forceFlip && !rules::Is<rules::IFlippableCard>(card)) return;
  // Must be worked out before the view is told the new side, or the two sides would no longer
  // differ.
  const bool turnsRound = IsPlayingFlipAnimation() && view->IsFacingUp() != isFacingUp;
  view->FlipCard(isFacingUp);
  // The new side is already set here, so leaving early skips the animation only.
  if (!doAnimation || (HasAnimationPending() && !turnsRound)) return;
  // Turning face down is the same clip played backward.
  view->PlayAnimation({CardAnimationId::Flip, !isFacingUp},
                      {.to = doTranslation ? std::optional(targetPosition) : std::nullopt});
}

void CardController::PlayAnimationTransition(CardMatLocation endLocation, Vec3 endPosition, Quat endRotation,
                                             std::function<void()> onAnimationFinished, bool facingUp) {
  // A way that no card takes throws here, before the location, the run of clears or the parent has
  // changed.
  const CardAnimation animation = GetAnimation(matLocation, endLocation, facingUp);
  FollowRunOfClears(std::exchange(matLocation, endLocation), endLocation);
  Transform& container = mat->GetSubController(endLocation).ContentRoot();
  MoveUnder(container);
  // The place may move meanwhile, when the window changes its shape.
  const auto land = [this, inContainer = container.ToLocal(endPosition), then = std::move(onAnimationFinished)] {
    Place().SetLocalPosition(inContainer);
    if (then) then();
  };
  view->SetShadowStrength(1);
  view->PlayAnimation(animation, {.to = endPosition, .turnTo = endRotation, .then = land});
}

// Whatever was still moving the card must not pull it off its new way.
void CardController::MoveUnder(Transform& container) {
  constexpr float resizeSeconds = 0.2f;
  // Has to come before the tweens below, which it would otherwise end as well.
  Tweens::KillOf(Place());
  // The card keeps its size and place in the world, so its local scale changes with the parent.
  // Under a container of scale 0.8, a card of world size 1 gets a local scale of 1.25, which then
  // shrinks to 1.
  Owner().SetParent(&container.Owner(), Keep::World);
  if (Place().LocalScale() != Vec3(1)) Tweens::Scale(Place(), 1, resizeSeconds);
  if (Place().LocalRotation() != noRotation) Tweens::TurnLocal(Place(), noRotation, resizeSeconds);
}

// Leaving the tableau or the stock goes forward; arriving there is an undo. Ways between the
// discard pile and the hold, wildcard or lollipop spots leave the run alone.
void CardController::FollowRunOfClears(CardMatLocation start, CardMatLocation end) {
  CardCollectVfx& run = mat->CollectVfx();
  if (start == CardMatLocation::Tableau) TriggerCardClearedVfx();
  if (start == CardMatLocation::StockPile) run.Draw();
  if (end == CardMatLocation::Tableau) run.UndoClear();
  if (end == CardMatLocation::StockPile) run.UndoDraw();
}

void CardController::TriggerCardClearedVfx() {
  const std::optional<std::string> templet = mat->CollectVfx().Clear();
  // Clear has already counted this card, so the run grows even when no effect is shown.
  if (!templet) return;
  const Transform& body = view->LocalAnimationTransform();
  const Ref<SceneObject> effect = mat->ShowEffect(*templet, body.Position(), ClearCardVfxDuration);
  // Only the turn about the y axis is taken over, so a tilted card doesn't tip its effect.
  effect->Place().SetLocalAngles({0, ToEuler(body.Rotation()).y, 0});
}

void CardController::EnqueueAnimation(base::Routine flow, std::function<void()> fastForwardAction) {
  // Animations queued during the same move get the same number. Undone moves count too, so an undo
  // doesn't bring an old number back.
  const int batchId = Simulator().ActionsCountIncludingUndo();
  EnqueueAnimation(
      std::make_shared<CardControllerAnimation>(*this, std::move(flow), std::move(fastForwardAction), batchId));
}

void CardController::EnqueueAnimation(std::shared_ptr<ICardControllerAnimation> animation) {
  animationQueue.Enqueue(std::move(animation));
}

void CardController::FlushOnlyOldAnimations() {
  // An empty routine has nothing to play; it is queued for the sake of its batch number, that of
  // the current move.
  EnqueueAnimation(base::Routine());
}

void CardController::TriggerCannotPlayACard() {
  if (IsSpecialCard(card->Type()) && IsNotInActiveBlockerCard()) ShowToolTip();
  // A muted card plays nothing here, whereas PlayAnimation would put it into Idle.
  if (!MuteAnimator()) view->PlayAnimation(CardAnimationId::CantMove);
  audio::AudioEvents::CannotPlayACard.Trigger();
}

void CardController::TriggerCannotPlayCardWithoutToolTip() {
  PlayAnimation(CardAnimationId::CantMove);
  audio::AudioEvents::CannotPlayACard.Trigger();
}

bool CardController::IsNotInActiveBlockerCard() const {
  // Cards that are no blockers pass at once, and so do linked ones; only the remaining blocker
  // cards are asked about their blocker.
  return !rules::Is<rules::IBlockerCard>(card) || IsLinkedCard(card->Type()) || rules::HasActiveBlocker(card);
}

void CardController::ShowToolTip() {
  const auto& details = Settings::SpecialCardSettings().SpecialCardDetails.At(ToSpecialCard(card->Type()));
  ShowToolTip(details.Name, details.Description);
}

Rect CardController::ScreenBox() const {
  Vec2 low(std::numeric_limits<float>::max());
  // lowest and not min, which for a float is the smallest positive number. With these starting
  // values the first corner sets both ends of the box.
  Vec2 high(std::numeric_limits<float>::lowest());
  for (const float across : {-0.5f, 0.5f}) {
    for (const float along : {-0.5f, 0.5f}) {
      // The corners lie in the collider's middle plane, at half its size to each side: a width of
      // 2 gives -1 and 1. All four are needed, since a turned card may have any of them outermost
      // on the screen.
      const Vec3 corner = view->ColliderTransform().ToWorld(view->GetCardColliderSize() * Vec3(across, 0, along));
      const Vec2 onScreen(mat->MatCamera().WorldToScreen(corner));
      low = glm::min(low, onScreen);
      high = glm::max(high, onScreen);
    }
  }
  return Rect::Between(low, high);
}

// Where it leaves the cards in sight that can be played.
void CardController::ShowToolTip(std::string_view title, std::string_view description) {
  std::vector<Rect> playable;
  for (const rules::CardPtr& each : Simulator().GetAllCardsThatCanBeActivated()) {
    // A playable card without a controller on the mat is passed over.
    if (const Ref<CardController> controller = mat->TryGetCardController(each)) {
      playable.push_back(controller->ScreenBox());
    }
  }
  ui::TooltipBuilder(Place().Position())
      .AsInfo()
      .InWorldSpace()
      .WithClickSource(base::TextOf(card->Type()))
      .WithTitle(title)
      .WithDescription(description)
      .KeepInSight(std::move(playable))
      .Show();
}

}  // namespace board
