#pragma once

#include "engine/core/component.h"
#include "engine/math/vectors.h"

namespace ui {

// Fits something to the screen's proportions when it is created, and again when the window gets others.
class ScreenFit : public engine::Component {
 protected:
  static constexpr float ComparisonThreshold = 0.005f;
  static constexpr float ReferenceAspectRatio = 1334.0f / 750;

  virtual void Initialize() {}
  virtual void Fit(float aspectRatio) = 0;
  void OnCreated() override;
  void OnUpdate(float seconds) override;

 private:
  float fittedAspectRatio = 0;
};

// A canvas fits its width on a screen that is narrower than its reference, and otherwise its height.
class AspectRatioCanvasScaler : public ScreenFit {
 private:
  void Fit(float aspectRatio) override;
  void OnCheck(engine::Problems& problems) const override;
};

// Shrinks its object on a narrow screen.
class AspectRatioTransformScaler : public ScreenFit {
 private:
  void Fit(float aspectRatio) override;
};

// Changes the field of view of its object's camera, starting from the one that it was created with.
class CameraFit : public ScreenFit {
 protected:
  virtual float FieldOfViewFor(float aspectRatio, float defaultDegrees) const = 0;

 private:
  void Initialize() override;
  void Fit(float aspectRatio) override;
  void OnCheck(engine::Problems& problems) const override;

  float defaultVerticalFieldOfView = 0;
};

// Widens the view on a narrow screen.
class AspectRatioPerspectiveCameraScaler : public CameraFit {
 private:
  float FieldOfViewFor(float aspectRatio, float defaultDegrees) const override;
};

// On every screen the camera sees as far to the sides as on one of 2436 by 1125.
class HorizontalFovPerspectiveCameraLock : public CameraFit {
 public:
  static float VerticalToHorizontalFov(float verticalDegrees, float aspectRatio);

 private:
  float FieldOfViewFor(float aspectRatio, float defaultDegrees) const override;
};

}  // namespace ui
