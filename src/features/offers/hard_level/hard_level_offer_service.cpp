/*
 * Decides when the hard level offer may appear, and remembers where it was shown, bought or
 * refused. A merge step copies the catalog's numbers into the settings, which ShouldOffer then
 * weighs together with the saved data, the shop and the current level. The popup reports its
 * closing through the two Mark methods, while purchases are recorded from the delivery event and
 * not from the call to Purchase. Records are kept as level ordinals, so a rest is counted in
 * levels and not in time.
 */
#include "features/offers/hard_level/hard_level_offer_service.h"

#include <fmt/core.h>

#include <algorithm>

#include "base/json_value.h"
#include "content/ostrel_addressable_service.h"
#include "contracts/economy/shop_events.h"
#include "contracts/economy/shop_service.h"
#include "contracts/levels/level_progression_service.h"
#include "economy/catalog/catalog_settings_merger.h"
#include "features/offers/products.h"
#include "kit/waits.h"
#include "levels/progression/level_progression_settings.h"
#include "telemetry/generic_tracking.h"

namespace offers {
namespace {

using economy::Product;

constexpr auto productGroup = economy::CatalogGroupId::HardLevelOfferGroup;

// Throws on a missing or malformed number instead of falling back to a default, so a wrong catalog
// entry can't pass for a real setting.
int32_t StrictInt(const Product& product, std::string_view key) {
  const auto number = base::ParseInt32(product.GetProperty(key));
  if (!number) throw base::FormatError(fmt::format("{} of {} is no integer.", key, product.Id));
  return *number;
}

// Without a product in the group the settings keep their values. The kill switch isn't touched
// here, and as it starts out true, no offer comes until other settings turn it off.
const economy::MergeStep tuning(130, [](const economy::SettingsReader& catalog) {
  const auto product = catalog.FirstOf(productGroup);
  if (!product) return;
  auto& offer = Settings::HardLevelOfferSettings();
  offer.hardLevelOfferAvailableFrom = StrictInt(*product, "hardLevelOfferAvailableFrom");
  offer.hardLevelOfferCooldownIfPurchased = StrictInt(*product, "hardLevelOfferCooldownIfPurchased");
  offer.hardLevelOfferCooldownIfNotPurchased = StrictInt(*product, "hardLevelOfferCooldownIfNotPurchased");
});

int32_t Level() {
  return Services::LevelProgression().LevelOrdinal();
}

// The progression type is part of the marker, so level 57 of one progression doesn't use up level
// 57 of another.
std::string MarkerOfTheLevel() {
  return fmt::format("{}.{}", base::TextOf(Services::LevelProgression().ProgressionType()), Level());
}

bool IsTheLevelHard() {
  const auto& hardOnes = Settings::LevelProgression().LevelDifficultySequenceThreshold().difficulties;
  return std::ranges::count(hardOnes, Services::LevelProgression().UserFacingLevelDifficulty()) > 0;
}

// The null check must stay ahead of the contents and the SKU, which both dereference the product.
bool CanBeSold(const Product* product) {
  return Services::Shop().IsShopAvailable() && product && !ContentsOf(*product).empty() &&
         Services::Shop().AreStoreProductsAvailable({product->StoreSku});
}

// Amounts are the catalog's own, before any scaling: the test buys a pack tracked with 4500
// ShopScaledCoins and receives 5625 coins.
base::JsonValue DeliverablesAsDictionary(const Product& product) {
  auto dictionary = base::JsonValue::Object();
  for (const economy::CatalogItem& item : ContentsOf(product)) dictionary.Set(base::TextOf(item.itemType), item.amount);
  return dictionary;
}

void Track(std::string_view trigger) {
  const Product* offer = HardLevelOfferService::CurrentOffer();
  if (!offer) return;
  telemetry::Generic("hardLevelOffer", trigger)
      .With({R"({2: "level_ordinal", 3: "level_label", 4: "offer_contents", 5: "offer_price", 6: "offer_currency" })",
             Level(), Services::LevelProgression().CurrentLevelDifficulty(),
             DeliverablesAsDictionary(*offer).ToString(), Services::Shop().GetProductPrice(offer, ""),
             Services::Shop().GetProductCurrency(offer, "")})
      .Track(Services::Tracking());
}

}  // namespace

DESCRIBE(HardLevelOfferSettings) {
  type.FIELD(masterKillSwitch).FIELD(hardLevelOfferAvailableFrom).FIELD(hardLevelOfferCooldownIfPurchased);
  type.FIELD(hardLevelOfferCooldownIfNotPurchased);
}
SETTINGS_SECTION(HardLevelOfferSettings);

DESCRIBE(HardLevelOfferData) {
  type.FIELD(hardLevelOrdinalsOffered).FIELD(hardLevelOfferPurchasedAtOrdinal).FIELD(hardLevelDidNotPurchaseAtOrdinal);
}

HardLevelOfferService::HardLevelOfferService(framework::Persisted<HardLevelOfferData> data,
                                             const HardLevelOfferSettings& settings,
                                             content::IOstrelAddressableService& downloads)
    : ServiceWithPersistedData(data), settings(settings) {
  // Subscribed here and not in Start, which first waits for the player and could miss a download
  // that ends earlier. The flag isn't saved, so each run needs its own successful event.
  subscriptions += downloads.OnDownloadCompleteEvent.Subscribe([this](const content::DownloadEnd& end) {
    if (end.label == "HardLevelOffer" && end.hasSucceeded) isDependencyDownloaded = true;
  });
}

base::Routine HardLevelOfferService::Start() {
  co_yield kit::WaitForThePlayer();
  subscriptions += Services::EventBus().Listen<economy::AddPurchasedProductsEvent>(
      [this](const economy::AddPurchasedProductsEvent& event) { OnDelivered(event.ProductId.value_or("")); });
}

// All conditions must hold at once. The marker check is separate from the cooldown, since a level
// already offered stays closed even after the rest is over.
bool HardLevelOfferService::ShouldOffer() const {
  if (settings.masterKillSwitch || !isDependencyDownloaded) return false;
  if (Services::LevelProgression().HasReachedEndOfContent() || Level() < settings.hardLevelOfferAvailableFrom)
    return false;
  const bool wasOfferedHere = std::ranges::count(Data().hardLevelOrdinalsOffered, MarkerOfTheLevel()) > 0;
  return CanBeSold(CurrentOffer()) && IsTheLevelHard() && !IsInCooldown(Level()) && !wasOfferedHere;
}

// The later of the two counts.
bool HardLevelOfferService::IsInCooldown(int32_t level) const {
  // Equal ordinals, such as the two zeros of a new player, mean no rest. With a refusal at 25 and
  // a cooldown of 15, level 39 still rests and 40 is free. The 64-bit type keeps the sum from
  // overflowing for large settings.
  const int64_t purchase = Data().hardLevelOfferPurchasedAtOrdinal;
  const int64_t refusal = Data().hardLevelDidNotPurchaseAtOrdinal;
  if (purchase < refusal) return level < refusal + settings.hardLevelOfferCooldownIfNotPurchased;
  return refusal < purchase && level < purchase + settings.hardLevelOfferCooldownIfPurchased;
}

const Product* HardLevelOfferService::CurrentOffer() {
  return FirstProductOf(productGroup);
}

void HardLevelOfferService::Purchase() {
  const Product* offer = CurrentOffer();
  if (offer && !Services::Shop().IsPurchaseForProductInProgress(offer->StoreSku)) Services::Shop().Purchase(offer->Id);
}

void HardLevelOfferService::OnDelivered(const std::string& productId) {
  // The event comes for every delivery of the shop, so products of other groups are dropped before
  // anything is recorded.
  if (!FindProduct(productGroup, productId)) return;
  ModifyData([](HardLevelOfferData& data) { data.hardLevelOfferPurchasedAtOrdinal = Level(); });
  Track("offer_purchased");
}

// The event is sent on each call, but the marker is stored once, which keeps the list free of
// duplicates.
void HardLevelOfferService::MarkAsOfferMade() {
  Track("offer_shown");
  if (std::ranges::count(Data().hardLevelOrdinalsOffered, MarkerOfTheLevel()) > 0) return;
  ModifyData([](HardLevelOfferData& data) { data.hardLevelOrdinalsOffered.push_back(MarkerOfTheLevel()); });
}

void HardLevelOfferService::MarkAsDidNotPurchase() {
  Track("offer_ignored");
  ModifyData([](HardLevelOfferData& data) { data.hardLevelDidNotPurchaseAtOrdinal = Level(); });
}

}  // namespace offers
