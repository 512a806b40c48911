/*
 * Checks that a feature's service hears of a case only if the experiment is its own and the state
 * really changes.
 */
#include "player_data/experiments/feature_service.h"

#include <gmock/gmock.h>

#include "engine_support/testing/game_fixture.h"
#include "player_data/records/player_records.h"

namespace player_data {
namespace {

enum class Lamp { Off, On };
// FeatureName has no named values at present, so the test casts two different numbers, 4 here and
// 5 for the other feature.
constexpr auto lampFeature = static_cast<FeatureName>(4);

struct LampService : FeatureServiceWithData<Lamp, PlayerCustomizationData> {
  explicit LampService(framework::Persisted<PlayerCustomizationData> data) : FeatureServiceWithData(data) {}

  player_data::FeatureName FeatureName() const override { return lampFeature; }
  void OnFeatureStateChanged(Lamp state) override { changes.push_back(state); }

  std::vector<Lamp> changes;
};

using Features = engine_support::GameTest;

TEST_F(Features, AServiceHearsOnlyOfChangesInItsOwnExperiment) {
  const auto& lamp = context.Add<LampService>(context.saves.Handle<PlayerCustomizationData>());
  // If this case reached the lamp, the list would be On, Off, On, Off.
  FeatureAbTestExperiment(static_cast<FeatureName>(5)).InitialSetup(1);
  FeatureAbTestExperiment experiment(lampFeature);
  // The lamp starts as Off, so the first 0 reports nothing, 1 reports On, the second 1 nothing,
  // and the last 0 reports Off.
  for (const uint32_t caseNum : {0, 1, 1, 0}) experiment.UpdateTestCase(caseNum);
  EXPECT_THAT(lamp.changes, testing::ElementsAre(Lamp::On, Lamp::Off));
}

}  // namespace
}  // namespace player_data
