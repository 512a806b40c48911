#include "ui/toasts/toast_service.h"

#include "base/type.h"

namespace ui {

void ToastNotificationService::Trigger(ToastNotificationUiData uiData) {
  eventBus.Publish(ToastNotificationShowEvent{std::move(uiData)});
}

base::Routine ToastNotificationService::Initialize() {
  while (!localizationService.IsInitialized()) co_yield base::nextFrame;
  initialized = true;
}

DESCRIBE(ToastNotificationSettings) {
  type.FIELD(ToastNotificationCanvasAssetPath).FIELD(ToastNotificationViewAssetPath).FIELD(DisplayTimeInSeconds);
}
SETTINGS_SECTION(ToastNotificationSettings);

}  // namespace ui
