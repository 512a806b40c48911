#pragma once

#include "contracts/services.h"
#include "features/stake/betup_settings.h"
#include "framework/context/game_service.h"
#include "framework/persistence/persisted.h"

namespace levels {
struct LevelData;
}

namespace stake {

inline constexpr char betupTutorialId[] = "BetupTutorial";

class BetupData : public framework::DataRecord {
 public:
  static void Describe(base::Describing<BetupData>& type);

  int32_t Index() const { return index; }
  void SetIndex(int32_t value) { Set(index, value); }

 private:
  int32_t index = 0;
};

// The stake that the player has chosen. It outlasts levels and starts.
//
// Not every level takes it: what a level was really played for is the `Multiplier` of its starting options.
class BetupService final : public framework::ILateTickable, private framework::ServiceWithPersistedData<BetupData> {
 public:
  BetupService(framework::Persisted<BetupData> data, const BetupSettings& settings);

  bool IsFeatureActive() const;
  // Whether the play popup offers a stake for this level.
  bool IsAvailable(const levels::LevelData& level) const;

  // x1 while the stored choice lies outside the settings' list.
  rewards::BetupTier Tier() const;
  int32_t TiersCount() const { return static_cast<int32_t>(settings.tiers.size()); }
  // Steps to the next tier, or from the last to the first.
  rewards::BetupTier Betup();
  void Reset() { Data().SetIndex(0); }

  // Saves a changed choice.
  void LateTick() override;

 private:
  const BetupSettings& settings;
};

}  // namespace stake

SERVICE_GETTER(Betup, stake::BetupService)
