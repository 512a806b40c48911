/*
 * Runs the shop: it joins the catalog's products with the store's prices, starts purchases and
 * passes on what was bought. Initialize waits for catalog and store, fills the product tables and
 * attaches the listeners, so lookups and purchases by id find nothing before it. Both forms of
 * Purchase go through Buy and AnnounceEnd, and a success leads to AddPurchasedProducts, as does a
 * restored purchase. Items are not added here but published in an event. The free gift is separate
 * and rests on the saved claim time.
 */
#include "economy/store/shop_service.h"

#include <algorithm>

#include "base/clock.h"
#include "base/numbers.h"
#include "base/type.h"
#include "device/full_disk_service.h"
#include "economy/inventory/grant_journal.h"
#include "economy/player_level.h"
#include "economy/prerequisites.h"
#include "framework/calendar/wait.h"
#include "framework/persistence/save_together.h"
#include "player_data/settings/shop_settings.h"

namespace economy {
namespace {

using framework::Log;
using Purchasing = framework::IAsync<PurchaseResponse>;

// Only these groups are loaded; for any other, GetProducts returns null. The order counts when two
// groups hold the same product id: the later product stays in the table.
constexpr CatalogGroupId shopGroups[] = {
    CatalogGroupId::PQXStoreBundlePacks,        CatalogGroupId::PQXStoreCoinPacks,
    CatalogGroupId::PQXStoreFeaturedPacks,      CatalogGroupId::PQXStoreFreeGift,
    CatalogGroupId::PQXStoreSpecialOfferInShop, CatalogGroupId::PQXStoreBoosterPacks,
    CatalogGroupId::PQXConversionPackGroup,     CatalogGroupId::PQXStoreSeasonPass,
    CatalogGroupId::PQXStorePreRegistration,    CatalogGroupId::PiggyBankGroup,
    CatalogGroupId::CascadedOffering,           CatalogGroupId::HardLevelOfferGroup,
    CatalogGroupId::PQXGenericOfferGroup,       CatalogGroupId::PQXStoreTokensUpsell,
    CatalogGroupId::DeredIrUravediTicketsGroup, CatalogGroupId::PQXStoreSeasonPassCardBackSaleGroup,
};

// The items are a parameter because a caller may sell a product with contents of its own.
// AddPurchasedProducts later grants from the content in the response, not from the catalog.
ProductContent ContentOf(const Product& product, const std::vector<rules::InventoryItem>& items) {
  ProductContent content{product.Id, product.Version, product.ResolveIdHash, product.StoreSku.id};
  for (const auto& [type, amount] : items)
    content.ItemAmounts.push_back({{static_cast<int32_t>(type)}, base::Narrow<int32_t>(amount)});
  return content;
}

// Gives back an operation that has already failed, so callers treat a refusal like a failed
// purchase. No started or ended event goes out for it.
Purchasing Refuse(const std::string& reason) {
  Log::Error(reason);
  return framework::Async<PurchaseResponse>::Failed();
}

void LogStatus(const std::string& step, const std::optional<PurchaseResponse>& response) {
  Log::Info("ShopService " + step + " Store Status response " + (response ? base::TextOf(response->Status) : ""));
}

// Local time minus UTC in ticks: six hours' worth at UTC+6, a negative number west of UTC.
int64_t ZoneAt(base::DateTime utc) {
  return (utc.ToLocal() - utc).ticks;
}

}  // namespace

DESCRIBE(ShopUserData) {
  type.FIELD(lastClaimedFreeGiftTime).FIELD(claimedOnAWrongDate).FIELD(zoneTicks);
}

base::Routine ShopService::Initialize() {
  co_yield Ready(catalog);
  co_yield Ready(store);
  LoadProducts();
  disposables += bus.Listen<&ShopService::OnRestorePurchase>(this);
  disposables += bus.Listen<&ShopService::OnFreeItemClaimed>(this);
  disposables += catalog.ProductsResolved.Subscribe([this](bool hasChanged, ProductsResolutionSource) {
    if (hasChanged) LoadProducts();
  });
  // Runs in the background because it may wait long for an idle player, and starts after the
  // restore listener is attached.
  disposables += RunInBackground(ResumePurchasesWhenIdle());
  isInitialized = true;
}

// Runs at the start and again whenever the catalog reports a change, so the SKU list and the id
// table are emptied first. ShopLoadedEvent goes out once all groups are in place.
void ShopService::LoadProducts() {
  allStoreSkus.clear();
  products.clear();
  for (CatalogGroupId group : shopGroups) {
    productGroups[group] = catalog.GetProductGroup(group);
    for (const Product& product : productGroups[group]) {
      // Free products stay out, so IsShopAvailable does not depend on them, and a SKU shared by
      // several products is listed once.
      if (!product.IsFree() && std::ranges::count(allStoreSkus, product.StoreSku) == 0)
        allStoreSkus.push_back(product.StoreSku);
      if (!products.insert_or_assign(product.Id, product).second) Log::Warning("Product already exists: " + product.Id);
    }
  }
  bus.Publish(ShopLoadedEvent{});
}

// Both conditions must hold in the same frame; the store is then asked once and the routine ends.
base::Routine ShopService::ResumePurchasesWhenIdle() {
  while (!store.UpdatedInThisSession() || !isIdleAtHome()) co_yield base::nextFrame;
  store.ResumeInterruptedPurchases();
}

bool ShopService::ShopUnlocked() const {
  return MainLevelOrdinal() >= Settings::ShopSettings().activateShopAtLevel;
}

const std::vector<Product>* ShopService::GetProducts(CatalogGroupId group) const {
  const auto found = productGroups.find(group);
  return found == productGroups.end() ? nullptr : &found->second;
}

// Asking the store for a product that it lacks would be tracked as a fault.
std::optional<StoreProduct> ShopService::StoreProductOf(const Product* product) const {
  if (!product || !store.AreStoreProductsAvailable({product->StoreSku})) return std::nullopt;
  return store.GetProduct(product->StoreSku);
}

std::string ShopService::GetProductPrice(const Product* product, const std::string& fallback) const {
  const auto offered = StoreProductOf(product);
  return offered ? offered->price : fallback;
}

std::string ShopService::GetProductCurrency(const Product* product, const std::string& fallback) const {
  const auto offered = StoreProductOf(product);
  return offered ? offered->currency : fallback;
}

// Zero also stands for a null product or one that the store does not offer, so it is no proof that
// a product is free.
int64_t ShopService::GetProductPriceCents(const Product* product) const {
  const auto offered = StoreProductOf(product);
  return offered ? offered->priceInCents : 0;
}

Purchasing ShopService::Purchase(const ProductId& productId) {
  if (productId.empty()) return Refuse("ShopService Purchase called with undefined productId");
  const auto found = products.find(productId);
  if (found == products.end()) return Refuse("Product not found for productId " + productId);
  // A copy, so that a reload of the catalog, which clears the table, cannot leave it dangling.
  const Product product = found->second;
  if (!store.GetProduct(product.StoreSku)) return Refuse("StoreProduct not found for productId " + productId);
  const std::vector<CatalogItem>* deliverables = product.GetDeliverables();
  if (!deliverables || deliverables->empty()) return Refuse("Nothing is delivered for productId " + productId);
  if (!device::HasRoomToBegin()) return framework::Async<PurchaseResponse>::Failed();
  return Buy(product, ContentOf(product, ToInventoryItems(*deliverables))).Finally([this](const Purchasing& ended) {
    const auto response = ended.IsSuccess() ? std::optional(ended.Result()) : std::nullopt;
    LogStatus("HandlePurchaseResponse", response);
    if (AnnounceEnd(response)) AddPurchasedProducts(*response);
  });
}

// True means that the purchase was begun, not that it succeeded; the outcome comes with
// EndedPurchaseEvent. An operation that fails without a response is turned into an error response
// that still carries the content.
bool ShopService::Purchase(const Product* product, const std::vector<rules::InventoryItem>& contents,
                           BeforeOnPurchased beforeOnPurchased) {
  if (!product || product->IsFree() || !device::HasRoomToBegin()) return false;
  const ProductContent content = ContentOf(*product, contents);
  Buy(Product(*product), content).Finally([this, content, beforeOnPurchased](const Purchasing& ended) {
    const auto response =
        ended.IsSuccess() ? ended.Result() : PurchaseResponse::Failure(StoreStatusCode::StoreStatusCodeError, content);
    if (!AnnounceEnd(response)) return;
    disposables += RunInBackground(HandOnAfter(beforeOnPurchased, response));
  });
  return true;
}

Purchasing ShopService::Buy(const Product& product, const ProductContent& content) {
  bus.PublishToAll(StartedPurchaseEvent{product.Id});
  return store.Purchase(product.StoreSku, content);
}

// The purchase is committed by now, so a listener's failure must not cost the player the items.
bool ShopService::AnnounceEnd(const std::optional<PurchaseResponse>& response) {
  // A missing response counts as a plain error. EndedPurchaseEvent goes out for success and
  // failure alike, after the error event if there is one.
  const StoreStatusCode status = response ? response->Status : StoreStatusCode::StoreStatusCodeError;
  if (!IsSuccess(status)) bus.PublishToAll(ShopErrorEvent{status});
  bus.PublishToAll(EndedPurchaseEvent{response});
  return IsSuccess(status);
}

// The parameters are taken by value because the routine outlives the callback that starts it. An
// exception from the caller's routine is logged, and the items are still handed on.
base::Routine ShopService::HandOnAfter(BeforeOnPurchased beforeOnPurchased, PurchaseResponse response) {
  try {
    if (beforeOnPurchased) co_yield beforeOnPurchased(response);
  } catch (const std::exception&) {
    Log::Error(std::current_exception());
  }
  LogStatus("OnPurchased", response);
  AddPurchasedProducts(response);
}

void ShopService::AddPurchasedProducts(const PurchaseResponse& response) {
  const auto& content = response.ProductContent;
  if (!content || content->ItemAmounts.empty()) return Log::Warning("AddPurchasedProducts called without products");
  const auto* journal = Services::TryGetService<GrantJournal>();
  // The same transaction may arrive again, for instance as a restored purchase, and the journal
  // stops a second grant. Without a journal service this check is skipped.
  if (journal && journal->IsGranted(response.TransactionId.value_or(""))) return;
  framework::SaveTogether([&] {
    bus.PublishToAll(AddPurchasedProductsEvent{content->Items(), content->ProductId, content->ProductId,
                                               response.TransactionId, content});
  });
}

void ShopService::OnRestorePurchase(const RestorePurchaseEvent& event) {
  const PurchaseResponse& response = event.PurchaseResponse;
  LogStatus("OnRestorePurchaseEvent", response);
  if (!IsSuccess(response.Status)) return bus.Publish(ShopErrorEvent{response.Status});
  AddPurchasedProducts(response);
}

bool ShopService::IsFreeItemUnlocked() const {
  return MainLevelOrdinal() >= Settings::ShopSettings().activateFreeGiftAtLevel;
}

// With a lock of 3600 seconds and a claim 1000 seconds ago it gives 2600; after the lock has run
// out the result is negative. Although const, it may correct the claim time and save it.
base::TimeSpan ShopService::GetFreeItemRemainingCoolDownTime() const {
  const auto locked = base::TimeSpan::FromSeconds(static_cast<double>(Settings::ShopSettings().freeGiftLockedSeconds));
  const base::DateTime now = time.Now();
  base::DateTime& claimed = Data().lastClaimedFreeGiftTime;
  // Who travels west finds an earlier time there, and no wrong date.
  const bool isAJourney = claimed > now && Data().zoneTicks != ZoneAt(time.UtcNow());
  // A claim at 12:00 in UTC+6, read at once in UTC-6, meets a clock of 00:00: it lies ahead and
  // the zone differs, so it is a journey. In an unchanged zone the clock was set back, and the
  // wrong date is passed along too.
  const bool isChanged =
      isAJourney ? framework::BringBack(claimed, now) : framework::BringBack(claimed, Data().claimedOnAWrongDate, now);
  if (isChanged) saved.Save();
  return locked - (now - claimed);
}

// The zone is stored with the time because the time is local, and a later check needs both to tell
// a journey from a changed clock.
void ShopService::OnFreeItemClaimed(const ShopFreeItemClaimedEvent&) {
  Data().lastClaimedFreeGiftTime = time.Now();
  Data().zoneTicks = ZoneAt(time.UtcNow());
  saved.Save();
  bus.Publish(UpdateShopNotificationEvent{});
}

// If reading throws a base::Error, the data is replaced by defaults, which forgets the last claim,
// and the caller still gets a usable reference.
ShopUserData& ShopService::Data() const {
  try {
    return saved.Value();
  } catch (const base::Error&) {
    Log::Error("Error getting shopservice data: " + base::FullText(std::current_exception()));
    saved.Update(ShopUserData());
    return saved.Value();
  }
}

}  // namespace economy
