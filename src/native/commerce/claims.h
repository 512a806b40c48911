/*
 * Gives the game access to the native claims module: syncing with the server, listing, inspecting
 * and deleting claims, and hearing when one completes. A listing brings only ids, and
 * get_claim_info then brings the state, expiry and parameters for one id. Both results are lent
 * and go back through a slot of their own. Outcomes arrive through callbacks; subscribing returns
 * a handle, which the matching unsubscribe slot takes to end it.
 */
#pragma once

#include "base/enum.h"
#include "native/api.h"

namespace native {

ENUM(ClaimsClaimType, YSTRA_CLAIMS_TYPE_INVALID = 0, YSTRA_CLAIMS_TYPE_SEASON_PASS = 1, YSTRA_CLAIMS_TYPE_QUEST = 2,
     YSTRA_CLAIMS_TYPE_ACHIEVEMENT_OFFER = 3, YSTRA_CLAIMS_TYPE_SOCIAL_GIFTING = 4,
     YSTRA_CLAIMS_TYPE_CUSTOMER_SUPPORT = 5, YSTRA_CLAIMS_TYPE_CRM = 6, YSTRA_CLAIMS_TYPE_BRAZE = 7,
     YSTRA_CLAIMS_TYPE_DEEPLINK = 8, YSTRA_CLAIMS_TYPE_GIFTCARDS_STORE = 9,
     YSTRA_CLAIMS_TYPE_REWARD_HUB_GIFTING_CAMPAIGN = 10, YSTRA_CLAIMS_TYPE_REWARD_HUB_REDEEM_CAMPAIGN = 11,
     YSTRA_CLAIMS_TYPE_VOLTAN = 12);

ENUM(ClaimsClaimState, YSTRA_CLAIMS_STATE_INVALID = 0, YSTRA_CLAIMS_STATE_LOCAL = 1, YSTRA_CLAIMS_STATE_ONLINE = 2,
     YSTRA_CLAIMS_STATE_ACCEPTED = 3, YSTRA_CLAIMS_STATE_DELETED = 4);

ENUM(ClaimsClaimRecipientType, YSTRA_CLAIMS_CLAIM_RECIPIENT_TYPE_INVALID = 0,
     YSTRA_CLAIMS_CLAIM_RECIPIENT_TYPE_CUID = 1);

// Unlike the other enums here, zero means success, so a value-initialised status reads as SUCCESS.
// Set it before anything can look at it.
ENUM(ClaimsOperationStatus, YSTRA_CLAIMS_OPERATION_STATUS_SUCCESS = 0, YSTRA_CLAIMS_OPERATION_STATUS_ERROR = 1,
     YSTRA_CLAIMS_OPERATION_STATUS_SERVER_ERROR = 2, YSTRA_CLAIMS_OPERATION_STATUS_CATALOG_ERROR = 3,
     YSTRA_CLAIMS_OPERATION_STATUS_DELIVERY_ERROR = 4, YSTRA_CLAIMS_OPERATION_STATUS_SERVER_COMMUNICATION_ERROR = 5,
     YSTRA_CLAIMS_OPERATION_STATUS_MAX_CLAIMS_PER_USER_ACHIEVED = 6, YSTRA_CLAIMS_OPERATION_STATUS_DEEPLINK_ERROR = 7,
     YSTRA_CLAIMS_OPERATION_STATUS_MAX_CLAIMS_TOTAL_ACHIEVED = 8, YSTRA_CLAIMS_OPERATION_STATUS_COUNTRY_ERROR = 9,
     YSTRA_CLAIMS_OPERATION_STATUS_ALREADY_CLIENT_ID_PARAMETERS_DOES_NOT_MATCH = 10,
     YSTRA_CLAIMS_OPERATION_STATUS_INVALID_SYNC_OPERATION = 11,
     YSTRA_CLAIMS_OPERATION_STATUS_CLAIM_ALREADY_ACCEPTED = 12, YSTRA_CLAIMS_OPERATION_STATUS_CLAIM_NOT_FOUND = 13,
     YSTRA_CLAIMS_OPERATION_STATUS_REJECTED_AND_DELETED = 14);

struct ClaimsRecipient {
  // Says what kind of id RecipientId is, so the two must be set together. Left at zero it is
  // INVALID.
  ClaimsClaimRecipientType RecipientTypeCode = {};
  int64_t RecipientId = 0;
  NATIVE_RECORD(ClaimsRecipient, RecipientTypeCode, RecipientId)
};
static_assert(LaidOut<ClaimsRecipient>(16, {0, 8}));

struct ClaimsProduct {
  Text ProductId = {};
  Text VersionId = {};
  NATIVE_RECORD(ClaimsProduct, ProductId, VersionId)
};
static_assert(LaidOut<ClaimsProduct>(16, {0, 8}));

// The ranges differ from those of CatalogContent: the item code is a signed 64-bit number and
// Amount a signed 32-bit one. An unsigned catalog amount above 2147483647 doesn't fit and needs a
// check before it is copied here.
struct ClaimsItem {
  int64_t ItemTypeCode = 0;
  Text Payload = {};
  int32_t Amount = 0;
  NATIVE_RECORD(ClaimsItem, ItemTypeCode, Payload, Amount)
};
static_assert(LaidOut<ClaimsItem>(24, {0, 8, 16}));

struct ClaimsParameterContainer {
  Text Key = {};
  Text Value = {};
  NATIVE_RECORD(ClaimsParameterContainer, Key, Value)
};
static_assert(LaidOut<ClaimsParameterContainer>(16, {0, 8}));

struct ClaimsMakeClaimParameters {
  ClaimsClaimType Type = {};
  ClaimsRecipient Recipient = {};
  std::vector<ClaimsProduct> Products = {};
  std::vector<ClaimsItem> Items = {};
  NATIVE_RECORD(ClaimsMakeClaimParameters, Type, Recipient, Products, Items)
};
// Recipient lies inside the record with its full 16 bytes, from 8 to 24. Products starts there and
// ends with its count at 36, so Items moves up to 40 for its pointer.
static_assert(LaidOut<ClaimsMakeClaimParameters>(56, {0, 8, 24, 40}));

struct ClaimsClaimInfo {
  Text ClaimId = {};
  // Counted in milliseconds, so a clock in seconds must be multiplied by 1000 before the two are
  // compared.
  int64_t ValidUntilEpochMilliseconds = 0;
  ClaimsClaimState ClaimState = {};
  // Natively a pointer: it takes 8 bytes, from 8 to 16, although the parameters themselves are 56
  // bytes long. A claim can come without them, so check before reading the type, recipient or
  // products.
  std::optional<ClaimsMakeClaimParameters> Parameters = {};
  std::vector<ClaimsParameterContainer> HandlerMetadata = {};
  NATIVE_RECORD(ClaimsClaimInfo, ClaimId, Parameters, ValidUntilEpochMilliseconds, HandlerMetadata, ClaimState)
};
// ClaimState is last in native order because it fits at 36, behind the count of HandlerMetadata,
// which starts at 24.
static_assert(LaidOut<ClaimsClaimInfo>(40, {0, 8, 16, 24, 36}));

struct ClaimsGetClaimsResult {
  std::vector<Text> ClaimIds = {};
  NATIVE_RECORD(ClaimsGetClaimsResult, ClaimIds)
};
static_assert(LaidOut<ClaimsGetClaimsResult>(16, {0}));

struct ClaimsDeliveryMetadata {
  int64_t TransactionType = 0;
  int64_t TransactionSubType = 0;
  Text Details = {};
  Text TxnRef = {};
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
  Text ResolvedIdHash = {};
  Text ProductGroupId = {};
  int64_t ContentResolutionId = 0;
  int64_t Ordinal = 0;
  int32_t FeatureId = 0;
  NATIVE_RECORD(ClaimsDeliveryMetadata, TransactionType, TransactionSubType, Details, TxnRef, GameFeatureId,
                GameFeatureDetails, Placement, GameFunnelId, Progression, GameRoundId, ProductId, ProductVersionId,
                BuildString, GameFeatureProgress, SenderCoreUserId, ResolvedIdHash, ProductGroupId, ContentResolutionId,
                Ordinal, FeatureId)
};
// Nineteen fields of 8 bytes reach up to 152, and FeatureId with its padding makes 160. Two
// swapped fields of equal size give the same offsets, so this check can't notice a wrong order in
// the list above; only the names there guard it.
static_assert(LaidOut<ClaimsDeliveryMetadata>(160, {0,  8,  16, 24,  32,  40,  48,  56,  64,  72,
                                                    80, 88, 96, 104, 112, 120, 128, 136, 144, 152}));

// The first argument of each SLOT is its fixed number in the module. The numbers jump from 0 to 4,
// and closing that gap would make the calls reach other functions.
struct ClaimsApi : Api<ModuleId::Claims> {
  using Info = std::optional<ClaimsClaimInfo>;
  using OnSynced = Callback<ClaimsOperationStatus, UserData>;
  using OnCompleted = Callback<std::string, ClaimsOperationStatus, int32_t, UserData>;

  // The bool isn't the outcome of the sync. That comes as a ClaimsOperationStatus through
  // OnSynced.
  SLOT(0, sync_from_server, bool());
  SLOT(4, delete_claim, void(std::string claimId));
  // Copy the ids that are still needed before the result goes back through free_get_claims_result,
  // as lent memory must not be read after that.
  SLOT(5, get_claims, Lent<ClaimsGetClaimsResult>(ClaimsClaimType));
  SLOT(6, free_get_claims_result, void(Lent<ClaimsGetClaimsResult>));
  // The lent value is an optional, so test it before use. It goes back through
  // free_claim_info_result, not through the slot that frees a listing.
  SLOT(7, get_claim_info, Lent<Info>(std::string claimId));
  SLOT(8, free_claim_info_result, void(Lent<Info>));
  SLOT(9, subscribe_to_server_sync_completed, int64_t(OnSynced, UserData));
  // Takes a handle from subscribe_to_server_sync_completed. Handles for completed claims belong to
  // slot 12, and since both are plain int64_t the compiler can't catch a mix-up.
  SLOT(10, unsubscribe_from_server_sync_completed, void(int64_t handle));
  SLOT(11, subscribe_to_claim_completed, int64_t(OnCompleted, UserData));
  SLOT(12, unsubscribe_from_claim_completed, void(int64_t handle));
};

}  // namespace native
