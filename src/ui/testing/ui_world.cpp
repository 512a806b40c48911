#include "ui/testing/ui_world.h"

#include "engine/testing/finger.h"
#include "engine/widgets/label.h"
#include "ui/animation/game_speed_service.h"
#include "ui/testing/test_texts.h"

namespace ui {
namespace {

// Popups lie over each other, so the last of a name is the one in front.
engine::SceneObject& Frontmost(std::string_view name) {
  engine::Ref<engine::SceneObject> found;
  for (const auto& component : engine::SceneObject::FindAll<engine::Component>()) {
    if (component->Name() == name) found = &component->Owner();
  }
  if (!found) throw base::KeyNotFoundError("No active node is called " + std::string(name));
  return *found;
}

}  // namespace

telemetry::TestTracking& AddUiServices(framework::GameContext& context) {
  AddTestTexts(context, engine::TestWorld::machine.locale.substr(0, 2));
  context.Add<IGameSpeedService, GameSpeedService>();
  return telemetry::TestTracking::AddTo(context);
}

engine::Ref<engine::SceneObject> UiWorld::ShowTown() {
  return Build("Street +Canvas\n  Town fill +Image sprite=town fit=Cover");
}

void UiTest::Tap(std::string_view name) {
  engine::Finger::Tap(Frontmost(name));
}

std::string UiTest::TextOf(std::string_view name) {
  return Frontmost(name).FirstBelow<engine::Label>()->Text();
}

}  // namespace ui
