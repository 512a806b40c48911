/*
 * Turns named haptic cues into sound events and applies the player's saved choice to a separate
 * motion output. OstrelHapticsService holds that choice; once the settings are there it creates
 * the SonvaleHapticsService that owns the output, and passes cues on while haptics are enabled.
 * Switching off sets the output's volume to 0 and leaves the output in place.
 */
#include "device/haptics/haptics_service.h"

#include <algorithm>
#include <map>

#include "audio/sound_ids.h"
#include "base/type.h"
#include "contracts/player_data/application_settings.h"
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

namespace Events = audio::SoundIds::EVENTS;
namespace States = audio::SoundIds::STATES::HAPTICS_AB_TEST;

// Several names share an event: Success, Warning, Error and Light all play the light one.
// TriggerEvent ignores a name that isn't listed here.
const std::map<std::string_view, uint32_t> motionEvents{
    {"Success", Events::PLAY_HAPTICS_LIGHT},   {"Warning", Events::PLAY_HAPTICS_LIGHT},
    {"Error", Events::PLAY_HAPTICS_LIGHT},     {"Light", Events::PLAY_HAPTICS_LIGHT},
    {"Medium", Events::PLAY_HAPTICS_MEDIUM},   {"Heavy", Events::PLAY_HAPTICS_HEAVY},
    {"Double", Events::PLAY_HAPTICS_DOUBLE},   {"Victory", Events::PLAY_HAPTICS_VICTORY},
    {"Defeat", Events::PLAY_HAPTICS_DEFEAT},   {"Test_01", Events::PLAY_HAPTICS_TEST_01},
    {"Test_02", Events::PLAY_HAPTICS_TEST_02},
};

const framework::ServiceGroup services("device/haptics", [](framework::Registration& game) {
  // One object serves both interfaces, so the switch changes the same choice that the cues obey.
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
  // Keeps the gain within -96 and 12: 20 becomes 12, and -120 becomes -96.
  Sound::SetParameter(audio::SoundIds::GAME_PARAMETERS::MOTIONBUS_GAINDB, std::clamp(decibels, -96.0f, 12.0f));
}

void SonvaleHapticsService::SetHapticsABTestEnabled(bool isEnabled) {
  Sound::SetState(States::GROUP, isEnabled ? States::STATE::ON_HAPTICS : States::STATE::OFF_HAPTICS);
}

base::Routine OstrelHapticsService::Start() {
  co_yield engine_support::WaitForServices<player_data::SettingsService>();
  // The new output starts at volume 0, so the saved choice has to be applied here.
  motor.emplace().SetEnabled(Data().Enabled);
  SonvaleHapticsService::SetMotionBusGain(Settings::Application().HapticsBusGainDb);
  SonvaleHapticsService::SetHapticsABTestEnabled(Settings::Application().HapticsABTestEnabled);
}

void OstrelHapticsService::SetEnabled(bool isEnabled) {
  // An unchanged value ends here too, so it is neither saved nor tracked again.
  if (!motor || isEnabled == Data().Enabled) return;
  motor->SetEnabled(isEnabled);
  ModifyData([isEnabled](HapticsServiceUserData& data) { data.Enabled = isEnabled; });
  telemetry::TrackHapticsEnabled(Services::Tracking(), isEnabled);
}

void OstrelHapticsService::TriggerEvent(const framework::HapticsEventId& id) {
  // Enabled() is false while motor is empty, which makes the dereference valid.
  if (Enabled()) motor->TriggerEvent(id);
}

}  // namespace device
