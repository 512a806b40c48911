#pragma once
// How bought items reach the player. The economy grants them as it hears an economy::AddPurchasedProductsEvent, and all
// that is here only shows them.
//
// Whoever sells something notes "bought" in a listener of that event. It comes once for each transaction, also for one
// that was cut off and restored, and what its listeners save or grant counts in one step with the items.

#include <string>

#include "economy/payments/payments.h"
#include "framework/flows/action_flow.h"
#include "ui/popups/ostrel_popup_controller.h"

namespace shop {

// Around the rewards popup of a purchase, at home and in an event's scene. In a level there is no popup, and an
// economy::CloseShopPopupEvent comes instead.
struct AddPurchasedProductsStartEvent {};
struct AddPurchasedProductsEndEvent {};

// Has the items granted and shown like a purchase, under a context of the publisher's own.
struct RewardPurchasedProductsEvent {
  economy::RewardBundle::Items Items{};
  rules::ItemTransactionContext Context{};
};

// A product that costs nothing takes the road of a purchase, together with the mark that it is taken.
void GiveFreeProduct(const std::string& productId, economy::RewardBundle::Items items, const economy::Mark& mark);

class ShopPurchasedProductRewardsFlow final : public framework::ActionFlow {
 public:
  ShopPurchasedProductRewardsFlow(economy::RewardBundle granted, rules::ItemTransactionContext context)
      : granted(std::move(granted)), context(std::move(context)) {}

  // Beside the flow that is running, which is usually the popup that has sold.
  static void ExecuteImmediate(economy::RewardBundle granted, rules::ItemTransactionContext context);

 private:
  base::Task<> Execute(base::CancelToken token) override;

  economy::RewardBundle granted;
  rules::ItemTransactionContext context;
};

// Stands unseen behind the rewards popup, from the start event to the end event.
class ShopPurchasedProductsPopup final : public ui::OstrelPopupController, public ui::IFullScreenPopup {
 public:
  static engine::Ref<ShopPurchasedProductsPopup> Open(const economy::RewardBundle& granted,
                                                      const rules::ItemTransactionContext& context);

 private:
  void Init(const economy::RewardBundle& granted);
  void End();
  std::string Details() const;

  std::string bundleId;
};

}  // namespace shop
