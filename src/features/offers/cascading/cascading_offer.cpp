/*
 * Sells the products of one catalog group in list order. The index in the record is the whole
 * progress: it picks the current step, and the delivery of that step's product moves it on,
 * whether it was free or paid. Initialization waits for the server's catalog, fills the row, then
 * listens for deliveries and catches up with those noted down while no model was there. Starting a
 * purchase and counting a step are thus separate, joined by the delivery event alone.
 */
#include "features/offers/cascading/cascading_offer.h"

#include "contracts/economy/catalog_service.h"
#include "contracts/economy/shop_events.h"
#include "contracts/economy/shop_service.h"
#include "economy/player_level.h"
#include "engine/core/frames.h"
#include "features/offers/auto_open.h"
#include "features/offers/cascading/cascading_offer_popup.h"
#include "features/offers/periods.h"
#include "features/offers/products.h"
#include "features/shop/purchased_products.h"
#include "framework/calendar/wait.h"
#include "framework/context/registration.h"
#include "liveops/liveops_service.h"
#include "liveops/liveops_type.h"
#include "player_data/api/all_player_data_dto.h"
#include "player_data/sync/server_sections.h"
#include "telemetry/generic_tracking.h"

namespace offers {
namespace {

using base::UnixTimestamp;
using economy::AddPurchasedProductsEvent;
using economy::Product;
using liveops::LiveopsStatus;

constexpr auto productGroup = economy::CatalogGroupId::CascadedOffering;
// Its details are the product's id.
constexpr char owedStep[] = "CascadingOfferStep";

// At a start, the store may restore a step's purchase before the model is there. The model catches up from this.
class EarlyDeliveries final : public virtual base::Object {
 public:
  explicit EarlyDeliveries(framework::IEventBus& bus) : deliveries(bus.Listen<&EarlyDeliveries::OnDelivered>(this)) {}

 private:
  void OnDelivered(const AddPurchasedProductsEvent& event) {
    const std::string id = event.ProductId.value_or("");
    // With a model in place its own listener counts the step. A debt noted here as well would wait
    // for the next initialization.
    if (!FindProduct(productGroup, id) || Services::Liveops().GetModel<CascadingOfferModel>()) return;
    // The id is noted and not the index. OnDelivered compares it later with the step that is
    // current then.
    economy::Owe({.kind = owedStep, .details = id}, economy::noMark);
  }

  base::Subscription deliveries;
};

// Both conditions are needed: products can be available without having come from the server, and
// OnInitialize reads the row just once.
bool IsTheCatalogFresh() {
  const economy::ICatalogService& catalog = Services::Catalog();
  return catalog.AreProductsAvailable() && catalog.ResolutionSource() == economy::ProductsResolutionSource::SERVER;
}

// [free,4.99 USD,Unavailable]
std::string PricesOf(const std::vector<Product>& products) {
  std::vector<std::string> prices;
  for (const Product& product : products) {
    const std::string price = product.IsFree() ? "" : Services::Shop().GetProductPrice(&product, "");
    if (base::IsBlank(price)) {
      // A blank price stands for two cases, free and unknown to the shop, so the product is asked
      // again to tell them apart.
      prices.push_back(product.IsFree() ? "free" : "Unavailable");
    } else {
      // Commas separate the entries of the list. A price of "4,99" becomes "4.99", or it would
      // read as two entries.
      prices.push_back(base::ReplaceAll(price, ",", ".") + " " + Services::Shop().GetProductCurrency(&product, ""));
    }
  }
  return "[" + base::Join(prices, ",") + "]";
}

const player_data::ServerSectionOf<CascadingOfferData> section(&player_data::AllPlayerDataDto::cascadingOfferDataDto);
const liveops::LiveopsTypeOf<CascadingOfferModel, CascadingOfferData> cascadingOfferType("CascadingOffer");
// A service of the game and not of the event, so that it hears deliveries also while no model
// exists.
const framework::ServiceGroup services("offers/cascading",
                                       [](framework::Registration& game) { game.Add<EarlyDeliveries>(game.bus); });

}  // namespace

DESCRIBE(CascadingOfferConfig) {
  type.From<liveops::LiveopsConfig>().KeysOnly();
  type.FIELD(slots, {.key = "slots"}).FIELD(autoDisplaySeconds, {.key = "autoDisplaySeconds"}).FIELD(offerPopup);
}

DESCRIBE(CascadingOfferRecord) {
  type.From<liveops::LiveopsRecord>().FIELD(index).FIELD(displayedTimestamp);
}

DESCRIBE(CascadingOfferData) {
  DescribeRecords(type);
}

std::shared_ptr<CascadingOfferModel> CascadingOfferModel::Current() {
  return Services::Liveops().GetModel<CascadingOfferModel>(&CascadingOfferModel::IsOnSale);
}

// The order matters. The row is filled before the listeners start, because OnDelivered looks up
// the current step in it, and the owed steps are settled last for the same reason.
base::Task<bool> CascadingOfferModel::OnInitialize(base::CancelToken token) {
  co_await engine::Frames::Until(IsTheCatalogFresh, token);
  products = ProductsOf(productGroup);
  // With 7 slots, 6 or 8 products end the initialization here, before anything is subscribed.
  if (products.empty() || std::ssize(products) != Config().Slots()) co_return false;
  subscriptions += OnEveryArrivalAtHome([this] { AutoDisplay(); });
  subscriptions += Services::EventBus().Listen<AddPurchasedProductsEvent>(
      [this](const AddPurchasedProductsEvent& event) { OnDelivered(event.ProductId.value_or("")); });
  // OnDelivered takes none but the current step, so for two owed steps to count, the earlier one
  // has to come first.
  for (const economy::OwedReward& step : economy::AllOwed(owedStep)) {
    economy::Settle(step, [&] { OnDelivered(step.details); });
  }
  co_return true;
}

// With seven products the indexes 0 to 6 give a step, and 7, set by the last delivery, gives null.
// The pointer leads into the model's own list and must not outlive it.
const Product* CascadingOfferModel::CurrentStep() const {
  return Index() >= 0 && Index() < std::ssize(products) ? &products[Index()] : nullptr;
}

// Doesn't move the index. OnDelivered does that when the product arrives, so a cancelled purchase
// leaves the step current.
void CascadingOfferModel::Purchase() {
  const Product* step = CurrentStep();
  if (!step || !IsOnSale()) return;
  if (step->IsFree()) {
    shop::GiveFreeProduct(step->Id, economy::ToInventoryItems(ContentsOf(*step)), economy::noMark);
  } else {
    Services::Shop().Purchase(step->Id);
  }
}

// Part of the mark of the items, for a free step too.
void CascadingOfferModel::OnDelivered(const std::string& productId) {
  const Product* step = CurrentStep();
  // As long as the ids differ, a repeated event is ignored: after the second product's delivery
  // the third is current. Completion is checked but not expiry, so a step paid for just before the
  // end can still count.
  if (IsCompleted() || !step || step->Id != productId) return;
  const int32_t stepsCompleted = Index() + 1;
  TrackWithDates(EventBeginningWith("step_purchase", R"({2: "level_ordinal", 3: "time_left", 4: "num_steps", )"
                                                     R"(5: "step_completed", 6:"step_type", 7:"start_dt", 8:"end_dt", )"
                                                     R"(15: "event_id"})")
                     .With({stepsCompleted, step->IsFree() ? "free" : "paid"}));
  // Completes while the index is still 6 of seven steps, because OnComplete adds 1 and so reports
  // 7. With the index set first it would report 8.
  if (stepsCompleted >= std::ssize(products)) Complete(LiveopsStatus::Success);
  Record().SetIndex(stepsCompleted);
}

void CascadingOfferModel::AutoDisplay() {
  const auto saveDisplay = [this](base::DateTime moment) {
    Record().SetDisplayedTimestamp(UnixTimestamp::FromDateTime(moment));
  };
  const base::DateTime now = Services::TimeProvider().UtcNow();
  // The pause counts from the last display that was saved. The default of 43,200 seconds is twelve
  // hours.
  const framework::Wait pause(Record().DisplayedTimestamp(), SpanOf(Config().AutoDisplaySeconds()), now, saveDisplay);
  if (!IsOnSale() || !pause.IsOver()) return;
  // The display is queued and may run later, so the lambda captures nothing of this model, and
  // Open looks for the current one anew.
  EnqueueOfferDisplay([] {
    const auto popup = CascadingOfferPopup::Open();
    // Saved just when a popup came up, so a failed display doesn't use up the pause. Openings by
    // the home button don't pass here and leave the moment as it is.
    if (popup) Current()->Record().SetDisplayedTimestamp(UnixNow());
    return popup;
  });
}

void CascadingOfferModel::OnActivate() {
  TrackWithDates(EventBeginningWith("offer_start", R"({2: "level_ordinal", 3: "time_left", 4: "num_steps", )"
                                                   R"(5: "prices", 6:"start_dt", 7:"end_dt", 15: "event_id"})")
                     .With({PricesOf(products)}));
}

// The count includes the current step, also after a time-out.
void CascadingOfferModel::OnComplete(LiveopsStatus) {
  TrackWithDates(EventBeginningWith("offer_end", R"({2: "level_ordinal", 3: "time_left", 4: "num_steps", )"
                                                 R"(5: "total_steps_completed", 6:"start_dt", 7:"end_dt", )"
                                                 R"(15: "event_id"})")
                     .With({int64_t{Index()} + 1}));
}

// The legend is followed by the values 2 to 4, so a caller's own values start at 5. TrackWithDates
// appends the dates after those, at 7 and 8 for a purchase and at 6 and 7 for the start and the
// end. A change in the number of values has to be matched in the legends.
telemetry::Generic CascadingOfferModel::EventBeginningWith(std::string_view trigger, std::string_view legend) const {
  return telemetry::Generic("cascadingOffer", trigger)
      .With({legend, economy::CurrentLevelOrdinal(), Countdown(), std::ssize(products)});
}

void CascadingOfferModel::TrackWithDates(telemetry::Generic event) const {
  const auto dayOf = [](UnixTimestamp moment) { return base::Format(moment.ToDateTime(), "yyyy-MM-dd"); };
  event.With({dayOf(Schedule().from), dayOf(Schedule().till)}).At(15, ID()).Track(Services::Tracking());
}

void CascadingOfferModel::Track(const std::string& eventName) {
  // The values after the legend take the places 2 to 5. Level and balance are put at 14 and 15 by
  // number, so their order here doesn't matter.
  telemetry::Generic("LiveopsEvent", eventName, 2)
      .With({"{2:'liveops_id', 3:'liveops_type', 4:'status', 5:'time_left', 14:'level_ordinal', 15:'coin_balance'}",
             ID(), Type(), Status(), Countdown()})
      .At(14, economy::CurrentLevelOrdinal())
      .At(15, economy::BalanceAfterPayments(rules::ItemType::Coins))
      .Track(Services::Tracking());
}

}  // namespace offers
