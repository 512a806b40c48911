/*
 * Makes one setup object for each registered experiment and each feature, and hands it the
 * player's case. Add fills a table of makers that belongs to the process; the constructor turns
 * that table into objects, so a registration that comes later is missing from the collection.
 * RunSetups then matches the service's experiments with the setups by name, and RunSetup passes on
 * the case, as InitialSetup or as UpdateTestCase.
 */
#include "player_data/experiments/experiment_collection.h"

#include <fmt/core.h>

#include <map>

#include "base/text.h"
#include "player_data/experiments/ab_test_service.h"
#include "player_data/experiments/feature_service.h"

namespace player_data {
namespace {

using framework::Log;

// A local static is built at its first use. Add is called while the globals of other .cpp files
// are initialized, in no fixed order, so a global map might not exist yet.
auto& Makers() {
  static std::map<std::string, ABTestExperimentCollection::Setup (*)()> makers;
  return makers;
}

}  // namespace

// The result is there so that a global constant can do the registering. A name that is used twice
// throws, which ends the program if it happens during that initialization.
bool ABTestExperimentCollection::Add(const std::string& experimentName, Setup (*make)()) {
  if (!Makers().emplace(experimentName, make).second) throw base::DuplicateKeyError(experimentName);
  return true;
}

ABTestExperimentCollection::ABTestExperimentCollection(const IABTestService& service) : service(service) {
  for (const auto& [name, make] : Makers()) setups.Add(name, make());
  for (const FeatureName feature : base::ValuesOf<FeatureName>()) {
    setups.Add(ToExperimentName(feature), std::make_shared<FeatureAbTestExperiment>(feature));
  }
}

void ABTestExperimentCollection::RunSetups(bool isInitial) {
  // With setups A, B and C and assignments to B and X, B is run, X gets the warning, and A and C
  // remain for the last message.
  std::vector<std::string> notTargeted = setups.Keys();
  for (const std::string& name : service.Experiments()) {
    if (setups.Contains(name)) {
      std::erase(notTargeted, name);
      RunSetup(name, isInitial);
    } else {
      Log::Warning("ABTestSetupService: User was assigned, but experiment " + name +
                   " has no registered Setup class in client, must be any of: " + base::Join(setups.Keys(), ", "));
    }
  }
  if (notTargeted.empty()) return;
  Log::Info("ABTestSetupService: The following test setup classes were not targeted by the (remote) ABTestService: " +
            base::Join(notTargeted, ", "));
}

void ABTestExperimentCollection::RunSetup(const std::string& experimentName, bool isInitial) {
  const uint32_t caseNum = service.Case(experimentName);
  Log::Info(fmt::format("ABTestSetupService: Setting up to experiment {0}, case = {1}, version {2}", experimentName,
                        caseNum, service.Version(experimentName)));
  // What one setup throws ends here, so the loop in RunSetups goes on to the next. The event is
  // published after the setup, so one that throws publishes none.
  try {
    IDuvedodozExperimentSetup& setup = *setups.At(experimentName);
    if (isInitial) {
      setup.InitialSetup(caseNum);
    } else {
      setup.UpdateTestCase(caseNum);
    }
    Services::EventBus().Publish(AbTestCaseSetupEvent{experimentName, caseNum, isInitial});
  } catch (...) {
    Log::Error("ABTestSetupService: Failed to set up experiment " + experimentName, std::current_exception());
  }
}

}  // namespace player_data
