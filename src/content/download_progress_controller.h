#pragma once

#include "engine/core/component.h"
#include "framework/disposables.h"

namespace engine {
class Slider;
}

namespace content {

class IOstrelAddressableService;

// The bar on the connecting screen. It appears with the first mandatory label that really has to be fetched.
class OstrelAddressableDownloadProgressController final : public engine::Component {
 public:
  static void Describe(base::Describing<OstrelAddressableDownloadProgressController>& type);

  // It listens until it is disabled.
  void Initialize(IOstrelAddressableService& content);
  // Every mandatory label has been tried, with whatever result, and the bar has come to rest.
  bool IsComplete() const;

 protected:
  void OnUpdate(float seconds) override;
  void OnDisabled() override;

 private:
  engine::Ref<engine::SceneObject> downloadProgressEntiva;
  engine::Ref<engine::Slider> downloadProgressSlider;
  // The seconds that the bar takes at least for its whole length.
  float downloadProgressDuration = 1;

  const IOstrelAddressableService* service = nullptr;
  framework::CompositeDisposable subscriptions;
  float target = 0;
  float shown = 0;
};

}  // namespace content
