/*
 * Shows the event's three popups and turns their buttons into calls on the model. Each Open takes
 * the popup from the event's UI settings and hands over the model, which OnOpened then reads. The
 * intro asks the model in each update which entry applies and whether the event is over. Its main
 * button either enters the tower or opens the sale of tickets, which closes itself after a
 * purchase. Payment happens elsewhere: the model takes entries and the shop helper handles
 * purchases.
 */
#include "features/tower/tower_popups.h"

#include "contracts/audio/audio_events.h"
#include "contracts/economy/inventory_service.h"
#include "contracts/economy/item_kinds.h"
#include "contracts/economy/rewards_service.h"
#include "engine/core/registry.h"
#include "engine/input/ui_events.h"
#include "engine/templates/template.h"
#include "engine/widgets/button.h"
#include "engine/widgets/label.h"
#include "features/card_backs/card_back_view.h"
#include "features/shop/shop_popup_helper.h"
#include "features/tower/tower_model.h"
#include "features/tower/tower_tracker.h"
#include "kit/views/reward_views.h"
#include "kit/views/time_tag.h"
#include "telemetry/gui_tracking.h"
#include "ui/controls/state_root.h"
#include "ui/formatting/item_format.h"
#include "ui/popups/popup_manager.h"

namespace tower {

using engine::Ref;
using rules::ItemType;
using telemetry::GuiElement;
using ui::PopupManager;

// Lists only the widgets; tower and isTutorial come from Open.
DESCRIBE(DeredIrUravediIntroPopup) {
  type.From<kit::Popup>().FIELD(eventTimer).FIELD(entryTimer).FIELD(entryRoot).FIELD(coins).FIELD(ticketsAmount);
  type.FIELD(rewardContainer).FIELD(rewardItem).FIELD(cardback).FIELD(enterButton).FIELD(infoButton);
}
COMPONENT(DeredIrUravediIntroPopup);

Ref<DeredIrUravediIntroPopup> DeredIrUravediIntroPopup::Open(std::shared_ptr<DeredIrUravediModel> tower,
                                                             bool isTutorial) {
  const auto popup = PopupManager::Instance().Open<DeredIrUravediIntroPopup>(tower->UI().introPopup);
  popup->tower = std::move(tower);
  popup->isTutorial = isTutorial;
  return popup;
}

void DeredIrUravediIntroPopup::OnOpened() {
  // The timers hold their own share of the model, so it stays alive as long as they follow it.
  eventTimer->Follow([tower = tower] { return tower->Countdown(); });
  entryTimer->Follow([tower = tower] { return tower->FreeEntryTimer(); });
  ShowTickets();
  ShowJackpot();
  ShowEntry();
  OnClick(enterButton, [this] { Enter(); });
  OnClick(infoButton, [this] {
    TrackPress(GuiElement::MenuButton);
    DeredIrUravediInfoPopup::Open(tower, false);
  });
  audio::AudioEvents::DeredIrUravediIntroScreen.Trigger();
}

// Shows the visualized balance, not the real one that CanEnter goes by. The direct call at the end
// fills the label before the first update arrives.
void DeredIrUravediIntroPopup::ShowTickets() {
  economy::IInventoryItem& tickets = *Services::Inventory().GetItem(ItemType::DeredIrUravediTicket);
  const auto show = [this](uint32_t balance, int32_t) { ticketsAmount->SetText(std::to_string(balance)); };
  Own(tickets.VisualizedBalanceUpdated.Subscribe(show));
  show(tickets.VisualizedBalance(), 0);
}

void DeredIrUravediIntroPopup::ShowJackpot() {
  auto jackpot = economy::RewardBundle::CreateItemBundle(tower->JackpotItems());
  const auto isCardBack = [](const rules::InventoryItem& item) { return economy::IsCardBack(item.Type); };
  // The card back has a place of its own, so it leaves the bundle before the rest is resolved.
  // With a card back, 500 coins and one other item, the first goes to cardback, the coins to their
  // label, and only the last is instantiated in the container.
  if (const auto back = std::ranges::find_if(jackpot.Rewards, isCardBack); back != jackpot.Rewards.end()) {
    cardback->Init(back->Type);
    jackpot.Rewards.erase(back);
  }
  jackpot = Services::Rewards().ResolveToDisplay(jackpot, {}, false);
  for (const rules::InventoryItem& item : jackpot.Rewards) {
    if (item.Type == ItemType::Coins) {
      coins->SetText(ui::Format(item));
    } else {
      engine::Instantiate(rewardItem, rewardContainer)->Show(item);
    }
  }
}

// The order matches the model's Enter: an open climb, then the free entry, then a ticket. It runs
// in each update, so the state is set only when it changes.
void DeredIrUravediIntroPopup::ShowEntry() {
  const std::string_view state = tower->IsGameExist()   ? "Continue"
                                 : tower->IsFreeEntry() ? "FreeEntryTicket"
                                                        : "DefaultTicket";
  if (entryRoot->State() != state) entryRoot->SetState(state);
}

void DeredIrUravediIntroPopup::OnUpdate(float) {
  if (IsClosingInProgress()) return;
  if (!tower->IsOver()) return ShowEntry();
  Close();
  // Matters for a popup that stands in the tower's scene; at home it does nothing.
  DeredIrUravediModel::Exit();
}

void DeredIrUravediIntroPopup::Enter() {
  if (IsClosingInProgress() || tower->IsOver()) return;
  TrackPress(GuiElement::StartButton);
  // The intro stays open under the sale, so the player can enter once a ticket is there.
  if (!tower->CanEnter()) {
    DeredIrUravediPurchasePopup::Open(tower);
    return;
  }
  Close();
  tower->Enter(isTutorial);
}

// Only the close button leads home from here. Enter closes the popup as well, but on the way into
// the tower.
void DeredIrUravediIntroPopup::OnClosing(bool isCloseButtonClicked) {
  if (isCloseButtonClicked) DeredIrUravediModel::Exit();
}

base::OptionalText DeredIrUravediIntroPopup::TrackingDetails() const {
  return Details(*tower).Player().Tutorial(isTutorial).Screen().ToString();
}

DESCRIBE(DeredIrUravediInfoPopup) {
  type.From<kit::Popup>().FIELD(root).FIELD(timer).FIELD(tapArea);
}
COMPONENT(DeredIrUravediInfoPopup);

Ref<DeredIrUravediInfoPopup> DeredIrUravediInfoPopup::Open(std::shared_ptr<DeredIrUravediModel> tower,
                                                           bool isTutorial) {
  const auto popup = PopupManager::Instance().Open<DeredIrUravediInfoPopup>(tower->UI().infoPopup);
  popup->tower = std::move(tower);
  popup->isTutorial = isTutorial;
  return popup;
}

void DeredIrUravediInfoPopup::OnOpened() {
  // The state is the only record of the current page, and OnTap and TrackingDetails both read it.
  root->SetState("Page1");
  timer->Follow([tower = tower] { return tower->Countdown(); });
  OnClick(tapArea, [this] { OnTap(); });
}

void DeredIrUravediInfoPopup::OnTap() {
  if (root->State() != "Page1") return Close();
  root->SetState("Page2");
  engine::UiEvents::BeginAnew();
  audio::AudioEvents::DeredIrUravediInfoPage.Trigger();
  // Comes after the state change, so the details name page_2.
  telemetry::TrackGuiShown(Services::Tracking(), TrackedPlace(), TrackingDetails());
}

base::OptionalText DeredIrUravediInfoPopup::TrackingDetails() const {
  const std::string_view page = root->State() == "Page1" ? "page_1" : "page_2";
  return Details(*tower).Add("page_id", page).Tutorial(isTutorial).Player().Screen().ToString();
}

DESCRIBE(DeredIrUravediPurchasePopup) {
  type.From<kit::Popup>().FIELD(count).FIELD(price).FIELD(buyButton);
}
COMPONENT(DeredIrUravediPurchasePopup);

Ref<DeredIrUravediPurchasePopup> DeredIrUravediPurchasePopup::Open(std::shared_ptr<DeredIrUravediModel> tower) {
  const auto popup = PopupManager::Instance().Open<DeredIrUravediPurchasePopup>(tower->UI().purchasePopup);
  popup->tower = std::move(tower);
  return popup;
}

void DeredIrUravediPurchasePopup::OnOpened() {
  const std::optional<economy::Product> pack = tower->Tickets();
  const auto* contents = pack ? pack->GetDeliverables() : nullptr;
  // Without a product or its contents there is nothing to sell, and the popup closes before the
  // button is hooked up.
  if (!contents || contents->empty()) return Close();
  count->SetText(ui::Format(contents->front().ToInventoryItem(), ui::ItemFormat::PrefixPlus));
  price->SetText(shop::ShopPopupHelper::PriceText(&*pack));
  OnClick(buyButton, [this] { Buy(); });
}

void DeredIrUravediPurchasePopup::OnUpdate(float) {
  if (tower->IsOver()) Close();
}

void DeredIrUravediPurchasePopup::Buy() {
  if (IsClosingInProgress()) return;
  TrackPress(GuiElement::BuyButton);
  // A purchase that returns false leaves the popup open for another try.
  if (shop::ShopPopupHelper::Buy(tower->Config().TicketsProduct(), {&price->Place()})) Close();
}

base::OptionalText DeredIrUravediPurchasePopup::TrackingDetails() const {
  return Details(*tower).Player().Screen().ToString();
}

}  // namespace tower
