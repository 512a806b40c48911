/*
 * Shows the day's decks as cards under a bar of milestones and takes their claims. The popup keeps
 * no copy of the tasks: it pulls them from the service when it opens and again at each
 * DailyTasksChangedEvent. A claim changes the service first and is animated afterwards, so a
 * counter holds the bar back until the tokens have landed. When the prizes have been seen,
 * FinishTheTier either leads on to Gold or celebrates and closes.
 */
#include "features/daily_tasks/daily_tasks_popup.h"

#include "contracts/economy/game_feature.h"
#include "contracts/economy/rewards_service.h"
#include "contracts/home/home_events.h"
#include "engine/animation/animator.h"
#include "engine/core/registry.h"
#include "engine/templates/template.h"
#include "engine/widgets/button.h"
#include "engine/widgets/label.h"
#include "engine/widgets/slider.h"
#include "features/daily_tasks/daily_tasks_tracking.h"
#include "framework/logging.h"
#include "kit/celebration/celebration_popup.h"
#include "kit/views/time_tag.h"
#include "kit/views/token_flight.h"
#include "rewards/hand_out/collection_targets.h"
#include "rewards/popup/rewards_popup.h"
#include "ui/controls/state_root.h"
#include "ui/formatting/share_format.h"
#include "ui/localization/localization.h"

namespace daily_tasks {
namespace {

using economy::GameFeature;
using engine::Ref;
using telemetry::GuiElement;

// As the card's template names them.
struct CardLook {
  const char* decoration;
  const char* color;
};

// The order of the tests decides: the bet-up variant keeps its own look whatever the later tests
// would say, and a scaled target outranks the task's type.
CardLook LookOf(TaskVariant variant) {
  if (variant == TaskVariant::PlayWithBetUp) return {"Betup", "Pink"};
  if (UsesScaledTarget(variant)) return {"Coins", "Orange"};
  if (GetTaskType(variant) == TaskType::CardInteraction) return {"Suits", "Pink"};
  return {GetTaskType(variant) == TaskType::GameplayAction ? "Cards" : "Default", "Blue"};
}

std::string StarStateOf(int32_t claimedLevels, bool isGold) {
  if (claimedLevels <= 0) return "Star0";
  // The stars stop at three and carry the tier: two levels in Basic give "Star2_Basic", and five
  // in Gold give "Star3_Golden". Only "Star0" has no suffix.
  return "Star" + std::to_string(std::min(claimedLevels, 3)) + (isGold ? "_Golden" : "_Basic");
}

// Throws without a cycle, so PullDataFromService checks for one before it draws anything.
const DailyTaskCycleData& Cycle() {
  return Services::DailyTasks().ActiveCycle().value();
}

}  // namespace

// A deck's market stall.
class TaskDeckView final : public engine::Component {
 public:
  static void Describe(base::Describing<TaskDeckView>& type);

  // Sets the states and words afresh on each call, so a view can be bound again after a claim, a
  // change of tier or a new day.
  void Bind(const DailyTaskCycleData& cycle, const TaskDeckData& deck) {
    const bool isGold = cycle.currentTier == DailyTaskTier::Gold;
    decoration->SetState(LookOf(deck.variant).decoration);
    face->SetState(isGold ? "Golden" : LookOf(deck.variant).color);
    stars->SetState(StarStateOf(deck.currentLevel, isGold));
    progress->SetState(deck.isCompleted ? "Claimed" : cycle.IsClaimable(deck) ? "ToClaim" : "InProgress");

    const int32_t target = cycle.TargetOf(deck);
    taskName->SetText(TextOfTask(deck.variant, target).Value);
    barWords->SetText(ui::FormatProgress(deck.cumulativeProgress, target));
    // The target is 0 for a variant that the settings don't know, and the bar then stays empty
    // instead of dividing by zero.
    bar->SetShare(target > 0 ? static_cast<float>(deck.cumulativeProgress) / static_cast<float>(target) : 0);
    // A completed deck still shows the reward of its last level. An unknown variant has no level,
    // and its label is left as it was.
    if (const auto* level = cycle.LevelOf(deck)) rewardAmount->SetText(std::to_string(level->tokenReward));
  }

  Ref<engine::Button> cardButton;
  Ref<engine::Button> claimButton;

 private:
  Ref<ui::StateRoot> face;
  Ref<ui::StateRoot> decoration;
  Ref<ui::StateRoot> stars;
  Ref<ui::StateRoot> progress;
  Ref<engine::Label> taskName;
  Ref<engine::Slider> bar;
  Ref<engine::Label> barWords;
  Ref<engine::Label> rewardAmount;
};

DESCRIBE(TaskDeckView) {
  type.FIELD(cardButton).FIELD(claimButton).FIELD(face).FIELD(decoration).FIELD(stars).FIELD(progress);
  type.FIELD(taskName).FIELD(bar).FIELD(barWords).FIELD(rewardAmount);
}
COMPONENT(TaskDeckView);

DESCRIBE(DailyTasksPopup) {
  type.From<Popup>().FIELD(track).FIELD(tokenCollectionTarget).FIELD(goldTierIndicator).FIELD(timeTag);
  type.FIELD(infoButton).FIELD(cards).FIELD(cardPattern);
}
COMPONENT(DailyTasksPopup);
COMPONENT(DailyTasksTransitionPopup);

Ref<DailyTasksPopup> DailyTasksPopup::Open(telemetry::GuiPlace openedFrom) {
  // Comes first, so that the popup and its tracking meet today's cycle and not one that has run
  // out.
  Services::DailyTasks().TryStartNewDay();
  tracking::PopupShown(openedFrom);
  Services::DailyTasks().TrackEventStartIfNeeded();
  return ui::PopupManager::Instance().Open<DailyTasksPopup>(ui::PopupSettings::Default().WithAutoCloseOnBackground());
}

void DailyTasksPopup::OnOpened() {
  PullDataFromService();
  // The listener captures this popup, so it must not outlive it; Own ties the two together.
  Own(Services::EventBus().Listen<DailyTasksChangedEvent>([this] { PullDataFromService(); }));
  OnClick(infoButton, [] { tracking::ButtonTapped(GuiElement::InfoButton); });
  CloseOn<home::PlayButtonClicking>();
  // The game may have stopped between the last claim and the step up.
  if (!Services::DailyTasks().IsGoldTierUnlocked()) FinishTheTier();
}

void DailyTasksPopup::OnClosing(bool isCloseButtonClicked) {
  if (isCloseButtonClicked) tracking::ButtonTapped(GuiElement::CloseButton);
}

void DailyTasksPopup::PullDataFromService() {
  // The record may lose its cycle while the popup is open, as after the ResetData cheat, and
  // Cycle() below would throw.
  if (!Services::DailyTasks().ActiveCycle()) return Close();
  framework::Log::Info("[DailyTasks] Popup pulling data from service. CurrentTier: " +
                       base::TextOf(Cycle().currentTier));
  goldTierIndicator->SetActive(Services::DailyTasks().IsGoldTierUnlocked());
  // Given a function and not a value, so the tag can ask for the time again as it runs down.
  timeTag->Follow([] { return Services::DailyTasks().RemainingTime(); });
  ShowCards();
  // The service announces a claim before its tokens have flown. Drawing the bar now would run
  // ahead of them, so ClaimAndShow draws it when the last flight ends.
  if (claimsBeingShown == 0) ShowMilestones();
}

void DailyTasksPopup::ShowCards() {
  const std::vector<TaskDeckData>& decks = Cycle().decks;
  // Views are made only for decks that have none yet and are then reused. Their handlers hold the
  // index and not the deck, so they stay right when a new cycle brings other decks.
  for (size_t index = taskDeckViews.size(); index < decks.size(); ++index) {
    const Ref<TaskDeckView> view = taskDeckViews.emplace_back(engine::Instantiate(cardPattern, cards));
    OnClick(view->cardButton, [index] { tracking::CardTapped(index); });
    OnClick(view->claimButton, [this, index] { Claim(index); });
  }
  for (size_t index = 0; index < taskDeckViews.size(); ++index) {
    // Views left over from a longer cycle are hidden, not destroyed: with three views and two
    // decks, the third goes dark.
    taskDeckViews[index]->Owner().SetActive(index < decks.size());
    if (index < decks.size()) taskDeckViews[index]->Bind(Cycle(), decks[index]);
  }
}

void DailyTasksPopup::ShowMilestones() {
  std::vector<kit::MilestoneBar::Stop> stops;
  for (const auto& milestone : Cycle().Milestones()) {
    const auto prize = economy::RewardBundle::CreateItemBundle(milestone.Rewards());
    // The size is read before the stop is added, so it is the index of this very milestone: 0 for
    // the first, 1 for the second.
    stops.push_back({milestone.tokensRequired, Services::Rewards().ResolveToDisplay(prize, {}, true),
                     Cycle().IsMilestoneClaimed(static_cast<int32_t>(stops.size()))});
  }
  track->SetStops(stops);
  track->SetPoints(Cycle().tokensCollected);
  track->ExplainPrizes("DailyTasksMilestoneReward");
  for (int index = 0; index < std::ssize(stops); ++index) {
    OnClick(track->PrizeButton(index), [] { tracking::RewardBarInfoTapped(); });
  }
}

void DailyTasksPopup::Claim(size_t deckIndex) {
  // A tap on a deck that can't be claimed does nothing and isn't tracked.
  if (!Services::DailyTasks().IsTaskClaimable(deckIndex)) return;
  tracking::ClaimButtonTapped(deckIndex);
  Start(ClaimAndShow(deckIndex));
}

base::Routine DailyTasksPopup::ClaimAndShow(size_t deckIndex) {
  // Raised before the claim, because the change it announces would otherwise redraw the bar at
  // once.
  ++claimsBeingShown;
  // The claim is complete before the first wait, so closing the popup midway cuts short only the
  // show.
  const DailyTasksService::Claimed claimed = Services::DailyTasks().ClaimTask(deckIndex);
  taskDeckViews[deckIndex]->Get<engine::Animator>()->Play("Claim");
  co_yield LetTokensFly(deckIndex, claimed);
  // Claims can overlap. With two in flight the counter goes from 2 to 1 and then to 0, and only
  // the last to land draws the bar.
  if (--claimsBeingShown == 0) ShowMilestones();

  // One popup for each milestone reached, each waiting until the one before it is closed.
  for (const economy::RewardBundle& reward : claimed.milestones) {
    const std::string description = ui::Localization::Get("Meta.DailyTasks.RewardReached");
    const auto shown = rewards::RewardsPopup::Open(GameFeature::DailyTasks, reward, {.rewardDescription = description});
    co_yield ui::WaitToBeClosed(shown);
  }
  // The end of the tier is looked for only after a claim that reached a milestone, and only once
  // its prizes have been seen.
  if (!claimed.milestones.empty()) FinishTheTier();
}

// Not a routine itself: it builds the options at once and hands on the flight's routine, so the
// reference to the claim isn't needed once it returns.
base::Routine DailyTasksPopup::LetTokensFly(size_t deckIndex, const DailyTasksService::Claimed& claimed) {
  // Holds the target by value and tests it on arrival, as the target may be gone by the time the
  // tokens land.
  const auto bounce = [target = tokenCollectionTarget] {
    if (target) target->Bounce();
  };
  return kit::LetTokensFly(track, {.burst = &ui::EffectManager::ShowDailyTasksBurst,
                                   .tokens = claimed.tokens,
                                   .start = taskDeckViews[deckIndex]->Place().Position(),
                                   .end = tokenCollectionTarget->CollectionPosition(),
                                   .points = [] { return Cycle().tokensCollected; },
                                   .onFirstArrival = bounce,
                                   .reachesAMilestone = !claimed.milestones.empty()});
}

// Does nothing until the service calls the tier finished. The Gold branch closes the popup, which
// is why OnOpened calls this only in Basic: a finished Gold tier can still be opened and looked
// at.
void DailyTasksPopup::FinishTheTier() {
  DailyTasksService& tasks = Services::DailyTasks();
  if (!tasks.IsTierFinished()) return;
  tracking::PhaseCompletedShown();
  if (tasks.IsGoldTierUnlocked()) {
    tracking::PhaseCompleted();
    kit::CelebrationPopup::Open(GameFeature::DailyTasks);
    Close();
  } else {
    ui::PopupManager::Instance().Open<DailyTasksTransitionPopup>(
        ui::PopupSettings::Default().WithAutoCloseOnBackground());
    // The step is taken here and not by the transition popup, so the player reaches Gold however
    // that popup is closed.
    tasks.CheckTierTransition();
  }
}

}  // namespace daily_tasks
