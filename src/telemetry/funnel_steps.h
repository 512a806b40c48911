/*
 * Defines the onboarding steps as compile-time constants, each with a funnel name, a step name and
 * an ordinal packed as level * 1,000,000 + step * 1,000 + sub-step. Calling Track on one sends
 * these three values, so editing a string or a number changes what the backend receives. The
 * strings are literals, so the views in each constant stay valid for the whole run. Ordinals sort
 * the steps but can repeat, so a step is told apart by its funnel and step names. Being inline, a
 * constant is one shared object however many sources include it.
 */
#pragma once
// How far a new player gets: FunnelSteps::Level1Started.Track(). The backend knows these values, odd ones included.

#include "telemetry/funnel_event.h"

namespace telemetry::FunnelSteps {

// Level 0 puts this before the numbered levels: 0 + 20,000 + 10 = 20,010.
inline constexpr FunnelEvent LoadingScreenShown{"start_up", "started", 0, 20, 10};

// 1,000,000 + 510,000 + 10 = 1,510,010. The game start that follows keeps step 510 and moves the
// sub-step to 20, which gives 1,510,020; from level 2 on the game start itself is at 510, 10.
inline constexpr FunnelEvent Level1Started{"Level1", "Tutorial started", 1, 510, 10};
inline constexpr FunnelEvent Level1GameStarted{"Level1", "Game started", 1, 510, 20};
// Shown and hidden share a step and differ in sub-step, 10 then 20, so 1,520,010 sorts before
// 1,520,020.
inline constexpr FunnelEvent Level1HintShown{"Level1", "Welcome hint shown", 1, 520, 10};
inline constexpr FunnelEvent Level1HintHidden{"Level1", "Welcome hint hidden", 1, 520, 20};
// The game's end sits at step 900, well after the hint, so steps can be added between them without
// renumbering.
inline constexpr FunnelEvent Level1GameEnded{"Level1", "Game Ended", 1, 900, 10};

// Shown and hidden differ in the step too, 1 and 2, giving 2,001,010 and 2,002,020. These low
// steps sort before the game start at 2,510,010.
inline constexpr FunnelEvent Level2GreatJobPopupShown{"Level2", "Great job shown", 2, 1, 10};
inline constexpr FunnelEvent Level2GreatJobPopupHidden{"Level2", "Great job hidden", 2, 2, 20};
// Steps 10, 20 and 30 each pair a prompt at sub-step 10 with what follows from it at 20.
inline constexpr FunnelEvent Level2OpenTaskPopupShown{"Level2", "Open Task popup", 2, 10, 10};
inline constexpr FunnelEvent Level2TaskPopupOpened{"Level2", "Task Popup opened", 2, 10, 20};
inline constexpr FunnelEvent Level2FinishTask{"Level2", "Finish task shown", 2, 20, 10};
inline constexpr FunnelEvent Level2TaskFinished{"Level2", "Task finished", 2, 20, 20};
inline constexpr FunnelEvent Level2PlayNextLevelShown{"Level2", "Play next level shown", 2, 30, 10};
inline constexpr FunnelEvent Level2PlayNextLevelButtonPressed{"Level2", "Play next level pressed", 2, 30, 20};
inline constexpr FunnelEvent Level2GameStarted{"Level2", "Game started", 2, 510, 10};
inline constexpr FunnelEvent Level2HintShown{"Level2", "Stockpile hint shown", 2, 520, 10};
inline constexpr FunnelEvent Level2HintHidden{"Level2", "Stockpile hint hidden", 2, 520, 20};
inline constexpr FunnelEvent Level2GameEnded{"Level2", "Game Ended", 2, 900, 10};

// The full stop is part of the step name that is sent.
inline constexpr FunnelEvent Level3MetaHint1Shown{"Level3", "First hint shown.", 3, 10, 10};
inline constexpr FunnelEvent Level3MetaCollectingCoins{"Level3", "Collecting coins", 3, 20, 10};
inline constexpr FunnelEvent Level3MetaLetsPlayShown{"Level3", "Lets play shown", 3, 30, 10};
inline constexpr FunnelEvent Level3MetaFinished{"Level3", "Tutorial finished", 3, 40, 20};
inline constexpr FunnelEvent Level3GameStarted{"Level3", "Game started", 3, 510, 10};
// Sub-step 20 gives 3,900,020, where the other game ends use sub-step 10.
inline constexpr FunnelEvent Level3GameEnded{"Level3", "Game ended", 3, 900, 20};

inline constexpr FunnelEvent Level4GameStarted{"Level4", "Game started", 4, 510, 10};
inline constexpr FunnelEvent Level4UndoIntroductionHintShown{"Level4", "Undo intro shown", 4, 520, 10};
inline constexpr FunnelEvent Level4UndoIntroductionHintHidden{"Level4", "Undo intro hidden", 4, 520, 20};
inline constexpr FunnelEvent Level4PlayUndoHintShown{"Level4", "Play Undo shown", 4, 530, 10};
inline constexpr FunnelEvent Level4PlayUndoHintHidden{"Level4", "Play Undo hidden", 4, 530, 20};
inline constexpr FunnelEvent Level4GameEnded{"Level4", "Game ended", 4, 900, 10};

// Has the same ordinal as Level5GameStarted, 5,510,010, so only the step name tells the two apart.
inline constexpr FunnelEvent Level5RewardHintShown{"Level5", "Reward Hint Shown", 5, 510, 10};
// At 5,900,020 this sorts behind Level5GameEnded at 5,900,010.
inline constexpr FunnelEvent Level5RewardHintHidden{"Level5", "Reward Hint Hidden", 5, 900, 20};
inline constexpr FunnelEvent Level5GameStarted{"Level5", "Game started", 5, 510, 10};
inline constexpr FunnelEvent Level5StreaksExplanationShown{"Level5", "Streak intro shown", 5, 520, 10};
inline constexpr FunnelEvent Level5StreaksExplanationHidden{"Level5", "Streak intro hidden", 5, 520, 20};
inline constexpr FunnelEvent Level5GameEnded{"Level5", "Game ended", 5, 900, 10};

// Steps below 510 sort ahead of the game start: 6,010,010 is less than 6,510,010.
inline constexpr FunnelEvent Level6LeaderboardHintShown{"Level6", "Leaderboard hint shown", 6, 10, 10};
inline constexpr FunnelEvent Level6LeaderboardHintHidden{"Level6", "Leaderboard hint hidden", 6, 10, 20};
inline constexpr FunnelEvent Level6GameStarted{"Level6", "Game started", 6, 510, 10};
// The level passed here is 5, so the ordinals equal those of the Level5 streak steps, 5,520,010
// and 5,520,020, and the step names match too. Only the funnel name separates them.
inline constexpr FunnelEvent Level6StreaksExplanationShown{"Level6", "Streak intro shown", 5, 520, 10};
inline constexpr FunnelEvent Level6StreaksExplanationHidden{"Level6", "Streak intro hidden", 5, 520, 20};
inline constexpr FunnelEvent Level6GameEnded{"Level6", "Game ended", 6, 900, 10};

inline constexpr FunnelEvent Level7GameStarted{"Level7", "Game started", 7, 510, 10};
// The wildcard steps of this funnel pass level 6 and so start at 6,520,010, below the 7,510,010 of
// the game start.
inline constexpr FunnelEvent Level7WildcardExplanationShown{"Level7", "Wildcard intro shown", 6, 520, 10};
inline constexpr FunnelEvent Level7WildcardExplanationHidden{"Level7", "Wildcard intro hidden", 6, 520, 20};
inline constexpr FunnelEvent Level7WildcardUsageShown{"Level7", "Wildcard usage shown", 6, 600, 10};
inline constexpr FunnelEvent Level7WildcardUsageHidden{"Level7", "Wildcard usage hidden", 6, 600, 20};
inline constexpr FunnelEvent Level7GameEnded{"Level7", "Game ended", 7, 900, 10};

inline constexpr FunnelEvent Level8GameStarted{"Level8", "Game started", 8, 510, 10};
// Shares 6,600,010 with Level7WildcardUsageShown; the funnel and step names differ.
inline constexpr FunnelEvent Level8WildcardReinforcementShown{"Level8", "Wildcard reinforcement shown", 6, 600, 10};
inline constexpr FunnelEvent Level8WildcardReinforcementHidden{"Level8", "Wildcard reinforcement hidden", 6, 600, 20};
inline constexpr FunnelEvent Level8GameEnded{"Level8", "Game ended", 8, 900, 10};

inline constexpr FunnelEvent Level9GameStarted{"Level9", "Game started", 9, 510, 10};
inline constexpr FunnelEvent Level9BonusExplanationShown{"Level9", "Bonus intro shown", 9, 520, 10};
inline constexpr FunnelEvent Level9BonusExplanationHidden{"Level9", "Bonus intro hidden", 9, 520, 20};
inline constexpr FunnelEvent Level9GameEnded{"Level9", "Game ended", 9, 900, 10};

inline constexpr FunnelEvent Level10GameStarted{"Level10", "Game started", 10, 510, 10};
inline constexpr FunnelEvent Level10GameEnded{"Level10", "Game ended", 10, 900, 10};

inline constexpr FunnelEvent Level11GameStarted{"Level11", "Game started", 11, 510, 10};
inline constexpr FunnelEvent Level11HoldExplanationShown{"Level11", "Hold intro shown", 11, 520, 10};
inline constexpr FunnelEvent Level11HoldExplanationHidden{"Level11", "Hold intro hidden", 11, 520, 20};
inline constexpr FunnelEvent Level11GameEnded{"Level11", "Game ended", 11, 900, 10};

inline constexpr FunnelEvent Level12QuestShown{"Level12", "Quest hint shown", 12, 10, 10};
inline constexpr FunnelEvent Level12QuestHidden{"Level12", "Quest hint hidden", 12, 10, 20};
inline constexpr FunnelEvent Level12GameStarted{"Level12", "Game started", 12, 510, 10};
inline constexpr FunnelEvent Level12HoldHintShown{"Level12", "Hold hint shown", 12, 520, 10};
inline constexpr FunnelEvent Level12HoldHintHidden{"Level12", "Hold hint hidden", 12, 520, 20};
inline constexpr FunnelEvent Level12GameEnded{"Level12", "Game ended", 12, 900, 10};

inline constexpr FunnelEvent Level13GameStarted{"Level13", "Game started", 13, 510, 10};
inline constexpr FunnelEvent Level13HoldHintShown{"Level13", "Hold hint shown", 13, 520, 10};
inline constexpr FunnelEvent Level13HoldHintHidden{"Level13", "Hold hint hidden", 13, 520, 20};
// The second hint of this game gets step 550, which keeps it behind the first at 520.
inline constexpr FunnelEvent Level13HoldHint2Shown{"Level13", "Hold hint 2 shown", 13, 550, 10};
inline constexpr FunnelEvent Level13HoldHint2Hidden{"Level13", "Hold hint 2 hidden", 13, 550, 20};
inline constexpr FunnelEvent Level13GameEnded{"Level13", "Game ended", 13, 900, 10};

inline constexpr FunnelEvent Level14GameStarted{"Level14", "Game started", 14, 510, 10};
inline constexpr FunnelEvent Level14PlusCardExplanationShown{"Level14", "PlusCard explanation shown", 14, 550, 10};
inline constexpr FunnelEvent Level14PlusCardExplanationHidden{"Level14", "PlusCard explanation hidden", 14, 550, 20};
inline constexpr FunnelEvent Level14GameEnded{"Level14", "Game ended", 14, 900, 10};

// Only the shop tutorial is recorded for this level, so no game start or end surrounds it.
inline constexpr FunnelEvent Level16ShopTutorialShown{"Level16", "Shop Tutorial shown", 16, 100, 10};
inline constexpr FunnelEvent Level16ShopTutorialHidden{"Level16", "Shop Tutorial hidden", 16, 100, 20};

inline constexpr FunnelEvent Level22GameStarted{"Level22", "Game started", 22, 510, 10};
// Sends the same step name as Level12HoldHintShown; the funnel name and the ordinal, 22,520,010,
// set it apart.
inline constexpr FunnelEvent Level22LockHintShown{"Level22", "Hold hint shown", 22, 520, 10};
inline constexpr FunnelEvent Level22LockHintHidden{"Level22", "Hold hint hidden", 22, 520, 20};
inline constexpr FunnelEvent Level22GameEnded{"Level22", "Game ended", 22, 900, 10};

// 28,000,000 + 520,000 + 10 = 28,520,010, far below the int32_t limit of 2,147,483,647.
inline constexpr FunnelEvent Level28CollectionsHintShown{"Level28", "Collections card pack found in level show", 28,
                                                         520, 10};
inline constexpr FunnelEvent Level28CollectionsHintHidden{"Level28", "Collections card pack found in level hidden", 28,
                                                          520, 20};

inline constexpr FunnelEvent Level29CollectionsTutorialShown{"Level29", "Collections Tutorial shown", 29, 520, 10};
inline constexpr FunnelEvent Level29CollectionsTutorialHidden{"Level29", "Collections Tutorial hidden", 29, 520, 20};

}  // namespace telemetry::FunnelSteps
