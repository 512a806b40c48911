#include "native/modules/promotions.h"

#include "base/digest.h"
#include "stand_ins/sdk/commerce/ledger.h"
#include "stand_ins/sdk/daily_count.h"
#include "stand_ins/sdk/machine_locale.h"
#include "stand_ins/sdk/subscribers.h"

namespace stand_ins {
namespace {

using enum PromotionsBrazeEvent;

constexpr int32_t returnsBeforeTheGift = 20;
constexpr int32_t giftCoins = 500;
constexpr char coinsItem[] = "110001";

// There is one promotion, a gift, which comes once a day until it is taken. Every other placement is told that there is
// none, for the game waits until it has heard something.
class PromotionsBraze : public Module {
 public:
  using Api = PromotionsBrazeApi;

  void Start(const auto&...) {
    Serve(Api::enable, [this] { isEnabled = true; });
    Serve(Api::disable, [this] { isEnabled = false; });
    Serve(Api::is_enabled, [this] { return isEnabled; });
    Serve(Api::subscribe_listener, [this](Api::OnEvent listener) { return listeners.Add(listener); });
    Serve(Api::unsubscribe_listener, [this](int64_t handle) { listeners.Remove(handle); });
    Serve(Api::trigger_placement, [this](PromotionsBrazePlacement placement, const auto& metadata) {
      const std::string funnelId = base::NewGuid();
      Trigger(placement,
              [this, funnelId, metadata](PromotionsBrazeEvent event) { listeners.Notify(event, funnelId, metadata); });
      return funnelId;
    });
  }

 private:
  using Report = std::function<void(PromotionsBrazeEvent)>;

  DailyCount Returns() const { return {*world, "promotion.returns"}; }
  DailyCount Showings() const { return {*world, "promotion.shown"}; }
  DailyCount Takings() const { return {*world, "promotion.taken"}; }

  void Trigger(PromotionsBrazePlacement placement, const Report& report) {
    const bool isBackFromALevel = placement == PromotionsBrazePlacement::YSTRA_PROMOTIONS_BRAZE_PLACEMENT_BACK_TO_MAP;
    if (isBackFromALevel) Returns().Add();
    if (!isBackFromALevel || !IsGiftDue()) return report(YSTRA_PROMOTIONS_BRAZE_EVENT_PROMOTION_NONE);
    Showings().Add();
    report(YSTRA_PROMOTIONS_BRAZE_EVENT_MUTE_SOUND);
    report(YSTRA_PROMOTIONS_BRAZE_EVENT_PROMOTION_SHOWN);
    Ask({.title = {"Device.Promotion.Title"},
         .text = {"Device.Promotion.Text", {{"coins", CultureOfTheMachine().Grouped(giftCoins)}}},
         .show = "device/promotion",
         .buttons = {{"NotNow"}, {"TakeTheGift"}}},
        [this, report](const SheetAnswer& answer) { OnAnswer(answer.button == "TakeTheGift", report); });
  }

  bool IsGiftDue() const {
    return isEnabled && !world->IsOffline() && Returns().Ever() >= returnsBeforeTheGift && Takings().Ever() == 0 &&
           Showings().Today() == 0;
  }

  void OnAnswer(bool isTaken, const Report& report) {
    if (isTaken) {
      world->Db().Transaction([this] {
        Takings().Add();
        Ledger(*world).Gift(std::string(coinsItem) + "*" + std::to_string(giftCoins));
      });
    }
    report(YSTRA_PROMOTIONS_BRAZE_EVENT_UNMUTE_SOUND);
    report(isTaken ? YSTRA_PROMOTIONS_BRAZE_EVENT_PROMOTION_CLICKED : YSTRA_PROMOTIONS_BRAZE_EVENT_PROMOTION_CLOSED);
  }

  bool isEnabled = false;
  Subscribers<Api::OnEvent> listeners{*this};
};

}  // namespace

EXPORT_ANDROID_MODULE(PromotionsBraze, promotions_braze)

}  // namespace stand_ins
