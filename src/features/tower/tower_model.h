#pragma once
// The event while it runs: who may enter, what its products are, and what its end does to a climb.

#include "contracts/economy/product.h"
#include "contracts/economy/reward_bundle.h"
#include "features/tower/tower_data.h"
#include "framework/disposables.h"
#include "liveops/liveops_model.h"
#include "rules/economy/item_transaction_context.h"

namespace kit {
class HomeFlow;
}

namespace tower {

class DeredIrUravediGameModel;

inline constexpr char liveopsType[] = "DeredIrUravedi";
inline constexpr char flowPriority[] = "DeredIrUravedi";
inline constexpr char tutorialId[] = "DeredIrUravediTutorialFlow";

// The loot that is opened into a catalog product, in the order of opening.
inline constexpr economy::RewardType chestTypes[] = {
    economy::RewardType::DeredIrUravediJackpot, economy::RewardType::DeredIrUravediChest1,
    economy::RewardType::DeredIrUravediChest2, economy::RewardType::DeredIrUravediChest3};
uint32_t TicketBalance();

class DeredIrUravediModel final : public liveops::LiveopsModel<DeredIrUravediConfig, DeredIrUravediRecord> {
 public:
  using LiveopsModel::LiveopsModel;

  // Null unless one can be entered.
  static std::shared_ptr<DeredIrUravediModel> Running();
  // From the tower's scene to the home screen. Does nothing elsewhere, or while a scene loads.
  static void Exit();

  // Expired, halted or hidden: no climb begins any more.
  bool IsOver() const;
  bool IsGameExist() const;
  // One for each day in UTC.
  bool IsFreeEntry() const;
  base::TimeSpan FreeEntryTimer() const;
  bool CanEnter() const { return IsGameExist() || IsFreeEntry() || TicketBalance() > 0; }
  int32_t GameOrdinal() const { return Record().GameOrdinal(); }
  int32_t FloorTotal() const { return Config().FloorTotal(); }
  const DeredIrUravediConfig::UIConfig& UI() const { return Config().UI(); }

  std::optional<economy::Product> Tickets() const;
  // Both are empty without the product.
  economy::RewardBundle::Items JackpotItems() const;
  economy::RewardBundle::Items GetChestItems(economy::RewardType type) const;

  // Resumes the climb, or else pays for one with the free entry or a ticket, and loads the scene. Does nothing for a
  // player who cannot, or while a scene loads.
  void Enter(bool isTutorial);
  // For a climb that was paid for and never began.
  void ReturnUnusedEntry();
  // The one that is played in the scene just now, if any.
  std::shared_ptr<DeredIrUravediGameModel> Climb() const;

 private:
  base::Task<bool> OnInitialize(base::CancelToken token) override;
  void OnComplete(liveops::LiveopsStatus status) override;
  void OnDestroy() override { subscriptions.Dispose(); }
  void Track(const std::string& eventName) override;

  std::shared_ptr<DeredIrUravediModel> Shared();
  bool CanRun() const;
  // For a moment of the record, with its setter.
  using SetMoment = void (DeredIrUravediRecord::*)(base::UnixTimestamp);
  bool IsBeforeToday(base::UnixTimestamp moment, SetMoment set) const;
  DeredIrUravediGameType PayTheEntry();
  rules::ItemTransactionContext EntryContext() const;
  void SetUpAutoDisplay();
  bool IsAutoDisplayDue() const;

  std::weak_ptr<DeredIrUravediGameModel> climb;
  std::shared_ptr<kit::HomeFlow> autoDisplay;
  framework::CompositeDisposable subscriptions;
};

}  // namespace tower
