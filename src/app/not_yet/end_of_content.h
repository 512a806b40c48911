#pragma once

#include "kit/home/next_level.h"
#include "ui/localization/localization.h"
#include "ui/popups/generic_popups.h"

namespace app {

// Stands where the end-of-content tournament will: after the last level, the play button says that more are coming.
class ComingSoonPopup final : public kit::ILevelsCompletedPopup {
 public:
  void Open() override {
    ui::ShowGenericInfoPopup(ui::Localization::Get("Meta.ComingSoon.Title"),
                             ui::Localization::Get("Meta.ComingSoon.Message"),
                             ui::Localization::Get("Meta.ComingSoon.Button"), true);
  }
};

}  // namespace app
