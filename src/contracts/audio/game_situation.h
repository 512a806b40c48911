#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace audio {

// What sound asks of the floors above it. Whoever knows an answer puts it in with `SituationAnswers`;
// the others are those of a game without that feature.
struct GameSituation {
  static GameSituation& Get() {
    static GameSituation situation;
    return situation;
  }

  // Whether the questions about areas can be asked yet.
  std::function<bool()> areAreasReady = [] { return true; };
  // Of the reachable areas, by their index.
  std::function<std::vector<std::string>()> areaNames = [] { return std::vector<std::string>(); };
  std::function<int()> currentAreaIndex = [] { return 0; };

  std::function<bool()> hasReachedEndOfContent = [] { return false; };
  std::function<bool()> showsEndOfContentPostcard = [] { return false; };
  // The asset name of the first active skin.
  std::function<std::optional<std::string>()> activeSkin = [] { return std::optional<std::string>(); };

  std::function<bool()> isBonusLevel = [] { return false; };
  std::function<int()> levelOrdinal = [] { return 0; };
  std::function<float()> hardwareVolume = [] { return 1.0f; };
};

// At namespace level; see levels/answers_for_audio.cpp.
struct SituationAnswers {
  explicit SituationAnswers(void (*fill)(GameSituation&)) { fill(GameSituation::Get()); }
};

}  // namespace audio
