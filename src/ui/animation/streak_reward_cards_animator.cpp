/*
 * Flies a won card from its place on the HUD to a pile in the world, by way of the screen's
 * middle. AnimateCard works out the start and sets the card's pose, then CreateTweenSequence
 * builds the steps from that pose, so the pose has to be set first. The index spreads cards that
 * fly together, both at the start and in the row where they pause. The last step writes through a
 * plain reference to the card's transform, so the card must outlive the flight.
 */
#include "ui/animation/streak_reward_cards_animator.h"

#include "engine/drawing/camera.h"
#include "engine/drawing/screen.h"
#include "engine_support/resources/required_resource.h"
#include "ui/bursts/reward_presentation_settings.h"

namespace ui {
namespace {

using namespace engine;

constexpr Vec3 upShift{0, 0.1f, 0};
constexpr Vec3 rightShift{1.4f, 0, 0};
// A turn about y for each card before this one: index 2 is turned by 30.
constexpr Vec3 fanOutShift{0, 15, 0};
constexpr float showSeconds = 0.5f;

Transform& PlaceOf(const Ref<IStreakRewardCard>& card) {
  return card.As<Component>()->Place();
}

// An overlay has no depth, so a card that comes from one starts a little above the pile.
Vec3 IntoWorld(Vec3 uiPosition, Vec3 target, const StreakRewardCardsAnimator::Cameras& cameras) {
  // The screen is the common ground of the two cameras: the HUD's point goes to pixels and back
  // out through the world's camera.
  if (cameras.ui) return cameras.world->ScreenToWorld(cameras.ui->WorldToScreen(uiPosition));
  // Without a HUD camera x and y are taken as pixels already. At 0.9 of the pile's depth, a pile
  // at 20 has the card start at 18, nearer to the camera.
  const float depth = cameras.world->WorldToScreen(target).z * 0.9f;
  return cameras.world->ScreenToWorld({uiPosition.x, uiPosition.y, depth});
}

}  // namespace

TweenSequence StreakRewardCardsAnimator::AnimateCard(const Ref<IStreakRewardCard>& card, int index, Vec3 targetPosition,
                                                     std::function<void()> onFinished, Vec3 uiStartPosition,
                                                     const Cameras& cameras) {
  const StreakRewardCardAnimationSettings& settings = Settings::RewardPresentation().streakRewardCardAnimationSettings;
  const auto count = static_cast<float>(index);
  Transform& place = PlaceOf(card);
  // Read before the turns below, because the flight ends in this rotation.
  const Quat initialRotation = place.Rotation();
  // Card 0 starts 0.1 up; card 2 starts 0.3 up and 2.8 to the right, so that cards won together
  // don't coincide.
  place.SetPosition(IntoWorld(uiStartPosition, targetPosition, cameras) + upShift * (count + 1) + rightShift * count);
  place.SetLocalScale(0);
  place.SetRotation(initialRotation * FromEuler(settings.initialCardRotation) * FromEuler(fanOutShift * count));

  const Ref<SceneObject> effect =
      engine_support::InstantiateResource<SceneObject>(settings.vfxTempletPath.Path(), &place.Owner());
  effect->Place().SetLocalPosition({0, 1, 0});
  TweenSequence flight = CreateTweenSequence(targetPosition, card, index, settings, initialRotation, *cameras.world);
  // These run after the step that settles the card, so the callback finds it in place and its
  // effect destroyed.
  flight.Then([effect] { effect->Destroy(); }).Then(std::move(onFinished));
  return flight;
}

TweenSequence StreakRewardCardsAnimator::CreateTweenSequence(Vec3 targetPosition, const Ref<IStreakRewardCard>& card,
                                                             int index,
                                                             const StreakRewardCardAnimationSettings& settings,
                                                             Quat initialRotation, const Camera& worldCamera) {
  Transform& place = PlaceOf(card);
  const Vec3 centre = worldCamera.ScreenToWorld(Vec3(Screen::Size() / 2.0f, 0));
  // The height is the card's own at this moment, its starting height; only x and z come from the
  // screen's middle.
  const Vec3 inRow = Vec3(centre.x, place.Position().y, centre.z) + rightShift * static_cast<float>(index);
  ChangeBackMaterial(*card, true);
  TweenSequence flight = Tweens::Sequence();
  // Appended steps follow one another: grow, turn, move to the row, change the back, wait, move to
  // the pile. The wait is half a second longer than the setting, so 1 gives 1.5.
  flight.Append(Tweens::Scale(place, 1, settings.scalingDuration).Ease(settings.scalingEase))
      .Append(Tweens::Turn(place, initialRotation, settings.rotationDuration).Ease(settings.rotationEase))
      .Append(Tweens::Move(place, inRow, settings.moveSegmentDuration).Ease(settings.moveEase))
      .Call([card] { ChangeBackMaterial(*card, false); })
      .Pause(showSeconds + settings.pauseDuration)
      .Append(Tweens::Move(place, targetPosition, settings.moveSegmentDuration).Ease(settings.moveEase))
      .Then([&place, targetPosition, initialRotation] {
        // Sets the final pose outright, so that the card's rest doesn't depend on where the eases
        // leave it.
        place.SetPosition(targetPosition);
        place.SetRotation(initialRotation);
      });
  return flight;
}

// Called twice in a flight: the first part covers the back, the second reloads it. Other kinds of
// card keep their back throughout.
void StreakRewardCardsAnimator::ChangeBackMaterial(IStreakRewardCard& card, bool isFirstPart) {
  if (!card.IsRegularCard()) return;
  if (isFirstPart) {
    card.ShowTemporaryBack(rules::CardType::PlusCard);
  } else {
    card.ReloadBack();
  }
}

}  // namespace ui
