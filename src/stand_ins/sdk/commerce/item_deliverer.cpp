#include "native/commerce/item_deliverer.h"

#include "base/digest.h"
#include "stand_ins/sdk/commerce/ledger.h"
#include "stand_ins/sdk/subscribers.h"

namespace stand_ins {
namespace {

constexpr int64_t userCompensation = 18000;

ItemDelivererItemPackage PackageOf(const std::string& list) {
  ItemDelivererItemPackage package;
  for (const auto& [item, amount] : Quantity::ParseList(list)) package.Items.push_back({item, amount});
  return package;
}

ItemDelivererMetadata MetadataOf(const std::string& id) {
  return {.TransactionType = userCompensation, .TransactionRef = id};
}

// A delivery waits on the server until the game has accepted it, and as a notification until the game deletes it.
// The command "send" has the server send a list of ITEM*AMOUNT.
class ItemDeliverer : public Module {
 public:
  using Api = ItemDelivererApi;

  void Start() {
    Serve(Api::sync_client_deliveries, [this] { NotifyObservers(); });
    Serve(Api::sync_server_deliveries, [this] { SyncWithServer(); });
    Serve(Api::set_config_provider_listener, [this](auto listener) { askWhoReceives = listener; });
    Serve(Api::is_client_receiver_package_response, [this](auto id, const auto&) { Offer(id); });
    Serve(Api::set_receiver_listener, [this](auto listener) { askToAccept = listener; });
    Serve(Api::change_balance_response, [this](auto id, const auto& response) { Settle(id, response.Status); });
    Serve(Api::add_notification_observers, [this](auto notify, auto failed) { observers.Add({notify, failed}); });
    Serve(Api::get_notifications, [this] { return Notifications(); });
    ServeRelease(Api::free_notification_list);
    Serve(Api::delete_notifications, [this](const ItemDelivererIdTypePackage& package) {
      for (const ItemDelivererIdTypeStruct& entry : package.Ids) Delete(entry.Id);
    });
    AddCommand("send", [this](const std::string& list) { return Send(list); });
  }

 private:
  struct Observer {
    Api::OnNotify notify;
    Api::OnSyncFailed failed;
  };

  std::string Send(const std::string& list) {
    Quantity::ParseList(list);
    const std::string id = base::NewGuid();
    world->Db().Execute("INSERT INTO deliveries VALUES (?, ?, ?, 0)", {world->Owner(), id, list});
    return id;
  }

  void Delete(const Text& id) {
    world->Db().Execute("DELETE FROM deliveries WHERE user = ? AND id = ?", {world->Owner(), id});
  }

  std::vector<SqlRow> Deliveries(bool accepted) {
    return world->Db().Query("SELECT id, items FROM deliveries WHERE user = ? AND accepted = ? ORDER BY rowid",
                             {world->Owner(), accepted});
  }

  void SyncWithServer() {
    if (Failing() || world->IsOffline()) return observers.Each([](const Observer& observer) { observer.failed(); });
    for (const SqlRow& row : Deliveries(false)) {
      ItemDelivererItemIdPackage ids;
      for (const Quantity& quantity : Quantity::ParseList(row[1].Text())) ids.ItemIds.push_back(quantity.item);
      Answer(askWhoReceives, row[0].Text(), ids);
    }
    NotifyObservers();
  }

  void Offer(const std::string& id) {
    const auto row = world->Db().First("SELECT items FROM deliveries WHERE user = ? AND id = ? AND NOT accepted",
                                       {world->Owner(), id});
    if (row) Answer(askToAccept, id, PackageOf((*row)[0].Text()), MetadataOf(id));
  }

  void Settle(const std::string& id, ItemDelivererReceiverStatus status) {
    if (status == ItemDelivererReceiverStatus::YSTRA_ITEM_DELIVERER_RECEIVER_STATUS_REJECT_DELIVERY) return Delete(id);
    world->Db().Execute("UPDATE deliveries SET accepted = 1 WHERE user = ? AND id = ?", {world->Owner(), id});
    NotifyObservers();
  }

  void NotifyObservers() {
    ItemDelivererDeliveryInfoList list;
    for (const SqlRow& row : Deliveries(true)) list.DeliveryInfo.push_back({row[0].Text(), 1});
    if (!list.DeliveryInfo.empty()) observers.Each([list](const Observer& observer) { observer.notify(list); });
  }

  ItemDelivererNotificationList Notifications() {
    ItemDelivererNotificationList list;
    for (const SqlRow& row : Deliveries(true)) {
      list.Notifications.push_back(
          {.TransactionType = userCompensation,
           .DelivererId = row[0].Text(),
           .ClientStatus = ItemDelivererClientDeliveryStatus::YSTRA_ITEM_DELIVERER_CLIENT_DELIVERY_STATUS_ACCEPTED,
           .ClientDelivery = PackageOf(row[1].Text()),
           .Metadata = MetadataOf(row[0].Text())});
    }
    return list;
  }

  Api::OnIsClientReceiver askWhoReceives;
  Api::OnChangeBalance askToAccept;
  Subscribers<Observer> observers{*this};
};

}  // namespace

EXPORT_MODULE(ItemDeliverer, item_deliverer)

}  // namespace stand_ins
