#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/core/component.h"
#include "engine/drawing/sprite.h"
#include "engine/math/color.h"
#include "engine/math/shapes.h"

namespace engine {

// Looks along its z axis; `rotation=90,0,0` looks down on the board. Screen points are pixels from
// the lower left corner, view points run from 0 to 1, and the z of both is the depth before the camera.
// Fields: fieldOfView (vertical), orthographicSize (half the height seen; 0 is perspective), clear,
// depth (higher is drawn later), layers (names; all if none is given), main.
class Camera : public Component {
 public:
  static void Describe(base::Describing<Camera>& type);
  // The effective one that is marked `main`, else the lowest that draws on the screen.
  static Ref<Camera> Main();
  // The effective ones, by depth.
  static std::vector<Camera*> All();

  Vec3 WorldToScreen(Vec3 point) const;
  Vec3 ScreenToWorld(Vec3 point) const;
  Vec3 WorldToView(Vec3 point) const;
  Vec3 ViewToWorld(Vec3 point) const;
  Ray Through(Vec2 screenPoint) const;
  bool Sees(Vec3 point) const;
  Vec3 Forward() const;
  // Of the screen or the target.
  Vec2 PixelSize() const;
  float Aspect() const;
  // How much of the world fits between the lower and the upper edge, at a depth.
  float HeightAt(float distance) const;
  // Gives pixels times w.
  Matrix WorldToScreenMatrix() const;

  float FieldOfView() const { return fieldOfView; }
  void SetFieldOfView(float degrees) { fieldOfView = degrees; }
  bool IsOrthographic() const { return orthographicSize > 0; }
  // Laid over what the cameras below drew; clear by default.
  Color ClearColor() const { return clear; }
  float Depth() const { return depth; }
  LayerMask Layers() const { return layers; }

  // With a target it draws there, in every frame in which it is effective, and not on the screen.
  Ref<Sprite> Target() const { return target; }
  void SetTarget(Ref<Sprite> value);
  // Into the target, now, even while it is switched off.
  void RenderOnce();

 protected:
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void SetLayerNames(std::vector<std::string> names);

  float fieldOfView = 60;
  float orthographicSize = 0;
  Color clear = Color::Clear();
  float depth = 0;
  LayerMask layers;
  bool main = false;
  Ref<Sprite> target;
};

}  // namespace engine
