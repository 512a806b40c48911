/*
 * Runs the popups that follow a rewards popup which held card back parts or whole backs. Each
 * Reveal picks the matching items from the bundle and plays one flow per item, waiting for it to
 * end before the next begins. A part shows the progress of its back while its reserved amount is
 * released; if the back is complete, the flow goes straight on to the unlocking popup, where whole
 * backs start.
 */
#include "features/card_backs/popups/card_back_reveals.h"

#include "contracts/economy/item_kinds.h"
#include "contracts/features/feature_events.h"
#include "economy/inventory/transaction_contexts.h"
#include "economy/payments/payments.h"
#include "engine/core/registry.h"
#include "engine/widgets/button.h"
#include "features/card_backs/card_back_tracking.h"
#include "rewards/popup/rewards_popup_view.h"

namespace card_backs {
namespace {

using engine::Ref;
using rewards::RewardsPopupView;

constexpr float secondsBetweenParts = 0.1f;
constexpr float secondsToAdmire = 1;

template <class Popup>
Ref<Popup> OpenAtOnce() {
  return ui::PopupManager::Instance().Open<Popup>(ui::PopupSettings::Default().WithNoAnimations());
}

// Keeps the bundle's order and its duplicates, and skips items without a card back setting.
std::vector<CardBackType> Among(const RewardsPopupView& view, bool (*isOfTheKind)(CardBackType)) {
  std::vector<CardBackType> types;
  for (const rules::InventoryItem& item : view.Bundle().Rewards) {
    if (isOfTheKind(item.Type) && Settings::CardBackSettings().HasSetting(item.Type)) types.push_back(item.Type);
  }
  return types;
}

}  // namespace

DESCRIBE(CardBackPartPopup) {
  type.From<Popup>().FIELD(cardBackView).FIELD(backgroundButton);
}
COMPONENT(CardBackPartPopup);

base::Routine CardBackPartPopup::RewardFlow(CardBackType part, Tickets tickets) {
  const CardBackType cardBack = Services::CardBacks().CardBackFromPart(part);
  const bool isComplete = Services::CardBacks().HasAllParts(cardBack);
  const auto popup = OpenAtOnce<CardBackPartPopup>();
  popup->cardBackView->Init(cardBack);
  // Releases the reserved parts one at a time: a ticket of 3 takes three waits of 0.1 seconds.
  // With a complete back nothing is released here and the flow moves on at once.
  for (rules::InventoryReservationTicket& ticket : tickets) {
    while (!isComplete && ticket.Amount() > 0) {
      co_yield engine::Wait::Seconds(secondsBetweenParts);
      ticket.Release(1);
    }
  }
  TrackCardBackPartPopup(cardBack);
  if (isComplete) {
    popup->Close();
    co_yield CardBackUnlockedPopup::RewardFlow(cardBack);
  } else {
    co_yield ui::WaitToBeClosed(popup);
  }
}

void CardBackPartPopup::OnClosing(bool /*isCloseButtonClicked*/) {
  card_backs::TrackClosing(telemetry::GuiPlace::RewardsPopup);
}

DESCRIBE(CardBackUnlockedPopup) {
  type.From<Popup>().FIELD(cardBackView).FIELD(equipButton).FIELD(backgroundButton).FIELD(equippedGfx);
}
COMPONENT(CardBackUnlockedPopup);

base::Routine CardBackUnlockedPopup::RewardFlow(CardBackType cardBack) {
  // A back completed from parts may still have to be granted, while one from the bundle may be
  // owned already.
  if (!Services::CardBacks().Owns(cardBack)) {
    const auto context = economy::TransactionContext::CreateContext(economy::GameFeature::Collections, "RewardFlow");
    economy::Grant(economy::RewardBundle::CreateSingleItemBundle({cardBack, 1}), context, economy::noMark);
  }
  const auto popup = OpenAtOnce<CardBackUnlockedPopup>();
  popup->Init(cardBack);
  co_yield ui::WaitToBeClosed(popup);
}

void CardBackUnlockedPopup::Init(CardBackType cardBack) {
  cardBackView->Init(cardBack);
  CloseOnClick(backgroundButton);
  OnClick(equipButton, [this, cardBack] { Start(EquipAndClose(cardBack)); });
  Services::EventBus().PublishToAll(CardBackUnlockedEvent{cardBack});
}

base::Routine CardBackUnlockedPopup::EquipAndClose(CardBackType cardBack) {
  Services::CardBacks().Equip(cardBack);
  cardBackView->Init(cardBack);
  equipButton->Owner().SetActive(false);
  equippedGfx->SetActive(true);
  // Out of use for the second that the player is given to admire the back, after which the popup
  // closes itself.
  CloseButton()->SetInteractable(false);
  co_yield engine::Wait::Seconds(secondsToAdmire);
  Close();
}

base::Routine PartsReveal::Reveal(Ref<RewardsPopupView> view, economy::GameFeature /*grantedBy*/) {
  for (const CardBackType part : Among(*view, economy::IsCardBackPart)) {
    CardBackPartPopup::Tickets tickets = view->ReservationTickets();
    // Leaves only the tickets of this part, as the flow does not look at the type of those it is
    // given.
    std::erase_if(tickets, [part](const auto& ticket) { return ticket.Type() != part; });
    co_yield CardBackPartPopup::RewardFlow(part, tickets);
  }
}

base::Routine CardBacksReveal::Reveal(Ref<RewardsPopupView> view, economy::GameFeature /*grantedBy*/) {
  for (const CardBackType cardBack : Among(*view, economy::IsCardBack)) {
    // A whole back's reservation is released in one go before its popup opens, unlike that of
    // parts.
    view->ReleaseRewardReservation(cardBack);
    co_yield CardBackUnlockedPopup::RewardFlow(cardBack);
  }
}

}  // namespace card_backs
