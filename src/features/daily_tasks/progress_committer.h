#pragma once

#include <map>

#include "base/object.h"
#include "base/subscription.h"
#include "features/daily_tasks/task_variants.h"
#include "rewards/play/play_feature.h"

namespace economy {
struct InventoryItemUpdatedEvent;
}
namespace session {
struct EndGameData;
struct GameStartEvent;
}  // namespace session

namespace daily_tasks {

class DailyTasksService;

// Turns the outcome of a level, and coins that come and go, into progress.
class DailyTasksProgressCommitter final : public virtual base::Object, public rewards::PlayFeature {
 public:
  explicit DailyTasksProgressCommitter(DailyTasksService& service);

  // Cards count at a win, or at home after a quit, together with those of the attempts that were retried.
  void AddToBatch(TaskVariant variant, int32_t amount) { batch[variant] += amount; }

 private:
  void OnGameStarting(Popup popup, int64_t boosterSpend) override;
  void OnGameStart(const session::GameStartEvent& start);
  void CommitTheLevel(const session::EndGameData& data);
  void OnInventoryItemUpdated(const economy::InventoryItemUpdatedEvent& change);

  DailyTasksService& service;
  std::map<TaskVariant, int32_t> batch;
  // Boosters can be given back until the level starts.
  int64_t pendingBoosterSpend = 0;
  bool isRetry = false;
  std::vector<base::Subscription> subscriptions;
};

}  // namespace daily_tasks
