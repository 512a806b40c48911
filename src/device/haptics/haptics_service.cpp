#include "device/haptics/haptics_service.h"

#include <algorithm>
#include <map>

#include "base/type.h"
#include "contracts/player_data/application_settings.h"
#include "engine/sound/sound.h"
#include "engine_support/coroutines/waits.h"
#include "framework/context/registration.h"
#include "player_data/remote/settings_service.h"
#include "telemetry/gui_tracking.h"

namespace device {

DESCRIBE(HapticsServiceUserData) {
  type.FIELD(Enabled);
}

namespace {

using engine::Sound;

const std::map<std::string_view, std::string_view> motionEvents{
    {"Success", "PLAY_HAPTICS_LIGHT"},   {"Warning", "PLAY_HAPTICS_LIGHT"},   {"Error", "PLAY_HAPTICS_LIGHT"},
    {"Light", "PLAY_HAPTICS_LIGHT"},     {"Medium", "PLAY_HAPTICS_MEDIUM"},   {"Heavy", "PLAY_HAPTICS_HEAVY"},
    {"Double", "PLAY_HAPTICS_DOUBLE"},   {"Victory", "PLAY_HAPTICS_VICTORY"}, {"Defeat", "PLAY_HAPTICS_DEFEAT"},
    {"Test_01", "PLAY_HAPTICS_TEST_01"}, {"Test_02", "PLAY_HAPTICS_TEST_02"},
};

const framework::ServiceGroup services("device/haptics", [](framework::Registration& game) {
  auto& haptics = game.Add<framework::IHapticsService, OstrelHapticsService>(game.Saved<HapticsServiceUserData>());
  game.context.RegisterService<hud::IHapticsSwitch>(haptics);
});

}  // namespace

SonvaleHapticsService::SonvaleHapticsService() : outputDeviceId(Sound::AddOutput("Sonvale_Motion", 0)) {
  SetEnabled(false);
}

SonvaleHapticsService::~SonvaleHapticsService() {
  Sound::RemoveOutput(outputDeviceId);
}

void SonvaleHapticsService::TriggerEvent(const framework::HapticsEventId& id) {
  const auto event = motionEvents.find(id.ToString());
  if (event != motionEvents.end()) Sound::Post(event->second);
}

void SonvaleHapticsService::SetEnabled(bool isEnabled) const {
  Sound::SetOutputVolume(outputDeviceId, isEnabled ? 1 : 0);
}

void SonvaleHapticsService::SetMotionBusGain(float decibels) {
  Sound::SetParameter("MOTIONBUS_GAINDB", std::clamp(decibels, -96.0F, 12.0F));
}

void SonvaleHapticsService::SetHapticsABTestEnabled(bool isEnabled) {
  Sound::SetState("HAPTICS_AB_TEST", isEnabled ? "ON_HAPTICS" : "OFF_HAPTICS");
}

base::Routine OstrelHapticsService::Start() {
  co_yield engine_support::WaitForServices<player_data::SettingsService>();
  motor.emplace().SetEnabled(Data().Enabled);
  SonvaleHapticsService::SetMotionBusGain(Settings::Application().HapticsBusGainDb);
  SonvaleHapticsService::SetHapticsABTestEnabled(Settings::Application().HapticsABTestEnabled);
}

void OstrelHapticsService::SetEnabled(bool isEnabled) {
  if (!motor || isEnabled == Data().Enabled) return;
  motor->SetEnabled(isEnabled);
  ModifyData([isEnabled](HapticsServiceUserData& data) { data.Enabled = isEnabled; });
  telemetry::TrackHapticsEnabled(Services::Tracking(), isEnabled);
}

void OstrelHapticsService::TriggerEvent(const framework::HapticsEventId& id) {
  if (Enabled()) motor->TriggerEvent(id);
}

}  // namespace device
