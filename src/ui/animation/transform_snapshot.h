#pragma once
// Remembers where an object rests, so that an animation can return there however often it is interrupted.

#include <vector>

#include "engine/core/transform.h"

namespace ui {

struct TransformSnapshot {
  static TransformSnapshot Of(const engine::Transform& transform);
  // What is already as good as equal is not written.
  void ApplyTo(engine::Transform& transform) const;

  engine::Vec3 LocalPosition{};
  engine::Quat LocalRotation = engine::noRotation;
  engine::Vec3 LocalScale{1};
};

// Pop and Peek are an invalid-operation error without a snapshot.
class TransformSnapshotTaker : public engine::Component {
 public:
  void Push();
  void Pop();
  TransformSnapshot Peek() const;

 private:
  std::vector<TransformSnapshot> snapshots;
};

// Of the component's transform.
void PushSnapshot(const engine::Component& component);
// Only the first call on an object takes one.
void PushSnapshotIfNeeded(const engine::Component& component);
void PopSnapshot(const engine::Component& component);
TransformSnapshot PeekSnapshot(const engine::Component& component);

}  // namespace ui
