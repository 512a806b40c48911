#pragma once

#include "base/task.h"
#include "engine/core/component.h"

namespace engine {
class Animator;
class Image;
class Spline;
}  // namespace engine

namespace globe_trotting {

// The dash that so many passports reach. The three chests stand at fixed shares of the path, whatever the stretches.
int32_t DashIndexFor(int32_t passports, const std::vector<int32_t>& stretches, int32_t dashCount);

// The dashes along a spline, and the pin that hops over them.
class JourneyPath final : public engine::Component {
 public:
  static void Describe(base::Describing<JourneyPath>& type);

  // From where the pin was last seen to where the passports reach now. After a loss it just stands further back.
  base::Task<> TryAnimatePin();

 private:
  void OnCreated() override;
  void PaintUpTo(int32_t lastDash);
  engine::Vec2 PlaceOf(int32_t dash) const;

  int32_t numLines = 40;
  engine::Ref<engine::Spline> spline;
  engine::Ref<engine::Image> dashTemplet;
  engine::Ref<engine::SceneObject> pin;
  engine::Ref<engine::Animator> pinAnimator;
  std::vector<engine::Ref<engine::Image>> dashes;
};

}  // namespace globe_trotting
