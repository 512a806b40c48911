#pragma once

#include "rules/events/simulator_events.h"
#include "ui/controls/debounce.h"
#include "ui/controls/ostrel_button.h"
#include "ui/controls/ui_control.h"

namespace board {
class StockPileController;
}
namespace engine {
class Label;
}

namespace hud {

// The button itself. It hears a press also while it is blocked, which is what a tutorial waits for.
// Field: stockPileController.
class CoreUIUndoButtonPointerHandler final : public ui::OstrelButton {
 public:
  static void Describe(base::Describing<CoreUIUndoButtonPointerHandler>& type);

  bool TakesPresses() const override { return true; }
  void OnPointer(const engine::PointerEvent& event) override;

 private:
  void OnCreated() override;
  void RequestUndo();

  engine::Ref<board::StockPileController> stockPileController;
  ui::Debounce clicks{10};
  bool gameFinished = false;
};

// What an undo takes, the cheapest first.
ENUM(UndoPrice, Nothing, Item, Coins);

// There while a move can be taken back, with what that costs. A tap that was meant for a cheaper undo does nothing.
// Fields: button, strayTapGuard, costAmountLabel, coinIcon.
class CoreUIUndoButtonView final : public ui::UiControl {
 public:
  static void Describe(base::Describing<CoreUIUndoButtonView>& type);

  void SetInteractable(bool isInteractable) { button->SetInteractable(isInteractable); }

 private:
  void OnCreated() override;
  void OnUpdate(float seconds) override;
  void OnStateChanged(const rules::SimulatorStateChangedEvent& event);
  void OnCountChanged(const rules::UndoCountChangedEvent& event);
  void OnCostChanged(const rules::CostOfUndoChangedEvent& event);
  void ShowCost();

  engine::Ref<CoreUIUndoButtonPointerHandler> button;
  engine::Ref<ui::StrayTapGuard> strayTapGuard;
  engine::Ref<engine::Label> costAmountLabel;
  engine::Ref<engine::SceneObject> coinIcon;
  std::weak_ptr<rules::DuvedodozSimulator> simulator;
  UndoPrice price = UndoPrice::Nothing;
  int64_t cost = 0;
  bool isUndoAllowed = false;
};

}  // namespace hud
