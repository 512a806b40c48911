/*
 * Runs the trail's popup: one day's steps, the tabs of the days and the bar of milestones. What it
 * shows is read from the service and drawn again whenever TreatTrailChangedEvent arrives; the
 * popup itself remembers the chosen day and how many claims are still being shown. A claim is
 * settled in the service first, and then the tokens fly, the rewards open one by one and the bar
 * is redrawn. A routine watches the calendar, moves on to a new day and closes the popup when the
 * trail is over.
 */
#include "features/treat_trail/treat_trail_popup.h"

#include <fmt/format.h>

#include "contracts/economy/game_feature.h"
#include "contracts/economy/rewards_service.h"
#include "contracts/home/home_events.h"
#include "engine/animation/animator.h"
#include "engine/core/registry.h"
#include "engine/templates/template.h"
#include "features/treat_trail/shortcuts.h"
#include "features/treat_trail/treat_trail_tracking.h"
#include "kit/celebration/celebration_popup.h"
#include "kit/views/time_tag.h"
#include "kit/views/token_flight.h"
#include "rewards/popup/rewards_popup.h"
#include "ui/controls/ostrel_button.h"
#include "ui/tooltips/tooltip.h"

namespace treat_trail {
namespace {

using economy::GameFeature;
using engine::Ref;
using telemetry::GuiElement;

void ExplainAbove(const engine::Component& target, std::string_view clickSource, std::string_view key) {
  ui::TooltipHelper::Explain(target.Place(), key, clickSource, ui::ToolTipOrientation::Vertical);
}

}  // namespace

DESCRIBE(TreatTrailPopup) {
  type.From<Popup>().FIELD(infoButton).FIELD(nutCracker).FIELD(track).FIELD(timeTag).FIELD(completedDayBanner);
  type.FIELD(tabsContainer).FIELD(dayTabTemplet).FIELD(stepsContainer).FIELD(stepViewTemplet);
}
COMPONENT(TreatTrailPopup);

Ref<TreatTrailPopup> TreatTrailPopup::Open() {
  const auto settings = ui::PopupSettings::Default().WithAutoCloseOnBackground();
  const Ref<TreatTrailPopup> popup = ui::PopupManager::Instance().Open<TreatTrailPopup>(settings);
  popup->SelectTheNewestDay();
  tracking::PopupShown();
  return popup;
}

Ref<TreatTrailStepView> TreatTrailPopup::FindFirstClaimableView() const {
  // The list may hold more rows than the shown day has steps. IsStepClaimable is false for an
  // index the day lacks, so leftover rows are passed over.
  for (int32_t step = 0; step < std::ssize(stepViews); ++step) {
    if (Trail().IsStepClaimable({selectedDayIndex, step})) return stepViews[static_cast<size_t>(step)];
  }
  return {};
}

void TreatTrailPopup::OnOpened() {
  timeTag->Follow([] { return Trail().RemainingTime(); });
  Own(Services::EventBus().Listen<TreatTrailChangedEvent>([this] { PullDataFromService(); }));
  OnClick(infoButton, [] {
    tracking::ButtonClicked(GuiElement::InfoButton);
    tracking::InfoPopupShown();
  });
  // The shortcut to play publishes this event as well.
  CloseOn<home::PlayButtonClicking>();
  Start(FollowTheCalendar());
}

void TreatTrailPopup::OnClosing(bool isCloseButtonClicked) {
  if (isCloseButtonClicked) tracking::ButtonClicked(GuiElement::CloseButton);
}

base::Routine TreatTrailPopup::FollowTheCalendar() {
  // Checked in each frame, so a popup left open over midnight UTC jumps to the day that has just
  // been unlocked.
  while (Trail().IsActive()) {
    if (Trail().CurrentDayIndex() != lastKnownDayIndex) SelectTheNewestDay();
    co_yield base::nextFrame;
  }
  // The last rewards wait in the queue behind this popup.
  co_yield base::Until([this] { return claimsBeingShown == 0; });
  Close();
}

void TreatTrailPopup::SelectTheNewestDay() {
  lastKnownDayIndex = Trail().CurrentDayIndex();
  // CurrentDayIndex counts unlocked days, so the newest one lies one below it: 3 unlocked days
  // select index 2. With none unlocked it stays at 0.
  selectedDayIndex = std::max(lastKnownDayIndex - 1, 0);
  // Comes after the two indices are set, because recording a login publishes a change and the
  // listener redraws with them. The pull below is still needed for when the login was already
  // recorded.
  Trail().RecordDailyLogin();
  PullDataFromService();
}

void TreatTrailPopup::PullDataFromService() {
  ShowTabs();
  ShowSteps();
  // During a claim the service already holds the new total. Drawing it now would move the bar
  // before the tokens arrive.
  if (claimsBeingShown == 0) ShowMilestones();
}

void TreatTrailPopup::ShowTabs() {
  // Tabs are made once and kept, so later calls start past the last day and go straight to
  // binding. The names "Day1" and so on are what the scripted and automated players tap.
  for (auto day = static_cast<int32_t>(dayTabViews.size()); day < Trail().DayCount(); ++day) {
    const auto tab = dayTabViews.emplace_back(engine::Instantiate(dayTabTemplet, tabsContainer));
    tab->Owner().SetName(fmt::format("Day{}", day + 1));
    OnClick(tab->button, [this, day] { OnDayTabClicked(day); });
  }
  for (int32_t day = 0; const auto& tab : dayTabViews) {
    tab->Bind(day, day == selectedDayIndex);
    ++day;
  }
}

void TreatTrailPopup::ShowSteps() {
  const bool isCompleted = Trail().IsDayCompleted(selectedDayIndex);
  // A completed day has no rows, just the banner.
  const size_t rows = isCompleted ? 0 : Trail().GetStepsForDay(selectedDayIndex).size();
  completedDayBanner->SetActive(isCompleted);
  // Rows are added when a day needs more than there are, and reused otherwise. After a day of four
  // steps, a day of three rebinds the first three and switches the fourth off.
  for (size_t row = stepViews.size(); row < rows; ++row) {
    const auto view = stepViews.emplace_back(engine::Instantiate(stepViewTemplet, stepsContainer));
    view->Owner().SetName(fmt::format("Step{}", row + 1));
    // The handler keeps the row alone and reads the day when it is clicked, so the same view can
    // serve whichever day is shown.
    OnClick(view->claimButton, [this, row] { OnClaimStepClicked(row); });
    OnClick(view->shortcutButton, [this, row] { OnShortcutClicked(row); });
  }
  for (size_t row = 0; row < stepViews.size(); ++row) {
    stepViews[row]->Owner().SetActive(row < rows);
    if (row < rows) stepViews[row]->Bind({selectedDayIndex, static_cast<int32_t>(row)});
  }
}

void TreatTrailPopup::ShowMilestones() {
  std::vector<kit::MilestoneBar::Stop> stops;
  for (int32_t index = 0; const TreatTrailMilestoneDefinition& milestone : Settings::TreatTrail().milestones) {
    const auto prize = Services::Rewards().ResolveToDisplay(Trail().GetMilestoneRewards(index), {}, true);
    stops.push_back({milestone.tokensRequired, prize, Trail().IsMilestoneClaimed(index)});
    ++index;
  }
  track->SetStops(stops);
  track->SetPoints(Trail().TokensCollected());
  track->ExplainPrizes("TreatTrailMilestoneReward");
}

void TreatTrailPopup::OnDayTabClicked(int32_t day) {
  // A locked day explains itself and leaves the selection as it was.
  if (!Trail().WasDayUnlocked(day)) {
    return ExplainAbove(*dayTabViews[static_cast<size_t>(day)], "TreatTrailDayTab", "Meta.TreatTrail.DayTooltip");
  }
  tracking::ButtonClicked(GuiElement::TreatTrailDayButton);
  selectedDayIndex = day;
  // The bar is the same for all days, so it is not redrawn here.
  ShowTabs();
  ShowSteps();
  stepsContainer->Get<engine::Animator>()->Play("Turn");
}

void TreatTrailPopup::OnShortcutClicked(size_t row) {
  // Asked before closing, because with an empty way the popup has to stay open to carry the
  // tooltip.
  const Way way = WayTo(Trail().GetStepsForDay(selectedDayIndex).at(row).shortcut);
  if (!way) return ExplainAbove(*stepViews[row]->shortcutButton, "TreatTrailShortcut", "Meta.TreatTrail.NotAvailable");
  // Closing comes first: the ways count on it, and the one through a home button waits until this
  // popup is gone.
  Close();
  way();
}

void TreatTrailPopup::OnClaimStepClicked(size_t row) {
  const StepId id{selectedDayIndex, static_cast<int32_t>(row)};
  // ClaimStep makes the same check, but ClaimAndShow would send tokens flying even if it granted
  // nothing.
  if (!Trail().IsStepClaimable(id)) return;
  tracking::ButtonClicked(GuiElement::ClaimButton);
  Start(ClaimAndShow(id));
}

base::Routine TreatTrailPopup::ClaimAndShow(StepId id) {
  const auto row = static_cast<size_t>(id.step);
  const int32_t tokens = Trail().GetStepsForDay(id.day).at(row).tokenReward;
  // Raised before ClaimStep, whose event redraws this popup and would otherwise move the bar at
  // once. It is a counter and not a flag because a second claim may start while the first is still
  // being shown.
  ++claimsBeingShown;
  // The claim is complete here. What follows is display, so closing the popup midway takes nothing
  // from the player.
  const Milestones milestones = Trail().ClaimStep(id);
  if (nutCracker->IsActive()) nutCracker->Get<engine::Animator>()->Play("Hop");
  if (tokens > 0) {
    tracking::TokensClaimed(id, tokens);
    co_yield LetTokensFly(row, tokens, !milestones.empty());
  }
  // Marked by hand, because ShowMilestones is held back until the claims have been shown.
  for (const auto& milestone : milestones) track->SetClaimed(milestone.index);
  co_yield ShowRewards(milestones);
  // When claims overlap, the last one to finish brings the bar in line with the saved data.
  if (--claimsBeingShown == 0) ShowMilestones();
}

base::Routine TreatTrailPopup::LetTokensFly(size_t row, int32_t tokens, bool reachesAMilestone) {
  const Ref<engine::SceneObject> walnut = track->IconNode();
  // The bounce runs later, when the node may no longer exist.
  const auto bounce = [walnut] {
    if (walnut) walnut->Get<engine::Animator>()->Play("Bounce");
  };
  // Claiming a day's last step swaps the rows for the banner, so this row may already be switched
  // off. Its view stays in the list, and the flight can still take its position from it.
  return kit::LetTokensFly(track, {.burst = &ui::EffectManager::ShowTreatTrailBurst,
                                   .tokens = tokens,
                                   .start = stepViews[row]->claimButton->Place().Position(),
                                   .end = walnut->Place().Position(),
                                   .points = [] { return Trail().TokensCollected(); },
                                   .onFirstArrival = bounce,
                                   .reachesAMilestone = reachesAMilestone});
}

// The list is taken by value so that the routine has its own copy across the waits.
base::Routine TreatTrailPopup::ShowRewards(Milestones milestones) {
  for (const auto& milestone : milestones) {
    const rewards::RewardsPopupOptions options{.customTitleKey = "Meta.TreatTrail.RewardUnlocked"};
    const auto popup = rewards::RewardsPopup::Open(GameFeature::TreatTrail, milestone.rewards, options);
    tracking::RewardPopupShown(milestone.index);
    // Waiting here makes several rewards appear one after another.
    co_yield ui::WaitToBeClosed(popup);
    // Only the last milestone goes past this line: with five of them, index 4 gives 5, which is
    // not below the count. Then comes the celebration, and the trail's popup closes.
    if (milestone.index + 1 < Trail().MilestoneCount()) continue;
    kit::CelebrationPopup::Open(GameFeature::TreatTrail);
    Close();
  }
}

}  // namespace treat_trail
