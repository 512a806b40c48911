#pragma once

#include "features/cup/cup_model.h"
#include "features/cup/screens/cup_texts.h"
#include "kit/popup.h"

namespace ui {
class StateRoot;
}

namespace cup {

// The cup's screens fill the window, and follow each other without a fade.
inline constexpr ui::PopupSettings cupPopupSettings = ui::PopupSettings::Default().WithNoAnimateOut().WithNoOverlay();

// The base of the cup's popups. Each shows the moment of its opening, and counts as seen from then on.
// Fields: doneButton, infoButton, and `autoClose` for one that closes when the player's stage starts or ends.
class CupPopup : public kit::Popup, public ui::IFullScreenPopup {
 public:
  static void Describe(base::Describing<CupPopup>& type);

 protected:
  // The template is the one that the cup's content names.
  template <class Popup>
  static engine::Ref<Popup> OpenAs(const ModelPtr& model, std::string UIConfig::* templet) {
    const auto popup = ui::PopupManager::Instance().Open<Popup>(model->Config().UI().*templet, cupPopupSettings);
    static_cast<CupPopup&>(*popup).model = model;
    return popup;
  }

  // The texts below the popup have the current stage for their subject by now.
  virtual void Init() = 0;
  void SetState(std::string_view state);
  const CupStage& CurrentStage() const { return *model->Cup().CurrentStage(); }
  bool HasTheStageBegun() const { return model->Now() >= CurrentStage().ActivePeriod.Start; }

  ModelPtr model;

 private:
  void OnOpened() final;
  void OnLateUpdate(float seconds) override;

  engine::OptionalRef<engine::Button> doneButton;
  engine::OptionalRef<engine::Button> infoButton;
  bool autoClose = false;
};

// Which stages there are, and how to win.
class RavUriroTournamentInfoPopup final : public CupPopup {
 public:
  static engine::Ref<RavUriroTournamentInfoPopup> Open(const ModelPtr& model);

 private:
  void Init() override;
};

}  // namespace cup
