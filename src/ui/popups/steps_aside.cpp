#include <algorithm>
#include <utility>

#include "engine/animation/tween.h"
#include "engine/canvas/canvas.h"
#include "engine/core/registry.h"
#include "engine/widgets/image.h"
#include "engine_support/objects/system_overlay.h"
#include "ui/popups/generic_popups.h"
#include "ui/popups/popup_base.h"

namespace ui {

// On a popup's root: nothing of it shows while another popup or a sheet of the device stands in front of it.
class StepsAside final : public engine::Component {
 protected:
  void OnLateUpdate(float seconds) override;

 private:
  bool isAside = false;
};

COMPONENT(StepsAside);

namespace {

// A wait is over too soon to clear the screen for it.
bool Covers(const engine::Ref<engine::Component>& popup) {
  return !popup.As<GenericLoadingPopup>() && DimsWhatIsBehind(popup);
}

}  // namespace

void StepsAside::OnLateUpdate(float /*seconds*/) {
  const auto frame = Owner().Above<PopupBase>();
  // Whoever shows its template alone gives it none.
  if (!frame) return;
  // What leaves together with the one in front doesn't come back first.
  if (isAside && frame->IsHiding()) return;
  const bool isCovered =
      engine_support::SystemOverlay::IsAnyShowing() || std::ranges::any_of(frame->PopupsInFront(), &Covers);
  if (std::exchange(isAside, isCovered) == isCovered) return;
  const auto content = frame->PopupContentHolder()->Get<engine::CanvasGroup>();
  engine::Tweens::KillOf(*content);
  engine::Tweens::Fade(*content, isCovered ? 0 : 1, PopupBase::animationSeconds);
}

}  // namespace ui
