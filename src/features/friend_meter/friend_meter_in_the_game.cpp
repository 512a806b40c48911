#include "engine/core/registry.h"
#include "features/friend_meter/friend_o_meter_popups.h"
#include "features/friend_meter/friend_o_meter_service.h"
#include "kit/home/home_widget.h"
#include "kit/home_button.h"
#include "rewards/widgets/progress_bars.h"

namespace friend_meter {

class FriendOMeterButtonController final : public kit::HomeButton {
 public:
  static void Describe(base::Describing<FriendOMeterButtonController>& type);

 private:
  std::optional<Look> CurrentLook() const override {
    const FriendOMeterService& meter = Services::FriendOMeterService();
    if (!meter.IsFeatureActive()) return {};
    return Look{.timeLeft = meter.RemainingTime(), .hasNews = meter.NumberOfClaimableStages() > 0};
  }

  void OnRefreshed() override {
    const FriendOMeterService& meter = Services::FriendOMeterService();
    const float progress = meter.Settings().NumberOfStages() > 1 ? meter.Progress() : 0;
    if (!IsShown() || std::exchange(shownProgress, progress) == progress) return;
    if (progress == 0) {
      ring->SetValue(0);
    } else {
      ring->AnimateValueTo(progress);
    }
  }

  void OnPressed() override { FriendOMeterPopup::Open(); }

  engine::Ref<rewards::RadialProgressBar> ring;
  std::optional<float> shownProgress;
};

DESCRIBE(FriendOMeterButtonController) {
  type.From<HomeButton>().FIELD(ring);
}
COMPONENT(FriendOMeterButtonController);

namespace {

const kit::HomeWidget widget(kit::HomePlace::FriendOMeter, "friend_meter/friend_o_meter_button");
}  // namespace
}  // namespace friend_meter
