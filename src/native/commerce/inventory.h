/*
 * Gives the game access to item balances in the native inventory module and to news of their
 * changes. An item type id is first turned into a handle, which the balance slots then take.
 * Setting or changing a balance returns a status with a transaction id, and a rejection that comes
 * afterwards names its transaction by id through OnRejected. Results carry a status beside their
 * value, and the value counts only if the status is a success. Subscriptions return a handle, to
 * be given to the unsubscribe slot of the same kind.
 */
#pragma once

#include "base/enum.h"
#include "native/api.h"

namespace native {

// Zero is success, so a value-initialised result looks like a successful one with a zero value.
// Fill in the status whenever such a result is made by hand.
ENUM(InventoryOperationStatus, YSTRA_INVENTORY_OPERATION_STATUS_SUCCESSFUL = 0,
     YSTRA_INVENTORY_OPERATION_STATUS_INVALID_ITEM_HANDLE = 1, YSTRA_INVENTORY_OPERATION_STATUS_LOCALLY_REJECTED = 2,
     YSTRA_INVENTORY_OPERATION_STATUS_ITEM_TYPE_NOT_SUPPORTED = 3,
     YSTRA_INVENTORY_OPERATION_STATUS_ITEM_TYPE_ID_NOT_FOUND = 4,
     YSTRA_INVENTORY_OPERATION_STATUS_ITEM_INSTANCE_NOT_FOUND = 5,
     YSTRA_INVENTORY_OPERATION_STATUS_ITEM_REGISTRY_INVALID = 6);

ENUM(InventoryServerSyncResult, YSTRA_INVENTORY_SERVER_SYNC_RESULT_OK = 0,
     YSTRA_INVENTORY_SERVER_SYNC_RESULT_SERVER_FAILURE = 1, YSTRA_INVENTORY_SERVER_SYNC_RESULT_INVALID_SESSION_KEY = 2);

ENUM(InventoryRegistryResult, YSTRA_INVENTORY_REGISTRY_STATUS_OK = 0, YSTRA_INVENTORY_REGISTRY_STATUS_NOT_PROVIDED = 1,
     YSTRA_INVENTORY_REGISTRY_STATUS_UNABLE_TO_OPEN = 2, YSTRA_INVENTORY_REGISTRY_STATUS_UNABLE_TO_READ = 3,
     YSTRA_INVENTORY_REGISTRY_STATUS_SERIALIZATION_ERROR = 4, YSTRA_INVENTORY_REGISTRY_STATUS_PARSING_ERROR = 5);

// UNSET and DISABLED are different values. Tracking metadata that leaves the role alone sends
// UNSET, so a disabled role has to be set explicitly.
ENUM(InventoryShadowRole, YSTRA_INVENTORY_SHADOW_ROLE_UNSET = 0, YSTRA_INVENTORY_SHADOW_ROLE_DISABLED = 1,
     YSTRA_INVENTORY_SHADOW_ROLE_SLAVE = 2, YSTRA_INVENTORY_SHADOW_ROLE_MASTER = 3);

struct InventoryConfig {
  Text InventoryRegistryFilePath = {};
  NATIVE_RECORD(InventoryConfig, InventoryRegistryFilePath)
};
static_assert(LaidOut<InventoryConfig>(8, {0}));

struct InventoryItemHandle {
  // Opaque to the game: it is received from the module and passed back unchanged, never
  // dereferenced or computed.
  Pointer Handle = nullptr;
  NATIVE_RECORD(InventoryItemHandle, Handle)
};
static_assert(LaidOut<InventoryItemHandle>(8, {0}));

// As long as InventoryItemHandle, 8 bytes, but a type of its own, so an item id can't be passed by
// mistake where a handle is expected.
struct InventoryItemTypeIdSingle {
  int64_t ItemId = 0;
  NATIVE_RECORD(InventoryItemTypeIdSingle, ItemId)
};
static_assert(LaidOut<InventoryItemTypeIdSingle>(8, {0}));

struct InventoryItemTypeIdResult {
  InventoryOperationStatus Status = {};
  int64_t ItemTypeId = 0;
  NATIVE_RECORD(InventoryItemTypeIdResult, Status, ItemTypeId)
};
static_assert(LaidOut<InventoryItemTypeIdResult>(16, {0, 8}));

struct InventorySingleItemHandleResult {
  InventoryOperationStatus Status = {};
  InventoryItemHandle ItemHandle = {};
  NATIVE_RECORD(InventorySingleItemHandleResult, Status, ItemHandle)
};
static_assert(LaidOut<InventorySingleItemHandleResult>(16, {0, 8}));

struct InventoryBalanceResult {
  InventoryOperationStatus Status = {};
  // Zero may be a true balance, so it can't serve as a sign of failure. Status has to be read
  // first.
  uint32_t Balance = 0;
  NATIVE_RECORD(InventoryBalanceResult, Status, Balance)
};
static_assert(LaidOut<InventoryBalanceResult>(8, {0, 4}));

struct InventoryCommitTransactionResult {
  InventoryOperationStatus Status = {};
  // Keep this id for as long as a rejection may matter: InventoryRejectedTransactionNotification
  // names the transaction by the same kind of id.
  Text TransactionId = {};
  NATIVE_RECORD(InventoryCommitTransactionResult, Status, TransactionId)
};
static_assert(LaidOut<InventoryCommitTransactionResult>(16, {0, 8}));

struct InventoryBalanceUpdate {
  uint32_t NewBalance = 0;
  NATIVE_RECORD(InventoryBalanceUpdate, NewBalance)
};
static_assert(LaidOut<InventoryBalanceUpdate>(4, {0}));

struct InventoryFeatureUpdateInt64 {
  int32_t FeatureId = 0;
  int64_t FeatureValue = 0;
  NATIVE_RECORD(InventoryFeatureUpdateInt64, FeatureId, FeatureValue)
};
static_assert(LaidOut<InventoryFeatureUpdateInt64>(16, {0, 8}));

struct InventoryFeatureUpdate {
  std::vector<InventoryFeatureUpdateInt64> NewInt64Values = {};
  NATIVE_RECORD(InventoryFeatureUpdate, NewInt64Values)
};
static_assert(LaidOut<InventoryFeatureUpdate>(16, {0}));

// Either part may be missing. An absent NewBalance says nothing about the balance, while a present
// one with the value 0 says that none is left, so don't treat the two alike.
struct InventoryItemUpdate {
  std::optional<InventoryBalanceUpdate> NewBalance = {};
  std::optional<InventoryFeatureUpdate> NewFeatures = {};
  NATIVE_RECORD(InventoryItemUpdate, NewBalance, NewFeatures)
};
// An optional is a pointer in the native layout. Both take 8 bytes, although they point to records
// of 4 and 16 bytes.
static_assert(LaidOut<InventoryItemUpdate>(16, {0, 8}));

struct InventoryItemUpdates {
  InventoryItemHandle ItemHandle = {};
  std::vector<InventoryItemUpdate> ItemUpdates = {};
  NATIVE_RECORD(InventoryItemUpdates, ItemHandle, ItemUpdates)
};
static_assert(LaidOut<InventoryItemUpdates>(24, {0, 8}));

struct InventoryCustomInfo {
  Text Key = {};
  Text Value = {};
  NATIVE_RECORD(InventoryCustomInfo, Key, Value)
};
static_assert(LaidOut<InventoryCustomInfo>(16, {0, 8}));

struct InventoryTransactionUpdate {
  int64_t TransactionType = 0;
  Text TransactionRef = {};
  std::vector<InventoryItemUpdates> ItemUpdates = {};
  std::vector<InventoryCustomInfo> CustomInfo = {};
  NATIVE_RECORD(InventoryTransactionUpdate, ItemUpdates, TransactionType, TransactionRef, CustomInfo)
};
// ItemUpdates is first in native order, though declared third. It ends at 12, and TransactionType
// moves up to 16 as a 64-bit number.
static_assert(LaidOut<InventoryTransactionUpdate>(48, {0, 16, 24, 32}));

struct InventoryRejectedTransactionNotification {
  Text TransactionId = {};
  Text RejectionDescription = {};
  NATIVE_RECORD(InventoryRejectedTransactionNotification, TransactionId, RejectionDescription)
};
static_assert(LaidOut<InventoryRejectedTransactionNotification>(16, {0, 8}));

struct InventoryTrackingMetadata {
  Text Details = {};
  // Stands before TransactionType here, while ItemDelivererMetadata has the type first. Copy
  // between such records field by field, not as a block of memory.
  Text TransactionRef = {};
  int64_t TransactionType = 0;
  int64_t TransactionSubType = 0;
  int64_t GameFeatureId = 0;
  Text GameFeatureDetails = {};
  Text Placement = {};
  Text GameFunnelId = {};
  Text Progression = {};
  int64_t GameRoundId = 0;
  Text ProductId = {};
  Text ProductVersionId = {};
  Text ProductResolveIdHash = {};
  Text BuildString = {};
  int64_t GameFeatureProgress = 0;
  Text ProductGroupId = {};
  int64_t ContentResolutionId = 0;
  int64_t Ordinal = 0;
  int32_t FeatureId = 0;
  InventoryShadowRole ShadowRoleId = {};
  int64_t DurationSeconds = 0;
  NATIVE_RECORD(InventoryTrackingMetadata, Details, TransactionRef, TransactionType, TransactionSubType, GameFeatureId,
                GameFeatureDetails, Placement, GameFunnelId, Progression, GameRoundId, ProductId, ProductVersionId,
                ProductResolveIdHash, BuildString, GameFeatureProgress, ProductGroupId, ContentResolutionId, Ordinal,
                FeatureId, ShadowRoleId, DurationSeconds)
};
// FeatureId at 144 and ShadowRoleId at 148 share 8 bytes, which lets DurationSeconds start at 152
// without a gap. With FeatureId moved to the end, padding would appear after ShadowRoleId and the
// size would grow to 168.
static_assert(LaidOut<InventoryTrackingMetadata>(160, {0,  8,  16,  24,  32,  40,  48,  56,  64,  72, 80,
                                                       88, 96, 104, 112, 120, 128, 136, 144, 148, 152}));

// These three are results of slots that the game doesn't call.
struct InventoryFeatureValues {
  std::vector<InventoryFeatureUpdateInt64> Int64Values = {};
  NATIVE_RECORD(InventoryFeatureValues, Int64Values)
};
static_assert(LaidOut<InventoryFeatureValues>(16, {0}));

struct InventoryItemStateResult {
  InventoryOperationStatus Status = {};
  InventoryFeatureValues ItemState = {};
  NATIVE_RECORD(InventoryItemStateResult, Status, ItemState)
};
// ItemState is a struct that lies inside the record. Its vector starts at 8, and the struct's own
// padding fills the bytes up to 24.
static_assert(LaidOut<InventoryItemStateResult>(24, {0, 8}));

struct InventoryRegisteredItemTypesResult {
  InventoryRegistryResult Status = {};
  std::vector<int64_t> ItemTypeIds = {};
  NATIVE_RECORD(InventoryRegisteredItemTypesResult, Status, ItemTypeIds)
};
static_assert(LaidOut<InventoryRegisteredItemTypesResult>(24, {0, 8}));

// The numbers of the slots are fixed by the module and leave out 2 to 5 and 9. Give a newly
// declared slot its own number rather than the next free one in this list.
struct InventoryApi : Api<ModuleId::Inventory, InventoryConfig> {
  using Tracking = std::optional<InventoryTrackingMetadata>;
  using Committed = Lent<InventoryCommitTransactionResult>;
  using OnItemsUpdated = Callback<Array<InventoryItemUpdates, "allItemUpdates">, Count<int32_t>, UserData>;
  using OnSynced = Callback<InventoryServerSyncResult, UserData>;
  using OnRejected = Callback<std::optional<InventoryRejectedTransactionNotification>, UserData>;
  using OnTransactions = Callback<Array<InventoryTransactionUpdate, "transactionUpdates">, Count<int32_t>, UserData>;

  // The inverse of slot 1: this one leads from a handle to the item type id, the other from the id
  // to a handle.
  SLOT(0, get_item_type_id, InventoryItemTypeIdResult(InventoryItemHandle));
  SLOT(1, get_single_cardinality_item_handle, InventorySingleItemHandleResult(InventoryItemTypeIdSingle));
  SLOT(6, get_balance, InventoryBalanceResult(InventoryItemHandle));
  // Sets an absolute, unsigned value, whereas slot 8 takes a signed difference. From a balance of
  // 50, setting 20 leaves 20, while changing by -20 leaves 30.
  SLOT(7, set_balance_transaction, Committed(InventoryItemHandle, uint32_t value, Tracking));
  SLOT(8, change_balance_transaction, Committed(InventoryItemHandle, int32_t value, Tracking));
  // Takes back the results of both slot 7 and slot 8, which return the same lent type. Copy the
  // transaction id out first.
  SLOT(10, free_transaction_result, void(Committed));
  SLOT(11, subscribe_to_item_update_and_notify, int64_t(OnItemsUpdated, UserData));
  SLOT(12, unsubscribe_from_item_update, void(int64_t handle));
  // The bool doesn't carry the result of the sync, which comes as an InventoryServerSyncResult
  // through OnSynced.
  SLOT(13, sync_server_inventory, bool());
  SLOT(14, subscribe_to_server_sync_completed, int64_t(OnSynced, UserData));
  SLOT(15, unsubscribe_from_server_sync_completed, void(int64_t handle));
  // The notification is an optional, so the callback must test it before it reads the id or the
  // description.
  SLOT(16, subscribe_to_rejected_transaction, int64_t(OnRejected, UserData));
  SLOT(17, unsubscribe_from_rejected_transaction, void(int64_t handle));
  // Reports the same kind of item updates as slot 11, but grouped under the transaction that
  // caused them, with its type, reference and custom information.
  SLOT(18, subscribe_to_transaction_update, int64_t(OnTransactions, UserData));
  SLOT(19, unsubscribe_from_transaction_update, void(int64_t handle));
};

}  // namespace native
