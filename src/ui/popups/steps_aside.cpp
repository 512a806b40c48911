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
  bool IsBehindAPopup() const;

  bool isAside = false;
};

COMPONENT(StepsAside);

namespace {

// A wait is over too soon to clear the screen for it.
bool Covers(const engine::Ref<engine::Component>& popup) {
  return !popup.As<GenericLoadingPopup>() && DimsWhatIsBehind(popup);
}

}  // namespace

bool StepsAside::IsBehindAPopup() const {
  const auto popups = PopupManager::Instance().ActivePopups();
  const auto isOurs = [this](const engine::Ref<engine::Component>& popup) { return &popup->Owner() == &Owner(); };
  const auto own = std::ranges::find_if(popups, isOurs);
  return own != popups.end() && std::any_of(own + 1, popups.end(), &Covers);
}

void StepsAside::OnLateUpdate(float /*seconds*/) {
  const bool isCovered = engine_support::SystemOverlay::IsAnyShowing() || IsBehindAPopup();
  if (std::exchange(isAside, isCovered) == isCovered) return;
  const auto content = Owner().Above<PopupBase>()->PopupContentHolder()->Get<engine::CanvasGroup>();
  engine::Tweens::KillOf(*content);
  engine::Tweens::Fade(*content, isCovered ? 0 : 1, PopupBase::animationSeconds);
}

}  // namespace ui
