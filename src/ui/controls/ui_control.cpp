/*
 * Lets a control find the one above it, ties button subscriptions and loaded assets to its own
 * lifetime, and reports requests that no control took.
 */
#include "ui/controls/ui_control.h"

#include <fmt/core.h>

#include "engine/core/registry.h"
#include "engine/platform/console.h"
#include "engine/widgets/button.h"
#include "engine_support/resources/required_resource.h"

namespace ui {

COMPONENT(UiControl);

engine::Ref<UiControl> UiControl::Parent() const {
  // The search begins above the owner, so SendUpForExecution moves on to another control at each
  // step. Null ends its walk.
  const engine::Ref<engine::SceneObject> above = Owner().Parent();
  return above ? above->Above<UiControl>() : nullptr;
}

void UiControl::OnClick(const engine::Ref<engine::Button>& button, const base::Handler<>& handler) {
  if (button) Own(button->Clicked.Subscribe(handler));
}

engine::Ref<engine::Object> UiControl::Load(std::string_view path, engine::AssetType type) {
  const engine_support::AnyReleasableAsset loaded = engine_support::RequireResource(path, type);
  Own(loaded);
  return loaded.Untyped();
}

void FailUnhandled(const UiControl& initialTarget, const std::type_info& request) {
  const std::string message = fmt::format("Couldn't find any parent that handles: {}, for child: {}",
                                          base::FullNameOf(request), initialTarget.Name());
  engine::Console::Write(engine::Console::Error, message, &initialTarget);
  // SendUpForExecution returns nothing after this call, so it must not come back.
  throw base::Error(message);
}

}  // namespace ui
