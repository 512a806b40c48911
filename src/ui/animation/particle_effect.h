#pragma once

#include <vector>

#include "engine/animation/particles.h"

namespace ui {

// Between the two numbers, both included.
float EvaluateRandom(engine::Vec2 range);
// The curve's value at a random place from 0 to 1.
float EvaluateRandom(const engine::Curve& curve);
void ResetAndPlay(engine::Particles& particles);
void ResetAndPlayRecursive(const engine::SceneObject& object);

// Particles that emit nothing but their burst, and that only on request. Clip events may call Execute.
class ParticleEffect : public engine::Component {
 public:
  static void Describe(base::Describing<ParticleEffect>& type);

  // The child effects too.
  void Execute();
  // This one and its direct children.
  std::vector<engine::Ref<ParticleEffect>> GetAllEffects();
  std::vector<engine::Ref<engine::Particles>> GetAllParticleSystems();
  float Duration();

 private:
  void OnCreated() override;

  engine::Ref<engine::Particles> particles;
  std::vector<engine::Ref<ParticleEffect>> childSystems;
};

// Keeps a trail running only while its object moves.
class MovementBasedParticleSystem : public engine::Component {
 public:
  static void Describe(base::Describing<MovementBasedParticleSystem>& type);

 private:
  void OnStarted() override;
  void OnUpdate(float seconds) override;
  bool IsMoving(engine::Vec3 displacement) const;

  // How far it must move in a frame along each axis, with the sign of the direction; 0 ignores the axis.
  engine::Vec3 movementThresholds{0.01f, 0, 0};
  engine::Ref<engine::Particles> particles;
  engine::Vec3 lastPosition{};
};

}  // namespace ui
