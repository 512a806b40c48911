/*
 * Keeps the trail's rules: which days are unlocked, how steps progress, what a claim grants and
 * how the trail ends. Time is counted in UTC calendar days from a saved start, which IsActive and
 * DaysElapsed may correct after the device's clock has been changed. Logins, levels and other
 * progress meet in SetProgress; ClaimStep then turns a reached step into tokens, and tokens into
 * milestones. When the days are over, SnapshotFeatureEndIfNeeded marks the rewards as pending, and
 * WindUp later pays what was left.
 */
#include "features/treat_trail/treat_trail_service.h"

#include <fmt/format.h>

#include <algorithm>

#include "contracts/economy/rewards_service.h"
#include "contracts/levels/level_progression_service.h"
#include "contracts/scenes/application_events.h"
#include "economy/inventory/transaction_contexts.h"
#include "economy/payments/payments.h"
#include "engine_support/coroutines/waits.h"
#include "features/card_backs/card_back_service.h"
#include "features/treat_trail/progress_tracker.h"
#include "features/treat_trail/treat_trail_tracking.h"
#include "framework/calendar/wait.h"
#include "framework/events/event_bus.h"
#include "framework/persistence/save_together.h"
#include "kit/waits.h"

namespace treat_trail {
namespace {

using base::TimeSpan;
using rules::ItemTransactionContext;

// Dividing Unix seconds by this gives the number of a UTC day: 86399 is still day 0, and 86400 is
// day 1.
constexpr int64_t secondsInADay = 24 * 60 * 60;

int32_t LevelOrdinal() {
  return Services::LevelProgression().LevelOrdinal();
}

template <class List>
bool HasIndex(const List& list, int32_t index) {
  // The size is signed here, so a negative index is compared as it is. Callers convert the index
  // to size_t after this check.
  return index >= 0 && index < std::ssize(list);
}

// The second parameter is unused, but it keeps the signature equal to ContextOfTheEnd, so that
// GrantReachedMilestones can take either. The doubled braces are fmt's escape: index 2 gives
// {"event":"TreatTrail","chest":2}.
ItemTransactionContext ContextOfAClaim(int32_t index, int32_t /*tokensRequired*/) {
  return economy::TransactionContext::CreateContext(economy::GameFeature::TreatTrail,
                                                    fmt::format("treat_trail_milestone_{}", index),
                                                    fmt::format(R"({{"event":"TreatTrail","chest":{}}})", index));
}

ItemTransactionContext ContextOfTheEnd(int32_t index, int32_t tokensRequired) {
  return ItemTransactionContext::Builder()
      .FeatureDetails(fmt::format("treat_trail_end_milestone_{}", index))
      .Details(fmt::format("milestone:{},tokens:{}", index, tokensRequired))
      .Build();
}

}  // namespace

TreatTrailService::TreatTrailService(framework::Persisted<TreatTrailUserData> data, const TreatTrailSettings& settings,
                                     const base::ITimeProvider& time)
    : ServiceWithPersistedData(data), settings(settings), time(time), past(data) {}

// Defined here, where TreatTrailProgressTracker is complete, as destroying a unique_ptr to it
// needs the whole type.
TreatTrailService::~TreatTrailService() = default;

base::Routine TreatTrailService::Start() {
  co_yield kit::WaitForThePlayer();
  co_yield engine_support::WaitForServices<economy::IRewardsService, card_backs::ICardBackService>();
  tracker = std::make_unique<TreatTrailProgressTracker>(*this, settings);
  // Coming back to the app may happen on a later day, so the login and the end are checked again.
  // Losing focus is ignored.
  focusChanges = Services::EventBus().Listen<scenes::ApplicationFocusEvent>([this](const auto& change) {
    if (!change.Focus) return;
    RecordDailyLogin();
    SnapshotFeatureEndIfNeeded();
  });
  // On a trail that is over, the login and the level do nothing, and the last call marks the end.
  RecordDailyLogin();
  SyncLevelProgress();
  SnapshotFeatureEndIfNeeded();
}

bool TreatTrailService::IsFeatureAvailable() const {
  return settings.isFeatureEnabled && LevelOrdinal() == settings.unlockLevel;
}

bool TreatTrailService::IsActive() const {
  // Const, yet it may change the saved data: an ended trail can be brought back here, so this must
  // come before HasEnded is asked. The start is compared with 0 before DaysElapsed, which would
  // otherwise try to correct a start that doesn't exist.
  PutRightTheEnd();
  return !HasEnded() && StartTimestampSeconds() != 0 && DaysElapsed() < DayCount();
}

int64_t TreatTrailService::DaysElapsed() const {
  // An ended trail keeps its start, which PutRightTheEnd looks up.
  if (!HasEnded()) PutRightTheStart();
  // Counts midnights passed, not spans of 24 hours: a start at 23:00 is one day old an hour later.
  // The result is negative while a near start still lies ahead, and is then raised to 0.
  const int64_t days = time.UtcNow().ToUnixSeconds() / secondsInADay - StartTimestampSeconds() / secondsInADay;
  return std::max<int64_t>(days, 0);
}

// With seven days, a start on day 100 holds through day 106; on day 107 the difference is 7 and
// the trail is over.
bool TreatTrailService::WouldBeOn(int64_t startSeconds) const {
  const int64_t now = time.UtcNow().ToUnixSeconds();
  return startSeconds <= now && now / secondsInADay - startSeconds / secondsInADay < DayCount();
}

std::optional<int64_t> TreatTrailService::EarlierStart() const {
  // The first match wins, so the order in which past lists them decides. The id of an occurrence
  // is its start in seconds.
  for (const kit::PastOccurrence& earlier : past.All()) {
    if (WouldBeOn(earlier.id)) return earlier.id;
  }
  return {};
}

// Otherwise a clock that is set back does not bring an ended trail back.
void TreatTrailService::PutRightTheEnd() const {
  if (!HasEnded() || !past.MayGoOn(StartTimestampSeconds())) return;
  const std::optional<int64_t> start = EarlierStart();
  if (!start) return;
  // Steps, tokens and milestones are not touched, so the trail goes on with the progress it had.
  ModifyData([start](TreatTrailUserData& data) {
    data.startTimestampSeconds = *start;
    data.featureCompleted = data.hasPendingEndRewards = false;
  });
}

// One that lies ahead becomes now. If it is today's date that is wrong, the first start holds again once a trail from
// now is over. Where it wouldn't be over in time, the start is near, and is waited for on the first day.
void TreatTrailService::PutRightTheStart() const {
  const int64_t now = time.UtcNow().ToUnixSeconds();
  const int64_t start = StartTimestampSeconds();
  // With seven days, a start three days ahead is near and is left alone, while one ten days ahead
  // is replaced.
  const bool isNear = start > now && start < now + DayCount() * secondsInADay;
  if (isNear || WouldBeOn(start)) return;
  if (start > now) past.PutAside(start);
  const std::optional<int64_t> earlier = EarlierStart();
  // The start has simply run out and no other one fits, so it stays and the trail is allowed to
  // end.
  if (!earlier && start <= now) return;
  // An earlier start that would still be on is preferred to beginning again from now.
  ModifyData([&](TreatTrailUserData& data) { data.startTimestampSeconds = earlier.value_or(now); });
}

// In spite of its name this is the number of unlocked days: 1 on the day of the start, 3 after two
// midnights, and no more than DayCount once the trail is over. It is 0 before the start.
int32_t TreatTrailService::CurrentDayIndex() const {
  if (StartTimestampSeconds() == 0) return 0;
  return static_cast<int32_t>(std::clamp<int64_t>(DaysElapsed() + 1, 0, DayCount()));
}

TimeSpan TreatTrailService::RemainingTime() const {
  if (!IsActive()) return TimeSpan::Zero();
  const base::DateTime now = time.UtcNow();
  // Counts to the midnight UTC that ends the last day. With seven days, two elapsed and the time
  // at 06:00, it is five days less six hours, or 114 hours.
  return TimeSpan::FromDays(static_cast<double>(DayCount() - DaysElapsed())) - (now - now.Date());
}

// An unknown day gives an empty list that lives as long as the program, so the reference stays
// valid and callers can loop without a check.
const std::vector<TreatTrailStepDefinition>& TreatTrailService::GetStepsForDay(int32_t day) const {
  static const std::vector<TreatTrailStepDefinition> none;
  return HasIndex(settings.days, day) ? settings.days[static_cast<size_t>(day)].steps : none;
}

// A step has to be both in the settings and in the saved data; one without a saved state is
// treated as absent. The result refers to the saved state itself, so writing to step.state changes
// the data even through a const method. It must not be kept once dayData is rebuilt.
std::optional<TreatTrailService::Step> TreatTrailService::Find(StepId id) const {
  const std::vector<TreatTrailStepDefinition>& definitions = GetStepsForDay(id.day);
  if (!HasIndex(definitions, id.step) || !HasIndex(Data().dayData, id.day)) return {};
  std::vector<TreatTrailStepData>& states = Data().dayData[static_cast<size_t>(id.day)].steps;
  if (!HasIndex(states, id.step)) return {};
  return Step{id, definitions[static_cast<size_t>(id.step)], states[static_cast<size_t>(id.step)]};
}

std::vector<TreatTrailService::Step> TreatTrailService::Steps() const {
  std::vector<Step> steps;
  for (int32_t day = 0; day < DayCount(); ++day) {
    // Find ends the loop at the first index it doesn't know, so days may differ in length.
    for (int32_t index = 0; const std::optional<Step> step = Find({day, index}); ++index) steps.push_back(*step);
  }
  return steps;
}

// Steps of locked days are included, so callers that care must check the day themselves.
std::vector<TreatTrailService::Step> TreatTrailService::UnclaimedStepsOf(TreatTrailStepType type) const {
  std::vector<Step> steps;
  for (const Step& step : Steps()) {
    if (step.definition.stepType == type && !step.state.isClaimed) steps.push_back(step);
  }
  return steps;
}

// Returns a copy. An unknown step looks like one that was not begun.
TreatTrailStepData TreatTrailService::StateOf(StepId id) const {
  const std::optional<Step> step = Find(id);
  return step ? step->state : TreatTrailStepData{};
}

bool TreatTrailService::IsStepClaimable(StepId id) const {
  const std::optional<Step> step = Find(id);
  // The day has to be checked as well, because some steps gather progress, or are even reached,
  // before their day comes.
  return step && WasDayUnlocked(id.day) && !step->state.isClaimed && step->IsReached();
}

bool TreatTrailService::HasAnyClaimableStep(int32_t day) const {
  return std::ranges::any_of(Steps(), [&](const Step& step) { return step.id.day == day && IsStepClaimable(step.id); });
}

int32_t TreatTrailService::UnclaimedStepCount() const {
  // What is left after the end is paid by WindUp and not by the player's taps.
  if (!IsActive()) return 0;
  return static_cast<int32_t>(
      std::ranges::count_if(Steps(), [this](const Step& step) { return IsStepClaimable(step.id); }));
}

// The flag is a pointer to a member, so one loop answers for both claimed and completed. A day
// without steps gives false, and so does a step without a saved state.
bool TreatTrailService::AreAllStepsOf(int32_t day, bool TreatTrailStepData::* flag) const {
  const auto count = std::ssize(GetStepsForDay(day));
  for (int32_t step = 0; step < count; ++step) {
    if (!(StateOf({day, step}).*flag)) return false;
  }
  return count > 0;
}

bool TreatTrailService::IsDayCompleted(int32_t day) const {
  if (!WasDayUnlocked(day) || !HasIndex(Data().dayData, day)) return false;
  // An unlocked day with no steps counts as completed; AreAllStepsOf alone would say no.
  return GetStepsForDay(day).empty() || AreAllStepsOf(day, &TreatTrailStepData::isClaimed);
}

bool TreatTrailService::AreAllUnlockedDaysClaimed() const {
  for (int32_t day = 0; day < CurrentDayIndex(); ++day) {
    if (!IsDayCompleted(day)) return false;
  }
  // With no day unlocked the loop finds nothing wrong, so that case is turned into false here.
  return CurrentDayIndex() > 0;
}

bool TreatTrailService::AreAllStepsCompleted() const {
  // Asks whether the steps are claimed, not their isCompleted flag. The first test is needed
  // because all_of is true for an empty list, which is what a trail not yet begun has.
  return !Data().dayData.empty() && std::ranges::all_of(Steps(), [](const Step& step) { return step.state.isClaimed; });
}

economy::RewardBundle TreatTrailService::GetMilestoneRewards(int32_t index) const {
  const auto& rewards = settings.milestones.at(static_cast<size_t>(index)).rewards;
  return economy::RewardBundle::CreateItemBundle(economy::ToItemList(rewards));
}

bool TreatTrailService::IsMilestoneClaimed(int32_t index) const {
  return std::ranges::count(Data().milestonesClaimed, index) > 0;
}

void TreatTrailService::StartFeature() {
  // A trail that has a start is left as it is, so a second call does no harm to its progress.
  if (StartTimestampSeconds() > 0) return;
  framework::SaveTogether([this] {
    TreatTrailUserData& data = Data();
    // Set before the calls below, since SyncLevelProgress and RecordDailyLogin return at once if
    // the trail isn't active.
    data.startTimestampSeconds = time.UtcNow().ToUnixSeconds();
    data.dayData.clear();
    for (const TreatTrailDayDefinition& day : settings.days) {
      // The list is empty just for the first day, so that day gets the time and the others get 0.
      const int64_t unlocked = data.dayData.empty() ? data.startTimestampSeconds : 0;
      // One blank state for each step in the settings, so that the indices of both lists agree.
      data.dayData.push_back({std::vector<TreatTrailStepData>(day.steps.size()), unlocked});
    }
    SaveAndTell();
    SyncLevelProgress();
    RecordDailyLogin();
  });
  tracking::EventStart();
}

void TreatTrailService::RecordDailyLogin() {
  // Counts once for each number of unlocked days, so it may be called freely: at the start, on
  // focus and whenever the popup selects a day.
  if (!IsActive() || Data().lastLoginDayIndex == CurrentDayIndex()) return;
  Data().lastLoginDayIndex = CurrentDayIndex();
  // After a wrong date, a day may come a second time.
  if (Data().totalLoginDays < CurrentDayIndex()) ++Data().totalLoginDays;
  for (const Step& step : UnclaimedStepsOf(TreatTrailStepType::Login)) {
    // The total is set, not added. A player who skipped the second day has a total of 2 on the
    // third, so a login step asking for 3 is not reached yet.
    if (WasDayUnlocked(step.id.day)) SetProgress(step, Data().totalLoginDays);
  }
  // A level that was reached before its day counts as done from now on.
  SetReachLevelProgress();
  SaveAndTell();
}

void TreatTrailService::SyncLevelProgress() {
  // The last level is remembered so that nothing is saved or announced when it hasn't changed.
  if (!IsActive() || Data().lastKnownLevelOrdinal == LevelOrdinal()) return;
  Data().lastKnownLevelOrdinal = LevelOrdinal();
  SetReachLevelProgress();
  SaveAndTell();
}

void TreatTrailService::SetReachLevelProgress() {
  // Steps of locked days get the level too. SetProgress notes it, but leaves them uncompleted
  // until a later login finds their day unlocked.
  for (const Step& step : UnclaimedStepsOf(TreatTrailStepType::ReachLevel)) SetProgress(step, LevelOrdinal());
}

void TreatTrailService::ShowProgress(TreatTrailStepType type, int64_t amount) {
  if (amount <= 0 || !IsActive()) return;
  bool hasMoved = false;
  for (const Step& step : UnclaimedStepsOf(type)) {
    // Reached steps take no more, and a locked day takes progress only for the types that may be
    // completed before it.
    if (step.IsReached() || !(WasDayUnlocked(step.id.day) || CanCompletePreUnlock(type))) continue;
    // Each matching step gets the full amount: 5 moves two open steps by 5 each and is not shared
    // out between them.
    SetProgress(step, step.state.cumulativeProgress + amount);
    hasMoved = true;
  }
  if (hasMoved) SaveAndTell();
}

void TreatTrailService::ResetStepProgress(TreatTrailStepType type) {
  if (!IsActive()) return;
  bool hasMoved = false;
  for (const Step& step : UnclaimedStepsOf(type)) {
    // A step that was completed keeps its progress, so it can still be claimed.
    if (step.state.isCompleted || step.state.cumulativeProgress == 0) continue;
    step.state.cumulativeProgress = 0;
    hasMoved = true;
  }
  if (hasMoved) SaveAndTell();
}

void TreatTrailService::SetProgress(const Step& step, int64_t progress) {
  // The sum arrives in 64 bits and is capped before it is narrowed: 2147483640 plus 100 is stored
  // as 2147483647 and does not wrap.
  step.state.cumulativeProgress = static_cast<int32_t>(std::min<int64_t>(progress, INT32_MAX));
  // Completion is noted and tracked once, and not before the day is unlocked. The progress above
  // is stored in either case.
  if (step.state.isCompleted || !step.IsReached() || !WasDayUnlocked(step.id.day)) return;
  step.state.isCompleted = true;
  tracking::TaskCompleted(step.id);
  // The day is checked after this step's own flag is set, so the step that completes the day is
  // the one that reports it.
  if (AreAllStepsOf(step.id.day, &TreatTrailStepData::isCompleted)) tracking::DayCompleted(step.id.day);
}

std::vector<TreatTrailService::GrantedMilestone> TreatTrailService::ClaimStep(StepId id) {
  if (!IsStepClaimable(id)) return {};
  std::vector<GrantedMilestone> granted;
  framework::SaveTogether([&] {
    // The tokens go first because the milestones are measured against the new total.
    // IsStepClaimable has already found this step, so value() has something to return.
    TakeTokensOf(Find(id).value());
    SavePersistedData();
    granted = GrantReachedMilestones(&ContextOfAClaim);
  });
  // Told once, after the tokens and milestones are settled, so listeners don't see one without the
  // other.
  Services::EventBus().PublishToAll(TreatTrailChangedEvent{});
  return granted;
}

// Changes the data without saving it; saving is up to the caller.
void TreatTrailService::TakeTokensOf(const Step& step) {
  step.state.isClaimed = true;
  Data().tokensCollected += step.definition.tokenReward;
}

std::vector<TreatTrailService::GrantedMilestone> TreatTrailService::GrantReachedMilestones(
    ContextOfMilestone contextOf) {
  std::vector<GrantedMilestone> granted;
  for (int32_t index = 0; index < MilestoneCount(); ++index) {
    const int32_t required = settings.milestones[static_cast<size_t>(index)].tokensRequired;
    // One claim may pass several milestones: going from 8 to 25 tokens grants those at 10 and at
    // 20. Claimed ones are skipped, so none is paid twice.
    if (IsMilestoneClaimed(index) || TokensCollected() < required) continue;
    // Handed to Grant so that the reward and the note that it was paid belong together.
    const auto mark = [this, index] {
      ModifyData([index](TreatTrailUserData& data) { data.milestonesClaimed.push_back(index); });
    };
    granted.push_back({index, economy::Grant(GetMilestoneRewards(index), contextOf(index, required), mark)});
  }
  return granted;
}

void TreatTrailService::SnapshotFeatureEndIfNeeded() {
  // IsActive comes first, as it may bring an ended trail back and so change what HasEnded says. A
  // trail that never began has no end to note.
  if (IsActive() || HasEnded() || StartTimestampSeconds() == 0) return;
  IsLastMilestoneClaimed() ? past.Finish(StartTimestampSeconds()) : past.End(StartTimestampSeconds());
  // Nothing is paid here. The flag waits for TreatTrailEndFlow, which runs at home and calls
  // WindUp.
  ModifyData([](TreatTrailUserData& data) { data.hasPendingEndRewards = true; });
  tracking::EventEnd();
}

std::vector<TreatTrailService::GrantedMilestone> TreatTrailService::WindUp() {
  std::vector<GrantedMilestone> granted;
  framework::SaveTogether([&] {
    for (const Step& step : Steps()) {
      // Does what the player's own claims would have done. IsStepClaimable is not asked, and steps
      // that weren't reached give nothing.
      if (!step.state.isClaimed && step.IsReached()) TakeTokensOf(step);
    }
    granted = GrantReachedMilestones(&ContextOfTheEnd);
    // Done within the same joint save as the grants, so that a trail already paid is not left
    // pending.
    ClearPendingEndRewards();
  });
  return granted;
}

// Used by WindUp and, when that fails, by the end flow. Both flags change together, so the trail
// passes from pending to completed with no state in between.
void TreatTrailService::ClearPendingEndRewards() {
  ModifyData([](TreatTrailUserData& data) {
    data.hasPendingEndRewards = false;
    data.featureCompleted = true;
  });
}

// The change works on the live data with no rule checked, so the caller has to keep the lists in
// step with the settings.
void TreatTrailService::Tamper(const std::function<void(TreatTrailUserData&)>& change) {
  change(Data());
  SaveAndTell();
}

void TreatTrailService::SaveAndTell() {
  // Saved before it is told, so what listeners react to has already been handed over for saving.
  SavePersistedData();
  Services::EventBus().PublishToAll(TreatTrailChangedEvent{});
}

}  // namespace treat_trail
