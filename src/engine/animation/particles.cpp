#include "engine/animation/particles.h"

#include <algorithm>
#include <cmath>
#include <glm/matrix.hpp>

#include "base/random.h"
#include "engine/animation/animated.h"
#include "engine/core/registry.h"
#include "engine/core/rest.h"
#include "engine/core/time.h"
#include "engine/core/transform.h"
#include "engine/drawing/painter.h"
#include "engine/drawing/quality.h"

namespace engine {
namespace {

enum class Trait : uint32_t { Life, Speed, Direction, Across, Up, Size, Angle, Spin, Picture, Tint, Count };

// From 0 to just below 1, always the same for one seed and trait.
float Share(uint32_t seed, Trait trait) {
  uint32_t mixed = (seed * static_cast<uint32_t>(Trait::Count) + static_cast<uint32_t>(trait) + 1) * 0x9E3779B9u;
  mixed = (mixed ^ mixed >> 16) * 0x85EBCA6Bu;
  mixed = (mixed ^ mixed >> 13) * 0xC2B2AE35u;
  return static_cast<float>(mixed >> 8) / (1 << 24);
}

float Within(Vec2 range, uint32_t seed, Trait trait) {
  return LerpUnclamped(range.x, range.y, Share(seed, trait));
}

size_t IndexBelow(size_t count, uint32_t seed, Trait trait) {
  return static_cast<size_t>(Share(seed, trait) * static_cast<float>(count)) % count;
}

// Particles draw from numbers of their own, so that no number of the game depends on them.
uint32_t NextSeed() {
  static base::Random random(1);
  return static_cast<uint32_t>(random.Next());
}

}  // namespace

DESCRIBE(Particles) {
  type.From<Renderer>().FIELD(pictures).FIELD(colors).FIELD(flipRate).FIELD(grow).FIELD(fade);
  type.FIELD(burst).FIELD(rate).FIELD(duration).FIELD(delay).FIELD(loop).FIELD(start).FIELD(maxCount).FIELD(emits);
  type.FIELD(life).FIELD(size).FIELD(speed).FIELD(direction).FIELD(spread).FIELD(area).FIELD(angle).FIELD(spin);
  type.FIELD(gravity).FIELD(drag).FIELD(trail);
}
COMPONENT(Particles).Method<&Particles::Restart>("Play").Method<&Particles::Stop>("Stop");

std::vector<Ref<Particles>> Particles::Family() const {
  return Exists() ? Owner().Below<Particles>(Which::All) : std::vector<Ref<Particles>>();
}

void Particles::Play() {
  for (const Ref<Particles>& each : Family()) {
    if (!each->isRunning) each->Begin();
  }
}

void Particles::Restart() {
  for (const Ref<Particles>& each : Family()) each->Begin();
}

void Particles::Stop() {
  for (const Ref<Particles>& each : Family()) each->isRunning = false;
}

void Particles::Clear() {
  for (const Ref<Particles>& each : Family()) each->alive.clear();
}

bool Particles::IsPlaying() const {
  return std::ranges::any_of(Family(), [](const Ref<Particles>& each) {
    return each->IsEffective() && (each->isRunning || !each->alive.empty());
  });
}

void Particles::Begin() {
  time = -delay;
  owed = 0;
  isRunning = true;
  isBurstDue = true;
  isResting = true;
}

void Particles::Emit(int count) {
  Emit(count, fixedSeed ? *fixedSeed : NextSeed());
  if (fixedSeed) *fixedSeed += static_cast<uint32_t>(count);
}

void Particles::Emit(int count, uint32_t seed) {
  // Over all emitters, since most emit one at a time.
  static uint32_t emitted = 0;
  const Matrix space = trail ? PlaneToWorld() : Matrix(1);
  for (; count > 0 && Count() < maxCount; --count, ++seed) {
    if (Quality::level == QualitySetting::Low && emitted++ % 2 == 1) continue;
    const float heading = Radians(direction + spread * (Share(seed, Trait::Direction) - 0.5f));
    const Vec2 place = area * Vec2(Share(seed, Trait::Across) - 0.5f, Share(seed, Trait::Up) - 0.5f);
    const Vec3 velocity = Vec3(std::cos(heading), std::sin(heading), 0) * Within(speed, seed, Trait::Speed);
    const float seconds = Within(life, seed, Trait::Life);
    alive.push_back({Vec3(space * Vec4(place, 0, 1)), seconds, seconds, seed, Vec3(space * Vec4(velocity, 0))});
  }
}

void Particles::Show(std::span<const Particle> shown) {
  alive.assign(shown.begin(), shown.end());
}

Matrix Particles::PlaneToWorld() const {
  const Matrix toWorld = Place().WorldMatrix();
  return IsFlat() ? toWorld * Compose({}, FromEuler({90, 0, 0}), Vec3(1)) : toWorld;
}

void Particles::OnEnabled() {
  Renderer::OnEnabled();
  JoinAnimationPass(*this, isListed, [this](float seconds) { Animate(seconds); });
  if (start) Begin();
}

void Particles::OnDisabled() {
  Renderer::OnDisabled();
  isRunning = false;
  alive.clear();
}

void Particles::OnCheck(Problems& problems) const {
  if (loop && duration <= 0) problems.push_back("particles that loop need a duration");
  if (life.x <= 0 || life.y <= 0) problems.push_back("particles need a life above 0");
}

void Particles::Animate(float seconds) {
  if (pace <= 0) return;
  if (!loop && !alive.empty()) Rest::Disturb();
  Age(seconds * pace);
  if (isRunning) EmitDue(std::exchange(isResting, false) ? 0 : seconds * pace);
}

void Particles::Age(float seconds) {
  if (alive.empty()) return;
  const Vec3 down = trail ? -Vec3(PlaneToWorld()[1]) : Vec3(0, -1, 0);
  const float keptSpeed = std::exp(-drag * seconds);
  for (Particle& particle : alive) {
    particle.velocity = particle.velocity * keptSpeed + down * gravity * seconds;
    particle.position += particle.velocity * seconds;
    particle.remainingLife -= seconds;
  }
  std::erase_if(alive, [](const Particle& particle) { return particle.remainingLife <= 0; });
}

void Particles::EmitDue(float seconds) {
  time += seconds;
  if (time < 0) return;
  owed += rate * seconds;
  if (std::exchange(isBurstDue, false)) owed += std::round(Within(burst, NextSeed(), Trait::Life));
  const float due = std::floor(std::max(0.0f, owed));
  owed -= due;
  if (emits && due > 0) Emit(static_cast<int>(std::min(due, static_cast<float>(maxCount))));
  if (!HasReached(time, duration)) return;
  time = 0;
  isRunning = loop;
  isBurstDue = loop;
}

void Particles::Draw(Painter& painter) {
  if (alive.empty() || !Face(painter)) return;
  const Matrix toPlane = trail ? glm::inverse(painter.LocalToWorld()) : Matrix(1);
  if (!std::isfinite(toPlane[3].x)) return;
  WithPaint(color, material.Get(), [&](const Paint& paint) {
    for (const Particle& particle : alive) DrawParticle(painter, particle, toPlane * Vec4(particle.position, 1), paint);
  });
}

void Particles::DrawParticle(Painter& painter, const Particle& particle, Vec2 middle, const Paint& paint) const {
  const uint32_t seed = particle.seed;
  const float age = std::max(0.0f, particle.startLife - particle.remainingLife);
  const float progress = InverseLerp(0, particle.startLife, age);
  const Sprite* picture = nullptr;
  if (!pictures.empty()) {
    const auto flips = static_cast<size_t>(age * std::abs(flipRate));
    picture = pictures[(IndexBelow(pictures.size(), seed, Trait::Picture) + flips) % pictures.size()].Get();
  }
  Paint own = paint;
  if (!colors.empty()) own.color = own.color * colors[IndexBelow(colors.size(), seed, Trait::Tint)];
  own.color.a *= fade.IsEmpty() ? 1 : fade.At(progress);
  const float width = Within(size, seed, Trait::Size) * (grow.IsEmpty() ? 1 : grow.At(progress));
  const float tallness = picture ? picture->Size().y / picture->Size().x : 1;
  const float degrees = Within(angle, seed, Trait::Angle) + Within(spin, seed, Trait::Spin) * age;
  painter.Picture(picture, middle, {width, width * tallness}, degrees, own);
}

}  // namespace engine
