/*
 * Tells the settings framework which members each section of the rotating offers has, sets the
 * configuration names that two of the feature sections ask for, and picks popups for the 1+X
 * offers. A section takes over the description of its base struct, so a member described once
 * there reaches the sections derived from it. The popup choice goes from the offer's own variants
 * to the family's list, and within the chosen list from an exact match to the last entry.
 */
#include "features/offers/rotating/offer_settings.h"

#include <fmt/core.h>

#include "base/lists.h"
#include "base/type.h"

// A section that has the members of its kind and no others.
#define SECTION_OF_KIND(Section, Kind) \
  SETTINGS_SECTION(Section);           \
  DESCRIBE(Section) {                  \
    type.From<Kind>();                 \
  }

namespace offers {
namespace {

using framework::Log;
using Variant = GenericOfferPopupTempletVariantsPaths;

// The number must match exactly. With variants for 2 and 4 items, a request for 5 logs the
// complaint and gets the one for 4, because it is last. The list must have an entry, since the
// index taken without a match is its size minus one.
framework::AssetPath PopupFor(const std::vector<Variant>& variants, int32_t numberOfItems, std::string_view complaint) {
  if (const Variant* variant = base::FindBy(variants, &Variant::numberOfItems, numberOfItems)) {
    return variant->popupAssetPath;
  }
  Log::Error(complaint);
  return base::At(variants, std::ssize(variants) - 1).popupAssetPath;
}

}  // namespace

DESCRIBE(IGenericOfferFeatureSettings) {
  type.FIELD(featureEnabled).FIELD(configUpdateTimeInSeconds).FIELD(genericOffersToUpdate);
  type.FIELD(genericOfferButtonAssetPathList).FIELD(genericOfferPopupAssetPathList);
}

DESCRIBE(IGenericOfferSettings) {
  type.FIELD(offerEnabled).FIELD(availableFromLevel).FIELD(activityId).FIELD(startTimestamp).FIELD(endTimestamp);
  type.FIELD(productId).FIELD(reminderCooldown).FIELD(exclamationCooldown).FIELD(afterPurchaseCooldown);
  type.FIELD(infoButtonEnabled);
}

DESCRIBE(IOffer1PlusXSettings) {
  type.From<IGenericOfferSettings>().FIELD(plusProductIds);
}

DESCRIBE(IMultiOfferSettings) {
  type.From<IGenericOfferSettings>().FIELD(packProductIds);
}

// These sections add no members to their kind. Offer1Plus12FeatureSettings stands apart at the end
// because it has two lists of its own to describe.
SECTION_OF_KIND(GenericOfferFeatureSettings, IGenericOfferFeatureSettings)
SECTION_OF_KIND(GenericOffer1Settings, IGenericOfferSettings)
SECTION_OF_KIND(GenericOffer2Settings, IGenericOfferSettings)
SECTION_OF_KIND(GenericOffer3Settings, IGenericOfferSettings)
SECTION_OF_KIND(Offer1Plus12Settings, IOffer1PlusXSettings)
SECTION_OF_KIND(Offer1Plus12Settings2, IOffer1PlusXSettings)
SECTION_OF_KIND(OfferBazaarFeatureSettings, IGenericOfferFeatureSettings)
SECTION_OF_KIND(OfferBazaarSettings, IMultiOfferSettings)
SECTION_OF_KIND(OfferBuyThemAllFeatureSettings, IGenericOfferFeatureSettings)
SECTION_OF_KIND(OfferBuyThemAllSettings, IMultiOfferSettings)
SECTION_OF_KIND(OfferSMLFeatureSettings, IGenericOfferFeatureSettings)
SECTION_OF_KIND(OfferSMLSettings, IMultiOfferSettings)
SETTINGS_SECTION(Offer1Plus12FeatureSettings);

// The list is a member of the base struct, so it is assigned in the constructor body; a member
// initializer can't reach it.
GenericOfferFeatureSettings::GenericOfferFeatureSettings() {
  genericOffersToUpdate = {"config_genericoffer", "config_genericoffer1", "config_genericoffer2",
                           "config_genericoffer3"};
}

DESCRIBE(GenericOfferPopupTempletVariantsPaths) {
  type.FIELD(numberOfItems).FIELD(popupAssetPath);
}

DESCRIBE(Offer1PlusXPerOfferPopupVariants) {
  type.FIELD(variants);
}

DESCRIBE(Offer1Plus12FeatureSettings) {
  type.From<IGenericOfferFeatureSettings>();
  type.FIELD(genericOfferPopupVariantAssetPathList).FIELD(perOfferPopupVariantAssetPathList);
}

Offer1Plus12FeatureSettings::Offer1Plus12FeatureSettings() {
  genericOffersToUpdate = {"config_offer1plus12", "config_feat_offer1plus12", "config_offer1plus12_2"};
}

framework::AssetPath Offer1Plus12FeatureSettings::GetGenericOfferPopupAssetPath(int32_t offerId,
                                                                                int32_t numberOfItems) const {
  // Warns and hands over to the overload without an offer id, which may log an error as well if
  // the family's list has no match.
  const auto fallBack = [&](const std::string& reason) {
    Log::Warning(reason + "; falling back to legacy single-list lookup");
    return GetGenericOfferPopupAssetPath(numberOfItems);
  };
  // Ids count from 1 and entries from 0. With two entries, the ids 1 and 2 pass, while 0 and 3
  // fall back before they can index outside the list.
  if (offerId < 1 || offerId > std::ssize(perOfferPopupVariantAssetPathList)) {
    return fallBack(fmt::format("No per-offer popup variants registered for offerId: {}", offerId));
  }
  const auto& entry = perOfferPopupVariantAssetPathList[offerId - 1];
  const std::string place = fmt::format("perOfferPopupVariantAssetPathList[{}]", offerId - 1);
  if (!entry) return fallBack(place + " is null (asset list size set without filling the element)");
  // Has to be caught here, because PopupFor takes the last variant when none matches.
  if (entry->variants.empty()) return fallBack(place + " has no variants");
  // From here on the family's list is out of play: an unmatched number gets the offer's own last
  // variant. The formatted text is a temporary that lives until the call returns, which is as long
  // as PopupFor's view needs it.
  return PopupFor(entry->variants, numberOfItems,
                  fmt::format("No popup asset path found for offerId {}, numberOfItems: {}", offerId, numberOfItems));
}

framework::AssetPath Offer1Plus12FeatureSettings::GetGenericOfferPopupAssetPath(int32_t numberOfItems) const {
  return PopupFor(genericOfferPopupVariantAssetPathList, numberOfItems,
                  fmt::format("No popup asset path found for number of items: {}", numberOfItems));
}

}  // namespace offers
