#pragma once
// The one kind of offer that runs from a config: a single product, from some level on, with rests in between.

#include "features/offers/catalog/offer_model.h"

namespace offers::catalog {

struct GenericOfferSettings final : OfferSettings {
  static void Describe(base::Describing<GenericOfferSettings>& type);

  std::shared_ptr<OfferController> CreateController(OfferDefinition offer) const override;
  std::shared_ptr<OfferSettings> Parse(const std::string& json) const override;

  int32_t levelRequirement = 0;
  // In seconds since its popup has closed: until its button has news, and until it may open by itself.
  int64_t highlightCooldown = 0;
  int64_t displayedCooldown = 0;
  // In seconds between two runs.
  int64_t completedCooldown = 0;
};

struct GenericOfferBalance final : OfferBalance {
  static void Describe(base::Describing<GenericOfferBalance>& type);

  economy::CatalogGroupId GroupID() const override { return groupID; }
  std::vector<std::string> Products() const override { return {productID}; }
  std::shared_ptr<OfferBalance> Parse(const std::string& json) const override;

  economy::CatalogGroupId groupID{};
  std::string productID;
};

struct GenericOfferVisuals final : OfferVisuals {
  static void Describe(base::Describing<GenericOfferVisuals>& type);

  // Paths of templates.
  std::string popup;
  std::string widget;
};

struct GenericOfferConfig final : OfferConfig {
  static void Describe(base::Describing<GenericOfferConfig>& type);

  std::shared_ptr<OfferModel> CreateModel(OfferDefinition offer, std::shared_ptr<OfferRecord> record) const override;

 private:
  std::shared_ptr<OfferConfig> Clone() const override { return std::make_shared<GenericOfferConfig>(*this); }
};

}  // namespace offers::catalog
