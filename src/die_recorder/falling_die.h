#pragma once

#include <ode/ode.h>

#include <optional>
#include <span>

#include "engine/math/vectors.h"

namespace die_recorder {

// Tells the bounces of the die from its sliding.
class DiceCollider {
 public:
  // For each step. Without points the die is in the air.
  void OnContact(std::span<const engine::Vec3> points, float impulse);
  bool TryConsumeCollision();

  // Of the squared distance.
  float distanceThreshold = 1;
  float impulseThreshold = 4;

 private:
  // Absent in the air.
  std::optional<engine::Vec3> contact;
  bool hasCollided = false;
};

// A box of edge and mass 1 that is let go at the origin, and falls along +z onto a plane.
class FallingDie {
 public:
  static constexpr float stepSeconds = 1.0f / 60;
  // From its start to where it lies flat.
  static constexpr float dropHeight = 2.5f;

  // It never turns faster than its first spin, and sleeps once its energy has stayed below the threshold for a while.
  FallingDie(float gravity, float sleepThreshold, engine::Vec3 spin);
  FallingDie(const FallingDie&) = delete;
  ~FallingDie();

  void Step();
  bool IsSleeping() const;
  bool TryConsumeCollision() { return collider.TryConsumeCollision(); }
  float Depth() const;
  engine::Quat Rotation() const;

 private:
  float KineticEnergy() const;

  dWorldID world;
  dJointGroupID contactJoints;
  dBodyID body;
  dGeomID box;
  dGeomID floor;
  DiceCollider collider;
  float sleepThreshold;
  int calmSteps = 0;
};

}  // namespace die_recorder
