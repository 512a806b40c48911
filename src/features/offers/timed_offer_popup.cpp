/*
 * Runs what the popups of timed offers have in common: the countdown, the checks before a
 * purchase, the info tooltip and the tracking. The popup closes when its time is up, unless a
 * purchase is under way. To know that, it counts purchases as they start and takes off those that
 * fail; when the count is back at zero and the offer is no longer on sale, the delayed closing
 * happens.
 */
#include "features/offers/timed_offer_popup.h"

#include <algorithm>

#include "contracts/economy/shop_events.h"
#include "engine/core/registry.h"
#include "engine/widgets/button.h"
#include "engine_support/highlights/highlight_steps.h"
#include "features/shop/shop_popup_helper.h"
#include "features/shop/shop_tracking.h"
#include "framework/logging.h"
#include "kit/views/time_tag.h"
#include "player_data/settings/ftue_settings.h"

namespace offers {
namespace {

using engine::Ref;
using telemetry::GuiElement;

base::Routine WaitForUserTap(Ref<engine::SceneObject> hint) {
  // Taps in the first moments don't count, so the tap that opened the hint can't also close it.
  co_yield engine_support::WithAccidentalClickPrevention(engine_support::WaitForUserTapCoroutine(),
                                                         Settings::Ftue().MinTimeToWaitForTapInTextTutorialMessages);
  hint->SetActive(false);
}

}  // namespace

DESCRIBE(TimedOfferPopup) {
  type.From<kit::Popup>().FIELD(timer).FIELD(infoButton).FIELD(infoTooltip);
}

void TimedOfferPopup::OnOpened() {
  framework::Log::Info(base::TextOf(TrackedPlace()) + ": Open");
  Present();
  timer->Follow([this] { return TimeLeft(); });
  Own(timer->Ended.Subscribe([this] { OnTimeIsUp(); }));
  Own(Services::EventBus().Listen<economy::StartedPurchaseEvent>([this] { ++purchases; }));
  Listen<&TimedOfferPopup::OnPurchaseEnded>(this);
  OnClick(infoButton, [this] { OnInfoButtonClicked(); });
  // Closing in another way is tracked as a press of the close button too. A real press is left out
  // here.
  Own(Closing.Subscribe([this] {
    if (!IsCloseButtonClicked()) TrackPress(GuiElement::CloseButton);
  }));
}

void TimedOfferPopup::OnPurchaseEnded(const economy::EndedPurchaseEvent& ended) {
  // An ending without a response counts as a failure. A success leaves the count as it is.
  const bool bringsSomething = ended.PurchaseResponse && economy::IsSuccess(ended.PurchaseResponse->Status);
  if (!bringsSomething) ForgetPurchase();
}

// Another may still be under way, if the player has closed its wait.
void TimedOfferPopup::ForgetPurchase() {
  // Stops at zero, since a purchase that began before the popup opened can end here without having
  // been counted. If two are under way when the time runs out, the first failure leaves 1 and the
  // popup stays; the second leaves 0 and closes it.
  purchases = std::max(purchases - 1, 0);
  if (!IsOnSale()) OnTimeIsUp();
}

void TimedOfferPopup::OnTimeIsUp() {
  if (purchases == 0) Close();
}

void TimedOfferPopup::OnBuy(const Ref<engine::Button>& priceButton, std::function<void()> buy) {
  OnClick(priceButton, [this, priceButton, buy] {
    TrackPress(GuiElement::BuyButton);
    // Checked at the tap, because the offer may have ended or the connection gone since the popup
    // opened.
    if (MayBuyAt(*priceButton)) buy();
  });
}

bool TimedOfferPopup::MayBuyAt(const engine::Button& priceButton) {
  if (!IsOnSale()) {
    Close();
    return false;
  }
  // The helper answers true when it has shown its tooltip, which means that the purchase must not
  // begin.
  return !shop::ShopPopupHelper::ShowNoInternetTooltipIfNoInternetOrProductsNotUpdated({&priceButton.Place()});
}

void TimedOfferPopup::ShowInfoButton(bool isShown) {
  if (infoButton) infoButton->Owner().SetActive(isShown);
}

void TimedOfferPopup::OnInfoButtonClicked() {
  telemetry::TrackGuiInteraction(Services::Tracking(), TrackedPlace(), GuiElement::InfoButton, InfoTrackingDetails());
  ShowUntilTheNextTap(infoTooltip);
}

void TimedOfferPopup::ShowUntilTheNextTap(const Ref<engine::SceneObject>& hint) {
  // An active hint already has a routine waiting for the tap, and a second one would hide it too.
  if (!hint || hint->IsActive()) return;
  hint->SetActive(true);
  Start(WaitForUserTap(hint));
}

}  // namespace offers
