/*
 * Connects the friend meter to the rest of the game through objects built at namespace scope. They
 * place a home button that opens the meter, register the services and a win-popup feature, and let
 * a play mode preset switch the finish flow. The button and the win feature both ask
 * FriendOMeterService whether a season is active.
 */
#include "contracts/devtools/play_mode.h"
#include "engine/core/registry.h"
#include "features/friend_meter/friend_o_meter_popups.h"
#include "features/friend_meter/friend_o_meter_service.h"
#include "features/friend_meter/native_invite.h"
#include "framework/context/registration.h"
#include "kit/home/home_widget.h"
#include "kit/home_button.h"
#include "rewards/win/win_feature.h"

namespace friend_meter {

class FriendOMeterButtonController final : public kit::HomeButton {
 private:
  std::optional<Look> CurrentLook() const override {
    const FriendOMeterService& meter = Services::FriendOMeterService();
    // Without an active season the look is empty and there is no button to tap.
    if (!meter.IsFeatureActive()) return {};
    // With a single stage the share stays 0 whatever the progress.
    return Look{.timeLeft = meter.RemainingTime(),
                .hasNews = meter.NumberOfClaimableStages() > 0,
                .share = meter.Settings().NumberOfStages() > 1 ? meter.Progress() : 0};
  }

  void OnPressed() override { FriendOMeterPopup::Open(); }
};

COMPONENT(FriendOMeterButtonController);

namespace {

const kit::HomeWidget widget(kit::HomePlace::FriendOMeter, "friend_meter/friend_o_meter_button");

// While a season runs, a win popup that has clips for a special event plays those.
class SeasonInTheWinPopup final : public rewards::WinFeature, public virtual base::Object {
 public:
  SeasonInTheWinPopup() : WinFeature(rewards::WinPlace::NoTile) {}
  bool IsSpecialEvent() const override { return Services::FriendOMeterService().IsFeatureActive(); }
};

const framework::ServiceGroup services("friend_meter", [](framework::Registration& game) {
  game.Add<NativeInviteService>(game.bus);
  game.Add<FriendOMeterService>(game.Saved<FriendOMeterData>(), ::Settings::FriendOMeterSettings(),
                                game.Get<base::ITimeProvider>(), game.bus);
  game.Add<SeasonInTheWinPopup>();
});

const devtools::PlayModeSwitch preset(230, [](const devtools::CustomPlayModeSettings& wanted) {
  // The wish is worded the other way round from the setting: disableCelebrationPopups = true makes
  // the finish flow false.
  Settings::FriendOMeterSettings().EnableFriendOMeterFinishFlow = !wanted.disableCelebrationPopups;
});

}  // namespace
}  // namespace friend_meter
