// Where the dice board shows itself in the rest of the game.

#include "base/json_text.h"
#include "contracts/economy/inventory_service.h"
#include "contracts/levels/level_progression_service.h"
#include "device/reminders/reminder.h"
#include "economy/inventory/transaction_contexts.h"
#include "engine/core/registry.h"
#include "features/dice/dice_scene.h"
#include "features/dice/dice_service.h"
#include "framework/console/command_set.h"
#include "framework/context/registration.h"
#include "kit/home/home_widget.h"
#include "kit/home_button.h"
#include "rewards/play/stake_icon.h"
#include "scenes/scene_manager.h"

namespace dice {

using rules::ItemType;
using scenes::OSceneManager;

// The board's button on the home screen. It has no look to show without an event or once the
// player has finished the current one. A press starts a routine that loads the scene as soon as
// nothing holds it back.
class DiceRollButtonController final : public kit::HomeButton {
 private:
  // This is the balance that the counter in the scene shows too, so both agree while dice are
  // still on their way.
  static uint32_t ShownDice() { return Services::Inventory().Item(ItemType::Dices).VisualizedBalance(); }

  std::optional<Look> CurrentLook() const override {
    const DiceRollService& game = Services::DiceRoll();
    if (game.EventId() < 1 || game.FinishedCurrentEvent()) return {};
    return Look{.timeLeft = game.TimeLeft(), .count = ShownDice()};
  }

  base::OptionalText TrackingDetails() const override {
    base::JsonObjectBuilder details;
    details.Add("event_id", Services::DiceRoll().EventId());
    details.Add("level_ordinal", base::TextOf(Services::LevelProgression().LevelOrdinal()));
    return details.AddBare("badge", ShownDice() > 0 ? "true" : "false").ToString();
  }

  void OnPressed() override {
    // Further presses during the wait start no second routine.
    if (!loading.IsRunning()) loading = Start(LoadTheScene());
  }

  // The tutorial sets DelayLoadDiceRollScene while it leads the player here, so the press counts
  // at once but the scene loads after the highlight has gone.
  static base::Routine LoadTheScene() {
    while (Services::DiceRoll().DelayLoadDiceRollScene) co_yield base::nextFrame;
    // The player may be on the way into a level by now.
    if (!OSceneManager::IsLoadingSceneInProgress()) OSceneManager::LoadScene(scenes::OstrelScene::DiceRoll);
  }

  engine::RoutineHandle loading;
};
COMPONENT(DiceRollButtonController);

namespace {

using economy::RewardType;
using economy::TransactionContext;

constexpr int32_t cheatedDice = 10;

const framework::ServiceGroup services("dice", [](framework::Registration& game) {
  game.Add<DiceRollService>(game.Saved<DiceRollUserData>(), Settings::DiceRollSettings(),
                            game.Get<base::ITimeProvider>());
});

const kit::HomeWidget button(kit::HomePlace::DiceRoll, "dice/dice_button");

// Dice are offered as a stake icon just while the event runs. Otherwise the answer is empty.
const rewards::StakeIcon icon(rewards::StakeIconOrder::Dice, []() -> std::optional<RewardType> {
  return Services::DiceRoll().IsRunning() ? std::optional(RewardType::Dices) : std::nullopt;
});

const device::Reminder reminder(device::ReminderOrder::Dice, [](device::IReminderPlan& plan) {
  const DiceRollService& game = Services::DiceRoll();
  // A player who hasn't unlocked the board gets no reminder of it.
  if (!game.IsUnlocked()) return;
  kit::PlanReminder(plan, "LocalNotifications.Events.DiceGame", game.Schedule(), game.IsRunning());
});

void ReloadScene() {
  // The board reads its state from the service when it opens, so a cheat used there needs a reload
  // to show. Elsewhere this does nothing.
  if (DiceRollSceneRoot::Current()) OSceneManager::LoadScene(scenes::OstrelScene::DiceRoll);
}

void SetLap(int32_t lap) {
  Services::DiceRoll().CheatSetLap(lap);
  ReloadScene();
}

void SetTile(int32_t tile) {
  Services::DiceRoll().SetTile(tile);
  ReloadScene();
}

// Sets the lap count to `lapsShort` before the next milestone. If that one is at lap 5, then 1
// leads to lap 4 and 0 to lap 5.
void GoToTheNextMilestone(int32_t lapsShort) {
  const auto next = Settings::DiceRollSettings().NextMilestone(Services::DiceRoll().Laps());
  // Past the last milestone there is no next one, so the laps stay as they are and just the reload
  // follows.
  if (next) Services::DiceRoll().CheatSetLap(*next - lapsShort);
  ReloadScene();
}

void FinishAllMilestones() {
  const std::vector<int32_t>& milestones = Settings::DiceRollSettings().milestones;
  // The check is needed because back() on an empty vector is undefined.
  if (!milestones.empty()) SetLap(milestones.back());
}

void ResetProgress() {
  // Calls the service directly instead of SetLap, so that the scene is reloaded once, by SetTile,
  // after both values are set.
  Services::DiceRoll().CheatSetLap(0);
  SetTile(1);
}

void AddDice() {
  Services::Inventory().Item(ItemType::Dices).Add(cheatedDice, TransactionContext::CreateCheatsContext());
}

void ResetDice() {
  // SetBalance takes the address of the context, so it needs a named variable that outlives the
  // call.
  const auto context = TransactionContext::CreateCheatsContext();
  Services::Inventory().Item(ItemType::Dices).SetBalance(0, &context);
}

const framework::CommandSet cheats("DiceRollCheats", framework::CommandScope::Everywhere, [](auto& add) {
  add.refusalSuffix = " in DiceRoll scene";
  add.Group("Dice Board");
  add.Button("Reload Scene", &ReloadScene).Guarded("ReloadScene");
  add.Button("Add Dice", &AddDice).Guarded("AddDice");
  add.Button("Reset Dice", &ResetDice).Guarded("ResetDice");
  add.Button("Move To Last Tile", [] { SetTile(numTiles); }).Guarded("MoveToLastTile");
  add.Button("Finish Lap", [] { SetLap(Services::DiceRoll().Laps() + 1); }).Guarded("FinishLap");
  // Leaves one lap to go, so that the next pass over the goal plays the whole milestone.
  add.Button("Finish Penultimate Lap", [] { GoToTheNextMilestone(1); }).Guarded("FinishPenultimateLap");
  add.Button("Finish Milestone", [] { GoToTheNextMilestone(0); }).Guarded("FinishMilestone");
  add.Button("Finish All Milestones", &FinishAllMilestones).Guarded("FinishAllMilestones");
  add.Button("Reset Progress", &ResetProgress).Guarded("ResetProgress");
  add.Button("Restart Event", [] { Services::DiceRoll().CheatRestartEvent(); }).Guarded("RestartEvent");
});

}  // namespace
}  // namespace dice
