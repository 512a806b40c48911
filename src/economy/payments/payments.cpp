/*
 * Resolves rewards, checks prices and keeps debts for the features, while the payment service
 * books the items and runs the marks. A grant is resolved and checked before it is paid, so a
 * reward that cannot be claimed fails before its mark runs. Paying a debt takes the same path,
 * with a mark that also strikes the debt off. The service's open amounts, which are not yet in the
 * balances, enter into both the price check and the forecast balance.
 */
#include "economy/payments/payments.h"

#include <map>

#include "base/errors.h"
#include "contracts/economy/inventory_service.h"
#include "contracts/economy/item_kinds.h"
#include "contracts/economy/rewards_service.h"
#include "economy/payments/payment_service.h"
#include "framework/persistence/save_together.h"
#include "telemetry/item_transactions.h"

namespace economy {
namespace {

using rules::InventoryItem;
using Context = rules::ItemTransactionContext;

PaymentService& Payments() {
  return Services::GetService<PaymentService>();
}

// Packs are drawn and shown one by one. Nothing gives more than a few, but a damaged file or answer may say so.
RewardBundle::Items WithFewPacks(RewardBundle::Items items) {
  // The cap holds for one entry and not for the total: 500 packs become 20, while two entries of
  // 15 stay as they are.
  constexpr int64_t mostPacks = 20;
  for (InventoryItem& item : items) {
    if (IsCollectionsCardPack(item.Type) || IsStickerPack(item.Type)) item.Amount = std::min(item.Amount, mostPacks);
  }
  return items;
}

RewardBundle Resolved(const RewardBundle& bundle) {
  RewardBundle resolved = Services::Rewards().ResolveToClaim(bundle);
  // Capping after resolving also covers packs that came out of a chest.
  resolved.Rewards = WithFewPacks(std::move(resolved.Rewards));
  for (const InventoryItem& item : resolved.Rewards) {
    if (!IsClaimableType(item.Type))
      throw base::InvalidOperationError("Cannot claim rewards of type: " + base::TextOf(item.Type));
  }
  return resolved;
}

// Details that are a plain word have no room for the note.
Context NotingReplaced(Context context, const RewardBundle::Items& originals) {
  const std::string details = context.Details.value_or("");
  if (details.empty() || details.starts_with('{')) {
    context.Details = telemetry::AddReplacementsInDetailsIfNeeded(context.Details, originals);
  }
  return context;
}

// An item that stands in for others is booked apart, with their names. Each payment is the mark of the next, so all
// count together.
void PayResolved(PaymentWay way, const RewardBundle& resolved, const Context& context, const Mark& mark) {
  RewardBundle::Items asMeant;
  Mark pay = [&] { Payments().Pay(way, asMeant, context, mark); };
  for (const InventoryItem& item : resolved.Rewards) {
    const RewardBundle::Items originals = resolved.ReplacedRewards.OriginalsReplacedBy(item.Type);
    if (originals.empty()) {
      asMeant.push_back(item);
      continue;
    }
    pay = [way, item, noted = NotingReplaced(context, originals), payTheRest = pay] {
      Payments().Pay(way, {item}, noted, payTheRest);
    };
  }
  pay();
}

// Repeated types are added up: at a balance of 500, two parts of 300 fail at the second, since 600
// is too much. What open payments spend counts as gone, but what they give does not help yet. An
// empty price can be paid.
bool CanAfford(const RewardBundle::Items& price) {
  std::map<rules::ItemType, int64_t> needed;
  for (const InventoryItem& part : price) {
    const IInventoryItem* item = Services::Inventory().GetItem(part.Type);
    if (!item || part.Amount < 0 || part.Amount > INT32_MAX) return false;
    needed[part.Type] += part.Amount;
    if (needed[part.Type] + Payments().OpenAmounts(part.Type).spent > item->RealBalance()) return false;
  }
  return true;
}

// Holds the caller's mark by reference, so the result must run while that mark is alive. As the
// removal is part of the mark, it counts together with the payment.
Mark Settling(const OwedReward& owed, const Mark& mark) {
  return [id = owed.id, &mark] {
    mark();
    Payments().RemoveOwed(id);
  };
}

}  // namespace

RewardBundle Grant(const RewardBundle& bundle, const Context& context, const Mark& mark) {
  RewardBundle resolved = Resolved(bundle);
  PayResolved(PaymentWay::Grant, resolved, context, mark);
  return resolved;
}

Granted GrantToShow(const RewardBundle& bundle, const Context& context, const Mark& mark) {
  Granted granted{Resolved(bundle)};
  // The tickets are taken before the payment, so they already stand when the balances change.
  for (const InventoryItem& item : granted.rewards.Rewards) {
    granted.tickets.emplace_back(Services::Inventory(), item.Type, item.Amount);
  }
  PayResolved(PaymentWay::GrantToShow, granted.rewards, context, mark);
  return granted;
}

void Deposit(const RewardBundle::Items& items, const Context& context, const Mark& mark) {
  Payments().Pay(PaymentWay::Deposit, WithFewPacks(items), context, mark);
}

bool Spend(const RewardBundle::Items& price, const Context& context, const Mark& mark) {
  if (!CanAfford(price)) return false;
  Payments().Pay(PaymentWay::Spend, price, context, mark);
  return true;
}

OwedReward Owe(OwedReward owed, const Mark& mark) {
  framework::SaveTogether([&] {
    mark();
    // The stored debt, with its id, replaces the argument and goes back to the caller. If the mark
    // throws, no debt is added.
    owed = Payments().AddOwed(std::move(owed));
  });
  return owed;
}

std::vector<OwedReward> AllOwed(const std::string& kind) {
  return Payments().AllOwed(kind);
}

std::optional<OwedReward> FindOwed(const std::string& kind) {
  const std::vector<OwedReward> all = AllOwed(kind);
  return all.empty() ? std::nullopt : std::optional(all.front());
}

std::optional<RewardBundle> Grant(const OwedReward& owed, const Mark& mark) {
  // The first hand-out removes the debt in its mark, so a second one with the same id ends here.
  if (!Payments().IsOwed(owed.id)) return std::nullopt;
  return Grant(owed.reward, owed.context, Settling(owed, mark));
}

std::optional<Granted> GrantToShow(const OwedReward& owed, const Mark& mark) {
  if (!Payments().IsOwed(owed.id)) return std::nullopt;
  return GrantToShow(owed.reward, owed.context, Settling(owed, mark));
}

bool Settle(const OwedReward& owed, const Mark& mark) {
  if (!Payments().IsOwed(owed.id)) return false;
  framework::SaveTogether(Settling(owed, mark));
  return true;
}

int64_t BalanceAfterPayments(rules::ItemType type) {
  // With a real balance of 100, and 50 given and 30 spent in open payments, the answer is 120.
  const auto [given, spent] = Payments().OpenAmounts(type);
  return Services::Inventory().Item(type).RealBalance() + given - spent;
}

}  // namespace economy
