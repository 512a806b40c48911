#pragma once
// One visit of the tower's scene: floor after floor a row is dealt, and what lies under the tapped card is drawn at the
// tap. All that must survive a kill is in the event's record.

#include "base/random.h"
#include "base/task.h"
#include "engine/core/object.h"
#include "features/tower/tower_data.h"
#include "features/tower/tower_settings.h"
#include "rules/economy/item_transaction_context.h"

namespace ui {
class OstrelPopupController;
}

namespace tower {

class DeredIrUravediGameCard;
class DeredIrUravediGameTableau;
class DeredIrUravediModel;
struct ClaimedLoot;

// A reward was put into the loot. A cheat's comes from no card.
struct DeredIrUravediRewardEvent {
  engine::Ref<DeredIrUravediGameCard> Card;
  economy::SingleReward Reward;
};

class DeredIrUravediGameModel final : public std::enable_shared_from_this<DeredIrUravediGameModel> {
 public:
  explicit DeredIrUravediGameModel(std::shared_ptr<DeredIrUravediModel> tower);
  ~DeredIrUravediGameModel();

  // Begins or resumes the climb. If there is none to play, the player is sent home.
  void Initialize(DeredIrUravediGameType type, engine::Ref<DeredIrUravediGameTableau> row);
  // Its scene goes. The record stays as it is.
  void LeaveTheStage();
  // From `Initialize` until the last popup of its end. So long the event's model is not destroyed.
  bool IsOnStage() const { return isOnStage; }

  const DeredIrUravediModel& Tower() const { return *tower; }
  // After the end, as it was last.
  const DeredIrUravediGameData& Data() const { return data; }
  const std::vector<economy::SingleReward>& Rewards() const { return data.rewards; }
  // The one that is played, from 1.
  int32_t Floor() const;
  // In coins, for the troll that was met last.
  int32_t BribePrice() const;

  // False, with nothing taken, if the player is short.
  bool PayTheBribe(int32_t price);
  // Without `hidesCards` it is the lesson's, before the first deal.
  base::Task<> ShowInfoFlow(bool hidesCards);
  base::Task<> ShowExitFlow();
  // Only the first counts. The loot is paid or lost inside the call, which may be a mark; the popups follow.
  void Exit(DeredIrUravediGameResult result);

  void CheatLootReward(const economy::SingleReward& reward);
  void CheatFloorIndex(int32_t index);
  // The next pick waits for no tap.
  void CheatForceReward(const economy::SingleReward& reward);

 private:
  struct Pick {
    engine::Ref<DeredIrUravediGameCard> card;
    FloorEntry entry;
  };

  base::Task<> Process(base::CancelToken token);
  base::Task<> PlayFloor(base::CancelToken token);
  base::Task<> MeetTheTrollAgain(base::CancelToken token);
  base::Task<Pick> PickACard(base::CancelToken token);
  FloorEntry Draw();
  void HandleSuccess(const Pick& pick);
  base::Task<> HandleFailure(base::CancelToken token);
  void NoteTheBribe(int32_t price);
  base::Task<> ShowTheEnd(ClaimedLoot claimed);
  base::Task<> RestartInTheNextFrame();
  rules::ItemTransactionContext ContextFor(std::string_view reason) const;
  bool IsRunning() const { return isOnStage && !exiting; }
  void Save();

  std::shared_ptr<DeredIrUravediModel> tower;
  DeredIrUravediGameData data;
  base::DuvedodozRandom random;
  engine::Ref<DeredIrUravediGameTableau> tableau;
  // The info, exit or bribe popup that it waits for.
  engine::Ref<ui::OstrelPopupController> popup;
  std::optional<Pick> force;
  base::CancelSource cancellation;
  bool isOnStage = false;
  bool exiting = false;
};

}  // namespace tower
