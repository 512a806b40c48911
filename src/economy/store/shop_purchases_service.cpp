/*
 * Turns the shop's events into granted items and drives the loading indicator during a purchase.
 * The two paths are separate: AddPurchasedProductsEvent leads through Grant to the inventory, the
 * journal and the presenter, while the started and ended events only control the wait. They meet
 * in no shared state, so a wait that has timed out doesn't stop a later grant.
 */
#include "economy/store/shop_purchases_service.h"

#include "contracts/economy/item_kinds.h"
#include "contracts/economy/reward_presenters.h"
#include "contracts/economy/rewards_service.h"
#include "contracts/player_data/application_settings.h"
#include "contracts/session/level_events.h"
#include "economy/home_events.h"
#include "economy/inventory/grant_journal.h"
#include "economy/inventory/transaction_contexts.h"
#include "economy/payments/payments.h"
#include "economy/prerequisites.h"
#include "engine/core/time.h"
#include "engine/platform/app.h"
#include "framework/persistence/save_together.h"
#include "sdk/sheet_door.h"

namespace economy {
namespace {

using framework::Log;

rules::ItemTransactionContext ContextOf(const AddPurchasedProductsEvent& event, int64_t gameRoundId) {
  // Real money needs both a product and a transaction. The gift wheel has a product name but
  // counts as a reward even if a transaction is given.
  const bool isGift = base::IsNullOrEmpty(event.ProductId) || base::IsNullOrEmpty(event.TransactionId) ||
                      event.ProductId == ShopPurchasesService::FreeGiftWheelProductId;
  auto builder = TransactionContext::For(GameFeature::Shop);
  builder.TxnRef(event.TransactionId)
      .TransactionType(
          static_cast<int32_t>(isGift ? TransactionType::ClientSideReward : TransactionType::RealMoneyPurchase))
      .GameRoundId(gameRoundId)
      .FeatureDetails(event.BundleId)
      .Details(event.ProductId);
  if (const auto& content = event.ProductContent) {
    builder.ProductId(content->ProductId)
        .ProductVersionId(content->Version)
        .ProductResolveIdHash(content->ResolveIdHash);
  }
  return builder.Build();
}

// The purchase is paid, so an item that cannot be given must not cost the player the others.
RewardBundle Claimable(const RewardBundle::Items& items) {
  RewardBundle bundle = Services::Rewards().ResolveToClaim(RewardBundle::CreateItemBundle(items));
  // The predicate also logs, so each dropped item leaves an error behind. If all are dropped, the
  // bundle is empty and Present closes the shop.
  std::erase_if(bundle.Rewards, [](const rules::InventoryItem& item) {
    if (!IsClaimableType(item.Type)) Log::Error("Cannot claim rewards of type: " + base::TextOf(item.Type));
    return !IsClaimableType(item.Type);
  });
  return bundle;
}

void Present(const RewardBundle& granted, const rules::ItemTransactionContext& context) {
  auto* presenter = Services::TryGetService<IPurchasePresenter>();
  // The presenter may decline by returning false. Then, as with no presenter or nothing granted,
  // the shop popup is closed instead.
  if (presenter && !granted.Rewards.empty() && presenter->ShowPurchase(granted, context)) return;
  Services::EventBus().PublishToAll(CloseShopPopupEvent{});
}

void ShowError(const ShopErrorEvent& event) {
  if (auto* presenter = Services::TryGetService<IShopErrorPresenter>()) presenter->ShowShopErrorPopup(event.Status);
}

}  // namespace

base::Routine ShopPurchasesService::Initialize() {
  co_yield Ready(shop);
  // Grant writes to the journal, so it must be ready before the first listener is added.
  co_yield Ready(Services::GetService<GrantJournal>());
  disposables += bus.Listen<&ShopPurchasesService::Grant>(this);
  disposables += bus.Listen<ShopErrorEvent>([](const ShopErrorEvent& event) { ShowError(event); });
  disposables +=
      bus.Listen<session::GameRoundIdCreatedEvent>([this](const auto& event) { gameRoundId = event.GameRoundId; });
  disposables += bus.Listen<&ShopPurchasesService::OnStartedPurchase>(this);
  disposables += bus.Listen<&ShopPurchasesService::OnEndedPurchase>(this);
  // Set last, so whoever waits for this service finds all its listeners in place.
  isInitialized = true;
}

void ShopPurchasesService::Grant(const AddPurchasedProductsEvent& event) {
  Log::Info("ShopPurchasesService: OnAddPurchasedProductsEvent");
  if (event.Items.empty()) return;
  std::vector<std::string> names;
  for (const rules::InventoryItem& item : event.Items) names.push_back(item.ToString());
  Log::Info("ShopPurchasesService: ShowAndRewardPurchasedProducts: " + base::Join(names, ", "));
  // gameRoundId keeps the id of the last round after the player has left it, so a purchase made at
  // home is given 0 instead.
  const rules::ItemTransactionContext context = ContextOf(event, IsAtHome() ? 0 : gameRoundId);
  // The qualifier is needed: inside the class, plain Grant would find this method and not the free
  // function. The callback borrows the event, which is valid only during this call.
  const RewardBundle granted = economy::Grant(Claimable(event.Items), context, [&event] {
    if (!base::IsNullOrEmpty(event.TransactionId))
      Services::GetService<GrantJournal>().NoteGranted(*event.TransactionId);
  });
  // Shown only after saving, so the player isn't shown items that a failed save could lose. The
  // captures are copies because this may run after the method has returned.
  framework::AfterSaving([granted, context] { Present(granted, context); });
}

void ShopPurchasesService::OnStartedPurchase(const StartedPurchaseEvent&) {
  bus.PublishToAll(StartedLoadingEvent{});
  // Must be set before the routine starts, or its loop would end at once and report success.
  waitForPurchaseEnded = true;
  disposables += RunInBackground(WaitForPurchaseOrTimeout());
}

void ShopPurchasesService::OnEndedPurchase(const EndedPurchaseEvent&) {
  // Ends the wait and grants nothing; the items arrive with their own event.
  waitForPurchaseEnded = false;
  bus.PublishToAll(EndedLoadingEvent{StoreStatusCode::StoreStatusCodeSuccess});
}

// Time that the player spends outside the game or at the store's sheet doesn't count.
base::Routine ShopPurchasesService::WaitForPurchaseOrTimeout() {
  float secondsLeft = Settings::Application().PurchaseTimeoutInSeconds;
  while (waitForPurchaseEnded && secondsLeft > 0) {
    // With a limit of 30 seconds, a sheet that stays open for 20 of them moves the timeout to 50
    // seconds after the start.
    if (engine::App::HasFocus() && !sdk::Sheets().FrontSheet()) secondsLeft -= engine::Time::Delta();
    co_yield base::nextFrame;
  }
  // The flag is checked before the time, so a purchase that ends just as the time runs out counts
  // as ended.
  if (!waitForPurchaseEnded) {
    bus.PublishToAll(EndedLoadingEvent{StoreStatusCode::StoreStatusCodeSuccess});
    co_return;
  }
  Log::Warning("WaitForPurchaseOrTimeout timed out");
  // Pending rather than failed, because the purchase may still complete and be granted.
  bus.PublishToAll(EndedLoadingEvent{StoreStatusCode::StoreStatusCodePending});
  store.TrackPurchaseClientTimeout();
}

}  // namespace economy
