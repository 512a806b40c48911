#include "framework/console/command_set.h"
#include "tutorials/tutorial_service.h"

namespace tutorials {
namespace {

const framework::CommandSet cheats("TutorialCheats", framework::CommandScope::Home, [](framework::Declarations& add) {
  add.Group("Tutorials");
  add.Button("Reset Tutorials", [] { Services::GetService<TutorialService>().ResetCompletedTutorials(); })
      .Guarded("ResetCompletedTutorials");
});

}  // namespace
}  // namespace tutorials
