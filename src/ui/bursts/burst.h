#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "base/handlers.h"
#include "engine/math/vectors.h"
#include "framework/async/async.h"
#include "ui/bursts/burst_settings.h"

namespace ui {

struct ParticleState {
  float BurstFriction = 0;
  engine::Vec3 BurstVelocity{};
  // Where it would drift if nothing drew it to the end point.
  engine::Vec3 BurstPosition{};
  float GravitateDelay = 0;
  float GravitateDuration = 0;
  float GravitateVerticalOffsetMultiplier = 0;
  bool IsActive = true;
  engine::Vec3 Position{};
  float RemainingLife = 0;
  uint32_t RandomSeed = 0;
};

// Particles that burst out of one point and gather at another. It can't be cancelled.
class Burst {
 public:
  // An argument-out-of-range error for a count below 1.
  Burst(int count, engine::Vec3 start, engine::Vec3 end, CloudBurstGravitateSettings settings);

  base::Handlers<> FirstParticleReachedEndPoint;
  // For the first too.
  base::Handlers<> ParticleReachedEndPoint;
  base::Handlers<> Finished;

  bool DidFirstParticleReachedEndPoint() const { return hasFirstArrived; }
  int TotalParticlesCount() const { return totalParticlesCount; }
  const std::vector<ParticleState>& ActiveParticles() const { return activeParticles; }
  const CloudBurstGravitateSettings& Settings() const { return settings; }
  bool IsFinished() const { return activeParticles.empty(); }
  // Succeeds just before `Finished`.
  framework::IAsync<> Operation() const { return operation; }

  void Tick(float seconds);

 private:
  ParticleState CreateInitialParticleState(engine::Vec3 start, uint32_t index) const;
  void TickParticle(ParticleState& particle, float seconds);
  void Arrive(ParticleState& particle);

  CloudBurstGravitateSettings settings;
  std::vector<ParticleState> activeParticles;
  framework::Async<> operation;
  engine::Vec3 endPosition;
  int totalParticlesCount;
  float time = 0;
  bool hasFirstArrived = false;
};

// A handle to a burst, and the operation that ends with it:
//   co_yield EffectManager::ShowCoinBurst(40, start).OnFirstParticleFinished([] { ... });
class IBurst : public framework::IAsync<> {
 public:
  IBurst() = default;
  explicit IBurst(std::shared_ptr<Burst> started) : IAsync(started->Operation()), burst(std::move(started)) {}

  IBurst OnFirstParticleFinished(std::function<void()> action) const;
  IBurst OnParticleFinished(std::function<void()> action) const;
  IBurst OnFinished(std::function<void()> action) const;

  bool DidFirstParticleReachedEndPoint() const { return burst->DidFirstParticleReachedEndPoint(); }
  int TotalParticlesCount() const { return burst->TotalParticlesCount(); }
  int ActiveParticlesCount() const { return static_cast<int>(burst->ActiveParticles().size()); }
  // For its events.
  Burst* operator->() const { return burst.get(); }

 private:
  std::shared_ptr<Burst> burst;
};

}  // namespace ui
