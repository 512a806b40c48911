#include "hud/buttons/undo_button.h"

#include "board/piles/stock_pile_controller.h"
#include "contracts/audio/audio_events.h"
#include "contracts/economy/inventory_service.h"
#include "contracts/session/control_events.h"
#include "engine/core/registry.h"
#include "hud/buttons/price.h"
#include "rules/simulator/duvedodoz_simulator.h"
#include "ui/localization/localization.h"

namespace hud {

using namespace engine;
using namespace rules;

DESCRIBE(CoreUIUndoButtonPointerHandler) {
  type.From<OstrelButton>().FIELD(stockPileController);
}
COMPONENT(CoreUIUndoButtonPointerHandler);

void CoreUIUndoButtonPointerHandler::OnCreated() {
  OstrelButton::OnCreated();
  Own(Services::EventBus().Listen<SimulatorStateChangedEvent>([this](const SimulatorStateChangedEvent& event) {
    if (event.NewState == SimulatorState::Won) gameFinished = true;
  }));
}

void CoreUIUndoButtonPointerHandler::OnPointer(const PointerEvent& event) {
  OstrelButton::OnPointer(event);
  if (gameFinished || ui::StrayTapGuard::IsGuarding(*this)) return;
  if (event.kind == PointerEvent::Click) return RequestUndo();
  if (!IsInteractable()) return;
  if (event.kind == PointerEvent::Down) audio::AudioEvents::UIUndoButtonPressedEvent.Trigger();
  if (event.kind == PointerEvent::Up) audio::AudioEvents::UIUndoButtonReleasedEvent.Trigger();
}

void CoreUIUndoButtonPointerHandler::RequestUndo() {
  if (stockPileController->IsPlayingIntro() || !clicks.IsReady()) return;
  if (!IsInteractable()) return Services::EventBus().Publish(session::UIInputBlockedEvent{});
  Services::EventBus().Publish(session::UIUndoButtonPressedEvent{});
}

DESCRIBE(CoreUIUndoButtonView) {
  type.FIELD(button).FIELD(strayTapGuard).FIELD(costAmountLabel).FIELD(coinIcon);
}
COMPONENT(CoreUIUndoButtonView);

void CoreUIUndoButtonView::OnCreated() {
  Listen<&CoreUIUndoButtonView::OnStateChanged>(this);
  Owner().SetActive(false);
}

// The rules know it at once, while the news may be held back.
void CoreUIUndoButtonView::OnUpdate(float /*seconds*/) {
  const std::shared_ptr<DuvedodozSimulator> game = simulator.lock();
  if (!game) return;
  const UndoPrice unlessFree = Services::Inventory().Item(ItemType::Undo).HasAny() ? UndoPrice::Item : UndoPrice::Coins;
  const UndoPrice present = game->LastActionFreeToUndo() ? UndoPrice::Nothing : unlessFree;
  if (present > std::exchange(price, present)) strayTapGuard->EndSeries();
}

void CoreUIUndoButtonView::OnStateChanged(const SimulatorStateChangedEvent& event) {
  simulator = event.Simulator;
  const std::shared_ptr<DuvedodozSimulator> game = simulator.lock();
  isUndoAllowed = event.NewState == SimulatorState::Started && game && game->LevelData().IsUndoAllowed();
  Owner().SetActive(false);
  if (!isUndoAllowed) return;
  // From the rules themselves, since other news may be held back.
  Own(game->EventBus().Listen<&CoreUIUndoButtonView::OnCountChanged>(this));
  Own(game->EventBus().Listen<&CoreUIUndoButtonView::OnCostChanged>(this));
  cost = game->UndoCost().Amount();
  ShowCost();
}

void CoreUIUndoButtonView::OnCountChanged(const UndoCountChangedEvent& event) {
  Owner().SetActive(isUndoAllowed && event.NewAmount > 0);
  if (!event.IsFreeToUndo) return ShowCost();
  coinIcon->SetActive(false);
  costAmountLabel->SetText(ui::Localization::Get("Gameplay.Free"));
}

void CoreUIUndoButtonView::OnCostChanged(const CostOfUndoChangedEvent& event) {
  cost = event.NewAmount;
  ShowCost();
}

void CoreUIUndoButtonView::ShowCost() {
  coinIcon->SetActive(true);
  ShowPrice(*costAmountLabel, cost);
}

}  // namespace hud
