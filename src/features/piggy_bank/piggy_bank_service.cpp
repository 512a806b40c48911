/*
 * Carries a bank from its beginning to its end: IsAvailable starts one through Arm, OnGameEnd puts
 * in a level's coins through Fill and AddCoins, and OnPurchased or Destroy empties it. An
 * offeredCoins of 0 stands for no bank; both endings set it, so that the next IsAvailable outside
 * a cool-down can begin another. What levels did to the bank gathers in transition, which
 * UntoldNews filters for the home flow and OnNewsTold clears. That field, the session's popup
 * count and hasBegunAPurchase don't outlast the running game.
 */
#include "features/piggy_bank/piggy_bank_service.h"

#include <algorithm>

#include "base/believable.h"
#include "base/numbers.h"
#include "base/type.h"
#include "contracts/economy/rewards_service.h"
#include "contracts/economy/shop_events.h"
#include "contracts/levels/level_progression_service.h"
#include "contracts/session/level_events.h"
#include "economy/inventory/transaction_contexts.h"
#include "engine_support/coroutines/waits.h"
#include "features/piggy_bank/piggy_bank_flows.h"
#include "framework/calendar/wait.h"
#include "framework/logging.h"
#include "kit/waits.h"
#include "player_data/experiments/ab_test_service.h"
#include "telemetry/details.h"
#include "telemetry/generic_tracking.h"

namespace piggy_bank {
namespace {

using economy::RewardType;
using levels::FinishedGameReasonType;
using UserData = PiggyBankUserData;

constexpr char priority[] = "PiggyBank";
constexpr char lessOinkExperiment[] = "PiggyBankLessOink";
constexpr int orderAmongLevelFeatures = 0;

int32_t Level() {
  return Services::LevelProgression().LevelOrdinal();
}

// Cuts off fractions, so half of 725 coins is 362. The clamp comes before the cast because
// converting a float that doesn't fit into int32_t is undefined.
int32_t ShareOf(float share, int32_t coins) {
  return static_cast<int32_t>(std::clamp<float>(share * static_cast<float>(coins), 0, base::greatestAmount));
}

void Track(std::string_view trigger, std::initializer_list<telemetry::Argument> arguments) {
  telemetry::TrackGenericEvent(Services::Tracking(), "piggy_bank", trigger, arguments);
}

}  // namespace

DESCRIBE(PiggyBankUserData) {
  type.FIELD(currentCoins).FIELD(offeredCoins).FIELD(destroyedInLevel).FIELD(capReachedInLevel).FIELD(didntBuyTimes);
  type.FIELD(popupCount).FIELD(lastOfferedTimestampSeconds).FIELD(lastUnlockedAtLevel).FIELD(hasToldTheLastChance);
}

PiggyBankService::PiggyBankService(framework::Persisted<UserData> data, framework::IEventBus& bus,
                                   const base::ITimeProvider& time)
    : LevelFeature(orderAmongLevelFeatures),
      ServiceWithPersistedData(data),
      time(time),
      newsFlow(
          priority, [this] { return UntoldNews().has_value(); }, [] { return std::make_shared<PiggyBankFlow>(); }) {
  // A purchase that a kill has cut off may be handed over before this service has started.
  subscriptions += bus.Listen<&PiggyBankService::OnPurchased>(this);
  subscriptions += bus.Listen<&PiggyBankService::OnGameEnd>(this);
  subscriptions += bus.Listen<levels::EndOfContentLevelProgressionUpdatedEvent>([this] { CountARound(); });
}

// The shop has to be there before the rest, since a new bank takes its cap from a product. The
// transition set here is None with no coins, which UntoldNews lets through only on a last chance,
// so an ordinary restart tells nothing.
base::Routine PiggyBankService::Start() {
  co_yield kit::WaitForThePlayer();
  co_yield engine_support::WaitForServices<economy::IShopService>();
  // The game may have been closed on a last chance that was never told.
  if (!Data().hasToldTheLastChance || HasRested()) transition = PiggyTransitionData();
}

// Asking can change saved data: without a cap, and outside both cool-downs, it arms a new bank.
// The cool-downs are checked first, or a bank just destroyed would be replaced at once.
bool PiggyBankService::IsAvailable() const {
  if (Level() < Settings::PiggyBank().UnlockPiggyBankAtLevel()) return false;
  if (IsInCoolDownAfterDestroyed() || IsInCoolDownAfterNotPurchased()) return false;
  if (GetCapCoins() == 0) Arm();
  return GetCapCoins() != 0;
}

// The cap is what the product is worth at the player's level.
void PiggyBankService::Arm() const {
  // This refers to the setting itself, so the worth found below also replaces the settings' cap.
  // Without a product or deliverables the cap already there is used.
  int32_t& cap = Settings::PiggyBank().piggyBankCap;
  const economy::Product* product = GetProduct();
  const auto* deliverables = product ? product->GetDeliverables() : nullptr;
  if (deliverables && !deliverables->empty()) {
    cap = base::Low32(Services::Rewards().ResolveToClaim(deliverables->front().ToInventoryItem()).Rewards.at(0).Amount);
  }
  // offeredCoins stays 0 here, so IsAvailable answers false and tries again at its next call.
  if (cap < 1) return;
  popupCountPerSession = 0;
  ModifyData([cap](UserData& data) {
    data.offeredCoins = cap;
    data.popupCount = 0;
    data.lastOfferedTimestampSeconds = 0;
    data.lastUnlockedAtLevel = Level();
    data.hasToldTheLastChance = false;
  });
}

int32_t PiggyBankService::LevelsSinceDestruction() const {
  return Level() - Data().destroyedInLevel;
}

// With coolDownLevels at 5, a bank destroyed at level 43 blocks levels 43 to 48, and 49 is the
// first without a wait. The check for 0 leaves out players who never lost a bank.
bool PiggyBankService::IsInCoolDownAfterDestroyed() const {
  return Data().destroyedInLevel > 0 && LevelsSinceDestruction() <= Settings::PiggyBank().coolDownLevels;
}

bool PiggyBankService::IsInCoolDownAfterNotPurchased() const {
  const PiggyBankSettings& settings = Settings::PiggyBank();
  return Data().didntBuyTimes >= settings.didntBuy && Data().destroyedInLevel > 0 &&
         LevelsSinceDestruction() <= settings.coolDownDidntBuy;
}

// A 0 still means waiting, as both checks include their last level; -1 means that no cool-down
// runs.
int32_t PiggyBankService::CoolDownUntilNextBank() const {
  if (IsInCoolDownAfterDestroyed()) return Settings::PiggyBank().coolDownLevels - LevelsSinceDestruction();
  if (IsInCoolDownAfterNotPurchased()) return Settings::PiggyBank().coolDownDidntBuy - LevelsSinceDestruction();
  return -1;
}

int32_t PiggyBankService::GetFloorCoins() const {
  return ShareOf(Settings::PiggyBank().piggyBankFloorMultiplier, GetCapCoins());
}

int32_t PiggyBankService::GetProgressPercent() const {
  const int32_t cap = Settings::PiggyBank().piggyBankCap;
  return cap < 1 ? 0 : static_cast<int32_t>(static_cast<float>(GetCurrentCoins()) / static_cast<float>(cap) * 100);
}

// A bank filled at level 40 with destructionAfterLevels at 3 gives 3 + 40 - 43 = 0 at level 43,
// its last chance. The number has a meaning only while the bank is full, because capReachedInLevel
// isn't cleared when a new one begins.
int32_t PiggyBankService::GetLevelsUntilDestruction() const {
  return Settings::PiggyBank().destructionAfterLevels + Data().capReachedInLevel - Level();
}

int32_t PiggyBankService::CalculateNetCoinsToAdd(int32_t coins, FinishedGameReasonType reason) const {
  if (coins < 1) return 0;
  if (reason == FinishedGameReasonType::Win) return ShareOf(Settings::PiggyBank().fillRateWon, coins);
  return reason == FinishedGameReasonType::Quit ? ShareOf(Settings::PiggyBank().fillRateQuit, coins) : 0;
}

int32_t PiggyBankService::PiggyBankCoinsFor(int32_t coins, FinishedGameReasonType reason) const {
  return IsAvailable() ? CalculateNetCoinsToAdd(coins, reason) : 0;
}

// Without a bank both amounts are 0, which counts as full, so nothing goes in. The early return
// also keeps capReachedInLevel at the level that filled the bank; otherwise every later level with
// coins would put off the destruction.
bool PiggyBankService::AddCoins(int32_t coins) {
  if (IsFull()) return false;
  ModifyData([coins](UserData& data) {
    data.currentCoins += std::min(coins, data.offeredCoins - data.currentCoins);
    if (data.currentCoins == data.offeredCoins) data.capReachedInLevel = Level();
  });
  return IsFull();
}

// Past the last level its number stands still, so the levels from which the waits count move back instead.
void PiggyBankService::CountARound() {
  ModifyData([](UserData& data) {
    // A mark stops at 1, because 0 would turn a destroyed bank into one that never was.
    for (int32_t* level : {&data.destroyedInLevel, &data.capReachedInLevel, &data.lastUnlockedAtLevel}) {
      if (*level > 1) --*level;
    }
  });
}

void PiggyBankService::OnGameEnd(const session::GameEndEvent& event) {
  const session::EndGameData& end = *event.Data;
  const int32_t won = session::AmountOf(end.LevelWonRewards, RewardType::PiggyBankCoins);
  if ((won == 0 && end.PiggyBankQuitCoins == 0) || !IsAvailable()) {
    // The empty news drops whatever was untold, but still lets a last chance be announced.
    transition = PiggyTransitionData();
    return;
  }
  const int32_t coins = end.Reason == FinishedGameReasonType::Win ? won : end.PiggyBankQuitCoins;
  const PiggyTransitionData earlier = transition.value_or(PiggyTransitionData());
  // Until they are told, levels add up: 700 coins that pass the floor and then 50 more give
  // BecameFloored with 750, as the higher transition wins.
  transition = {std::max(Fill(coins, end.GameRoundId), earlier.Transition), coins + earlier.Amount};
}

PiggyTransition PiggyBankService::Fill(int32_t coins, int64_t gameRoundId) {
  // All three are read before AddCoins, since the result is the difference between before and
  // after.
  const bool wasEmpty = GetCurrentCoins() == 0;
  const bool wasPurchasable = CanPurchase();
  const bool wasFull = IsFull();
  AddCoins(coins);
  if (IsFull()) {
    Track("coins_full", {Level(), gameRoundId, GetLevelsUntilDestruction(), GetCurrentCoins()});
    return wasFull ? PiggyTransition::StillFull : PiggyTransition::BecameFull;
  }
  const int32_t cap = Settings::PiggyBank().piggyBankCap;
  Track("coins_added", {Level(), gameRoundId, coins, GetCurrentCoins(), cap, cap, CanPurchase()});
  if (!wasPurchasable && CanPurchase()) return PiggyTransition::BecameFloored;
  return wasEmpty ? PiggyTransition::BecameAvailable : PiggyTransition::None;
}

const economy::Product* PiggyBankService::GetProduct() const {
  const auto* products = Services::Shop().GetProducts(economy::CatalogGroupId::PiggyBankGroup);
  return products && !products->empty() ? &products->front() : nullptr;
}

bool PiggyBankService::IsPurchasing() const {
  return hasBegunAPurchase && GetProduct() && Services::Shop().IsPurchaseForProductInProgress(GetProduct()->StoreSku);
}

void PiggyBankService::Purchase(economy::IShopService::BeforeOnPurchased beforePurchased) {
  const economy::Product* product = GetProduct();
  const auto* deliverables = product ? product->GetDeliverables() : nullptr;
  if (IsPurchasing() || !deliverables || deliverables->empty()) return;
  hasBegunAPurchase |=
      Services::Shop().Purchase(product, {{rules::ItemType::Coins, GetCurrentCoins()}}, std::move(beforePurchased));
}

void PiggyBankService::OnPurchased(const economy::AddPurchasedProductsEvent& event) {
  if (!GetProduct() || event.ProductId != GetProduct()->Id) return;
  // The event reports the coins in the bank, so it has to go out before they are cleared.
  TrackEnd("piggy_purchase", 0);
  ModifyData([](UserData& data) {
    data.currentCoins = 0;
    data.offeredCoins = 0;
    data.didntBuyTimes = 0;
  });
  transition.reset();
}

void PiggyBankService::OnLevelOpening(const session::CoreSceneLevelData&) {
  if (IsAvailable() && IsLastChance()) Destroy();
}

void PiggyBankService::Destroy() {
  // The order matters: TrackEnd needs destroyedInLevel already set, to count the cool-down from
  // this level, and the coins not yet cleared, to report what was lost.
  ModifyData([this](UserData& data) {
    data.destroyedInLevel = Level();
    TrackEnd("piggy_destroyed", CoolDownUntilNextBank());
    data.currentCoins = 0;
    data.offeredCoins = 0;
    ++data.didntBuyTimes;
  });
}

economy::Granted PiggyBankService::Skip() {
  const PiggyBankSettings& settings = Settings::PiggyBank();
  economy::RewardBundle consolation;
  if (settings.goneItemRewardAmount > 0) {
    consolation.Rewards.push_back({settings.goneItemRewardType, settings.goneItemRewardAmount});
  }
  // Destroy is handed to the grant instead of being called here, so that the consolation and the
  // end of the bank belong together.
  return economy::GrantToShow(consolation, economy::TransactionContext::CreateContext(gameFeature, {}),
                              [this] { Destroy(); });
}

void PiggyBankService::TrackEnd(std::string_view trigger, int32_t coolDown) const {
  Track(trigger,
        {Level(), telemetry::GetGameRoundId(), coolDown, GetCurrentCoins(), Settings::PiggyBank().piggyBankCap});
}

std::optional<PiggyTransitionData> PiggyBankService::UntoldNews() const {
  if (!transition || !IsAvailable() || GetCurrentCoins() < 1 || !IsWithinPopupLimits()) return {};
  return transition->Transition != PiggyTransition::None || IsLastChance() ? transition : std::nullopt;
}

bool PiggyBankService::HasFewerPopups() {
  return Services::ABTestService().Case(lessOinkExperiment) == 1;
}

bool PiggyBankService::IsWithinPopupLimits() const {
  // The next level ends the last chance, and the consolation with it.
  if (!HasFewerPopups() || IsLastChance()) return true;
  const PiggyBankSettings& limits = Settings::PiggyBank();
  // All four limits must agree: popups for this bank, popups in this session, the rest since the
  // last one, and the levels since the bank began. With a delay of 1, a bank begun at level 40 is
  // first told of at 41.
  return Data().popupCount < limits.maxPopups && popupCountPerSession < limits.maxPopupsPerSession && HasRested() &&
         Level() - Data().lastUnlockedAtLevel >= limits.firstPopupDelayLevels;
}

bool PiggyBankService::HasRested() const {
  const base::UnixTimestamp offered{Data().lastOfferedTimestampSeconds};
  const auto rest = base::TimeSpan::FromSeconds(Settings::PiggyBank().popupCooldownSeconds);
  return framework::Wait(offered, rest, time.UtcNow(), [this](base::DateTime moment) { SaveOffer(moment); }).IsOver();
}

void PiggyBankService::SaveOffer(base::DateTime moment) const {
  ModifyData([moment](UserData& data) { data.lastOfferedTimestampSeconds = moment.ToUnixSeconds(); });
}

void PiggyBankService::OnNewsTold() {
  transition.reset();
  ++popupCountPerSession;
  // This and the flag below change the data directly, ahead of SaveOffer, the one step here that
  // goes through ModifyData.
  ++Data().popupCount;
  if (IsLastChance()) Data().hasToldTheLastChance = true;
  SaveOffer(time.UtcNow());
}

}  // namespace piggy_bank
