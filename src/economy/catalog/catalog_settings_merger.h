#pragma once

#include "economy/catalog/settings_reader.h"
#include "economy/prerequisites.h"

namespace economy {

// One step of the merge. A folder with settings of its own adds its step from any of its files:
//
//   const MergeStep lottery(320, LoadLottery);
//
// Steps run by rising order. One that fails ends the merge; those before it keep what they wrote.
struct MergeStep {
  using Load = void (*)(const SettingsReader& catalog);

  MergeStep(int32_t order, Load load);
};

// Copies the catalog's prices, rewards and parameters into the settings: at the start, and whenever it changes.
class CatalogSettingsMerger final : public framework::IGameService {
 public:
  CatalogSettingsMerger(ICatalogService& catalog, Prerequisites needs, const DynamicRewardsService& dynamicRewards)
      : catalog(catalog), needs(std::move(needs)), reader(catalog, dynamicRewards) {}

  void MergeSettings() const;

  bool IsInitialized() const override { return isInitialized; }
  base::Routine Initialize() override;

 private:
  ICatalogService& catalog;
  Prerequisites needs;
  SettingsReader reader;
  base::Subscription catalogChanges;
  bool isInitialized = false;
};

}  // namespace economy
