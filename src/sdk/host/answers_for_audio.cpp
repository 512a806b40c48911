/*
 * Gives the audio code a function for the hardware volume, not a value, so the service is looked
 * up at each question; without the service the answer is 1.
 */
#include "contracts/audio/game_situation.h"
#include "sdk/host/device_info_service.h"

namespace sdk {
namespace {

float HardwareVolume() {
  auto* device = Services::TryGetService<IDeviceInfoService>();
  return device ? device->GetHardwareOutputVolume() : 1;
}

const audio::SituationAnswers answers([](audio::GameSituation& situation) {
  situation.hardwareVolume = &HardwareVolume;
});

}  // namespace
}  // namespace sdk
