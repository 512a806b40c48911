#pragma once

#include "engine/core/component.h"
#include "engine/math/vectors.h"
#include "rules/cards/card_type.h"
#include "rules/cards/rank_and_suit.h"

namespace engine {
class Animator;
class Label;
class SpriteRenderer;
}  // namespace engine

namespace special_cards {

// The bottle on wheels that stands in for a cannon's card. Its template is drawn as aiming to the right.
// Fields: animator, aim (mirrored for the left), bottle, muzzle, shaker, counterText, previewVfx, area,
// shakeFactor, shakeFrequency, oneDigitFontSize, twoDigitFontSize.
class SodaCannonController final : public engine::Component {
 public:
  static void Describe(base::Describing<SodaCannonController>& type);

  void Setup(rules::SuitColor color, rules::CardDirection direction);
  void SetCounterText(int value);
  void ShowPreviewVfx(bool show) { previewVfx->SetActive(show); }
  // From 0 to 1.
  void SetShakeStrength(float strength) { shakeStrength = strength; }
  engine::Vec3 MuzzlePosition() const;

  void PlayTrigger() { Play(isFlipped ? "SpinFlipped" : "Spin"); }
  void PlayUndoTrigger() { Play(isFlipped ? "Spin" : "SpinFlipped"); }
  void PlayActivate() { Play("Shoot"); }
  // It rolls away empty, and plays nothing after that.
  void FastForward();

 private:
  void OnUpdate(float seconds) override;
  void Play(std::string_view clip);

  engine::Ref<engine::Animator> animator;
  engine::Ref<engine::Transform> aim;
  engine::Ref<engine::SpriteRenderer> bottle;
  engine::Ref<engine::Transform> muzzle;
  engine::Ref<engine::Transform> shaker;
  engine::Ref<engine::Label> counterText;
  engine::Ref<engine::SceneObject> previewVfx;
  engine::Ref<engine::SpriteRenderer> area;
  float shakeFactor = 1;
  float shakeFrequency = 1;
  float oneDigitFontSize = 36;
  float twoDigitFontSize = 26;

  float shakeStrength = 0;
  bool isFlipped = false;
  bool isFastForward = false;
};

}  // namespace special_cards
