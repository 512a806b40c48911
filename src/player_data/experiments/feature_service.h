#pragma once
// Services whose state an experiment chooses: the case of "Feature-NAME" is a value of the feature's own enumeration.

#include <string>

#include "base/enum.h"
#include "framework/context/game_service.h"
#include "framework/persistence/persisted.h"
#include "player_data/experiments/experiment_collection.h"

namespace player_data {

// No feature is run this way at present. A name here gets its experiment.
ENUM(FeatureName, );

std::string ToExperimentName(FeatureName feature);

struct FeatureToggleEvent {
  player_data::FeatureName FeatureName{};
  bool Value = false;
};

class IFeatureService : public virtual framework::IGameService {
 public:
  virtual player_data::FeatureName FeatureName() const = 0;
  virtual void NotifyFeatureStateChanged(int32_t caseNumber) = 0;

 protected:
  static base::Routine WaitForSettingsAndPlayerData();
  static base::Routine WaitForInventoryAndExperimentsToo();
};

// A derived class overrides Initialize, yields this one first, and sets `isInitialized` at its own end.
template <class States>
class FeatureService : public IFeatureService {
 public:
  States CurrentFeatureState() const { return state; }

  void NotifyFeatureStateChanged(int32_t caseNumber) override {
    const auto newState = static_cast<States>(caseNumber);
    if (std::exchange(state, newState) != newState) OnFeatureStateChanged(newState);
  }
  bool IsInitialized() const override { return isInitialized; }
  base::Routine Initialize() override { return WaitForSettingsAndPlayerData(); }

 protected:
  virtual void OnFeatureStateChanged(States newState) = 0;

  bool isInitialized = false;

 private:
  States state{};
};

template <class States, class Data>
class FeatureServiceWithData : public FeatureService<States>, protected framework::ServiceWithPersistedData<Data> {
 public:
  base::Routine Initialize() override { return IFeatureService::WaitForInventoryAndExperimentsToo(); }

 protected:
  explicit FeatureServiceWithData(framework::Persisted<Data> data) : framework::ServiceWithPersistedData<Data>(data) {}
};

// Hands the case to the first registered service of its feature, if there is one.
class FeatureAbTestExperiment final : public IDuvedodozExperimentSetup {
 public:
  explicit FeatureAbTestExperiment(FeatureName feature) : feature(feature) {}

  void InitialSetup(uint32_t caseNum) override { UpdateTestCase(caseNum); }
  void UpdateTestCase(uint32_t caseNum) override;

 private:
  FeatureName feature;
};

}  // namespace player_data
