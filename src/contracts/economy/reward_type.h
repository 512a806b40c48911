/*
 * Numbers the reward kinds and declares how a kind converts to and from rules::ItemType, with a
 * few predicates that pick out groups of kinds. Numbers follow the order of adding, so a family
 * can lie in several runs: CardBack1 to CardBack20 are 29 to 48, while CardBack21 starts again at
 * 84. A range test therefore suits only a family with consecutive numbers. Zero is Coins and None
 * is 116, so a zero-initialized RewardType reads as coins, not as nothing. The conversions here
 * put coins in place of a missing counterpart; TryToItemType and TryToRewardType in item_kinds.h
 * leave that choice to the caller.
 */
#pragma once

#include "base/enum.h"
#include "rules/economy/item_type.h"

namespace economy {

// Every kind of reward that settings, features and popups hand out. Files know the kinds by their
// names and by their numbers, so new ones are added at the end.
// clang-format off
ENUM(RewardType,
     Coins = 0, Stars = 1, WildCards = 2, Energy = 3, Undo = 4, ExtraCards = 5,
     BlackCardsQuest = 6, RedCardsQuest = 7, AnyCardQuest = 8, StreaksQuest = 9, FreeEntry = 10,
     ColorBombPreGameBooster = 11, UfoPreGameBooster = 12, CollectionsCardPackRarity1 = 13,
     CollectionsCardPackRarity2 = 14, CollectionsCardPackRarity3 = 15,
     CollectionsDuplicatePoints = 16, ScaledCoins = 17, CollectionsCardPack2Stars = 18,
     CollectionsCardPack3Stars = 19, CollectionsCardPack4Stars = 20,
     CollectionsCardPackJumbo = 21, SeasonPassPremiumTicket = 22, Lollipops = 23,
     SeasonPassPoints = 24, PiggyBankCoins = 25, TugOfWarJacks = 26, TugOfWarQueens = 27,
     TugOfWarKings = 28, CardBack1 = 29, CardBack2 = 30, CardBack3 = 31, CardBack4 = 32,
     CardBack5 = 33, CardBack6 = 34, CardBack7 = 35, CardBack8 = 36, CardBack9 = 37,
     CardBack10 = 38, CardBack11 = 39, CardBack12 = 40, CardBack13 = 41, CardBack14 = 42,
     CardBack15 = 43, CardBack16 = 44, CardBack17 = 45, CardBack18 = 46, CardBack19 = 47,
     CardBack20 = 48, CardBackPart1 = 49, CardBackPart2 = 50, CardBackPart3 = 51,
     CardBackPart4 = 52, CardBackPart5 = 53, CardBackPart6 = 54, CardBackPart7 = 55,
     CardBackPart8 = 56, CardBackPart9 = 57, CardBackPart10 = 58, CardBackPart11 = 59,
     CardBackPart12 = 60, CardBackPart13 = 61, CardBackPart14 = 62, CardBackPart15 = 63,
     CardBackPart16 = 64, CardBackPart17 = 65, CardBackPart18 = 66, CardBackPart19 = 67,
     CardBackPart20 = 68, CardBackPartGeneric = 69, FreeEntryTLB1 = 70, FreeEntryTLB2 = 71,
     FreeEntryTLB3 = 72, ColorBombPreGameBoosterTLB1 = 73, ColorBombPreGameBoosterTLB2 = 74,
     ColorBombPreGameBoosterTLB3 = 75, UfoPreGameBoosterTLB1 = 76, UfoPreGameBoosterTLB2 = 77,
     UfoPreGameBoosterTLB3 = 78, CoinRewardTLB1 = 79, CoinRewardTLB2 = 80, CoinRewardTLB3 = 81,
     EndOfContentCrowns = 82, DiggingSpoon = 83, CardBack21 = 84, CardBack22 = 85,
     CardBack23 = 86, CardBack24 = 87, CardBack25 = 88, CardBackPart21 = 89, CardBackPart22 = 90,
     CardBackPart23 = 91, CardBackPart24 = 92, CardBackPart25 = 93, Bubblegum = 94,
     CardBack26 = 95, CardBack27 = 96, CardBack28 = 97, CardBack29 = 98, CardBack30 = 99,
     CardBack31 = 100, CardBack32 = 101, CardBack33 = 102, CardBack34 = 103, CardBack35 = 104,
     CardBackPart26 = 105, CardBackPart27 = 106, CardBackPart28 = 107, CardBackPart29 = 108,
     CardBackPart30 = 109, CardBackPart31 = 110, CardBackPart32 = 111, CardBackPart33 = 112,
     CardBackPart34 = 113, CardBackPart35 = 114, Dices = 115, None = 116,
     DicesRewardDoubler = 117, Plus2PreGameBooster = 118, Plus2PreGameBoosterTLB1 = 119,
     Plus2PreGameBoosterTLB2 = 120, Plus2PreGameBoosterTLB3 = 121, VuDaZuzuroTokens = 122,
     Passport = 123, CardBack36 = 124, CardBack37 = 125, CardBack38 = 126, CardBack39 = 127,
     CardBack40 = 128, CardBack41 = 129, CardBack42 = 130, CardBack43 = 131, CardBack44 = 132,
     CardBack45 = 133, CardBack46 = 134, CardBack47 = 135, CardBack48 = 136, CardBack49 = 137,
     CardBack50 = 138, CardBack51 = 139, CardBack52 = 140, CardBack53 = 141, CardBack54 = 142,
     CardBack55 = 143, CardBack56 = 144, CardBack57 = 145, CardBack58 = 146, CardBack59 = 147,
     CardBack60 = 148, CardBackPart36 = 149, CardBackPart37 = 150, CardBackPart38 = 151,
     CardBackPart39 = 152, CardBackPart40 = 153, CardBackPart41 = 154, CardBackPart42 = 155,
     CardBackPart43 = 156, CardBackPart44 = 157, CardBackPart45 = 158, CardBackPart46 = 159,
     CardBackPart47 = 160, CardBackPart48 = 161, CardBackPart49 = 162, CardBackPart50 = 163,
     CardBackPart51 = 164, CardBackPart52 = 165, CardBackPart53 = 166, CardBackPart54 = 167,
     CardBackPart55 = 168, CardBackPart56 = 169, CardBackPart57 = 170, CardBackPart58 = 171,
     CardBackPart59 = 172, CardBackPart60 = 173, DeredIrUravediTicket = 174,
     DeredIrUravediJackpotPart = 175, DeredIrUravediJackpot = 176, FreeEntryTLB = 177,
     ColorBombPreGameBoosterTLB = 178, UfoPreGameBoosterTLB = 179, Plus2PreGameBoosterTLB = 180,
     CoinRewardTLB = 181, CatchTheTrollChest = 182, CardBackPartMystery = 183,
     DeredIrUravediChest1 = 184, DeredIrUravediChest2 = 185, DeredIrUravediChest3 = 186,
     CardBack61 = 187, CardBack62 = 188, CardBack63 = 189, CardBack64 = 190, CardBack65 = 191,
     CardBack66 = 192, CardBack67 = 193, CardBack68 = 194, CardBack69 = 195, CardBack70 = 196,
     CardBack71 = 197, CardBack72 = 198, CardBack73 = 199, CardBack74 = 200, CardBack75 = 201,
     CardBack76 = 202, CardBack77 = 203, CardBack78 = 204, CardBack79 = 205, CardBack80 = 206,
     CardBack81 = 207, CardBack82 = 208, CardBack83 = 209, CardBack84 = 210, CardBack85 = 211,
     CardBack86 = 212, CardBack87 = 213, CardBack88 = 214, CardBack89 = 215, CardBack90 = 216,
     CardBack91 = 217, CardBack92 = 218, CardBack93 = 219, CardBack94 = 220, CardBack95 = 221,
     CardBack96 = 222, CardBack97 = 223, CardBack98 = 224, CardBack99 = 225, CardBack100 = 226,
     CardBackPart61 = 227, CardBackPart62 = 228, CardBackPart63 = 229, CardBackPart64 = 230,
     CardBackPart65 = 231, CardBackPart66 = 232, CardBackPart67 = 233, CardBackPart68 = 234,
     CardBackPart69 = 235, CardBackPart70 = 236, CardBackPart71 = 237, CardBackPart72 = 238,
     CardBackPart73 = 239, CardBackPart74 = 240, CardBackPart75 = 241, CardBackPart76 = 242,
     CardBackPart77 = 243, CardBackPart78 = 244, CardBackPart79 = 245, CardBackPart80 = 246,
     CardBackPart81 = 247, CardBackPart82 = 248, CardBackPart83 = 249, CardBackPart84 = 250,
     CardBackPart85 = 251, CardBackPart86 = 252, CardBackPart87 = 253, CardBackPart88 = 254,
     CardBackPart89 = 255, CardBackPart90 = 256, CardBackPart91 = 257, CardBackPart92 = 258,
     CardBackPart93 = 259, CardBackPart94 = 260, CardBackPart95 = 261, CardBackPart96 = 262,
     CardBackPart97 = 263, CardBackPart98 = 264, CardBackPart99 = 265, CardBackPart100 = 266,
     StickerPack01 = 267, StickerPack02 = 268, StickerPack03 = 269, StickerPack04 = 270,
     StickerPack05 = 271, StickerToken = 272, StickerTokenChest01 = 273,
     StickerTokenChest02 = 274, StickerTokenChest03 = 275, ShopScaledCoins = 276,
     RavUriroTournamentToken = 277, CardBack101 = 278, CardBack102 = 279, CardBack103 = 280,
     CardBack104 = 281, CardBack105 = 282, CardBack106 = 283, CardBack107 = 284,
     CardBack108 = 285, CardBack109 = 286, CardBack110 = 287, CardBack111 = 288,
     CardBack112 = 289, CardBack113 = 290, CardBack114 = 291, CardBack115 = 292,
     CardBack116 = 293, CardBack117 = 294, CardBack118 = 295, CardBack119 = 296,
     CardBack120 = 297, CardBack121 = 298, CardBack122 = 299, CardBack123 = 300,
     CardBack124 = 301, CardBack125 = 302, CardBack126 = 303, CardBack127 = 304,
     CardBack128 = 305, CardBack129 = 306, CardBack130 = 307, CardBackPart101 = 308,
     CardBackPart102 = 309, CardBackPart103 = 310, CardBackPart104 = 311, CardBackPart105 = 312,
     CardBackPart106 = 313, CardBackPart107 = 314, CardBackPart108 = 315, CardBackPart109 = 316,
     CardBackPart110 = 317, CardBackPart111 = 318, CardBackPart112 = 319, CardBackPart113 = 320,
     CardBackPart114 = 321, CardBackPart115 = 322, CardBackPart116 = 323, CardBackPart117 = 324,
     CardBackPart118 = 325, CardBackPart119 = 326, CardBackPart120 = 327, CardBackPart121 = 328,
     CardBackPart122 = 329, CardBackPart123 = 330, CardBackPart124 = 331, CardBackPart125 = 332,
     CardBackPart126 = 333, CardBackPart127 = 334, CardBackPart128 = 335, CardBackPart129 = 336,
     CardBackPart130 = 337, ZuradiZorodJigsawToken = 338, CardBack131 = 339, CardBack132 = 340,
     CardBack133 = 341, CardBack134 = 342, CardBack135 = 343, CardBack136 = 344,
     CardBack137 = 345, CardBack138 = 346, CardBack139 = 347, CardBack140 = 348,
     CardBack141 = 349, CardBack142 = 350, CardBack143 = 351, CardBack144 = 352,
     CardBack145 = 353, CardBack146 = 354, CardBack147 = 355, CardBack148 = 356,
     CardBack149 = 357, CardBack150 = 358, CardBackPart131 = 359, CardBackPart132 = 360,
     CardBackPart133 = 361, CardBackPart134 = 362, CardBackPart135 = 363, CardBackPart136 = 364,
     CardBackPart137 = 365, CardBackPart138 = 366, CardBackPart139 = 367, CardBackPart140 = 368,
     CardBackPart141 = 369, CardBackPart142 = 370, CardBackPart143 = 371, CardBackPart144 = 372,
     CardBackPart145 = 373, CardBackPart146 = 374, CardBackPart147 = 375, CardBackPart148 = 376,
     CardBackPart149 = 377, CardBackPart150 = 378);
// clang-format on

// Both give coins, with a warning, for a value that has no counterpart.
rules::ItemType ToItemType(RewardType type);
// Not a full inverse of ToItemType, because rewards can share an item: Coins and PiggyBankCoins
// both become ItemType::Coins, which leads back to just one of them. Code that needs the original
// kind must keep it and not rebuild it from the item. The result alone cannot show that a
// conversion failed, as real coins look the same. The fallback changes the kind but not the
// amount: CatalogItem::ToReward turns 5 of an item without a counterpart into 5 coins. Use
// TryToRewardType where that would be wrong.
RewardType ToRewardType(rules::ItemType type);

// The inventory gets these the moment a level is won, before any popup shows them.
bool RewardedImmediatelyAfterLevelWin(RewardType type);
// True for the numbers 13 to 15, CollectionsCardPackRarity1 to CollectionsCardPackRarity3, and for
// nothing else. CollectionsCardPack2Stars to CollectionsCardPackJumbo, 18 to 21, answer false. The
// test is a range over the enum numbers, so a pack added at the end of the enum is not picked up
// by itself. item_kinds.h declares a function of the same name for rules::ItemType; the argument's
// type decides which one is called, so converting a value first also changes which test it gets.
bool IsCollectionsCardPack(RewardType type);
// True for the numbers 267 to 271, StickerPack01 to StickerPack05. StickerToken follows directly
// at 272 and the StickerTokenChest kinds at 273 to 275, and they answer false, so the upper end
// must stay at the last pack. RewardedImmediatelyAfterLevelWin falls back on this test: a kind
// that is let in here also counts there as granted at the moment of the win.
bool IsStickerPack(RewardType type);
// The three kinds, Coins = 0, ScaledCoins = 17 and ShopScaledCoins = 276, lie far apart, so they
// are compared one by one. PiggyBankCoins answers false although ToItemType turns it into
// ItemType::Coins, so the answer can change if a reward is converted to an item and back. An item
// without a counterpart answers true once ToRewardType has replaced it by coins.
bool IsCoins(RewardType type);

}  // namespace economy
