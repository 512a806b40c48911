/*
 * Shows the legal disclaimer on a panel over the town, with mocked device information, for viewing
 * in the gallery.
 */
#include "engine/testing/gallery.h"
#include "sdk/testing/mocked_device_info_service.h"
#include "ui/testing/ui_world.h"

namespace economy {

GALLERY(ui::UiWorld, legal_disclaimer) {
  context.Add<sdk::IDeviceInfoService, sdk::MockedDeviceInfoService>();
  Build("Notice : shop/legal_disclaimer", Build("Panel size=1300,340 +Image sprite=panel", ShowTown()));
}

}  // namespace economy
