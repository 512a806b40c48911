#include "features/stake/betup_service.h"

#include <algorithm>

#include "base/believable.h"
#include "base/type.h"
#include "contracts/tutorials/tutorial_service.h"
#include "levels/data/level_data.h"
#include "levels/ftue_service.h"
#include "player_data/api/all_player_data_dto.h"
#include "player_data/sync/server_sections.h"
#include "rewards/boosters/booster_levels.h"
#include "telemetry/feature_facts.h"

namespace stake {
namespace {

using player_data::BetupDataDto;

const telemetry::FeatureFactAnswers answers([](telemetry::FeatureFacts& facts) {
  facts.stakeMultiplier = [] { return Services::Betup().Tier().multiplier; };
});

std::optional<BetupDataDto> ToDto(const BetupData& data) {
  return BetupDataDto{.index = data.Index()};
}

BetupData FromDto(const BetupDataDto& section, BetupData /*local*/) {
  BetupData data;
  data.SetIndex(section.index);
  // The server has it already.
  data.Reset();
  return data;
}

const player_data::ServerSectionOf section(&player_data::AllPlayerDataDto::betupDataDto, &ToDto, &FromDto);

bool IsALessonInTheWay(const levels::LevelData& level) {
  const levels::FtueServiceFlags& flags = Services::Ftue().Flags();
  if (flags.HasMetaTutorial && flags.HasMetaTutorialInPlayPopup) return true;
  return rewards::HasCoreTutorial(level);
}

bool IsHard(const levels::LevelData& level) {
  return level.Difficulty == levels::LevelDifficulty::Hard || level.Difficulty == levels::LevelDifficulty::SuperHard;
}

}  // namespace

DESCRIBE(BetupCost) {
  type.FIELD(item).FIELD(multiplier);
}

DESCRIBE(BetupTierSetting) {
  type.FIELD(multiplier).FIELD(costs);
}
LIMITS(BetupTierSetting, {"multiplier", 1, 1000});

DESCRIBE(BetupSettings) {
  type.FIELD(enabled).FIELD(unlockLevel).FIELD(tiers);
}
SETTINGS_SECTION(BetupSettings);

DESCRIBE(BetupData) {
  type.FIELD(index, {.key = "_index"});
}

rewards::BetupTier BetupTierSetting::ToTier() const {
  rewards::BetupTier tier{.multiplier = multiplier};
  for (const BetupCost& cost : costs) tier.costMultipliers.emplace(cost.item, cost.multiplier);
  return tier;
}

bool BetupSettings::IsMultiplierInTiers(int32_t multiplier) const {
  return std::ranges::count(tiers, multiplier, &BetupTierSetting::multiplier) > 0;
}

BetupService::BetupService(framework::Persisted<BetupData> data, const BetupSettings& settings)
    : ServiceWithPersistedData(data), settings(settings) {}

bool BetupService::IsFeatureActive() const {
  return settings.enabled && Services::LevelProgression().LevelOrdinal() >= settings.unlockLevel;
}

bool BetupService::IsAvailable(const levels::LevelData& level) const {
  if (!IsFeatureActive() || level.Type == rules::LevelType::Bonus || IsALessonInTheWay(level)) return false;
  // The first stake comes with its lesson, and shouldn't be lost at once.
  return Services::Tutorials().HasFinishedTutorial(betupTutorialId) || !IsHard(level);
}

rewards::BetupTier BetupService::Tier() const {
  const int32_t index = Data().Index();
  if (index < 0 || index >= TiersCount()) return {};
  return settings.tiers[static_cast<size_t>(index)].ToTier();
}

rewards::BetupTier BetupService::Betup() {
  const int64_t next = std::max<int64_t>(int64_t{Data().Index()} + 1, 0);
  if (TiersCount() > 0) Data().SetIndex(static_cast<int32_t>(next % TiersCount()));
  return Tier();
}

void BetupService::LateTick() {
  if (!Data().Dirty()) return;
  SavePersistedData();
  Data().Reset();
}

}  // namespace stake
