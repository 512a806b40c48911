/*
 * Builds the streak layout of the lose popup. `InitLoseStreak` gathers the features' running
 * streaks, creates one view for each and reports whether there were any, which the owner needs to
 * know before it calls `Show`.
 */
#include "rewards/lose/lose_streak_popup_controller.h"

#include "engine/core/registry.h"
#include "engine/templates/template.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "rewards/widgets/progress_bars.h"
#include "ui/controls/state_root.h"
#include "ui/localization/localization.h"

namespace rewards {

using ui::Localization;

DESCRIBE(EventStreakView) {
  type.FIELD(eventSprites).FIELD(onFireStageSprites).FIELD(eventImage).FIELD(linearProgressBar);
}
COMPONENT(EventStreakView);

void EventStreakView::SetEvent(const RunningStreak& streak) {
  if (streak.stage && !onFireStageSprites.empty()) {
    const int lastStage = static_cast<int>(onFireStageSprites.size());
    // Stages count from 1 and are held within the pictures at hand: with 3 pictures, stage 5 shows
    // the third and stage 0 the first.
    eventImage->SetSprite(onFireStageSprites[std::clamp(*streak.stage, 1, lastStage) - 1]);
  } else {
    eventImage->SetSprite(eventSprites.at(static_cast<size_t>(streak.event)));
  }
  linearProgressBar->SetValue(streak.progress);
  // The state is only ever switched to hide the bar, not back, so a view is meant to be set once.
  if (streak.stage || streak.progress <= 0) Get<ui::StateRoot>()->SetState("WithoutBar");
}

DESCRIBE(LoseStreakPopupController) {
  type.FIELD(subtitleText).FIELD(eventsContainer).FIELD(eventStreakViewTemplet);
}
COMPONENT(LoseStreakPopupController);

bool LoseStreakPopupController::InitLoseStreak() {
  std::vector<RunningStreak> streaks;
  LoseFeature::TellEach([&streaks](const LoseFeature& feature) {
    if (const std::optional<RunningStreak> streak = feature.Streak()) streaks.push_back(*streak);
  });
  // Features answer in the order of their places, where GlobeTrotting precedes EpisodeRace;
  // sorting by event reverses these two.
  std::ranges::sort(streaks, {}, &RunningStreak::event);
  for (const RunningStreak& streak : streaks) {
    // Views are added without removing earlier ones, so a second call would show the streaks
    // twice.
    engine::Instantiate(eventStreakViewTemplet, eventsContainer)->SetEvent(streak);
  }
  subtitleText->SetText(streaks.size() > 1 ? Localization::Get("General.FOMOPopup.SubtitlePlural")
                                           : Localization::Get("General.FOMOPopup.SubtitleSingular"));
  return !streaks.empty();
}

}  // namespace rewards
