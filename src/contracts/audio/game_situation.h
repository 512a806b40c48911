#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "base/question.h"

namespace audio {

// What sound asks of the floors above it. Whoever knows an answer puts it in with `SituationAnswers`.
struct GameSituation {
  static GameSituation& Get() {
    static GameSituation situation;
    return situation;
  }

  // Whether the questions about areas can be asked yet.
  base::Question<bool()> areAreasReady{"areas", [] { return true; }};
  // Of the reachable areas, by their index.
  base::Question<std::vector<std::string>()> areaNames{"areas", [] { return std::vector<std::string>(); }};
  base::Question<int()> currentAreaIndex{"areas", [] { return 0; }};
  base::Question<bool()> showsEndOfContentPostcard{"areas", [] { return false; }};

  // The game always has those who answer these. The defaults serve the tests of the lower floors.
  std::function<bool()> hasReachedEndOfContent = [] { return false; };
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
