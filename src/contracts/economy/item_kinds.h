#pragma once

#include <optional>
#include <vector>

#include "base/enum.h"
#include "contracts/economy/reward_type.h"
#include "rules/economy/item_type.h"

namespace economy {

ENUM(TimeLimitedBooster, NoBooster = 0, FreeEntry = 1, ColorBombPreGameBooster = 2, UfoPreGameBooster = 3,
     Plus2PreGameBooster = 4, CoinReward = 5);

// Nothing, and no warning, for a value that has no counterpart.
std::optional<rules::ItemType> TryToItemType(RewardType type);
std::optional<RewardType> TryToRewardType(rules::ItemType type);

bool IsCardBack(rules::ItemType type);
bool IsCardBackPart(rules::ItemType type);
bool IsCollectionsCardPack(rules::ItemType type);
bool IsStickerPack(rules::ItemType type);
bool IsCoinItemType(rules::ItemType type);
// Worth a number of coins that depends on the player's level.
bool IsScaledCoins(rules::ItemType type);
// The rewards service can grant it as it is, without resolving it first.
bool IsClaimableType(rules::ItemType type);
bool IsSingleReward(rules::ItemType type);

// NoBooster for an item that is none.
TimeLimitedBooster ToTimeLimitedBooster(rules::ItemType type);
bool IsTimeLimitedBooster(rules::ItemType type);
bool IsPreGameTimeLimitedBooster(rules::ItemType type);
bool IsPreGameTimeLimitedBooster(TimeLimitedBooster booster);
std::vector<rules::ItemType> GetAllItemsThatAreTLBs();
TimeLimitedBooster PreGameBoosterToTimeLimitedBooster(rules::ItemType type);
// An error for a kind that is not played before a game.
rules::ItemType TimeLimitedBoosterToPreGameBooster(TimeLimitedBooster booster);

}  // namespace economy
