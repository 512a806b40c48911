/*
 * Turns the trail's state into text and widget states for the day tabs and step rows. Each Bind
 * reads the service once and writes the result to the widgets. Nothing here listens for changes,
 * so a view must be bound again after progress, a claim or a new selection. Both pick their look
 * by letting later checks overwrite earlier ones, so the order of those checks is the order of
 * precedence.
 */
#include "features/treat_trail/treat_trail_views.h"

#include <fmt/format.h>

#include <algorithm>
#include <map>

#include "base/culture.h"
#include "engine/core/registry.h"
#include "engine/widgets/label.h"
#include "engine/widgets/slider.h"
#include "ui/controls/ostrel_button.h"
#include "ui/controls/state_root.h"
#include "ui/formatting/share_format.h"
#include "ui/localization/localization.h"

namespace treat_trail {

using ui::Localization;

// Tries the two singular texts first, then the table, and last a key made from the type itself.
std::string GetStepDescription(const TreatTrailStepDefinition& step) {
  using enum TreatTrailStepType;
  // Built at the first call and kept. The views point at string literals, so they stay valid for
  // the whole run.
  static const std::map<TreatTrailStepType, std::string_view> keys = {
      {ReachLevel, "Meta.TreatTrail.Step.ReachLevel.Description"},
      {WinLevelsInRow, "Meta.TreatTrail.Step.WinStreak.Description"},
      {PlayGreatClimb, "Meta.TreatTrail.Step.PlayGreatClimb.Description"},
      {ClearCards, "Meta.TreatTrail.Step.ClearCards.Description"},
      {FinishPostcards, "Meta.TreatTrail.Step.FinishPostcards.Description"},
      {UsePostcardEnergy, "Meta.TreatTrail.Step.PostcardEnergy.Description"},
      {MakeStreaks, "Meta.TreatTrail.Step.MakeStreaks.Description"},
      {EarnCoins, "Meta.TreatTrail.Step.EarnCoins.Description"},
      {Login, "Meta.TreatTrail.Step.LoginDays.Description"},
      {PassPlayersWeeklyChallenge, "Meta.TreatTrail.Step.PassPlayers.Description"},
      {BeInTopWeeklyChallenge, "Meta.TreatTrail.Step.TopPlacement.Description"},
      {ChangeCardDeck, "Meta.TreatTrail.Step.ChangeDeck.Description"},
      {JoinOrCreateTeam, "Meta.TreatTrail.Step.JoinTeam.Description"},
      {SpinStoreBonusWheel, "Meta.TreatTrail.Step.SpinWheel.Description"},
      {UseBoosters, "Meta.TreatTrail.Step.UseBoosters.Description"},
      {ChangeSong, "Meta.TreatTrail.Step.ChangeMusic.Description"},
      {MakePurchase, "Meta.TreatTrail.Step.Purchase.Description"},
      {PlayAnyEvent, "Meta.TreatTrail.Step.PlayEvent.Description"},
  };
  // A target of 1 has a text of its own that takes no number. Login with a target of 1 uses the
  // One key, while a target of 3 uses the general key with "3" filled in.
  if (step.targetAmount == 1 && step.stepType == Login) return Localization::Get("Meta.TreatTrail.Step.LoginDays.One");
  if (step.targetAmount == 1 && step.stepType == FinishPostcards) {
    return Localization::Get("Meta.TreatTrail.Step.FinishPostcards.One");
  }
  const auto key = keys.find(step.stepType);
  // A type without a row in the table is looked up by its own name, so a new type needs either a
  // row or a text under that name.
  if (key == keys.end()) return Localization::Get(base::TextOf(step.stepType));
  return Localization::Get(key->second).WithParameter("0", base::Culture::Current().Grouped(step.targetAmount));
}

DESCRIBE(TreatTrailDayTabView) {
  type.FIELD(button).FIELD(looks).FIELD(dayLabel).FIELD(claimableState);
}
COMPONENT(TreatTrailDayTabView);

void TreatTrailDayTabView::Bind(int32_t day, bool isSelected) {
  const TreatTrailService& trail = Services::TreatTrail();
  const bool isUnlocked = trail.WasDayUnlocked(day);
  // Completed beats Locked, and Locked beats Selected. A selected day that is already complete
  // therefore looks Completed, not Selected.
  std::string_view state = isSelected ? "Selected" : "Available";
  if (!isUnlocked) state = "Locked";
  if (trail.IsDayCompleted(day)) state = "Completed";
  looks->SetState(state);
  dayLabel->SetText(Localization::Get("Meta.TreatTrail.DayLabel").WithParameter("0", day + 1).Value);
  claimableState->SetActive(trail.HasAnyClaimableStep(day));
  // Set on each Bind in both directions, so a tab that was locked before loses its haptic once the
  // day is unlocked.
  button->SetHapticEvent(isUnlocked ? ui::HapticFeedback::None : ui::HapticFeedback::Medium);
}

DESCRIBE(TreatTrailStepView) {
  type.FIELD(claimButton).FIELD(shortcutButton).FIELD(looks).FIELD(stepTypeLabel).FIELD(progressBar);
  type.FIELD(progressLabel).FIELD(tokenRewardLabel);
}
COMPONENT(TreatTrailStepView);

void TreatTrailStepView::Bind(StepId id) {
  const TreatTrailService& trail = Services::TreatTrail();
  const TreatTrailStepDefinition& step = trail.GetStepsForDay(id.day).at(static_cast<size_t>(id.step));
  // Claimed beats Claimable, and both hide whether the step has a shortcut.
  std::string_view state = step.shortcut == TreatTrailShortcut::None ? "Running" : "WithShortcut";
  if (trail.IsStepClaimable(id)) state = "Claimable";
  if (trail.StateOf(id).isClaimed) state = "Claimed";
  looks->SetState(state);

  const int32_t goal = step.CompletionAmount();
  // Progress can run past the goal. With 7 gathered for a goal of 5 the label gets 5 and 5, and
  // the bar is exactly full.
  const int32_t progress = std::min(trail.StateOf(id).cumulativeProgress, goal);
  stepTypeLabel->SetText(GetStepDescription(step));
  // A goal of 0 would divide by zero, so it shows an empty bar instead.
  progressBar->SetShare(goal > 0 ? static_cast<float>(progress) / static_cast<float>(goal) : 0);
  progressLabel->SetText(ui::FormatProgress(progress, goal));
  tokenRewardLabel->SetText(fmt::format("+{}", step.tokenReward));
}

}  // namespace treat_trail
