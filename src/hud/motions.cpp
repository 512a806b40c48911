// Motions for templates to attach.

#include "engine/animation/curve.h"
#include "engine/core/registry.h"
#include "engine/core/transform.h"
#include "engine/drawing/renderer.h"

namespace hud {

using namespace engine;

// Moves along a curve, again and again. Fields: speed (rounds a second), amp, offset, animCurve (over 0 to 1).
class Translator final : public Component {
 public:
  static void Describe(base::Describing<Translator>& type);

 private:
  void OnStarted() override { startPos = Place().LocalPosition(); }

  void OnUpdate(float seconds) override {
    timer += seconds * speed;
    if (timer >= 1) timer = 0;
    Place().SetLocalPosition(offset + startPos + amp * animCurve.At(timer));
  }

  float timer = 0;
  float speed = 5;
  Vec3 amp{};
  Vec3 offset{};
  Curve animCurve = {{0, 0}};
  Vec3 startPos{};
};

DESCRIBE(Translator) {
  type.FIELD(timer).FIELD(speed).FIELD(amp).FIELD(offset).FIELD(animCurve);
}
COMPONENT(Translator);

// A shadow that follows a thing over the board, and pales as the thing rises: it is gone at a height of 1 / mult.
// Fields: sourceObject, mult, shadow (an upright picture, which this lays down).
class ShadowMagic final : public Component {
 public:
  static void Describe(base::Describing<ShadowMagic>& type);

 private:
  void OnLateUpdate(float /*seconds*/) override {
    const Vec3 source = sourceObject->Position();
    const Vec3 heading = sourceObject->Rotation() * Vec3(0, 0, 1);
    shadow->SetAlpha(1 - Clamp01(source.y * mult));
    Place().SetPosition({source.x, 0, source.z});
    Place().SetLocalAngles({90, Degrees(std::atan2(heading.x, heading.z)), 0});
  }

  Ref<Transform> sourceObject;
  Ref<Renderer> shadow;
  float mult = 1;
};

DESCRIBE(ShadowMagic) {
  type.FIELD(sourceObject).FIELD(shadow).FIELD(mult);
}
COMPONENT(ShadowMagic);

}  // namespace hud
