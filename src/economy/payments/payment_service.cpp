/*
 * Moves items in and out of the inventory so that a payment, once saved with its mark, is neither
 * lost nor made twice. Pay puts it on the open list and hands it to CarryOut after the save;
 * CarryOutLeftOvers goes through the same CarryOut for what is still open, when the context is
 * ready, the disk has room or the player arrives at home. The journal counts the items that were
 * given, which OpenAmounts relies on too. Owed rewards are a separate list in the same saved data.
 */
#include "economy/payments/payment_service.h"

#include <algorithm>

#include "base/digest.h"
#include "base/type.h"
#include "contracts/economy/item_kinds.h"
#include "contracts/economy/rewards_service.h"
#include "device/full_disk_service.h"
#include "economy/home_events.h"
#include "economy/inventory/grant_journal.h"
#include "economy/prerequisites.h"
#include "framework/persistence/save_together.h"

namespace economy {
namespace {

using rules::InventoryItem;

SerializableRewardBundle ToSaved(const RewardBundle& bundle) {
  SerializableRewardBundle saved{.chestType = bundle.ChestType};
  for (const InventoryItem& item : bundle.Rewards) {
    // Drops empty amounts, so a payment of nothing but zeros has no items, and Pay then just saves
    // the mark.
    if (item.Amount != 0) saved.rewards.emplace_back(item);
  }
  return saved;
}

// A claim replaces these while their event isn't running, and none runs yet when a start completes a payment. But
// whether they are replaced was decided when the payment was made.
bool BelongsToAnActivity(rules::ItemType type) {
  return IsStickerPack(type) || type == rules::ItemType::ZuradiZorodJigsawToken;
}

// Items of an activity go straight into the inventory instead of through Claim. When they are
// shown later, the real balance alone is raised, and the visualized one waits.
void Give(const InventoryItem& item, const rules::ItemTransactionContext& context, bool isShownLater) {
  if (!BelongsToAnActivity(item.Type)) {
    Services::Rewards().Claim(RewardBundle::CreateSingleItemBundle(item), context, isShownLater);
  } else if (isShownLater) {
    Services::Inventory().Item(item.Type).RealBalanceAdd(item.Amount, context);
  } else {
    Services::Inventory().Item(item.Type).Add(item.Amount, context);
  }
}

void Move(PaymentWay way, const InventoryItem& item, const rules::ItemTransactionContext& context) {
  switch (way) {
    case PaymentWay::Grant:
    case PaymentWay::GrantToShow:
      return Give(item, context, way == PaymentWay::GrantToShow);
    case PaymentWay::Deposit:
      return Services::Inventory().Item(item.Type).RealBalanceAdd(item.Amount, context);
    case PaymentWay::Spend:
      return Services::Inventory().Item(item.Type).Remove(item.Amount, context);
  }
}

}  // namespace

DESCRIBE(SavedContext) {
  type.FIELD(TxnRef).FIELD(TransactionType).FIELD(GameRoundId).FIELD(Feature).FIELD(FeatureDetails).FIELD(Progression);
  type.FIELD(Details).FIELD(ProductId).FIELD(ProductVersionId).FIELD(ProductResolveIdHash);
}

DESCRIBE(OpenPayment) {
  type.FIELD(reference).FIELD(way).FIELD(items).FIELD(context);
}

DESCRIBE(SavedOwedReward) {
  type.FIELD(id).FIELD(kind).FIELD(reward).FIELD(context).FIELD(details);
}

DESCRIBE(PaymentsData) {
  type.FIELD(open).FIELD(owed).FIELD(lastOwedId);
}

base::Routine PaymentService::Initialize() {
  co_yield Ready(journal);
  subscriptions += bus.Listen<framework::ContextInitializationFinished>([this] { CarryOutLeftOvers(); });
  subscriptions += bus.Listen<device::DiskHasRoomEvent>([this] { CarryOutLeftOvers(); });
  subscriptions += OnArrivalAtHome(bus, [this] { CarryOutLeftOvers(); });
  isInitialized = true;
}

void PaymentService::Pay(PaymentWay way, const RewardBundle::Items& items, const Context& context, const Mark& mark) {
  if (!journal.IsInitialized())
    throw base::InvalidOperationError("Nothing can be paid before the PaymentService is ready.");
  // The fresh reference keeps two payments with equal items and context apart, in the open list
  // and in the journal.
  const OpenPayment payment{base::NewGuid(), way, ToSaved(RewardBundle::CreateItemBundle(items)), {context}};
  const auto isThisOne = [&payment](const OpenPayment& other) { return other.reference == payment.reference; };
  if (payment.items.rewards.empty()) return framework::SaveTogether(mark);
  framework::SaveTogether([&] {
    // Noted before the mark runs, so that a second price inside it is not paid from the same coins.
    saved.Modify([&](PaymentsData& data) { data.open.push_back(payment); });
    // If the mark throws, this takes the payment off the list again, so that nothing is paid for a
    // step that did not happen. Once the mark has run, Detach lets the entry stay.
    base::Subscription withdrawal(
        [&] { saved.Modify([&](PaymentsData& data) { std::erase_if(data.open, isThisOne); }); });
    mark();
    withdrawal.Detach();
    // The payment is captured by value, since the local one may be gone when this runs.
    framework::AfterSaving([this, payment] { CarryOut(payment); });
  });
}

bool PaymentService::IsOpen(const OpenPayment& payment) const {
  return std::ranges::count(saved.Value().open, payment.reference, &OpenPayment::reference) > 0;
}

bool PaymentService::CarryOut(const OpenPayment& payment) {
  // A payment may have been carried out already by another trigger while the caller held its copy;
  // that counts as done.
  if (!IsOpen(payment)) return true;
  const auto move = [&payment](const InventoryItem& item) { Move(payment.way, item, payment.context); };
  if (!journal.GrantOnce(payment.reference, payment.items.ToBundle().Rewards, move)) return false;
  // The order matters: the payment leaves the open list before the journal forgets it. The other
  // way round, a run that ended between the two steps would leave it open with no count of its
  // items, and the next run would give them again.
  saved.Modify([&payment](PaymentsData& data) {
    std::erase_if(data.open, [&](const OpenPayment& other) { return other.reference == payment.reference; });
  });
  journal.Forget(payment.reference);
  return true;
}

// Nobody is going to show these, so their shown balances don't wait.
void PaymentService::CarryOutLeftOvers() {
  // Goes through a copy, because CarryOut erases from the saved list. One that is refused does not
  // hold up the rest.
  for (const OpenPayment& payment : std::vector(saved.Value().open)) {
    if (!CarryOut(payment)) continue;
    for (const SerializableItemWithQuantity& moved : payment.items.rewards) {
      if (IInventoryItem* item = Services::Inventory().GetItem(moved.type)) item->SyncRealAndVisualizedBalance();
    }
  }
}

PaymentService::Amounts PaymentService::OpenAmounts(rules::ItemType type) const {
  Amounts amounts;
  for (const OpenPayment& payment : saved.Value().open) {
    int64_t& amount = payment.way == PaymentWay::Spend ? amounts.spent : amounts.given;
    const auto& items = payment.items.rewards;
    // Starts behind the items that the journal has already counted: with three items and two
    // given, just the third is still open.
    for (int32_t index = journal.ItemsGiven(payment.reference); index < std::ssize(items); ++index) {
      if (items[index].type == type) amount += items[index].quantity;
    }
  }
  return amounts;
}

OwedReward PaymentService::AddOwed(OwedReward owed) {
  saved.Modify([&owed](PaymentsData& data) {
    // The counter is saved together with the reward and is not lowered by RemoveOwed, so an id is
    // not used again. The first one is 1.
    owed.id = ++data.lastOwedId;
    data.owed.push_back({owed.id, owed.kind, ToSaved(owed.reward), {owed.context}, owed.details});
  });
  return owed;
}

std::vector<OwedReward> PaymentService::AllOwed(const std::string& kind) const {
  std::vector<OwedReward> found;
  for (const SavedOwedReward& owed : saved.Value().owed) {
    if (owed.kind == kind) found.push_back({owed.kind, owed.reward.ToBundle(), owed.context, owed.details, owed.id});
  }
  return found;
}

bool PaymentService::IsOwed(int64_t id) const {
  return std::ranges::count(saved.Value().owed, id, &SavedOwedReward::id) > 0;
}

void PaymentService::RemoveOwed(int64_t id) {
  saved.Modify(
      [id](PaymentsData& data) { std::erase_if(data.owed, [id](const auto& owed) { return owed.id == id; }); });
}

}  // namespace economy
