/*
 * Hands audio, by building one static object, a function that gives the name of the active skin.
 */
#include <filesystem>

#include "contracts/audio/game_situation.h"
#include "player_data/settings/skin_settings.h"

namespace player_data {
namespace {

std::optional<std::string> ActiveSkin() {
  const std::vector<framework::AssetPath>& paths = Settings::SkinSettings().activeSkinDefinitionPaths;
  if (paths.empty()) return {};
  // Only the first path counts, without its folders and last extension: skins/Winter.asset gives
  // "Winter".
  return std::filesystem::path(paths.front().Path()).stem().string();
}

const audio::SituationAnswers answers([](audio::GameSituation& situation) { situation.activeSkin = &ActiveSkin; });

}  // namespace
}  // namespace player_data
