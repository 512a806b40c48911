/*
 * Numbers the features and the kinds of transaction by which item changes are told apart.
 * GameFeature is already declared in the forward header with int32_t beneath it, so its definition
 * must keep that type. The two enums are separate: FreeIAPProduct is in both, as 50024 here and as
 * 302 among the transactions.
 */
#pragma once

#include "base/enum.h"
#include "contracts/economy/game_feature_fwd.h"

namespace economy {

// The part of the game on whose account items change hands or a popup is shown.
// clang-format off
ENUM(GameFeature,
     Tasks = 50000, FreeCoinWidget = 50001, LevelCost = 50002, GameRewards = 50003,
     EndLevelReward = 50004, BoosterPurchase = 50005, BoosterUsed = 50006,
     DailyLoginCalendar = 50007, QuestEvents = 50008, Collections = 50009, Tournament = 50010,
     EpisodeRaceTournament = 50011, Shop = 50012, OnFire = 50013, CollectionPoints = 50014,
     SeasonPass = 50015, PiggyBank = 50016, TugOfWar = 50017, CardBack = 50018,
     DiggingEvent = 50019, EndOfContent = 50020, TimeLimitedBooster = 50021, HardLevelOffer = 50022,
     CascadingOffer = 50023, FreeIAPProduct = 50024, Teams = 50025, BubblegumEvent = 50026,
     FriendOMeter = 50027, EpisodeChase = 50028, DiceRoll = 50029, GenericOffer = 50030,
     Offer1PlusX = 50031, VuDaZuzuro = 50032, GlobeTrotting = 50033, Cheats = 50034,
     CatchTheTroll = 50035, DeredIrUravedi = 50036, StickerCollection = 50037,
     RavUriroTournament = 50038, WeeklyLeagues = 50039, DailyTasks = 50040, ZuradiZorod = 50041,
     TreatTrail = 50042);

// The numbers have gaps and none of them is 0, so a zero-initialized value matches no name; Unset
// is -1 and must be assigned.
ENUM(TransactionType,
     Unset = -1, RealMoneyPurchase = 300, FreeIAPProduct = 302, VirtualCurrencyPurchase = 303,
     UserCompensation = 18000, DailyLoginCalendarReward = 30006, ClientSideReward = 240000,
     ClientSideSpend = 240001);
// clang-format on

}  // namespace economy
