#pragma once

#include <memory>
#include <vector>

#include "ui/animation/particle_effect.h"
#include "ui/bursts/burst.h"

namespace ui {

// Runs any number of bursts in the x-y plane of its node; its particles only draw them.
class CloudBurstEffect : public engine::Component {
 public:
  static void Describe(base::Describing<CloudBurstEffect>& type);

  // How soon the first particle may arrive, and how late the last.
  static float GetMinDuration(const CloudBurstGravitateSettings& settings);
  static float GetMaxDuration(const CloudBurstGravitateSettings& settings);

  // Between two points of the world. The extra burst is a flash at the start.
  IBurst ShowBurst(int count, engine::Vec3 start, engine::Vec3 end, const CloudBurstGravitateSettings& settings,
                   bool showExtraBurst);

 private:
  void OnCreated() override;
  void OnUpdate(float seconds) override;
  void UpdateParticleVisuals();

  engine::Ref<engine::Particles> particles;
  engine::OptionalRef<ParticleEffect> extraBurst;
  std::vector<std::shared_ptr<Burst>> activeBursts;
  std::vector<engine::Particle> particleViews;
};

}  // namespace ui
