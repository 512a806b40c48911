/*
 * Adapts a canvas, a transform or a camera to the screen's width divided by its height. The shared
 * base compares that ratio in each update with the one last fitted, and calls Fit only when it
 * differs. Cameras keep their starting angle, from which a further override computes the new one.
 */
#include "ui/helpers/screen_fit.h"

#include <cmath>

#include "engine/canvas/canvas.h"
#include "engine/core/registry.h"
#include "engine/core/transform.h"
#include "engine/drawing/camera.h"
#include "engine/drawing/screen.h"

namespace ui {

using namespace engine;

COMPONENT(AspectRatioCanvasScaler);
COMPONENT(AspectRatioTransformScaler);
COMPONENT(AspectRatioPerspectiveCameraScaler);
COMPONENT(HorizontalFovPerspectiveCameraLock);

void ScreenFit::OnCreated() {
  // The starting angle has to be read before the first Fit overwrites it.
  Initialize();
  OnUpdate(0);
}

void ScreenFit::OnUpdate(float /*seconds*/) {
  // The stored ratio starts at 0, so the call from OnCreated fits at once.
  if (std::exchange(fittedAspectRatio, Screen::Aspect()) != Screen::Aspect()) Fit(fittedAspectRatio);
}

void AspectRatioCanvasScaler::Fit(float aspectRatio) {
  const Ref<Canvas> canvas = Get<Canvas>();
  const Vec2 reference = canvas->ReferenceSize();
  canvas->SetMatch(reference.x / reference.y - aspectRatio > ComparisonThreshold ? 0 : 1);
}

void AspectRatioCanvasScaler::OnCheck(Problems& problems) const {
  if (!Get<Canvas>()) problems.push_back("a canvas scaler needs a Canvas on its node");
}

void AspectRatioTransformScaler::Fit(float aspectRatio) {
  Place().SetLocalScale(std::min(1.0f, aspectRatio / ReferenceAspectRatio));
}

void CameraFit::Initialize() {
  defaultVerticalFieldOfView = Get<Camera>()->FieldOfView();
}

void CameraFit::Fit(float aspectRatio) {
  Get<Camera>()->SetFieldOfView(FieldOfViewFor(aspectRatio, defaultVerticalFieldOfView));
}

void CameraFit::OnCheck(Problems& problems) const {
  if (!Get<Camera>()) problems.push_back("a camera's fit needs a Camera on its node");
}

float AspectRatioPerspectiveCameraScaler::FieldOfViewFor(float aspectRatio, float defaultDegrees) const {
  if (ReferenceAspectRatio - aspectRatio <= ComparisonThreshold) return defaultDegrees;
  const float narrowness = Clamp01(1 - aspectRatio / ReferenceAspectRatio);
  // At 1200 by 900, 40 degrees become 53.36 - 3.14 * 0.25 = 52.57.
  return ReferenceAspectRatio * defaultDegrees / aspectRatio - 3.14f * narrowness;
}

float HorizontalFovPerspectiveCameraLock::VerticalToHorizontalFov(float verticalDegrees, float aspectRatio) {
  return Degrees(2 * std::atan(std::tan(Radians(verticalDegrees) / 2) * aspectRatio));
}

float HorizontalFovPerspectiveCameraLock::FieldOfViewFor(float aspectRatio, float defaultDegrees) const {
  // 40 degrees upright are 76.5 across at 2436 by 1125. At 1200 by 900 it takes 61.17 upright to
  // see the same 76.5.
  const float horizontal = VerticalToHorizontalFov(defaultDegrees, 2436.0f / 1125);
  return VerticalToHorizontalFov(horizontal, 1 / aspectRatio);
}

}  // namespace ui
