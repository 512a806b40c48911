#pragma once
// Steps that show something until they are stopped, as a rule by the WaitForAny that they stand in.

#include <functional>

#include "engine_support/coroutines/waits.h"
#include "engine_support/highlights/overlay_views.h"

namespace engine {
class Camera;
}

namespace engine_support {

// Dims all but a rectangle, which it follows, and lets touches through only there. The factors enlarge what is seen,
// but not what can be touched.
class HighlightUiRectCoroutine : public Coroutine {
 public:
  HighlightUiRectCoroutine(std::function<UiRect()> rectCalculator, float expandAmountX, float expandAmountY,
                           HighlightType type)
      : rectCalculator(std::move(rectCalculator)), expandAmount(expandAmountX, expandAmountY), type(type) {}

  bool IsDestroyed() const { return !highlightView && !inputBlockerView; }

 private:
  void OnStart() override;
  void Update() override;
  void OnStop() override;

  std::function<UiRect()> rectCalculator;
  engine::Vec2 expandAmount;
  HighlightType type;
  engine::Ref<TutorialHighlightView> highlightView;
  engine::Ref<InputBlockView> inputBlockerView;
};

class HighlightUiRect final : public HighlightUiRectCoroutine {
 public:
  HighlightUiRect(engine::Ref<engine::UiTransform> target, float expandAmountX, float expandAmountY,
                  HighlightType type);
  explicit HighlightUiRect(engine::Ref<engine::UiTransform> target, float expandAmount = 1,
                           HighlightType type = HighlightType::Circle)
      : HighlightUiRect(target, expandAmount, expandAmount, type) {}
};

// Shows from its making on, stays where it is and blocks nothing.
class HighlightWorldPositionCoroutine final : public Coroutine {
 public:
  // Around a cube, or a flat square, that reaches 1 from the position.
  HighlightWorldPositionCoroutine(engine::Vec3 position, const engine::Camera& camera, float expandAmount);
  HighlightWorldPositionCoroutine(engine::Vec3 position, const engine::Camera& camera, float expandAmountX,
                                  float expandAmountY);

 private:
  explicit HighlightWorldPositionCoroutine(const UiRect& rect);
  void OnDestroy() override;

  engine::Ref<TutorialHighlightView> highlightView;
};

// A lesson's own blocker, which lets go while a popup stands in front of the lesson. Others use ui::InputBlocker.
base::Subscription BlockInputInALesson();

class InputBlockerCoroutine final : public Coroutine {
 private:
  void OnStart() override { inputBlocker = BlockInputInALesson(); }
  void OnStop() override { inputBlocker.Dispose(); }

  base::Subscription inputBlocker;
};

// Both count their seconds from this call. Blocks input for that long, and then waits for the tap.
Sequence WithAccidentalClickPrevention(WaitForUserTapCoroutine tap, float seconds,
                                       const base::ITimeProvider* timeProvider = nullptr);
// Blocks input until the tap, which is only taken after the delay.
WaitForAny WithInputBlocker(WaitForUserTapCoroutine tap, float seconds,
                            const base::ITimeProvider* timeProvider = nullptr);

}  // namespace engine_support
