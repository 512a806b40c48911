#include "native/commerce/economy.h"

#include "stand_ins/sdk/module.h"

namespace stand_ins {
namespace {

// The game sells through the store module, so this one has nothing on offer.
class Economy : public Module {
 public:
  using Api = EconomyApi;

  void Start(const EconomyConfig&, const EconomyNonNativePurchasesConfig&) {
    Serve(Api::purchase, [](const auto&...) { return Text(); });
    Serve(Api::commit_purchase,
          [](auto) { return EconomyCommitErrorCode::YSTRA_ECONOMY_COMMIT_ERROR_CODE_INVALID_PURCHASE_ID; });
    Serve(Api::subscribe_to_purchase_updates, [](const auto&...) { return NewHandle(); });
    Accept(Api::unsubscribe_from_purchase_updates);
    Serve(Api::setup_products, [this](const auto&, Api::OnSetUp answer) {
      Answer(answer, EconomySetupProductsResult());
      return NewHandle();
    });
    Serve(Api::fetch_purchases_and_resume, [this](Api::OnResumed answer) {
      Answer(answer, EconomyResumePurchasesResultCode::YSTRA_ECONOMY_RESUME_PURCHASES_RESULT_CODE_SUCCESS,
             std::vector<EconomyActivePurchase>());
      return NewHandle();
    });
    Serve(Api::get_localized_price, [](const auto&...) { return Api::Price(); });
    ServeRelease(Api::free_purchase_id);
    ServeRelease(Api::free_price);
  }
};

}  // namespace

EXPORT_MODULE(Economy, economy)

}  // namespace stand_ins
