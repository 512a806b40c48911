/*
 * Sets up scenes for the gallery: the meter, its rules, the invitation and the settings. Each
 * begins with Arrive, which starts at home inside a season.
 */
#include "app/testing/scripted_player.h"
#include "engine/testing/gallery.h"
#include "features/friend_meter/friend_o_meter_popups.h"
#include "features/friend_meter/friend_o_meter_service.h"
#include "features/friend_meter/native_invite.h"
#include "rewards/popup/rewards_popup.h"

namespace friend_meter {
namespace {

class Host : public app::ScriptedPlayer {
 public:
  void Arrive() {
    StartAtHome(31, {.features = {"friend_meter"}, .date = base::DateTime::Utc(2026, 1, 7, 12)});
    // Changed after the start, with a moment's run for the game to take it up.
    Settings::FriendOMeterSettings().numberOfInvites = 4;
    Run(1);
  }
};

GALLERY(Host, friend_meter) {
  Arrive();
  Services::FriendOMeterService().ClaimStage(0);
  // The claim brings up a rewards popup, which has to go before the button can be tapped.
  WaitForPopup<rewards::RewardsPopup>()->Close();
  Tap("FriendOMeterButton/Dish");
  Run(1);
}

GALLERY(Host, friend_meter_rules) {
  Arrive();
  FriendOMeterInfoPopup::Open();
}

GALLERY(Host, friend_meter_invite) {
  Arrive();
  Services::GetService<NativeInviteService>().ShowNativeInvite();
}

GALLERY(Host, friend_meter_settings) {
  Arrive();
  Tap("SettingsButton");
}

}  // namespace
}  // namespace friend_meter
