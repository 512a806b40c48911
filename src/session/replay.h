#pragma once

#include <optional>
#include <string>
#include <vector>

#include "base/describe_fwd.h"
#include "contracts/session/core_scene_level_data.h"
#include "rules/simulator/user_action.h"

namespace session {

// One game, written down so that it can be played again. Boosters and the stake are not in it.
struct ReplayData {
  static void Describe(base::Describing<ReplayData>& type);

  int32_t Seed = 0;
  int32_t LevelIndex = 0;
  std::string LevelDataName;
  std::vector<rules::UserAction> UserActions;
};

struct ReplayDataSerializer {
  // JSON on one line.
  static std::string Serialize(const ReplayData& data);
  static ReplayData Deserialize(std::string_view json);
};

struct ReplayUtilities {
  static bool CanTakeReplay();
  // These two fail when no game runs, or when it has a move that cannot be written down.
  static ReplayData GetReplayForCurrentGame();
  static std::string GetJsonReplayForCurrentGame();
  static std::optional<ReplayData> TryGetReplayForCurrentGame();

  // Opens the level by way of the home screen, and makes a move each second. Its end pays nothing and moves nobody on.
  // A replay whose level cannot be read fails at once, and the player stays where they are.
  static void ReplayGame(ReplayData data);
  static CoreSceneLevelData GetLevelData(ReplayData data);
};

}  // namespace session
