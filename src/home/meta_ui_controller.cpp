#include "home/meta_ui_controller.h"

#include <algorithm>

#include "contracts/services.h"
#include "engine/animation/clip_player.h"
#include "engine/assets/assets.h"
#include "engine/canvas/canvas.h"
#include "engine/core/loop.h"
#include "engine/core/registry.h"
#include "engine_support/resources/resources.h"
#include "home/meta_header.h"
#include "home/meta_ui_service.h"
#include "home/play_button_controller.h"

namespace home {

DESCRIBE(ViewModeTransition) {
  type.FIELD(to).FIELD(from).FIELD(clip);
}

DESCRIBE(MetaUIController) {
  type.FIELD(header).FIELD(collectionPoint).FIELD(playButton).FIELD(metaStateAnimation).FIELD(stateAnimations);
  type.FIELD(canvasList).FIELD(panels).FIELD(rightPanelCanvasGroup).FIELD(footerCanvasGroup);
}
COMPONENT(MetaUIController);

engine::Ref<MetaUIController> MetaUIController::Instance() {
  const auto found = engine::SceneObject::FindFirst<MetaUIController>();
  return found && found->IsEnabled() ? found : nullptr;
}

void MetaUIController::Init() {
  playButton->Init(telemetry::GuiPlace::MetaScreen);
  for (const HomeWidget& widget : HomeWidget::All()) {
    // A broken widget costs the player only that widget.
    engine::Guarded([&] {
      const auto templet = engine_support::LoadResource<engine::SceneObject>(widget.templet);
      Own(templet);
      engine_support::InstantiateChild(*PanelFor(widget), templet.LoadedAsset());
    });
  }
}

engine::Ref<engine::SceneObject> MetaUIController::PanelFor(const HomeWidget& widget) const {
  const bool standsRight = widget.panel == HomePanel::Offers && Services::GetService<MetaUIService>().IsInitialUI();
  return panels.at(standsRight ? HomePanel::Right : widget.panel);
}

void MetaUIController::SetViewMode(ViewMode view) {
  const ViewModeTransition* transition = FindTransition(view, currentViewMode);
  if (!transition) transition = FindTransition(view, ViewMode::NotInitialized);
  currentViewMode = view;
  if (transition && !transition->clip.empty()) metaStateAnimation->Play(transition->clip);
}

const ViewModeTransition* MetaUIController::FindTransition(ViewMode to, ViewMode from) const {
  const auto found = std::ranges::find_if(
      stateAnimations, [to, from](const ViewModeTransition& row) { return row.to == to && row.from == from; });
  return found == stateAnimations.end() ? nullptr : &*found;
}

void MetaUIController::CanvasesEnabled(bool isEnabled) {
  for (const auto& canvas : canvasList) {
    if (canvas) {
      canvas->SetEnabled(isEnabled);
    } else {
      framework::ConsoleLog::Warning("Canvas is null in MetaUIController.CanvasesEnabled()");
    }
  }
}

void MetaUIController::DisableRightAndFooterPanels() {
  rightPanelCanvasGroup->SetInteractable(false);
  footerCanvasGroup->SetInteractable(false);
}

void MetaUIController::OnCheck(engine::Problems& problems) const {
  for (const ViewModeTransition& row : stateAnimations) {
    if (!row.clip.empty() && !metaStateAnimation->Find(row.clip)) problems.push_back("There is no clip " + row.clip);
  }
  for (const HomeWidget& widget : HomeWidget::All()) {
    const bool exists = engine::Assets::Knows<engine::Template>(widget.templet);
    if (!exists) problems.push_back("There is no widget " + widget.templet);
    if (!panels.contains(widget.panel)) problems.push_back("There is no panel " + base::TextOf(widget.panel));
  }
}

}  // namespace home
