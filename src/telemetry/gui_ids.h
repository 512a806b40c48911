#pragma once
// The numbers of the analytics schema. The backend knows them, so none may change. Some names share a number.

#include "base/enum.h"
#include "telemetry/gui_ids_fwd.h"

namespace telemetry {

// clang-format off
ENUM(PellarDuvedodozGuiPlaces,
     NoTracking = 0, MetaScreen = 3, CoreScreen = 4, TaskPopUp = 54000, PostcardCarouselPopUp = 54001,
     CoinsCooldownPopUp = 54002, TeamsPopUp = 54003, TournamentPopUp = 54004, SettingsPopup = 43,
     SettingsInGamePopup = 42, PlayPopup = 13, LosePopup = 18, LevelWin = 15, EndOfContentPopup = 52,
     ToolTipPopUp = 54005, StreakPopup = 54006, OutOfCoinsPopUp = 54009, CollectionPopUp = 54011,
     CollectionSetPopUp = 54012, CollectionCardPopUp = 54013, ActualRewardsPopup = 54007, CalendarPopUp = 54008,
     RewardsPopup = 54007, QuestEventPopUp = 54010, EpisodeRaceStartPopup = 54014, EpisodeRacePopup = 54015,
     OnFireInfoPopup = 54016, ShopPopup = 54017, ConversionOfferPopup = 54018, PurchaseErrorPopup = 27,
     PurchaseSuccessPopup = 28, SeasonPassTutorial = 54020, SeasonPassPopup = 54021, PiggyBankPopup = 54019,
     TugOfWarStartPopUp = 54022, TugOfWarScreen = 54023, EndOfContentStartPopUp = 54024, EndOfContentScreen = 54025,
     DiggingEventScreen = 54026, DiggingEventInfo = 54027, ExtendedDiggingEventScreen = 54103, CardBackPopup = 54028,
     CardBackInfoPopup = 54029, HardLevelOfferPopUp = 54030, CascadingOfferScreen = 54031, CustomRewardPopup = 54032,
     TeamsScreen = 54033, BubblegumEventPopup = 54034, BubblegumEventScreen = 54035, BubblegumEventInfoScreen = 54036,
     BubblegumEventWinPopup = 54037, FriendOMeterInfoPopUp = 54038, FriendOMeterPopUp = 54039,
     FriendOMeterRewardsPopUp = 54040, EpisodeChaseStartPopup = 54041, EpisodeChasePopup = 54042,
     EpisodeChaseRewardPopup = 54043, CoinRefillTutorial = 54046, BetupTutorial = 54044, BetupInfoPopup = 54045,
     GenericOfferPopup = 54047, DiceEventScreen = 54048, DiceEventTutorial = 54049, DiceEventInfoPopup = 54050,
     Offer1PlusXPopup = 54051, VuDaZuzuroScreen = 54052, VuDaZuzuroInfo = 54053, GlobeTrottingTutorial = 54054,
     GlobeTrottingInfo = 54055, GlobeTrotting = 54056, ExtendedGlobeTrotting = 54104, CatchTheTrollTutorial = 54059,
     CatchTheTrollInfo = 54060, DeredIrUravediIntro = 54061, DeredIrUravediScene = 54062,
     DeredIrUravediInfoPopup = 54063, DeredIrUravediExitPopup = 54064, DeredIrUravediLosePopup = 54065,
     DeredIrUravediTutorial = 54066, DeredIrUravediPurchase = 54067, MyProfileScreen = 54057,
     TheirProfileScreen = 54058, SeasonPassLastChance = 54068, AllCollectionsPopUp = 54069,
     WeeklyChallengePopUp = 54070, OfferBuyThemAllPopup = 54071, OfferBazaarPopup = 54072, OfferSMLPopup = 54073,
     RavUriroTournamentMainPopup = 54081, StickerCollectionTutorial = 54074, StickerCollectionIntroPopup = 54075,
     StickerCollectionMainPopup = 54076, StickerCollectionSetPopup = 54077, StickerCollectionInfoPopup = 54078,
     StickerCollectionChestPopup = 54079, OnFireTutorial = 54080, WeeklyLeaguesPopup = 54082,
     WeeklyLeaguesEndedPopup = 54083, DailyTasksPopup = 54087, DailyTasksWidget = 54092,
     DailyTasksEventEndedPopup = 54091, DailyTasksPhaseCompletedPopup = 54088,
     DailyTasksTaskCompletedFeedback = 54093, DailyTasksRewardToast = 54094, ZuradiZorodAllPuzzlesScreen = 54095,
     ZuradiZorodPuzzleScreen = 54096, ZuradiZorodInfoPopup = 54097, ZuradiZorodFreebiScreen = 54098,
     ZuradiZorodTutorial = 54099, TreatTrailPopup = 54100, TreatTrailTutorial = 54101, TreatTrailInfoPopup = 54102)

ENUM(PellarDuvedodozGuiElements,
     TasksButton = 54000, PostcardCarouselButton = 54001, FreeCoinsRewardButton = 54002, TeamsButton = 54003,
     TournamentButton = 54004, CloseButton = 2, NavigationRight = 56, NavigationLeft = 55, SettingsButton = 48,
     SoundOnButton = 7, SoundOffButton = 8, MusicOnButton = 9, MusicOffButton = 10, VoiceOverOnButton = 54017,
     VoiceOverOffButton = 54018, PlayButton = 19, MenuButton = 92, QuitButton = 29, BackButton = 52, OpenButton = 71,
     CollectRewardsButton = 53014, AcceptButton = 1, EventButton = 46, StreakPopupButton = 52021,
     StreakPopupCloseButton = 52022, ContinueButton = 28, ToolTip = 54005, SkipButton = 97, ClaimButton = 67,
     ScreenTap = 65, Calendar = 54006, MusicButton = 54007, CollectionButton = 54008, CollectionSet = 54009,
     CollectionCard = 54010, FingerScroll = 54011, QuestEventsButton = 54012, StartButton = 96,
     EpisodeRaceMetaButton = 54013, ConfirmButton = 58, TryAgainButton = 25, OnFireInfoButton = 54014,
     ShopButton = 54015, ShopFreeGiftButton = 54016, ShowButton = 42, BuyButton = 30, SeasonPassMetaButton = 54019,
     TugOfWarMetaButton = 54020, PiggyBankButton = 54021, EndOfContent = 54022, HapticsOnButton = 72,
     HapticsOffButton = 73, CardBackMetaIcon = 54024, CardBack = 54026, NavigationButton = 54025, EquipButton = 54027,
     DiggingEvent = 54023, ConversionOffer = 54028, CascadingOffer = 54029, InfoButton = 92, BubblegumEvent = 54030,
     InviteButton = 4, BetupButton = 54031, GenericOfferButton = 54032, DiceMetaWidget = 54033,
     DiceRollButton = 54034, DiceAutoRollButton = 54060, DiceStopAutoRollButton = 54061, Offer1PlusXButton = 54035,
     FreeItemButton = 54036, VuDaZuzuro = 54037, LowButton = 54037, HighButton = 54037, GlobeTrotting = 54040,
     PlayerProfileButton = 54041, EditAvatarButton = 54042, EditNameButton = 54043, ProfileAvatarButton = 54044,
     TheirProfileButton = 54045, MakeLeaderButton = 54046, KickFromTeamButton = 54047, MyTeamButton = 54048,
     LeaveTeamButton = 54049, AllCollectionsButton = 54050, WeeklyChallengeButton = 54051,
     OfferBuyThemAllButton = 54052, OfferBazaarButton = 54053, OfferSMLButton = 54054,
     StickerCollectionChestButton = 54055, StickerCollectionSet = 54056, StickerCollectionSticker = 54057,
     StickerCollectionWidget = 54058, WeeklyLeaguesButton = 54059, DailyTasksButton = 54072,
     DailyTasksTaskCard_1 = 54064, DailyTasksTaskCard_2 = 54065, DailyTasksTaskCard_3 = 54066,
     DailyTasksClaimButton_1 = 54067, DailyTasksClaimButton_2 = 54068, DailyTasksClaimButton_3 = 54069,
     DailyTasksRewardBarInfo = 54071, ZuradiZorodPuzzleButton = 54073, ZuradiZorodAllPuzzlesButton = 54074,
     ZuradiZorodFreebiClaimButton = 54075, ZuradiZorodWidgetButton = 54076, TreatTrailWidgetButton = 54077,
     TreatTrailDayButton = 54078, ForeshadowingTooltip = 54079)
// clang-format on

ENUM(OstrelGameFeatures, GameTypeRegular = 40002, GameTypeBonus = 40003)

}  // namespace telemetry
