/*
 * Sorts item types into kinds, such as card backs, packs, coins and time-limited boosters, and
 * maps boosters to their items and back. Three means are used: the text of an enum's name, a range
 * of enum values, and small tables. The broader questions are built from the narrower ones, so a
 * change to one kind also reaches IsClaimableType and IsSingleReward. Renaming or reordering enum
 * values can therefore change answers here.
 */
#include "contracts/economy/item_kinds.h"

#include <fmt/core.h>

#include <algorithm>
#include <array>

#include "base/errors.h"

namespace economy {
namespace {

using rules::ItemType;

// One row joins a kind of booster with the item used before a game and its four time-limited
// items. A kind without such a pre-game item has None there, as CoinReward does.
struct BoosterItems {
  TimeLimitedBooster kind;
  ItemType preGame;
  std::array<ItemType, 4> timeLimited;
};

constexpr BoosterItems boosters[] = {
    {TimeLimitedBooster::FreeEntry,
     ItemType::FreeEntry,
     {ItemType::FreeEntryTLB1, ItemType::FreeEntryTLB2, ItemType::FreeEntryTLB3, ItemType::FreeEntryTLB}},
    {TimeLimitedBooster::ColorBombPreGameBooster,
     ItemType::ColorBombPreGameBooster,
     {ItemType::ColorBombTLB1, ItemType::ColorBombTLB2, ItemType::ColorBombTLB3, ItemType::ColorBombTLB}},
    {TimeLimitedBooster::UfoPreGameBooster,
     ItemType::UfoPreGameBooster,
     {ItemType::UfoTLB1, ItemType::UfoTLB2, ItemType::UfoTLB3, ItemType::UfoTLB}},
    {TimeLimitedBooster::Plus2PreGameBooster,
     ItemType::Plus2PreGameBooster,
     {ItemType::Plus2TLB1, ItemType::Plus2TLB2, ItemType::Plus2TLB3, ItemType::Plus2TLB}},
    {TimeLimitedBooster::CoinReward,
     ItemType::None,
     {ItemType::CoinRewardTLB1, ItemType::CoinRewardTLB2, ItemType::CoinRewardTLB3, ItemType::CoinRewardTLB}},
};

constexpr ItemType plainClaimables[] = {
    ItemType::Lightning,
    ItemType::Coins,
    ItemType::WildCard,
    ItemType::ExtraCards,
    ItemType::Undo,
    ItemType::FreeEntry,
    ItemType::UfoPreGameBooster,
    ItemType::ColorBombPreGameBooster,
    ItemType::SeasonPassPremiumTicket,
    ItemType::Lollipop,
    ItemType::DiggingSpoon,
    ItemType::Dices,
    ItemType::Plus2PreGameBooster,
    ItemType::VuDaZuzuroTokens,
    ItemType::DeredIrUravediTicket,
    ItemType::DeredIrUravediJackpotPart,
    ItemType::ZuradiZorodJigsawToken,
};

bool IsAmong(const auto& types, ItemType type) {
  return std::ranges::find(types, type) != std::end(types);
}

}  // namespace

// Card backs were numbered in many runs as they were added; only their names are regular.
bool IsCardBack(ItemType type) {
  // Names of parts begin with "CardBack" as well, so they have to be excluded for the two kinds to
  // stay apart.
  return base::TextOf(type).starts_with("CardBack") && !IsCardBackPart(type);
}

bool IsCardBackPart(ItemType type) {
  return base::TextOf(type).starts_with("CardBackPart");
}

bool IsCollectionsCardPack(ItemType type) {
  // Compares enum values, both ends included, so an item numbered between these two counts as a
  // card pack too.
  return type >= ItemType::CollectionsCardPack2Stars && type <= ItemType::CollectionsCardPackJumbo;
}

bool IsStickerPack(ItemType type) {
  return type >= ItemType::StickerPack01 && type <= ItemType::StickerPack05;
}

bool IsCoinItemType(ItemType type) {
  return type == ItemType::Coins || IsScaledCoins(type);
}

bool IsScaledCoins(ItemType type) {
  return type == ItemType::ScaledCoins || type == ItemType::ShopScaledCoins;
}

bool IsClaimableType(ItemType type) {
  // Coins are claimable through the plain list, but scaled coins are in none of these kinds;
  // IsSingleReward adds them.
  return IsAmong(plainClaimables, type) || IsCardBack(type) || IsCardBackPart(type) || IsStickerPack(type) ||
         IsCollectionsCardPack(type) || IsTimeLimitedBooster(type);
}

bool IsSingleReward(ItemType type) {
  return IsScaledCoins(type) || IsClaimableType(type);
}

// Searches only the time-limited items: UfoTLB2 gives UfoPreGameBooster, while the plain item
// UfoPreGameBooster gives NoBooster.
TimeLimitedBooster ToTimeLimitedBooster(ItemType type) {
  for (const BoosterItems& booster : boosters) {
    if (IsAmong(booster.timeLimited, type)) return booster.kind;
  }
  return TimeLimitedBooster::NoBooster;
}

bool IsTimeLimitedBooster(ItemType type) {
  return ToTimeLimitedBooster(type) != TimeLimitedBooster::NoBooster;
}

bool IsPreGameTimeLimitedBooster(ItemType type) {
  return IsPreGameTimeLimitedBooster(ToTimeLimitedBooster(type));
}

bool IsPreGameTimeLimitedBooster(TimeLimitedBooster booster) {
  // Relies on the order of the enum, so a kind placed between these two becomes a pre-game booster
  // and needs a row in the table with its item.
  return booster >= TimeLimitedBooster::FreeEntry && booster <= TimeLimitedBooster::Plus2PreGameBooster;
}

std::vector<ItemType> GetAllItemsThatAreTLBs() {
  std::vector<ItemType> items;
  for (const BoosterItems& booster : boosters) {
    items.insert(items.end(), booster.timeLimited.begin(), booster.timeLimited.end());
  }
  // Rows put the unnumbered item last, so sorting makes the result follow the enum's values and
  // not the table's layout.
  std::ranges::sort(items);
  return items;
}

TimeLimitedBooster PreGameBoosterToTimeLimitedBooster(ItemType type) {
  for (const BoosterItems& booster : boosters) {
    // The item alone is not enough: None stands in the CoinReward row and would match it, so the
    // kind must be a pre-game one too.
    if (booster.preGame == type && IsPreGameTimeLimitedBooster(booster.kind)) return booster.kind;
  }
  return TimeLimitedBooster::NoBooster;
}

ItemType TimeLimitedBoosterToPreGameBooster(TimeLimitedBooster booster) {
  if (!IsPreGameTimeLimitedBooster(booster)) {
    throw base::ArgumentOutOfRangeError(
        "booster", fmt::format("TimeLimitedBooster {} does not map to an ItemType.", base::TextOf(booster)));
  }
  // The result of the search is used without a check for the end, which holds only while each kind
  // that passes the test above has a row.
  return std::ranges::find(boosters, booster, &BoosterItems::kind)->preGame;
}

}  // namespace economy
