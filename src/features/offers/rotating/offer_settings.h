/*
 * Holds the settings of the rotating offers as plain structs with defaults, in two layers. The
 * base structs carry the members that code reads through an interface, and the sections derived
 * from them mostly just give a family or an offer a type of its own. OfferId ties the parts
 * together: the id minus one picks the entry in the path lists here and the slot in the family's
 * saved record. A new section therefore needs an id that is unique in its family and matches the
 * position of its list entries.
 */
#pragma once
// A family of offers has one feature section, and one section for each of its offers. What the player sees comes mostly
// from the remote configurations that the family asks for.

#include <optional>
#include <string>
#include <vector>

#include "contracts/settings.h"
#include "framework/asset_path.h"

namespace offers {

struct IGenericOfferFeatureSettings : virtual base::Object {
  static void Describe(base::Describing<IGenericOfferFeatureSettings>& type);

  bool featureEnabled = false;
  // The least time between two requests for the configurations.
  int64_t configUpdateTimeInSeconds = 86400;
  // Names of the remote configurations. It is empty here, and the derived feature sections fill it
  // in their constructors.
  std::vector<std::string> genericOffersToUpdate;
  // The offer with the id n has entry n - 1.
  std::vector<framework::AssetPath> genericOfferButtonAssetPathList;
  std::vector<framework::AssetPath> genericOfferPopupAssetPathList;
};

struct IGenericOfferSettings : virtual base::Object {
  static void Describe(base::Describing<IGenericOfferSettings>& type);

  // Within its family.
  virtual int32_t OfferId() const { return 1; }

  bool offerEnabled = false;
  // A player at level 38 doesn't see an offer that asks for 39.
  int32_t availableFromLevel = 0;
  int32_t activityId = 0;
  // In Unix seconds.
  int64_t startTimestamp = 0;
  // INT64_MAX or INT64_MIN here hides the offer, and the rest of the home screen carries on.
  int64_t endTimestamp = 0;
  // If empty, the offer is hidden.
  std::string productId;
  // In seconds.
  int64_t reminderCooldown = 0;
  int64_t exclamationCooldown = 0;
  // The three cooldowns may be as large as INT64_MAX, and the offer's button still shows.
  int64_t afterPurchaseCooldown = 0;
  bool infoButtonEnabled = true;
};

struct IOffer1PlusXSettings : IGenericOfferSettings {
  static void Describe(base::Describing<IOffer1PlusXSettings>& type);

  // Offered besides the main product.
  std::vector<std::string> plusProductIds;
};

struct IMultiOfferSettings : IGenericOfferSettings {
  static void Describe(base::Describing<IMultiOfferSettings>& type);

  std::vector<std::string> packProductIds;
};

struct GenericOfferFeatureSettings : IGenericOfferFeatureSettings {
  static void Describe(base::Describing<GenericOfferFeatureSettings>& type);
  GenericOfferFeatureSettings();
};

// Keeps the id 1 of the base. It is also the section that a lookup by IGenericOfferSettings
// answers with, being the first of that interface.
struct GenericOffer1Settings : IGenericOfferSettings {
  static void Describe(base::Describing<GenericOffer1Settings>& type);
};

struct GenericOffer2Settings : IGenericOfferSettings {
  static void Describe(base::Describing<GenericOffer2Settings>& type);
  // Picks slot 1 of the record and entry 1 of the path lists. A second section with this id in the
  // family would share both.
  int32_t OfferId() const override { return 2; }
};

struct GenericOffer3Settings : IGenericOfferSettings {
  static void Describe(base::Describing<GenericOffer3Settings>& type);
  int32_t OfferId() const override { return 3; }
};

// Serves one exact number of items, not a range up to it.
struct GenericOfferPopupTempletVariantsPaths {
  static void Describe(base::Describing<GenericOfferPopupTempletVariantsPaths>& type);

  int32_t numberOfItems = 0;
  framework::AssetPath popupAssetPath{};
};

// As an optional entry this can be null as well as empty. Both lead to the family's list.
struct Offer1PlusXPerOfferPopupVariants {
  static void Describe(base::Describing<Offer1PlusXPerOfferPopupVariants>& type);

  std::vector<GenericOfferPopupTempletVariantsPaths> variants;
};

struct Offer1Plus12FeatureSettings : IGenericOfferFeatureSettings {
  static void Describe(base::Describing<Offer1Plus12FeatureSettings>& type);
  Offer1Plus12FeatureSettings();

  // Among the offer's own variants or else the family's. Without one for that number it logs and takes the last.
  framework::AssetPath GetGenericOfferPopupAssetPath(int32_t offerId, int32_t numberOfItems) const;
  // Looks in the family's list alone, and is what the overload above falls back to.
  framework::AssetPath GetGenericOfferPopupAssetPath(int32_t numberOfItems) const;

  // The order matters: the last entry also serves the numbers that have none of their own.
  std::vector<GenericOfferPopupTempletVariantsPaths> genericOfferPopupVariantAssetPathList;
  // The offer with the id n has entry n - 1. The list may be shorter than the family, and its
  // entries may be null; such offers use the family's list.
  std::vector<std::optional<Offer1PlusXPerOfferPopupVariants>> perOfferPopupVariantAssetPathList;
};

struct Offer1Plus12Settings : IOffer1PlusXSettings {
  static void Describe(base::Describing<Offer1Plus12Settings>& type);
};

struct Offer1Plus12Settings2 : IOffer1PlusXSettings {
  static void Describe(base::Describing<Offer1Plus12Settings2>& type);
  int32_t OfferId() const override { return 2; }
};

struct OfferBazaarFeatureSettings : IGenericOfferFeatureSettings {
  static void Describe(base::Describing<OfferBazaarFeatureSettings>& type);
  OfferBazaarFeatureSettings() { genericOffersToUpdate = {"config_feat_bazaar", "config_offerbazaar"}; }
};

// A lookup by IMultiOfferSettings answers with this section, the first of that interface.
struct OfferBazaarSettings : IMultiOfferSettings {
  static void Describe(base::Describing<OfferBazaarSettings>& type);
};

struct OfferBuyThemAllFeatureSettings : IGenericOfferFeatureSettings {
  static void Describe(base::Describing<OfferBuyThemAllFeatureSettings>& type);
  OfferBuyThemAllFeatureSettings() { genericOffersToUpdate = {"config_feat_buythemall", "config_offerbuythemall"}; }
};

struct OfferBuyThemAllSettings : IMultiOfferSettings {
  static void Describe(base::Describing<OfferBuyThemAllSettings>& type);
};

struct OfferSMLFeatureSettings : IGenericOfferFeatureSettings {
  static void Describe(base::Describing<OfferSMLFeatureSettings>& type);
  OfferSMLFeatureSettings() { genericOffersToUpdate = {"config_feat_offersml", "config_offersml"}; }
};

struct OfferSMLSettings : IMultiOfferSettings {
  static void Describe(base::Describing<OfferSMLSettings>& type);
};

}  // namespace offers
