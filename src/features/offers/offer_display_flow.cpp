#include "features/offers/offer_display_flow.h"

#include "contracts/economy/shop_service.h"
#include "features/shop/unasked_sales.h"
#include "framework/flows/game_scope_holder.h"
#include "kit/home/home_screen.h"
#include "sdk/host/device_info_service.h"

namespace offers {

namespace {

// Not after a loss, nor on the way back from an event's scene, where it might be the second since the last level.
bool IsTheMomentRight() {
  const engine::Ref<kit::HomeScreen> home = kit::HomeScreen::Current();
  if (!home) return true;
  const std::string previous = Services::GetService<framework::IGameScopeHolder>().PrevScope.value_or("Boot");
  return !home->LevelQuit() && (previous == "Core" || previous == "Meta" || previous == "Boot");
}

}  // namespace

void CancelUnlessAnOfferIsInPlace() {
  if (!Services::DeviceInfoService().GetHasInternetAccess()) throw base::CancelledError("Network is NOT Reachable!");
  if (!Services::Shop().IsShopAvailable()) throw base::CancelledError("Shop is NOT Available!");
  if (!IsTheMomentRight()) throw base::CancelledError("Another visit will do.");
  if (!Services::UnaskedSales().MayOpen()) throw base::CancelledError("One sale a day is enough.");
}

base::Task<> GenericOfferDisplayFlow::Execute(base::CancelToken token) {
  CancelUnlessAnOfferIsInPlace();
  const base::Task<> hidden = openPopup();
  Services::UnaskedSales().OnOpened();
  co_await hidden.WithCancellation(token);
}

}  // namespace offers
