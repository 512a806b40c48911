/*
 * Deals a player a set of daily tasks, counts play towards them and pays for what was reached.
 * TryStartNewDay ends a cycle that has run out and deals the next; TrackProgress then raises its
 * decks, ClaimTask turns their progress into tokens and tokens into milestone rewards, and
 * CheckTierTransition carries the same cycle on into gold. All of this works on the one persisted
 * DailyTasksUserData, and a change has to be saved before DailyTasksChangedEvent tells the
 * listeners. Steps that pay something are grouped with the marks that record the payment, so that
 * a kill in between doesn't pay twice.
 */
#include "features/daily_tasks/daily_tasks_service.h"

#include <fmt/format.h>

#include <algorithm>

#include "base/text.h"
#include "contracts/levels/level_progression_service.h"
#include "economy/inventory/transaction_contexts.h"
#include "economy/payments/payments.h"
#include "economy/settings/economy_settings.h"
#include "engine_support/coroutines/waits.h"
#include "features/daily_tasks/daily_tasks_tracking.h"
#include "framework/calendar/wait.h"
#include "framework/events/event_bus.h"
#include "framework/logging.h"
#include "framework/persistence/save_together.h"
#include "kit/waits.h"
#include "sdk/host/identity_provider.h"
#include "ui/toasts/toast_service.h"

namespace daily_tasks {
namespace {

using base::TimeSpan;
using economy::RewardBundle;

// A cycle counts from its day's midnight, so a shorter one that was dealt at noon would be over as
// soon as it began.
constexpr int32_t shortestCycleInHours = 24;

template <class... Values>
void Note(fmt::format_string<Values...> format, Values&&... values) {
  framework::Log::Info("[DailyTasks] " + fmt::format(format, std::forward<Values>(values)...));
}

int32_t LevelOrdinal() {
  return Services::LevelProgression().LevelOrdinal();
}

int32_t EntryFee() {
  return static_cast<int32_t>(rules::Currency(Settings::Economy().GetGameStartCostForLevel(LevelOrdinal())).Amount());
}

RewardBundle RewardOf(const DailyTaskCycleData& cycle, int32_t milestone) {
  return RewardBundle::CreateItemBundle(cycle.Milestones().at(static_cast<size_t>(milestone)).Rewards());
}

// The occasion and the milestone's index name the transaction: "expired_milestone" and 2 give
// "expired_milestone_2".
rules::ItemTransactionContext ContextOf(const DailyTaskCycleData& cycle, int32_t milestone, std::string_view occasion) {
  const int32_t tokens = cycle.Milestones().at(static_cast<size_t>(milestone)).tokensRequired;
  return economy::TransactionContext::CreateContext(
      economy::GameFeature::DailyTasks, fmt::format("{}_{}", occasion, milestone),
      fmt::format("tier:{},milestone:{},tokens:{}", base::TextOf(cycle.currentTier), milestone, tokens));
}

}  // namespace

base::Routine DailyTasksService::Start() {
  co_yield kit::WaitForThePlayer();
  // StartNewCycle draws the variants from the core user id, so the identity has to be there before
  // the service has started.
  co_yield engine_support::WaitForServices<sdk::IIdentityProvider>();
}

bool DailyTasksService::IsFeatureAvailable() const {
  return settings.isFeatureEnabled && LevelOrdinal() >= settings.activatesAtLevel;
}

// Zero without a cycle too, which is why HasCycleExpired asks for the cycle first. A setting of 2
// hours counts as 24, one of 48 stays 48.
TimeSpan DailyTasksService::RemainingTime() const {
  if (!ActiveCycle()) return TimeSpan::Zero();
  const TimeSpan length = TimeSpan::FromHours(std::max(settings.cycleDurationHours, shortestCycleInHours));
  return framework::LeftOfCycle(ActiveCycle()->startTime, length, time.Now());
}

// The first check also rules out a missing cycle, so the line below it may dereference. Of three
// milestones it asks for index 2.
bool DailyTasksService::IsTierFinished() const {
  if (!AreAllTasksCompleted()) return false;
  return ActiveCycle()->IsMilestoneClaimed(static_cast<int32_t>(ActiveCycle()->Milestones().size()) - 1);
}

// A missing cycle and an index past the decks both answer false. ClaimTask relies on this as its
// only check.
bool DailyTasksService::IsTaskClaimable(size_t deckIndex) const {
  const auto& cycle = ActiveCycle();
  return cycle && deckIndex < cycle->decks.size() && cycle->IsClaimable(cycle->decks[deckIndex]);
}

// Counts decks, not levels: a deck whose progress has reached two unclaimed levels adds one.
int32_t DailyTasksService::UnclaimedTaskCount() const {
  const auto& cycle = ActiveCycle();
  if (!cycle) return 0;
  return static_cast<int32_t>(
      std::ranges::count_if(cycle->decks, [&cycle](const TaskDeckData& deck) { return cycle->IsClaimable(deck); }));
}

bool DailyTasksService::TryStartNewDay() {
  if (!IsFeatureAvailable()) {
    Note("Feature not available. Level: {}, Required: {}", LevelOrdinal(), settings.activatesAtLevel);
    return false;
  }
  // While the cycle runs, the call only fills in entry fees that its decks lack.
  if (ActiveCycle() && !HasCycleExpired()) {
    BackfillTargets();
    const TimeSpan left = RemainingTime();
    Note("Active cycle still running. Remaining: {:02}:{:02}:{:02}", left.Hours(), left.Minutes(), left.Seconds());
    return false;
  }
  // The old cycle's debts, its end and the new cycle are saved as one. The old cycle has to be
  // left first, because StartNewCycle overwrites it.
  framework::SaveTogether([this] {
    if (ActiveCycle()) LeaveCycle();
    // An interrupted cycle of today goes on in place of a new one, so DayIndex stays and nothing
    // is drawn. The caller gets true in this case as well.
    if (past.GoOn(Today())) return SaveAndTell();
    StartNewCycle();
  });
  return true;
}

// A start in the future means that the clock was set back: the cycle is put aside unpaid and can
// go on once the date is right again. Otherwise it has run its course, and what it owes is settled
// from the active cycle before it is ended.
void DailyTasksService::LeaveCycle() {
  tracking::EventEnd();
  const base::DateTime start = ActiveCycle()->startTime;
  // What has not begun owes nothing.
  if (start > time.Now()) return past.PutAside(start.ToUnixSeconds());
  OweWhatWasReached();
  past.End(start.ToUnixSeconds());
}

void DailyTasksService::OweWhatWasReached() {
  // Unclaimed levels are claimed on a copy. Their tokens count towards the milestones, while the
  // stored decks stay as the player left them.
  DailyTaskCycleData cycle = *ActiveCycle();
  for (TaskDeckData& deck : cycle.decks) {
    while (cycle.IsClaimable(deck)) cycle.Claim(deck);
  }
  for (const int32_t index : cycle.ClaimableMilestones()) {
    // The mark goes into the stored cycle, not the copy, so a cycle that goes on later doesn't owe
    // the same milestone again.
    economy::Owe({owedMilestone, RewardOf(cycle, index), ContextOf(cycle, index, "expired_milestone")},
                 [this, index] { Data().ActiveCycle->claimedRewardMilestones.push_back(index); });
  }
}

void DailyTasksService::StartNewCycle() {
  // The new cycle may report its start again.
  hasTrackedEventStart = false;
  DailyTasksUserData& data = Data();
  // Without an old cycle the stored list of variants stays as it is.
  if (data.ActiveCycle) {
    data.PreviousDayVariants.clear();
    for (const TaskDeckData& deck : data.ActiveCycle->decks) data.PreviousDayVariants.push_back(deck.variant);
  }
  // Raised before the draw, which takes the index as an input: the same user, index and previous
  // variants give the same tasks.
  ++data.DayIndex;
  // Whether the cycle is early is settled here for its whole length. With a breakpoint of 100, a
  // cycle begun at level 99 keeps the early lists even when the player passes 100 during the day.
  DailyTaskCycleData cycle{.startTime = time.Now().Date(), .isEarlyGame = LevelOrdinal() < settings.levelBreakpoint};
  const Variants variants =
      SelectVariantsForDay(GetAllImplementableVariants(cycle.isEarlyGame), Services::Identity().GetCoreUserId(),
                           data.DayIndex, data.PreviousDayVariants, settings.tasksPerCycle);
  std::vector<std::string> names;
  for (const TaskVariant variant : variants) {
    names.push_back(base::TextOf(variant));
    // The fee is kept in the deck, so the target doesn't move when a higher level costs more. Zero
    // stands for a variant that doesn't scale.
    cycle.decks.push_back({.taskType = GetTaskType(variant),
                           .variant = variant,
                           .resolvedTargetAmount = UsesScaledTarget(variant) ? EntryFee() : 0});
  }
  data.ActiveCycle = std::move(cycle);
  SaveAndTell();
  Note("Started new cycle. DayIndex: {}, Variants: {}", DayIndex(), base::Join(names, ", "));
}

// Old records have no entry fee in their decks.
void DailyTasksService::BackfillTargets() {
  // A scaled deck with zero takes the fee of the player's present level. TryStartNewDay calls this
  // only with a running cycle, so there is one to dereference.
  for (TaskDeckData& deck : Data().ActiveCycle->decks) {
    if (!UsesScaledTarget(deck.variant) || deck.resolvedTargetAmount != 0) continue;
    deck.resolvedTargetAmount = EntryFee();
    SavePersistedData();
    Note("Backfilled ResolvedTargetAmount with gameStartCost={}", deck.resolvedTargetAmount);
  }
}

void DailyTasksService::TrackEventStartIfNeeded() {
  // The exchange sets the flag and answers its old value, so only the first call reports. The flag
  // isn't persisted.
  if (!std::exchange(hasTrackedEventStart, true)) tracking::EventStart();
}

// Both tracking methods pass through here. The expiry has to be asked for, because a cycle that
// has run out stays in the data until the next begins. The answer is an index, with which the
// callers reach the mutable deck.
std::optional<size_t> DailyTasksService::OpenDeckOf(TaskVariant variant) const {
  if (!IsInitialized() || !ActiveCycle() || HasCycleExpired()) return {};
  const std::vector<TaskDeckData>& decks = ActiveCycle()->decks;
  const auto deck = std::ranges::find(decks, variant, &TaskDeckData::variant);
  if (deck == decks.end() || deck->isCompleted) return {};
  return static_cast<size_t>(deck - decks.begin());
}

void DailyTasksService::TrackProgress(TaskVariant variant, int64_t amount) {
  const std::optional<size_t> index = OpenDeckOf(variant);
  if (!index || amount < 1) return;
  // Taken before the change, so that the end of the method can tell whether this very step made
  // the deck claimable.
  const bool wasReached = IsTaskClaimable(*index);
  int32_t& progress = Data().ActiveCycle->decks[*index].cumulativeProgress;
  // The sum is made in 64 bits and capped: 2147483000 + 1000 becomes 2147483647 instead of
  // wrapping round to a negative number.
  const int32_t before = std::exchange(progress, static_cast<int32_t>(std::min<int64_t>(progress + amount, INT32_MAX)));
  Note("Progress: {} {} -> {}", base::TextOf(variant), before, progress);
  SaveAndTell();
  tracking::StageProgressed(*index, amount);
  // One step over several levels announces once, and further levels pass silently while one waits
  // to be claimed.
  if (!wasReached && IsTaskClaimable(*index)) AnnounceCompletion(*index);
}

void DailyTasksService::UndoTrackProgress(TaskVariant variant, int32_t amount) {
  const std::optional<size_t> index = OpenDeckOf(variant);
  if (!index || amount < 1) return;
  int32_t& progress = Data().ActiveCycle->decks[*index].cumulativeProgress;
  if (progress == 0) return;
  // Stops at zero: 3 less 5 leaves 0. Levels that were already claimed keep their tokens, as only
  // the progress changes.
  const int32_t before = std::exchange(progress, std::max(progress - amount, 0));
  Note("Undo Progress: {} {} -> {}", base::TextOf(variant), before, progress);
  SaveAndTell();
}

// The deck must have a current level, whose reward is dereferenced here. TrackProgress calls this
// only for a claimable deck.
void DailyTasksService::AnnounceCompletion(size_t deckIndex) const {
  tracking::StageCompleted(deckIndex);
  const TaskDeckData& deck = ActiveCycle()->decks[deckIndex];
  Note("Task completed: {} Level {}, Reward: {} tokens", base::TextOf(deck.variant), deck.currentLevel,
       ActiveCycle()->LevelOf(deck)->tokenReward);
  Services::ToastNotificationService().Trigger(
      {.Title = TextOfTask(deck.variant, ActiveCycle()->TargetOf(deck)), .FeatureString = "DailyTasks"});
}

DailyTasksService::Claimed DailyTasksService::ClaimTask(size_t deckIndex) {
  if (!IsTaskClaimable(deckIndex)) return {};
  Claimed claimed;
  framework::SaveTogether([&] {
    DailyTaskCycleData& cycle = *Data().ActiveCycle;
    // Read before Claim, which moves the deck on to its next level. The first log line subtracts 1
    // for the same reason.
    const int32_t stage = tracking::StageIndexOf(deckIndex);
    TaskDeckData& deck = cycle.decks[deckIndex];
    claimed.tokens = cycle.Claim(deck);
    SavePersistedData();
    Note("Claimed task: {} Level {}, Tokens: +{}, Total: {}", base::TextOf(deck.variant), deck.currentLevel - 1,
         claimed.tokens, cycle.tokensCollected);
    Note("After claim: {} CurrentLevel={}, maxLevels={}", base::TextOf(deck.variant), deck.currentLevel,
         cycle.LevelCountOf(deck));
    tracking::Claimed(deckIndex, claimed.tokens, stage);
    // Asked after the tokens were added. One claim can reach several milestones, and each is
    // granted in turn.
    for (const int32_t index : cycle.ClaimableMilestones()) claimed.milestones.push_back(ClaimMilestone(index));
  });
  // Told only after the grouped save, when the tokens and the milestones are both in place.
  Services::EventBus().PublishToAll(DailyTasksChangedEvent{});
  return claimed;
}

RewardBundle DailyTasksService::ClaimMilestone(int32_t index) {
  const DailyTaskCycleData& cycle = *ActiveCycle();
  // The mark is handed to Grant rather than set after it, as a kill between the two could pay the
  // milestone again. What was granted can differ from the configured reward, so the callers get
  // the resolved bundle.
  const RewardBundle granted = economy::Grant(RewardOf(cycle, index), ContextOf(cycle, index, "milestone"), [&] {
    ModifyData([index](DailyTasksUserData& data) { data.ActiveCycle->claimedRewardMilestones.push_back(index); });
  });
  Note("Claimed milestone {}: {} reward(s) -> resolved to {} item(s)", index, RewardOf(cycle, index).Rewards.size(),
       granted.Rewards.size());
  tracking::RewardUnlocked(cycle.Milestones()[static_cast<size_t>(index)].tokensRequired);
  return granted;
}

// May be called at any time: without a cycle, in gold or with open decks it only logs.
void DailyTasksService::CheckTierTransition() {
  if (!ActiveCycle()) return Note("CheckTierTransition: ActiveCycle is null");
  if (IsGoldTierUnlocked()) return Note("CheckTierTransition: CurrentTier is Gold, not Basic");
  Note("CheckTierTransition: {}/{} decks completed", ActiveCycle()->CompletedDecks(), ActiveCycle()->decks.size());
  if (!AreAllTasksCompleted()) return Note("CheckTierTransition: Not all decks completed yet");
  Note("CheckTierTransition: All decks completed! Transitioning to Gold tier...");
  // Reported while the cycle still stands in its basic tier.
  tracking::PhaseCompleted();
  // The progress stays and the tokens go back to zero, so a deck can be claimable in gold at once.
  Data().ActiveCycle->BeginTier(DailyTaskTier::Gold);
  SaveAndTell();
  Note("Transitioned to Gold tier. Decks reset (progress carried over), tokens reset.");
}

void DailyTasksService::Tamper(const std::function<void(DailyTasksUserData&)>& change) {
  change(Data());
  SaveAndTell();
}

void DailyTasksService::SaveAndTell() {
  SavePersistedData();
  Services::EventBus().PublishToAll(DailyTasksChangedEvent{});
}

}  // namespace daily_tasks
