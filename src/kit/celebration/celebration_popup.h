#pragma once

#include "base/text.h"
#include "contracts/economy/game_feature_fwd.h"
#include "ui/popups/ostrel_popup_controller.h"

namespace ui {
class StateRoot;
}

namespace kit {

// Celebrates that an event's last goal is reached, until a tap. It hands nothing out. Its templates are the variants of
// rewards/celebration/celebration_popup.
//   co_await kit::CelebrationPopup::Open(GameFeature::DiceRoll)->HideCompletion();
class CelebrationPopup : public ui::OstrelPopupController, public ui::IFullScreenPopup {
 public:
  static constexpr std::string_view diggingHardPath = "ui_CelebrationPopupDiggingEventHard";
  static constexpr std::string_view globeTrottingHardPath = "ui_CelebrationPopupGlobeTrottingHard";

  static void Describe(base::Describing<CelebrationPopup>& type);

  // `extraTracking` is further members as they stand: "Skin":"Regular". An out-of-range error for a feature that has
  // no celebration.
  static engine::Ref<CelebrationPopup> Open(economy::GameFeature feature, const base::OptionalText& extraTracking = {});
  static engine::Ref<CelebrationPopup> Open(std::string_view path, economy::GameFeature feature,
                                            const base::OptionalText& extraTracking = {});

 private:
  void OnClosing(bool isCloseButtonClicked) override;

  engine::OptionalRef<ui::StateRoot> root;
  economy::GameFeature gameFeature{};
};

}  // namespace kit
