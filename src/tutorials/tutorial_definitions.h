#pragma once

#include <memory>
#include <span>
#include <string_view>

#include "contracts/scenes/ostrel_scene.h"

namespace tutorials {

class Tutorial;

// A row of the table: where and when a lesson may run. The script and its own condition come with a `Lesson`.
struct TutorialDefinition {
  static constexpr int32_t anyLevel = -1;

  // False for a row without a script. Finished marks are the service's business.
  bool ShouldRun() const;
  // Null for a row without a script.
  std::shared_ptr<Tutorial> Instantiate() const;

  std::string_view TutorialId;
  scenes::OstrelScene Scene{};
  // In the level scene a level's id, at home the number of the next level.
  int32_t Level = anyLevel;
  // For a script that serves several rows.
  int32_t Argument = 0;
};

struct TutorialDefinitions {
  // Of the rows that are due, the first runs.
  static std::span<const TutorialDefinition> Tutorials();
  // Whatever its condition says, and finished or not.
  static bool HasTutorialDefinition(scenes::OstrelScene scene, int32_t level);
  // The first row of that lesson, or null.
  static const TutorialDefinition* GetTutorialDefinition(std::string_view id);
};

}  // namespace tutorials
