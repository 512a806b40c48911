#pragma once

// What the views of a level and the features around it tell each other. The rules publish none of these.
#include <string>

#include "rules/economy/item_type.h"

namespace rules {

struct AllowQuitOrRetryLevelEvent {
  bool Allow = false;
  std::string ToString() const;
};

struct CardsAddedToStockpileAnimFinishedEvent {};
struct CollectionsPackInGameAnimationFinishedEvent {};
struct StickerPackShownEvent {
  ItemType Pack{};
};
struct UfoBoosterExitEvent {};

struct QuestProgressAmountChangedEvent {
  ItemType QuestProgressType{};
  int OldAmount = 0;
  int NewAmount = 0;
  int Delta() const { return NewAmount - OldAmount; }
};

struct TugOfWarProgressAmountChangedEvent {
  ItemType TugOfWarProgressType{};
  int OldAmount = 0;
  int NewAmount = 0;
  int Delta() const { return NewAmount - OldAmount; }
};

struct QuestMilestoneStartedEvent {};
struct QuestRewardsHandedOutEvent {};
struct UpdateQuestProgressionEvent {};

struct EndGameSequenceLoadedMetaEvent {
  int Stars = 0;
};

}  // namespace rules
