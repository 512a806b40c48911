/*
 * Turns levels into JSON and back, for the current record and an older one. Text comes in through
 * FromFile, which takes id and version from the text itself, or through FromJson, where the caller
 * supplies id, name and difficulty. Reading keeps cards with repeated ids in Tableau; they are
 * merged when Cards is called, as ToJson does before writing.
 */
#include "levels/data/level_data.h"

#include <fmt/core.h>

#include <algorithm>

#include "base/json.h"
#include "base/ordered_map.h"
#include "base/text.h"

namespace levels {
namespace {

// Adds the two fields that LevelData leaves undescribed, so that only FromFile takes them from the
// text. Returning it as a LevelData keeps them, since they are members of that base.
struct LevelFile : LevelData {
  static void Describe(base::Describing<LevelFile>& type) {
    type.From<SolverSettings>().From<LevelData>().FIELD(uniqueId).FIELD(levelVersion);
  }
};

// The letters are dropped, not replaced by a space: "a\nb" becomes "ab".
std::string OnOneLine(std::string_view name) {
  std::string line(name);
  std::erase_if(line, [](char letter) { return letter == '\n' || letter == '\r' || letter == '\t'; });
  return line;
}

}  // namespace

DESCRIBE(LevelData) {
  type.FIELD(Name).FIELD(Type).FIELD(Difficulty).FIELD(ordinalWhenSolving).FIELD(FixedSeed).FIELD(SeedValue);
  type.FIELD(Tableau).FIELD(noEntryFee).FIELD(StockPileCount).FIELD(StockPileRiggedCards).FIELD(gameOptions);
  type.FIELD(StartingGameOptions).FIELD(currentLevelOrdinal);
}

LevelData LevelData::CreateNew(std::string_view name, int32_t uniqueId) {
  LevelData level;
  level.Name = OnOneLine(name);
  level.uniqueId = uniqueId;
  return level;
}

LevelData LevelData::FromFile(std::string_view text, std::string_view source) {
  LevelFile level;
  base::ReadJsonStrictly(base::TypeOf<LevelFile>(), &level, text, base::levelJson, source);
  // Without a slash rfind gives npos, and npos + 1 is 0, so the whole source is the file name.
  // "levels/12.level" gives "12".
  const std::string_view fileName = source.substr(source.rfind('/') + 1);
  level.assetName = fileName.substr(0, fileName.rfind('.'));
  return level;
}

std::optional<LevelData> LevelData::FromJson(std::string_view json, std::string_view name, int32_t uniqueId,
                                             LevelDifficulty difficulty) {
  if (base::IsBlank(json)) return std::nullopt;
  auto level = base::FromJson<std::optional<LevelData>>(json, base::levelJson, name);
  if (!level) return std::nullopt;
  // The caller's id, name and difficulty win over the JSON. A negative id becomes 0.
  level->uniqueId = std::max(uniqueId, 0);
  level->assetName = OnOneLine(name);
  level->Difficulty = difficulty;
  return level;
}

std::string LevelData::ToJson() const {
  LevelData level = *this;
  level.Tableau = Cards();
  return base::ToJson(level, base::levelJson, true);
}

std::string LevelData::ToString() const {
  return fmt::format("{}(version: {})", assetName, levelVersion);
}

// Clearing the seed leaves SeedValue as it was; Seed() then answers nothing because FixedSeed is
// false.
void LevelData::SetSeed(std::optional<int32_t> seed) {
  FixedSeed = seed.has_value();
  SeedValue = seed.value_or(SeedValue);
}

bool LevelData::HasCrashingUfo() const {
  return std::ranges::any_of(
      Tableau, [](const CardData& card) { return card.Definition.type == rules::CardType::UfoRepairCard; });
}

std::vector<CardData> LevelData::Cards() const {
  base::OrderedMap<int32_t, CardData> byId;
  for (const CardData& card : Tableau) byId[card.Id] = card;
  return byId.Values();
}

DESCRIBE(LevelDataOld::CardsTableData) {
  type.FIELD(CardsById);
}

DESCRIBE(LevelDataOld) {
  type.FIELD(Name).FIELD(DeckSize).FIELD(Type).FIELD(Seed).FIELD(CardsTable);
}

std::string LevelDataOld::Serialize() const {
  return base::ToJson(*this, base::levelJson, true);
}

LevelDataOld LevelDataOld::Deserialize(std::string_view json) {
  return base::FromJson<LevelDataOld>(json, base::levelJson);
}

}  // namespace levels
