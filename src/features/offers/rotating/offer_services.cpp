/*
 * Gives the families of offers their settings and records, and decides which products belong to an
 * offer and what a purchase delivers. Offer1PlusXService saves a promise of the free items before
 * the purchase begins, grants from that promise on delivery, and keeps the items until a popup
 * takes them. MultiOfferService looks its packs up in the catalog, and the bazaar remembers single
 * packs by their position until the last one ends the round.
 */
#include "features/offers/rotating/offer_services.h"

#include <fmt/core.h>

#include <algorithm>

#include "contracts/economy/item_kinds.h"
#include "contracts/economy/rewards_service.h"
#include "economy/inventory/transaction_contexts.h"
#include "economy/payments/payments.h"
#include "features/offers/products.h"

namespace offers {
namespace {

using economy::CatalogItem;
using economy::Product;
using framework::Log;
using framework::Persisted;
using SettingsList = std::vector<const IGenericOfferSettings*>;

// In the constructor's order, as GetFreeItems picks an entry by OfferId - 1.
std::vector<const IOffer1PlusXSettings*> PlusSettings() {
  return {&Settings::Get<Offer1Plus12Settings>(), &Settings::Get<Offer1Plus12Settings2>()};
}

// The purchase is paid, so an item that cannot be given must not cost the player the others.
void GrantFreeRewardsToInventory(const std::vector<CatalogItem>& items) {
  auto bundle = Services::Rewards().ResolveToClaim(economy::RewardBundle{.Rewards = economy::ToInventoryItems(items)});
  const size_t dropped =
      std::erase_if(bundle.Rewards, [](const auto& item) { return !economy::IsClaimableType(item.Type); });
  if (dropped > 0) Log::Error("Offer1PlusXService: Some of the free items cannot be claimed.");
  economy::Grant(bundle, economy::TransactionContext::CreateContext(economy::GameFeature::Offer1PlusX, {}),
                 economy::noMark);
}

void WarnOfASharedProduct(const OfferData& first, const OfferData& second) {
  if (!first.OfferEnabled || !second.OfferEnabled) return;
  // Two empty ids would count as equal, so offers without a product are left out.
  if (first.ProductId.empty() || first.ProductId != second.ProductId) return;
  Log::Warning(
      fmt::format("Offer1PlusXService: duplicate ProductId '{}' on enabled offers {} and {}. The second offer's "
                  "free-rewards grant will be dropped on purchase.",
                  first.ProductId, first.OfferId, second.OfferId));
}

void ReportIfShort(std::string_view list, size_t entries, size_t offers, std::string_view things,
                   std::string_view fate) {
  if (entries >= offers) return;
  // The index is signed, so an empty list gives -1 and not a huge number. With 1 entry for 2
  // offers it names index 0.
  Log::Error(
      fmt::format("Offer1PlusXService: Offer1Plus12FeatureSettings.{} has {} entries but {} offers are registered. "
                  "{} for offers beyond index {} will {}.",
                  list, entries, offers, things, static_cast<int64_t>(entries) - 1, fate));
}

}  // namespace

GenericOfferService::GenericOfferService(Persisted<GenericOffersData> record)
    : WithRecord(record, Settings::Get<GenericOfferFeatureSettings>(),
                 SettingsList{&Settings::Get<GenericOffer1Settings>(), &Settings::Get<GenericOffer2Settings>(),
                              &Settings::Get<GenericOffer3Settings>()}) {}

Offer1PlusXService::Offer1PlusXService(Persisted<Offer1PlusXData> record)
    : WithRecord(record, Settings::Get<Offer1Plus12FeatureSettings>(),
                 SettingsList{&Settings::Get<Offer1Plus12Settings>(), &Settings::Get<Offer1Plus12Settings2>()}) {}

base::Routine Offer1PlusXService::Start() {
  co_yield BaseOfferService::Start();
  // Once the record is in its new form the migration answers false, so a normal start writes
  // nothing here.
  if (Data().MigrateLegacyRootIntoSlot0()) Save();
}

std::vector<CatalogItem> Offer1PlusXService::GetFreeItems(const OfferData& offer) const {
  std::vector<CatalogItem> items;
  // Throws for an OfferId other than 1 or 2. A product that the catalog lacks adds nothing, so of
  // two ids with one missing only the other's items are returned.
  for (const std::string& id : PlusSettings().at(offer.OfferId - 1)->plusProductIds) {
    const Product* product = FindProduct(productGroup, id);
    if (product) std::ranges::copy(ContentsOf(*product), std::back_inserter(items));
  }
  return items;
}

std::string Offer1PlusXService::GetPopupTempletPath(const OfferData& offer) const {
  const auto count = static_cast<int32_t>(GetFreeItems(offer).size());
  return Settings::Get<Offer1Plus12FeatureSettings>().GetGenericOfferPopupAssetPath(offer.OfferId, count).Path();
}

void Offer1PlusXService::Purchase(const OfferData& offer) {
  // Saved before the purchase begins, so the promise is there even if the game ends while the
  // store is still at work.
  Promise(offer);
  BaseOfferService::Purchase(offer);
}

// A purchase that is restored in a later run gives what the popup showed, whatever the settings say by then.
void Offer1PlusXService::Promise(const OfferData& offer) {
  Offer1PlusXSlot* slot = Data().Slot(offer.OfferId - 1);
  if (!slot) return;
  // Replaces an earlier promise of this slot, product and items together, so the two belong to the
  // same purchase.
  slot->ProductId = offer.ProductId;
  slot->FreeItems = GetFreeItems(offer);
  Save();
}

std::optional<OfferData> Offer1PlusXService::FindOfferByPersistedProductId(const std::string& productId) const {
  for (const OfferData& offer : Offers()) {
    if (HasPromised(offer, productId)) return offer;
  }
  return std::nullopt;
}

bool Offer1PlusXService::Sells(const OfferData& offer, const std::string& productId) const {
  // After the settings move from product A to B, a late purchase of A still belongs to the offer
  // as long as its slot holds A.
  return offer.ProductId == productId || HasPromised(offer, productId);
}

bool Offer1PlusXService::HasPromised(const OfferData& offer, const std::string& productId) const {
  const Offer1PlusXSlot* slot = Data().Slot(offer.OfferId - 1);
  // A slot without a promise has an empty id, which an empty productId would otherwise match.
  return slot && !productId.empty() && slot->ProductId == productId;
}

// There is no promise for a purchase that was begun on another device, or paid after a second one.
void Offer1PlusXService::OnDelivered(const OfferData& offer, const std::string& productId) {
  if (!HasPromised(offer, productId)) Promise(offer);
  // Grants what the slot holds and leaves it there, for TakePersistedFreeItems to hand to the
  // popup later.
  if (const Offer1PlusXSlot* slot = Data().Slot(offer.OfferId - 1)) GrantFreeRewardsToInventory(slot->FreeItems);
  SetOfferPurchased(offer);
}

std::vector<CatalogItem> Offer1PlusXService::TakePersistedFreeItems(const OfferData& offer) {
  Offer1PlusXSlot* slot = Data().Slot(offer.OfferId - 1);
  if (!slot) return {};
  // The emptied slot is saved before the items are returned, so they are handed out once.
  // OnDelivered has granted them already, and the caller only shows them.
  slot->ProductId.clear();
  const std::vector<CatalogItem> items = std::exchange(slot->FreeItems, {});
  Save();
  return items;
}

void Offer1PlusXService::CheckSettings() const {
  BaseOfferService::CheckSettings();
  const std::vector<OfferData> offers = Offers();
  WarnOfASharedProduct(offers.front(), offers.back());
  const auto& family = Settings::Get<Offer1Plus12FeatureSettings>();
  ReportIfShort("genericOfferButtonAssetPathList", family.genericOfferButtonAssetPathList.size(), offers.size(),
                "Buttons", "fail to render");
  ReportIfShort("perOfferPopupVariantAssetPathList", family.perOfferPopupVariantAssetPathList.size(), offers.size(),
                "Popups", "fall back to the legacy single-list lookup");
}

std::vector<Product> MultiOfferService::GetProductFromPacks() const {
  std::vector<Product> packs;
  for (const std::string& id : settings.packProductIds) {
    // A missing pack leaves no gap: with A, B and C listed and B missing, C gets index 1. The
    // indices that the bazaar records are places in this list.
    if (const Product* pack = FindProduct(productGroup, id)) packs.push_back(*pack);
  }
  return packs;
}

std::optional<std::string> MultiOfferService::ProblemWithProducts(const OfferData& offer) const {
  const auto isInTheCatalog = [](const std::string& id) { return FindProduct(productGroup, id) != nullptr; };
  // One pack in the catalog is enough. An empty list has none and so counts as a problem.
  if (std::ranges::any_of(settings.packProductIds, isInTheCatalog)) return std::nullopt;
  return "AreValidProducts: Not Valid Pack Product. Id " + LogNameOf(offer);
}

bool MultiOfferService::Sells(const OfferData& offer, const std::string& productId) const {
  return offer.ProductId == productId || std::ranges::count(settings.packProductIds, productId) > 0;
}

OfferBazaarService::OfferBazaarService(Persisted<OfferBazaarData> record)
    : WithRecord(record, Settings::Get<OfferBazaarFeatureSettings>(), Settings::Get<OfferBazaarSettings>()) {}

bool OfferBazaarService::IsProductIndexPurchased(const OfferData& offer, int32_t index) const {
  return Data().IsProductIndexPurchased(offer.ActivityId, index);
}

void OfferBazaarService::OnDelivered(const OfferData& offer, const std::string& productId) {
  const std::vector<Product> packs = GetProductFromPacks();
  const auto pack = std::ranges::find(packs, productId, &Product::Id);
  // The last pack ends the round just as the offer's own product does. With packs A, B and C,
  // buying A records index 0, while buying C clears the record and marks the offer as bought. An
  // id that is neither a pack nor the offer's product changes nothing.
  if (productId == offer.ProductId || (!packs.empty() && productId == packs.back().Id)) {
    Data().ClearPurchasedOfferIds();
    SetOfferPurchased(offer);
  } else if (pack != packs.end()) {
    Data().AddPurchasedProductIndex(offer.ActivityId, static_cast<int32_t>(pack - packs.begin()));
    Save();
  }
}

OfferBuyThemAllService::OfferBuyThemAllService(Persisted<OfferBuyThemAllData> record)
    : WithRecord(record, Settings::Get<OfferBuyThemAllFeatureSettings>(), Settings::Get<OfferBuyThemAllSettings>()) {}

std::optional<std::string> OfferBuyThemAllService::ProblemWithProducts(const OfferData& offer) const {
  // Stricter than MultiOfferService: the offer's own product must pass as well, not just one of
  // the packs.
  if (const auto problem = ProblemWithProductId(offer)) return problem;
  return MultiOfferService::ProblemWithProducts(offer);
}

OfferSMLService::OfferSMLService(Persisted<OfferSMLData> record)
    : WithRecord(record, Settings::Get<OfferSMLFeatureSettings>(), Settings::Get<OfferSMLSettings>()) {}

}  // namespace offers
