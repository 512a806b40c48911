/*
 * Runs an offer entirely from its config: it starts by itself once the player's level, the rest
 * since the last run and the shop allow it, shows its popup, and ends with success when its
 * product is delivered. The settings create the controller, and the config creates a model for
 * each run. A scene change, a loaded shop or a new run makes the controller queue its next step. A
 * delivery event makes the model save the purchase and complete, and the base classes then close
 * the run.
 */
#include "features/offers/catalog/generic_offer.h"

#include <algorithm>

#include "base/json.h"
#include "contracts/economy/shop_events.h"
#include "contracts/scenes/ostrel_scene.h"
#include "contracts/tutorials/tutorial_service.h"
#include "economy/payments/payments.h"
#include "economy/player_level.h"
#include "features/offers/catalog/offer_controller.h"
#include "features/offers/periods.h"
#include "features/offers/products.h"
#include "framework/disposables.h"
#include "telemetry/generic_tracking.h"

namespace offers::catalog {
namespace {

// The comparison is strict: with a cooldown of 60 the answer is still no at exactly 60 seconds.
bool HasPassed(int64_t cooldown, base::UnixTimestamp since) {
  return TimeSince(since) > SpanOf(cooldown);
}

class GenericOfferController final : public OfferController {
 public:
  GenericOfferController(OfferDefinition offer, const GenericOfferSettings& settings)
      : OfferController(std::move(offer)), settings(settings) {}

  bool CanTrigger() const override {
    return OfferController::CanTrigger() && economy::MainLevelOrdinal() >= settings.levelRequirement && HasRested() &&
           AreProductsInTheShop();
  }

  // The base check has to come first, as it rules out a null Model() before the record is read.
  // The displayed stamp belongs to the current run, so a new run does not inherit the wait of the
  // one before.
  bool CanDisplay() const override {
    return OfferController::CanDisplay() && !Services::Tutorials().IsAnyTutorialRunning() &&
           HasPassed(settings.displayedCooldown, Model()->Record().DisplayedTimestamp());
  }

 private:
  // The direct call at the end covers a scene and a shop that were ready before the listeners
  // existed. The listeners hold this controller by plain pointer, so OnDestroy has to drop them.
  void OnInstall() override {
    subscriptions += eventBus.Listen<scenes::SceneChangedEvent>([this] { Try(); });
    subscriptions += eventBus.Listen<economy::ShopLoadedEvent>([this] { Try(); });
    Try();
  }

  void OnTrigger(bool /*initial*/) override { EnqueueDisplay(); }
  void OnDestroy() override { subscriptions.Dispose(); }

  // At most one of the two passes its own check at a time, since a trigger needs the model to be
  // null and a display needs it set. A run that starts later queues its display through OnTrigger.
  void Try() {
    EnqueueTrigger();
    EnqueueDisplay();
  }

  // Looks at the newest record only. A run that timed out is stamped with its planned end, so the
  // rest also passes while the game is closed: triggered at 1000 for 60 seconds with a cooldown of
  // 100, it may run again after 1160, even if the timeout was noticed later.
  bool HasRested() const {
    const std::shared_ptr<OfferRecord> last = Data().Get(Config().id);
    return !last || !last->IsCompleted() || HasPassed(settings.completedCooldown, last->CompletedTimestamp());
  }

  // The empty list is turned down explicitly because all_of would answer true for it.
  bool AreProductsInTheShop() const {
    const std::shared_ptr<OfferBalance>& balance = Config().balance;
    if (!balance || balance->Products().empty()) return false;
    return std::ranges::all_of(balance->Products(),
                               [&](const std::string& id) { return FindProduct(balance->GroupID(), id) != nullptr; });
  }

  // A reference to the object that CreateController was called on, which must outlive this
  // controller. The settings inside the offer's own config do, because the base class holds that
  // config.
  const GenericOfferSettings& settings;
  framework::CompositeDisposable subscriptions;
};

class GenericOfferModel final : public OfferModel {
 public:
  using OfferModel::OfferModel;

  std::string GetWidget() const override { return Visuals() ? Visuals()->widget : ""; }

 private:
  // Null both when the config has no visuals and when they are of another class. The run then has
  // no widget and no popup, but can still be triggered and completed.
  const GenericOfferVisuals* Visuals() const {
    return dynamic_cast<const GenericOfferVisuals*>(Config().visuals.get());
  }

  std::shared_ptr<OfferPopupModel> GetPopup() override {
    return Visuals() ? std::make_shared<OfferPopupModel>(shared_from_this(), Visuals()->popup) : nullptr;
  }

  // Turning down a missing balance here is what lets the purchase handler and Track dereference it
  // unchecked.
  bool OnInitialize() override {
    if (!Config().balance) return false;
    deliveries = Services::EventBus().Listen<&GenericOfferModel::OnAddPurchasedProducts>(this);
    return true;
  }

  void OnDestroy() override { deliveries.Dispose(); }

  // The purchase is saved before Complete, which may set off the end of the run within the call.
  // The listener stays until OnDestroy, so a delivery after a timeout, with the popup still open,
  // is saved too but leaves the status as it was.
  void OnAddPurchasedProducts(const economy::AddPurchasedProductsEvent& event) {
    if (!event.ProductId || std::ranges::count(Config().balance->Products(), *event.ProductId) == 0) return;
    SavePurchase(*event.ProductId);
    Complete(OfferStatus::Success);
  }

  void Track(const std::string& eventName) override {
    const OfferBalance& balance = *Config().balance;
    telemetry::Generic("OfferEvent", eventName)
        .With({"{2:'offer_id', 3:'offer_type', 4:'status', 5:'time_left', 6:'group_id', 7:'products', 8:'activity', "
               "14:'level_ordinal', 15:'coin_balance'}",
               ID(), Type(), Record().Status(), Countdown(), static_cast<int32_t>(balance.GroupID()),
               base::Join(balance.Products(), ", "), Params() ? Params()->Activity() : "default"})
        .At(14, economy::CurrentLevelOrdinal())
        .At(15, economy::BalanceAfterPayments(rules::ItemType::Coins))
        .Track(Services::Tracking());
  }

  base::Subscription deliveries;
};

}  // namespace

DESCRIBE(GenericOfferSettings) {
  type.From<OfferSettings>().FIELD(levelRequirement, {.key = "LevelRequirement"});
  type.FIELD(highlightCooldown, {.key = "HighlightCooldown"}).FIELD(displayedCooldown, {.key = "DisplayedCooldown"});
  type.FIELD(completedCooldown, {.key = "CompletedCooldown"});
}

std::shared_ptr<OfferController> GenericOfferSettings::CreateController(OfferDefinition offer) const {
  return std::make_shared<GenericOfferController>(std::move(offer), *this);
}

// Takes nothing from this object but its class: a key that the JSON leaves out does not fall back
// to the value held here.
std::shared_ptr<OfferSettings> GenericOfferSettings::Parse(const std::string& json) const {
  return std::make_shared<GenericOfferSettings>(base::FromJson<GenericOfferSettings>(json, base::mappedJson));
}

DESCRIBE(GenericOfferBalance) {
  type.From<OfferBalance>().FIELD(groupID, {.key = "GroupID"}).FIELD(productID, {.key = "ProductID"});
}

std::shared_ptr<OfferBalance> GenericOfferBalance::Parse(const std::string& json) const {
  return std::make_shared<GenericOfferBalance>(base::FromJson<GenericOfferBalance>(json, base::mappedJson));
}

DESCRIBE(GenericOfferVisuals) {
  type.From<OfferVisuals>().FIELD(popup).FIELD(widget);
}

DESCRIBE(GenericOfferConfig) {
  type.From<OfferConfig>();
}

std::shared_ptr<OfferModel> GenericOfferConfig::CreateModel(OfferDefinition offer,
                                                            std::shared_ptr<OfferRecord> record) const {
  return std::make_shared<GenericOfferModel>(std::move(offer), std::move(record));
}

}  // namespace offers::catalog
