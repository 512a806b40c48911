/*
 * Chooses the levels of a solver batch and names its result file. The range is cut to the levels
 * in play and then narrowed by the white list, whose text is parsed anew on each load. Levels come
 * out in ascending order, each marked with its ordinal.
 */
#include "devtools/solver/batch_settings.h"

#include <fmt/core.h>

#include <algorithm>
#include <cctype>

#include "base/text.h"
#include "base/type.h"
#include "framework/logging.h"
#include "levels/level_provider.h"
#include "levels/progression/level_progression_settings.h"

namespace devtools {
namespace {

// For example, "TopCardFirst" becomes "TCF", which keeps the file name short.
std::string CapitalLetters(std::string text) {
  std::erase_if(text, [](unsigned char letter) { return !std::isupper(letter); });
  return text;
}

}  // namespace

DESCRIBE(MultiLevelSolverSettings) {
  type.From<levels::SolverSettings>().FIELD(startOrdinal).FIELD(endOrdinal).FIELD(ordinalWhiteList);
}

// Blanks become commas first, and the empty pieces this leaves are skipped, so "5, 3\n9" gives 5,
// 3 and 9. Order and duplicates are kept.
std::vector<int32_t> MultiLevelSolverSettings::GetIntArrayFromString(std::string_view text) {
  std::string pieces(text);
  std::ranges::replace_if(pieces, [](unsigned char letter) { return std::isspace(letter); }, ',');
  std::vector<int32_t> numbers;
  for (const std::string& piece : base::Split(pieces, ',')) {
    if (piece.empty()) continue;
    const auto number = base::ParseInt32(piece);
    if (!number) throw base::FormatError(fmt::format("\"{}\" is not the number of a level.", piece));
    numbers.push_back(*number);
  }
  return numbers;
}

Levels MultiLevelSolverSettings::LoadLevelData() const {
  framework::ConsoleLog::Info(
      fmt::format("Calling MultiLevelsSolver.LoadLevelData(StartOrdinal: {0}, EndOrdinal: {1}, whiteList: \"{2}\")",
                  startOrdinal, endOrdinal, ordinalWhiteList));
  if (startOrdinal < 1) throw base::ArgumentError("startOrdinal", "StartOrdinal must be 1 or higher");
  const int32_t count = Settings::LevelProgression().LevelsCount();
  // An end beyond the last level is cut down to it. A start beyond the end is no error and loads
  // nothing.
  const int32_t last = endOrdinal < 1 ? count : std::min(endOrdinal, count);
  const std::vector<int32_t> whiteList = GetIntArrayFromString(ordinalWhiteList);
  Levels loaded;
  for (int32_t ordinal = startOrdinal; ordinal <= last; ++ordinal) {
    // The list only filters, so its order and duplicates do not matter: "5,3" still loads 3 before
    // 5.
    if (!whiteList.empty() && std::ranges::count(whiteList, ordinal) == 0) continue;
    // The provider takes an index from 0, hence the minus one.
    loaded.push_back(levels::LevelProvider::LoadLevelData(ordinal - 1));
    loaded.back()->currentLevelOrdinal = ordinal;
  }
  return loaded;
}

std::string MultiLevelSolverSettings::FileName(base::DateTime now) const {
  const levels::SolverGameplayVariation& first = FirstVariation();
  std::string name = fmt::format("LevelSolverResults_{}_[{}-{}]_N={}_HS={}", base::Format(now, "yyyy-MM-ddTHH-mm-ss"),
                                 startOrdinal, endOrdinal, numberOfRepetitions, base::TextOf(first.useHoldSlot));
  // These parts describe one variation, so they are left out when there are several; the hold slot
  // above is then still that of the first.
  if (solverGameplayVariations.size() == 1) {
    name += fmt::format("_CPS={}_BB={}_WAD_{}_EGP={}", CapitalLetters(base::TextOf(first.cardPlayStrategy)),
                        CapitalLetters(base::TextOf(first.boosterBehaviour)), base::TextOf(first.walletAllowsDebt),
                        first.allowedEndGamePurchases);
  }
  return name + ".csv";
}

}  // namespace devtools
