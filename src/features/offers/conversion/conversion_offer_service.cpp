/*
 * Decides when the conversion offer stands, from three saved moments: the last purchase, the start
 * of the last window and the last automatic opening. Asking is what begins a window, since
 * ShouldOffer writes a new start once both rests are over. The rules read the moments through
 * Memory, which corrects them first. A delivered product of the group counts as a purchase and
 * starts the longer rest.
 */
#include "features/offers/conversion/conversion_offer_service.h"

#include "contracts/devtools/play_mode.h"
#include "contracts/economy/shop_events.h"
#include "contracts/economy/shop_service.h"
#include "economy/player_level.h"
#include "features/offers/periods.h"
#include "features/offers/products.h"
#include "framework/calendar/wait.h"
#include "kit/waits.h"

namespace offers {
namespace {

using base::TimeSpan;

constexpr auto productGroup = economy::CatalogGroupId::PQXConversionPackGroup;

// Keeps the offer away when the play mode settings switch it off. Both steps are needed: the rest
// becomes 86,400,000 seconds, and it counts from the purchase recorded now.
const devtools::PlayModeStep preset(100, [](const devtools::CustomPlayModeSettings& settings) {
  if (settings.conversionOffer) return;
  constexpr int64_t aThousandDays = 1000 * 86'400;
  Settings::ConversionOfferSettings().conversionOfferCoolDownAfterPurchaseSeconds = aThousandDays;
  Services::ConversionOfferService().SetPurchased();
});

}  // namespace

DESCRIBE(ConversionOfferSettings) {
  type.FIELD(activateConversionOfferAtLevel).FIELD(conversionOfferCoolDownAfterPurchaseSeconds);
  type.FIELD(conversionOfferCoolDownWithoutPurchaseSeconds).FIELD(conversionOfferShowOfferSeconds);
  type.FIELD(conversionOfferAutoOpenSeconds);
}
SETTINGS_SECTION(ConversionOfferSettings);

DESCRIBE(ConversionOfferUserData) {
  type.FIELD(lastPurchasedConversionOffer).FIELD(lastOfferedConversionOffer).FIELD(lastAutoShownConversionOffer);
}

base::Routine ConversionOfferService::Start() {
  co_yield kit::WaitForThePlayer();
  deliveries = Services::EventBus().Listen<economy::AddPurchasedProductsEvent>(
      [this](const economy::AddPurchasedProductsEvent& event) {
        if (FindProduct(productGroup, event.ProductId.value_or(""))) SetPurchased();
      });
}

const economy::Product* ConversionOfferService::Pack() {
  return FirstProductOf(productGroup);
}

bool ConversionOfferService::IsUnlocked() const {
  if (!IsInitialized() || economy::MainLevelOrdinal() < settings.activateConversionOfferAtLevel) return false;
  std::vector<economy::StoreSku> skus;
  for (const economy::Product& product : ProductsOf(productGroup)) skus.push_back(product.StoreSku);
  // A group without products stays locked. ConversionPopup::Open counts on this when it
  // dereferences Pack after ShouldOffer has returned true.
  return !skus.empty() && Services::Shop().AreStoreProductsAvailable(skus);
}

// Take a window of 24 hours and a rest of 72. Ten hours after the start sinceTheEnd is -14 hours,
// so the offer stands and nothing is written. After 30 hours it is 6, which is within the rest, so
// false. After 100 hours it is 76, the rest is over, and a new window begins now.
bool ConversionOfferService::ShouldOffer() {
  const TimeSpan sincePurchase = time.Now() - Memory().lastPurchasedConversionOffer;
  if (!IsUnlocked() || IsShorterThan(sincePurchase, settings.conversionOfferCoolDownAfterPurchaseSeconds)) return false;
  const TimeSpan sinceTheEnd = -GetRemainingTime();
  if (IsShorterThan(sinceTheEnd, settings.conversionOfferCoolDownWithoutPurchaseSeconds)) {
    return sinceTheEnd <= TimeSpan::Zero();
  }
  ModifyData([this](ConversionOfferUserData& data) { data.lastOfferedConversionOffer = time.Now(); });
  return true;
}

bool ConversionOfferService::CanAutoOpenOffer() {
  const TimeSpan sinceShown = time.Now() - Memory().lastAutoShownConversionOffer;
  // ShouldOffer is asked first, so a window can begin here even when it is too soon to open the
  // popup.
  return ShouldOffer() && !IsShorterThan(sinceShown, settings.conversionOfferAutoOpenSeconds);
}

TimeSpan ConversionOfferService::GetRemainingTime() const {
  return SpanOf(settings.conversionOfferShowOfferSeconds) - (time.Now() - Memory().lastOfferedConversionOffer);
}

void ConversionOfferService::SetAutoShow() {
  ModifyData([this](ConversionOfferUserData& data) { data.lastAutoShownConversionOffer = time.Now(); });
}

void ConversionOfferService::SetPurchased() {
  ModifyData([this](ConversionOfferUserData& data) { data.lastPurchasedConversionOffer = time.Now(); });
}

// A moment ahead of now would stretch a rest: a purchase dated 40 days ahead with a rest of 30
// days would keep the offer away for 70. The |= doesn't short-circuit, so all three are corrected,
// and a save follows only if one has changed.
const ConversionOfferUserData& ConversionOfferService::Memory() const {
  ConversionOfferUserData& data = Data();
  bool isChanged = false;
  for (base::DateTime* moment :
       {&data.lastPurchasedConversionOffer, &data.lastOfferedConversionOffer, &data.lastAutoShownConversionOffer}) {
    isChanged |= framework::BringBack(*moment, time.Now());
  }
  if (isChanged) SavePersistedData();
  return data;
}

}  // namespace offers
