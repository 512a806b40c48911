/*
 * Follows a player from a purchase over lost rounds to a bundle and a cool-down. OnPurchase opens
 * an episode, OnRoundEnded counts its losses or ends it, and OnHome turns enough losses into a
 * pending grant and queues the flow that shows it. Once the popup is hidden the flow calls
 * ApplyRewards, and FinalizeGrant starts the cool-down. The stage is read from one saved record:
 * an offer id means a running episode, grantPending an owed bundle, and cooldownEndTimestamp the
 * end of the rest.
 */
#include "economy/recovery/free_recovery_bundle_service.h"

#include <algorithm>

#include "base/clock.h"
#include "contracts/economy/rewards_service.h"
#include "contracts/session/end_game_data.h"
#include "economy/home_events.h"
#include "economy/inventory/transaction_contexts.h"
#include "economy/payments/payments.h"
#include "economy/player_level.h"
#include "economy/prerequisites.h"
#include "framework/calendar/wait.h"
#include "framework/flows/action_flow.h"
#include "player_data/settings/features/recovery_and_upsell_settings.h"
#include "ui/popups/granted_rewards_popup.h"

namespace economy {
namespace {

class FreeRecoveryBundleFlow final : public framework::ActionFlow {
 public:
  FreeRecoveryBundleFlow(FreeRecoveryBundleService& service, RewardBundle::Items rewards)
      : service(service), rewards(std::move(rewards)) {}

 private:
  base::Task<> Execute(base::CancelToken token) override {
    // Each arrival at home queues another flow while the grant is pending. Once one of them has
    // granted, the rest end here without a popup.
    if (!service.IsGrantPending()) co_return;
    // This bundle is only for the popup, with chests left closed. The grant below uses the
    // configured items.
    const RewardBundle shown =
        Services::Rewards().ResolveToDisplay(RewardBundle::CreateItemBundle(rewards), {}, /*extractChest=*/false);
    const auto popup = ui::GenericGrantedRewardsPopupController::Open(
        shown.Rewards, "Meta.Rewards.FreeRecovery.Title", "Meta.Rewards.FreeRecovery.Subtitle",
        "Meta.Rewards.FreeRecovery.Description", "General.Menu.Continue");
    // A cancelled wait never reaches the grant, so the bundle stays pending and is offered on the
    // next arrival at home.
    co_await popup->HideCompletion().WithCancellation(token);
    service.ApplyRewards(rewards);
  }

  FreeRecoveryBundleService& service;
  RewardBundle::Items rewards;
};

}  // namespace

base::Routine FreeRecoveryBundleService::Initialize() {
  co_yield Ready(catalog);
  subscriptions += bus.Listen<&FreeRecoveryBundleService::OnPurchase>(this);
  subscriptions += bus.Listen<&FreeRecoveryBundleService::OnRoundEnded>(this);
  subscriptions += OnArrivalAtHome(bus, [this] { OnHome(); });
  isInitialized = true;
}

void FreeRecoveryBundleService::OnPurchase(const AddPurchasedProductsEvent& event) {
  if (!settings.enabled || CurrentLevelOrdinal() < settings.unlockLevel) return;
  if (IsGrantPending() || IsResting()) return;
  if (IsEpisodeRunning()) {
    // A further purchase neither restarts the clock nor resets the losses of an episode that still
    // runs.
    if (!HasEpisodeExpired()) return;
    // This comes before the look at the product, so an expired episode is cleared even if the new
    // purchase is no target offer. If it is one, it opens the next episode right away.
    ClearEpisode();
  }
  if (!event.ProductId || std::ranges::count(settings.targetOfferIds, *event.ProductId) == 0) return;
  ModifyData([&](FreeRecoveryBundleData& data) {
    data.pendingOfferId = *event.ProductId;
    data.lossesAfterPurchase = 0;
    data.purchaseTimestamp = Now();
  });
}

void FreeRecoveryBundleService::OnRoundEnded(const session::GameEndEvent& event) {
  if (!IsEpisodeRunning()) return;
  // Any reason other than a win counts as a loss, a quit included. A loss that comes after the
  // expiry ends the episode instead of counting.
  if (event.Data->Reason == levels::FinishedGameReasonType::Win || HasEpisodeExpired()) return ClearEpisode();
  ModifyData([](FreeRecoveryBundleData& data) { ++data.lossesAfterPurchase; });
}

void FreeRecoveryBundleService::OnHome() {
  // Must come first: the offer id is emptied when the grant becomes pending, so the episode no
  // longer counts as running.
  if (IsGrantPending()) return OfferPendingGrant();
  if (!IsEpisodeRunning()) return;
  // Expiry goes before the count: a player who has lost often enough but comes home too late gets
  // nothing.
  if (HasEpisodeExpired()) return ClearEpisode();
  if (Data().lossesAfterPurchase < settings.lossStreakThreshold || settings.rewardItems.empty()) return;
  // In one write: an episode that outlived its bundle would earn another.
  UpdatePersistedData(FreeRecoveryBundleData{
      .pendingOfferId = {}, .cooldownEndTimestamp = Data().cooldownEndTimestamp, .grantPending = true});
  OfferPendingGrant();
}

// The settings may have changed since the bundle was earned, for instance across a restart. If the
// feature is off or has no items any more, the grant is dropped, as it could not be shown.
void FreeRecoveryBundleService::OfferPendingGrant() {
  if (settings.enabled && !settings.rewardItems.empty()) {
    const auto flow = std::make_shared<FreeRecoveryBundleFlow>(*this, ToItemList(settings.rewardItems));
    return Services::GetService<framework::IActionQueue>().Enqueue("FreeRecoveryBundle", flow);
  }
  framework::Log::Info(settings.enabled ? "[FreeRecovery] Pending grant has no rewards, clearing"
                                        : "[FreeRecovery] Feature disabled with grant pending, clearing");
  ClearEpisode();
}

void FreeRecoveryBundleService::ApplyRewards(const RewardBundle::Items& rewards) {
  if (!IsGrantPending()) return;
  Grant(RewardBundle::CreateItemBundle(rewards),
        TransactionContext::CreateContext(GameFeature::GameRewards, "FreeRecoveryBundle", std::nullopt),
        [this] { FinalizeGrant(); });
}

void FreeRecoveryBundleService::FinalizeGrant() {
  ModifyData([this](FreeRecoveryBundleData& data) {
    data.grantPending = false;
    // The rest is counted from the grant, not from the purchase: granted at 10000 with a cool-down
    // of 3600, it lasts until 13600.
    data.cooldownEndTimestamp = Now() + settings.cooldownSeconds;
  });
}

int64_t FreeRecoveryBundleService::Now() const {
  return time.UtcNow().ToUnixSeconds();
}

// Switching the feature off hides an episode without deleting it, so it can go on when the feature
// returns.
bool FreeRecoveryBundleService::IsEpisodeRunning() const {
  return settings.enabled && !Data().pendingOfferId.empty();
}

bool FreeRecoveryBundleService::HasEpisodeExpired() const {
  const auto save = [this](base::DateTime moment) {
    ModifyData([moment](FreeRecoveryBundleData& data) { data.purchaseTimestamp = moment.ToUnixSeconds(); });
  };
  const base::UnixTimestamp purchase{Data().purchaseTimestamp};
  const auto length = base::TimeSpan::FromSeconds(static_cast<double>(settings.episodeExpirySeconds));
  // A timestamp of zero means that no purchase time is known, and such an episode doesn't expire.
  // With a purchase at 1000 and 600 seconds allowed, the time is up at 1600. The wait can move the
  // saved timestamp through `save`.
  return purchase.Seconds() != 0 && framework::Wait(purchase, length, time.UtcNow(), save).IsOver();
}

bool FreeRecoveryBundleService::IsResting() const {
  const auto save = [this](base::DateTime moment) {
    ModifyData([moment](FreeRecoveryBundleData& data) { data.cooldownEndTimestamp = moment.ToUnixSeconds(); });
  };
  // The record holds the end, fixed at the grant, while the length comes from the settings as they
  // are now.
  const base::DateTime end = framework::NearestDate({Data().cooldownEndTimestamp});
  const auto length = base::TimeSpan::FromSeconds(static_cast<double>(settings.cooldownSeconds));
  return !framework::Wait::Until(end, length, time.UtcNow(), save).IsOver();
}

// An empty record isn't sent, and the server would bring the episode back. A cool-down that is over changes nothing.
void FreeRecoveryBundleService::ClearEpisode() {
  // With a stored end of 5000, clearing at 3000 keeps 5000, so a rest is never cut short; clearing
  // at 8000 stores 8000.
  UpdatePersistedData(FreeRecoveryBundleData{.pendingOfferId = {},
                                             .cooldownEndTimestamp = std::max(Data().cooldownEndTimestamp, Now())});
}

void FreeRecoveryBundleService::CheatSetLossStreakThresholdToOne() {
  // Changes the shared settings object, not the saved record.
  settings.lossStreakThreshold = 1;
}

void FreeRecoveryBundleService::CheatExpireEpisode() {
  // The extra second puts the purchase clearly past the limit.
  ModifyData(
      [this](FreeRecoveryBundleData& data) { data.purchaseTimestamp = Now() - settings.episodeExpirySeconds - 1; });
}

void FreeRecoveryBundleService::CheatExpireCooldown() {
  ModifyData([this](FreeRecoveryBundleData& data) { data.cooldownEndTimestamp = Now(); });
}

}  // namespace economy
