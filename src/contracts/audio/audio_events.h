/*
 * Gives code fixed identifiers for the sound events it fires directly, so that a call site doesn't
 * repeat a bare string. Each constant is an AudioCue that holds only a pointer to a literal; its
 * Trigger makes an AudioEventId of it and hands that to the audio service. Unlike a
 * SoundEventReference, a cue isn't compared with the known sounds on the way, so a mistyped
 * literal compiles and gets as far as the service. The constants are inline constexpr: all
 * includers share them, and they are ready before any dynamic initialization.
 */
#pragma once

#include "contracts/audio/audio_event_id.h"

// The cues that code triggers by itself: `audio::AudioEvents::CoinSpent.Trigger();`
// The names are those of assets/sounds/, odd spellings included.
namespace audio::AudioEvents {

// Dealing and playing cards
inline constexpr AudioCue FirstCardEntryAnimationStartedEvent{"PLAY_CARDS_FLYIN_IN_STOCK_PILE_LP"};
// Has the name of the start cue above with _END for _LP. Triggering one doesn't trigger the other;
// code that fires the start has to fire this as well.
inline constexpr AudioCue CardEntryAnimationFinished{"PLAY_CARDS_FLYIN_IN_STOCK_PILE_END"};
inline constexpr AudioCue TableauCardEntryAnimationStartedEvent{"PLAY_CARDS_FLYIN_IN_TABLEAU_LP"};
// Spelled FLYING where its start has FLYIN, so this name can't be had by swapping the ending, as
// it can for the stock pile.
inline constexpr AudioCue TableauCardEntryAnimationFinishedEvent{"PLAY_CARDS_FLYING_IN_TABLEAU_END"};
inline constexpr AudioCue CannotPlayACard{"PLAY_CARD_UNAVAILABLE_JUMP"};
inline constexpr AudioCue TutorialWrongMove{"PLAY_WRONG_MOVE_TUTORIAL"};
inline constexpr AudioCue CardClearedEvent{"PLAY_REGULAR_CARD_CLEARED"};
inline constexpr AudioCue CardInHoldClickedEvent{"PLAY_CARD_PUT_TO_HS"};
inline constexpr AudioCue CardUnHeldEvent{"PLAY_CARD_PUT_TO_HS_UNDO"};
// Uses PLAY_CARD_PLAYED and not the PUT_TO_HS name of its two neighbours, so a new sound for those
// leaves this one as it was.
inline constexpr AudioCue CardHeldEvent{"PLAY_CARD_PLAYED"};
inline constexpr AudioCue CardDrawnEvent{"PLAY_CARD_DRAWN"};
// An undo often adds _UNDO to the name of the action's sound, as here. It isn't a rule, so look
// the literal up before relying on it.
inline constexpr AudioCue UndoCardDrawn{"PLAY_CARD_DRAWN_UNDO"};
inline constexpr AudioCue MissedOpportunityToPlayCardEvent{"PLAY_CARD_MISSED_OPPORTUNITY"};
inline constexpr AudioCue TableauCardFlippedEvent{"PLAY_CARD_REVEALED"};
// Undoes CardClearedEvent, yet its name isn't built on PLAY_REGULAR_CARD_CLEARED but on the sound
// of CardHeldEvent.
inline constexpr AudioCue UndoRegularCardClearedEvent{"PLAY_CARD_PLAYED_UNDO"};
inline constexpr AudioCue CardsBoughtEvent{"PLAY_CARDS_BOUGHT_IN"};
inline constexpr AudioCue MoveUndone{"PLAY_MOVE_UNDONE"};
inline constexpr AudioCue CardConsumedFromDiscardPileEvent{"PLAY_CARD_FLY_OUT"};
// Shares its sound with WildcardPlayedEvent. The service gets the same event name from both, and
// since it drops a cue that was played a moment ago, one of them can silence the other when they
// fire close together.
inline constexpr AudioCue CardConsumedUndo{"PLAY_WILDCARD_PLAYED"};
inline constexpr AudioCue CardDiscarded{"PLAY_CARD_DISCARDED"};
inline constexpr AudioCue CardDiscardedUndo{"PLAY_CARD_DISCARDED_UNDO"};
inline constexpr AudioCue CardsRewarded{"PLAY_CARDS_REWARDED"};
inline constexpr AudioCue SmallCardTap{"PLAY_SMALL_CARD_TAP"};

// Buttons and boosters of a level
inline constexpr AudioCue FirstWildcardReadyToBePlayedEvent{"PLAY_WILDCARD_SPINNING_IN"};
// The same sound as for the first wildcard. Two constants keep the situations apart in code, so
// that either can get a sound of its own by changing one literal, but the service can't tell them
// apart.
inline constexpr AudioCue WildcardReadyToBePlayedEvent{"PLAY_WILDCARD_SPINNING_IN"};
inline constexpr AudioCue WildcardPlayedEvent{"PLAY_WILDCARD_PLAYED"};
inline constexpr AudioCue UndoWildcardPlayedEvent{"PLAY_WILDCARD_UNDO"};
inline constexpr AudioCue HoldButtonShownEvent{"PLAY_HOLD_BUTTON_SHOWN_EVENT"};
inline constexpr AudioCue HoldButtonShownInFtueEvent{"PLAY_CARDS_HOLD_SLOT_IN_FTUE"};
// CARS is part of the sound's own name. Correcting it here alone would leave a name that no longer
// matches the sound.
inline constexpr AudioCue BuyMoreCardsButtonShownEvent{"PLAY_MORE_CARS_TO_BUY_APPEAR"};
inline constexpr AudioCue UIUndoButtonPressedEvent{"PLAY_SMALL_BUTTON_TAP"};
// Press and release are two cues, so a whole tap needs both triggers.
inline constexpr AudioCue UIUndoButtonReleasedEvent{"PLAY_SMALL_BUTTON_RELEASE"};
inline constexpr AudioCue LollipopCardFliesIn{"PLAY_LOLLIPOP_CARD_FLIES_IN"};
inline constexpr AudioCue LollipopCardFliesOut{"PLAY_LOLLIPOP_CARD_FLIES_OUT"};
// COLORBOM here, but COLORBOMB in the cues of the special cards: a search for the longer spelling
// misses this one.
inline constexpr AudioCue ColorbombIntro{"PLAY_COLORBOM_INTRO"};
inline constexpr AudioCue UfoIntro{"PLAY_UFO_INTRO"};
inline constexpr AudioCue Plus2Intro{"PLAY_PLUS2_INTRO"};

// Streaks
inline constexpr AudioCue StreakMultiplierAppears{"PLAY_STREAK_MULTIPLIER_APPEARS"};
inline constexpr AudioCue StreakMultiplierDisappears{"PLAY_STREAK_MULTIPLIER_DISSAPEARS"};
inline constexpr AudioCue StreakCompleted{"PLAY_STREAK_COMPLETED"};
inline constexpr AudioCue StreakBarDetracts{"PLAY_STREAK_BAR_DETRACTS"};
inline constexpr AudioCue StreakBarExtends{"PLAY_STREAK_BAR_EXTENDS"};
inline constexpr AudioCue StreakSlotFilled{"PLAY_STREAK_SLOT_FILLED"};
inline constexpr AudioCue StreakSlotRemoved{"PLAY_STREAK_SLOT_REMOVED"};
// A cue that ends a sound. The service exempts names that say so from its cooldown, so the name
// has to stay recognizable: a stop that was dropped would leave its sound running.
inline constexpr AudioCue CalloutsStop{"STOP_ALL_CALLOUTS_VO"};

// Special cards
inline constexpr AudioCue PlusCardClearedEvent{"PLAY_CARDS_PLUS_CARDS_CLEARED"};
inline constexpr AudioCue PlusCardClearedEventUndo{"PLAY_CARDS_PLUS_CARDS_CLEARED_UNDO"};
inline constexpr AudioCue KeyUsedEvent{"PLAY_KEY_CARD_USED"};
inline constexpr AudioCue LockCardTap{"PLAY_LOCK_CARD_TAP"};
inline constexpr AudioCue LockCardAppear{"PLAY_LOCK_CARD_APPEAR"};
inline constexpr AudioCue LiquoriceTap{"PLAY_LIQOURICE_TAP"};
// The endings vary from card to card: APPEARS here and APPEAR for chocolate, though both constants
// end in Appear.
inline constexpr AudioCue LiquoriceAppear{"PLAY_LIQOURICE_APPEARS"};
inline constexpr AudioCue LiquoriceRemoved{"PLAY_LIQOURICE_REMOVED"};
inline constexpr AudioCue LiquoriceCardSmashed{"PLAY_LIQOURICE_CARD_FROM_PILE_HITS"};
inline constexpr AudioCue ChocolateTap{"PLAY_CHOCOLATE_TAP"};
inline constexpr AudioCue ChocolateAppear{"PLAY_CHOCOLATE_APPEAR"};
inline constexpr AudioCue ChocolateRemoved{"PLAY_CHOCOLATE_REMOVED"};
inline constexpr AudioCue ChocolateVfxAppear{"PLAY_CHOCOLATE_SYMBOL_APPEARS"};
inline constexpr AudioCue ChocolateVfxReappear{"PLAY_CHOCOLATE_SYMBOL_REAPPEARS"};
inline constexpr AudioCue ConveyorBeltMoves{"PLAY_CONVEYOR_BELT_MOVES"};
inline constexpr AudioCue ConveyorBeltTap{"PLAY_CONVEYOR_BELT_TAP"};
inline constexpr AudioCue ConveyorBeltAppears{"PLAY_CONVEYOR_BELT_APPEAR"};
inline constexpr AudioCue ConveyorBeltRemoved{"PLAY_CONVEYOR_BELT_REMOVED"};
// Ends a sound, while the cue below begins one. The order of the declarations says nothing about
// the order of play.
inline constexpr AudioCue ColorBombStopped{"STOP_COLORBOMB"};
inline constexpr AudioCue ColorBombTargets{"PLAY_COLORBOMB_TARGETS"};
inline constexpr AudioCue LinkedCardsAppear{"PLAY_LINKED_CARDS_APPEAR"};
inline constexpr AudioCue LinkedCardsTap{"PLAY_LINKED_CARDS_TAP"};
inline constexpr AudioCue LinkedCardsAddToPile{"PLAY_LINKED_CARDS_ADD_TO_PILE"};
inline constexpr AudioCue LinkedCardsBreak{"PLAY_LINKED_CARDS_BREAK"};
inline constexpr AudioCue UfoTurn{"PLAY_UFO_TURN"};
inline constexpr AudioCue UfoLaser{"PLAY_UFO_LASER"};
inline constexpr AudioCue UfoFlyAway{"PLAY_UFO_FLY_AWAY"};
inline constexpr AudioCue UfoTapped{"PLAY_UFO_TAPPED"};
inline constexpr AudioCue UfoRepairCardUsed{"PLAY_UFO_REPAIRCARD_USED"};
inline constexpr AudioCue UfoRepaired{"PLAY_UFO_REPAIRED"};
// Returning has no sound name of its own here, only the plain APPEAR, whereas chocolate has a
// separate one for reappearing.
inline constexpr AudioCue UfoReappears{"PLAY_UFO_APPEAR"};
inline constexpr AudioCue MysteryCardAppear{"PLAY_MYSTERY_CARD_APPEAR"};
// Named USED, unlike the other taps of this section, whose literals contain TAP.
inline constexpr AudioCue MysteryCardTap{"PLAY_MYSTERY_CARD_USED"};
inline constexpr AudioCue BearAppears{"PLAY_BEAR_APPEARS"};
inline constexpr AudioCue BearRemoved{"PLAY_BEAR_REMOVED"};
inline constexpr AudioCue BearMoves{"PLAY_BEAR_MOVES"};
inline constexpr AudioCue BearMelts{"PLAY_BEAR_MELTS"};
inline constexpr AudioCue BearMounts{"PLAY_BEAR_MOUNTS"};
inline constexpr AudioCue MovingLockBearTap{"PLAY_BEAR_TAP"};
// Filed under the BEAR prefix, so a change to all sounds with that prefix also reaches the slime
// card.
inline constexpr AudioCue SlimeCardTap{"PLAY_BEAR_SLIME_CARD_TAP"};
inline constexpr AudioCue FlyingCardActivate{"PLAY_FLYING_CARD_ACTIVATED"};
inline constexpr AudioCue FlyingCardUndo{"PLAY_FLYING_CARD_ACTIVATED_UNDO"};
inline constexpr AudioCue FlyingCardTap{"PLAY_FLYING_CARD_TAPPED"};
inline constexpr AudioCue FlyingCardSmashed{"PLAY_FLYING_CARD_FROM_PILE_HITS"};
inline constexpr AudioCue BombCardAppear{"PLAY_BOMB_APPEAR"};
inline constexpr AudioCue BombCardActivate{"PLAY_BOMB_ACTIVATES"};
inline constexpr AudioCue BombCardExplode{"PLAY_BOMB_EXPLODES"};
inline constexpr AudioCue BombCardTap{"PLAY_BOMB_TAP"};
// The tick is named BACKWARD and its undo FORWARD. Swapping the two literals to make them look
// right would exchange the sounds.
inline constexpr AudioCue BombCardTick{"PLAY_BOMB_TICK_BACKWARD"};
inline constexpr AudioCue BombCardTickUndo{"PLAY_BOMB_TICK_FORWARD"};
inline constexpr AudioCue BombCardStockPileExplode{"PLAY_BOMB_CARDS_SHATTER"};
// The introduction has an appearing sound apart from the ordinary one below, so the two can be
// changed independently.
inline constexpr AudioCue ShyCardIntroAppear{"PLAY_SHY_CARD_INTRO_APPEAR"};
inline constexpr AudioCue ShyCardAppear{"PLAY_SHY_CARD_APPEAR"};
inline constexpr AudioCue ShyCardDisappear{"PLAY_SHY_CARD_DISAPPEAR"};
inline constexpr AudioCue ShyCardTap{"PLAY_SHY_CARD_TAP"};
inline constexpr AudioCue StickyCardAppear{"PLAY_STICKY_CARD_APPEAR"};
inline constexpr AudioCue StickyCardGrabs{"PLAY_STICKY_CARD_GRABS"};
inline constexpr AudioCue StickyCardTap{"PLAY_STICKY_CARD_TAP"};
inline constexpr AudioCue SodaCannonShakeStart{"PLAY_SODA_CANNON_SHAKE_LP"};
// Has the name of the start with STOP_ for PLAY_. Nothing here ends the shaking by itself: whoever
// triggers the start has to trigger this on every way out, an early one included.
inline constexpr AudioCue SodaCannonShakeStop{"STOP_SODA_CANNON_SHAKE_LP"};
inline constexpr AudioCue SodaCannonCardTap{"PLAY_SODA_CANNON_TAPPED"};
inline constexpr AudioCue HoldSlotGateBorderBeingRemoved{"PLAY_HOLD_SLOT_GATE_BORDER_BEING_REMOVED"};
inline constexpr AudioCue HoldSlotGateBorderChangingColorBlack{"PLAY_HOLD_SLOT_GATE_BORDER_CHANGING_COLOR_BLACK"};
inline constexpr AudioCue HoldSlotGateBorderChangingColorRed{"PLAY_HOLD_SLOT_GATE_BORDER_CHANGING_COLOR_RED"};

// Scenes
inline constexpr AudioCue MetaSceneShownEvent{"STOP_METASCENESHOWNEVENT"};
// This and the scene cues below it begin with PLAY_. MetaSceneShownEvent above doesn't: although
// it is named like an arrival, it triggers a STOP_ name.
inline constexpr AudioCue CoreSceneLoadedEvent{"PLAY_CORESCENELOADEDEVENT"};
inline constexpr AudioCue TransitionFromMetaToCoreStartedEvent{"PLAY_TRANSITIONFROMMETATOCORESTARTEDEVENT"};
inline constexpr AudioCue LandedOnMetaAndReadyToUseEvent{"PLAY_METAWINDOWVIEWEVENT"};
inline constexpr AudioCue MetaWindowReEnter{"PLAY_METAWINDOWREENTER"};

// Coins and rewards
inline constexpr AudioCue CoinBurstStartedEvent{"PLAY_COIN_BURST_START"};
// AudioSettings has two fields with the same names as these burst cues. Those come from the
// settings and may be empty, while these are fixed, so changing the one kind leaves the other as
// it was.
inline constexpr AudioCue CoinBurstEndedEvent{"PLAY_COIN_BURST_END"};
inline constexpr AudioCue CoinSpent{"PLAY_COIN_SPENT"};
inline constexpr AudioCue RewardFromRemainingCardsTextShown{"PLAY_COIN_COUNTED"};
inline constexpr AudioCue ConfettiStart{"PLAY_CONFETTI_SCREEN_COMPLETED"};
// The counterpart of ConfettiStart, with the same name after the prefix. It has to be triggered
// separately.
inline constexpr AudioCue ConfettiStop{"STOP_CONFETTI_SCREEN_COMPLETED"};
inline constexpr AudioCue DailyRewardClaimed{"PLAY_DAILY_REWARD_CLAIMED"};
inline constexpr AudioCue DailyRewardEndCongratulations{"PLAY_DAILY_REWARD_END_CONGRATULATIONS"};
inline constexpr AudioCue WheelSpin{"PLAY_SPIN_WHEEL_SPIN"};
inline constexpr AudioCue FlyingPiggy{"PLAY_PIGGY_BANK_FLIES_TO_THE_COUNTER"};
// Only the stop is listed: no cue here begins the filling.
inline constexpr AudioCue CoinFillingStopped{"STOP_PIGGY_BANK_COINS_FILLING_IN"};

// The home screen
inline constexpr AudioCue ClubCarIconTapEvent{"PLAY_CLUB_CAR_ICON_TAP_EVENT"};
inline constexpr AudioCue TournamentIconTapEvent{"PLAY_TOURNAMENT_ICON_TAP_EVENT"};
// Has a general name, where the two icons above have names of their own. Another sound for this
// icon alone needs a new literal, not a change to the shared-sounding event.
inline constexpr AudioCue PeriodicalRewardIconTapEvent{"PLAY_TAP_ITEM"};
inline constexpr AudioCue LoopButtonOnOff{"PLAY_LOOP_BUTTON_ONOFF"};
inline constexpr AudioCue LeaderboardWidgetIntroStartsEvent{"PLAY_LEADERBOARD_IN"};
inline constexpr AudioCue LeaderboardWidgetAnimatingPlayerProgressionEvent{"PLAY_LEADERBOARD_PLACE_CHANGE"};
inline constexpr AudioCue LeaderboardExtends{"PLAY_LEADERBOARD_EXTENDS"};
inline constexpr AudioCue LeaderboardDetracts{"PLAY_LEADERBOARD_DETRACTS"};
inline constexpr AudioCue FlyToPostcardProgressBar{"PLAY_REWARD_FLIES_TO_POSTCARD_PROGRESS_BAR"};
inline constexpr AudioCue PostcardProgressBarFills{"PLAY_POSTCARD_PROGRESS_BAR_FILLS"};
inline constexpr AudioCue PostcardTapEvent{"PLAY_POSTCARD_TAP"};
inline constexpr AudioCue PostcardWellDone{"PLAY_POSTCARD_WELL_DONE"};
inline constexpr AudioCue PostcardCompleted{"PLAY_POSTCARD_COMPLETED"};
inline constexpr AudioCue NewPostcardSlidesIn{"PLAY_NEW_POSTCARD_SLIDES_IN"};
inline constexpr AudioCue PostcardMenuExtends{"PLAY_POSTCARD_MENU_POPUP_EXTENDS"};
inline constexpr AudioCue PostcardMenuDetracts{"PLAY_POSTCARD_MENU_POPUP_DETRACTS"};
inline constexpr AudioCue PostcardsPictureTaken{"PLAY_POSTCARD_PICTURE_TAKEN"};

// Collections
inline constexpr AudioCue DaradevezPackRareTeaser{"PLAY_PACK_RARE_TEASER"};
inline constexpr AudioCue DaradevezPackAppears{"PLAY_PACK_APPEARS"};
inline constexpr AudioCue DaradevezPackFliesToTheCounter{"PLAY_PACK_FLIES_TO_THE_COUNTER"};
inline constexpr AudioCue DaradevezPackCardsFlyOut{"PLAY_PACK_CARDS_FLY_OUT"};
// From here on some literals are in mixed case. The case is part of the name, and the service
// receives it exactly as written.
inline constexpr AudioCue StickerCollectionPackOpen{"Play_StickerPackOpen"};
inline constexpr AudioCue StickerCollectionPackOpenFast{"Play_StickerPack_FAST"};
// Neither a PLAY nor a STOP name: it changes the ambience, and the cue below changes it back. Code
// that triggers this one also has to see to the other when it leaves.
inline constexpr AudioCue StickerCollectionAmbienceOn{"Change_StickersMusicAmbience"};
inline constexpr AudioCue StickerCollectionAmbienceOff{"Change_MusicAmbienceBackToNormal"};
inline constexpr AudioCue StickerCollectionAirportBell{"Play_Airport_Bell"};
inline constexpr AudioCue StickerCollectionSuitcase{"Play_SuitcaseAnimation"};
// In capitals again among mixed-case neighbours, so don't bring the group into one style.
inline constexpr AudioCue StickerCollectionPlayWidgetSwing{"PLAY_STICKERSSHOWPOPUP"};

// Events and mini-games
inline constexpr AudioCue DiggingEventChocolateTap{"PLAY_DIGGING_HUNT_CHOC_TAP"};
inline constexpr AudioCue DiggingEventHiddenRozazRevealed{"PLAY_DIGGING_HUNT_ITEM_RELEASED"};
// Both bubblegum cues here are stops. The sounds of the bubblegum burst are set in AudioSettings
// instead.
inline constexpr AudioCue BubblegumMachineActivatedStop{"STOP_BUBBLEGUM_ACTIVATED"};
inline constexpr AudioCue BubblegumVfxReleasedStop{"STOP_BUBBLEGUM_GUM_RELEASED_VFX"};
inline constexpr AudioCue DiceTilePress{"PLAY_DICE_TILE_PRESS"};
inline constexpr AudioCue DiceTileReward{"PLAY_DICE_TILE_REWARD"};
inline constexpr AudioCue DiceHit{"PLAY_DICE_HIT"};
inline constexpr AudioCue DiceSparkle{"PLAY_DICE_SPARKLE_POPUP"};
inline constexpr AudioCue DiceTilePressAndStars{"PLAY_DICE_TILE_PRESS_AND_STARS"};
inline constexpr AudioCue DiceScreenAndFlies{"PLAY_DICE_SCREEN_AND_FLIES"};
inline constexpr AudioCue PlayGlobeTrottingLiftoff{"Play_Globe_Trotting_Signal_Liftoff"};
inline constexpr AudioCue PlayGlobeTrottingLand{"Play_Globe_Trotting_Signal_Land"};
inline constexpr AudioCue PlayGlobeTrottingTravel{"Play_Globe_Trotting_Signal_Travel_LP"};
// The end of the travel is a Play_ name with _End in place of _LP, and not a Stop_ name like that
// of the ambience further down.
inline constexpr AudioCue PlayGlobeTrottingTravelEnd{"Play_Globe_Trotting_Signal_Travel_End"};
inline constexpr AudioCue DeredIrUravediInfoPage{"Play_Tower_Of_Fortune_Screen_Transition"};
inline constexpr AudioCue DeredIrUravediTrollCard{"Play_Tower_Of_Fortune_Troll_Voice"};
inline constexpr AudioCue DeredIrUravediBonusCard{"Play_Tower_Of_Fortune_Booster"};
inline constexpr AudioCue DeredIrUravediIntroScreen{"Play_Tower_Of_Fortune_Intro_Screen"};
inline constexpr AudioCue DeredIrUravediPlayAmbience{"Play_Tower_Of_Fortune_Snowy_Ambience"};
// Matches DeredIrUravediPlayAmbience but for the prefix. The pair has to be kept in step: if the
// one is renamed, the other has to name the same ambience.
inline constexpr AudioCue DeredIrUravediStopAmbience{"Stop_Tower_Of_Fortune_Snowy_Ambience"};
inline constexpr AudioCue DeredIrUravediYetiWalk{"Play_Tower_Of_Fortune_Yeti_Walks"};

}  // namespace audio::AudioEvents
