#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "contracts/levels/level_progression_service.h"
#include "levels/data/card_definition.h"
#include "levels/data/solver_settings.h"
#include "levels/data/starting_game_options.h"
#include "rules/level/level_data.h"

namespace levels {

// One level, as its author made it.
struct LevelData : SolverSettings {
  static void Describe(base::Describing<LevelData>& type);

  static LevelData CreateNew(std::string_view name, int32_t uniqueId);
  // A .level file: the form of ToJson, with the level's id and version. Errors name the source.
  static LevelData FromFile(std::string_view text, std::string_view source);
  // Nothing for "null". An id of 0 or less leaves it without one.
  static std::optional<LevelData> FromJson(std::string_view json, std::string_view name, int32_t uniqueId,
                                           LevelDifficulty difficulty);
  std::string ToJson() const;
  std::string ToString() const;

  int32_t LevelId() const { return uniqueId; }
  std::optional<int32_t> Seed() const { return FixedSeed ? std::optional(SeedValue) : std::nullopt; }
  void SetSeed(std::optional<int32_t> seed);
  bool ShouldPayEntryFee() const { return Type != rules::LevelType::Bonus && !noEntryFee; }
  bool HasCrashingUfo() const;
  // The tableau with one card for each id: a later card takes the place of an earlier one.
  std::vector<CardData> Cards() const;

  // That of its file.
  std::string assetName;
  int32_t uniqueId = 0;
  int32_t levelVersion = 0;

  std::string Name = "Default";
  rules::LevelType Type = rules::LevelType::Regular;
  LevelDifficulty Difficulty = LevelDifficulty::Tutorial;
  bool FixedSeed = false;
  int32_t SeedValue = 0;
  std::vector<CardData> Tableau;
  bool noEntryFee = false;
  int32_t StockPileCount = 30;
  std::vector<rules::RegularCardDefinition> StockPileRiggedCards;
  rules::GameOptions gameOptions;
  // The session sets them before the level is converted.
  std::shared_ptr<levels::StartingGameOptions> StartingGameOptions;

  // For the developer tools.
  int32_t ordinalWhenSolving = 0;
  int32_t currentLevelOrdinal = 0;
};

// The record of the first level tools.
struct LevelDataOld {
  static void Describe(base::Describing<LevelDataOld>& type);

  struct CardsTableData {
    static void Describe(base::Describing<CardsTableData>& type);
    std::map<int32_t, CardData> CardsById;
  };

  std::string Serialize() const;
  static LevelDataOld Deserialize(std::string_view json);

  std::string Name = "Default";
  int32_t DeckSize = 30;
  rules::LevelType Type = rules::LevelType::Regular;
  std::optional<int32_t> Seed;
  CardsTableData CardsTable;
};

}  // namespace levels
