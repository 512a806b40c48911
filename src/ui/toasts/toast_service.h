#pragma once

#include <functional>
#include <optional>
#include <string>

#include "contracts/services.h"
#include "contracts/settings.h"
#include "framework/asset_path.h"
#include "framework/context/game_service.h"
#include "framework/localized_string.h"

namespace ui {

struct ToastNotificationUiData {
  std::optional<framework::LocalizedString> Title = {};
  std::optional<framework::LocalizedString> Description = {};
  // Seconds; absent for the usual time.
  std::optional<float> DisplayDuration = {};
  std::function<void()> OnClickCallback = {};
  // The look: "Default", or "DailyTasks" with a bar that fills.
  std::string FeatureString = "Default";
};

struct ToastNotificationShowEvent {
  ui::ToastNotificationUiData ToastNotificationUiData;
};

// A new toast replaces the one on the screen. In a scene without a controller it is lost.
class IToastNotificationService : public virtual framework::IGameService {
 public:
  virtual void Trigger(ToastNotificationUiData uiData) = 0;
};

class ToastNotificationService final : public IToastNotificationService {
 public:
  ToastNotificationService(framework::IEventBus& eventBus, const framework::IGameService& localizationService)
      : eventBus(eventBus), localizationService(localizationService) {}

  void Trigger(ToastNotificationUiData uiData) override;
  bool IsInitialized() const override { return initialized; }
  base::Routine Initialize() override;

 private:
  framework::IEventBus& eventBus;
  const framework::IGameService& localizationService;
  bool initialized = false;
};

struct ToastNotificationSettings : virtual base::Object {
  static void Describe(base::Describing<ToastNotificationSettings>& type);

  framework::AssetPath ToastNotificationCanvasAssetPath = "ui/toast_notification_canvas";
  framework::AssetPath ToastNotificationViewAssetPath = "kit/toast";
  float DisplayTimeInSeconds = 3;
};

}  // namespace ui

SERVICE_GETTER(ToastNotificationService, ui::IToastNotificationService)
SETTINGS_GETTER(ToastNotification, ui::ToastNotificationSettings)
