#pragma once

#include <functional>

#include "engine/animation/tween.h"
#include "rules/cards/card_type.h"

namespace engine {
class Camera;
}

namespace ui {

struct StreakRewardCardAnimationSettings;

// What the flight needs of a card's controller, which is a component on the card's root.
class IStreakRewardCard : public virtual base::Object {
 public:
  // Kinds derived from the regular one too.
  virtual bool IsRegularCard() const = 0;
  virtual void ShowTemporaryBack(rules::CardType ofType) = 0;
  virtual void ReloadBack() = 0;
};

// Flies a card that a streak has won from the streak meter, by way of the screen's middle, to the stock pile.
struct StreakRewardCardsAnimator {
  struct Cameras {
    // Absent where the HUD is an overlay.
    engine::Ref<engine::Camera> ui;
    engine::Ref<engine::Camera> world;
  };

  // The index counts the cards that are won together. Killed, the flight leaves its effect on the card.
  static engine::TweenSequence AnimateCard(const engine::Ref<IStreakRewardCard>& card, int index,
                                           engine::Vec3 targetPosition, std::function<void()> onFinished,
                                           engine::Vec3 uiStartPosition, const Cameras& cameras);
  static engine::TweenSequence CreateTweenSequence(engine::Vec3 targetPosition,
                                                   const engine::Ref<IStreakRewardCard>& card, int index,
                                                   const StreakRewardCardAnimationSettings& settings,
                                                   engine::Quat initialRotation, const engine::Camera& worldCamera);
  static void ChangeBackMaterial(IStreakRewardCard& card, bool isFirstPart);
};

}  // namespace ui
