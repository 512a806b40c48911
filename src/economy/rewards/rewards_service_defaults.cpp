/*
 * Supplies fallback bodies for IRewardProvider and the convenience overloads of IRewardsService. A
 * provider overrides the operations it supports; a call to one it left out logs an error and hands
 * back an empty result. The single-item overloads wrap the item in a bundle and forward to the
 * bundle versions, which leaves the implementing service just those to write.
 */
#include <fmt/core.h>

#include "base/object.h"
#include "contracts/economy/rewards_service.h"
#include "framework/logging.h"

namespace economy {
namespace {

void ReportMisuse(const IRewardProvider& provider, std::string_view operation) {
  framework::ConsoleLog::Error(fmt::format("[{}] Cannot be used to {}", provider.ProviderName(), operation));
}

// A chest also sets the chest type of the bundle and remains its one item; it is not opened here.
RewardBundle BundleOf(const rules::InventoryItem& item) {
  if (!IsChest(item)) return RewardBundle::CreateSingleItemBundle(item);
  return {ToChestType(item.Type), {item}};
}

}  // namespace

std::vector<SingleReward> IRewardProvider::ResolveToClaim(const SingleReward&, int32_t, InventoryItemReplacements&) {
  ReportMisuse(*this, "ResolveToClaim");
  return {};
}

SingleReward IRewardProvider::ResolveToDisplay(const SingleReward&, int32_t) {
  ReportMisuse(*this, "ResolveToDisplay");
  return {};
}

void IRewardProvider::Claim(const rules::ItemTransactionContext&, const SingleReward&) {
  ReportMisuse(*this, "Claim");
}

SingleReward IRewardProvider::ReplaceReward(const SingleReward&) {
  ReportMisuse(*this, "ReplaceRewards");
  return {};
}

std::string IRewardProvider::ProviderName() const {
  // Since the class is polymorphic, typeid(*this) yields the derived type, so the log names the
  // actual provider.
  return base::NameOf(typeid(*this));
}

RewardBundle IRewardsService::ResolveToClaim(const rules::InventoryItem& item, Level userLevelOrdinal) {
  return ResolveToClaim(BundleOf(item), userLevelOrdinal);
}

RewardBundle IRewardsService::ResolveToDisplay(const rules::InventoryItem& item, Level userLevelOrdinal,
                                               bool extractChest) {
  return ResolveToDisplay(BundleOf(item), userLevelOrdinal, extractChest);
}

RewardBundle IRewardsService::ResolveAndClaim(const rules::InventoryItem& item,
                                              const rules::ItemTransactionContext& context, Level userLevelOrdinal) {
  return ResolveAndClaim(BundleOf(item), context, userLevelOrdinal);
}

RewardBundle IRewardsService::ResolveAndClaim(const RewardBundle& bundle, const rules::ItemTransactionContext& context,
                                              Level userLevelOrdinal) {
  // Claim must get the resolved bundle, as unresolved types such as ScaledCoins are refused. The
  // same bundle is returned, so the caller sees exactly what was granted.
  RewardBundle resolved = ResolveToClaim(bundle, userLevelOrdinal);
  Claim(resolved, context);
  return resolved;
}

}  // namespace economy
