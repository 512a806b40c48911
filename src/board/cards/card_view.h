#pragma once

#include <functional>
#include <optional>

#include "base/signal.h"
#include "board/cards/card_animation.h"
#include "board/cards/card_faces.h"
#include "board/cards/card_shade.h"
#include "engine/core/component.h"
#include "rules/cards/card_fwd.h"
#include "rules/cards/card_type.h"
#include "ui/animation/animator_helper.h"

namespace engine {
class BoxCollider;
class MeshRenderer;
class Renderer;
class SpriteRenderer;
}  // namespace engine

namespace board {

// Where an animation takes its card, in the world, and what follows.
struct CardFlight {
  std::optional<engine::Vec3> to = {};
  std::optional<engine::Quat> turnTo = {};
  // Not called when another animation takes this one's place.
  std::function<void()> then = {};
};

// Draws one card and plays its clips. The nodes are explained in assets/templates/cards/pre_card.templet.
// Fields: ownFront (the template's front stays), face (a FaceLayout), and for clips lift and flip.
class CardView : public engine::Component {
 public:
  // In board units.
  static constexpr engine::Vec2 size{6.25f, 8.75f};

  static void Describe(base::Describing<CardView>& type);

  // With the animation and whether it plays backwards.
  base::Signal<CardAnimationId, bool> OnAnimationStarted;
  base::Signal<CardAnimationId, bool> OnAnimationFinished;
  base::Signal<CardShade> OnSetShading;

  virtual void SetupFromICard(const rules::ICard& card);

  //   view.PlayAnimation(PlayBackward(CardAnimationId::Flip), {.to = place, .then = [this] { Land(); }});
  // It replaces the running one, and goes on to that one's goal unless it has its own. A mere shake of the head
  // (Idle, CantMove, CantMoveFlipped) never replaces an animation that goes somewhere or is waited for.
  void PlayAnimation(CardAnimation animation, CardFlight flight = {});
  bool HasPendingAnimation() const { return playing.has_value(); }
  bool IsPlaying(CardAnimationId id) const { return playing && playing->AnimationId == id; }
  // Leaves the card where it is, and calls nothing.
  void StopAnimation();

  // At once.
  void FlipCard(bool faceUp);
  bool IsFacingUp() const { return isFacingUp; }

  // Shows the rank and suit that the card has now, or those given.
  void UpdateFront(const rules::ICard& card);
  void ShowFace(rules::RankAndSuit rankAndSuit);
  void SetFaceLayout(const FaceLayout& layout);
  void SetFront(engine::Ref<engine::Sprite> front);
  // The hash of the face that is shown; none for a front of the template's own.
  std::optional<int> ShownHash() const { return shownHash; }
  // Until ReloadBack the back looks like the front of that type.
  void SetTemporaryBack(rules::CardType cardType);
  void ReloadBack();
  // The sign on a booster card, from 0 to 1.
  void SetIconVisibility(float value);
  // The card itself, with its shadow and shade.
  void ShowMeshRenderer(bool show);
  void Hide() { ShowMeshRenderer(false); }

  void SetShading(CardShade shade);
  CardShade Shading() const { return currentShade; }
  // Less than 1 where many shadows would add up.
  void SetShadowStrength(float share);

  void Float(bool isFloating);
  // In how many turns a bomb will take this stock card; 0 for never.
  void SetWarningLevel(int level);
  int WarningLevel() const { return warningLevel; }
  void SetIdle() { SetWarningLevel(0); }

  // Cards are drawn from the lowest to the highest.
  int MatLayer() const { return matLayer; }
  void SetMatLayer(int layer);
  void SetCardElevation(float height);
  // Raises it just over the cards before it in a pile.
  void SetPileIndex(int index);

  engine::Vec3 WorldPosition() const;
  engine::Quat Rotation() const;
  void SetRotation(engine::Quat rotation);
  engine::Transform& RotationTransform() const { return *rotationTransform; }
  // The node that the clips move. What is to go along with the card belongs under it.
  engine::Transform& LocalAnimationTransform() const { return *localAnimationTransform; }
  engine::MeshRenderer& Mesh() const { return *mesh; }

  // Where the card is touched; in flight, that is where it will land.
  engine::Transform& ColliderTransform() const;
  bool IsClickable() const;
  void SetIsClickable(bool isClickable);
  engine::Vec3 GetCardColliderSize() const;
  void SetCardColliderSize(engine::Vec3 colliderSize);

 protected:
  virtual engine::Ref<engine::Sprite> GetBack() const;

  void OnCreated() override;
  void OnLateUpdate(float seconds) override;
  void OnDestroyed() override;
  void OnFieldsChanged() override;
  void OnCheck(engine::Problems& problems) const override;

 private:
  bool WouldOnlyDisturb(CardAnimation animation, const CardFlight& flight) const;
  void FinishAnimation();
  void Rest();
  void PlaceCollider();
  void ApplyPose();

  engine::Ref<engine::Transform> rotationTransform;
  engine::Ref<engine::Transform> localAnimationTransform;
  engine::Ref<engine::MeshRenderer> mesh;
  engine::Ref<engine::SpriteRenderer> shadow;
  engine::Ref<engine::SpriteRenderer> shadeRenderer;
  engine::Ref<engine::SpriteRenderer> warning;
  engine::OptionalRef<engine::Renderer> icon;
  engine::Ref<engine::Animator> animator;
  engine::Ref<engine::Animator> floatingCardAnimation;
  engine::Ref<engine::BoxCollider> cardCollider;
  bool ownFront = false;
  FaceLayout face;
  // How high a clip holds the card over its shadow.
  float lift = 0;
  // How far a clip has turned the face up, from 0 to 1; negative while no clip turns it.
  float flip = -1;

  ui::AnimatorHelper animatorHelper;
  std::optional<CardAnimation> playing;
  CardFlight currentFlight;
  std::optional<rules::RankAndSuit> shownFace;
  std::optional<int> shownHash;
  CardShade currentShade;
  int matLayer = 0;
  int warningLevel = 0;
  bool isFacingUp = true;
  bool isFlippable = true;
};

// Whoever knows which card back the player has chosen. Without one, cards have the default back.
class ICardBackProvider : public virtual base::Object {
 public:
  virtual engine::Ref<engine::Sprite> EquippedCardBack() const = 0;
};

}  // namespace board
