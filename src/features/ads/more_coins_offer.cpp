#include "engine/animation/tween.h"
#include "engine/canvas/ui_transform.h"
#include "engine/core/registry.h"
#include "engine/core/transform.h"
#include "engine/templates/template.h"
#include "engine/widgets/label.h"
#include "engine_support/resources/required_resource.h"
#include "features/ads/ads_service.h"
#include "framework/context/registration.h"
#include "rewards/win/level_win_popup_controller.h"
#include "rewards/win/win_feature.h"
#include "ui/controls/ads_button.h"
#include "ui/formatting/share_format.h"
#include "ui/localization/localization.h"

namespace ads {

using engine::Tweens;
using engine::UiTransform;

constexpr engine::Vec2 noRoom{1, 136};
constexpr engine::Vec2 roomBesideTheButton{396, 136};
constexpr float secondsToMakeWay = 0.2f;

// The win popup's offer, until the player collects.
class MoreCoinsOffer final : public engine::Component {
 public:
  static void Describe(base::Describing<MoreCoinsOffer>& type) { type.FIELD(adsButton).FIELD(caption); }

  void Init(const engine::Ref<rewards::LevelWinPopupController>& win) {
    popup = win;
    const int32_t percentage = Settings::AdsSettings().moreRewardsPercentage;
    caption->SetText(ui::Localization::Get("General.Ads.WatchAdMoreRewardsPercentage")
                         .WithParameter("0", ui::FormatPercent(percentage))
                         .Value);
    Own(adsButton->OnAdRewarded.Subscribe([this, percentage] { popup->AddAdReward(percentage, Place().Position()); }));
    adsButton->Initialize();
  }

 protected:
  void OnUpdate(float) override {
    if (popup && popup->Collect().IsDone()) return Leave();
    if (adsButton->Active() == hasRoom) return;
    hasRoom = !hasRoom;
    Tweens::Resize(UiTransform::Of(*this), hasRoom ? roomBesideTheButton : noRoom, secondsToMakeWay);
  }

 private:
  // The room stays, or the other button would leap as it leaves.
  void Leave() {
    adsButton->SetActive(false);
    SetEnabled(false);
  }

  engine::Ref<ui::IAdsButton> adsButton;
  engine::Ref<engine::Label> caption;
  engine::Ref<rewards::LevelWinPopupController> popup;
  bool hasRoom = false;
};
COMPONENT(MoreCoinsOffer);

namespace {

struct AdsInTheWinPopup final : rewards::WinFeature, virtual base::Object {
  AdsInTheWinPopup() : WinFeature(rewards::WinPlace::NoTile) {}

  void OnOpened(Popup popup) override { Services::AdsService().TrySetBetMultiplier(popup->Multiplier()); }

  void OnCompletedInfoShown(Popup popup) override {
    if (!popup->Rewards().Find(economy::RewardType::Coins)) return;
    const auto offer = engine_support::Resource<engine::Template>("ads/more_coins_offer");
    offer->Instantiate(popup->Buttons())->Get<MoreCoinsOffer>()->Init(popup);
  }
};

const framework::ServiceGroup popupServices("ads/win",
                                            [](framework::Registration& game) { game.Add<AdsInTheWinPopup>(); });

}  // namespace
}  // namespace ads
