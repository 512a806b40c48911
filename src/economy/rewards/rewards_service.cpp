/*
 * Works out what a reward bundle shows and what it gives, books it into the inventory, and brings
 * back gifts the player has not seen. Every bundle goes through PreProcess first, where providers
 * may swap rewards, and is then resolved for display, resolved for claiming or granted. For each
 * step the first registered provider that can handle a type does so; without one the item is taken
 * as it is. Apart from that, RestoreRewards queues a flow for each owed gift when the player is at
 * home, with queuedGifts guarding against doubles.
 */
#include "economy/rewards/rewards_service.h"

#include <algorithm>

#include "base/json.h"
#include "base/numbers.h"
#include "base/run_reporting.h"
#include "contracts/economy/game_feature.h"
#include "contracts/economy/inventory_service.h"
#include "contracts/economy/item_kinds.h"
#include "contracts/economy/time_limited_boosters_service.h"
#include "economy/grants/unshown_gift.h"
#include "economy/home_events.h"
#include "economy/payments/payments.h"
#include "economy/player_level.h"
#include "economy/rewards/merging.h"
#include "economy/settings/rewards_settings.h"
#include "framework/flows/action_flow.h"

namespace economy {
namespace {

using rules::InventoryItem;
using rules::ItemTransactionContext;

RewardBundle ContentsOf(const InventoryItem& chest) {
  return Settings::RewardsSettings().GetRewards(ToChestType(chest.Type));
}

}  // namespace

class RewardsService::RestoreRewardsFlow final : public framework::ActionFlow {
 public:
  RestoreRewardsFlow(RewardsService& service, OwedReward note)
      : service(service), note(std::move(note)), gift(base::FromJson<UnshownGift>(this->note.details)) {}

 private:
  // Boosters begin to run when the player has seen them, or at the latest when the popup fails.
  base::Task<> Execute(base::CancelToken token) override {
    // Set up before the popup opens, so that the note is settled on every way out, also when
    // opening throws.
    const base::Subscription atTheEnd([this] { Settle(note, [this] { ActivateBoosters(); }); });
    const auto popup =
        ui::GenericGrantedRewardsPopupController::Open(gift.popupType, Items(), gift.customPopupPrefix.value_or(""));
    co_await popup->HideCompletion().WithCancellation(token);
  }

  // Gives the id back, so that a later visit home can queue the gift again. After a normal end the
  // id stays, and the gift is not queued twice.
  void OnSuspend() override { service.queuedGifts.erase(note.id); }

  RewardBundle::Items Items() const {
    RewardBundle::Items items;
    for (const SerializableItemWithQuantity& item : gift.items) items.push_back(item.ToItem());
    return items;
  }

  void ActivateBoosters() const {
    auto* boosters = Services::TryGetService<ITimeLimitedBoostersService>();
    const auto context = ItemTransactionContext::Builder()
                             .TransactionType(static_cast<int32_t>(TransactionType::UserCompensation))
                             .Build();
    for (const InventoryItem& item : Items()) {
      // Other items of the gift are passed over, and without a booster service nothing is
      // activated.
      if (boosters && IsTimeLimitedBooster(item.Type)) boosters->ActivateOrExtend(item, context);
    }
  }

  RewardsService& service;
  OwedReward note;
  UnshownGift gift;
};

base::Routine RewardsService::Initialize() {
  subscriptions += OnFocusAtHome(Services::EventBus(), [this] { RestoreRewards(); });
  subscriptions += OnArrivalAtHome(Services::EventBus(), [this] { RestoreRewards(); });
  isInitialized = true;
  co_return;
}

// Does nothing away from home, where the next arrival picks the notes up anyway.
void RewardsService::TryRestoreRewards() {
  if (IsAtHome()) RestoreRewards();
}

void RewardsService::RestoreRewards() {
  for (const OwedReward& note : AllOwed(UnshownGift::owedKind)) {
    // Focus and arrival can both ask for the same note; only the first gets a flow. The id is kept
    // even if queueing fails, so an unreadable note isn't tried again at each focus.
    if (!queuedGifts.insert(note.id).second) continue;
    // One whose details can't be read stays owed, and holds up no other.
    base::RunReporting([&] {
      Services::GetService<framework::IActionQueue>().Enqueue("RestoreRewards",
                                                              std::make_shared<RestoreRewardsFlow>(*this, note));
    });
  }
}

void RewardsService::AddProvider(IRewardProvider& provider) {
  // The order of registration is the order of precedence. Only the pointer is kept, so a provider
  // has to outlive its use here.
  if (std::ranges::find(providers, &provider) == providers.end()) providers.push_back(&provider);
}

// The caller passes the question to ask as a member function. Null means that nobody can, and
// callers then leave the reward unchanged.
IRewardProvider* RewardsService::FirstThat(bool (IRewardProvider::*can)(RewardType) const, RewardType type) const {
  for (IRewardProvider* provider : providers) {
    if ((provider->*can)(type)) return provider;
  }
  return nullptr;
}

SingleReward RewardsService::GetReplacedReward(const SingleReward& reward) const {
  IRewardProvider* provider = FirstThat(&IRewardProvider::CanReplaceReward, reward.type);
  return provider ? provider->ReplaceReward(reward) : reward;
}

RewardBundle RewardsService::PreProcess(const RewardBundle& bundle) const {
  RewardBundle result{bundle.ChestType};
  for (const InventoryItem& item : bundle.Rewards) {
    // A chest is kept closed here; its contents get their replacements when it is opened.
    if (IsChest(item)) {
      MergeInto(result.Rewards, {item});
      continue;
    }
    const SingleReward original = ToReward(item);
    const SingleReward replacement = GetReplacedReward(original);
    // Only a change of type is recorded. A provider that merely alters the amount leaves no entry.
    if (replacement.type != original.type) result.ReplacedRewards.AddReplacement(ToItem(original), ToItem(replacement));
    // A replacement can meet an item of its new type: 2 of one type and a reward replaced by 3 of
    // the same become a single item of 5.
    MergeInto(result.Rewards, {ToItem(replacement)});
  }
  return result;
}

RewardBundle RewardsService::ResolveToClaim(const RewardBundle& bundle, Level userLevelOrdinal) {
  const int32_t level = userLevelOrdinal ? *userLevelOrdinal : MainLevelOrdinal();
  RewardBundle result = PreProcess(bundle);
  // The exchange takes the list out, so the loop walks the old items while the resolved ones
  // gather in the emptied list.
  for (const InventoryItem& item : std::exchange(result.Rewards, {})) {
    MergeInto(result.Rewards, ResolveItemToClaim(item, level, result.ReplacedRewards));
  }
  return result;
}

RewardsService::Items RewardsService::ResolveItemToClaim(const InventoryItem& item, int32_t level,
                                                         InventoryItemReplacements& replacements) {
  // Opening goes through ResolveToClaim again, so a chest within a chest is opened too. The same
  // level is passed down, so the contents are resolved for the level asked for.
  if (IsChest(item)) return ResolveToClaim(PreProcess(ContentsOf(item)), level).Rewards;
  const SingleReward reward = ToReward(item);
  IRewardProvider* provider = FirstThat(&IRewardProvider::CanResolveToClaim, reward.type);
  return provider ? ToItemList(provider->ResolveToClaim(reward, level, replacements)) : Items{item};
}

SingleReward RewardsService::ResolveToDisplay(const SingleReward& reward) {
  const SingleReward replaced = GetReplacedReward(reward);
  IRewardProvider* provider = FirstThat(&IRewardProvider::CanResolveToDisplay, replaced.type);
  return provider ? provider->ResolveToDisplay(replaced, MainLevelOrdinal()) : replaced;
}

RewardBundle RewardsService::ResolveToDisplay(const RewardBundle& bundle, Level userLevelOrdinal, bool extractChest) {
  const int32_t level = userLevelOrdinal ? *userLevelOrdinal : MainLevelOrdinal();
  RewardBundle result{bundle.ChestType};
  // The temporary bundle lives until the loop ends because the loop binds directly to its member.
  // Unlike ResolveToClaim, this result carries no list of replacements.
  for (const InventoryItem& item : PreProcess(bundle).Rewards)
    MergeInto(result.Rewards, ResolveItemToDisplay(item, level, extractChest));
  return result;
}

RewardsService::Items RewardsService::ResolveItemToDisplay(const InventoryItem& item, int32_t level,
                                                           bool extractChest) {
  if (IsChest(item))
    return extractChest ? ResolveToDisplay(PreProcess(ContentsOf(item)), level, true).Rewards : Items{item};
  const SingleReward reward = ToReward(item);
  IRewardProvider* provider = FirstThat(&IRewardProvider::CanResolveToDisplay, reward.type);
  return {provider ? ToItem(provider->ResolveToDisplay(reward, level)) : item};
}

void RewardsService::Claim(const RewardBundle& bundle, const ItemTransactionContext& context,
                           bool doNotUpdateVisualRepresentation) {
  // Replacements are applied, but no chest is opened and no level is considered.
  Grant(PreProcess(bundle).Rewards, context, doNotUpdateVisualRepresentation);
}

std::vector<rules::InventoryReservationTicket> RewardsService::ReserveAndClaim(const RewardBundle& bundle,
                                                                               const ItemTransactionContext& context) {
  // Tickets and grant share the replaced list, so they agree: if 10 of one type became 5 of
  // another, the ticket is for those 5.
  const Items items = PreProcess(bundle).Rewards;
  std::vector<rules::InventoryReservationTicket> tickets;
  for (const InventoryItem& item : items) tickets.emplace_back(Services::Inventory(), item.Type, item.Amount);
  Grant(items, context, true);
  return tickets;
}

void RewardsService::Grant(const Items& items, const ItemTransactionContext& context, bool realBalanceOnly) const {
  // All types are checked before the first item is given. In a single loop, a bad third item would
  // throw with two already granted.
  for (const InventoryItem& item : items) {
    if (!IsClaimableType(item.Type))
      throw base::InvalidOperationError("Cannot claim rewards of type: " + base::TextOf(item.Type));
  }
  for (const InventoryItem& item : items) {
    const SingleReward reward = ToReward(item);
    if (IRewardProvider* provider = FirstThat(&IRewardProvider::CanClaim, reward.type)) {
      // Providers are not told about realBalanceOnly; the flag matters only for items that go
      // straight to the inventory.
      provider->Claim(context, reward);
    } else if (realBalanceOnly) {
      Services::Inventory().Item(item.Type).RealBalanceAdd(reward.amount, context);
    } else {
      Services::Inventory().Item(item.Type).Add(reward.amount, context);
    }
  }
}

}  // namespace economy
