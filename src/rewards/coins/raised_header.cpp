/*
 * Lifts the canvas of the header from order 9 to 11 and answers with a subscription whose end
 * lowers it again. For a popup, the continuation of its hiding holds that subscription and empties
 * it.
 */
#include "rewards/coins/raised_header.h"

#include "engine/canvas/canvas.h"
#include "scenes/scene_manager.h"
#include "ui/bursts/effect_manager.h"
#include "ui/header/header_controller.h"
#include "ui/popups/ostrel_popup_controller.h"

namespace rewards {

base::Subscription RaiseHeader() {
  constexpr int belowPopups = 9;
  constexpr int abovePopups = 11;
  if (scenes::OSceneManager::IsInCore()) return {};
  const engine::Ref<ui::HeaderController> header = ui::EffectManager::Header();
  const engine::Ref<engine::Canvas> canvas = header ? header->Owner().Get<engine::Canvas>() : nullptr;
  if (!canvas) return {};
  canvas->SetOrder(abovePopups);
  return base::Subscription([canvas] {
    // The canvas may have gone with its scene by now.
    if (canvas) canvas->SetOrder(belowPopups);
  });
}

void RaiseHeaderAbove(ui::OstrelPopupController& popup) {
  popup.HideInitiation().Then([raised = std::make_shared<base::Subscription>(RaiseHeader())] { *raised = {}; });
}

}  // namespace rewards
