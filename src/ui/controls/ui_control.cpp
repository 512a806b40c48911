#include "ui/controls/ui_control.h"

#include <fmt/core.h>

#include "engine/core/registry.h"
#include "engine/platform/console.h"
#include "engine/widgets/button.h"

namespace ui {

COMPONENT(UiControl);

engine::Ref<UiControl> UiControl::Parent() const {
  const engine::Ref<engine::SceneObject> above = Owner().Parent();
  return above ? above->Above<UiControl>() : nullptr;
}

void UiControl::OnClick(const engine::Ref<engine::Button>& button, const base::Handler<>& handler) {
  if (button) Own(button->Clicked.Subscribe(handler));
}

void UiControl::Hold(const engine::AssetHandle& handle) {
  if (handle.HasFailed()) throw base::InvalidDataError(handle.Error());
  Owner().OnDestroy([handle] {});
}

void FailUnhandled(const UiControl& initialTarget, const std::type_info& request) {
  const std::string message = fmt::format("Couldn't find any parent that handles: {}, for child: {}",
                                          base::FullNameOf(request), initialTarget.Name());
  engine::Console::Write(engine::Console::Error, message, &initialTarget);
  throw base::Error(message);
}

}  // namespace ui
