#pragma once

#include <map>

#include "contracts/audio/audio_event_id.h"
#include "engine/core/component.h"
#include "rules/level/streak_settings.h"

namespace engine {
class Particles;
}
namespace ui {
class ScrivaneUICharacterAnimator;
}

namespace hud {

// One cheer. It is gone when its letters have ended their dance. Fields: letters, particleEffect, voice.
class CoreUIStreakNamePresenterView final : public engine::Component {
 public:
  static void Describe(base::Describing<CoreUIStreakNamePresenterView>& type);

  void ShowPresentation();
  bool IsPresentationActive() const { return Owner().IsActiveInTree(); }
  void PlayParticleEffectAnimationCallback();

 private:
  void OnCreated() override;

  engine::Ref<ui::ScrivaneUICharacterAnimator> letters;
  engine::Ref<engine::Particles> particleEffect;
  audio::SoundEventReference voice;
};

// Cheers a completed streak, one banner at a time. Field: banners, by cheering.
class CoreUIStreakNameController final : public engine::Component {
 public:
  static void Describe(base::Describing<CoreUIStreakNameController>& type);

  void ShowPresentation(rules::StreakBonusCheering cheering);
  bool IsPresentationActive() const;

 private:
  void OnCheck(engine::Problems& problems) const override;

  std::map<rules::StreakBonusCheering, engine::Ref<CoreUIStreakNamePresenterView>> banners;
};

}  // namespace hud
