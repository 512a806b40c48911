/*
 * Keeps the player's place in the chain of areas: the current area and its completed tasks, held
 * in one saved record. Start waits for the player and the services, sees that the settings are
 * initialized, and then leaves a finished area if another follows. CompleteTask pays with energy,
 * marks the task and, after the last one, calls FinishArea, which owes the reward and moves on.
 * The range check in ChangeArea rests on the total in the settings, so these must be initialized
 * before the area can change.
 */
#include "features/areas/area_progression_service.h"

#include <fmt/core.h>

#include <algorithm>

#include "content/ostrel_addressable_service.h"
#include "contracts/economy/inventory_service.h"
#include "contracts/features/feature_events.h"
#include "contracts/levels/level_progression_service.h"
#include "contracts/tutorials/tutorial_service.h"
#include "economy/inventory/transaction_contexts.h"
#include "economy/payments/payments.h"
#include "economy/settings/economy_settings.h"
#include "engine_support/coroutines/waits.h"
#include "features/areas/area_tracking.h"
#include "framework/guards.h"
#include "kit/waits.h"
#include "levels/progression/level_progression_settings.h"
#include "levels/progression/setup_gameplay_new_ftue.h"
#include "player_data/sync/player_data_sync_service.h"
#include "sdk/commerce/inventory.h"
#include "telemetry/details.h"
#include "telemetry/tracking_service.h"
#include "ui/localization/localization.h"
#include "ui/popups/generic_popups.h"
#include "ui/toasts/toast_service.h"

namespace areas {
namespace {

using economy::GameFeature;
using economy::TransactionContext;
using rules::ItemType;
using ui::Localization;

int32_t LevelCount() {
  return Settings::Get<levels::LevelProgressionSettings>().LevelsCount();
}

economy::OwedReward RewardOf(const AreaSettings& area, int32_t index) {
  const auto rewards = Settings::Economy().GetPostcardReward(index);
  return {owedAreaReward, economy::RewardBundle::CreateBundle(economy::ChestType::BigDailyChest, rewards),
          TransactionContext::CreateContext(GameFeature::Tasks, telemetry::GetAreaString(area.name))};
}

}  // namespace

// Energy is held as the Lightning item; task costs are compared with this balance and paid in the
// same item.
int64_t Energy() {
  return economy::BalanceAfterPayments(ItemType::Lightning);
}

AreaProgressionService::AreaProgressionService(framework::Persisted<AreaProgressionUserData> saved,
                                               framework::IEventBus& bus)
    : ServiceWithPersistedData(saved), bus(bus) {
  // The level count is read when the event comes, not when the service is built, so the settings
  // are worked out from the current one.
  variantChanges =
      bus.Listen<levels::NewFtueVariantChangedEvent>([this] { settings.ReinitializeForAbTest(LevelCount()); });
}

base::Routine AreaProgressionService::Start() {
  co_yield kit::WaitForThePlayer();
  co_yield engine_support::WaitForServices<telemetry::ITrackingService, content::IOstrelAddressableService>();
  if (settings.HasInitialized()) {
    // The downloads may have counted before the settings had their overrides.
    settings.ReinitializeForAbTest(LevelCount());
  } else {
    // No count has been given yet, so no limit is put on the areas. The step below needs the total
    // that this sets up.
    SetAvailableAreaCount(AreaProgressionSettings::noLimit);
  }
  ChangeAreaOnNewContent();
  if (Services::GetService<player_data::PlayerDataSyncService>().DataFetchedFromTheServerDuringInit()) {
    CheckEnergyOnceSynced();
  }
}

void AreaProgressionService::ChangeAreaOnNewContent() {
  // A player who finished the last area stays on it until more areas count. At index 4 of 5 areas,
  // 4 < 4 fails and nothing happens; once there are 6, 4 < 5 holds and the player goes to index 5.
  if (AreaIndex() < settings.TotalAreaCount() - 1 && AreAllTasksCompleted()) ChangeArea(AreaIndex() + 1);
}

void AreaProgressionService::CheckEnergyOnceSynced() {
  using Result = native::InventoryServerSyncResult;
  inventorySync = Services::Inventory().ServerSyncCompleted.Subscribe([this](Result result) {
    // Moving the subscription into a local ends it when this callback returns, so only one result
    // is handled, whether it is OK or not. The member is left free for another sync.
    const base::Subscription onlyOnce = std::move(inventorySync);
    if (result == Result::YSTRA_INVENTORY_SERVER_SYNC_RESULT_OK) TrackEnergyMismatch(*this);
  });
  // Asked for only after subscribing, so that an answer that comes at once is not missed.
  Services::Inventory().SyncServerInventory();
}

int32_t AreaProgressionService::AreaIndex() const {
  // Whatever a damaged record says, the next index can be counted.
  return std::clamp(Data().AreaIndex, 0, AreaProgressionSettings::noLimit - 1);
}

// Tracking may ask before the downloads have said what is reachable.
std::string AreaProgressionService::AreaName(int32_t index) const {
  if (settings.TotalAreaCount() > 0) return GetArea(index).name;
  // Falls back on the plain settings list, with an empty name for an index outside it.
  return index >= 0 && index < std::ssize(settings.areas) ? settings.areas[index].name : "";
}

void AreaProgressionService::SetAvailableAreaCount(int32_t count) {
  settings.Initialize(LevelCount(), count);
}

float AreaProgressionService::AreaProgress() const {
  // With 2 of 5 tasks done this gives 0.4; without the casts the integer division would give 0.
  return AreAllTasksCompleted() ? 1 : static_cast<float>(CompletedTasksCount()) / static_cast<float>(TotalTaskCount());
}

std::vector<TaskDefinition> AreaProgressionService::GetVisibleTasks(const AreaSettings& area) const {
  std::vector<TaskDefinition> visible;
  for (const TaskDefinition& task : area.tasks) {
    // Only tasks that are ready count towards the limit. With a limit of 3 and the second of five
    // tasks not ready, the first, third and fourth are shown.
    if (std::ssize(visible) >= settings.maxTasksVisibleInPopup) break;
    if (area.IsReadyToBeShown(task, Data())) visible.push_back(task);
  }
  return visible;
}

std::vector<TaskDefinition> AreaProgressionService::TasksReadyForCompletion(const AreaSettings& area) const {
  // This looks at the player's current area, not at the one passed in.
  if (!AreaExist(AreaIndex())) return {};
  std::vector<TaskDefinition> ready = GetVisibleTasks(area);
  // Each task is held against the whole balance on its own. With 5 energy, two tasks costing 3
  // each both stay, though only one of them can be paid.
  std::erase_if(ready, [&](const TaskDefinition& task) { return area.CostOf(task) > Energy(); });
  return ready;
}

rules::Currency AreaProgressionService::GetCost(const TaskId& id) const {
  const AreaSettings& area = CurrentArea();
  return {area.CostOf(area.GetTaskDefinition(id)), rules::CurrencyType::Energy};
}

bool AreaProgressionService::ShouldShowEndOfContentPostcard(const AreaSettings& area) const {
  // Running out of levels is not enough: the postcard waits until the player has no energy or no
  // task that it can pay for.
  return Services::LevelProgression().HasReachedEndOfContent() && (Energy() == 0 || !HasTasksReadyForCompletion(area));
}

// Throws if the area is absent, the task is already done or the energy does not suffice. The first
// two are checked before any payment is tried.
void AreaProgressionService::CompleteTask(const TaskId& id) {
  if (!AreaExist(AreaIndex())) {
    throw base::InvalidOperationError(fmt::format("Area {} is not on this device!", AreaIndex()));
  }
  if (Data().IsTaskCompleted(id.Id)) {
    throw base::InvalidOperationError(fmt::format("Task with id {} is already completed!", id.Id));
  }
  const auto cost = static_cast<int32_t>(GetCost(id).Amount());
  const auto context =
      TransactionContext::CreateContext(GameFeature::Tasks, "TaskSpend", telemetry::GetAreaString(CurrentArea().name));
  const bool isPaid = economy::Spend({{ItemType::Lightning, static_cast<uint32_t>(cost)}}, context, [&] {
    // Marked before the event, so that listeners already see the task as done. FinishArea comes
    // last, for it may replace this record with that of the next area.
    ModifyData([&](AreaProgressionUserData& data) { data.MarkAsCompleted(id.Id); });
    bus.PublishToAll(TaskCompletedEvent{id, cost});
    if (AreAllTasksCompleted()) FinishArea();
  });
  if (!isPaid) {
    throw base::InvalidOperationError(
        fmt::format("Cannot afford to complete task! Task cost={} Energy; Current balance={}", cost, Energy()));
  }
}

void AreaProgressionService::FinishArea() {
  // Kept aside because ChangeArea moves AreaIndex, while the event must still name the finished
  // area. After area 3 it carries index 3 and the names of areas 3 and 4; after the last area both
  // names are the same.
  const int32_t index = AreaIndex();
  economy::Owe(RewardOf(GetArea(index), index), [&] {
    if (!IsLastArea()) ChangeArea(index + 1);
  });
  bus.PublishToAll(AreaCompletedEvent{index, GetArea(index).name, CurrentArea().name});
}

void AreaProgressionService::ChangeArea(int32_t newAreaIndex) {
  framework::GuardClause::OutOfRange(newAreaIndex, "newAreaIndex", 0, settings.TotalAreaCount() - 1);
  // A new record with the index alone: the completed tasks of the area left behind are dropped.
  UpdatePersistedData(AreaProgressionUserData{newAreaIndex});
}

void AreaProgressionService::ChangeTask(int32_t position) {
  AreaProgressionUserData data{AreaIndex()};
  for (const TaskDefinition& task : CurrentArea().tasks) {
    // Position counts from 0 and is included: with 1, the first two tasks are marked, and at the
    // third the count is 2 and marking stops. A position past the end marks them all. Nothing is
    // paid and no task event is sent.
    if (data.CompletedTasksCount() <= position) data.MarkAsCompleted(task.id);
  }
  UpdatePersistedData(std::move(data));
}

void AreaProgressionService::EvaluateToShowDownloadRemotePostcardsPopup() {
  const bool lacksNothing = settings.IsLastReachableAreaIndexAvailable(LevelCount()) && AreaExist(AreaIndex());
  // During a tutorial nothing is shown, and the flag below stays unset, so the popup is still to
  // come.
  if (lacksNothing || Services::Tutorials().IsAnyTutorialRunning()) return;
  const auto title = Localization::Get("General.NoInternet.PostcardsTitle");
  const auto message = Localization::Get("General.NoInternet.PostcardsContent");
  // The exchange returns the old value, so the first time gives the popup and later times only a
  // toast.
  if (std::exchange(hasShowDownloadRemotePostcardsPopup, true)) {
    Services::ToastNotificationService().Trigger({.Title = title, .Description = message});
  } else {
    ui::ShowGenericInfoPopup(title, message, Localization::Get("General.Button.Ok"), true);
  }
}

}  // namespace areas
