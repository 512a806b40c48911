#pragma once

#include <memory>
#include <string>
#include <vector>

#include "base/handlers.h"
#include "content/addressable_settings.h"
#include "contracts/scenes/application_events.h"
#include "framework/disposables.h"

namespace player_data {
class SettingsService;
}

namespace content {

class IAddressableService;
class IAddressableTrackingManager;

// The end of one label's download. A batch without labels ends once, with an empty name and both flags.
struct DownloadEnd {
  AddressableLabelDownloadOption option{};
  std::string label;
  bool hasSucceeded = false;
  bool isLastAndHasSucceeded = false;
};

// Initialized once the mandatory labels have been tried; the optional ones follow in the background.
// Whoever loads downloadable assets while the game starts waits for it.
class IOstrelAddressableService : public virtual framework::IGameService, public virtual base::IDisposable {
 public:
  // Whether downloads can start.
  base::Handlers<bool> OnDownloadStartEvent;
  // In every frame of a label's download, with its share from 0 to 1.
  base::Handlers<AddressableLabelDownloadOption, const std::string&, float> OnDownloadProgressEvent;
  // Also for a label that was there already.
  base::Handlers<const DownloadEnd&> OnDownloadCompleteEvent;
};

// Decides at every start how urgent its own labels are, which wins over the settings.
class IAddressableLabelDownloadStrategy : public virtual base::Object {
 public:
  virtual LabelOptions GetLabelDownloadOptions(bool canDownloadRemoteContent) = 0;
  virtual void ForceLabelDownloadOptions(AddressableLabelDownloadOption option) = 0;
};

// It also asks the player to restart when the content's settings have changed during a long time in the background.
class OstrelAddressableService final : public IOstrelAddressableService {
 public:
  struct Collaborators {
    IAddressableLabelsService& labels;
    IAddressableService& addressables;
    player_data::SettingsService& settings;
    sdk::IDeviceInfoService& device;
    IAddressableTrackingManager& tracking;
    framework::IEventBus& eventBus;
  };
  using Strategies = std::vector<std::shared_ptr<IAddressableLabelDownloadStrategy>>;

  OstrelAddressableService(Collaborators with, Strategies strategies);
  ~OstrelAddressableService() override { life.Cancel(); }

  bool IsInitialized() const override { return isInitialized; }
  base::Routine Initialize() override;
  void Dispose() override;

 private:
  base::Task<> Start();
  void UpdateTrackingExtraInfo();
  bool CanDownloadRemoteContent() const;
  base::Task<> UpdateCatalog();
  void MergeLabelOptions(bool canDownload);
  base::Task<> DownloadLabels(AddressableLabelDownloadOption option);
  void OnDownloadComplete(const DownloadEnd& end) const;
  void OnFocus(const scenes::ApplicationFocusEvent& event);
  void RestartAppIfNeeded() const;
  void ResetStrategies();

  Collaborators with;
  Strategies strategies;
  const AddressableSettings& settings;
  const OstrelAddressableSettings& gameSettings;
  AddressableSettings settingsAtStart;
  base::DateTime enteredBackgroundDateTime;
  base::Subscription configCheck;
  framework::CompositeDisposable subscriptions;
  base::CancelSource life;
  bool isInitialized = false;
};

}  // namespace content

SERVICE_GETTER(RemoteContent, content::IOstrelAddressableService)
