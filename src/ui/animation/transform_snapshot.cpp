/*
 * Keeps a stack of local poses in a component on the object itself and writes the latest back on
 * request. The free functions add that component where it is missing, so popping or peeking at an
 * object without one adds an empty stack and then throws.
 */
#include "ui/animation/transform_snapshot.h"

#include <glm/ext/quaternion_geometric.hpp>

#include "base/errors.h"

namespace ui {
namespace {

using namespace engine;

// Compares the squared length, which saves a root: the limit is a distance of 0.00001.
bool Differ(Vec3 a, Vec3 b) {
  return glm::dot(a - b, a - b) >= 1e-10f;
}

Ref<TransformSnapshotTaker> TakerOf(const Component& component) {
  return component.Owner().GetOrAdd<TransformSnapshotTaker>();
}

}  // namespace

TransformSnapshot TransformSnapshot::Of(const Transform& transform) {
  return {transform.LocalPosition(), transform.LocalRotation(), transform.LocalScale()};
}

void TransformSnapshot::ApplyTo(Transform& transform) const {
  if (Differ(transform.LocalPosition(), LocalPosition)) transform.SetLocalPosition(LocalPosition);
  // For unit quaternions the dot is the cosine of half the angle between them, so turns below
  // about 0.16 degrees are left alone.
  if (glm::dot(transform.LocalRotation(), LocalRotation) <= 0.999999f) transform.SetLocalRotation(LocalRotation);
  if (Differ(transform.LocalScale(), LocalScale)) transform.SetLocalScale(LocalScale);
}

void TransformSnapshotTaker::Push() {
  snapshots.push_back(TransformSnapshot::Of(Place()));
}

void TransformSnapshotTaker::Pop() {
  // Peek throws on an empty stack, so the removal below is never reached without a snapshot.
  Peek().ApplyTo(Place());
  snapshots.pop_back();
}

TransformSnapshot TransformSnapshotTaker::Peek() const {
  if (snapshots.empty()) throw base::InvalidOperationError("Stack empty.");
  return snapshots.back();
}

void PushSnapshot(const Component& component) {
  TakerOf(component)->Push();
}

void PushSnapshotIfNeeded(const Component& component) {
  // The component's presence is the mark, not the number of snapshots in it.
  if (!component.Get<TransformSnapshotTaker>()) PushSnapshot(component);
}

void PopSnapshot(const Component& component) {
  TakerOf(component)->Pop();
}

TransformSnapshot PeekSnapshot(const Component& component) {
  return TakerOf(component)->Peek();
}

}  // namespace ui
