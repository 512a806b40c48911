#pragma once

#include "engine/core/component.h"
#include "engine/math/vectors.h"

namespace engine {

// Where an object stands. Nothing is cached: what is asked in world space walks up the tree.
// Described fields: position, rotation (Euler angles), angle (about z alone), scale.
class Transform : public Component {
 public:
  struct Pose {
    Vec3 position{};
    Quat rotation = noRotation;
    Vec3 scale{1};
  };

  static void Describe(base::Describing<Transform>& type);

  // A rectangle derives its position from its anchors, so these two are virtual.
  virtual Vec3 LocalPosition() const { return position; }
  virtual void SetLocalPosition(Vec3 value) { position = value; }
  Quat LocalRotation() const { return rotation; }
  void SetLocalRotation(Quat value);
  Vec3 LocalAngles() const { return angles; }
  void SetLocalAngles(Vec3 degrees);
  void SetAngle(float degreesAboutZ);
  Vec3 LocalScale() const { return scale; }
  void SetLocalScale(Vec3 value) { scale = value; }
  void SetLocalScale(float value) { scale = Vec3(value); }

  Vec3 Position() const;
  void SetPosition(Vec3 value);
  Quat Rotation() const;
  void SetRotation(Quat value);
  Vec3 TotalScale() const;
  Pose LocalPose() const { return {LocalPosition(), rotation, scale}; }
  Pose WorldPose() const { return {Position(), Rotation(), TotalScale()}; }
  void SetWorldPose(const Pose& pose);

  Vec3 ToWorld(Vec3 localPoint) const;
  // An axis that is scaled to nothing answers 0.
  Vec3 ToLocal(Vec3 worldPoint) const;
  Matrix LocalMatrix() const;
  Matrix WorldMatrix() const;

  // Null at the top.
  Transform* ParentPlace() const;

 protected:
  // A subclass that overrides this calls it.
  void OnFieldsChanged() override;

  Vec3 position{};

 private:
  friend class Instantiation;

  Vec3 angles{};
  Vec3 scale{1};
  Quat rotation = noRotation;
  // The angles that `rotation` stands for.
  Vec3 appliedAngles{};
};

}  // namespace engine
