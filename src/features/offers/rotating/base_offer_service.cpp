/*
 * Holds what the offer services share: which offers are valid now, when to fetch their settings
 * again, and what was seen, shown or bought. Offers are rebuilt from the settings on every query,
 * then filtered by ProblemWith against time, level, purchase cooldown and catalog. A purchase
 * remembers its offer, and the later delivery event, which names only a product, is matched back
 * to it and stamped in the saved memory. OffersChanged tells listeners when the shop has loaded or
 * a config has arrived.
 */
#include "features/offers/rotating/base_offer_service.h"

#include <fmt/core.h>

#include "base/lists.h"
#include "contracts/economy/shop_events.h"
#include "contracts/economy/shop_service.h"
#include "economy/player_level.h"
#include "economy/prerequisites.h"
#include "engine_support/coroutines/waits.h"
#include "features/offers/periods.h"
#include "features/offers/products.h"
#include "kit/flows.h"
#include "kit/waits.h"
#include "player_data/remote/settings_service.h"

namespace offers {

using framework::Log;

// The config time starts at now, so the first fetch comes a full period after construction.
BaseOfferService::BaseOfferService(const IGenericOfferFeatureSettings& featureSettings,
                                   std::vector<const IGenericOfferSettings*> offerSettings)
    : featureSettings(featureSettings),
      offerSettings(std::move(offerSettings)),
      time(Services::TimeProvider()),
      lastUpdatedConfigTime(time.UtcNow()) {}

// The check runs last because it looks up products, which needs the shop service.
base::Routine BaseOfferService::Start() {
  co_yield kit::WaitForThePlayer();
  co_yield engine_support::WaitForServices<economy::IShopService>();
  subscriptions += Services::EventBus().Listen<economy::AddPurchasedProductsEvent>(
      [this](const economy::AddPurchasedProductsEvent& event) {
        OnAddPurchasedProducts(event.ProductId.value_or(""));
      });
  subscriptions += Services::EventBus().Listen<economy::ShopLoadedEvent>([this] { OffersChanged.Emit(); });
  CheckSettings();
}

void BaseOfferService::Tick() {
  if (!IsInitialized() || !featureSettings.featureEnabled || !kit::IsAtHome()) return;
  const base::TimeSpan age = time.UtcNow() - lastUpdatedConfigTime;
  // A clock set back gives a negative age, which would count as shorter than the period until the
  // clock caught up. It therefore makes the fetch due at once: with a period of 3600 seconds, an
  // age of -7200 fetches.
  const bool wasClockSetBack = age < base::TimeSpan::Zero();
  if (!wasClockSetBack && IsShorterThan(age, featureSettings.configUpdateTimeInSeconds)) return;
  lastUpdatedConfigTime = time.UtcNow();
  fetches.clear();
  // A copy, since an answer may replace the list.
  for (const std::string& name : std::vector(featureSettings.genericOffersToUpdate)) {
    fetches.push_back(economy::RunInBackground(Services::SettingsService().TryToOverrideConfigByName(
        name, "payload", [this] { OnConfigOverrideComplete(); })));
  }
}

void BaseOfferService::OnConfigOverrideComplete() {
  CheckSettings();
  OffersChanged.Emit();
}

// Only logs; an offer with a problem stays in the settings and is filtered out again by each
// query.
void BaseOfferService::CheckSettings() const {
  for (const OfferData& offer : Offers()) {
    if (const auto problem = ProblemWith(offer)) Log::Info(*problem);
  }
}

// May write even from a const query: it saves if BringBack returns true for the current time. Null
// when SlotOf has no memory for the offer, which callers must check.
OfferDataPersisted* BaseOfferService::MemoryOf(const OfferData& offer) const {
  OfferDataPersisted* memory = SlotOf(offer);
  if (memory && memory->BringBack(time.UtcNow())) Save();
  return memory;
}

std::vector<OfferData> BaseOfferService::Offers() const {
  std::vector<OfferData> offers;
  for (const IGenericOfferSettings* settings : offerSettings) offers.emplace_back(*settings);
  return offers;
}

std::vector<OfferData> BaseOfferService::GetActiveOffers() const {
  std::vector<OfferData> offers = Offers();
  std::erase_if(offers, [this](const OfferData& offer) { return !IsValidOffer(offer); });
  return offers;
}

std::vector<OfferData> BaseOfferService::GetOffersToRemind() const {
  std::vector<OfferData> offers = GetActiveOffers();
  // An offer without memory is left out, as nothing could tell when it was last shown.
  std::erase_if(offers, [this](const OfferData& offer) {
    const OfferDataPersisted* memory = MemoryOf(offer);
    return !memory || offer.IsInReminderCooldown(time.UtcNow(), *memory);
  });
  return offers;
}

std::optional<OfferData> BaseOfferService::FindActiveOffer(int32_t offerId) const {
  for (const OfferData& offer : Offers()) {
    if (offer.OfferId == offerId && IsValidOffer(offer)) return offer;
  }
  return std::nullopt;
}

bool BaseOfferService::IsValidOffer(const OfferData& offer) const {
  return IsInitialized() && featureSettings.featureEnabled && !ProblemWith(offer);
}

// The first failed check names the problem, and no value means the offer can be sold. The level
// bound is inclusive: with AvailableFromLevel 45, level 44 is locked and 45 is open. Without
// memory there is no purchase cooldown.
std::optional<std::string> BaseOfferService::ProblemWith(const OfferData& offer) const {
  if (!offer.OfferEnabled) return "IsValidOffer: offer is not enabled " + LogNameOf(offer);
  if (GetRemainingTime(offer) <= base::TimeSpan::Zero()) {
    return fmt::format("IsValidOffer: no remaining time {} {}", LogNameOf(offer), offer.UnixEndTimeSeconds);
  }
  if (const auto level = economy::MainLevelOrdinal(); level < offer.AvailableFromLevel) {
    return fmt::format("IsValidOffer: locked by level. Offer {}  level {} current level {}", LogNameOf(offer),
                       offer.AvailableFromLevel, level);
  }
  const OfferDataPersisted* memory = MemoryOf(offer);
  if (memory && offer.IsInPurchaseCooldown(time.UtcNow(), *memory)) {
    return fmt::format("IsValidOffer: Offer purchased {} {}", LogNameOf(offer), offer.ProductId);
  }
  return ProblemWithProducts(offer);
}

std::optional<std::string> BaseOfferService::ProblemWithProducts(const OfferData& offer) const {
  if (const auto problem = ProblemWithProductId(offer)) return problem;
  if (GetProduct(offer)) return std::nullopt;
  return fmt::format("IsValidOffer: Not Valid Product. Id {} Product {}", LogNameOf(offer), offer.ProductId);
}

std::optional<std::string> BaseOfferService::ProblemWithProductId(const OfferData& offer) {
  if (offer.ProductId.empty()) return "IsValidOffer: product is null or empty " + LogNameOf(offer);
  return std::nullopt;
}

std::string BaseOfferService::LogNameOf(const OfferData& offer) {
  return fmt::format("{}-{}", offer.ActivityId, offer.OfferId);
}

const economy::Product* BaseOfferService::GetProduct(const OfferData& offer) const {
  return FindProduct(productGroup, offer.ProductId);
}

// Without memory this answers true, so an offer that can't record a view counts as being in
// cooldown.
bool BaseOfferService::IsInExclamationCooldown(const OfferData& offer) const {
  const OfferDataPersisted* memory = MemoryOf(offer);
  return !memory || offer.IsInExclamationCooldown(time.UtcNow(), *memory);
}

// Offer ids count from 1 and the path list from 0, so offer 3 takes the entry at index 2. The
// popup paths follow the same rule.
std::string BaseOfferService::GetButtonTempletPath(const OfferData& offer) const {
  return base::At(featureSettings.genericOfferButtonAssetPathList, offer.OfferId - 1).Path();
}

std::string BaseOfferService::GetPopupTempletPath(const OfferData& offer) const {
  return base::At(featureSettings.genericOfferPopupAssetPathList, offer.OfferId - 1).Path();
}

void BaseOfferService::Purchase(const OfferData& offer) {
  if (!GetProduct(offer)) return Log::Error("Product " + offer.ProductId + " not found for the given offer data.");
  BeginPurchase(offer, offer.ProductId);
}

// The offer is stored before the shop is called, so it is already known when the delivery event
// arrives.
void BaseOfferService::BeginPurchase(const OfferData& offer, const std::string& productId) {
  offerAtTheStore = offer;
  Services::Shop().Purchase(productId);
}

bool BaseOfferService::Sells(const OfferData& offer, const std::string& productId) const {
  return offer.ProductId == productId;
}

void BaseOfferService::OnAddPurchasedProducts(const std::string& productId) {
  if (productId.empty()) return;
  std::vector<OfferData> sellers = Offers();
  // Put in front so that it wins if several offers sell the same product. The rest of the list
  // serves deliveries for which no purchase was begun here.
  if (offerAtTheStore) sellers.insert(sellers.begin(), *offerAtTheStore);
  const auto seller = std::ranges::find_if(sellers, [&](const OfferData& offer) { return Sells(offer, productId); });
  if (seller != sellers.end()) OnDelivered(*seller, productId);
}

void BaseOfferService::OnDelivered(const OfferData& offer, const std::string& /*productId*/) {
  SetOfferPurchased(offer);
}

void BaseOfferService::SetOfferViewed(const OfferData& offer) {
  Stamp(offer, &OfferDataPersisted::lastAutoHighlightOffer);
}

void BaseOfferService::SetAutoShow(const OfferData& offer) {
  Stamp(offer, &OfferDataPersisted::lastAutoShownOffer);
}

// The id is set before Stamp, whose Save then stores both; the other way round the id would be
// left unsaved.
void BaseOfferService::SetOfferPurchased(const OfferData& offer) {
  if (OfferDataPersisted* memory = MemoryOf(offer)) memory->lastPurchasedOfferId = offer.ActivityId;
  Stamp(offer, &OfferDataPersisted::lastPurchasedOffer);
}

// The member pointer picks which moment is set, so viewing, showing and buying share one path.
// Without memory nothing is recorded.
void BaseOfferService::Stamp(const OfferData& offer, base::DateTime OfferDataPersisted::* moment) {
  OfferDataPersisted* memory = MemoryOf(offer);
  if (!memory) return;
  memory->*moment = time.UtcNow();
  Save();
}

}  // namespace offers
