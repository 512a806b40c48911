/*
 * Translates between chests, inventory items and rewards, and finds the localization key of a
 * chest's name. One table of pairs serves both directions: it is searched by item or by chest, and
 * the first matching row wins. Rewards have no column of their own and are turned into items
 * first. Names come from a separate switch, so a chest can have a name without an item, or an item
 * without a name.
 */
#include "contracts/economy/chest_type.h"

#include <algorithm>

#include "base/errors.h"

namespace economy {
namespace {

using rules::ItemType;

struct ChestItem {
  ItemType item;
  ChestType chest;
};

// An item that stands here twice opens as the first of its chests.
constexpr ChestItem chestItems[] = {
    {ItemType::SmallDailyChest, ChestType::SmallDailyChest},
    {ItemType::BigDailyChest, ChestType::BigDailyChest},
    {ItemType::TournamentsFirstPlaceChest, ChestType::TournamentsFirstPlaceChest},
    {ItemType::TournamentsSecondPlaceChest, ChestType::TournamentsSecondPlaceChest},
    {ItemType::TournamentsThirdPlaceChest, ChestType::TournamentsThirdPlaceChest},
    {ItemType::DiggingEventChestStage1, ChestType::DiggingEventChestStage1},
    {ItemType::DiggingEventChestStage2, ChestType::DiggingEventChestStage2},
    {ItemType::DiggingEventChestStage3, ChestType::DiggingEventChestStage3},
    {ItemType::DiggingEventChestStage4, ChestType::DiggingEventChestStage4},
    {ItemType::DiggingEventChestStage5, ChestType::DiggingEventChestStage5},
    {ItemType::SmallQuestChest, ChestType::SmallQuestChest},
    {ItemType::SmallDailyChest, ChestType::SeasonPassSmallChest},
    {ItemType::MediumDailyChest, ChestType::SeasonPassMediumChest},
    {ItemType::BigDailyChest, ChestType::SeasonPassBigChest},
    {ItemType::DeredIrUravediJackpot, ChestType::DeredIrUravediJackpot},
    {ItemType::DeredIrUravediChest1, ChestType::DeredIrUravediChest1},
    {ItemType::DeredIrUravediChest2, ChestType::DeredIrUravediChest2},
    {ItemType::DeredIrUravediChest3, ChestType::DeredIrUravediChest3},
    {ItemType::StickerTokenChest01, ChestType::StickerTokenChest01},
    {ItemType::StickerTokenChest02, ChestType::StickerTokenChest02},
    {ItemType::StickerTokenChest03, ChestType::StickerTokenChest03},
};

// Searches either column, picked by a member pointer whose type must match the key. It returns a
// reference into the constant table, which stays valid for the whole run.
template <class Key>
const ChestItem& RowOf(Key key, Key ChestItem::* column) {
  const auto* row = std::ranges::find(chestItems, key, column);
  // No match is an error here, so callers that are unsure of an item ask IsChest first.
  if (row == std::end(chestItems)) {
    throw base::InvalidOperationError("No chest item matches " + base::TextOf(key));
  }
  return *row;
}

}  // namespace

// Looks only at the item column, and answers false where ToChestType would throw.
bool IsChest(ItemType type) {
  return std::ranges::find(chestItems, type, &ChestItem::item) != std::end(chestItems);
}

bool IsChest(const rules::InventoryItem& item) {
  return IsChest(item.Type);
}

bool IsChest(RewardType type) {
  return IsChest(ToItemType(type));
}

// SmallDailyChest stands in two rows, and the earlier one makes it ChestType::SmallDailyChest, not
// SeasonPassSmallChest. Moving the rows would change that answer. MediumDailyChest has a single
// row and becomes SeasonPassMediumChest.
ChestType ToChestType(ItemType type) {
  return RowOf(type, &ChestItem::item).chest;
}

ChestType ToChestType(RewardType type) {
  return ToChestType(ToItemType(type));
}

// The way back may not lead to the same chest: SeasonPassBigChest gives the item BigDailyChest,
// which ToChestType turns into ChestType::BigDailyChest. Chests without a row, such as
// EpisodeRaceTier1Chest, throw.
ItemType ToItemType(ChestType type) {
  return RowOf(type, &ChestItem::chest).item;
}

rules::InventoryItem ToItem(ChestType type) {
  return {ToItemType(type), 0};
}

// Chests of the same rank share a key, so three episode race tiers all read as the first place
// chest. The views point at literals and never dangle.
static std::string_view NameKeyOf(ChestType type) {
  switch (type) {
    case ChestType::SmallDailyChest:
    case ChestType::SmallQuestChest:
      return "Chests.SmallDailyChest.Name";
    case ChestType::BigDailyChest:
      return "Chests.BigDailyChest.Name";
    case ChestType::TournamentsFirstPlaceChest:
    case ChestType::EpisodeRaceTier1Chest:
    case ChestType::EpisodeRaceTier2Chest:
    case ChestType::EpisodeRaceTier3Chest:
    case ChestType::TugOfWarFirstPlaceChest:
    case ChestType::EndOfContentFirstPlaceChest:
    case ChestType::LeaderboardFirstPlaceChest:
      return "Chests.TournamentsFirstPlaceChest.Name";
    case ChestType::TournamentsSecondPlaceChest:
    case ChestType::TugOfWarSecondPlaceChest:
    case ChestType::EndOfContentSecondPlaceChest:
    case ChestType::LeaderboardSecondPlaceChest:
      return "Chests.TournamentsSecondPlaceChest.Name";
    case ChestType::TournamentsThirdPlaceChest:
    case ChestType::TugOfWarThirdPlaceChest:
    case ChestType::EndOfContentThirdPlaceChest:
    case ChestType::LeaderboardThirdPlaceChest:
      return "Chests.TournamentsThirdPlaceChest.Name";
    case ChestType::VuDaZuzuroChest:
      return "Meta.HiLoGame.TierReward.TextWon";
    case ChestType::CatchTheTrollChest:
      return "Meta.CatchTheTroll.ChestWon.Title";
    case ChestType::DeredIrUravediJackpot:
      return "Meta.TOF.IntroPopup.Title";
    // An empty view means that there is no name, and HasName relies on it. A new chest type falls
    // in here until it gets a case, and GetLocalizationKey then throws for it.
    default:
      return {};
  }
}

bool HasName(ChestType type) {
  return !NameKeyOf(type).empty();
}

std::string GetLocalizationKey(ChestType type) {
  if (!HasName(type)) throw base::ArgumentOutOfRangeError("itemType", base::TextOf(type) + " has no name.");
  return std::string(NameKeyOf(type));
}

}  // namespace economy
