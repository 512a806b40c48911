#pragma once

#include "base/cancellation.h"
#include "ui/controls/ui_control.h"

namespace economy {
struct CurrencyBalanceUserData;
}
namespace engine {
class CanvasGroup;
class Label;
}  // namespace engine
namespace ui {
class GenericTooltipView;
}

namespace rewards {

// How many of the player's coins were bought and how many were free, where the server says that this must be shown.
// It shows the last answer and asks anew whenever it is switched on. Template: `currency_balance`.
class CurrencyBalanceView : public ui::UiControl {
 public:
  static void Describe(base::Describing<CurrencyBalanceView>& type);

 private:
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override { request.Cancel(); }
  void OnUpdate(float) override;

  void Show(const economy::CurrencyBalanceUserData& balance);
  void ShowObjects(bool isShown);
  void ShowTooltip();

  engine::Ref<ui::GenericTooltipView> currencyBreakdownTooltipView;
  engine::Ref<engine::Button> currencyBreakdownButton;
  engine::Ref<engine::SceneObject> icon;
  engine::OptionalRef<engine::CanvasGroup> canvasGroup;
  engine::Ref<engine::Label> amountFree;
  engine::Ref<engine::Label> amountPaid;
  engine::Ref<engine::Label> description;
  base::CancelSource request;
};

}  // namespace rewards
