/*
 * Plays a climb as a chain of coroutines and settles its loot at the end. `Initialize` loads or
 * creates the data and starts `Process`, which plays floors until the index reaches the total,
 * then calls `Exit`; that pays or drops the loot at once and leaves the popups to `ShowTheEnd`.
 * Progress is written to the record as it happens, so a later `Initialize` can resume from it. The
 * flows share one `popup` slot, and the cancellation source ends the floor loop whenever something
 * else takes over.
 */
#include "features/tower/climb.h"

#include <algorithm>

#include "contracts/economy/rewards_service.h"
#include "contracts/features/feature_events.h"
#include "economy/inventory/transaction_contexts.h"
#include "engine/core/frames.h"
#include "engine/core/loop.h"
#include "features/tower/loot.h"
#include "features/tower/scene/climb_popups.h"
#include "features/tower/scene/tableau.h"
#include "features/tower/tower_model.h"
#include "features/tower/tower_popups.h"
#include "features/tower/tower_tracker.h"
#include "kit/achievements.h"
#include "ui/popups/popup_manager.h"

namespace tower {
namespace {

using base::CancelToken;
using base::Task;
using economy::SingleReward;
using engine::Frames;
using framework::Log;
using ui::ConfirmationStatus;
using ui::PopupManager;
using Result = DeredIrUravediGameResult;

constexpr int32_t noTroll = DeredIrUravediGameData::noTroll;

// Scaled coins become the coins of the player's level.
SingleReward Resolved(const SingleReward& reward) {
  return Services::Rewards().ResolveToDisplay(reward);
}

}  // namespace

DeredIrUravediGameModel::DeredIrUravediGameModel(std::shared_ptr<DeredIrUravediModel> tower)
    : tower(std::move(tower)) {}

DeredIrUravediGameModel::~DeredIrUravediGameModel() {
  LeaveTheStage();
}

int32_t DeredIrUravediGameModel::Floor() const {
  // `floorIndex` counts from 0 and equals the total once the last floor is done. With 10 floors,
  // index 3 gives 4, and index 10 still gives 10.
  return std::clamp(data.floorIndex + 1, 1, tower->FloorTotal());
}

int32_t DeredIrUravediGameModel::BribePrice() const {
  return Resolved(Settings::Tower().GetPrice(data.trollCount)).amount;
}

void DeredIrUravediGameModel::Save() {
  tower->Record().SetData(data);
}

rules::ItemTransactionContext DeredIrUravediGameModel::ContextFor(std::string_view reason) const {
  return economy::TransactionContext::CreateContext(economy::GameFeature::DeredIrUravedi, std::string(reason),
                                                    Details(*this).Add("floor_id", Floor()).ToString());
}

void DeredIrUravediGameModel::Initialize(DeredIrUravediGameType type, engine::Ref<DeredIrUravediGameTableau> row) {
  tableau = std::move(row);
  if (tower->IsOver()) {
    tower->ReturnUnusedEntry();
    // Here `isOnStage` is still false and the mutex untouched, so the `LeaveTheStage` at the end
    // of the show lowers nothing.
    ShowTheEnd({}).Forget();
    return;
  }
  isOnStage = true;
  ++tower->Mutex;

  DeredIrUravediRecord& record = tower->Record();
  if (tower->IsGameExist()) {
    // A resumed climb keeps the type it was saved with; the `type` argument counts only for a new
    // one.
    data = *record.Data();
  } else {
    record.SetGameOrdinal(record.GameOrdinal() + 1);
    record.SetUnusedEntry(DeredIrUravediGameType::None);
    data = {.gameID = record.GameOrdinal(), .gameType = type};
    Save();
    Tracker().TrackGameEvent("climb_start", *tower, data, Result::None);
  }
  Log::Info(fmt::format("[DeredIrUravedi] Game - initialize: {0}/{1}", Floor(), tower->FloorTotal()));
  Process(cancellation.Token()).Forget();
}

void DeredIrUravediGameModel::LeaveTheStage() {
  exiting = true;
  cancellation.Cancel();
  // The exchange pairs the one increment in `Initialize` with one decrement, though the end of the
  // show and the destructor both come through here.
  if (std::exchange(isOnStage, false)) --tower->Mutex;
}

// Whatever fails on a floor, the player gets out with their loot.
Task<> DeredIrUravediGameModel::Process(CancelToken token) {
  // Keeps the model alive while the detached coroutine is suspended.
  const auto self = shared_from_this();
  Result result = Result::Done;
  try {
    while (data.floorIndex < tower->FloorTotal()) co_await PlayFloor(token);
  } catch (const base::CancelledError&) {
    // Whoever cancelled has already seen to what follows: `Exit`, a left scene or a restarted
    // loop. Calling `Exit` here as well would end a climb that a cheat has only moved to another
    // floor.
    co_return;
  } catch (...) {
    Log::Error("[DeredIrUravedi] " + base::FullText(std::current_exception()));
    result = Result::Exit;
  }
  Exit(result);
}

Task<> DeredIrUravediGameModel::PlayFloor(CancelToken token) {
  std::vector<FloorEntry> row = Settings::Tower().GetRewards(Floor());
  // Only the row handed to the tableau is shuffled. `Draw` asks the settings again at the tap, so
  // this order has no say in what is won.
  base::ShuffleForward(row, base::SharedRandom());
  tableau->Setup(row);
  Log::Info(fmt::format("[DeredIrUravedi] Game - process floor {0}", Floor()));
  co_await tableau->PlayIntro(token);
  // A saved troll index means that the climb was broken off on a floor whose troll was already
  // met. He is dealt with before any new pick.
  if (data.trollIndex != noTroll) co_await MeetTheTrollAgain(token);

  while (true) {
    // A troll does not end the floor: once he is bribed, the same row is picked from again, until
    // a card holds a reward.
    const Pick pick = co_await PickACard(token);
    Tracker().TrackCardEvent("card_pick", *tower, data, pick.entry.reward, BribePrice());
    if (!pick.entry.IsTroll()) {
      HandleSuccess(pick);
      break;
    }
    co_await HandleFailure(token);
  }
  co_await tableau->PlayOutro(token);
  Services::EventBus().PublishToAll(DeredIrUravediFloorCompleteEvent{Floor()});
}

// The floor may have lost its troll to the catalog since. He is owed all the same.
Task<> DeredIrUravediGameModel::MeetTheTrollAgain(CancelToken token) {
  const FloorEntry troll =
      Settings::Tower().GetTroll(Floor()).value_or(FloorEntry{.reward = {economy::RewardType::None, 0}});
  co_await tableau->PlayReveal(tableau->GetCard(data.trollIndex), troll, token);
  if (!data.isTrollScat) co_await HandleFailure(token);
}

Task<DeredIrUravediGameModel::Pick> DeredIrUravediGameModel::PickACard(CancelToken token) {
  co_await Frames::Until([this] { return force || tableau->TestSelection(); }, token);
  // A forced pick goes first and skips `Draw`. It is cleared below, so it serves for one pick
  // only.
  Pick pick = force ? *force : Pick{tableau->TestSelection(), Draw()};
  force.reset();
  co_await tableau->PlayReveal(pick.card, pick.entry, token);
  if (pick.entry.IsTroll()) {
    data.trollIndex = pick.card->ID();
    data.isTrollScat = false;
    ++data.trollCount;
    // Saved before the shake and the bribe popup, so that a kill during either cannot make the
    // troll unmet. The count is raised first because `BribePrice` depends on it.
    Save();
    co_await tableau->PlayShake(pick.card, token);
  }
  pick.entry.reward = Resolved(pick.entry.reward);
  co_return pick;
}

FloorEntry DeredIrUravediGameModel::Draw() {
  const auto drawn = Settings::Tower().GetRandomReward(Floor(), random, data.trollIndex == noTroll);
  // `Process` catches this and exits the climb with the loot gathered so far.
  if (!drawn) throw base::InvalidDataError(fmt::format("Floor {} has nothing to draw.", Floor()));
  return *drawn;
}

void DeredIrUravediGameModel::HandleSuccess(const Pick& pick) {
  data.LootReward(pick.entry.reward);
  ++data.floorIndex;
  data.trollIndex = noTroll;
  data.isTrollScat = false;
  // Loot, floor and troll state change before this single save. A kill therefore finds either the
  // old floor without its reward or the next one with it, never a reward that can be won twice.
  Save();
  Services::EventBus().PublishToAll(DeredIrUravediRewardEvent{pick.card, pick.entry.reward});
}

Task<> DeredIrUravediGameModel::HandleFailure(CancelToken token) {
  tableau->HideAll();
  const auto offer = std::make_shared<DeredIrUravediGameLosePopupModel>(shared_from_this(), BribePrice());
  // While this slot is filled, the info and exit flows do not open, and `ShowTheEnd` knows what it
  // has to close.
  popup = DeredIrUravediGameLosePopup::Open(offer);
  co_await popup->HideCompletion().WithCancellation(token);
  if (offer->Status == ConfirmationStatus::Accepted) {
    Exit(Result::Lost);
    // Unwinds through `PlayFloor` to `Process`, which returns quietly because `Exit` has already
    // run.
    throw base::CancelledError();
  }
  // If `PayTheBribe` has noted the price, the troll is scat by now and the sum is not added a
  // second time.
  if (!data.isTrollScat) NoteTheBribe(offer->Price);
  tableau->ShowAll();
}

bool DeredIrUravediGameModel::PayTheBribe(int32_t price) {
  // A repeated call after the troll is scat, or after the climb has ended, succeeds without taking
  // coins.
  if (!IsRunning() || data.isTrollScat) return true;
  // The bribe is noted in the payment's mark, so the coins and the scat troll belong to the same
  // step.
  return economy::Spend({{rules::ItemType::Coins, price}}, ContextFor("troll_bribe"), [&] { NoteTheBribe(price); });
}

void DeredIrUravediGameModel::NoteTheBribe(int32_t price) {
  data.trollBribe += price;
  data.isTrollScat = true;
  Save();
}

Task<> DeredIrUravediGameModel::ShowInfoFlow(bool hidesCards) {
  // Asks for `exiting` alone, not `IsRunning`, so it can also open before `Initialize` has put the
  // model on stage.
  if (exiting || popup) co_return;
  const auto self = shared_from_this();
  if (hidesCards) tableau->HideAll();
  popup = DeredIrUravediInfoPopup::Open(tower, !hidesCards);
  co_await popup->HideCompletion().WithCancellation(cancellation.Token());
  if (hidesCards) tableau->ShowAll();
}

Task<> DeredIrUravediGameModel::ShowExitFlow() {
  if (!IsRunning() || popup) co_return;
  const auto question = std::make_shared<DeredIrUravediGameExitPopupModel>(shared_from_this());
  tableau->HideAll();
  popup = DeredIrUravediGameExitPopup::Open(question);
  co_await popup->HideCompletion().WithCancellation(cancellation.Token());
  if (question->Status == ConfirmationStatus::Accepted) {
    Exit(Result::Exit);
  } else {
    tableau->ShowAll();
  }
}

void DeredIrUravediGameModel::Exit(Result result) {
  // `LeaveTheStage` sets the same flag, so after the scene has gone nothing is paid here and the
  // record waits for the next visit.
  if (std::exchange(exiting, true)) return;
  // Cancelling may finish the coroutine that held the last other reference to the model.
  const auto self = shared_from_this();
  cancellation.Cancel();
  Tracker().TrackGameEvent("climb_end", *tower, data, result);
  if (result == Result::Done) kit::GooglePlayGamesAchievements::Unlock(kit::Achievement::SummitKing);

  // Empties the record but not `data`, which the popups can still read. As the mark of `ClaimLoot`
  // it runs in the same save as the grants, so the loot cannot be claimed again from the record.
  const auto forget = [this] { tower->Record().SetData({}); };
  ClaimedLoot claimed;
  if (result == Result::Lost || data.rewards.empty()) {
    forget();
  } else {
    engine::Guarded([&] { claimed = ClaimLoot(*tower, data.rewards, ContextFor("floor_reward"), forget); });
  }
  ShowTheEnd(std::move(claimed)).Forget();
}

Task<> DeredIrUravediGameModel::ShowTheEnd(ClaimedLoot claimed) {
  const auto self = shared_from_this();
  // The model's own token is already cancelled when `Exit` leads here, so the waits follow the
  // life of the scene.
  const CancelToken sceneLife = tableau->Life();
  // `Exit` may have been called inside a payment's mark; popups are touched only from the next
  // frame on.
  co_await Frames::Next(sceneLife);
  tableau->HideAll();
  if (popup) {
    popup->Close();
    co_await popup->HideCompletion();
  }
  const Task<> show = ShowLoot(tower, std::move(claimed));
  const auto isOver = [show] { return show.IsDone(); };
  co_await Frames::Until(isOver, sceneLife);
  show.Forget();

  LeaveTheStage();
  if (tower->IsOver()) {
    DeredIrUravediModel::Exit();
  } else {
    DeredIrUravediIntroPopup::Open(tower, false);
  }
}

void DeredIrUravediGameModel::CheatLootReward(const SingleReward& reward) {
  if (!IsRunning()) return;
  data.LootReward(Resolved(reward));
  Save();
  Services::EventBus().PublishToAll(DeredIrUravediRewardEvent{{}, Resolved(reward)});
}

void DeredIrUravediGameModel::CheatFloorIndex(int32_t index) {
  if (!IsRunning() || popup) return;
  // Only the lower end is bounded. An index at or past the total makes the restarted `Process`
  // skip its loop and finish the climb as done.
  data.floorIndex = std::max(index, 0);
  data.trollIndex = noTroll;
  data.isTrollScat = false;
  Save();
  // The fresh source is in place before the old one is cancelled, so the old loop stops while the
  // restarted one gets a live token.
  std::exchange(cancellation, {}).Cancel();
  Services::EventBus().PublishToAll(DeredIrUravediFloorCompleteEvent{data.floorIndex + 1});
  RestartInTheNextFrame().Forget();
}

Task<> DeredIrUravediGameModel::RestartInTheNextFrame() {
  const auto self = shared_from_this();
  const CancelToken token = cancellation.Token();
  co_await Frames::Next(token);
  co_await Process(token);
}

void DeredIrUravediGameModel::CheatForceReward(const SingleReward& reward) {
  if (!IsRunning()) return;
  const std::vector<FloorEntry> table = Settings::Tower().GetRewards(Floor());
  const auto listed = std::ranges::find(table, reward, &FloorEntry::reward);
  // An entry of the floor's table is taken whole if its reward matches; otherwise a new one is
  // made with just the reward.
  force = Pick{tableau->GetCard(random.Next(4)), listed == table.end() ? FloorEntry{.reward = reward} : *listed};
}

}  // namespace tower
