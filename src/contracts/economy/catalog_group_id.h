#pragma once

#include "base/enum.h"

namespace economy {

// The catalog knows each group by the name of its value.
// clang-format off
ENUM(CatalogGroupId,
     GameStartGroup = 0, UndoGroup = 1, WildCardGroup = 2, EGPGroup = 3, UfoGroup = 4,
     ColorBombGroup = 5, TournamentRewardGroup = 6, PostcardRewardGroup = 7,
     EpisodeRaceRewardsTier1Group = 8, EpisodeRaceRewardsTier2Group = 9,
     EpisodeRaceRewardsTier3Group = 10, OnFireProductGroup = 11, PeriodicRewardGroup = 12,
     PQXStoreBundlePacks = 13, PQXStoreCoinPacks = 14, PQXStoreFeaturedPacks = 15,
     PQXStoreFreeGift = 16, PQXStoreSpecialOfferInShop = 17, PQXStoreBoosterPacks = 18,
     PQXConversionPackGroup = 19, PQXStoreSeasonPass = 20, SeasonPassGroup = 21,
     PiggyBankGroup = 22, LollipopGroup = 23, TugOfWarRewardGroup = 24,
     TugOfWarTeamRewardGroup = 25, ShopScaledCoinsGroup = 26, ColorBombTLBGroup = 27,
     FreeEntryTLBGroup = 28, UfoTLBGroup = 29, CoinRewardTLBGroup = 30,
     EOCTournamentRewardGroup = 31, DiggingEvent = 32, DiggingEventHardMode = 33,
     HardLevelOfferGroup = 34, CascadedOffering = 35, CardBackReplacementRewardGroup = 36,
     CardBackPartReplacementRewardGroup = 37, PQXStorePreRegistration = 38,
     TeamCreationCostGroup = 39, BankruptcyRecoveryBundleGroup = 40,
     BubblegumEventMilestoneProductGroup = 41, BubblegumEventRankRewardGroup = 42,
     EpisodeChaseRewardGroup = 43, TeamCoinRequestRewardGroup = 44,
     DiceRollMilestoneRewardGroup = 45, DiceRollTileRewardGroup = 46, PQXGenericOfferGroup = 47,
     Plus2Group = 48, Plus2TLBGroup = 49, TeamFeedSeasonPassGiftGroup = 50, VuDaZuzuroGroup = 51,
     GlobeTrotterMilestoneRewardGroup = 52, GlobeTrotterHardMilestoneRewardGroup = 53,
     CatchTheTrollGroup = 54, DeredIrUravediFloorGroup = 55, DeredIrUravediTrollGroup = 56,
     DeredIrUravediJackpotGroup = 57, DeredIrUravediTicketsGroup = 58, PQXStoreTokensUpsell = 59,
     PQXStoreSeasonPassCardBackSaleGroup = 60, TokenReplacementRewardGroup = 61,
     RavUriroTournamentGroup = 62, ZuradiZorodProductGroup = 63,
     LeaguesTournamentRewardGroup = 64, DailyTasksRewardGroup = 65,
     DailyTasksRewardGroupEarly = 66, TreatTrailMilestoneRewardGroup = 67,
     FreeRecoveryBundleGroup = 68);
// clang-format on

}  // namespace economy
