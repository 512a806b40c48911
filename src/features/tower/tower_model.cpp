/*
 * Decides who may climb and ties each payment to a climb. OnInitialize waits for the shop and the
 * catalog, checks the settings and hooks up the scene change and the automatic popup. Enter
 * resumes the recorded climb, or pays for a new one, marks that entry as unused and loads the
 * scene. ReturnUnusedEntry gives a marked entry back at the next start, on arrival at home or at
 * the event's end. The record holds the free entry's stamp, the mark and the climb's data, while a
 * weak pointer finds the climb on stage.
 */
#include "features/tower/tower_model.h"

#include <algorithm>

#include "base/json_text.h"
#include "contracts/economy/catalog_service.h"
#include "contracts/economy/inventory_service.h"
#include "contracts/economy/shop_service.h"
#include "economy/inventory/transaction_contexts.h"
#include "economy/payments/payments.h"
#include "economy/rewards/dynamic_rewards_service.h"
#include "engine/core/frames.h"
#include "features/tower/climb.h"
#include "features/tower/scene/scene_root.h"
#include "features/tower/tower_in_the_game.h"
#include "features/tower/tower_settings.h"
#include "features/tower/tower_tracker.h"
#include "framework/calendar/wait.h"
#include "kit/flows.h"
#include "liveops/event_items.h"
#include "liveops/liveops_service.h"
#include "liveops/liveops_type.h"
#include "player_data/remote/settings_service.h"
#include "player_data/saves/player_data_service.h"
#include "scenes/scene_manager.h"

namespace tower {
namespace {

using base::UnixTimestamp;
using economy::CatalogGroupId;
using economy::GameFeature;
using economy::Product;
using economy::RewardType;
using economy::TransactionContext;
using framework::Log;
using rules::ItemType;
using scenes::OSceneManager;
using scenes::OstrelScene;
using GameType = DeredIrUravediGameType;

// Both the price of a climb and what ReturnUnusedEntry gives back, so the two cannot drift apart.
constexpr rules::InventoryItem oneTicket{ItemType::DeredIrUravediTicket, 1};

const liveops::LiveopsTypeOf<DeredIrUravediModel, DeredIrUravediData> towerType(liveopsType);

// It isn't there a second time when that date comes.
struct FreeEntryOnAWrongDate : framework::IClientOnlyData {
  static void Describe(base::Describing<FreeEntryOnAWrongDate>& type) { type.FIELD(moment).FIELD(before); }

  UnixTimestamp moment;
  // The one before the last counts again if that was on a wrong date.
  std::optional<UnixTimestamp> before;
};

std::optional<Product> FindIn(const std::vector<Product>& products, const std::string& id) {
  const auto found = std::ranges::find(products, id, &Product::Id);
  return found == products.end() ? std::nullopt : std::optional(*found);
}

std::optional<Product> FindChest(const std::string& id) {
  return FindIn(Services::Catalog().GetProductGroup(CatalogGroupId::DeredIrUravediJackpotGroup), id);
}

}  // namespace

// The real balance, not the visualized one that the intro popup shows, since this number decides
// whether a player can enter.
uint32_t TicketBalance() {
  return Services::Inventory().Item(ItemType::DeredIrUravediTicket).RealBalance();
}

std::shared_ptr<DeredIrUravediModel> DeredIrUravediModel::Running() {
  return Services::Liveops().GetModel<DeredIrUravediModel>([](const auto& model) { return !model.IsOver(); });
}

std::shared_ptr<DeredIrUravediModel> DeredIrUravediModel::Shared() {
  return std::static_pointer_cast<DeredIrUravediModel>(shared_from_this());
}

bool DeredIrUravediModel::IsOver() const {
  return IsExpired() || IsCompleted() || Token().IsCancelled();
}

bool DeredIrUravediModel::IsGameExist() const {
  return Record().Data() && Record().Data()->gameType != GameType::None;
}

// Const, yet it can write: the setter goes to ForTheDay inside a callback that stores a moment in
// the record. The member pointer lets the free entry and the automatic popup share this check.
bool DeredIrUravediModel::IsBeforeToday(UnixTimestamp moment, SetMoment set) const {
  const auto save = [&](base::DateTime now) { (Record().*set)(UnixTimestamp::FromDateTime(now)); };
  return framework::Wait::ForTheDay(framework::NearestDate(moment), TimeProvider.UtcNow(), save).IsOver();
}

// The stamp of the last free entry can lie ahead of today if the clock was wrong. Say it reads day
// 20, the one before it day 9, and today is day 10: once BringBack returns true, day 9 is put back
// and today's entry is free. Const, but it can write to the record and to the saved data.
bool DeredIrUravediModel::IsFreeEntry() const {
  const auto wrongDate = Services::PlayerData().GetPersistedData<FreeEntryOnAWrongDate>();
  // The last second of today, so a stamp from any hour of today does not count as a future one.
  const auto endOfToday = UnixTimestamp::FromDateTime(TimeProvider.UtcNow().Date().AddDays(1).AddSeconds(-1));
  const UnixTimestamp last = Record().FreeEntryTimestamp();
  UnixTimestamp entry = last;
  if (framework::BringBack(entry, wrongDate.Value().moment, endOfToday)) {
    std::optional<UnixTimestamp>& before = wrongDate.Value().before;
    if (last > endOfToday) {
      entry = before.value_or(entry);
    } else {
      // This stamp was not ahead of today, so it is kept as the one to fall back on.
      before = last;
    }
    Record().SetFreeEntryTimestamp(entry);
    wrongDate.Save();
  }
  return IsBeforeToday(entry, &DeredIrUravediRecord::SetFreeEntryTimestamp);
}

// At 22:30 UTC this gives 1:30, and at midnight exactly a full day.
base::TimeSpan DeredIrUravediModel::FreeEntryTimer() const {
  const base::DateTime now = TimeProvider.UtcNow();
  return now.Date().AddDays(1) - now;
}

std::optional<Product> DeredIrUravediModel::Tickets() const {
  const auto* products = Services::Shop().GetProducts(CatalogGroupId::DeredIrUravediTicketsGroup);
  return products ? FindIn(*products, Config().TicketsProduct()) : std::nullopt;
}

economy::RewardBundle::Items DeredIrUravediModel::JackpotItems() const {
  return GetChestItems(RewardType::DeredIrUravediJackpot);
}

economy::RewardBundle::Items DeredIrUravediModel::GetChestItems(RewardType type) const {
  const std::optional<Product> product = FindChest(Config().GetChestProduct(type));
  const auto* items = product ? product->GetDeliverables() : nullptr;
  if (!items) return {};
  return ToInventoryItems(Services::GetService<economy::DynamicRewardsService>().ModifyRewards(product->Id, *items));
}

// The pointer is weak, so a climb that nobody holds any more gives null, and so does one that is
// not on stage.
std::shared_ptr<DeredIrUravediGameModel> DeredIrUravediModel::Climb() const {
  const auto entered = climb.lock();
  return entered && entered->IsOnStage() ? entered : nullptr;
}

base::Task<bool> DeredIrUravediModel::OnInitialize(base::CancelToken token) {
  const auto areProductsKnown = [] {
    return Services::Shop().IsInitialized() && Services::Catalog().IsInitialized() &&
           Services::SettingsService().IsInitialized();
  };
  // CanRun reads the shop and the catalog, so it must not run before they are ready.
  co_await engine::Frames::Until(areProductsKnown, token);
  if (!CanRun()) co_return false;
  // Nothing of a jackpot carries over to the next event.
  liveops::BringItems(*this, {ItemType::DeredIrUravediJackpot, ItemType::DeredIrUravediJackpotPart},
                      TransactionContext::CreateContext(GameFeature::DeredIrUravedi, "event_start"));

  // A scene that fails sends the player home; a game that was killed while it loaded starts here.
  ReturnUnusedEntry();
  // The handler holds a bare this, so the subscription must not outlive the model; OnDestroy
  // disposes of it.
  subscriptions += Services::EventBus().Listen<scenes::SceneChangeEvent>([this](const scenes::SceneChangeEvent& event) {
    if (event.NewScene == OstrelScene::Meta) ReturnUnusedEntry();
  });
  SetUpAutoDisplay();
  co_return true;
}

// A false result makes OnInitialize return false. The floor count is tested before Validate, whose
// loop would pass over a tower of no floors.
bool DeredIrUravediModel::CanRun() const {
  if (Config().PartsTotal() < 1 || FloorTotal() < 2 || !Settings::Tower().Validate(FloorTotal())) {
    Log::Warning("[DeredIrUravedi] Settings are INVALID!");
    return false;
  }
  if (!Tickets()) {
    Log::Warning("[DeredIrUravedi] Tickets Product " + Config().TicketsProduct() + " is NOT found!");
    return false;
  }
  if (!FindChest(Config().JackpotProduct())) {
    Log::Warning("[DeredIrUravedi] Jackpot Product " + Config().JackpotProduct() + " is NOT found!");
    return false;
  }
  for (const RewardType chest : chestTypes) {
    if (FindChest(Config().GetChestProduct(chest))) continue;
    Log::Error("[DeredIrUravedi] Chest Product " + Config().GetChestProduct(chest) + " is NOT found!");
    return false;
  }
  return true;
}

// A climb in the scene outlives a halt. An expiry pays its loot in one step with the completion.
void DeredIrUravediModel::OnComplete(liveops::LiveopsStatus) {
  ReturnUnusedEntry();
  if (const auto onStage = Climb()) {
    if (IsExpired()) onStage->Exit(DeredIrUravediGameResult::Exit);
  } else if (IsGameExist()) {
    // It stays in the record: if a wrong date has ended the event, the climb goes on with it.
    Tracker().TrackGameEvent("climb_end", *this, *Record().Data(), DeredIrUravediGameResult::Gone);
  }
}

void DeredIrUravediModel::Track(const std::string& eventName) {
  Tracker().TrackEvent(eventName, *this);
}

void DeredIrUravediModel::SetUpAutoDisplay() {
  // The model owns the flow and the flow keeps these lambdas, so a shared pointer in them would
  // keep the model alive for good.
  const std::weak_ptr<DeredIrUravediModel> weak = Shared();
  const auto isDue = [weak] { return !weak.expired() && weak.lock()->IsAutoDisplayDue(); };
  autoDisplay =
      std::make_shared<kit::HomeFlow>(flowPriority, isDue, [weak] { return MakeAutoDisplayFlow(weak.lock()); });
  Initiation().Then([weak] {
    if (const auto self = weak.lock()) self->autoDisplay->Check();
  });
}

// Once a day, and only for a player who can enter.
bool DeredIrUravediModel::IsAutoDisplayDue() const {
  // The plain flags are tested first, so the date checks, which may write to the record, run only
  // for a live event.
  return Settings::Tower().ShowDeredIrUravediIntro && IsActivated() && !IsOver() &&
         IsBeforeToday(Record().DisplayedTimestamp(), &DeredIrUravediRecord::SetDisplayedTimestamp) &&
         (IsFreeEntry() || TicketBalance() > 0);
}

void DeredIrUravediModel::Enter(bool isTutorial) {
  if (OSceneManager::IsLoadingSceneInProgress() || IsOver()) return;
  // A recorded climb is resumed without a second payment.
  const GameType type = IsGameExist() ? Record().Data()->gameType : PayTheEntry();
  if (type == GameType::None) return;
  const auto entered = std::make_shared<DeredIrUravediGameModel>(Shared());
  climb = entered;
  LoadDeredIrUravediAsync({type, entered, Config().Content(), isTutorial});
}

GameType DeredIrUravediModel::PayTheEntry() {
  if (IsFreeEntry()) {
    // The old stamp must be copied before the next line overwrites it; IsFreeEntry falls back on
    // it if today's date proves wrong.
    Services::PlayerData().GetPersistedData<FreeEntryOnAWrongDate>().Modify(
        [this](FreeEntryOnAWrongDate& wrongDate) { wrongDate.before = Record().FreeEntryTimestamp(); });
    Record().SetFreeEntryTimestamp(UnixTimestamp::FromDateTime(TimeProvider.UtcNow()));
    Record().SetUnusedEntry(GameType::Free);
    return GameType::Free;
  }
  const bool isPaid = economy::Spend({oneTicket}, EntryContext(), [this] { Record().SetUnusedEntry(GameType::Paid); });
  return isPaid ? GameType::Paid : GameType::None;
}

// Once forget has set the mark to None, a further call finds nothing to return. A paid entry comes
// back as a granted ticket, a free one by clearing its stamp.
void DeredIrUravediModel::ReturnUnusedEntry() {
  const auto forget = [this] { Record().SetUnusedEntry(GameType::None); };
  if (Record().UnusedEntry() == GameType::Paid) {
    economy::Grant(economy::RewardBundle::CreateSingleItemBundle(oneTicket), EntryContext(), forget);
  } else if (Record().UnusedEntry() == GameType::Free) {
    Record().SetFreeEntryTimestamp({});
    forget();
  }
}

// Payment and return share this context, so both carry the same event id and the same reason.
rules::ItemTransactionContext DeredIrUravediModel::EntryContext() const {
  const std::string details = base::JsonObjectBuilder(base::Blanks::None).Add("liveops_id", ID()).ToString();
  return TransactionContext::CreateContext(GameFeature::DeredIrUravedi, "climb_start", details);
}

void DeredIrUravediModel::Exit() {
  if (OSceneManager::IsIn(OstrelScene::DeredIrUravedi)) OSceneManager::LoadMetaAsync();
}

}  // namespace tower
