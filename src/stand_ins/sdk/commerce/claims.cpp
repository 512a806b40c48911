#include "native/commerce/claims.h"

#include "base/numbers.h"
#include "base/text.h"
#include "stand_ins/sdk/commerce/ledger.h"
#include "stand_ins/sdk/subscribers.h"

namespace stand_ins {
namespace {

using enum ClaimsOperationStatus;

constexpr auto giftType = ClaimsClaimType::YSTRA_CLAIMS_TYPE_REWARD_HUB_GIFTING_CAMPAIGN;

// Claims come from the promotion. The command "gift" makes one too: a list of ITEM*AMOUNT, then perhaps a semicolon and
// the prefix of its popup's texts.
class Claims : public Module {
 public:
  using Api = ClaimsApi;

  void Start() {
    Serve(Api::sync_from_server, [this] {
      const bool isReached = !Failing() && !world->IsOffline();
      syncListeners.Notify(isReached ? YSTRA_CLAIMS_OPERATION_STATUS_SUCCESS
                                     : YSTRA_CLAIMS_OPERATION_STATUS_SERVER_COMMUNICATION_ERROR);
      return true;
    });
    Serve(Api::get_claims, [this](ClaimsClaimType type) { return IdsOf(type); });
    Serve(Api::get_claim_info, [this](auto id) { return InfoOf(id); });
    Serve(Api::delete_claim, [this](auto id) {
      world->Db().Execute("DELETE FROM claims WHERE user = ? AND id = ?", {world->Owner(), id});
    });
    ServeRelease(Api::free_get_claims_result);
    ServeRelease(Api::free_claim_info_result);
    Serve(Api::subscribe_to_server_sync_completed, [this](auto listener) { return syncListeners.Add(listener); });
    Serve(Api::unsubscribe_from_server_sync_completed, [this](int64_t handle) { syncListeners.Remove(handle); });
    Serve(Api::subscribe_to_claim_completed, [](auto) { return NewHandle(); });
    Accept(Api::unsubscribe_from_claim_completed);
    AddCommand("gift", [this](const std::string& argument) {
      const std::vector<std::string> parts = base::Split(argument, ';');
      return Ledger(*world).Gift(parts[0], parts.size() > 1 ? parts[1] : Text());
    });
  }

 private:
  ClaimsGetClaimsResult IdsOf(ClaimsClaimType type) {
    ClaimsGetClaimsResult result;
    if (type != giftType) return result;
    const auto rows = world->Db().Query("SELECT id FROM claims WHERE user = ? ORDER BY rowid", {world->Owner()});
    for (const SqlRow& row : rows) result.ClaimIds.push_back(row[0].Text());
    return result;
  }

  Api::Info InfoOf(const std::string& id) {
    const auto row =
        world->Db().First("SELECT items, popup_prefix FROM claims WHERE user = ? AND id = ?", {world->Owner(), id});
    if (!row || Failing()) return std::nullopt;
    const ClaimsRecipient player{ClaimsClaimRecipientType::YSTRA_CLAIMS_CLAIM_RECIPIENT_TYPE_CUID,
                                 world->session.coreUserId};
    ClaimsClaimInfo info{id, INT64_MAX, ClaimsClaimState::YSTRA_CLAIMS_STATE_ACCEPTED,
                         ClaimsMakeClaimParameters{giftType, player}};
    for (const auto& [item, amount] : Quantity::ParseList((*row)[0].Text())) {
      info.Parameters->Items.push_back({item, {}, base::Low32(amount)});
    }
    if (!(*row)[1].IsNull()) info.HandlerMetadata.push_back({"CustomPopupPrefix", (*row)[1].Text()});
    return info;
  }

  Subscribers<Api::OnSynced> syncListeners{*this};
};

}  // namespace

EXPORT_MODULE(Claims, claims)

}  // namespace stand_ins
