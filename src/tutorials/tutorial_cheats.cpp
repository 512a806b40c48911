#include "contracts/devtools/play_mode.h"
#include "framework/console/command_set.h"
#include "tutorials/tutorial_service.h"

namespace tutorials {
namespace {

// Also those that a preset can't choose, for some features begin only after their lesson. A later step takes the chosen
// one back.
const devtools::PlayModeStep preset(58, [](const devtools::CustomPlayModeSettings& wanted) {
  if (wanted.tutorialToShow == devtools::allTutorials) return;
  for (const TutorialDefinition& lesson : TutorialDefinitions::Tutorials()) {
    Services::Tutorials().MarkTutorialAsFinished(lesson.TutorialId);
  }
});

const framework::CommandSet cheats("TutorialCheats", framework::CommandScope::Home, [](framework::Declarations& add) {
  add.Group("Tutorials");
  add.Button("Reset Tutorials", [] { Services::GetService<TutorialService>().ResetCompletedTutorials(); })
      .Guarded("ResetCompletedTutorials");
});

}  // namespace
}  // namespace tutorials
