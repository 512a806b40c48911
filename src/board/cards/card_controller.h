#pragma once

#include <functional>
#include <memory>

#include "base/errors.h"
#include "board/cards/card_view.h"
#include "board/cards/cards_animation_queue.h"
#include "contracts/services.h"
#include "engine/math/shapes.h"
#include "rules/cards/card.h"
#include "ui/animation/streak_reward_cards_animator.h"

namespace board {

class MatController;

// Binds a card's object to its card in the rules and to its place on the mat. A special card's template puts a
// subclass here. Field: view.
class CardController : public engine::Component, public ui::IStreakRewardCard {
 public:
  static constexpr float ClearCardVfxDuration = 4;

  static void Describe(base::Describing<CardController>& type);

  void Activate(rules::CardPtr newCard, CardMatLocation location, MatController& matController);
  // Finishes what is queued and lets go of the card. Only the first call does anything.
  void Deactivate();
  bool IsActivated() const { return card != nullptr; }

  // Null once deactivated.
  const rules::CardPtr& Card() const { return card; }
  MatController& Mat() const { return *mat; }
  rules::DuvedodozSimulator& Simulator() const;
  CardView& View() const { return *view; }

  // The upright box around it.
  engine::Rect ScreenBox() const;

  CardMatLocation MatLocation() const { return matLocation; }
  void SetMatLocation(CardMatLocation location) { matLocation = location; }
  virtual int MatLayer() const { return view->MatLayer(); }
  virtual void SetMatLayer(int layer) { view->SetMatLayer(layer); }
  void Show(bool show) { Owner().SetActive(show); }

  void PlayAnimation(CardAnimationId id);
  bool HasAnimationPending() const { return view->HasPendingAnimation(); }
  // Only a card that can be flipped turns, unless forced; and it turns at once while it plays something else.
  void FlipCard(bool isFacingUp, bool doAnimation, bool forceFlip = false);
  void FlipCard(bool isFacingUp, engine::Vec3 targetPosition, bool doAnimation, bool doTranslation, bool forceFlip);
  bool IsPlayingFlipAnimation() const { return view->IsPlaying(CardAnimationId::Flip); }
  // The card belongs to the new place at once, and takes on that place's size while it flies.
  void PlayAnimationTransition(CardMatLocation endLocation, engine::Vec3 endPosition,
                               engine::Quat endRotation = engine::noRotation,
                               std::function<void()> onAnimationFinished = {}, bool facingUp = false);

  // In the batch of the move that is being made.
  void EnqueueAnimation(base::Routine flow, std::function<void()> fastForwardAction = {});
  void EnqueueAnimation(std::shared_ptr<ICardControllerAnimation> animation);
  bool HasQueuedAnimations() const { return animationQueue.IsBusy(); }
  void FlushAnimationQueue() { animationQueue.FlushQueue(); }
  // Finishes the animations of earlier moves.
  void FlushOnlyOldAnimations();

  virtual void TriggerCannotPlayACard();
  void TriggerCannotPlayCardWithoutToolTip();
  // False only for a blocker card whose blocker is gone; linked cards count as none.
  bool IsNotInActiveBlockerCard() const;
  void ShowToolTip();
  // With the keys of two texts.
  void ShowToolTip(std::string_view title, std::string_view description);

  void TriggerCardFlipped() { OnCardFlipped(); }
  void NotifyIntroAnimationStarts() { OnIntroAnimationStarts(); }
  void NotifyIntroAnimationFinished() { OnIntroAnimationFinished(); }

  // A card that does not move like one.
  virtual bool MuteAnimator() const { return false; }

 protected:
  virtual void OnActivate() {}
  virtual void OnDeactivate() {}
  virtual void OnIntroAnimationStarts() {}
  virtual void OnIntroAnimationFinished() {}
  virtual void OnCardFlipped() {}
  void OnDestroyed() override { Deactivate(); }

  // Listen<&BombCardController::OnTicked>(this) lasts until the card is deactivated.
  template <auto Method, class Self>
  void Listen(Self* self) {
    subscriptions.push_back(Services::EventBus().Listen<Method>(self));
  }
  void KeepWhileActivated(base::Subscription subscription) { subscriptions.push_back(std::move(subscription)); }

 private:
  bool IsRegularCard() const override { return rules::Is<rules::IRegularCard>(card); }
  void ShowTemporaryBack(rules::CardType ofType) override { view->SetTemporaryBack(ofType); }
  void ReloadBack() override { view->ReloadBack(); }

  void FollowRunOfClears(CardMatLocation start, CardMatLocation end);
  void TriggerCardClearedVfx();
  void MoveUnder(engine::Transform& container);

  engine::Ref<CardView> view;
  rules::CardPtr card;
  engine::Ref<MatController> mat;
  CardMatLocation matLocation = CardMatLocation::Tableau;
  CardsAnimationQueue animationQueue{*this};
  bool isDeactivating = false;
  std::vector<base::Subscription> subscriptions;
};

// A controller that knows its card's class: CardControllerOf<rules::LockCard>, or with a base of its own
// CardControllerOf<rules::BombCard, BlockerCardController>.
template <class T, class Base = CardController>
class CardControllerOf : public Base {
 public:
  // Null once deactivated; an InvalidCastError for a card of another class.
  std::shared_ptr<T> Card() const {
    const rules::CardPtr& any = CardController::Card();
    if (any && !rules::Is<T>(any)) throw base::InvalidCastError("The wrong template shows " + any->ToString());
    return rules::Cast<T>(any);
  }
};

}  // namespace board
