#pragma once
// Where the climber stands: the sign, the sky and the path of floors. A camp is a floor without a troll.

#include "engine/animation/tween.h"
#include "engine/core/component.h"

namespace engine {
class Animator;
class Label;
class Spline;
}  // namespace engine
namespace ui {
class Localized;
class StateRoot;
}  // namespace ui

namespace tower {

bool IsCamp(int32_t floor);

// Its states are "Safe" on a camp, "Next" one floor below it, and "Near".
class DeredIrUravediCampView final : public engine::Component {
 public:
  static void Describe(base::Describing<DeredIrUravediCampView>& type);
  void Refresh(int32_t floor);

 private:
  engine::OptionalRef<ui::StateRoot> root;
  // Filled with the floor, and with the floors to go.
  engine::OptionalRef<ui::Localized> camp;
  engine::OptionalRef<ui::Localized> hint;
};

// The sun sets over a camp, and the climber walks to each new floor.
class DeredIrUravediBackgroundView final : public engine::Component {
 public:
  static void Describe(base::Describing<DeredIrUravediBackgroundView>& type);
  void Refresh(int32_t floor);

 private:
  void ShowSunset(bool isShown);

  engine::Ref<engine::CanvasGroup> sunsetBackground;
  engine::Ref<engine::CanvasGroup> sunsetForeground;
  engine::Ref<engine::SceneObject> defaultSky;
  engine::Ref<engine::Animator> animator;
  engine::Tween fade;
  engine::Tween arrival;
  bool isInSunset = false;
};

class DeredIrUravediProgressPoint final : public engine::Component {
 public:
  static void Describe(base::Describing<DeredIrUravediProgressPoint>& type);
  void Initialize(int32_t floor, engine::Vec2 position);
  // "Completed", "Current" or "NotActive"
  void SetState(std::string_view state);

 private:
  engine::Ref<ui::StateRoot> root;
  engine::Ref<engine::Label> label;
};

// A point for each floor, on a strip that scrolls after the climber.
class DeredIrUravediProgressView final : public engine::Component {
 public:
  static void Describe(base::Describing<DeredIrUravediProgressView>& type);
  void Initialize(int32_t floorTotal);
  void UpdateProgress(int32_t floor);

 private:
  void ShowPoint(int32_t number, int32_t currentFloor);
  void WalkTo(int32_t floor);
  engine::Vec2 PlaceOf(int32_t floor) const;

  engine::Ref<engine::Spline> splineContainer;
  engine::Ref<DeredIrUravediProgressPoint> dotsTemplet;
  engine::Ref<DeredIrUravediProgressPoint> milestoneTemplet;
  engine::Ref<engine::UiTransform> background;
  engine::Ref<engine::UiTransform> climber;
  std::vector<engine::Ref<DeredIrUravediProgressPoint>> points;
  int32_t floorCount = 0;
};

}  // namespace tower
