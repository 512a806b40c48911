#include "contracts/economy/shop_service.h"
#include "features/shop/purchased_products.h"
#include "features/shop/screen/shop_popup.h"
#include "telemetry/funnel_steps.h"
#include "tutorials/meta_tutorial.h"

namespace shop {
namespace {

constexpr float secondsToSettleAfterAWin = 1.05f;
constexpr float shopButtonScale = 1.9f;

// From the shop's button to the wheel, and on to the rest of the shelf.
class ShopPopupFirstTimeFreeGiftTutorial final : public tutorials::MetaTutorial {
 public:
  static bool ShouldRun() { return Services::Shop().IsShopAvailable() && Services::Shop().IsFreeItemUnlocked(); }

 private:
  base::Routine Flow() override {
    Listen<AddPurchasedProductsEndEvent>([this] { hasCollected = true; });
    co_yield WaitForAQuietHome();
    if (LevelWon()) co_yield BlockInputFor(secondsToSettleAfterAWin);
    co_yield WaitForNoPopup();

    telemetry::FunnelSteps::Level16ShopTutorialShown.Track();
    co_yield ButtonStep("Tutorials.Meta.ShopUnlocked", Right, HomeButton(HomePlace::Shop), shopButtonScale);
    telemetry::FunnelSteps::Level16ShopTutorialHidden.Track();

    if (Services::Shop().IsShopAvailable() && Services::Shop().CanGetFreeItem()) co_yield LeadToTheWheel();
    MarkAsCompleted();

    // A lesson holds all other popups back, so this one doesn't wait for a later visit to the shop.
    const engine::Ref<ShopPopup> popup = Popup<ShopPopup>();
    const auto isOver = [this, popup] { return hasCollected || !popup; };
    co_yield base::Until(isOver);
    if (popup) co_yield Say("Tutorials.Meta.ShopMore", NextToHost).WithConfirm().At(popup->SeeMoreButton()).UntilTap();
  }

  base::Routine LeadToTheWheel() {
    co_yield ExpectPopup<ShopPopup>();
    const engine::Ref<ShopPopup> popup = Popup<ShopPopup>();
    const auto letItScroll = [popup] {
      if (popup) popup->SetScrollEnabled(true);
    };
    popup->SetScrollEnabled(false);
    AtTheEnd(letItScroll);
    // A catalog may have no wheel.
    if (const auto button = popup->FreeGiftButton())
      co_yield ButtonStep("Tutorials.Meta.ShopFreebie", NextToHost, button);
    letItScroll();
  }

  bool hasCollected = false;
};

const tutorials::Lesson<ShopPopupFirstTimeFreeGiftTutorial> lesson;

const tutorials::TutorialTarget openShop(tutorials::TutorialTarget::ShopPopup,
                                         []() -> engine::Ref<engine::SceneObject> {
                                           const auto popup = ui::PopupManager::Instance().Find<ShopPopup>();
                                           return popup ? &popup->Owner() : nullptr;
                                         });

}  // namespace
}  // namespace shop
