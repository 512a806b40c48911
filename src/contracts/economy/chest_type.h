#pragma once

#include <string>

#include "base/enum.h"
#include "contracts/economy/reward_type.h"
#include "rules/economy/inventory_item.h"

namespace economy {

// clang-format off
ENUM(ChestType,
     SmallDailyChest = 0, BigDailyChest = 1, TournamentsFirstPlaceChest = 2,
     TournamentsSecondPlaceChest = 3, TournamentsThirdPlaceChest = 4, EpisodeRaceTier1Chest = 5,
     EpisodeRaceTier2Chest = 6, EpisodeRaceTier3Chest = 7, SeasonPassSmallChest = 8,
     SeasonPassMediumChest = 9, SeasonPassBigChest = 10, TugOfWarFirstPlaceChest = 11,
     TugOfWarSecondPlaceChest = 12, TugOfWarThirdPlaceChest = 13, EndOfContentFirstPlaceChest = 14,
     EndOfContentSecondPlaceChest = 15, EndOfContentThirdPlaceChest = 16,
     DiggingEventChestStage1 = 17, DiggingEventChestStage2 = 18, DiggingEventChestStage3 = 19,
     DiggingEventChestStage4 = 20, DiggingEventChestStage5 = 21, SmallQuestChest = 22,
     VuDaZuzuroChest = 23, CatchTheTrollChest = 24, DeredIrUravediJackpot = 25,
     DeredIrUravediChest1 = 26, DeredIrUravediChest2 = 27, DeredIrUravediChest3 = 28,
     LeaderboardFirstPlaceChest = 29, LeaderboardSecondPlaceChest = 30,
     LeaderboardThirdPlaceChest = 31, StickerTokenChest01 = 32, StickerTokenChest02 = 33,
     StickerTokenChest03 = 34);
// clang-format on

bool IsChest(rules::ItemType type);
bool IsChest(const rules::InventoryItem& item);
bool IsChest(RewardType type);

// Not every item is a chest and not every chest is an item: these fail where there is no match.
ChestType ToChestType(rules::ItemType type);
ChestType ToChestType(RewardType type);
rules::ItemType ToItemType(ChestType type);
rules::InventoryItem ToItem(ChestType type);

bool HasName(ChestType type);
// An error for the chests that have none.
std::string GetLocalizationKey(ChestType type);

}  // namespace economy
