/*
 * Puts highlight and input-block views on the screen and ties their removal to the end of a step
 * or of a subscription. HighlightUiRectCoroutine makes its views when it starts and updates them
 * in each step, while HighlightWorldPositionCoroutine makes its view at construction, with a fixed
 * rect. The last two functions combine a blocker, a delay and a tap in different orders.
 */
#include "engine_support/highlights/highlight_steps.h"

#include "engine/drawing/camera.h"
#include "engine_support/screen/ui_rects.h"

namespace engine_support {
namespace {

void FadeAway(const engine::Ref<TutorialHighlightView>& view) {
  if (view) view->Show(false, [view] { view->Owner().Destroy(); });
}

void Remove(const engine::Ref<InputBlockView>& view) {
  if (!view) return;
  view->Owner().SetActive(false);
  view->Owner().Destroy();
}

// Spans the projections of two opposite corners: for a position of (5, 0, 5) and a half size of
// (1, 0, 1) these are (4, 0, 4) and (6, 0, 6).
UiRect RectAround(engine::Vec3 position, engine::Vec3 halfSize, const engine::Camera& camera) {
  UiRectCalculator bounds;
  bounds.Encapsulate(ScreenPosition::FromEnginePoint(camera.WorldToScreen(position - halfSize)));
  bounds.Encapsulate(ScreenPosition::FromEnginePoint(camera.WorldToScreen(position + halfSize)));
  return bounds.ToRect();
}

}  // namespace

void HighlightUiRectCoroutine::OnStart() {
  highlightView = TutorialHighlightView::Create(type);
  highlightView->Show(true);
  inputBlockerView = InputBlockView::Create();
}

void HighlightUiRectCoroutine::Update() {
  // The rect is worked out anew in each step, so the views follow a moving target; only the
  // highlight gets the extra margin.
  if (highlightView) highlightView->Highlight(rectCalculator().Expand(expandAmount.x, expandAmount.y));
  if (inputBlockerView) inputBlockerView->Highlight(rectCalculator());
}

void HighlightUiRectCoroutine::OnStop() {
  FadeAway(highlightView);
  Remove(inputBlockerView);
}

HighlightUiRect::HighlightUiRect(engine::Ref<engine::UiTransform> target, float expandAmountX, float expandAmountY,
                                 HighlightType type)
    : HighlightUiRectCoroutine([target] { return GetUiRect(target); }, expandAmountX, expandAmountY, type) {}

HighlightWorldPositionCoroutine::HighlightWorldPositionCoroutine(engine::Vec3 position, const engine::Camera& camera,
                                                                 float expandAmount)
    : HighlightWorldPositionCoroutine(RectAround(position, {1, 1, 1}, camera).Expand(expandAmount)) {}

HighlightWorldPositionCoroutine::HighlightWorldPositionCoroutine(engine::Vec3 position, const engine::Camera& camera,
                                                                 float expandAmountX, float expandAmountY)
    : HighlightWorldPositionCoroutine(RectAround(position, {1, 0, 1}, camera).Expand(expandAmountX, expandAmountY)) {}

HighlightWorldPositionCoroutine::HighlightWorldPositionCoroutine(const UiRect& rect)
    : highlightView(TutorialHighlightView::Create(HighlightType::Circle)) {
  highlightView->Show(true);
  highlightView->Highlight(rect);
}

// Not left to OnStop, which a step that never started skips, though its view has been there since
// construction.
void HighlightWorldPositionCoroutine::OnDestroy() {
  FadeAway(highlightView);
}

base::Subscription BlockInputInALesson() {
  return base::Subscription([view = InputBlockView::Create()] { Remove(view); });
}

Sequence WithAccidentalClickPrevention(WaitForUserTapCoroutine tap, float seconds,
                                       const base::ITimeProvider* timeProvider) {
  // The delay counts from this call. Its end stops the blocker, and the tap is looked for from the
  // next step on.
  return Sequence(WaitForAny(InputBlockerCoroutine(), WaitForTime(seconds, timeProvider)), std::move(tap));
}

WaitForAny WithInputBlocker(WaitForUserTapCoroutine tap, float seconds, const base::ITimeProvider* timeProvider) {
  // Here the blocker stays until the tap, since the delay and the tap form a single child of the
  // WaitForAny.
  return WaitForAny(InputBlockerCoroutine(), Sequence(WaitForTime(seconds, timeProvider), std::move(tap)));
}

}  // namespace engine_support
