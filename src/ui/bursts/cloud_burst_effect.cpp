/*
 * Runs bursts as plain simulations and uses a particle system merely to draw them. ShowBurst adds
 * a burst and switches the component on; each update then ticks the bursts, drops the finished
 * ones, redraws the rest and switches the component off once none are left. Callers keep a handle
 * to the same burst that is ticked here.
 */
#include "ui/bursts/cloud_burst_effect.h"

#include "engine/core/registry.h"
#include "engine/core/rest.h"
#include "engine/core/transform.h"
#include "framework/logging.h"

namespace ui {

using namespace engine;

DESCRIBE(CloudBurstEffect) {
  type.FIELD(particles).FIELD(extraBurst);
}
COMPONENT(CloudBurstEffect);

float CloudBurstEffect::GetMinDuration(const CloudBurstGravitateSettings& settings) {
  return settings.Gravitate.Delay.Min + settings.Gravitate.Duration.Min;
}

float CloudBurstEffect::GetMaxDuration(const CloudBurstGravitateSettings& settings) {
  return settings.Gravitate.Delay.Max + settings.Gravitate.Duration.Max;
}

IBurst CloudBurstEffect::ShowBurst(int count, Vec3 start, Vec3 end, const CloudBurstGravitateSettings& settings,
                                   bool showExtraBurst) {
  if (showExtraBurst && extraBurst) {
    extraBurst->Place().SetPosition(start);
    extraBurst->Execute();
  }
  // Both ends are stored in the node's own space, so the positions handed to the particle system
  // are local ones too.
  activeBursts.push_back(std::make_shared<Burst>(count, Place().ToLocal(start), Place().ToLocal(end), settings));
  SetEnabled(true);
  return IBurst(activeBursts.back());
}

void CloudBurstEffect::OnCreated() {
  // The system must neither emit nor move particles by itself, because their positions come from
  // the bursts.
  particles->SetEmitting(false);
  particles->SetSpeed(0);
  if (particles->Trails()) {
    framework::ConsoleLog::Warning("CloudBurstEffect " + Name() +
                                   " ParticleSystem: Only LOCAL simulation space is supported!");
    particles->SetTrails(false);
  }
  SetEnabled(false);
}

// An arrival may start another burst.
void CloudBurstEffect::OnUpdate(float seconds) {
  Rest::Disturb();
  for (const std::shared_ptr<Burst>& burst : std::vector(activeBursts)) burst->Tick(seconds);
  std::erase_if(activeBursts, [](const std::shared_ptr<Burst>& burst) { return burst->IsFinished(); });
  // Drawing comes after the erase and before switching off, so an empty list clears the last
  // particles from the screen.
  UpdateParticleVisuals();
  if (activeBursts.empty()) SetEnabled(false);
}

void CloudBurstEffect::UpdateParticleVisuals() {
  particleViews.clear();
  for (const std::shared_ptr<Burst>& burst : activeBursts) {
    for (const ParticleState& state : burst->ActiveParticles()) {
      particleViews.push_back(
          {state.Position, burst->Settings().ParticleLifetime, state.RemainingLife, state.RandomSeed});
    }
  }
  particles->Show(particleViews);
}

}  // namespace ui
