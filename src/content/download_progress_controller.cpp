/*
 * Moves a slider towards the progress of the mandatory downloads at a limited speed. The service's
 * events set only `target`, and OnUpdate lets `shown` follow it frame by frame. Disabling drops
 * the service and the subscriptions, so Initialize must be called again before the bar can react.
 */
#include "content/download_progress_controller.h"

#include <algorithm>

#include "content/ostrel_addressable_service.h"
#include "engine/core/registry.h"
#include "engine/widgets/slider.h"

namespace content {

using Option = AddressableLabelDownloadOption;

DESCRIBE(OstrelAddressableDownloadProgressController) {
  type.FIELD(downloadProgressEntiva).FIELD(downloadProgressSlider).FIELD(downloadProgressDuration);
}
COMPONENT(OstrelAddressableDownloadProgressController);

void OstrelAddressableDownloadProgressController::Initialize(IOstrelAddressableService& content) {
  service = &content;
  subscriptions = {};
  subscriptions += content.OnDownloadProgressEvent.Subscribe([this](Option option, const std::string&, float share) {
    if (option != Option::Mandatory) return;
    downloadProgressEntiva->SetActive(true);
    target = share;
  });
  subscriptions += content.OnDownloadCompleteEvent.Subscribe([this](const DownloadEnd& end) {
    // A bar that never appeared keeps its target at 0, so IsComplete need not wait for it to fill.
    if (end.option == Option::Mandatory && downloadProgressEntiva->IsActive()) target = 1;
  });
}

bool OstrelAddressableDownloadProgressController::IsComplete() const {
  // Exact equality can be reached because the clamp in OnUpdate yields the target itself once it
  // is within one step. Without a service there is nothing to wait for.
  return !service || (service->IsInitialized() && shown == target);
}

void OstrelAddressableDownloadProgressController::OnUpdate(float seconds) {
  if (shown == target) return;
  const float step = downloadProgressDuration > 0 ? seconds / downloadProgressDuration : 1;
  // With a duration of 2 and frames of 0.5 seconds the step is 0.25, so a target of 0.6 is reached
  // by way of 0.25 and 0.5. A duration of 0 makes the step the whole length.
  shown = std::clamp(target, shown - step, shown + step);
  downloadProgressSlider->SetShare(shown);
}

void OstrelAddressableDownloadProgressController::OnDisabled() {
  service = nullptr;
  subscriptions.Dispose();
  target = 0;
  shown = 0;
  downloadProgressSlider->SetValue(0);
  downloadProgressEntiva->SetActive(false);
}

}  // namespace content
