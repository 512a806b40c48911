/*
 * Finds out whether the player is out of coins for the next entry fee and grants the recovery
 * bundle. There are two ways in: a quit that leads to the home scene puts a flow into the action
 * queue, and TryRecover has the queue execute one and hands back its completion. Both get the flow
 * from FlowIfDue, and the flow calls back into ApplyRewards. The saved recoveryTime ties it
 * together: it is checked when the flow is made and again when it grants.
 */
#include "economy/recovery/bankruptcy_service.h"

#include "base/clock.h"
#include "base/json_text.h"
#include "base/type.h"
#include "contracts/economy/inventory_service.h"
#include "contracts/economy/reward_presenters.h"
#include "contracts/economy/rewards_service.h"
#include "contracts/session/end_game_data.h"
#include "contracts/session/level_session.h"
#include "economy/inventory/transaction_contexts.h"
#include "economy/payments/payments.h"
#include "economy/player_level.h"
#include "economy/prerequisites.h"
#include "economy/settings/economy_settings.h"
#include "framework/calendar/wait.h"
#include "framework/flows/action_flow.h"
#include "levels/level_journal.h"

namespace economy {
namespace {

constexpr char priority[] = "BankruptcyRecovery";

class BankruptcyRecoveryFlow final : public framework::ActionFlow {
 public:
  BankruptcyRecoveryFlow(BankruptcyService& service, RewardBundle::Items rewards)
      : service(service), rewards(std::move(rewards)) {}

 private:
  // The grant comes before the popup, so a missing presenter or a cancelled wait costs the player
  // only the presentation, not the items.
  base::Task<> Execute(base::CancelToken token) override {
    const std::optional<RewardBundle> granted = service.ApplyRewards(rewards);
    auto* presenter = Services::TryGetService<IRewardPresenter>();
    if (!granted || !presenter) co_return;
    const base::Task<> shown =
        presenter->ShowRewards(GameFeature::GameRewards, *granted, "Meta.Rewards.BankruptRecovery.Title");
    co_await shown.WithCancellation(token);
  }

  BankruptcyService& service;
  RewardBundle::Items rewards;
};

}  // namespace

DESCRIBE(BankruptcyData) {
  type.FIELD(recoveryTime);
}

base::Routine BankruptcyService::Initialize() {
  // FlowIfDue reads the bundle from the catalog, so no scene change is heard before that is ready.
  co_yield Ready(catalog);
  subscriptions += bus.Listen<&BankruptcyService::OnSceneChanged>(this);
  isInitialized = true;
}

void BankruptcyService::OnSceneChanged(const scenes::SceneChangedEvent& event) {
  // The pointer form of any_cast gives null for data of another type, so scene changes that don't
  // come from a finished game drop out here. The shared pointer inside can be null as well.
  const auto* level = std::any_cast<std::shared_ptr<session::EndGameData>>(&event.Data);
  const bool wasQuit = level && *level && (*level)->Reason == levels::FinishedGameReasonType::Quit;
  if (event.NewScene != scenes::OstrelScene::Meta || !wasQuit) return;
  if (const auto flow = FlowIfDue()) Services::GetService<framework::IActionQueue>().Enqueue(priority, flow);
}

// Two calls in quick succession may each get a flow, as the day is marked only with the grant.
// ApplyRewards then turns the later one away.
base::Task<> BankruptcyService::TryRecover() {
  const auto flow = FlowIfDue();
  if (!flow) return {};
  Services::GetService<framework::IActionQueue>().Execute(priority, flow);
  return flow->Completion();
}

std::shared_ptr<framework::ActionFlow> BankruptcyService::FlowIfDue() {
  if (!CheckEligibility()) return nullptr;
  // Only the first product of the group counts. An empty group or a product without deliverables
  // means no flow, even for an eligible player.
  const std::vector<Product> products = catalog.GetProductGroup(CatalogGroupId::BankruptcyRecoveryBundleGroup);
  const std::vector<CatalogItem>* items = products.empty() ? nullptr : products.front().GetDeliverables();
  if (!items || items->empty()) return nullptr;
  return std::make_shared<BankruptcyRecoveryFlow>(*this, ToInventoryItems(*items));
}

int32_t BankruptcyService::RoundsToday() const {
  // The time since midnight is the span to count over: 13 hours at 13:00.
  return Services::GetService<levels::ILevelJournalService>().Count(time.Now().TimeOfDay());
}

// The wait is handed a way to write recoveryTime back, so even this const question may change the
// saved data.
bool BankruptcyService::HasRecoveredToday() const {
  const auto save = [this](base::DateTime moment) { SaveRecovery(moment); };
  return !framework::Wait::ForTheDay(Data().recoveryTime, time.Now(), save).IsOver();
}

// The limits on rounds are inclusive, the one on coins is not: with a fee of 250, a balance of 249
// qualifies and 250 does not. A player who would get in without paying the fee is not bankrupt,
// however few coins are left.
bool BankruptcyService::CheckEligibility() const {
  const EconomySettings& economy = Settings::Economy();
  const int32_t rounds = RoundsToday();
  return !HasRecoveredToday() && rounds >= economy.bankruptcySettings.gameroundMin &&
         rounds <= economy.bankruptcySettings.gameroundMax &&
         Services::Inventory().GetCoinsRealBalance() < economy.GetGameStartCostForLevel(CurrentLevelOrdinal()).Amount &&
         Services::AdmittanceCalculator().Determine() == levels::Admittance::EntryFee;
}

std::optional<RewardBundle> BankruptcyService::ApplyRewards(const RewardBundle::Items& rewards) {
  // Asked again because the flow may have waited in the queue since FlowIfDue looked.
  if (HasRecoveredToday()) return std::nullopt;
  const std::string details = base::JsonObjectBuilder().Add("gamerounds", RoundsToday()).ToString();
  return Grant(RewardBundle::CreateItemBundle(rewards),
               TransactionContext::CreateContext(GameFeature::GameRewards, "Bankruptcy", details),
               [this] { SaveRecovery(time.Now()); });
}

void BankruptcyService::SaveRecovery(base::DateTime moment) const {
  ModifyData([moment](BankruptcyData& data) { data.recoveryTime = moment; });
}

}  // namespace economy
