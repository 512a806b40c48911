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

constexpr engine::Vec2 noRoom{1, 136};
constexpr engine::Vec2 roomBesideTheButton{396, 136};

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
    Own(adsButton->OnAdRewarded.Subscribe(
        [this, percentage] { popup->AddAdReward(percentage, caption->Place().Position()); }));
    adsButton->Initialize();
  }

 protected:
  // The other button is about to come up, and then keeps its place: an ad that comes later stands beside it.
  void OnStarted() override {
    if (adsButton->Active()) SetRoom(roomBesideTheButton);
  }

  void OnUpdate(float) override {
    if (popup && popup->Collect().IsDone()) return Leave();
    // At once, for the ad that has ended still covers both.
    if (!adsButton->Active()) SetRoom(noRoom);
  }

 private:
  void SetRoom(engine::Vec2 room) { engine::UiTransform::Of(*this).SetSize(room); }

  // The room stays, or the other button would leap as it leaves.
  void Leave() {
    adsButton->SetActive(false);
    SetEnabled(false);
  }

  engine::Ref<ui::IAdsButton> adsButton;
  engine::Ref<engine::Label> caption;
  engine::Ref<rewards::LevelWinPopupController> popup;
};
COMPONENT(MoreCoinsOffer);

namespace {

struct AdsInTheWinPopup final : rewards::WinFeature, virtual base::Object {
  AdsInTheWinPopup() : WinFeature(rewards::WinPlace::NoTile) {}

  void OnOpened(Popup popup) override {
    Services::AdsService().TrySetBetMultiplier(popup->Multiplier());
    const session::EndGameData& data = *popup->EndGameData();
    if (data.LevelWonCoins() + data.BonusLevelCoins() < 1) return;
    const auto offer = engine_support::Resource<engine::Template>("ads/more_coins_offer");
    offer->Instantiate(popup->Buttons())->Get<MoreCoinsOffer>()->Init(popup);
  }
};

const framework::ServiceGroup popupServices("ads/win",
                                            [](framework::Registration& game) { game.Add<AdsInTheWinPopup>(); });

}  // namespace
}  // namespace ads
