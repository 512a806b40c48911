#include "features/promotions/promotions_service.h"

#include <fmt/core.h>

#include "base/text.h"
#include "contracts/audio/audio_service.h"
#include "contracts/devtools/play_mode.h"
#include "contracts/scenes/ostrel_scene.h"
#include "engine/core/frames.h"
#include "engine/core/time.h"
#include "engine_support/coroutines/waits.h"
#include "framework/context/registration.h"
#include "framework/flows/action_flow.h"
#include "framework/logging.h"
#include "sdk/current_run_configuration.h"
#include "sdk/host/promotion_events.h"
#include "sdk/host/ystra_service.h"

namespace promotions {
namespace {

using base::TextOf;
using framework::Log;
using scenes::OstrelScene;
using enum sdk::PromotionsBrazeEvent;
using enum sdk::PromotionsBrazePlacement;

// The home screen's queue stands still meanwhile.
constexpr double longestWait = 3;
// From then on the answer is lost.
constexpr double latestAnswer = 30;

template <class T>
std::string TextOrNothing(const std::optional<T>& value) {
  return value ? TextOf(*value) : "";
}

bool CanEnableFeature() {
  const bool hasModule = sdk::RunConfiguration().InitializePromotionsBraze;
  const bool isPlayMode = devtools::CustomPlayModeSettings::UseCustomPlayModeInitializer;
  Log::Info(
      fmt::format("[PromotionsBrazeService.CanEnableFeature] canEnableFeature: {}, hasInitializedPromotionsBraze: {}, "
                  "hasAppStartedInCustomPlayMode: {}",
                  TextOf(hasModule && !isPlayMode), TextOf(hasModule), TextOf(isPlayMode)));
  return hasModule && !isPlayMode;
}

class PromotionsBrazeTriggerFlow final : public framework::ActionFlow {
 public:
  explicit PromotionsBrazeTriggerFlow(Placement placement) : placement(placement) {}

 protected:
  base::Task<> Execute(base::CancelToken token) override {
    const bool hasTriggered = co_await Services::PromotionsBrazeService().TryTriggerInAppMessage(placement, token);
    Log::Info(fmt::format("[PromotionsBrazeTriggerFlow.Execute] placement: {}, hasTriggered: {}!", TextOf(placement),
                          TextOf(hasTriggered)));
    // A placement is asked for at every visit, and must not take the place of an invitation.
    if (!Services::PromotionsBrazeService().IsShowingAPromotion()) throw base::CancelledError("No promotion is due.");
  }

 private:
  Placement placement;
};

void OnSceneChanged(const scenes::SceneChangedEvent& change) {
  if (change.NewScene != OstrelScene::Meta) return;
  if (change.OldScene == OstrelScene::Boot) {
    PromotionsBrazeService::EnqueueAction(YSTRA_PROMOTIONS_BRAZE_PLACEMENT_FORWARD_TO_MAP);
  } else if (change.OldScene == OstrelScene::Core) {
    PromotionsBrazeService::EnqueueAction(YSTRA_PROMOTIONS_BRAZE_PLACEMENT_BACK_TO_MAP);
  }
}

const framework::ServiceGroup services("promotions",
                                       [](framework::Registration& game) { game.Add<PromotionsBrazeService>(); });

}  // namespace

base::Routine PromotionsBrazeService::Start() {
  co_yield engine_support::WaitForServices<sdk::IYstraService>();
  if (!CanEnableFeature()) co_return;
  module = Services::GetService<sdk::IYstraService>().Sdk().PromotionsBraze();
  callbackHandle = module->SubscribeListener([this](auto event, const auto&, const auto&) { OnEvent(event); }, handler);
  module->Enable();
  Log::Info("[PromotionsBrazeService.Initialize] isPromotionsBrazeEnabled: " + TextOf(module->IsEnabled()));
  sceneChanges = Services::EventBus().Listen<scenes::SceneChangedEvent>(OnSceneChanged);
}

void PromotionsBrazeService::Dispose() {
  sceneChanges = {};
  if (!module) return;
  module->Disable();
  std::exchange(module, nullptr)->UnsubscribeListener(callbackHandle);
  handler.Dispose();
}

void PromotionsBrazeService::EnqueueAction(Placement placement) {
  Services::GetService<framework::IActionQueue>().Enqueue("BrazePlacementTrigger",
                                                          std::make_shared<PromotionsBrazeTriggerFlow>(placement));
  Log::Info(fmt::format("[PromotionsBrazeService.EnqueueAction] placement: {}, ENQUEUED!", TextOf(placement)));
}

bool PromotionsBrazeService::HasHadNoAnswerFor(double seconds) const {
  return !currentEvent && engine::Time::ExactRealNow() - timeOfTrigger >= seconds;
}

bool PromotionsBrazeService::CanTriggerInAppMessage() const {
  const bool canTrigger = !currentPlacement || HasHadNoAnswerFor(latestAnswer);
  Log::Info(fmt::format(
      "[PromotionsBrazeService.CanTriggerInAppMessage] canTriggerPlacement: {}, currentPlacement: {}, currentEvent: {}",
      TextOf(canTrigger), TextOrNothing(currentPlacement), TextOrNothing(currentEvent)));
  return canTrigger;
}

base::Task<bool> PromotionsBrazeService::TryTriggerInAppMessage(Placement placement, base::CancelToken token) {
  if (!IsFeatureEnabled() || !CanTriggerInAppMessage()) co_return false;
  currentPlacement = placement;
  currentEvent.reset();
  timeOfTrigger = engine::Time::ExactRealNow();
  std::optional<sdk::PromotionsBrazeMetadata> metadata = sdk::PromotionsBrazeMetadata();
  module->TriggerPlacement(placement, metadata);
  while (!currentEvent && !HasHadNoAnswerFor(longestWait)) co_await engine::Frames::Next(token);
  co_return true;
}

void PromotionsBrazeService::OnEvent(sdk::PromotionsBrazeEvent event) {
  currentEvent = event;
  Log::Info(
      fmt::format("[PromotionsBrazeService.PromotionsBrazeListenerCallback] currentPlacement: {}, currentEvent: {}",
                  TextOrNothing(currentPlacement), TextOf(event)));
  if (currentPlacement)
    Services::EventBus().PublishToAll(sdk::PromotionsBrazeInAppMessageEvent{*currentPlacement, event});
  if (event == YSTRA_PROMOTIONS_BRAZE_EVENT_MUTE_SOUND) {
    Services::Audio().TryDisableMusicVolume();
  } else if (event == YSTRA_PROMOTIONS_BRAZE_EVENT_UNMUTE_SOUND) {
    Services::Audio().TryRestoreMusicVolume();
  } else if (event != YSTRA_PROMOTIONS_BRAZE_EVENT_PROMOTION_SHOWN) {
    currentPlacement.reset();
  }
}

}  // namespace promotions
