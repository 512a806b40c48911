/*
 * Puts one area's postcard into areaHolder and sets it to the player's progress. InitFromArea
 * loads the view, replaces the one before, and picks its state by comparing the index with the
 * player's own. The home screen, the carousel and the transition popup all go through it.
 */
#include "features/areas/postcard/area_progression_controller.h"

#include "engine/core/registry.h"
#include "engine_support/resources/resources.h"
#include "features/areas/area_progression_service.h"
#include "features/areas/postcard/area_view.h"
#include "kit/home/home_screen.h"
#include "ui/localization/localization.h"

namespace areas {

using engine::Ref;
using ui::Localization;

DESCRIBE(AreaProgressionController) {
  type.FIELD(areaHolder);
}
COMPONENT(AreaProgressionController);

Ref<AreaProgressionController> AreaProgressionController::AtHome() {
  const Ref<kit::HomeScreen> home = kit::HomeScreen::Current();
  // Null when there is no current home screen.
  return home ? home->Find<AreaProgressionController>(kit::HomePlace::Postcard) : nullptr;
}

void AreaProgressionController::InitFromArea(int32_t areaIndex, bool checkEndOfContent, bool showTitle) {
  const AreaProgressionService& areas = Services::AreaProgression();
  if (!areas.AreaExist(areaIndex)) {
    // The old view is kept but inactive, so CurrentArea reports none until the next successful
    // call.
    if (currentArea) currentArea->Owner().SetActive(false);
    return;
  }
  InstantiateAreaView(areaIndex, checkEndOfContent);
  // With the player in area 1, area 0 is finished, 1 shows the tasks done so far, and 2 is locked.
  if (areaIndex < areas.AreaIndex()) {
    currentArea->ShowAsCompleted();
  } else if (areaIndex == areas.AreaIndex()) {
    currentArea->ShowAsInProgress(areas.GetData());
  } else {
    currentArea->ShowAsLocked(areaIndex);
  }
  ShowTitle(showTitle);
}

void AreaProgressionController::Refresh(bool checkEndOfContent) {
  InitFromArea(Services::AreaProgression().AreaIndex(), checkEndOfContent, false);
}

void AreaProgressionController::InstantiateAreaView(int32_t areaIndex, bool checkEndOfContent) {
  const AreaSettings& own = Services::AreaProgression().GetArea(areaIndex);
  const bool isTheEnd = checkEndOfContent && Services::AreaProgression().ShouldShowEndOfContentPostcard(own);
  const AreaSettings& area = isTheEnd ? Settings::AreaProgression().endOfContentArea : own;

  const auto templet = engine_support::LoadResource<AreaView>(area.viewTempletPath);
  // Ties the loaded resource to this component, since the view made from it goes on using it.
  Own(templet);
  if (currentArea) currentArea->Owner().Destroy();
  currentArea = engine::Instantiate(templet.LoadedAsset(), areaHolder);
  currentArea->SetTitles(Localization::Get(area.NameTranslationKey()), Localization::Get(area.SubNameTranslationKey()));
}

Ref<AreaView> AreaProgressionController::CurrentArea() const {
  return currentArea && currentArea->IsEffective() ? currentArea : nullptr;
}

void AreaProgressionController::ShowTitle(bool isShown) const {
  if (currentArea) currentArea->Title()->SetActive(isShown);
}

}  // namespace areas
