/*
 * Carries the progress of streaks, their rewards, and the coins, stars and packs found along the
 * way from the rules to whoever listens. These are plain values without checks, so the publisher
 * has to fill them consistently. Multipliers start at 1, the neutral factor, and counts at 0.
 */
#pragma once

// Streaks, and what else a level pays.
#include <string>

#include "rules/cards/card_fwd.h"
#include "rules/level/streak_settings.h"

namespace rules {

ENUM(StreakOpportunityState, None = 0, HasOpportunity = 1, HasOpportunityWithWildcard = 2);

struct StreakChangedEvent {
  // Three cards here with a CurrentStreakLength of 5 mean that two more are needed.
  Cards CurrentStreakCards;
  // How many cards complete the streak.
  int CurrentStreakLength = 0;
  int CompletedStreaks = 0;
  int CardsInCompletedStreaks = 0;
  bool IsChangedDueToUndo = false;
};

struct StreakCompletedEvent {
  rules::StreakType StreakType{};
  StreakReward Reward{};
  Cards CompletedStreakCards{};
  int CompletedStreaks = 0;
  int OldMultiplier = 1;
  int NewMultiplier = 1;
  // The cached coins before this reward, and the stars after it.
  int64_t CoinsBalance = 0;
  int StarsBalance = 0;
};

struct StreakMultiplierChangedEvent {
  int Multiplier = 1;
  int OldMultiplierValue = 1;
  bool IsUndo = false;
  std::string ToString() const;
};

struct StreakOpportunityChangedEvent {
  StreakOpportunityState OpportunityState{};
};

struct TableauCardRemovalRewardEvent {
  CardPtr RegularCard;
  InventoryItem Reward;
};

struct RewardCoinAmountChangedEvent {
  int OldAmount = 0;
  int NewAmount = 0;
  // Negative when the amount drops, as from 50 to 30, which gives -20.
  int Delta() const { return NewAmount - OldAmount; }
};

struct StarsAmountChangedEvent {
  int OldAmount = 0;
  int NewAmount = 0;
  // Derived from the two amounts, so it can't disagree with them.
  int Delta() const { return NewAmount - OldAmount; }
};

struct CollectionsPackFoundEvent {
  RegularCardPtr SourceCard;
};

struct StickerPackFoundEvent {
  RegularCardPtr Card;
  ItemType Pack{};
};

}  // namespace rules
