#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "base/describe_fwd.h"
#include "base/ordered_map.h"
#include "contracts/economy/single_reward.h"
#include "rules/economy/currency.h"

namespace economy {

using ProductId = std::string;

// The store's name for something that it sells. Empty for a product that is not sold for money.
struct StoreSku {
  static void Describe(base::Describing<StoreSku>& type);
  auto operator<=>(const StoreSku&) const = default;

  std::string id{};
};

// One thing that a product delivers.
struct CatalogItem {
  static void Describe(base::Describing<CatalogItem>& type);
  rules::InventoryItem ToInventoryItem() const { return {itemType, amount}; }
  SingleReward ToReward() const { return {ToRewardType(itemType), amount}; }
  bool operator==(const CatalogItem&) const = default;

  rules::ItemType itemType{};
  int32_t amount = 0;
  std::string payload{};
};

std::vector<rules::InventoryItem> ToInventoryItems(const std::vector<CatalogItem>& items);
std::vector<SingleReward> ToRewards(const std::vector<CatalogItem>& items);

// Something of the catalog: an offer, or a row of a table of prices or rewards.
struct Product {
  static constexpr std::string_view DefaultCandidate = "default";

  bool IsFree() const { return StoreSku.id.empty(); }
  bool IsClientSideProductOnly() const { return Id == "FreeGiftsRoulette" || Id == "FreeGiftWheel"; }

  std::vector<std::string> GetCandidateNames() const { return Deliverables.Keys(); }
  bool HasDeliverables(std::string_view candidate) const { return Deliverables.Contains(std::string(candidate)); }
  bool HasProperty(std::string_view property) const { return Properties.Contains(std::string(property)); }
  // What is missing or no number is logged, and reads as null, empty or 0.
  const std::vector<CatalogItem>* GetDeliverables(std::string_view candidate = DefaultCandidate) const;
  std::string GetProperty(std::string_view property) const;
  int32_t GetPropertyInt(std::string_view property) const;
  float GetPropertyFloat(std::string_view property) const;

  // The same contents in another order are another product.
  bool operator==(const Product& other) const;

  ProductId Id{};
  rules::Currency Cost{};
  economy::StoreSku StoreSku{};
  base::OrderedMap<std::string, std::vector<CatalogItem>> Deliverables{};
  base::OrderedMap<std::string, std::string> Properties{};
  std::string Version{};
  std::string ResolveIdHash{};
};

}  // namespace economy
