#include "engine/core/registry.h"
#include "features/profile/profile_settings.h"
#include "features/teams/player_profile/player_profile_popup.h"
#include "features/teams/player_profile/player_profile_service.h"
#include "features/teams/player_profile/player_profile_tracking.h"
#include "kit/home/home_widget.h"
#include "kit/home_button.h"
#include "levels/ftue_service.h"

namespace teams {
namespace {

const kit::HomeWidget widget(kit::HomePlace::Profile, "teams/profile_button");

}  // namespace

// The player's face in the header.
class PlayerProfileButtonController final : public kit::HomeButton {
 private:
  std::optional<Look> CurrentLook() const override {
    if (!profile::IsProfileActive()) return {};
    return Look{.hasNews = !Services::Ftue().HasPlayerProfileButtonClicked()};
  }

  void OnPressed() override {
    // Above "Out of coins", the header stays in reach.
    if (StandingPopup<PlayerProfilePopup>()) return;
    Services::Ftue().PlayerProfileButtonClicked();
    PlayerProfilePopup::Open(Services::PlayerProfile());
    Services::PlayerProfileTracking().TrackMetaButton();
  }
};
COMPONENT(PlayerProfileButtonController);

}  // namespace teams
