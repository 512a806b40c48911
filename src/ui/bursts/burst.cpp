/*
 * Simulates particles that fly apart from one point and are drawn to another. The constructor
 * draws each particle's random values once; Tick then advances them all by a frame, and each
 * arrival raises its events. When the last has arrived, the operation finishes, Finished is raised
 * and all handlers are dropped, so a handler has to be added before that to be called. IBurst
 * shares the burst and adds such handlers, guarded.
 */
#include "ui/bursts/burst.h"

#include <cmath>

#include "base/errors.h"
#include "engine/core/loop.h"

namespace ui {
namespace {

using namespace engine;

// An even z and an even angle spread the directions evenly over the sphere. The radius keeps the
// length at 1: z 0.6 gives 0.8.
Vec3 RandomDirection() {
  const float z = base::NextFloat(base::SharedRandom(), -1, 1);
  const float angle = base::NextFloat(base::SharedRandom(), 0, 2 * pi);
  const float radius = std::sqrt(1 - z * z);
  return {radius * std::cos(angle), radius * std::sin(angle), z};
}

// One callback that fails must not keep a balance from catching up in the next.
void AddGuarded(base::Handlers<>& event, std::function<void()> action) {
  // An empty action is not added at all.
  if (action) event.Add([action = std::move(action)] { Guarded(action); });
}

}  // namespace

Burst::Burst(int count, Vec3 start, Vec3 end, CloudBurstGravitateSettings settings)
    : settings(std::move(settings)), endPosition(end), totalParticlesCount(count) {
  // A burst without particles would count as finished from the start, and Tick would return before
  // it raised anything.
  if (count < 1) throw base::ArgumentOutOfRangeError("count");
  for (int i = 0; i < count; ++i)
    activeParticles.push_back(CreateInitialParticleState(start, static_cast<uint32_t>(i)));
}

ParticleState Burst::CreateInitialParticleState(Vec3 start, uint32_t index) const {
  const float speed = settings.Burst.StartSpeed.GetRandomInRange();
  // Only x and y of the direction are used. With speed 10, direction (0.6, 0, 0.8) and an extra
  // speed of 5, the velocity is (6, 5, 0), so speeds vary in the plane too.
  const Vec3 direction = RandomDirection();
  const float extraSpeed = settings.Burst.StartExtraVerticalSpeed.GetRandomInRange();
  return {.BurstFriction = settings.Burst.Friction.GetRandomInRange(),
          .BurstVelocity = {speed * direction.x, speed * direction.y + extraSpeed, 0},
          .BurstPosition = start,
          .GravitateDelay = settings.Gravitate.Delay.GetRandomInRange(),
          .GravitateDuration = settings.Gravitate.Duration.GetRandomInRange(),
          .GravitateVerticalOffsetMultiplier = settings.Gravitate.VerticalOffsetMultiplier.GetRandomInRange(),
          .Position = start,
          .RemainingLife = settings.ParticleLifetime,
          .RandomSeed = index};
}

void Burst::Tick(float seconds) {
  // Keeps the closing events from being raised a second time.
  if (IsFinished()) return;
  time += seconds;
  for (size_t i = activeParticles.size(); i-- > 0;) TickParticle(activeParticles[i], seconds);
  // Removed only after the loop, so indices stay valid in it, and callbacks still find the arrived
  // particles in the list.
  std::erase_if(activeParticles, [](const ParticleState& particle) { return !particle.IsActive; });
  if (!IsFinished()) return;
  // Guarded apart from Finished, so that a failure here doesn't keep those handlers from running.
  Guarded([this] { operation.Finish(); });
  Guarded(Finished);
  // Callbacks may hold a handle to this very burst.
  FirstParticleReachedEndPoint.Clear();
  ParticleReachedEndPoint.Clear();
  Finished.Clear();
}

void Burst::TickParticle(ParticleState& particle, float seconds) {
  particle.BurstPosition += particle.BurstVelocity * seconds;
  // The limit of 1 lets friction stop a particle but not turn it round: friction 2 over 0.6
  // seconds would take away 1.2 of its speed.
  particle.BurstVelocity -= particle.BurstVelocity * std::min(1.0f, particle.BurstFriction * seconds);
  particle.RemainingLife -= seconds;
  const float flown = time - particle.GravitateDelay;
  // With delay 3 and duration 2, time 4 gives 0.5. A duration of 0 goes straight from 0 to 1 and
  // is never divided by.
  const float flight = flown <= 0 ? 0 : flown >= particle.GravitateDuration ? 1 : flown / particle.GravitateDuration;
  const float eased = settings.Gravitate.Easing.At(flight);
  // The end of the flight counts as arrival even where the curve doesn't reach 1.
  if (eased >= 1 || flight >= 1) return Arrive(particle);
  // The starting point of this blend keeps drifting, so the path bends from the burst into the
  // pull.
  particle.Position = Lerp(particle.BurstPosition, endPosition, eased);
  if (eased <= 0) return;
  // By the default curve and multiplier, a particle halfway is 10 below the blended position.
  particle.Position.y +=
      particle.GravitateVerticalOffsetMultiplier * settings.Gravitate.VerticalOffsetOverNormalizedTime.At(eased);
}

void Burst::Arrive(ParticleState& particle) {
  // The flag is set before the handlers run, so one that asks already sees the first arrival.
  if (!std::exchange(hasFirstArrived, true)) Guarded(FirstParticleReachedEndPoint);
  Guarded(ParticleReachedEndPoint);
  particle.IsActive = false;
}

IBurst IBurst::OnFirstParticleFinished(std::function<void()> action) const {
  AddGuarded(burst->FirstParticleReachedEndPoint, std::move(action));
  return *this;
}

IBurst IBurst::OnParticleFinished(std::function<void()> action) const {
  AddGuarded(burst->ParticleReachedEndPoint, std::move(action));
  return *this;
}

IBurst IBurst::OnFinished(std::function<void()> action) const {
  AddGuarded(burst->Finished, std::move(action));
  return *this;
}

}  // namespace ui
