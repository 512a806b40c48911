#include "engine/core/transform.h"

#include "engine/core/registry.h"

namespace engine {
namespace {

Vec3 Divide(Vec3 value, Vec3 by, Vec3 whereZero) {
  for (int axis = 0; axis < 3; ++axis) {
    value[axis] = by[axis] == 0 ? whereZero[axis] : value[axis] / by[axis];
  }
  return value;
}

}  // namespace

void Transform::Describe(base::Describing<Transform>& type) {
  type.Add<&Transform::position>("position")
      .Add<&Transform::angles>("rotation")
      .Add<&Transform::scale>("scale")
      .Set<&Transform::SetAngle>("angle");
}

COMPONENT(Transform);

void Transform::SetLocalRotation(Quat value) {
  rotation = value;
  angles = appliedAngles = ToEuler(value);
}

void Transform::SetLocalAngles(Vec3 degrees) {
  angles = appliedAngles = degrees;
  rotation = FromEuler(degrees);
}

void Transform::SetAngle(float degreesAboutZ) {
  SetLocalAngles({angles.x, angles.y, degreesAboutZ});
}

void Transform::OnFieldsChanged() {
  if (angles != appliedAngles) {
    SetLocalAngles(angles);
  }
}

Transform* Transform::ParentPlace() const {
  SceneObject* above = Owner().parent;
  return above == nullptr ? nullptr : &above->Place();
}

Vec3 Transform::Position() const {
  Transform* above = ParentPlace();
  return above == nullptr ? LocalPosition() : above->ToWorld(LocalPosition());
}

void Transform::SetPosition(Vec3 value) {
  Transform* above = ParentPlace();
  SetLocalPosition(above == nullptr ? value : above->ToLocal(value));
}

Quat Transform::Rotation() const {
  Transform* above = ParentPlace();
  return above == nullptr ? rotation : above->Rotation() * rotation;
}

void Transform::SetRotation(Quat value) {
  Transform* above = ParentPlace();
  SetLocalRotation(above == nullptr ? value : Inverse(above->Rotation()) * value);
}

Vec3 Transform::TotalScale() const {
  Transform* above = ParentPlace();
  return above == nullptr ? scale : above->TotalScale() * scale;
}

void Transform::SetWorldPose(const Pose& pose) {
  Transform* above = ParentPlace();
  SetPosition(pose.position);
  SetRotation(pose.rotation);
  scale = above == nullptr ? pose.scale : Divide(pose.scale, above->TotalScale(), scale);
}

Vec3 Transform::ToWorld(Vec3 localPoint) const {
  Vec3 inParent = LocalPosition() + rotation * (scale * localPoint);
  Transform* above = ParentPlace();
  return above == nullptr ? inParent : above->ToWorld(inParent);
}

Vec3 Transform::ToLocal(Vec3 worldPoint) const {
  Transform* above = ParentPlace();
  Vec3 inParent = above == nullptr ? worldPoint : above->ToLocal(worldPoint);
  return Divide(Inverse(rotation) * (inParent - LocalPosition()), scale, Vec3(0));
}

Matrix Transform::LocalMatrix() const {
  return Compose(LocalPosition(), rotation, scale);
}

Matrix Transform::WorldMatrix() const {
  Transform* above = ParentPlace();
  return above == nullptr ? LocalMatrix() : above->WorldMatrix() * LocalMatrix();
}

}  // namespace engine
