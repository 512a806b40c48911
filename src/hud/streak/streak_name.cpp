/*
 * Shows a cheer as a banner with voice, letters and confetti. The controller picks the banner by
 * its cheering, showing it activates its object, and the end of the letters' animation deactivates
 * it again. That active state is also what tells the controller whether it may show the next one.
 */
#include "hud/streak/streak_name.h"

#include <algorithm>

#include "engine/animation/particles.h"
#include "engine/core/registry.h"
#include "ui/animation/animated_texts.h"

namespace hud {

using rules::StreakBonusCheering;

DESCRIBE(CoreUIStreakNamePresenterView) {
  type.FIELD(letters).FIELD(particleEffect).FIELD(voice);
}
COMPONENT(CoreUIStreakNamePresenterView)
    .Method<&CoreUIStreakNamePresenterView::PlayParticleEffectAnimationCallback>("PlayParticleEffectAnimationCallback");

void CoreUIStreakNamePresenterView::OnCreated() {
  Own(letters->AnimationCompleted.Subscribe([this] { Owner().SetActive(false); }));
}

void CoreUIStreakNamePresenterView::ShowPresentation() {
  Owner().SetActive(true);
  voice.Trigger();
}

// The confetti goes on falling when the banner is gone.
void CoreUIStreakNamePresenterView::PlayParticleEffectAnimationCallback() {
  // As a child of the banner the effect would be switched off with it, so it moves up to the
  // banner's parent.
  particleEffect->Owner().SetParent(Owner().Parent(), engine::Keep::Local);
  particleEffect->Play();
}

DESCRIBE(CoreUIStreakNameController) {
  type.FIELD(banners);
}
COMPONENT(CoreUIStreakNameController);

// Reports gaps in the map beforehand, because at() in ShowPresentation throws for a cheering that
// has no banner.
void CoreUIStreakNameController::OnCheck(engine::Problems& problems) const {
  for (const StreakBonusCheering cheering : base::ValuesOf<StreakBonusCheering>()) {
    if (!banners.contains(cheering)) problems.push_back("No banner for " + base::TextOf(cheering));
  }
}

void CoreUIStreakNameController::ShowPresentation(StreakBonusCheering cheering) {
  // A cheer that arrives while another is showing is dropped, not queued.
  if (!IsPresentationActive()) banners.at(cheering)->ShowPresentation();
}

bool CoreUIStreakNameController::IsPresentationActive() const {
  return std::ranges::any_of(banners, [](const auto& banner) { return banner.second->IsPresentationActive(); });
}

}  // namespace hud
