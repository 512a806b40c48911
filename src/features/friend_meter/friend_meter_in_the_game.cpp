#include "engine/core/registry.h"
#include "features/friend_meter/friend_o_meter_popups.h"
#include "features/friend_meter/friend_o_meter_service.h"
#include "kit/home/home_widget.h"
#include "kit/home_button.h"

namespace friend_meter {

class FriendOMeterButtonController final : public kit::HomeButton {
 private:
  std::optional<Look> CurrentLook() const override {
    const FriendOMeterService& meter = Services::FriendOMeterService();
    if (!meter.IsFeatureActive()) return {};
    return Look{.timeLeft = meter.RemainingTime(),
                .hasNews = meter.NumberOfClaimableStages() > 0,
                .share = meter.Settings().NumberOfStages() > 1 ? meter.Progress() : 0};
  }

  void OnPressed() override { FriendOMeterPopup::Open(); }
};

COMPONENT(FriendOMeterButtonController);

namespace {

const kit::HomeWidget widget(kit::HomePlace::FriendOMeter, "friend_meter/friend_o_meter_button");

}  // namespace
}  // namespace friend_meter
