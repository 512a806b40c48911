#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "base/object.h"
#include "base/ordered_map.h"

namespace player_data {

class IABTestService;

// Changes the game for the case of one experiment.
class IDuvedodozExperimentSetup : public virtual base::Object {
 public:
  virtual void InitialSetup(uint32_t caseNum) = 0;
  virtual void UpdateTestCase(uint32_t caseNum) = 0;
};

struct AbTestCaseSetupEvent {
  std::string ExperimentName;
  uint32_t CaseNum = 0;
  bool InitialSetup = false;
};

// One object of every setup that the program has.
class ABTestExperimentCollection {
 public:
  using Setup = std::shared_ptr<IDuvedodozExperimentSetup>;

  // The folder that an experiment changes adds its setup, in any .cpp:
  //   const bool isAdded = ABTestExperimentCollection::Add<SetupCheaperUndo>("Gameplay-CheaperUndo");
  template <class T>
  static bool Add(const std::string& experimentName) {
    return Add(experimentName, []() -> Setup { return std::make_shared<T>(); });
  }

  explicit ABTestExperimentCollection(const IABTestService& service);

  // Each runs the setups of all experiments that the game knows. One that fails is logged.
  void InitExperiments() { RunSetups(true); }
  void UpdateExperiments() { RunSetups(false); }
  void Dispose() { setups.clear(); }

 private:
  static bool Add(const std::string& experimentName, Setup (*make)());
  void RunSetups(bool isInitial);
  void RunSetup(const std::string& experimentName, bool isInitial);

  const IABTestService& service;
  base::OrderedMap<std::string, Setup> setups;
};

}  // namespace player_data
