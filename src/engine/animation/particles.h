#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <vector>

#include "engine/animation/curve.h"
#include "engine/drawing/renderer.h"
#include "engine/math/color.h"

namespace engine {

// Its seed decides its picture, colour, size and turn.
struct Particle {
  Vec3 position{};  // in the plane of the node, or in the world for a trail
  float startLife = 1;
  float remainingLife = 1;
  uint32_t seed = 0;
  Vec3 velocity{};
};

// Small pictures that fly in the x-y plane of the node. See docs/animation.md for the fields.
// Playing and stopping reach the particles below too. Clip events may call Play (from the start) and Stop.
class Particles : public Renderer {
 public:
  static void Describe(base::Describing<Particles>& type);

  // Does nothing while it emits.
  void Play();
  void Restart();
  // Those in the air live on.
  void Stop();
  void Clear();
  // Until the last particle is gone; children count.
  bool IsPlaying() const;

  // At once, also with emission off; never more than the maximum are alive.
  void Emit(int count);
  void Emit(int count, uint32_t seed);
  // For code that moves the particles itself, with emission off and speed 0: these replace the living ones.
  void Show(std::span<const Particle> shown);
  std::span<const Particle> Alive() const { return alive; }
  int Count() const { return static_cast<int>(alive.size()); }

  void SetEmitting(bool isOn) { emits = isOn; }
  void SetSpeed(float factor) { pace = factor; }
  float Speed() const { return pace; }
  int MaxCount() const { return maxCount; }
  void SetMaxCount(int count) { maxCount = count; }
  bool Trails() const { return trail; }
  void SetTrails(bool shouldTrail) { trail = shouldTrail; }
  void SetPicture(Ref<Sprite> picture) { pictures = {std::move(picture)}; }
  void SetArea(Vec2 value) { area = value; }
  // Two emitters with one seed throw their particles alike.
  void SetSeed(uint32_t seed) { fixedSeed = seed; }
  // The least and the most particles of the burst at its start.
  Vec2 BurstCount() const { return burst; }
  float Duration() const { return duration; }

  void Draw(Painter& painter) override;

 protected:
  void OnEnabled() override;
  void OnDisabled() override;
  void OnCheck(Problems& problems) const override;

 private:
  void Begin();
  std::vector<Ref<Particles>> Family() const;
  void Animate(float seconds);
  void Age(float seconds);
  void EmitDue(float seconds);
  Matrix PlaneToWorld() const;
  void DrawParticle(Painter& painter, const Particle& particle, Vec2 middle, const Paint& paint) const;

  std::vector<Ref<Sprite>> pictures;
  std::vector<Color> colors;
  Vec2 burst{0};
  float rate = 0;
  float duration = 1;
  float delay = 0;
  bool loop = false;
  Vec2 life{1};
  Vec2 size{40};
  Vec2 speed{0};
  float direction = 90;
  float spread = 360;
  Vec2 area{0};
  Vec2 angle{0};
  Vec2 spin{0};
  float gravity = 0;
  float drag = 0;
  Curve grow = {{0, 0.3f}, {0.15f, 1}, {1, 0.7f}};
  Curve fade = {{0.6f, 1}, {1, 0}};
  float flipRate = 0;
  bool trail = false;
  bool start = true;
  int maxCount = 1000;

  std::vector<Particle> alive;
  std::optional<uint32_t> fixedSeed;
  float pace = 1;
  double time = 0;
  float owed = 0;
  bool emits = true;
  bool isRunning = false;
  bool isBurstDue = false;
  bool isResting = false;
  bool isListed = false;
};

}  // namespace engine
