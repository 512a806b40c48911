#include "native/commerce/store.h"

#include "base/digest.h"
#include "stand_ins/sdk/commerce/catalog_text.h"
#include "stand_ins/sdk/machine_locale.h"
#include "stand_ins/sdk/subscribers.h"

namespace stand_ins {
namespace {

using enum Result;
using enum StoreBaseStatusCode;

const StoreBaseStatus success{YSTRA_STORE_BASE_STATUS_CODE_SUCCESS};

StoreBaseStatus Refusal(const std::string& message) {
  return {YSTRA_STORE_BASE_STATUS_CODE_ERROR, {-1, message}};
}

std::string PriceText(int64_t cents) {
  return CultureOfTheMachine().DollarPrice(cents);
}

// The store knows only price points, so it names no product.
Sheet SheetFor(int64_t cents) {
  return {.icon = "shop-no-money",
          .title = {"Device.Store.Title", {{"price", PriceText(cents)}}},
          .text = {"Device.Store.Notice"},
          .buttons = {{"Cancel"}, {"Buy"}}};
}

struct Order {
  StoreBaseStatusCode outcome;
  StoreBasePurchase purchase;
};

// Sells what the catalog lists, and takes no money. An order begins with Buy on its sheet. Commands: "next_outcome"
// with the number of a status decides the next order; "pay" makes every pending one a paid one.
class Store : public Module {
 public:
  using Api = StoreApi;

  void Start(const StoreConfig&, const StoreNonNativePurchasesConfig&) {
    Serve(Api::setup_products, [this](const auto& selectors, auto answer) { return SetUp(selectors, answer); });
    Serve(Api::purchase, [this](auto sku, const Text&, const Text& userData) { return Purchase(sku, userData); });
    Serve(Api::commit, [this](auto id, auto answer) { return Commit(id, answer); });
    Serve(Api::get_purchases, [this](auto answer) { return ReportOpenOrders(answer); });
    Serve(Api::add_purchase_observer, [this](auto observer) { return static_cast<uint32_t>(observers.Add(observer)); });
    Serve(Api::remove_purchase_observer, [this](uint32_t id) { return observers.Remove(id); });
    AddCommand("next_outcome", [this](const std::string& status) {
      nextOutcome = base::Parse<StoreBaseStatusCode>(status).value();
      return "";
    });
    AddCommand("pay", [this](const std::string&) {
      PayPendingOrders();
      return "";
    });
  }

 private:
  bool IsOutOfReach() const { return Failing() || world->IsOffline(); }

  std::map<std::string, int64_t> PriceList() { return CatalogDefinition::Parse(CatalogOnServer(*world)).centsBySku; }

  Result SetUp(const std::vector<StoreBaseProductSelector>& selectors, Api::OnSetUp answer) {
    std::vector<StoreBaseProduct> products;
    if (IsOutOfReach()) {
      Answer(answer, Refusal("The store cannot be reached."), products);
      return YSTRA_RESULT_OK;
    }
    const auto priceList = PriceList();
    for (const StoreBaseProductSelector& selector : selectors) {
      const auto found = priceList.find(selector.ProductId.value_or(""));
      if (found == priceList.end()) continue;
      const auto& [sku, cents] = *found;
      const std::string title = sku.substr(sku.rfind('.') + 1);
      products.push_back({sku, selector.Type, title, PriceText(cents), cents, "USD"});
    }
    Answer(answer, success, products);
    return YSTRA_RESULT_OK;
  }

  Result Purchase(const std::string& sku, const Text& userData) {
    if (IsOutOfReach()) return YSTRA_RESULT_ERROR;
    const auto priceList = PriceList();
    if (!priceList.contains(sku)) return YSTRA_RESULT_INVALID_PARAM;
    Ask(SheetFor(priceList.at(sku)), [this, sku, userData](const SheetAnswer& answer) {
      if (answer.button == "Buy") return PlaceOrder(sku, userData);
      Report({YSTRA_STORE_BASE_STATUS_CODE_CANCELLED, {.ProductId = sku, .PurchaseUserData = userData}});
    });
    return YSTRA_RESULT_OK;
  }

  void PlaceOrder(const std::string& sku, const Text& userData) {
    const std::string id = base::NewGuid();
    const Order order{std::exchange(nextOutcome, YSTRA_STORE_BASE_STATUS_CODE_SUCCESS), PurchaseOf(id, sku, userData)};
    world->Db().Execute("INSERT INTO orders VALUES (?, ?, ?, ?, ?)",
                        {world->Owner(), id, sku, userData, static_cast<int32_t>(order.outcome)});
    Report(order);
  }

  // The order is closed only as the answer reaches the game, which grants on it: a kill in between loses nothing.
  Result Commit(const std::string& id, Api::OnCommitted answer) {
    if (IsOutOfReach()) {
      Answer(answer, Refusal("The store cannot be reached."), id);
    } else {
      Later([this, id, answer] { answer(Close(id), id); });
    }
    return YSTRA_RESULT_OK;
  }

  StoreBaseStatus Close(const std::string& id) {
    const auto closed =
        world->Db().Query("DELETE FROM orders WHERE user = ? AND id = ? AND outcome != ? RETURNING id",
                          {world->Owner(), id, static_cast<int32_t>(YSTRA_STORE_BASE_STATUS_CODE_PENDING)});
    return closed.empty() ? Refusal("No such order can be committed.") : success;
  }

  Result ReportOpenOrders(Api::OnPurchases answer) {
    std::optional<StoreGetPurchasesResponse> response{std::in_place};
    std::vector<Order> orders;
    if (IsOutOfReach()) {
      response->NativeResult.Status = Refusal("The store cannot be reached.");
    } else {
      orders = OpenOrders();
    }
    for (const Order& order : orders) response->NativeResult.Purchases.push_back(order.purchase);
    Answer(answer, response);
    for (const Order& order : orders) Report(order);
    return YSTRA_RESULT_OK;
  }

  void PayPendingOrders() {
    for (Order order : OpenOrders()) {
      if (order.outcome != YSTRA_STORE_BASE_STATUS_CODE_PENDING) continue;
      order.outcome = YSTRA_STORE_BASE_STATUS_CODE_SUCCESS;
      world->Db().Execute("UPDATE orders SET outcome = ? WHERE id = ?",
                          {static_cast<int32_t>(order.outcome), order.purchase.CorvelTransactionId});
      Report(order);
    }
  }

  std::vector<Order> OpenOrders() {
    std::vector<Order> orders;
    const auto rows = world->Db().Query("SELECT id, sku, user_data, outcome FROM orders WHERE user = ? ORDER BY rowid",
                                        {world->Owner()});
    for (const SqlRow& row : rows) {
      const Text userData = row[2].IsNull() ? Text() : row[2].Text();
      orders.push_back(
          {static_cast<StoreBaseStatusCode>(row[3].Integer()), PurchaseOf(row[0].Text(), row[1].Text(), userData)});
    }
    return orders;
  }

  static StoreBasePurchase PurchaseOf(const std::string& id, const std::string& sku, const Text& userData) {
    return {.ProductId = sku, .CorvelTransactionId = id, .PurchaseUserData = userData, .ValidTo = INT64_MAX};
  }

  void Report(const Order& order) { observers.Notify(StoreBaseStatus{order.outcome}, order.purchase); }

  Subscribers<Api::OnPurchase> observers{*this};
  StoreBaseStatusCode nextOutcome = YSTRA_STORE_BASE_STATUS_CODE_SUCCESS;
};

}  // namespace

EXPORT_MODULE(Store, store)
EXPORT_ANDROID_MODULE(Passive<StoreBaseApi>, store_base)

}  // namespace stand_ins
