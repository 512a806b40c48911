#pragma once

#include <vector>

#include "base/enum.h"
#include "contracts/economy/single_reward.h"
#include "contracts/settings.h"

namespace treat_trail {

ENUM(TreatTrailStepType, ReachLevel = 0, WinLevelsInRow = 1, PlayGreatClimb = 2, ClearCards = 3, FinishPostcards = 4,
     UsePostcardEnergy = 5, MakeStreaks = 6, EarnCoins = 7, Login = 8, PassPlayersWeeklyChallenge = 9,
     BeInTopWeeklyChallenge = 10, ChangeCardDeck = 11, JoinOrCreateTeam = 12, SpinStoreBonusWheel = 13,
     UseBoosters = 14, ChangeSong = 15, MakePurchase = 16, PlayAnyEvent = 17)

// Where a step's button leads.
ENUM(TreatTrailShortcut, None = 0, PreLevelPopup = 1, PostcardScreen = 2, WeeklyChallengeScreen = 3, DeckScreen = 4,
     MetaScreen = 5, StoreScreen = 6, TeamScreen = 7, SettingsScreen = 8, GreatClimbScreen = 9, AlbumScreen = 10,
     StoreBonusWheelScreen = 11, AnyEventScreen = 12)

// Whether its steps gather progress before their day has come.
bool CanCompletePreUnlock(TreatTrailStepType type);

struct TreatTrailStepDefinition {
  static void Describe(base::Describing<TreatTrailStepDefinition>& type);

  // The progress at which the step is done.
  int32_t CompletionAmount() const;

  TreatTrailStepType stepType{};
  // A count, a level, or the worst rank that will do.
  int32_t targetAmount = 0;
  int32_t tokenReward = 0;
  TreatTrailShortcut shortcut{};
};

struct TreatTrailDayDefinition {
  static void Describe(base::Describing<TreatTrailDayDefinition>& type);

  std::vector<TreatTrailStepDefinition> steps{};
};

struct TreatTrailMilestoneDefinition {
  static void Describe(base::Describing<TreatTrailMilestoneDefinition>& type);

  int32_t tokensRequired = 0;
  std::vector<economy::SingleReward> rewards{};
};

struct TreatTrailSettings : virtual base::Object {
  static void Describe(base::Describing<TreatTrailSettings>& type);

  // Null if no day has such a step.
  const TreatTrailStepDefinition* FirstStepOf(TreatTrailStepType type) const;

  bool isFeatureEnabled = true;
  // The trail begins at exactly this level, or never.
  int32_t unlockLevel = 4;
  std::vector<TreatTrailDayDefinition> days;
  // Ascending. The catalog retunes those that there are, and adds none.
  std::vector<TreatTrailMilestoneDefinition> milestones;
};

}  // namespace treat_trail

SETTINGS_GETTER(TreatTrail, treat_trail::TreatTrailSettings)
