/*
 * Runs the cycle of quests: starts one when it is due, takes in what wins bring, pays full
 * milestones and moves on to the next. Progress lives in the persisted QuestsUserData, and the
 * quest's goals are looked up in the settings by CycleIndex. At home, Tick repeats the same steps:
 * finish a hand-out that was cut short, replace a quest that has run out, then let the reward flow
 * check for something to pay. A milestone goes from full to paid (rewardGiven) to the next index,
 * and what it had no room for waits in Overflow. Quests that a wrong device date has interrupted
 * are kept aside and can go on later.
 */
#include "features/quests/quests_service.h"

#include <fmt/format.h>

#include <algorithm>

#include "base/json_text.h"
#include "contracts/economy/rewards_service.h"
#include "contracts/features/daily_tasks_switch.h"
#include "contracts/features/feature_events.h"
#include "contracts/levels/level_progression_service.h"
#include "contracts/session/end_game_data.h"
#include "contracts/session/level_events.h"
#include "economy/inventory/transaction_contexts.h"
#include "economy/payments/payments.h"
#include "features/quests/quest_reward_flow.h"
#include "framework/calendar/wait.h"
#include "framework/logging.h"
#include "framework/persistence/save_together.h"
#include "kit/waits.h"
#include "rewards/win/win_rewards.h"
#include "rules/events/view_events.h"
#include "telemetry/generic_tracking.h"
#include "telemetry/joined.h"

namespace quests {
namespace {

using base::DateTime;
using base::TimeSpan;
using economy::RewardBundle;

int32_t LevelOrdinal() {
  return Services::LevelProgression().LevelOrdinal();
}

void Track(std::string_view trigger, std::initializer_list<telemetry::Argument> arguments) {
  telemetry::TrackGenericEvent(Services::Tracking(), "quest_event", trigger, arguments);
}

}  // namespace

DESCRIBE(QuestCycleData) {
  type.FIELD(startTime).FIELD(milestoneIndex).FIELD(amountCollected).FIELD(levelIndexAtQuestStart).FIELD(rewardGiven);
}

DESCRIBE(QuestsUserData) {
  type.FIELD(CycleIndex).FIELD(ActiveCycle).FIELD(Overflow);
}

// The flow has two reasons to run: a full, unpaid milestone of the active quest, or a reward that
// LeaveQuest has put down as owed for a quest that is no longer active.
QuestsService::QuestsService(framework::Persisted<QuestsUserData> data, const QuestsSettings& settings,
                             const base::ITimeProvider& time)
    : ServiceWithPersistedData(data),
      settings(settings),
      time(time),
      past(data),
      handOut(
          "QuestRewards", [this] { return IsMilestoneRewardDue() || economy::FindOwed(owedMilestone); },
          [] { return std::make_shared<QuestRewardFlow>(); }) {}

// The listener keeps the round and level of the last game that ended, because TrackProgress
// reports points against that level and not the one the player has since reached.
base::Routine QuestsService::Start() {
  co_yield kit::WaitForThePlayer();
  levelEnds = Services::EventBus().Listen<session::GameEndTrackingEvent>([this](const auto& event) {
    lastGameRoundId = event.Data->GameRoundId;
    lastLevelOrdinal = event.Data->LevelOrdinal;
  });
  // The milestone was paid, but the game stopped before the next one started. Without this step
  // the quest would stay on a milestone that can neither be filled nor paid again.
  if (IsPaidAndNotLast()) OnMilestoneRewardsHandedOut();
  MarkAsLoggedIn();
}

void QuestsService::Tick() {
  if (!IsInitialized() || !kit::IsAtHome()) return;
  // A hand-out may have been cut short.
  if (!handOut.IsInProgress() && IsPaidAndNotLast()) OnMilestoneRewardsHandedOut();
  MarkAsLoggedIn();
  // A win's reward goes first; the milestone's waits for a later tick.
  if (!rewards::IsAWinRewardOwed()) handOut.Check();
}

bool QuestsService::IsFeatureAvailable() const {
  return !daily_tasks::areDailyTasksSwitchedOn() && LevelOrdinal() >= settings.activatesAtLevel;
}

// The index is compared with the present settings, because saved progress may point past the end
// of a list that has since become shorter.
bool QuestsService::HasQuest() const {
  const QuestSettings* quest = settings.GetQuestSettingsForIndex(Data().CycleIndex);
  return quest && Data().ActiveCycle && static_cast<size_t>(ActiveCycle().milestoneIndex) < quest->milestones.size();
}

const QuestSettings& QuestsService::Quest() const {
  if (!HasQuest()) throw base::InvalidOperationError("There is no quest");
  return *settings.GetQuestSettingsForIndex(Data().CycleIndex);
}

TimeSpan QuestsService::RemainingTime() const {
  if (!HasQuest()) return TimeSpan::Zero();
  return framework::LeftOfCycle(ActiveCycle().startTime, Quest().Duration(), time.Now());
}

int32_t QuestsService::AmountToCollect() const {
  return Quest().milestones[static_cast<size_t>(ActiveCycle().milestoneIndex)].amountToCollect;
}

// The floor of 0 matters when the settings lower a goal after it was passed: with 12 collected and
// a goal of 10 this gives 0, so IsMilestoneComplete holds.
int32_t QuestsService::RemainToCollectForCurrentMilestone() const {
  return std::max(AmountToCollect() - ActiveCycle().amountCollected, 0);
}

bool QuestsService::IsLastMilestone() const {
  return ActiveCycle().milestoneIndex + 1 == std::ssize(Quest().milestones);
}

// The reward is resolved for the level at which the quest started, so levels won in the meantime
// don't change it. An index outside the milestones throws.
RewardBundle QuestsService::RewardOf(int32_t milestone) const {
  const rules::InventoryItem reward = Quest().milestones.at(static_cast<size_t>(milestone)).reward.ToItem();
  return Services::Rewards().ResolveToDisplay(reward, ActiveCycle().levelIndexAtQuestStart + 1, true);
}

void QuestsService::MarkAsLoggedIn() {
  if (!IsFeatureAvailable()) return;
  // The last win belongs to the quest that it was played for.
  const bool goesOn = RemainingTime() > TimeSpan::Zero() && !HasCutAnotherShort();
  // A quest that has run out is still kept while a win's reward is owed, so that the win can count
  // for it. With no quest, RemainingTime is zero, and goesOn is then false without
  // HasCutAnotherShort reading a cycle that may not exist.
  if (HasQuest() && (goesOn || rewards::IsAWinRewardOwed())) return;
  // QuestOrdinal is CycleIndex + 1, which is also the index of the next cycle: from the initial -1
  // it gives 0, the first quest.
  if (settings.GetQuestSettingsForIndex(std::max(QuestOrdinal(), 0))) {
    StartNewRewardCycle();
  } else if (!std::exchange(hasMissedAQuest, true)) {
    framework::Log::Error(fmt::format("The settings have no quest for cycle {}.", QuestOrdinal()));
  }
}

// On a wrong date. By today's, this one has yet to begin.
bool QuestsService::HasCutAnotherShort() const {
  const DateTime now = time.Now();
  return ActiveCycle().startTime > now && std::ranges::any_of(past.All(), [&](const kit::PastOccurrence& quest) {
           return quest.id <= now.ToUnixSeconds() && past.MayGoOn(quest.id);
         });
}

// Leaving the old quest and storing its successor are saved together, so a kill can't leave one
// without the other.
void QuestsService::StartNewRewardCycle() {
  framework::SaveTogether([this] {
    const QuestCycleData cycle{.startTime = time.Now().Date(),
                               .levelIndexAtQuestStart = Services::LevelProgression().LevelIndex()};
    // Built before anything is left or resumed, since GoOnWithAnEarlierQuest may change the active
    // data and with it QuestOrdinal. Overflow is not passed on, so a new quest starts with none.
    const QuestsUserData next{std::max(QuestOrdinal(), 0), cycle};
    if (HasQuest()) LeaveQuest();
    if (!GoOnWithAnEarlierQuest()) UpdatePersistedData(next);
  });
  TrackQuestStarted();
}

void QuestsService::LeaveQuest() {
  const int64_t id = ActiveCycle().startTime.ToUnixSeconds();
  // What has not begun owes nothing.
  if (ActiveCycle().startTime > time.Now()) return past.PutAside(id);
  // The reward and its context are worked out now, while this cycle is still the active one; both
  // read ActiveCycle and would describe the successor later. Marking it as given keeps the quest
  // from paying again if it is resumed.
  if (IsMilestoneRewardDue()) {
    economy::Owe({owedMilestone, RewardOf(ActiveCycle().milestoneIndex), RewardContext()},
                 [this] { Data().ActiveCycle->rewardGiven = true; });
  }
  past.End(id);
}

// A wrong date has ended or interrupted it, and its time is not over.
bool QuestsService::GoOnWithAnEarlierQuest() {
  const int64_t now = time.Now().ToUnixSeconds();
  // A copy, because resuming and ending quests in the loop may change the list it came from.
  const std::vector<kit::PastOccurrence> lastOnes = past.All();
  // The search has side effects: each candidate that can be resumed becomes the active quest. The
  // first with time left stays active and ends the search. One that has run out is left again,
  // which owes its due reward, and the next is tried.
  return std::ranges::any_of(lastOnes, [&](const kit::PastOccurrence& quest) {
    if (quest.id > now || !past.GoOn(quest.id)) return false;
    if (RemainingTime() > TimeSpan::Zero()) return true;
    LeaveQuest();
    return false;
  });
}

// Splits the amount between the milestone and the overflow. With 7 of 10 collected, an amount of 8
// gives 3 taken and 5 kept for the next milestone. Once the last milestone is full, further
// amounts are dropped.
void QuestsService::TrackCollection(int32_t amount) {
  if (amount <= 0 || !HasQuest() || IsQuestCompleted()) return;
  const int32_t taken = std::min(amount, RemainToCollectForCurrentMilestone());
  ModifyData([&](QuestsUserData& data) {
    data.ActiveCycle->amountCollected += taken;
    data.Overflow += amount - taken;
  });
  Services::EventBus().Publish(rules::UpdateQuestProgressionEvent{});
  // While a full milestone waits to be paid, all of the amount goes to the overflow. Stopping here
  // keeps its completion from being announced a second time.
  if (taken == 0) return;
  if (IsMilestoneComplete()) {
    const auto count = static_cast<int32_t>(Quest().milestones.size());
    Services::EventBus().PublishToAll(
        QuestMilestoneCompletedEvent{Quest().numericQuestId, ActiveCycle().milestoneIndex, count});
  }
  TrackProgress(taken);
}

// Moving the start back shortens the time left by the same span. LeaveQuest derives the quest's id
// from this start, so the id changes too.
void QuestsService::FastForward(base::TimeSpan span) {
  if (!Data().ActiveCycle) return;
  ModifyData([span](QuestsUserData& data) { data.ActiveCycle->startTime = data.ActiveCycle->startTime - span; });
}

void QuestsService::DeleteData() {
  ModifyData([](QuestsUserData& data) { data = {}; });
  MarkAsLoggedIn();
}

bool QuestsService::IsMilestoneRewardDue() const {
  return HasQuest() && IsMilestoneComplete() && !ActiveCycle().rewardGiven;
}

// Returns an empty grant when nothing is due, so a repeated call pays nothing. The mark is set
// through the grant's callback and not by a separate step afterwards; a kill between two separate
// saves could pay the milestone twice.
economy::Granted QuestsService::GrantMilestoneReward() {
  if (!IsMilestoneRewardDue()) return {};
  return economy::GrantToShow(RewardOf(ActiveCycle().milestoneIndex), RewardContext(), [this] {
    ModifyData([](QuestsUserData& data) { data.ActiveCycle->rewardGiven = true; });
  });
}

// Here the step is the milestone's index and counts from 0, while the other events of this service
// send index + 1.
rules::ItemTransactionContext QuestsService::RewardContext() const {
  const RewardBundle reward = RewardOf(ActiveCycle().milestoneIndex);
  base::JsonObjectBuilder details;
  details.Add("quest", base::TextOf(QuestOrdinal())).Add("step", base::TextOf(ActiveCycle().milestoneIndex));
  if (!reward.ChestType && reward.Rewards.size() == 1) {
    details.Add("currency", base::TextOf(reward.Rewards[0].Type));
  } else {
    details.Add("chest_name", reward.ChestType ? base::TextOf(*reward.ChestType) : "");
  }
  return economy::TransactionContext::CreateContext(economy::GameFeature::QuestEvents, details.ToString());
}

bool QuestsService::IsPaidAndNotLast() const {
  return HasQuest() && ActiveCycle().rewardGiven && !IsLastMilestone();
}

// Checks again because the last milestone has no successor: it stays paid and full, and just the
// event goes out. The event follows the new milestone's start, so its listeners find the quest
// already moved on.
void QuestsService::OnMilestoneRewardsHandedOut() {
  if (IsPaidAndNotLast()) StartNewMilestone();
  Services::EventBus().Publish(rules::QuestRewardsHandedOutEvent{});
}

void QuestsService::StartNewMilestone() {
  // Read before the data is reset, which clears it. Going back through TrackCollection lets it
  // spill over again: 75 points against goals of 10, 25 and 40 leave 65, then 40, then 0, with one
  // payment between each.
  const int32_t overflow = Data().Overflow;
  framework::SaveTogether([&] {
    ModifyData([](QuestsUserData& data) {
      ++data.ActiveCycle->milestoneIndex;
      data.ActiveCycle->amountCollected = 0;
      data.ActiveCycle->rewardGiven = false;
      data.Overflow = 0;
    });
    Services::EventBus().Publish(rules::QuestMilestoneStartedEvent{});
    TrackCollection(overflow);
  });
}

std::string QuestsService::GetTrackingDetails() const {
  base::JsonObjectBuilder details;
  details.Add("level", LevelOrdinal()).Add("quest", base::TextOf(QuestOrdinal()));
  return details.Add("step", base::TextOf(ActiveCycle().milestoneIndex + 1)).ToString();
}

void QuestsService::TrackQuestMenuVisited() const {
  const QuestCycleData& cycle = ActiveCycle();
  Track("quest_event_viewed",
        {LevelOrdinal(), QuestOrdinal(), cycle.milestoneIndex + 1, cycle.amountCollected, AmountToCollect()});
}

void QuestsService::TrackQuestStarted() const {
  std::vector<int32_t> goals;
  std::vector<std::string> types;
  std::vector<int64_t> amounts;
  for (const QuestMilestoneSettings& milestone : Quest().milestones) {
    const RewardBundle reward = Services::Rewards().ResolveToDisplay(milestone.reward.ToItem(), LevelOrdinal(), false);
    goals.push_back(milestone.amountToCollect);
    types.push_back(base::TextOf(reward.Rewards.at(0).Type));
    amounts.push_back(reward.Rewards.at(0).Amount);
  }
  const std::string timeLeft = fmt::format("{:02}.{:02}", RemainingTime().Hours(), RemainingTime().Minutes());
  Track("quest_start", {LevelOrdinal(), QuestOrdinal(), timeLeft, Quest().collectionType, std::ssize(goals),
                        telemetry::Joined(goals), telemetry::Joined(types), telemetry::Joined(amounts)});
}

// Sends up to three events, each narrower than the one before: points earned, step completed,
// quest finished. Before any game has ended in this run, the player's present level stands in for
// the last one played.
void QuestsService::TrackProgress(int32_t taken) const {
  const int32_t level = lastLevelOrdinal.value_or(LevelOrdinal());
  const int32_t step = ActiveCycle().milestoneIndex + 1;
  const std::string overflow = base::TextOf(Data().Overflow);
  Track("quest_points_earned", {level, QuestOrdinal(), lastGameRoundId, step, Quest().collectionType, taken, overflow});
  if (!IsMilestoneComplete()) return;
  Track("quest_step_completed", {level, QuestOrdinal(), step, IsQuestCompleted() ? "None" : overflow});
  if (!IsQuestCompleted()) return;
  Track("quest_finished", {LevelOrdinal(), QuestOrdinal(), step, std::ssize(Quest().milestones),
                           ActiveCycle().amountCollected, AmountToCollect(), "last_step_completed"});
}

}  // namespace quests
