/*
 * Answers three callbacks of the SDK's deliverer: which items this client takes, what the balances
 * will be, and that a delivery has arrived. Only the last one changes the inventory, through
 * Apply, the journal and Grant. Items that arrive are gathered in the unshown gift, which is saved
 * before the SDK is told to drop its notifications, and then announced. A notification that was
 * not applied stays with the SDK and is met again on a later pass.
 */
#include "economy/grants/item_deliverer_service.h"

#include <fmt/core.h>

#include "base/digest.h"
#include "base/numbers.h"
#include "contracts/economy/game_feature.h"
#include "contracts/economy/inventory_service.h"
#include "economy/inventory/grant_journal.h"
#include "economy/player_level.h"
#include "engine_support/coroutines/waits.h"
#include "sdk/commerce/item_deliverer.h"
#include "sdk/ystra.h"

namespace economy {
namespace {

using namespace native;

constexpr char onNotified[] = "ItemDelivererNotificationNotifyCallback";

// The cast checks nothing, so an id such as 42 can give a type the inventory does not hold.
rules::ItemType TypeOf(const ItemDelivererItem& item) {
  return static_cast<rules::ItemType>(base::Low32(item.ItemId));
}

}  // namespace

base::Routine ItemDelivererService::Connect() {
  // Apply needs the journal, so it must be there before a notification can come.
  co_yield engine_support::WaitForServices<GrantJournal>();
  deliverer = &Required(needs.sdk()->ItemDeliverer(), "ItemDeliverer");
  subscriptions +=
      deliverer->SetConfigProviderListener([this](const auto& id, const auto& package) { ClaimAllItems(id, package); });
  subscriptions += deliverer->SetReceiverListener(
      [this](const auto& id, const auto& package, const auto&) { AcceptDelivery(id, package); });
  subscriptions += deliverer->AddNotificationObservers([this](const auto&) { OnNotified(); }, {});
  deliverer->SyncClientDeliveries();
}

void ItemDelivererService::AskServer() {
  deliverer->SyncServerDeliveries();
}

// Says yes to every id, even one of an unknown type: what cannot be granted is passed over when it
// is applied.
void ItemDelivererService::ClaimAllItems(const std::string& delivererId, const ItemDelivererItemIdPackage& package) {
  constexpr char operation[] = "ItemDelivererConfigIsClientReceiverPackageCallback";
  ItemDelivererIsClientReceiverPackageResponse response;
  for (int64_t id : package.ItemIds) {
    response.Items.push_back({id, true});
    Note(operation, fmt::format("receiverItemId: {}, isClient: True", id));
  }
  deliverer->IsClientReceiverPackageResponse(delivererId, response);
  Note(operation, fmt::format("delivererId: {}, receiverItems.Count: {}", delivererId, response.Items.size()));
}

// Only tells what the balances will be; they change when the notification comes.
void ItemDelivererService::AcceptDelivery(const std::string& delivererId, const ItemDelivererItemPackage& package) {
  constexpr char operation[] = "ItemDelivererReceiverChangeBalanceCallback";
  ItemDelivererReceiverResponse response{
      ItemDelivererReceiverStatus::YSTRA_ITEM_DELIVERER_RECEIVER_STATUS_ACCEPT_DELIVERY};
  for (const ItemDelivererItem& item : package.Items) {
    const IInventoryItem* held = Services::Inventory().GetItem(TypeOf(item));
    // Amounts that are not positive or do not fit 32 bits add 0, so with 100 held, both -5 and
    // 4294967297 leave 100 reported, while 50 makes it 150. The sum is made in 64 bits and cannot
    // wrap.
    const int64_t added = std::in_range<int32_t>(item.Amount) && item.Amount > 0 ? item.Amount : 0;
    response.ItemBalance.push_back({item.ItemId, held ? held->RealBalance() + added : 0});
    Note(operation, fmt::format("balanceItemId: {}, balance: {}", item.ItemId, response.ItemBalance.back().Balance));
  }
  deliverer->ChangeBalanceResponse(delivererId, response);
  Note(operation, fmt::format("delivererId: {}, balanceItems.Count: {}", delivererId, response.ItemBalance.size()));
}

void ItemDelivererService::OnNotified() {
  ItemDelivererIdTypePackage handled;
  for (const ItemDelivererNotification& notification : deliverer->GetNotifications().Notifications) {
    if (Apply(notification)) handled.Ids.push_back({notification.DelivererId});
  }
  Note(onNotified, fmt::format("rewardItems.Count: {}", unshown.items.size()));
  // Read before NoteUnshown, which empties the list.
  const bool hasNews = !unshown.items.empty();
  // Saved before the deletion, since a game that stops in between would otherwise have items in
  // the inventory that no record tells the player of.
  NoteUnshown();
  deliverer->DeleteNotifications(handled);
  if (hasNews) AnnounceGrants();
}

bool ItemDelivererService::Apply(const ItemDelivererNotification& notification) {
  const auto& items = notification.ClientDelivery.Items;
  Note(onNotified,
       fmt::format("delivererId: {}, transactionType: {}, externalId: {}, clientStatus: {}, serverStatus: {}, "
                   "deliveryItems.Count: {}",
                   notification.DelivererId.value_or(""), notification.TransactionType, notification.ExternalId,
                   base::TextOf(notification.ClientStatus), base::TextOf(notification.ServerStatus), items.size()));
  std::vector<rules::InventoryItem> delivered;
  for (const ItemDelivererItem& item : items) {
    delivered.push_back({TypeOf(item), item.Amount});
    Note(onNotified,
         fmt::format("payload: {}, rewardItem: {}", item.Payload.value_or(""), delivered.back().ToString()));
  }
  // The id is the journal's key, so a delivery that is notified twice is granted once. One without
  // an id gets a new one and is not matched with an earlier delivery.
  return Services::GetService<GrantJournal>().GrantOnce(
      notification.DelivererId.value_or(base::NewGuid()), delivered,
      [&](const rules::InventoryItem& item) { Grant(item, notification.Metadata.TransactionRef); });
}

void ItemDelivererService::Grant(const rules::InventoryItem& item, const Text& transactionRef) {
  const auto context = rules::ItemTransactionContext::Builder()
                           .TxnRef(transactionRef)
                           .TransactionType(static_cast<int32_t>(TransactionType::UserCompensation))
                           .Progression(std::to_string(MainLevelOrdinal()))
                           .Build();
  rules::IInventoryItem& held = Services::Inventory().Item(item.Type);
  // Whether the item was taken is read from the balance: 0 to 100 is a grant, while an unchanged
  // balance keeps it out of the popup.
  const uint32_t before = held.RealBalance();
  held.Add(item.Amount, context);
  // One that is refused comes again.
  if (held.RealBalance() != before) unshown.items.emplace_back(item);
}

}  // namespace economy
