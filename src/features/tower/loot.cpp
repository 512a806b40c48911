/*
 * Books a climb's loot and then shows it. `ClaimLoot` makes all grants and runs the caller's mark
 * inside one joint save, and returns what was granted; `ShowLoot` afterwards only syncs the
 * displayed balances and opens the popups one by one. Ordinary and special items are granted as
 * they are, while jackpot parts are turned into jackpots and chests into their contents. Balances
 * are read with the payments under way included, since later steps build on earlier ones of the
 * same save.
 */
#include "features/tower/loot.h"

#include <algorithm>

#include "contracts/economy/game_feature.h"
#include "contracts/economy/inventory_service.h"
#include "contracts/economy/item_kinds.h"
#include "features/card_backs/card_back_service.h"
#include "features/tower/tower_model.h"
#include "framework/persistence/save_together.h"
#include "rewards/popup/claim_and_show.h"
#include "ui/localization/localization.h"

namespace tower {
namespace {

using economy::Granted;
using economy::noMark;
using economy::RewardBundle;
using economy::RewardType;
using economy::SingleReward;
using rules::InventoryItem;
using rules::ItemType;
using Context = rules::ItemTransactionContext;
using Loot = std::vector<SingleReward>;

constexpr ItemType partItem = ItemType::DeredIrUravediJackpotPart;

int64_t AmountIn(const Loot& loot, RewardType type) {
  // Reads the first entry only, so the loot must hold a type at most once for the amount to be
  // complete.
  const auto found = std::ranges::find(loot, type, &SingleReward::type);
  return found == loot.end() ? 0 : found->amount;
}

// These have a show of their own after their popup.
bool IsSpecial(ItemType type) {
  return economy::IsCardBackPart(type) || economy::IsCollectionsCardPack(type) || economy::IsStickerPack(type);
}

// A payment cannot spend what it grants, so only the difference is booked.
void SetBalance(ItemType type, int64_t balance, const Context& context) {
  const int64_t change = balance - economy::BalanceAfterPayments(type);
  if (change > 0) economy::Deposit({{type, change}}, context, noMark);
  if (change < 0) std::ignore = economy::Spend({{type, -change}}, context, noMark);
}

Granted GrantItems(const Loot& loot, bool special, const Context& context) {
  RewardBundle bundle;
  for (const SingleReward& reward : loot) {
    const InventoryItem item = ToItem(reward);
    // Chests and parts are left out of both passes, because `ClaimLoot` books them itself. Any
    // other item lands in exactly one of the two bundles.
    if (!economy::IsChest(reward.type) && item.Type != partItem && IsSpecial(item.Type) == special) {
      bundle.Rewards.push_back(item);
    }
  }
  return economy::GrantToShow(bundle, context, noMark);
}

// Answers how many jackpots they have made.
int64_t AddParts(int64_t found, int32_t partsTotal, const Context& context) {
  // With 7 parts held, 5 found and 10 to a jackpot, the balance becomes 2 and the answer is 1.
  // `partsTotal` must not be zero.
  const int64_t parts = economy::BalanceAfterPayments(partItem) + found;
  SetBalance(partItem, parts % partsTotal, context);
  return parts / partsTotal;
}

// Of two jackpots in one loot the second would not yet know that the first has brought the card back.
void ExchangeCardBacksUnderWay(RewardBundle::Items& items) {
  for (InventoryItem& item : items) {
    // A balance that is higher with payments than without means that an earlier grant of this card
    // back has not landed yet.
    if (economy::IsCardBack(item.Type) &&
        economy::BalanceAfterPayments(item.Type) > Services::Inventory().Item(item.Type).RealBalance()) {
      item = ToItem(Services::CardBacks().CardBackReplacementReward());
    }
  }
}

Granted OpenChest(const DeredIrUravediModel& tower, RewardType type, const Context& context) {
  auto chest = RewardBundle::CreateBundle(economy::ToChestType(economy::ToItemType(type)), tower.GetChestItems(type));
  // Must come before the grant, or the chest's own card back would count as already under way.
  ExchangeCardBacksUnderWay(chest.Rewards);
  return economy::GrantToShow(chest, context, noMark);
}

}  // namespace

ClaimedLoot ClaimLoot(const DeredIrUravediModel& tower, const Loot& loot, const Context& context,
                      const economy::Mark& mark) {
  ClaimedLoot claimed;
  framework::SaveTogether([&] {
    // Braces evaluate from left to right, so the ordinary items are granted first and stand at the
    // front, where the parts are added below.
    claimed.items = {GrantItems(loot, false, context), GrantItems(loot, true, context)};
    const int64_t parts = AmountIn(loot, RewardType::DeredIrUravediJackpotPart);
    // For the popup only; the balance of the parts is booked by `AddParts`.
    if (parts > 0) claimed.items.front().rewards.Rewards.push_back({partItem, parts});
    const int64_t madeJackpots = AddParts(parts, tower.Config().PartsTotal(), context);

    for (const RewardType type : chestTypes) {
      const ItemType item = economy::ToItemType(type);
      const int64_t found = AmountIn(loot, type);
      const int64_t kept =
          economy::BalanceAfterPayments(item) + (type == RewardType::DeredIrUravediJackpot ? madeJackpots : 0);
      // Finding a chest also opens those kept earlier: 2 held and 1 found open 3 and leave 0. With
      // none found, the kept ones stay in the balance.
      const int64_t opened = found > 0 ? kept + found : 0;
      SetBalance(item, kept + found - opened, context);
      for (int64_t count = 0; count < opened; ++count) claimed.chests.push_back(OpenChest(tower, type, context));
    }
    // Inside the joint save, so the caller's record changes together with the grants.
    mark();
  });
  return claimed;
}

base::Task<> ShowLoot(std::shared_ptr<const DeredIrUravediModel> tower, ClaimedLoot claimed) {
  constexpr auto feature = economy::GameFeature::DeredIrUravedi;
  // `ClaimLoot` changed these two balances without a popup of their own, so the displayed numbers
  // catch up here.
  Services::Inventory().Item(partItem).SyncRealAndVisualizedBalance();
  Services::Inventory().Item(ItemType::DeredIrUravediJackpot).SyncRealAndVisualizedBalance();

  for (Granted& items : claimed.items) {
    rewards::RewardsPopupOptions options{.templet = tower->UI().rewardPopup};
    if (tower->IsExpired()) options.customTitleKey = "Meta.TOF.Ended";
    const rewards::ShownReward shown = rewards::Show(feature, std::move(items), options);
    // Waits for the popup to close before the next opens, so special items follow the ordinary
    // ones and chests come last.
    co_await shown.Closed();
  }
  for (Granted& chest : claimed.chests) {
    rewards::RewardsPopupOptions options{.customTitleKey = "Meta.TOF.WinPopup.Title"};
    if (chest.rewards.ChestType == economy::ChestType::DeredIrUravediJackpot) {
      options.rewardDescription = ui::Localization::Get("Meta.TOF.WinPopup.Subtitle").Value;
    }
    const rewards::ShownReward shown = rewards::Show(feature, std::move(chest), options);
    co_await shown.Closed();
  }
}

}  // namespace tower
