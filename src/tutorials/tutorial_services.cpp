/*
 * Registers the lesson service with the player's saved data and the whole table, the lookup of
 * levels that have a lesson, and, in a group of its own, the foreshadowing service, which reads
 * the current level progression.
 */
#include "framework/context/registration.h"
#include "tutorials/foreshadowing/foreshadowing_service.h"
#include "tutorials/tutorial_service.h"

namespace tutorials {
namespace {

const framework::ServiceGroup lessons("tutorials", [](framework::Registration& game) {
  game.Add<ITutorialService, TutorialService>(game.Saved<PlayerTutorialData>(), TutorialDefinitions::Tutorials());
  game.Add<levels::ICoreTutorialLevels, CoreTutorialLevels>();
});

const framework::ServiceGroup teasers("tutorials/foreshadowing", [](framework::Registration& game) {
  game.Add<IForeshadowingService, ForeshadowingService>(Settings::Get<ForeshadowingSettings>(),
                                                        game.Get<levels::ICurrentLevelProgressionService>());
});

}  // namespace
}  // namespace tutorials
