// Small components for templates, which no code needs to know. No template uses `Lookat_v2` or
// `AssetParticleSystemController`.

#include <cmath>

#include "base/enum.h"
#include "base/random.h"
#include "engine/animation/animator.h"
#include "engine/animation/particles.h"
#include "engine/core/registry.h"
#include "engine/core/transform.h"

namespace board {

using namespace engine;

ENUM(StateTrigger, On = 0, Off = 1);

// Plays or stops particles when its own object is switched on, or off.
class AssetParticleSystemController final : public Component {
 public:
  static void Describe(base::Describing<AssetParticleSystemController>& type);

 private:
  void OnEnabled() override { React(StateTrigger::On); }
  void OnDisabled() override { React(StateTrigger::Off); }

  void React(StateTrigger ownState) {
    if (ownState != referenceObjectState || !vfx) return;
    if (particleSystemState == StateTrigger::Off) {
      vfx->Stop();
    } else if (!vfx->IsPlaying()) {
      vfx->Play();
    }
  }

  Ref<Particles> vfx;
  StateTrigger referenceObjectState = StateTrigger::On;
  StateTrigger particleSystemState = StateTrigger::On;
};

DESCRIBE(AssetParticleSystemController) {
  type.FIELD(vfx).FIELD(referenceObjectState).FIELD(particleSystemState);
}
COMPONENT(AssetParticleSystemController);

// Turns its object about the upright axis, towards the target.
class Lookat_v2 final : public Component {
 public:
  static void Describe(base::Describing<Lookat_v2>& type);

 private:
  void OnUpdate(float /*seconds*/) override {
    constexpr float leastSquaredDistance = 1e-4f;
    if (!target) return;
    const Vec3 way = target->Position() - Place().Position();
    if (way.x * way.x + way.z * way.z < leastSquaredDistance) return;
    const float turn = Degrees(std::atan2(way.x, way.z)) - ToEuler(Place().Rotation()).y;
    Place().SetLocalRotation(Place().LocalRotation() * AngleAxis(turn, {0, 1, 0}));
  }

  OptionalRef<Transform> target;
};

DESCRIBE(Lookat_v2) {
  type.FIELD(target);
}
COMPONENT(Lookat_v2);

class ContinousRotation final : public Component {
 public:
  static void Describe(base::Describing<ContinousRotation>& type);

 private:
  void OnUpdate(float seconds) override {
    Place().SetLocalRotation(Place().LocalRotation() * FromEuler(rotationSpeed * seconds));
  }

  // Degrees a second.
  Vec3 rotationSpeed{};
};

DESCRIBE(ContinousRotation) {
  type.FIELD(rotationSpeed);
}
COMPONENT(ContinousRotation);

// Keeps things that idle side by side from moving in step.
class RandomIdleOffset final : public Component {
 private:
  void OnStarted() override {
    if (const Ref<Animator> animator = Get<Animator>())
      animator->Play("Idle", 0, base::NextFloat(base::SharedRandom(), 0, 1));
  }
};

COMPONENT(RandomIdleOffset);

}  // namespace board
