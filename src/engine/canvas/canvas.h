#pragma once

#include <optional>
#include <vector>

#include "engine/drawing/camera.h"
#include "engine/drawing/visual.h"

namespace engine {

// The ground for rectangles, which are drawn in the order of the tree and can be touched. It covers
// the screen: before its camera, or above everything without one. It follows the window by itself,
// so that all of its reference size is always seen. A canvas within a canvas only changes the order.
// Fields: camera, distance, referenceSize, sortingLayer, order, and
//   inWorld          it is not fitted to the screen but stands where it is put
//   overrideSorting  within another canvas: it is sorted by its own layer and order (the default)
class Canvas : public Visual {
 public:
  static void Describe(base::Describing<Canvas>& type);
  static std::vector<Ref<Canvas>> All();
  static void FitAll();

  // The outermost canvas, which may be this one.
  Ref<Canvas> Root() const;
  // The camera through which it is seen; absent for an overlay.
  Ref<Camera> Eye() const;
  void SetCamera(Ref<Camera> value);
  bool IsInWorld() const;

  Vec2 ReferenceSize() const { return referenceSize; }
  // For good: 0 matches the reference width, 1 the height.
  void SetMatch(float value);
  // Pixels a unit.
  float ScaleFactor() const;

  void Enclose(Staging& staging) override;
  bool HidesTreeWhenOff() const override { return true; }

 protected:
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnParentChanged() override;

 private:
  const Canvas& Outermost() const;
  void Fit();

  OptionalRef<Camera> camera;
  float distance = 100;
  Vec2 referenceSize{2436, 1125};
  std::optional<float> match;
  bool inWorld = false;
  bool overrideSorting = true;
  Ref<Canvas> outer;
};

// Holds for its node and all below it. Fields: alpha, interactable, hitTestable.
class CanvasGroup : public Visual {
 public:
  static void Describe(base::Describing<CanvasGroup>& type);
  // Whether every group above the object lets it be used.
  static bool AllowInteraction(const SceneObject& object);

  float Alpha() const { return alpha; }
  void SetAlpha(float value) { alpha = Clamp01(value); }
  bool IsInteractable() const { return interactable; }
  void SetInteractable(bool value) { interactable = value; }
  // Off, touches go through to what lies behind.
  void SetHitTestable(bool value) { hitTestable = value; }

  void Enclose(Staging& staging) override;

 private:
  float alpha = 1;
  bool interactable = true;
  bool hitTestable = true;
};

// Nothing below it is seen or touched outside its rectangle.
class Mask : public Visual {
 public:
  void Enclose(Staging& staging) override;
};

}  // namespace engine
