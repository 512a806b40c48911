/*
 * Declares what passes between the game and the store module: result codes, records with a fixed
 * native layout, and the numbered slots to call. NATIVE_RECORD names the fields that cross, in
 * native order, and the static_assert after each record stops the build when its size or an offset
 * moves. A slot that answers a Result tells only how the call itself went; products, purchases and
 * the outcome of a commit come through callbacks, with a StoreBaseStatus.
 */
#pragma once

#include "base/enum.h"
#include "native/api.h"

namespace native {

ENUM(Result, YSTRA_RESULT_ERROR = 0, YSTRA_RESULT_OK = 1, YSTRA_RESULT_INVALID_PARAM = 2,
     YSTRA_RESULT_INVALID_STATE = 3, YSTRA_RESULT_INVALID_ABI = 4, YSTRA_RESULT_INVALID_DEPENDENCY = 5,
     YSTRA_RESULT_OUT_OF_MEMORY = 6, YSTRA_RESULT_NOT_SUPPORTED = 7, YSTRA_RESULT_BUSY = 8,
     YSTRA_RESULT_ACCESS_DENIED = 9, YSTRA_RESULT_EXPIRED = 10, YSTRA_RESULT_CANCELED = 11);

ENUM(StoreAppChargeEnvironment, YSTRA_STORE_APP_CHARGE_ENVIRONMENT_SANDBOX = 0,
     YSTRA_STORE_APP_CHARGE_ENVIRONMENT_PRODUCTION = 1);

ENUM(StoreBaseProductype, YSTRA_STORE_PRODUCT_TYPE_CONSUMABLE = 0);

ENUM(StoreBaseStatusCode, YSTRA_STORE_BASE_STATUS_CODE_SUCCESS = 0, YSTRA_STORE_BASE_STATUS_CODE_ERROR = 1,
     YSTRA_STORE_BASE_STATUS_CODE_CANCELLED = 2, YSTRA_STORE_BASE_STATUS_CODE_PENDING = 3,
     YSTRA_STORE_BASE_STATUS_CODE_REJECTED = 4);

struct StoreConfig {
  bool UseTestTransactions = false;
  NATIVE_RECORD(StoreConfig, UseTestTransactions)
};
static_assert(LaidOut<StoreConfig>(1, {0}));

struct StoreNonNativePurchasesConfig {
  bool NonNativePurchasesEnabled = false;
  Text AppChargeCheckoutPublicKey = {};
  StoreAppChargeEnvironment AppChargeEnvironment = {};
  NATIVE_RECORD(StoreNonNativePurchasesConfig, NonNativePurchasesEnabled, AppChargeCheckoutPublicKey,
                AppChargeEnvironment)
};
// The bool fills one byte, and seven bytes of padding bring the text pointer to 8.
static_assert(LaidOut<StoreNonNativePurchasesConfig>(24, {0, 8, 16}));

struct StoreBaseStatusDetail {
  int64_t Code = 0;
  Text Msg = {};
  NATIVE_RECORD(StoreBaseStatusDetail, Code, Msg)
};
static_assert(LaidOut<StoreBaseStatusDetail>(16, {0, 8}));

struct StoreBaseStatus {
  StoreBaseStatusCode Status = {};
  StoreBaseStatusDetail PlatformDetail = {};
  NATIVE_RECORD(StoreBaseStatus, Status, PlatformDetail)
};
// PlatformDetail lies inside the record, not behind a pointer: 8 + 16 = 24.
static_assert(LaidOut<StoreBaseStatus>(24, {0, 8}));

struct StoreBaseProductSelector {
  Text ProductId = {};
  StoreBaseProductype Type = {};
  NATIVE_RECORD(StoreBaseProductSelector, ProductId, Type)
};
static_assert(LaidOut<StoreBaseProductSelector>(16, {0, 8}));

struct StoreBaseProduct {
  Text ProductId = {};
  StoreBaseProductype Type = {};
  Text Title = {};
  Text Price = {};
  int64_t PriceInCents = 0;
  Text Currency = {};
  NATIVE_RECORD(StoreBaseProduct, ProductId, Type, Title, Price, PriceInCents, Currency)
};
static_assert(LaidOut<StoreBaseProduct>(48, {0, 8, 16, 24, 32, 40}));

struct StoreBaseItem {
  int64_t ItemTypeId = 0;
  int32_t Amount = 0;
  NATIVE_RECORD(StoreBaseItem, ItemTypeId, Amount)
};
// The data takes 12 bytes, rounded up to 16, which is also the step from one item to the next in a
// native array.
static_assert(LaidOut<StoreBaseItem>(16, {0, 8}));

struct StoreBasePurchase {
  Text ProductId = {};
  Text CorvelTransactionId = {};
  Text ExternalStoreTransactionId = {};
  Text Receipt = {};
  Text PurchaseUserData = {};
  int64_t ValidFrom = 0;
  int64_t ValidTo = 0;
  int32_t TransactionType = 0;
  std::vector<StoreBaseItem> ItemsToDeliver = {};
  // The order here is the native one and differs from the members above: ItemsToDeliver is sixth.
  // Five text pointers fill 0 to 40, the list takes 16 bytes (pointer, count, padding), so
  // ValidFrom starts at 56.
  NATIVE_RECORD(StoreBasePurchase, ProductId, CorvelTransactionId, ExternalStoreTransactionId, Receipt,
                PurchaseUserData, ItemsToDeliver, ValidFrom, ValidTo, TransactionType)
};
static_assert(LaidOut<StoreBasePurchase>(80, {0, 8, 16, 24, 32, 40, 56, 64, 72}));

struct StoreGetPurchasesResult {
  StoreBaseStatus Status = {};
  // The count is read as unsigned, yet more than 2147483647 is still refused.
  UnsignedList<StoreBasePurchase> Purchases = {};
  NATIVE_RECORD(StoreGetPurchasesResult, Status, Purchases)
};
static_assert(LaidOut<StoreGetPurchasesResult>(40, {0, 24}));

struct StoreGetPurchasesResponse {
  StoreGetPurchasesResult NativeResult = {};
  // Each half has a status of its own, so look at both before using the purchases.
  StoreGetPurchasesResult NonNativeResult = {};
  NATIVE_RECORD(StoreGetPurchasesResponse, NativeResult, NonNativeResult)
};
static_assert(LaidOut<StoreGetPurchasesResponse>(80, {0, 40}));

struct StoreApi : Api<ModuleId::Store, StoreConfig, StoreNonNativePurchasesConfig> {
  using OnSetUp = Callback<StoreBaseStatus, Array<StoreBaseProduct, "products">, Count<uint32_t>, UserData>;
  using OnCommitted = Callback<StoreBaseStatus, std::string, UserData>;
  using OnPurchases = Callback<std::optional<StoreGetPurchasesResponse>, UserData>;
  using OnPurchase = Callback<StoreBaseStatus, StoreBasePurchase, UserData>;

  // The caller passes only the selectors and the callback; the count and the user data are filled
  // in. "selectors" is the name an out-of-range error shows.
  SLOT(0, setup_products, Result(Array<StoreBaseProductSelector, "selectors">, Count<uint32_t>, OnSetUp, UserData));
  // An absent funnelId or purchaseUserData crosses as a null pointer. There is no callback here,
  // unlike in commit.
  SLOT(1, purchase, Result(std::string productId, Text funnelId, Text purchaseUserData));
  SLOT(4, commit, Result(std::string transactionId, OnCommitted, UserData));
  // The response is optional: a null pointer from the library arrives as an empty value, so check
  // it first.
  SLOT(5, get_purchases, Result(OnPurchases, UserData));
  // Answers a uint32_t, the type that remove_purchase_observer takes as its id.
  SLOT(6, add_purchase_observer, uint32_t(OnPurchase, UserData));
  SLOT(7, remove_purchase_observer, bool(uint32_t id));
};

// The platform's store. The game only hands it to the modules that stand on it.
using StoreBaseApi = Api<ModuleId::StoreBase>;

}  // namespace native
