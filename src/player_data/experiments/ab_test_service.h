/*
 * Tells the game which case of each experiment the player is in, and saves the assignments between
 * runs as a list of names with case, version and state. The service owns an
 * ABTestExperimentCollection, which reads Experiments(), Case() and Version() back through
 * IABTestService to run the setups. So the service's answers have to be up to date before it tells
 * the collection to run them.
 */
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "contracts/services.h"
#include "framework/context/game_service.h"
#include "framework/persistence/persisted.h"
#include "player_data/experiments/experiment_collection.h"
#include "sdk/modules/ab_tests.h"

namespace sdk {
class IIdentityProvider;
class IYstraService;
}  // namespace sdk

namespace player_data {

class IABTestSettings;

// The zeros that a new entry starts with are the same ones that Case() and Version() report for an
// experiment without an assignment.
struct CachedAbExperimentData {
  static void Describe(base::Describing<CachedAbExperimentData>& type);

  std::string name;
  uint32_t caseNum = 0;
  int32_t version = 0;
  sdk::AbTestExperimentDataState state{};
};

// An absent list differs from an empty one: a prepared cache may hold no experiments at all, and
// then needs no second preparation.
struct PlayerABTestCacheData : framework::IClientOnlyData {
  static void Describe(base::Describing<PlayerABTestCacheData>& type);

  // Absent until the first start has prepared it.
  std::optional<std::vector<CachedAbExperimentData>> testCases;
};

// Which case of each experiment the player is in.
class IABTestService : public virtual framework::IGameService, public virtual base::IDisposable {
 public:
  // Both are 0 for an experiment that was never assigned.
  virtual uint32_t Case(const std::string& experimentName) const = 0;
  virtual int32_t Version(const std::string& experimentName) const = 0;
  // RunSetups walks through this reference while it runs the setups, so the list must not be
  // changed until that loop has ended.
  virtual const std::vector<std::string>& Experiments() const = 0;
};

// Starts from the cases of the last run and never waits for the server, whose answer takes effect when it comes.
class ABTestService final : public IABTestService, private framework::ServiceWithPersistedData<PlayerABTestCacheData> {
 public:
  ABTestService(const sdk::IIdentityProvider& identity, const sdk::IYstraService& ystra,
                framework::Persisted<PlayerABTestCacheData> cache, const IABTestSettings& settings);
  ~ABTestService() override;

  uint32_t Case(const std::string& experimentName) const override;
  int32_t Version(const std::string& experimentName) const override;
  const std::vector<std::string>& Experiments() const override;

  bool IsInitialized() const override { return isInitialized; }
  base::Routine Initialize() override;
  void Dispose() override;

 private:
  sdk::IAbTest& Module() const;
  CachedAbExperimentData* Find(const std::string& experimentName) const;
  void PrepareCache();
  void FetchAssignments();
  void OnFetchFailed(const std::optional<sdk::JsonRpcError>& error);
  base::Routine FetchAgainLater();
  void OnDataSync(const std::vector<std::string>& experimentNames);
  bool TakeAssignment(const std::string& experimentName);
  void StopListening();

  // The three references are not owned, so what they refer to has to outlive this service.
  const sdk::IIdentityProvider& identity;
  const sdk::IYstraService& ystra;
  const IABTestSettings& settings;
  // This is built while the service itself is still under construction. That works because the
  // collection's constructor keeps the reference and asks it nothing; a call to Case() from there
  // would reach an unfinished object.
  ABTestExperimentCollection experiments{*this};
  std::optional<int64_t> subscribeToken;
  sdk::NativeAllocationsHandler syncHandler;
  sdk::NativeAllocationsHandler fetchHandler;
  base::Subscription retry;
  bool isInitialized = false;
};

}  // namespace player_data

SERVICE_GETTER(ABTestService, player_data::IABTestService)
