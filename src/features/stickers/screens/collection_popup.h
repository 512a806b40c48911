#pragma once

#include "features/stickers/sticker_model.h"
#include "kit/popup.h"
#include "ui/popups/popup_manager.h"

namespace stickers {

// The base of the popups that show a collection.
class CollectionPopup : public kit::Popup {
 protected:
  template <class T>
  static engine::Ref<T> OpenFor(const Model& model, std::string_view templet) {
    const auto popup = ui::PopupManager::Instance().Open<T>(templet);
    popup->model = model;
    return popup;
  }

  base::OptionalText TrackingDetails() const override;
  void CloseAfterTheLastCapstone();

  Model model;
};

}  // namespace stickers
