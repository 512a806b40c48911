/*
 * Adds a console group whose buttons put the collection into states that take long to reach by
 * playing. The buttons are declared once, and each calls a static method that looks up the current
 * model when pressed, if it needs one. Completing a set or the whole collection goes through
 * Obtain, which writes the record and tells the views, and only then are the rewards claimed.
 */
#include "features/stickers/sticker_cheats.h"

#include "contracts/economy/inventory_service.h"
#include "economy/inventory/transaction_contexts.h"
#include "features/stickers/screens/debug_popup.h"
#include "features/stickers/sticker_flows.h"
#include "framework/console/command_set.h"
#include "liveops/activity_service.h"
#include "liveops/liveops_persister.h"
#include "rewards/popup/claim_and_show.h"

namespace stickers {
namespace {

using Cheats = StickerCollectionCheats;
using economy::TransactionContext;

// All stickers are recorded before the single event goes out, because the views answer it by
// reading the model again. Without onlyMissing, stickers already held are added once more.
void Obtain(StickerCollectionModel& model, const StickerSet& set, bool onlyMissing) {
  Stickers added;
  for (const Sticker& sticker : set.stickers) {
    if (onlyMissing && model.IsStickerObtained(sticker)) continue;
    model.Record().AddSticker(sticker.reference);
    added.push_back(&sticker);
  }
  Services::EventBus().Publish(StickerCollectionObtainedEvent{added});
}

void Declare(framework::Declarations& add) {
  add.Group("Stickers");
  add.Button("Simulate Drops", Cheats::ShowDebug).ClosesConsole();
  for (const economy::RewardType pack : packTypes) {
    // Captures the pack by value, since the loop's variable is gone by the time the button is
    // pressed.
    const auto open = [pack] { Cheats::OpenPack(pack); };
    add.Button("Open " + base::TextOf(pack), open).ClosesConsole();
  }
  add.Button("Complete Set", Cheats::CompleteSet).ClosesConsole();
  add.Button("Complete Collection", Cheats::CompleteCollection).ClosesConsole();
  add.Button("Clear Collection", Cheats::ClearCollection);
  add.Button("Add Tokens", Cheats::AddTokens);
  add.Button("Reset Event", Cheats::ResetEvent).ClosesConsole();
  add.Button("End Event", Cheats::DeactivateModel).ClosesConsole();
}

const framework::CommandSet cheats("StickerCollectionCheats", framework::CommandScope::Home, Declare);

}  // namespace

void Cheats::ShowDebug() {
  if (const Model model = StickerCollectionModel::Current()) StickerCollectionDebugPopup::Open(model);
}

// Grants one pack through the usual claiming, marked as a cheat, and doesn't look for a model
// itself.
void Cheats::OpenPack(economy::RewardType pack) {
  const auto bundle = economy::RewardBundle::CreateSingleItemBundle({economy::ToItemType(pack), 1});
  rewards::ClaimAndShow(gameFeature, bundle, TransactionContext::CreateCheatsContext(), economy::noMark,
                        {.singleReward = true});
}

void Cheats::CompleteSet() {
  const Model model = StickerCollectionModel::Current();
  if (!model) return;
  // Takes the first unfinished set in the collection's order. If all are complete, nothing is
  // added and only the claim below runs.
  const auto open = std::ranges::find_if(model->Collection(), [&](auto& set) { return !model->IsSetComplete(set); });
  if (open != model->Collection().end()) Obtain(*model, *open, true);
  ClaimRewards(model).Forget();
}

void Cheats::CompleteCollection() {
  const Model model = StickerCollectionModel::Current();
  if (!model) return;
  for (const StickerSet& set : model->Collection()) Obtain(*model, set, false);
  // Claimed after the loop, when every set is on record. Forget means that nobody waits for the
  // routine.
  ClaimRewards(model).Forget();
}

void Cheats::ClearCollection() {
  if (const Model model = StickerCollectionModel::Current()) model->Record().Clear();
}

// The model is disabled before its saved data is reset, and the fetch comes last, so that it
// starts from the cleared state. The reset and the fetch happen even without a model.
void Cheats::ResetEvent() {
  if (const Model model = StickerCollectionModel::Current()) model->Disable();
  Services::LiveopsPersister().Reset("StickerCollectionData");
  Services::Activities().Fetch(true);
}

void Cheats::AddTokens() {
  economy::Deposit({{rules::ItemType::StickerToken, 1000}}, TransactionContext::CreateCheatsContext(), economy::noMark);
  // The token view follows the visualized balance, so it's brought level with the real one here,
  // as no tokens fly in to do it.
  Services::Inventory().GetStickerTokens().SyncRealAndVisualizedBalance();
}

void Cheats::DeactivateModel() {
  if (const Model model = StickerCollectionModel::Current()) model->Deactivate();
}

}  // namespace stickers
