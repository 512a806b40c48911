#pragma once

#include "engine/core/component.h"
#include "rules/events/special_card_events.h"

namespace engine {
class Animator;
class Particles;
}  // namespace engine

namespace special_cards {

// The three steps that drive a squatter out. Fields: bgAnim, appearVfxPs, steps (what shows in each filled one).
class HoldSlotSquatterUIStreakView final : public engine::Component {
 public:
  static void Describe(base::Describing<HoldSlotSquatterUIStreakView>& type);

  void PlayAnim(bool isOn);
  void PlayAppearVfx();
  void SetStreak(int filledSteps);

 private:
  engine::Ref<engine::Animator> bgAnim;
  engine::Ref<engine::Particles> appearVfxPs;
  std::vector<engine::Ref<engine::SceneObject>> steps;
};

// The hold slot of a level with a squatter. Fields: squatterAnimator, streakView, gumHit, uIStreakViewDelay.
class SquatterSpot final : public engine::Component {
 public:
  static void Describe(base::Describing<SquatterSpot>& type);

  void Enter(rules::HoldSlotSquatterState state);
  bool IsSquatterActive() const { return isSquatterActive; }
  // Only a squatter that has not been hit yet is in the mood.
  void Laugh();
  // By the hammer. Its state waits for an undo.
  void KnockOut();
  void UndoKnockOut();

 private:
  void ShowStreakView();
  void HideStreakView(float delay);

  engine::Ref<engine::Animator> squatterAnimator;
  engine::Ref<HoldSlotSquatterUIStreakView> streakView;
  engine::Ref<engine::Particles> gumHit;
  float uIStreakViewDelay = 1.5f;

  rules::HoldSlotSquatterState currSquatterState = rules::HoldSlotSquatterState::Inactive;
  bool isSquatterActive = false;
};

}  // namespace special_cards
