#pragma once
// The parts of the scene. They decide nothing; each routine ends with its motion.

#include "features/hi_lo/hi_lo_rules.h"
#include "ui/controls/ui_control.h"

namespace engine {
class Animator;
class Image;
class Slider;
}  // namespace engine

namespace hi_lo {

// Template: hi_lo/card.
class VuDaZuzuroCardView final : public engine::Component {
 public:
  static void Describe(base::Describing<VuDaZuzuroCardView>& type);

  void Initialize(rules::RankAndSuit card);
  base::Routine Reveal(VuDaZuzuroFeedback feedback, bool isLastCard);
  base::Routine Discard();
  void SetGlowing(bool isGlowing) { glow->SetActive(isGlowing); }

 private:
  base::Routine Play(std::string clip);

  engine::Ref<engine::Animator> animator;
  engine::Ref<engine::Image> front;
  engine::Ref<engine::Image> back;
  engine::Ref<engine::SceneObject> glow;
  engine::Ref<engine::SceneObject> confetti;
};

// The row slides to the left. The current card and the next stand either side of the middle, larger than the others.
class VuDaZuzuroRowView final : public engine::Component {
 public:
  static void Describe(base::Describing<VuDaZuzuroRowView>& type);

  // Face down, and out of sight to the right.
  void Lay(const Row& row);
  base::Routine MoveIn();
  base::Routine MoveTo(int32_t current);
  base::Routine Reveal(int32_t place, VuDaZuzuroFeedback feedback);
  // Together: those of a row that was begun at an earlier visit.
  base::Routine RevealUpTo(int32_t current);
  base::Routine Discard();

 private:
  base::Routine SlideTo(float newFocus, float seconds);
  void Arrange(float newFocus);

  engine::Ref<VuDaZuzuroCardView> cardTemplet;
  float spacing = 304;
  float middleScale = 1.23f;
  std::vector<engine::Ref<VuDaZuzuroCardView>> cards;
  // The place of the card that stands left of the middle.
  float focus = 0;
};

// A bar with a marker for each card.
class VuDaZuzuroProgressionView final : public engine::Component {
 public:
  static void Describe(base::Describing<VuDaZuzuroProgressionView>& type);

  void Initialize(int32_t cardsToGuess);
  base::Routine ProgressTo(int32_t milestone);
  // One marker at a time, the first card's too.
  base::Routine Revert();

 private:
  base::Routine FillTo(int32_t milestone, float seconds);
  void SetReached(int32_t milestone, bool isReached);

  engine::Ref<engine::Slider> bar;
  engine::Ref<engine::SceneObject> milestones;
  engine::Ref<engine::SceneObject> milestone;
  std::vector<engine::Ref<engine::SceneObject>> markers;
  int32_t reached = -1;
};

}  // namespace hi_lo
