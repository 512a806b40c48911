/*
 * Lets the game buy resolved catalog products through the native economy module and learn how each
 * purchase ends. purchase returns a purchase id, and the outcome comes through one of the three
 * callbacks given to subscribe_to_purchase_updates, whose responses carry a PurchaseId to match it
 * with. commit_purchase then takes that id. Purchases still active are reported by
 * fetch_purchases_and_resume, while setup_products and get_localized_price supply what a shop
 * shows. Lent ids and prices each go back through their own freeing slot.
 */
#pragma once

#include "base/enum.h"
#include "native/api.h"
#include "native/commerce/catalog_products.h"

namespace native {

// Zero is PRODUCTION here, but MOCK in the purchases policy and SANDBOX in the checkout
// environment. A value-initialised EconomyConfig therefore joins production transactions with
// mocked external purchases, so set both fields on purpose.
ENUM(EconomyTransactionsType, YSTRA_ECONOMY_TRANSACTIONS_TYPE_PRODUCTION = 0, YSTRA_ECONOMY_TRANSACTIONS_TYPE_TEST = 1);

ENUM(EconomyExternalPurchasesPolicy, YSTRA_ECONOMY_EXTERNAL_PURCHASES_POLICY_MOCK = 0,
     YSTRA_ECONOMY_EXTERNAL_PURCHASES_POLICY_VERIFIED = 1, YSTRA_ECONOMY_EXTERNAL_PURCHASES_POLICY_DISABLED = 2);

ENUM(EconomyAppchargeEnvironment, YSTRA_ECONOMY_APPCHARGE_ENVIRONMENT_SANDBOX = 0,
     YSTRA_ECONOMY_APPCHARGE_ENVIRONMENT_PRODUCTION = 1);

// WAITING_PURCHASE_RESPONSE means that the commit came before the purchase had its response. Keep
// the purchase id until a commit has answered OK.
ENUM(EconomyCommitErrorCode, YSTRA_ECONOMY_COMMIT_ERROR_CODE_OK = 0,
     YSTRA_ECONOMY_COMMIT_ERROR_CODE_INVALID_PURCHASE_ID = 1,
     YSTRA_ECONOMY_COMMIT_ERROR_CODE_WAITING_PURCHASE_RESPONSE = 2);

// There is no value for success, and zero already is a real failure, NOT_ENOUGH_CURRENCY. A code
// left unset therefore looks like a lack of currency, and the code has a meaning only within a
// failed purchase.
ENUM(EconomyPurchaseErrorCode, YSTRA_ECONOMY_PURCHASE_ERROR_CODE_NOT_ENOUGH_CURRENCY = 0,
     YSTRA_ECONOMY_PURCHASE_ERROR_CODE_UNSUPPORTED_PRODUCT = 1, YSTRA_ECONOMY_PURCHASE_ERROR_CODE_INVALID_AMOUNT = 2,
     YSTRA_ECONOMY_PURCHASE_ERROR_CODE_INVENTORY_CONFIGURATION_ERROR = 3,
     YSTRA_ECONOMY_PURCHASE_ERROR_CODE_SERVER_UNAVAILABLE = 4, YSTRA_ECONOMY_PURCHASE_ERROR_CODE_CANCELLED = 5,
     YSTRA_ECONOMY_PURCHASE_ERROR_CODE_REJECTED = 6, YSTRA_ECONOMY_PURCHASE_ERROR_CODE_EXTERNAL_ERROR = 7,
     YSTRA_ECONOMY_PURCHASE_ERROR_CODE_INTERNAL_ERROR = 8, YSTRA_ECONOMY_PURCHASE_ERROR_CODE_INVALID_RECEIPT = 9,
     YSTRA_ECONOMY_PURCHASE_ERROR_CODE_ITEM_ALREADY_OWNED = 10);

// As with the failure codes, zero is a real reason, DEFERRED_PAYMENT. A pending purchase has
// neither succeeded nor failed, so it should be neither granted nor dropped.
ENUM(EconomyPurchasePendingReason, YSTRA_ECONOMY_PURCHASE_PENDING_REASON_DEFERRED_PAYMENT = 0,
     YSTRA_ECONOMY_PURCHASE_PENDING_REASON_TEMPORARY_VERIFY_ERROR = 1,
     YSTRA_ECONOMY_PURCHASE_PENDING_REASON_UNKNOWN_PURCHASE_STATE = 2);

ENUM(EconomyResumePurchasesResultCode, YSTRA_ECONOMY_RESUME_PURCHASES_RESULT_CODE_SUCCESS = 0,
     YSTRA_ECONOMY_RESUME_PURCHASES_RESULT_CODE_SERVER_ERROR = 1,
     YSTRA_ECONOMY_RESUME_PURCHASES_RESULT_CODE_SERVER_UNAVAILABLE = 2,
     YSTRA_ECONOMY_RESUME_PURCHASES_RESULT_CODE_IN_PROGRESS = 3);

ENUM(EconomySetupProductsResultCode, YSTRA_ECONOMY_SETUP_PRODUCTS_RESULT_CODE_SUCCESS = 0,
     YSTRA_ECONOMY_SETUP_PRODUCTS_RESULT_CODE_EXTERNAL_ERROR = 1,
     YSTRA_ECONOMY_SETUP_PRODUCTS_RESULT_CODE_MISSING_PRODUCT_ID = 2,
     YSTRA_ECONOMY_SETUP_PRODUCTS_RESULT_CODE_SETUP_IN_PROGRESS = 3);

struct EconomyConfig {
  EconomyTransactionsType TransactionsType = {};
  EconomyExternalPurchasesPolicy ExternalPurchasesPolicy = {};
  bool StoreCountryReportingEnabled = false;
  NATIVE_RECORD(EconomyConfig, TransactionsType, ExternalPurchasesPolicy, StoreCountryReportingEnabled)
};
// With no 8-byte field the record is aligned to 4, so the bool at 8 is padded to 12 and not to 16.
static_assert(LaidOut<EconomyConfig>(12, {0, 4, 8}));

struct EconomyNonNativePurchasesConfig {
  bool NonNativePurchasesEnabled = false;
  Text AppchargeCheckoutPublicKey = {};
  EconomyAppchargeEnvironment AppchargeEnvironment = {};
  NATIVE_RECORD(EconomyNonNativePurchasesConfig, NonNativePurchasesEnabled, AppchargeCheckoutPublicKey,
                AppchargeEnvironment)
};
// The bool takes only the first byte. Seven bytes of padding follow, because the pointer to the
// key must start at a multiple of 8.
static_assert(LaidOut<EconomyNonNativePurchasesConfig>(24, {0, 8, 16}));

struct EconomyPurchaseTrackingMetadata {
  Text TrackingId = {};
  Text Details = {};
  int64_t GameFeatureId = 0;
  Text GameFeatureDetails = {};
  Text Placement = {};
  Text GameFunnelId = {};
  Text Progression = {};
  int64_t GameRoundId = 0;
  Text BuildString = {};
  int64_t GameFeatureProgress = 0;
  Text ProductGroupId = {};
  int64_t ContentResolutionId = 0;
  int64_t Ordinal = 0;
  int32_t FeatureId = 0;
  bool PlayerIsOnline = false;
  NATIVE_RECORD(EconomyPurchaseTrackingMetadata, TrackingId, Details, GameFeatureId, GameFeatureDetails, Placement,
                GameFunnelId, Progression, GameRoundId, BuildString, GameFeatureProgress, ProductGroupId,
                ContentResolutionId, Ordinal, FeatureId, PlayerIsOnline)
};
// Thirteen 8-byte fields end at 104. FeatureId and the bool PlayerIsOnline then share the last 8
// bytes, at 104 and 108, so the bool doesn't make the record longer.
static_assert(LaidOut<EconomyPurchaseTrackingMetadata>(112,
                                                       {0, 8, 16, 24, 32, 40, 48, 56, 64, 72, 80, 88, 96, 104, 108}));

// Around a single enum the struct adds no bytes: it is 4 long, just like the bare Reason that
// stands at the same offset in the pending response.
struct EconomyPurchaseError {
  EconomyPurchaseErrorCode ErrorCode = {};
  NATIVE_RECORD(EconomyPurchaseError, ErrorCode)
};
static_assert(LaidOut<EconomyPurchaseError>(4, {0}));

// The first five fields have the same order and offsets as in EconomyPendingPurchaseResponse and
// EconomyActivePurchase. Only what follows at 40 differs: an error, a reason or nothing. A change
// to the common part on the native side has to be made in all three.
struct EconomyFailedPurchaseResponse {
  Text PurchaseId = {};
  Text CorvelTransactionId = {};
  int32_t TransactionType = 0;
  Text ProductId = {};
  Text ResolvedIdHash = {};
  EconomyPurchaseError Error = {};
  NATIVE_RECORD(EconomyFailedPurchaseResponse, PurchaseId, CorvelTransactionId, TransactionType, ProductId,
                ResolvedIdHash, Error)
};
static_assert(LaidOut<EconomyFailedPurchaseResponse>(48, {0, 8, 16, 24, 32, 40}));

struct EconomyPendingPurchaseResponse {
  Text PurchaseId = {};
  Text CorvelTransactionId = {};
  int32_t TransactionType = 0;
  Text ProductId = {};
  Text ResolvedIdHash = {};
  EconomyPurchasePendingReason Reason = {};
  NATIVE_RECORD(EconomyPendingPurchaseResponse, PurchaseId, CorvelTransactionId, TransactionType, ProductId,
                ResolvedIdHash, Reason)
};
static_assert(LaidOut<EconomyPendingPurchaseResponse>(48, {0, 8, 16, 24, 32, 40}));

struct EconomyActivePurchase {
  Text PurchaseId = {};
  Text CorvelTransactionId = {};
  int32_t TransactionType = 0;
  Text ProductId = {};
  Text ResolvedIdHash = {};
  NATIVE_RECORD(EconomyActivePurchase, PurchaseId, CorvelTransactionId, TransactionType, ProductId, ResolvedIdHash)
};
static_assert(LaidOut<EconomyActivePurchase>(40, {0, 8, 16, 24, 32}));

struct EconomySuccessfulPurchaseTrackingMetadata {
  Text ProductId = {};
  Text ResolvedIdHash = {};
  int64_t ContentResolutionId = 0;
  // Four bytes at 24, then four of padding, since the pointer of ProductGroupId needs to start at
  // 32.
  int32_t FeatureId = 0;
  Text ProductGroupId = {};
  NATIVE_RECORD(EconomySuccessfulPurchaseTrackingMetadata, ProductId, ResolvedIdHash, ContentResolutionId, FeatureId,
                ProductGroupId)
};
static_assert(LaidOut<EconomySuccessfulPurchaseTrackingMetadata>(40, {0, 8, 16, 24, 32}));

struct EconomySuccessfulPurchaseResponse {
  Text PurchaseId = {};
  Text CorvelTransactionId = {};
  int32_t TransactionType = 0;
  EconomySuccessfulPurchaseTrackingMetadata TrackingMetadata = {};
  // Kept apart from ServerDeliveredContent, so that the game doesn't grant a second time what the
  // server has already delivered.
  std::vector<CatalogContent> ContentToDeliver = {};
  std::vector<CatalogContent> ServerDeliveredContent = {};
  NATIVE_RECORD(EconomySuccessfulPurchaseResponse, PurchaseId, CorvelTransactionId, TransactionType, TrackingMetadata,
                ContentToDeliver, ServerDeliveredContent)
};
// TrackingMetadata lies inside the record with its 40 bytes, from 24 to 64. ContentToDeliver ends
// at 76 and the next vector starts at 80; its count ends at 92, which is padded to 96.
static_assert(LaidOut<EconomySuccessfulPurchaseResponse>(96, {0, 8, 16, 24, 64, 80}));

struct EconomySetupProductsProduct {
  Text Id = {};
  Text Title = {};
  Text Price = {};
  // The amount as a whole number, for calculating and comparing, while Price is text for display.
  // A price of 4.99 is 499 here, which avoids parsing a localized text.
  int64_t PriceInCents = 0;
  Text Currency = {};
  NATIVE_RECORD(EconomySetupProductsProduct, Id, Title, Price, PriceInCents, Currency)
};
static_assert(LaidOut<EconomySetupProductsProduct>(40, {0, 8, 16, 24, 32}));

struct EconomySetupProductsResult {
  EconomySetupProductsResultCode ResultCode = {};
  // The platform's own code and message stand beside ResultCode. Base decisions on ResultCode,
  // whose values are fixed above, and use these two for diagnosis.
  int64_t PlatformCode = 0;
  Text PlatformMessage = {};
  std::vector<EconomySetupProductsProduct> Products = {};
  NATIVE_RECORD(EconomySetupProductsResult, ResultCode, PlatformCode, PlatformMessage, Products)
};
static_assert(LaidOut<EconomySetupProductsResult>(40, {0, 8, 16, 24}));

struct EconomyExternalPrice {
  Text LocalizedPrice = {};
  int64_t PriceInCents = 0;
  Text Currency = {};
  NATIVE_RECORD(EconomyExternalPrice, LocalizedPrice, PriceInCents, Currency)
};
static_assert(LaidOut<EconomyExternalPrice>(24, {0, 8, 16}));

struct EconomyPrice {
  CatalogPriceType PriceType = {};
  EconomyExternalPrice ExternalPrice = {};
  std::vector<CatalogInternalPrice> InternalPrices = {};
  NATIVE_RECORD(EconomyPrice, PriceType, InternalPrices, ExternalPrice)
};
// InternalPrices takes 8 to 20, and ExternalPrice follows at 24 with its full 24 bytes, even when
// PriceType says that the price is internal.
static_assert(LaidOut<EconomyPrice>(48, {0, 8, 24}));

// Both configuration records are given to Api as type arguments beside the module's id. The slot
// numbers skip 7, and the gap must stay so that 8 and 9 keep their functions.
struct EconomyApi : Api<ModuleId::Economy, EconomyConfig, EconomyNonNativePurchasesConfig> {
  using Product = std::optional<CatalogResolvedProduct>;
  using Metadata = std::optional<EconomyPurchaseTrackingMetadata>;
  using Price = std::optional<EconomyPrice>;
  using OnSucceeded = Callback<EconomySuccessfulPurchaseResponse, UserData>;
  using OnFailed = Callback<EconomyFailedPurchaseResponse, UserData>;
  using OnPending = Callback<EconomyPendingPurchaseResponse, UserData>;
  using OnSetUp = Callback<EconomySetupProductsResult, UserData>;
  using OnResumed =
      Callback<EconomyResumePurchasesResultCode, Array<EconomyActivePurchase, "purchases">, Count<int32_t>, UserData>;

  // The returned id is lent. Copy it into a std::string before free_purchase_id, because
  // commit_purchase needs it after the response has come.
  SLOT(0, purchase, Lent<Text>(Product, uint32_t amount, Metadata));
  SLOT(1, free_purchase_id, void(Lent<Text>));
  SLOT(2, commit_purchase, EconomyCommitErrorCode(std::string purchaseId));
  // One handle stands for all three callbacks, so they are dropped together and can't be removed
  // one by one.
  SLOT(3, subscribe_to_purchase_updates, int64_t(OnSucceeded, OnFailed, OnPending, UserData));
  SLOT(4, unsubscribe_from_purchase_updates, void(int64_t handle));
  // The selectors are store SKUs, as CatalogExternalPrice holds nothing else. Array and Count
  // belong together: a pointer and the number of elements behind it. The products found come
  // through OnSetUp, not through the returned number.
  SLOT(5, setup_products, int64_t(Array<CatalogExternalPrice, "selectors">, Count<int32_t>, OnSetUp, UserData));
  SLOT(6, fetch_purchases_and_resume, int64_t(OnResumed, UserData));
  // The amount is signed here but unsigned in purchase, so a value above 2147483647 fits only
  // there. The price is an optional: test it before reading and return it through free_price.
  SLOT(8, get_localized_price, Lent<Price>(Product, int32_t amount));
  SLOT(9, free_price, void(Lent<Price>));
};

}  // namespace native
