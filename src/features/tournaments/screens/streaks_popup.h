/*
 * Declares a popup that steps through its pages, and the small service through which the HUD opens
 * it without knowing its type.
 */
#pragma once

#include <vector>

#include "contracts/hud/destinations.h"
#include "kit/popup.h"
#include "ui/localization/localized.h"

namespace tournaments {

// Explains the streak meter, page by page.
class StreaksPopup final : public kit::Popup, public ui::IFullScreenPopup {
 public:
  static void Describe(base::Describing<StreaksPopup>& type);

 private:
  void OnOpened() override;
  void Proceed();
  void ShowCurrentPage();

  std::vector<engine::Ref<engine::SceneObject>> pages;
  engine::Ref<engine::Button> nextButton;
  engine::Ref<ui::Localized> nextButtonText;
  // Index into pages, from 0. It only grows, and reaching pages.size() closes the popup.
  size_t currentPage = 0;
};

class StreaksInformation final : public hud::IStreaksInformation {
 public:
  void OpenStreaksPopup() override;
};

}  // namespace tournaments
