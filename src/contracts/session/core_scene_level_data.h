#pragma once

#include <functional>
#include <memory>

namespace levels {
struct LevelData;
class StartingGameOptions;
}  // namespace levels

namespace session {

struct ReplayData;

// What the level scene is handed.
struct CoreSceneLevelData {
  // Without one, it is the level that the player has reached.
  std::shared_ptr<levels::LevelData> LevelData;
  std::shared_ptr<levels::StartingGameOptions> StartingGameOptions;
  // When set, it is all that happens at the level's end: no reward, no popup, no progress.
  std::function<void()> OnGameExit = {};
  std::shared_ptr<const session::ReplayData> ReplayData = {};
};

}  // namespace session
