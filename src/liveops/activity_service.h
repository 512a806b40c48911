#pragma once

#include <optional>
#include <vector>

#include "base/cancellation.h"
#include "contracts/services.h"
#include "framework/context/starting_service.h"
#include "framework/disposables.h"
#include "framework/events/event.h"
#include "framework/persistence/persisted.h"
#include "liveops/activity.h"

namespace player_data {
struct PluginConfigDto;
}

namespace liveops {

struct ActivityCatalogUpdatedEvent : framework::IEvent {};

// What the game server lists for this player. The last list is saved, and serves until the next one comes.
class IActivityService : public virtual framework::IGameService {
 public:
  virtual const ActivityCatalog& Catalog() const = 0;
  // Unless forced, a fetch within five minutes of the last load is put off.
  virtual void Fetch(bool force) = 0;
};

// Also fetches by itself, every ten minutes.
class ActivityService final : public IActivityService,
                              public framework::StartingService,
                              public virtual base::IDisposable {
 public:
  explicit ActivityService(framework::Persisted<ActivityCatalog> catalog) : catalog(catalog) {}
  ~ActivityService() override { life.Cancel(); }

  const ActivityCatalog& Catalog() const override { return catalog.Value(); }
  void Fetch(bool force) override;
  void Dispose() override { life.Cancel(); }

 private:
  base::Routine Start() override;
  base::Task<> FetchPeriodically();
  base::Task<> LoadAfter(base::TimeSpan delay);
  base::Task<> Load();
  base::Task<> AskTheServer();
  void Store(const std::vector<player_data::PluginConfigDto>& configs);

  framework::Persisted<ActivityCatalog> catalog;
  std::optional<base::DateTime> lastLoad;
  std::optional<base::CancelSource> delayedLoad;
  base::CancelSource life;
  bool isLoading = false;
  // The answer that is under way may be older than what forced the fetch.
  bool isAnotherLoadDue = false;
};

// Fetches when the player comes back to the game, and when their level has changed.
class ActivityServiceUpdater final : public framework::StartingService, public virtual base::IDisposable {
 public:
  ActivityServiceUpdater(framework::IEventBus& bus, IActivityService& activities) : bus(bus), activities(activities) {}
  ~ActivityServiceUpdater() override { life.Cancel(); }

  void Dispose() override;

 private:
  base::Routine Start() override;
  base::Task<> FetchIfTheFocusStays();
  base::Task<> FetchOnceTheLevelIsSent();

  framework::IEventBus& bus;
  IActivityService& activities;
  framework::CompositeDisposable subscriptions;
  base::CancelSource life;
  bool isWaitingForTheLevel = false;
};

}  // namespace liveops

SERVICE_GETTER(Activities, liveops::IActivityService)
