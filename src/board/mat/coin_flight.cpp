#include "board/mat/coin_flight.h"

#include "board/mat/hud_views.h"
#include "board/mat/mat_controller.h"
#include "ui/animation/ui_animations_helper.h"
#include "ui/bursts/effect_manager.h"

namespace board {
namespace {

using namespace engine;
using ui::UiAnimationsHelper;

bool IsShown(const Ref<ILevelCoinsView>& counter) {
  return counter && counter.As<Component>()->IsEffective();
}

}  // namespace

void CoinFlight::StartFrom(const CardController& card, const ui::CloudBurstGravitateSettings& settings) const {
  const auto counter = SceneObject::FindFirst<ILevelCoinsView>(Which::All);
  if (amount < 1 || !counter || !counter->CoinDisplayReady()) {
    if (onFinished) onFinished();
    return;
  }
  const Vec3 from = card.Mat().ToUiSpace(card.Place().Position());
  ui::EffectManager::ShowCoinBurst(amount, from, counter->CoinDestinationWorldPosition(), settings, hasExtraBurst)
      .OnFirstParticleFinished([counter, flight = *this] {
        if (!IsShown(counter)) return;
        if (!flight.isStillDue || flight.isStillDue()) counter->CountCoinsTo(flight.total);
        if (counter->CoinDisplayVfx()) UiAnimationsHelper::TriggerVFX(counter->CoinDisplayVfx());
      })
      .OnParticleFinished([counter] {
        if (IsShown(counter)) UiAnimationsHelper::AnimateBounce(counter->CoinDisplayRect());
      })
      .OnFinished([counter, flight = *this] {
        const bool endsGlitter = flight.isLast && IsShown(counter) && counter->CoinDisplayVfx();
        if (endsGlitter) UiAnimationsHelper::StopVFX(counter->CoinDisplayVfx());
        if (flight.onFinished) flight.onFinished();
      });
}

}  // namespace board
