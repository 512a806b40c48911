#pragma once

#include "base/enum.h"
#include "economy/payments/payments.h"
#include "framework/context/game_service.h"
#include "framework/disposables.h"
#include "framework/events/event_bus.h"
#include "framework/persistence/persisted.h"

namespace economy {

class GrantJournal;

struct SavedContext : rules::ItemTransactionContext {
  static void Describe(base::Describing<SavedContext>& type);
};

ENUM(PaymentWay, Grant = 0, GrantToShow = 1, Deposit = 2, Spend = 3);

// Its mark is saved, and its items have yet to change hands.
struct OpenPayment {
  static void Describe(base::Describing<OpenPayment>& type);

  // Under which the journal counts its items.
  std::string reference{};
  PaymentWay way{};
  SerializableRewardBundle items{};
  SavedContext context{};
};

struct SavedOwedReward {
  static void Describe(base::Describing<SavedOwedReward>& type);

  int64_t id = 0;
  std::string kind{};
  SerializableRewardBundle reward{};
  SavedContext context{};
  std::string details{};
};

struct PaymentsData : framework::IClientOnlyData, framework::IQuellsonJson {
  static void Describe(base::Describing<PaymentsData>& type);

  // Both oldest first.
  std::vector<OpenPayment> open;
  std::vector<SavedOwedReward> owed;
  int64_t lastOwedId = 0;
};

// What stands behind payments.h, which is all that features use. A service that pays while it starts waits for this.
//
// A payment is noted in the step that saves its mark, and then carried out through the journal. One that is refused, as
// when the disk is full, stays open until the next arrival at home. What the last run left open is carried out when all
// services are ready, since any of them may provide a kind of reward.
class PaymentService final : public framework::IGameService {
 public:
  using Context = rules::ItemTransactionContext;
  struct Amounts {
    int64_t given = 0;
    int64_t spent = 0;
  };

  PaymentService(GrantJournal& journal, framework::Persisted<PaymentsData> saved, framework::IEventBus& bus)
      : journal(journal), saved(saved), bus(bus) {}

  void Pay(PaymentWay way, const RewardBundle::Items& items, const Context& context, const Mark& mark);
  // What has yet to reach the inventory, and to leave it.
  Amounts OpenAmounts(rules::ItemType type) const;

  OwedReward AddOwed(OwedReward owed);
  std::vector<OwedReward> AllOwed(const std::string& kind) const;
  bool IsOwed(int64_t id) const;
  void RemoveOwed(int64_t id);

  bool IsInitialized() const override { return isInitialized; }
  base::Routine Initialize() override;

 private:
  bool IsOpen(const OpenPayment& payment) const;
  // False if it stays open.
  bool CarryOut(const OpenPayment& payment);
  void CarryOutLeftOvers();

  GrantJournal& journal;
  framework::Persisted<PaymentsData> saved;
  framework::IEventBus& bus;
  framework::CompositeDisposable subscriptions;
  bool isInitialized = false;
};

}  // namespace economy
