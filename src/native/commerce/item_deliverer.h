/*
 * Connects the game with the native module that delivers items. A delivery reaches the listener
 * from set_receiver_listener as an id, items and metadata, and the game answers through
 * change_balance_response with that id. The question of which items the client receives itself
 * runs the same way, from set_config_provider_listener to is_client_receiver_package_response.
 * Observers are told of deliveries by id and count; get_notifications then lends the full records,
 * which are freed through one slot and deleted by id through another.
 */
#pragma once

#include "base/enum.h"
#include "native/api.h"

namespace native {

// Numbered differently from the server statuses below, so never cast one to the other. ACCEPTED is
// 1 here and 2 there, and a server's 2 read as a client status would mean REJECTED.
ENUM(ItemDelivererClientDeliveryStatus, YSTRA_ITEM_DELIVERER_CLIENT_DELIVERY_STATUS_EMPTY = 0,
     YSTRA_ITEM_DELIVERER_CLIENT_DELIVERY_STATUS_ACCEPTED = 1, YSTRA_ITEM_DELIVERER_CLIENT_DELIVERY_STATUS_REJECTED = 2,
     YSTRA_ITEM_DELIVERER_CLIENT_DELIVERY_STATUS_SERVER_REJECTED = 3,
     YSTRA_ITEM_DELIVERER_CLIENT_DELIVERY_STATUS_STATUS_TRANSITION_ERROR = 4,
     YSTRA_ITEM_DELIVERER_CLIENT_DELIVERY_STATUS_SERVER_DELIVERY_ERROR = 5);

ENUM(ItemDelivererServerDeliveryStatus, YSTRA_ITEM_DELIVERER_SERVER_DELIVERY_STATUS_EMPTY = 0,
     YSTRA_ITEM_DELIVERER_SERVER_DELIVERY_STATUS_PENDING = 1, YSTRA_ITEM_DELIVERER_SERVER_DELIVERY_STATUS_ACCEPTED = 2,
     YSTRA_ITEM_DELIVERER_SERVER_DELIVERY_STATUS_REJECTED = 3,
     YSTRA_ITEM_DELIVERER_SERVER_DELIVERY_STATUS_CLIENT_REJECTED = 4,
     YSTRA_ITEM_DELIVERER_SERVER_DELIVERY_STATUS_VALIDATION_ERROR = 5,
     YSTRA_ITEM_DELIVERER_SERVER_DELIVERY_STATUS_SIGNATURE_ERROR = 6,
     YSTRA_ITEM_DELIVERER_SERVER_DELIVERY_STATUS_CLIENT_DELIVERY_ERROR = 7,
     YSTRA_ITEM_DELIVERER_SERVER_DELIVERY_STATUS_TRANSITION_ERROR = 8);

// Zero accepts the delivery. A value-initialised ItemDelivererReceiverResponse is therefore a yes,
// and a refusal has to set Status explicitly.
ENUM(ItemDelivererReceiverStatus, YSTRA_ITEM_DELIVERER_RECEIVER_STATUS_ACCEPT_DELIVERY = 0,
     YSTRA_ITEM_DELIVERER_RECEIVER_STATUS_REJECT_DELIVERY = 1);

ENUM(ItemDelivererDeliverError, YSTRA_ITEM_DELIVERER_DELIVER_ERROR_NO_ERROR = 0,
     YSTRA_ITEM_DELIVERER_DELIVER_ERROR_INVALID_ITEMS = 1,
     YSTRA_ITEM_DELIVERER_DELIVER_ERROR_PERSISTENT_STORAGE_FAILED = 2,
     YSTRA_ITEM_DELIVERER_DELIVER_ERROR_IS_CLIENT_RECEIVER_INVALID = 3);

struct ItemDelivererItem {
  int64_t ItemId = 0;
  // A 64-bit amount, wider than in the catalog and claims records. Going from here to one of those
  // needs a range check, while their amounts fit here.
  int64_t Amount = 0;
  Text Payload = {};
  int64_t ItemLevel = 0;
  int64_t DurationSeconds = 0;
  NATIVE_RECORD(ItemDelivererItem, ItemId, Amount, Payload, ItemLevel, DurationSeconds)
};
static_assert(LaidOut<ItemDelivererItem>(40, {0, 8, 16, 24, 32}));

// As a struct around one vector it has a fixed size of 16 bytes, with 4 of padding after the
// count. Unlike with a bare vector, a field that follows the package can't use that padding.
struct ItemDelivererItemPackage {
  std::vector<ItemDelivererItem> Items = {};
  NATIVE_RECORD(ItemDelivererItemPackage, Items)
};
static_assert(LaidOut<ItemDelivererItemPackage>(16, {0}));

struct ItemDelivererItemIdPackage {
  std::vector<int64_t> ItemIds = {};
  NATIVE_RECORD(ItemDelivererItemIdPackage, ItemIds)
};
static_assert(LaidOut<ItemDelivererItemIdPackage>(16, {0}));

struct ItemDelivererMetadata {
  int64_t TransactionType = 0;
  int64_t TransactionSubType = 0;
  Text Details = {};
  Text TransactionRef = {};
  int64_t GameFeatureId = 0;
  Text GameFeatureDetails = {};
  Text Placement = {};
  Text GameFunnelId = {};
  Text Progression = {};
  int64_t GameRoundId = 0;
  Text ProductId = {};
  Text ProductVersionId = {};
  Text BuildString = {};
  int64_t GameFeatureProgress = 0;
  int64_t SenderCoreUserId = 0;
  Text ProductGroupId = {};
  int64_t ContentResolutionId = 0;
  Text ResolveIdHash = {};
  int64_t Ordinal = 0;
  int32_t FeatureId = 0;
  // ResolveIdHash comes after ContentResolutionId here, at 136, while ClaimsDeliveryMetadata has
  // its hash at 120, before ProductGroupId. Both records have 160 bytes and the same list of
  // offsets, so the static_assert would accept either order. Compare the names when changing this
  // list.
  NATIVE_RECORD(ItemDelivererMetadata, TransactionType, TransactionSubType, Details, TransactionRef, GameFeatureId,
                GameFeatureDetails, Placement, GameFunnelId, Progression, GameRoundId, ProductId, ProductVersionId,
                BuildString, GameFeatureProgress, SenderCoreUserId, ProductGroupId, ContentResolutionId, ResolveIdHash,
                Ordinal, FeatureId)
};
static_assert(LaidOut<ItemDelivererMetadata>(160, {0,  8,  16, 24,  32,  40,  48,  56,  64,  72,
                                                   80, 88, 96, 104, 112, 120, 128, 136, 144, 152}));

struct ItemDelivererDisplayValue {
  Text Key = {};
  Text Value = {};
  NATIVE_RECORD(ItemDelivererDisplayValue, Key, Value)
};
static_assert(LaidOut<ItemDelivererDisplayValue>(16, {0, 8}));

struct ItemDelivererDisplayValuePackage {
  std::vector<ItemDelivererDisplayValue> Values = {};
  NATIVE_RECORD(ItemDelivererDisplayValuePackage, Values)
};
static_assert(LaidOut<ItemDelivererDisplayValuePackage>(16, {0}));

// The lowest of three levels: a package holds messages, each message has a name, and under it
// stands one sentence for each language entry.
struct ItemDelivererAssetMessageTranslation {
  Text Language = {};
  Text Sentence = {};
  NATIVE_RECORD(ItemDelivererAssetMessageTranslation, Language, Sentence)
};
static_assert(LaidOut<ItemDelivererAssetMessageTranslation>(16, {0, 8}));

struct ItemDelivererAssetMessage {
  Text Name = {};
  std::vector<ItemDelivererAssetMessageTranslation> Translations = {};
  NATIVE_RECORD(ItemDelivererAssetMessage, Name, Translations)
};
static_assert(LaidOut<ItemDelivererAssetMessage>(24, {0, 8}));

struct ItemDelivererAssetMessagePackage {
  std::vector<ItemDelivererAssetMessage> Messages = {};
  NATIVE_RECORD(ItemDelivererAssetMessagePackage, Messages)
};
static_assert(LaidOut<ItemDelivererAssetMessagePackage>(16, {0}));

struct ItemDelivererCustomInformation {
  Text Key = {};
  Text Value = {};
  NATIVE_RECORD(ItemDelivererCustomInformation, Key, Value)
};
static_assert(LaidOut<ItemDelivererCustomInformation>(16, {0, 8}));

struct ItemDelivererCustomInformationPackage {
  std::vector<ItemDelivererCustomInformation> Informations = {};
  NATIVE_RECORD(ItemDelivererCustomInformationPackage, Informations)
};
static_assert(LaidOut<ItemDelivererCustomInformationPackage>(16, {0}));

struct ItemDelivererNotification {
  int64_t TransactionType = 0;
  int64_t ExternalId = 0;
  Text DelivererId = {};
  // The client's and the server's part of a delivery have a status each, so one may be accepted
  // while the other is pending or rejected. Read each status together with the items of its own
  // side.
  ItemDelivererClientDeliveryStatus ClientStatus = {};
  ItemDelivererServerDeliveryStatus ServerStatus = {};
  ItemDelivererItemPackage ClientDelivery = {};
  ItemDelivererItemPackage ServerDelivery = {};
  ItemDelivererMetadata Metadata = {};
  ItemDelivererDisplayValuePackage DisplayValues = {};
  ItemDelivererAssetMessagePackage AssetPackage = {};
  ItemDelivererCustomInformationPackage CustomInformation = {};
  NATIVE_RECORD(ItemDelivererNotification, TransactionType, ExternalId, DelivererId, ClientDelivery, ServerDelivery,
                ClientStatus, ServerStatus, Metadata, DisplayValues, AssetPackage, CustomInformation)
};
// The packages and the metadata lie inside the record with their full size. ServerDelivery runs
// from 40 to 56, padding included, so ClientStatus is at 56 and not at 52, where it would be after
// a bare vector. The two statuses fill 56 to 64, and Metadata takes the 160 bytes up to 224.
static_assert(LaidOut<ItemDelivererNotification>(272, {0, 8, 16, 24, 40, 56, 60, 64, 224, 240, 256}));

struct ItemDelivererNotificationList {
  std::vector<ItemDelivererNotification> Notifications = {};
  NATIVE_RECORD(ItemDelivererNotificationList, Notifications)
};
static_assert(LaidOut<ItemDelivererNotificationList>(16, {0}));

struct ItemDelivererDeliveryInfo {
  // The same id serves for looking up the notification's full record and for deleting it, since
  // ItemDelivererNotification carries a DelivererId too.
  Text DelivererId = {};
  int32_t NotifyCount = 0;
  NATIVE_RECORD(ItemDelivererDeliveryInfo, DelivererId, NotifyCount)
};
static_assert(LaidOut<ItemDelivererDeliveryInfo>(16, {0, 8}));

struct ItemDelivererDeliveryInfoList {
  std::vector<ItemDelivererDeliveryInfo> DeliveryInfo = {};
  NATIVE_RECORD(ItemDelivererDeliveryInfoList, DeliveryInfo)
};
static_assert(LaidOut<ItemDelivererDeliveryInfoList>(16, {0}));

struct ItemDelivererItemBalance {
  int64_t ItemId = 0;
  int64_t Balance = 0;
  NATIVE_RECORD(ItemDelivererItemBalance, ItemId, Balance)
};
static_assert(LaidOut<ItemDelivererItemBalance>(16, {0, 8}));

struct ItemDelivererRejectedItems {
  int64_t RejectionStatus = 0;
  ItemDelivererItem Item = {};
  NATIVE_RECORD(ItemDelivererRejectedItems, Item, RejectionStatus)
};
// Item is first in native order and takes 40 bytes, so RejectionStatus is at 40, although it is
// declared before Item.
static_assert(LaidOut<ItemDelivererRejectedItems>(48, {0, 40}));

struct ItemDelivererReceiverResponse {
  ItemDelivererReceiverStatus Status = {};
  bool TrackItemTransaction = false;
  std::vector<ItemDelivererItemBalance> ItemBalance = {};
  std::vector<ItemDelivererRejectedItems> RejectedItems = {};
  NATIVE_RECORD(ItemDelivererReceiverResponse, Status, ItemBalance, RejectedItems, TrackItemTransaction)
};
// TrackItemTransaction is last in native order and uses the free bytes behind the count of
// RejectedItems, which starts at 24 and ends at 36.
static_assert(LaidOut<ItemDelivererReceiverResponse>(40, {0, 8, 24, 36}));

// Pairs the answer with its item id, so that a reply can be matched by id and doesn't depend on
// the order of the question.
struct ItemDelivererIsClientReceiverItem {
  int64_t ItemId = 0;
  bool IsClient = false;
  NATIVE_RECORD(ItemDelivererIsClientReceiverItem, ItemId, IsClient)
};
static_assert(LaidOut<ItemDelivererIsClientReceiverItem>(16, {0, 8}));

struct ItemDelivererIsClientReceiverPackageResponse {
  std::vector<ItemDelivererIsClientReceiverItem> Items = {};
  NATIVE_RECORD(ItemDelivererIsClientReceiverPackageResponse, Items)
};
static_assert(LaidOut<ItemDelivererIsClientReceiverPackageResponse>(16, {0}));

struct ItemDelivererIdTypeStruct {
  Text Id = {};
  NATIVE_RECORD(ItemDelivererIdTypeStruct, Id)
};
static_assert(LaidOut<ItemDelivererIdTypeStruct>(8, {0}));

struct ItemDelivererIdTypePackage {
  std::vector<ItemDelivererIdTypeStruct> Ids = {};
  NATIVE_RECORD(ItemDelivererIdTypePackage, Ids)
};
static_assert(LaidOut<ItemDelivererIdTypePackage>(16, {0}));

struct ItemDelivererDeliverResult {
  Text DelivererId = {};
  // Check this before keeping DelivererId: only NO_ERROR, which is zero, stands for a delivery
  // that was taken on.
  ItemDelivererDeliverError Error = {};
  NATIVE_RECORD(ItemDelivererDeliverResult, DelivererId, Error)
};
static_assert(LaidOut<ItemDelivererDeliverResult>(16, {0, 8}));

// The two listener callbacks have no result of their own. Their string is the id of the request,
// and the answer goes back through a slot that takes this id, so it must be kept until the answer
// is sent. The slot numbers skip 4 and are not to be closed up.
struct ItemDelivererApi : Api<ModuleId::ItemDeliverer> {
  using OnNotify = Callback<ItemDelivererDeliveryInfoList, UserData>;
  using OnSyncFailed = Callback<UserData>;
  using OnChangeBalance = Callback<std::string, ItemDelivererItemPackage, ItemDelivererMetadata, UserData>;
  using OnIsClientReceiver = Callback<std::string, ItemDelivererItemIdPackage, UserData>;

  SLOT(2, sync_client_deliveries, void());
  SLOT(3, sync_server_deliveries, void());
  // The list is lent as a whole, with its nested items, texts and translations. Copy what has to
  // outlive free_notification_list.
  SLOT(5, get_notifications, Lent<ItemDelivererNotificationList>());
  SLOT(6, free_notification_list, void(Lent<ItemDelivererNotificationList>));
  // Deleting and freeing are different steps: this removes notifications by id in the module,
  // while slot 6 only gives back the memory of a fetched list.
  SLOT(7, delete_notifications, void(ItemDelivererIdTypePackage));
  // Returns no handle, unlike the subscriptions of the inventory and the economy. Both callbacks
  // share one UserData, which has to stay valid for as long as the module may call them.
  SLOT(8, add_notification_observers, void(OnNotify, OnSyncFailed, UserData));
  SLOT(9, set_receiver_listener, void(OnChangeBalance, UserData));
  // Answers OnChangeBalance. Pass on the id exactly as it was received, since it alone tells the
  // module which delivery the response belongs to.
  SLOT(10, change_balance_response, void(std::string delivererId, ItemDelivererReceiverResponse));
  SLOT(11, set_config_provider_listener, void(OnIsClientReceiver, UserData));
  // Answers OnIsClientReceiver, whose package holds item ids only. The response should have an
  // entry for each id that was asked about.
  SLOT(12, is_client_receiver_package_response,
       void(std::string delivererId, ItemDelivererIsClientReceiverPackageResponse));
};

}  // namespace native
