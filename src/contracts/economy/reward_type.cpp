/*
 * Maps reward kinds to inventory item types and back, and answers which group a reward belongs to.
 * Two lookup tables are built together on first use: a reward takes its item from the renamed list
 * or, failing that, from the item type with the same name. The TryTo functions read these tables
 * and return nothing on a miss, and ToItemType and ToRewardType add a warning and a fallback to
 * coins on top of them.
 */
#include "contracts/economy/reward_type.h"

#include <fmt/core.h>

#include <unordered_map>

#include "contracts/economy/item_kinds.h"
#include "framework/logging.h"

namespace economy {
namespace {

using rules::ItemType;

// Every other reward has the name of its item.
const std::unordered_map<RewardType, ItemType> renamed = {
    {RewardType::WildCards, ItemType::WildCard},
    {RewardType::Energy, ItemType::Lightning},
    {RewardType::BlackCardsQuest, ItemType::QuestProgressionBlackCards},
    {RewardType::RedCardsQuest, ItemType::QuestProgressionRedCards},
    {RewardType::AnyCardQuest, ItemType::QuestProgressionAnyCard},
    {RewardType::StreaksQuest, ItemType::QuestProgressionStreaks},
    {RewardType::Lollipops, ItemType::Lollipop},
    {RewardType::PiggyBankCoins, ItemType::Coins},
    {RewardType::ColorBombPreGameBoosterTLB, ItemType::ColorBombTLB},
    {RewardType::ColorBombPreGameBoosterTLB1, ItemType::ColorBombTLB1},
    {RewardType::ColorBombPreGameBoosterTLB2, ItemType::ColorBombTLB2},
    {RewardType::ColorBombPreGameBoosterTLB3, ItemType::ColorBombTLB3},
    {RewardType::UfoPreGameBoosterTLB, ItemType::UfoTLB},
    {RewardType::UfoPreGameBoosterTLB1, ItemType::UfoTLB1},
    {RewardType::UfoPreGameBoosterTLB2, ItemType::UfoTLB2},
    {RewardType::UfoPreGameBoosterTLB3, ItemType::UfoTLB3},
    {RewardType::Plus2PreGameBoosterTLB, ItemType::Plus2TLB},
    {RewardType::Plus2PreGameBoosterTLB1, ItemType::Plus2TLB1},
    {RewardType::Plus2PreGameBoosterTLB2, ItemType::Plus2TLB2},
    {RewardType::Plus2PreGameBoosterTLB3, ItemType::Plus2TLB3},
};

// Both directions are filled by one pass over the rewards, so every item in the second table comes
// from a pair in the first. A reward with neither a renamed entry nor a namesake is left out of
// both.
struct Mappings {
  std::unordered_map<RewardType, ItemType> items;
  std::unordered_map<ItemType, RewardType> rewards;

  Mappings() {
    for (RewardType reward : base::ValuesOf<RewardType>()) {
      // The explicit list is consulted first, so its entry wins even if an item with the reward's
      // own name exists.
      if (auto found = renamed.find(reward); found != renamed.end()) {
        Pair(reward, found->second);
      } else if (auto namesake = base::Parse<ItemType>(base::TextOf(reward))) {
        Pair(reward, *namesake);
      }
    }
  }

  // Where two rewards share an item, the item leads back to the first.
  void Pair(RewardType reward, ItemType item) {
    // emplace leaves an existing key untouched. Coins and PiggyBankCoins both pair with
    // ItemType::Coins; whichever ValuesOf yields first becomes the way back, and the later one is
    // ignored in this table only.
    items.emplace(reward, item);
    rewards.emplace(item, reward);
  }
};

// Built once, on the first call, and initialized by the language under a lock. That call must come
// after this file's globals are constructed, because the constructor reads renamed.
const Mappings& TheMappings() {
  static const Mappings mappings;
  return mappings;
}

// Both ends are included. The comparison is on enum numbers, so everything numbered between the
// ends matches, whatever its name.
bool IsBetween(RewardType type, RewardType first, RewardType last) {
  return type >= first && type <= last;
}

}  // namespace

std::optional<ItemType> TryToItemType(RewardType type) {
  const auto& items = TheMappings().items;
  const auto found = items.find(type);
  return found == items.end() ? std::nullopt : std::optional(found->second);
}

std::optional<RewardType> TryToRewardType(ItemType type) {
  const auto& rewards = TheMappings().rewards;
  const auto found = rewards.find(type);
  return found == rewards.end() ? std::nullopt : std::optional(found->second);
}

ItemType ToItemType(RewardType type) {
  if (const auto item = TryToItemType(type)) return *item;
  // A number outside the enum has no text, so the warning then shows an empty name.
  const std::string name = base::IsDefined(type) ? base::TextOf(type) : "";
  framework::Log::Warning(fmt::format("Missing ItemType for {}. Using Coins instead.", name));
  return ItemType::Coins;
}

RewardType ToRewardType(ItemType type) {
  if (const auto reward = TryToRewardType(type)) return *reward;
  const std::string name = base::IsDefined(type) ? "PellarDuvedodoz" + base::TextOf(type) : "";
  framework::Log::Warning(fmt::format("Missing RewardType for {}. Using Coins instead.", name));
  return RewardType::Coins;
}

bool RewardedImmediatelyAfterLevelWin(RewardType type) {
  switch (type) {
    case RewardType::Coins:
    case RewardType::Stars:
    case RewardType::Energy:
    case RewardType::DiggingSpoon:
    case RewardType::Dices:
    case RewardType::VuDaZuzuroTokens:
    case RewardType::ZuradiZorodJigsawToken:
      return true;
    default:
      // Picks the RewardType overload declared in reward_type.h, not the ItemType one from
      // item_kinds.h. New kinds land here and answer false unless they are listed above or fall
      // within the sticker pack range.
      return IsStickerPack(type);
  }
}

bool IsCollectionsCardPack(RewardType type) {
  return IsBetween(type, RewardType::CollectionsCardPackRarity1, RewardType::CollectionsCardPackRarity3);
}

bool IsStickerPack(RewardType type) {
  return IsBetween(type, RewardType::StickerPack01, RewardType::StickerPack05);
}

bool IsCoins(RewardType type) {
  return type == RewardType::Coins || type == RewardType::ScaledCoins || type == RewardType::ShopScaledCoins;
}

}  // namespace economy
