/*
 * Registers the buttons and the one text command that drive the daily tasks by hand from the home
 * scope. The cheats either call the service's own methods or edit the saved record through Tamper.
 * Those that edit a cycle ask CycleOrSay first, which logs a complaint and answers null without
 * one, because ChangeCycle dereferences the cycle unchecked. Forced completion doesn't set any
 * flags: it tracks the progress that a deck still lacks and leaves the claim to a separate step,
 * and CompleteBasicTier repeats the two until the tier is done. The status text serves both the
 * log button and the command.
 */
#include <fmt/format.h>

#include "features/daily_tasks/daily_tasks_service.h"
#include "framework/console/command_set.h"
#include "framework/logging.h"

namespace daily_tasks {
namespace {

constexpr size_t decksOfADay = 3;
constexpr int32_t cheatedTokens = 10;

DailyTasksService& Tasks() {
  return Services::DailyTasks();
}

// The format string is checked against the argument types at compile time, so a wrong placeholder
// doesn't build.
template <class... Values>
void Say(fmt::format_string<Values...> text, Values&&... values) {
  framework::Log::Info("[DailyTasks] " + fmt::format(text, std::forward<Values>(values)...));
}

// Null, which is logged, before the first.
const DailyTaskCycleData* CycleOrSay(std::string_view complaint = "No active cycle") {
  // Points into the service's own record, not at a copy: later changes to the cycle show through
  // it, and it must not be kept across a reset or a new day.
  if (Tasks().ActiveCycle()) return &*Tasks().ActiveCycle();
  Say("{}", complaint);
  return nullptr;
}

// Needs an active cycle, so callers check with CycleOrSay first.
void ChangeCycle(const std::function<void(DailyTaskCycleData&)>& change) {
  Tasks().Tamper([&change](DailyTasksUserData& data) { change(*data.ActiveCycle); });
}

void TryStartNewDay() {
  Tasks().TryStartNewDay();
  Say("Tried to start new day");
}

void ResetData() {
  // Back to the defaults: DayIndex is -1, and there is neither a cycle nor any variants of a
  // previous day.
  Tasks().Tamper([](DailyTasksUserData& data) { data = {}; });
  Say("Data reset");
}

void ForceExpireCycle() {
  if (!CycleOrSay("No active cycle to expire")) return;
  const base::DateTime now = Services::TimeProvider().Now();
  // Rounds the duration up to whole days: 24 hours give (24 + 23) / 24 = 1, and 25 give 2. A
  // duration of zero would give 0, which the lower bound lifts to 1.
  const int32_t days = std::max((Settings::DailyTasks().cycleDurationHours + 23) / 24, 1);
  // Counted back from today's midnight, so the start stays a midnight and at least the whole
  // duration lies behind it.
  ChangeCycle([&](DailyTaskCycleData& cycle) { cycle.startTime = now.Date().AddDays(-days); });
  Say("Cycle expired. Call TryStartNewDay() to start a new one.");
}

void AddTheMissingProgress(size_t index) {
  const auto& cycle = Tasks().ActiveCycle();
  // The buttons are made for a fixed number of decks, so the index may lie past the end of a
  // shorter cycle.
  if (!cycle || index >= cycle->decks.size() || cycle->decks[index].isCompleted) return;
  // A copy, so that the log below names the level that was filled, whatever TrackProgress does to
  // the deck.
  const TaskDeckData deck = cycle->decks[index];
  // Progress counts from the cycle's start, not from the last claim, so the difference is all that
  // the current level lacks: 420 of 500 leaves 80. It is below 1 when the level only waits for its
  // claim, or when the settings don't know the variant and the target is 0.
  const int32_t missing = cycle->TargetOf(deck) - deck.cumulativeProgress;
  if (missing < 1) return;
  Tasks().TrackProgress(deck.variant, missing);
  Say("Force completed task: {0} Level {1}", base::TextOf(deck.variant), deck.currentLevel);
}

void ForceCompleteTask(size_t index) {
  // Worded as an attempt because AddTheMissingProgress returns silently when there is nothing to
  // add; only its own line confirms the completion.
  Say("Trying to force complete task at deck {0}, wait for confirmation log.", index);
  AddTheMissingProgress(index);
  Services::EventBus().Publish(framework::CloseCheatPanelEvent{});
}

void ForceCompleteAllTasks() {
  const DailyTaskCycleData* cycle = CycleOrSay();
  if (!cycle) return;
  // Brings each deck up to the target of its current level only. Further levels need a claim in
  // between.
  for (size_t index = 0; index < cycle->decks.size(); ++index) AddTheMissingProgress(index);
  Say("Force completed all tasks");
  Services::EventBus().Publish(framework::CloseCheatPanelEvent{});
}

void ClaimTask(size_t index) {
  Tasks().ClaimTask(index);
  Say("Claimed task at deck {0}", index);
}

// Answers how many.
int32_t ClaimAllTasks() {
  const DailyTaskCycleData* cycle = CycleOrSay();
  if (!cycle) return 0;
  int32_t claims = 0;
  for (size_t index = 0; index < cycle->decks.size(); ++index) {
    // A deck can owe several levels at once, because a claim takes none of its progress: 200
    // against targets of 50, 100 and 150 gives three claims. Each one moves the deck a level up,
    // until the next target is out of reach or the levels run out.
    for (; Tasks().IsTaskClaimable(index); ++claims) Tasks().ClaimTask(index);
  }
  Say("Claimed {0} tasks", claims);
  return claims;
}

void GrantTokens(int32_t amount) {
  const DailyTaskCycleData* cycle = CycleOrSay();
  if (!cycle) return;
  ChangeCycle([amount](DailyTaskCycleData& changed) { changed.tokensCollected += amount; });
  // The pointer still reads the live cycle, so the total includes the grant: 5 tokens and 10 more
  // are logged as 15.
  Say("Granted {0} tokens. Total: {1}", amount, cycle->tokensCollected);
}

void ForceUnlockGoldTier() {
  if (!CycleOrSay()) return;
  if (Tasks().IsGoldTierUnlocked()) return Say("Already in Gold tier");
  // Steps up without asking whether the Basic tier is finished. The decks keep their progress, so
  // some may be claimable in Gold at once.
  ChangeCycle([](DailyTaskCycleData& cycle) { cycle.BeginTier(DailyTaskTier::Gold); });
  Say("Force unlocked Gold tier");
}

void ResetTaskProgress() {
  const DailyTaskCycleData* cycle = CycleOrSay("Cannot reset task progress: no active cycle");
  if (!cycle) return;
  ChangeCycle([](DailyTaskCycleData& changed) { changed.BeginTier(DailyTaskTier::Basic); });
  Say("Reset progress for all {0} tasks and tier to Basic", cycle->decks.size());
  Say("Reset all task progress");
}

// A cycle that has run out takes no progress, so a round may change nothing.
void CompleteBasicTier() {
  if (!CycleOrSay()) return;
  if (Tasks().IsGoldTierUnlocked()) return Say("Not in Basic tier");
  // A round fills and claims at least the current level of each unfinished deck, so decks with
  // three levels take up to three rounds. A round without claims ends the cheat, or the loop would
  // never end.
  while (!Tasks().AreAllTasksCompleted()) {
    ForceCompleteAllTasks();
    if (ClaimAllTasks() == 0) return;
  }
  // The popup makes this same call when it finds the tier finished, but here no popup need be
  // open.
  Tasks().CheckTierTransition();
  Say("Completed Basic tier");
}

std::string DeckLines(const DailyTaskCycleData& cycle) {
  std::string lines = "--- Decks ---\n";
  for (size_t index = 0; index < cycle.decks.size(); ++index) {
    const TaskDeckData& deck = cycle.decks[index];
    const char* open = Tasks().IsTaskClaimable(index) ? "CLAIMABLE" : "In Progress";
    // A completed deck has passed its last level but still shows that level's target: with three
    // levels it may read "Lvl 3, 200/150 (DONE)". Completion outranks the other two states.
    lines += fmt::format("  [{0}] {1}: Lvl {2}, {3}/{4} ({5})\n", index, base::TextOf(deck.variant), deck.currentLevel,
                         deck.cumulativeProgress, cycle.TargetOf(deck), deck.isCompleted ? "DONE" : open);
  }
  return lines;
}

std::string MilestoneLines(const DailyTaskCycleData& cycle) {
  std::string lines = "--- Milestones ---\n";
  const std::vector<int32_t> claimable = cycle.ClaimableMilestones();
  for (int32_t index = 0; index < std::ssize(cycle.Milestones()); ++index) {
    // The claimable milestones come as indexes into the current tier's list, so they are compared
    // with the index and not with the tokens.
    const char* open = std::ranges::count(claimable, index) > 0 ? "CLAIMABLE" : "Locked";
    lines += fmt::format("  [{0}] {1} tokens ({2})\n", index, cycle.Milestones()[index].tokensRequired,
                         cycle.IsMilestoneClaimed(index) ? "CLAIMED" : open);
  }
  return lines;
}

std::string GetStatusString() {
  if (!Tasks().IsFeatureAvailable()) return "[DailyTasks] Feature not available";
  // Must come before the dereference below.
  if (!Tasks().ActiveCycle()) return "[DailyTasks] No active cycle";
  const DailyTaskCycleData& cycle = *Tasks().ActiveCycle();
  const base::TimeSpan left = Tasks().RemainingTime();
  std::string status = "=== Daily Tasks Status ===\n";
  status += fmt::format("Day: {0}, Tier: {1}, Tokens: {2}\n", Tasks().DayIndex(), base::TextOf(cycle.currentTier),
                        cycle.tokensCollected);
  // The hours are divided out of the total ticks, so a span longer than a day reads as 30:05:09
  // and loses nothing.
  status +=
      fmt::format("Remaining: {:02}:{:02}:{:02}\n", left.ticks / base::ticksPerHour, left.Minutes(), left.Seconds());
  status += fmt::format("Unclaimed Tasks: {0}\n", Tasks().UnclaimedTaskCount());
  return status + DeckLines(cycle) + MilestoneLines(cycle);
}

const framework::CommandSet cheats("DailyTasksCheats", framework::CommandScope::Home, [](framework::Declarations& add) {
  // The guard takes the bare name without the argument, so "ClaimTask 0" and "ClaimTask 1" share
  // the guard "ClaimTask".
  const auto cheat = [&add](const std::string& name, std::function<void()> run, const std::string& argument = "") {
    add.Button(argument.empty() ? name : name + " " + argument, std::move(run)).Guarded(name);
  };
  add.refusalSuffix = " for DailyTasks";
  add.areRefusalsTracked = false;
  add.Group("Daily Tasks");
  cheat("TryStartNewDay", &TryStartNewDay);
  cheat("ForceStartNewDay", [] { Tasks().ForceStartNewDay(); });
  cheat("ResetData", &ResetData);
  cheat("ForceExpireCycle", &ForceExpireCycle);
  for (size_t index = 0; index < decksOfADay; ++index) {
    // The index is captured by value, since the loop variable is gone by the time the button is
    // pressed.
    cheat("ForceCompleteTask", [index] { ForceCompleteTask(index); }, std::to_string(index));
    cheat("ClaimTask", [index] { ClaimTask(index); }, std::to_string(index));
  }
  cheat("ForceCompleteAllTasks", &ForceCompleteAllTasks);
  // The std::function returns void, so the count of claims is dropped here; CompleteBasicTier is
  // what uses it.
  cheat("ClaimAllTasks", &ClaimAllTasks);
  cheat("GrantTokens", [] { GrantTokens(cheatedTokens); }, std::to_string(cheatedTokens));
  cheat("ForceUnlockGoldTier", &ForceUnlockGoldTier);
  cheat("ResetTaskProgress", &ResetTaskProgress);
  cheat("CompleteBasicTier", &CompleteBasicTier);
  cheat("LogStatus", [] { framework::Log::Info(GetStatusString()); });
  add.Command("dailytasks", "Shows the day's tasks.", {}, [](const auto&) { return GetStatusString(); });
});

}  // namespace
}  // namespace daily_tasks
