/*
 * Shows one card through its mesh, shadow, shade and collider, and runs its clips and flights.
 * SetupFromICard chooses back, front and side; after that, changes of side, shade or the clip
 * fields all meet in ApplyPose, which works out the whole pose anew. PlayAnimation records the
 * clip and its flight in playing and currentFlight, and the end of the clip or StopAnimation
 * clears both through Rest. While a flight has a goal, the collider waits there instead of moving
 * with the card.
 */
#include "board/cards/card_view.h"

#include <fmt/core.h>

#include <cmath>

#include "board/cards/card_animator_helper.h"
#include "board/cards/card_utils.h"
#include "board/cards/deck_definition.h"
#include "contracts/services.h"
#include "engine/core/registry.h"
#include "engine/drawing/renderer.h"
#include "engine/drawing/sprite.h"
#include "engine/input/box_collider.h"
#include "engine_support/resources/required_resource.h"
#include "framework/logging.h"

namespace board {
namespace {

using namespace engine;

// The camera has perspective, so heights that only order cards are kept too small to show.
constexpr float pileHeight = 0.35f;
// Card 100 of a pile lies at 0.45, only 0.1 above the first.
constexpr float heightPerPileCard = 0.001f;

constexpr Vec3 shadowOffset{0.07f, 0, -0.3f};
constexpr Vec3 shadowOffsetPerLift{0.05f, 0, -0.16f};
// A face shows by its shade that it can't be played. A back needs less, and the plum would dull it.
constexpr float shadeOnBack = 0.45f;
constexpr int calmestWarningLevel = 3;

}  // namespace

DESCRIBE(CardView) {
  type.FIELD(rotationTransform)
      .FIELD(localAnimationTransform)
      .FIELD(mesh)
      .FIELD(shadow)
      .FIELD(shadeRenderer)
      .FIELD(warning)
      .FIELD(icon)
      .FIELD(animator)
      .FIELD(floatingCardAnimation)
      .FIELD(cardCollider)
      .FIELD(ownFront)
      .FIELD(face)
      .FIELD(lift)
      .FIELD(flip);
}
COMPONENT(CardView);

void CardView::OnCreated() {
  animatorHelper.Init(animator, &Place(), rotationTransform);
  SetMatLayer(0);
  ApplyPose();
}

// The animator's clips refer back to the view.
void CardView::OnDestroyed() {
  // Must come first, since going to rest still needs the animator that is released below.
  StopAnimation();
  animatorHelper.Init({}, {}, {});
  animator = {};
}

// A card in flight is touched where it will land, so that it is never in the way of a fast player.
void CardView::OnLateUpdate(float /*seconds*/) {
  // Repeated each frame, because the moving card would otherwise carry the box along.
  PlaceCollider();
}

void CardView::PlaceCollider() {
  Transform& box = cardCollider->Place();
  if (!currentFlight.to) return box.SetLocalPosition({});
  // Adds the offset of the rotation node from the card, so that the box keeps the card's present
  // elevation at the goal.
  box.SetPosition(*currentFlight.to + rotationTransform->Position() - WorldPosition());
}

void CardView::OnFieldsChanged() {
  ApplyPose();
}

void CardView::OnCheck(Problems& problems) const {
  if (!animator) return;
  for (const CardAnimationId id : base::ValuesOf<CardAnimationId>()) {
    if (!animator->Find(base::TextOf(id))) problems.push_back("The card has no clip " + base::TextOf(id));
  }
}

void CardView::SetupFromICard(const rules::ICard& card) {
  // Set before FlipCard, whose ApplyPose reads it.
  isFlippable = rules::Is<rules::IFlippableCard>(card);
  ReloadBack();
  UpdateFront(card);
  FlipCard(card.IsFacingUp());
}

void CardView::PlayAnimation(CardAnimation animation, CardFlight flight) {
  if (!animator || WouldOnlyDisturb(animation, flight)) return;
  OnAnimationStarted.Emit(animation.AnimationId, animation.PlayBackward);
  const Ref<Clip> clip = animator->Find(CardAnimatorHelper::GetAnimationHashByCardAnimationId(animation.AnimationId));
  if (!clip) return framework::Log::Error("The card has no clip " + base::TextOf(animation.AnimationId), this);

  // Has to happen before currentFlight is replaced. A card on its way to a place that starts a
  // Flip without a goal still lands there, but the old flight's then is dropped.
  if (!flight.to) flight.to = currentFlight.to;
  if (!flight.turnTo) flight.turnTo = currentFlight.turnTo;
  playing = animation;
  currentFlight = std::move(flight);
  const auto direction = animation.PlayBackward ? ui::PlaybackDirection::Backward : ui::PlaybackDirection::Forward;
  // The two flags say whether there is a goal and a turn; the zero vector and noRotation only fill
  // the arguments when there is none.
  animatorHelper.PlayAnimationAndGoToPosition(
      0, clip->key, direction, [this] { FinishAnimation(); }, currentFlight.to.has_value(),
      currentFlight.turnTo.has_value(), currentFlight.to.value_or(Vec3{}), currentFlight.turnTo.value_or(noRotation),
      clip->length, CardAnimatorHelper::GetSpeedMultiplier(animation.AnimationId));
  // Moves the box at once, so that a touch before the next late update already finds it at the
  // goal.
  PlaceCollider();
}

bool CardView::WouldOnlyDisturb(CardAnimation animation, const CardFlight& flight) const {
  using enum CardAnimationId;
  const CardAnimationId id = animation.AnimationId;
  const bool isGesture = (id == Idle || id == CantMove || id == CantMoveFlipped) && !flight.to && !flight.then;
  // A CantMove during a flight is refused, but it may replace a clip that has neither a goal nor a
  // callback.
  return isGesture && playing && (currentFlight.to || currentFlight.then);
}

void CardView::FinishAnimation() {
  // A listener or then may let go of the card, so the view is held until both have run.
  const Ref<CardView> alive(this);
  // Both are taken out before Rest clears them. Resting before the calls also means that an
  // animation started by a listener or by then isn't wiped out afterwards.
  const CardAnimation finished = *playing;
  const std::function<void()> then = std::move(currentFlight.then);
  Rest();
  OnAnimationFinished.Emit(finished.AnimationId, finished.PlayBackward);
  if (then) then();
}

void CardView::StopAnimation() {
  animatorHelper.KillAllTweens();
  // While something is playing there is sure to be an animator, which Rest uses unchecked.
  if (playing) Rest();
}

// Leaving a clip takes its pose back.
void CardView::Rest() {
  playing.reset();
  // With the goal gone, the next PlaceCollider puts the box back on the card.
  currentFlight = {};
  animator->Play(base::TextOf(CardAnimationId::Idle));
}

void CardView::FlipCard(bool faceUp) {
  isFacingUp = faceUp;
  ApplyPose();
}

// A card that never lies face down doesn't turn on its way from the stock.
void CardView::ApplyPose() {
  const bool isTurning = flip >= 0 && (isFlippable || IsPlaying(CardAnimationId::Flip));
  // 1 is face up at 0 degrees and 0 is face down at 180, so a flip of 0.25 stands at 135 degrees.
  const float shareUp = isTurning ? flip : (isFacingUp ? 1.0f : 0.0f);
  const float degrees = 180 * (1 - shareUp);
  mesh->Place().SetLocalAngles({0, 0, degrees});
  // At a shade of 0.8 the overlay has an alpha of 0.2 on a face and 0.09 on a back, blending in
  // between as the card turns.
  shadeRenderer->SetAlpha((1 - currentShade.shade) * Lerp(shadeOnBack, 1.0f, shareUp));

  const Vec3 position = localAnimationTransform->LocalPosition();
  // Only the height is replaced, so x and z keep what a clip gave them.
  localAnimationTransform->SetLocalPosition({position.x, lift, position.z});
  // Beyond a lift of 8 the shadow moves no further away.
  shadow->Place().SetLocalPosition(shadowOffset + shadowOffsetPerLift * std::min(lift, 8.0f));
  // The shadow narrows with the turning card, but keeps 0.15 of its width when the card stands on
  // edge.
  shadow->Place().SetLocalScale({std::max(0.15f, std::abs(std::cos(Radians(degrees)))), 1, 1});
}

void CardView::UpdateFront(const rules::ICard& card) {
  if (ownFront) return;
  const int hash = CardUtils::GetCardHash(card);
  // A picture from the selected deck goes before the composed faces.
  if (const auto picture = Settings::DeckCollections().selectedDeck.GetCardSpritePath(hash); !picture.IsEmpty()) {
    SetFront(engine_support::Resource<Sprite>(picture.path));
    // Set after SetFront, which clears it.
    shownHash = hash;
    return;
  }
  const auto* regular = rules::As<rules::IRegularCard>(card);
  // A strict-colour card is regular as well, but its hash differs from that of its suit and rank,
  // so it goes on to OfHash.
  if (regular && hash == CardUtils::GetCardHash(regular->Suit(), regular->Rank())) {
    return ShowFace(regular->GetRankAndSuit());
  }
  const Ref<Sprite> front = CardFaces::OfHash(hash);
  // The front shown before stays in place.
  if (!front) return framework::Log::Error(fmt::format("Cannot find card sprite id {0} ({0}", hash), this);
  SetFront(front);
  shownHash = hash;
}

void CardView::ShowFace(rules::RankAndSuit rankAndSuit) {
  mesh->SetFront(CardFaces::Of(rankAndSuit, face));
  // Remembered so that SetFaceLayout can draw the same face again. Fronts that came through
  // SetFront clear it, and a new layout leaves them alone.
  shownFace = rankAndSuit;
  shownHash = CardUtils::GetCardHash(rankAndSuit.Suit, rankAndSuit.Rank);
}

void CardView::SetFaceLayout(const FaceLayout& layout) {
  face = layout;
  if (shownFace) ShowFace(*shownFace);
}

void CardView::SetFront(Ref<Sprite> front) {
  mesh->SetFront(std::move(front));
  shownFace.reset();
  shownHash.reset();
}

Ref<Sprite> CardView::GetBack() const {
  const auto* provider = Services::TryGetService<ICardBackProvider>();
  return provider ? provider->EquippedCardBack() : engine_support::Resource<Sprite>("card-back-peppermint");
}

void CardView::SetTemporaryBack(rules::CardType cardType) {
  // The hash is that of variant 0, so a lock gives the gold one. A type without an offset, such as
  // RegularCard, throws.
  mesh->SetBack(CardFaces::OfHash(CardUtils::GetCardHash(cardType)));
}

void CardView::ReloadBack() {
  mesh->SetBack(GetBack());
}

void CardView::SetIconVisibility(float value) {
  if (icon) icon->SetAlpha(value);
}

void CardView::ShowMeshRenderer(bool show) {
  mesh->SetEnabled(show);
  shadow->SetEnabled(show);
  shadeRenderer->SetEnabled(show);
}

void CardView::SetShading(CardShade shade) {
  // Listeners hear only of real changes.
  if (shade == currentShade) return;
  currentShade = shade;
  ApplyPose();
  OnSetShading.Emit(shade);
}

void CardView::SetShadowStrength(float share) {
  shadow->SetAlpha(share);
}

void CardView::Float(bool isFloating) {
  floatingCardAnimation->Set("float", isFloating ? 1 : 0);
}

void CardView::SetWarningLevel(int level) {
  // Stores the new level and stops if it is the old one, so the warning isn't triggered again.
  if (std::exchange(warningLevel, level) == level) return;
  warning->Owner().SetActive(level > 0);
  if (level <= 0) return;
  warning->SetSprite(
      engine_support::Resource<Sprite>(fmt::format("bomb-warning-{}", std::min(level, calmestWarningLevel))));
  floatingCardAnimation->Trigger("warn_trigger");
}

void CardView::SetMatLayer(int layer) {
  matLayer = layer;
  const DeckDefinitionDataSheet& deck = Settings::DeckCollections().selectedDeck;
  SetCardElevation(deck.BaseCardHeight + deck.HeightPerLayer * static_cast<float>(layer));
}

void CardView::SetPileIndex(int index) {
  // Cards in a pile all count as layer 0, and their order shows in the height alone.
  matLayer = 0;
  SetCardElevation(pileHeight + heightPerPileCard * static_cast<float>(index));
}

void CardView::SetCardElevation(float height) {
  const Vec3 position = rotationTransform->LocalPosition();
  rotationTransform->SetLocalPosition({position.x, height, position.z});
}

Vec3 CardView::WorldPosition() const {
  return Place().Position();
}

Quat CardView::Rotation() const {
  // Relative to the parent node, whereas WorldPosition is in the world.
  return rotationTransform->LocalRotation();
}

void CardView::SetRotation(Quat rotation) {
  rotationTransform->SetLocalRotation(rotation);
}

Transform& CardView::ColliderTransform() const {
  return cardCollider->Place();
}

bool CardView::IsClickable() const {
  return cardCollider->IsEnabled();
}

void CardView::SetIsClickable(bool isClickable) {
  cardCollider->SetEnabled(isClickable);
}

Vec3 CardView::GetCardColliderSize() const {
  return cardCollider->Size();
}

void CardView::SetCardColliderSize(Vec3 colliderSize) {
  cardCollider->SetSize(colliderSize);
}

}  // namespace board
