#pragma once

#include "features/season_pass/season_pass_settings.h"
#include "ui/popups/popup_manager.h"

namespace season_pass {

// From the template that the UI settings name for it.
template <class Popup>
engine::Ref<Popup> OpenPopup(ui::PopupSettings settings = {},
                             SeasonPassPopupVariant variant = SeasonPassPopupVariant::None,
                             int orderInLayer = ui::PopupManager::defaultOrder) {
  const std::string path = Settings::SeasonPassUI().GetAssetPath(base::NameOf<Popup>(), variant);
  return ui::PopupManager::Instance().Open<Popup>(path, settings, orderInLayer);
}

}  // namespace season_pass
