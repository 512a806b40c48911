#include "economy/store/shop_purchases_service.h"

#include "contracts/economy/reward_presenters.h"
#include "contracts/economy/rewards_service.h"
#include "contracts/player_data/application_settings.h"
#include "contracts/session/level_events.h"
#include "economy/home_events.h"
#include "economy/inventory/grant_journal.h"
#include "economy/inventory/transaction_contexts.h"
#include "economy/prerequisites.h"
#include "engine/core/time.h"
#include "engine/platform/app.h"

namespace economy {
namespace {

using framework::Log;

rules::ItemTransactionContext ContextOf(const AddPurchasedProductsEvent& event, int64_t gameRoundId) {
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

void Claim(const AddPurchasedProductsEvent& event, const rules::ItemTransactionContext& context) {
  const RewardBundle bundle = RewardBundle::CreateItemBundle(event.Items);
  if (base::IsNullOrEmpty(event.TransactionId)) {
    Services::Rewards().ResolveAndClaim(bundle, context);
  } else {
    Services::GetService<GrantJournal>().ClaimOnce(*event.TransactionId, bundle, context);
  }
}

void ShowError(const ShopErrorEvent& event) {
  if (auto* presenter = Services::TryGetService<IShopErrorPresenter>()) presenter->ShowShopErrorPopup(event.Status);
}

}  // namespace

base::Routine ShopPurchasesService::Initialize() {
  co_yield Ready(shop);
  co_yield Ready(Services::GetService<GrantJournal>());
  disposables += bus.Listen<&ShopPurchasesService::Grant>(this);
  disposables += bus.Listen<ShopErrorEvent>([](const ShopErrorEvent& event) { ShowError(event); });
  disposables +=
      bus.Listen<session::GameRoundIdCreatedEvent>([this](const auto& event) { gameRoundId = event.GameRoundId; });
  disposables += bus.Listen<&ShopPurchasesService::OnStartedPurchase>(this);
  disposables += bus.Listen<&ShopPurchasesService::OnEndedPurchase>(this);
  isInitialized = true;
}

void ShopPurchasesService::Grant(const AddPurchasedProductsEvent& event) {
  Log::Info("ShopPurchasesService: OnAddPurchasedProductsEvent");
  if (event.Items.empty()) return;
  std::vector<std::string> names;
  for (const rules::InventoryItem& item : event.Items) names.push_back(item.ToString());
  Log::Info("ShopPurchasesService: ShowAndRewardPurchasedProducts: " + base::Join(names, ", "));
  Claim(event, ContextOf(event, IsAtHome() ? 0 : gameRoundId));
  bus.Publish(CloseShopPopupEvent{});
}

void ShopPurchasesService::OnStartedPurchase(const StartedPurchaseEvent&) {
  bus.Publish(StartedLoadingEvent{});
  waitForPurchaseEnded = true;
  disposables += RunInBackground(WaitForPurchaseOrTimeout());
}

void ShopPurchasesService::OnEndedPurchase(const EndedPurchaseEvent&) {
  waitForPurchaseEnded = false;
  bus.Publish(EndedLoadingEvent{StoreStatusCode::StoreStatusCodeSuccess});
}

// Time that the player spends outside the game, paying, doesn't count.
base::Routine ShopPurchasesService::WaitForPurchaseOrTimeout() {
  float secondsLeft = Settings::Application().PurchaseTimeoutInSeconds;
  while (waitForPurchaseEnded && secondsLeft > 0) {
    if (engine::App::HasFocus()) secondsLeft -= engine::Time::Delta();
    co_yield base::nextFrame;
  }
  if (!waitForPurchaseEnded) {
    bus.Publish(EndedLoadingEvent{StoreStatusCode::StoreStatusCodeSuccess});
    co_return;
  }
  Log::Warning("WaitForPurchaseOrTimeout timed out");
  bus.Publish(EndedLoadingEvent{StoreStatusCode::StoreStatusCodePending});
  store.TrackPurchaseClientTimeout();
}

}  // namespace economy
