/*
 * Emits particles in bursts on request and runs trails that depend on movement. An effect turns
 * off its system's own emission when created, and Execute then emits a random count and passes the
 * request on to its child effects. A trail compares its position with that of the last update and
 * plays or stops its particles accordingly.
 */
#include "ui/animation/particle_effect.h"

#include <algorithm>

#include "base/random.h"
#include "engine/core/registry.h"
#include "engine/core/transform.h"

namespace ui {

using namespace engine;

float EvaluateRandom(Vec2 range) {
  // Equal ends need no random number, so none is drawn from the shared generator.
  return range.x == range.y ? range.x : base::NextFloat(base::SharedRandom(), range.x, range.y);
}

float EvaluateRandom(const Curve& curve) {
  return curve.At(EvaluateRandom(Vec2(0, 1)));
}

void ResetAndPlay(Particles& particles) {
  particles.Restart();
}

void ResetAndPlayRecursive(const SceneObject& object) {
  for (const Ref<Particles>& particles : object.Below<Particles>(Which::All)) ResetAndPlay(*particles);
}

DESCRIBE(ParticleEffect) {
  type.FIELD(particles).FIELD(childSystems);
}
COMPONENT(ParticleEffect).Method<&ParticleEffect::Execute>("Execute");

void ParticleEffect::OnCreated() {
  particles->SetEmitting(false);
}

void ParticleEffect::Execute() {
  // The fraction is cut off: 3.9 gives 3 particles.
  const auto count = static_cast<int>(EvaluateRandom(particles->BurstCount()));
  // Makes room for the whole burst beside the living particles: with 5 alive, 5 more and a maximum
  // of 7, it becomes 10. It is never lowered here.
  particles->SetMaxCount(std::max(particles->MaxCount(), particles->Count() + count));
  particles->Emit(count, static_cast<uint32_t>(base::SharedRandom().Next(100000)));
  // Children run their own children in turn, so the links must not form a circle.
  for (const Ref<ParticleEffect>& child : childSystems) {
    if (child) child->Execute();
  }
}

// This effect comes first, then its direct children; empty entries are skipped.
std::vector<Ref<ParticleEffect>> ParticleEffect::GetAllEffects() {
  std::vector<Ref<ParticleEffect>> effects = {this};
  for (const Ref<ParticleEffect>& child : childSystems) {
    if (child) effects.push_back(child);
  }
  return effects;
}

std::vector<Ref<Particles>> ParticleEffect::GetAllParticleSystems() {
  std::vector<Ref<Particles>> systems;
  for (const Ref<ParticleEffect>& effect : GetAllEffects()) systems.push_back(effect->particles);
  return systems;
}

float ParticleEffect::Duration() {
  float longest = 0;
  for (const Ref<Particles>& system : GetAllParticleSystems()) longest = std::max(longest, system->Duration());
  return longest;
}

DESCRIBE(MovementBasedParticleSystem) {
  type.FIELD(movementThresholds).FIELD(particles);
}
COMPONENT(MovementBasedParticleSystem);

void MovementBasedParticleSystem::OnStarted() {
  if (!particles) particles = Get<Particles>();
  // Without this the first update would measure a jump from wherever the field started.
  lastPosition = Place().Position();
}

// Playing and stopping are harmless when repeated, and so the trail also resumes while its last particles fade.
void MovementBasedParticleSystem::OnUpdate(float /*seconds*/) {
  const Vec3 position = Place().Position();
  // Stores the new position while handing back the old one, so the displacement is per update, not
  // per second.
  if (IsMoving(position - std::exchange(lastPosition, position))) {
    particles->Play();
  } else {
    particles->Stop();
  }
}

bool MovementBasedParticleSystem::IsMoving(Vec3 displacement) const {
  for (int axis = 0; axis < 3; ++axis) {
    const float threshold = movementThresholds[axis];
    if ((threshold > 0 && displacement[axis] > threshold) || (threshold < 0 && displacement[axis] < threshold))
      return true;
  }
  return false;
}

}  // namespace ui
