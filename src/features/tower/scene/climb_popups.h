#pragma once
// The two questions of a climb. It reads the answer from the model once the popup has hidden.

#include "telemetry/gui_ids.h"
#include "ui/popups/confirmation_popup.h"

namespace engine {
class Label;
}
namespace ui {
class StateRoot;
}

namespace tower {

class DeredIrUravediCampView;
class DeredIrUravediGameModel;
class DeredIrUravediLootView;

struct DeredIrUravediGameExitPopupModel : ui::ConfirmationPopupModel {
  explicit DeredIrUravediGameExitPopupModel(std::shared_ptr<DeredIrUravediGameModel> climb)
      : GameModel(std::move(climb)) {}

  std::shared_ptr<DeredIrUravediGameModel> GameModel;
};

struct DeredIrUravediGameLosePopupModel : ui::ConfirmationPopupModel {
  DeredIrUravediGameLosePopupModel(std::shared_ptr<DeredIrUravediGameModel> climb, int32_t coins)
      : Model(std::move(climb)), Price(coins) {}

  std::shared_ptr<DeredIrUravediGameModel> Model;
  int32_t Price;
};

// Shows the loot and the way to the next camp. To accept ends the climb, to reject goes on.
class ClimbPopup : public ui::ConfirmationPopup {
 public:
  static void Describe(base::Describing<ClimbPopup>& type);

 protected:
  void Show(std::shared_ptr<DeredIrUravediGameModel> shown, telemetry::GuiPlace place);

  std::shared_ptr<DeredIrUravediGameModel> climb;

 private:
  engine::Ref<DeredIrUravediCampView> camp;
  engine::Ref<DeredIrUravediLootView> loot;
  engine::Ref<ui::StateRoot> lootRoot;
  engine::Ref<engine::Button> acceptButton;
  engine::Ref<engine::Button> rejectButton;
};

class DeredIrUravediGameExitPopup final : public ClimbPopup {
 public:
  static engine::Ref<DeredIrUravediGameExitPopup> Open(std::shared_ptr<DeredIrUravediGameExitPopupModel> model);
};

// The troll's toll. `Accept` gives up, and `Reject` pays.
class DeredIrUravediGameLosePopup final : public ClimbPopup {
 public:
  static void Describe(base::Describing<DeredIrUravediGameLosePopup>& type);
  static engine::Ref<DeredIrUravediGameLosePopup> Open(std::shared_ptr<DeredIrUravediGameLosePopupModel> model);

  // A player who is short is shown the shop, and may then try again.
  void Reject() override;

 private:
  bool IsCloseButtonAllowed() const override { return false; }
  void OnClosing(bool isCloseButtonClicked) override;

  engine::Ref<engine::Label> priceLabel;
  int32_t price = 0;
};

}  // namespace tower
