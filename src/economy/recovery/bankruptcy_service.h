#pragma once

#include "base/task.h"
#include "contracts/economy/catalog_service.h"
#include "contracts/economy/reward_bundle.h"
#include "contracts/scenes/ostrel_scene.h"
#include "framework/disposables.h"
#include "framework/persistence/persisted.h"

namespace framework {
class ActionFlow;
}

namespace economy {

struct BankruptcyData : framework::IClientOnlyData {
  static void Describe(base::Describing<BankruptcyData>& type);

  // Local time.
  base::DateTime recoveryTime;
};

// Gives a player who has lost and cannot pay the next entry fee a bundle, once in a calendar day at most.
class BankruptcyService final : public framework::IGameService,
                                public virtual base::IDisposable,
                                private framework::ServiceWithPersistedData<BankruptcyData> {
 public:
  BankruptcyService(framework::IEventBus& bus, const base::ITimeProvider& time, ICatalogService& catalog,
                    framework::Persisted<BankruptcyData> saved)
      : ServiceWithPersistedData(saved), bus(bus), time(time), catalog(catalog) {}

  // For a retry, after the round's coins have reached the inventory. After a quit it happens on the home screen.
  base::Task<> TryRecover();
  bool CheckEligibility() const;
  // Answers what was granted; nothing if the day's bundle has been given in the meantime.
  std::optional<RewardBundle> ApplyRewards(const RewardBundle::Items& rewards);

  bool IsInitialized() const override { return isInitialized; }
  base::Routine Initialize() override;
  void Dispose() override { subscriptions.Dispose(); }

 private:
  int32_t RoundsToday() const;
  bool HasRecoveredToday() const;
  void SaveRecovery(base::DateTime moment) const;
  // Null if no bundle is due.
  std::shared_ptr<framework::ActionFlow> FlowIfDue();
  void OnSceneChanged(const scenes::SceneChangedEvent& event);

  framework::IEventBus& bus;
  const base::ITimeProvider& time;
  ICatalogService& catalog;
  bool isInitialized = false;
  framework::CompositeDisposable subscriptions;
};

}  // namespace economy

SERVICE_GETTER(Bankruptcy, economy::BankruptcyService)
