/*
 * Poses the home widget and the popups of the daily tasks for the gallery, all from the same
 * half-played day. StartHalfwayThrough writes the tier and progress straight into the record and
 * then claims through the service, and each entry goes on from there to its own screen.
 */
#include "app/testing/scripted_player.h"
#include "engine/testing/gallery.h"
#include "features/daily_tasks/daily_tasks_popup.h"
#include "features/daily_tasks/testing/decks.h"

namespace daily_tasks {
namespace {

using enum TaskVariant;

class Worker : public app::ScriptedPlayer {
 public:
  // With a deck in each of the three states.
  void StartHalfwayThrough(DailyTaskTier tier) {
    StartAtHome(60, {.features = {"daily_tasks"}});
    DealDecks({EarnCoins, WinFirstTry, ClearBlackCards});
    // Must come before the claims, which depend on the tier and on the progress.
    Services::DailyTasks().Tamper([tier](DailyTasksUserData& data) {
      data.ActiveCycle->currentTier = tier;
      data.ActiveCycle->decks[0].cumulativeProgress = 420;
      data.ActiveCycle->decks[1].cumulativeProgress = 8;
      data.ActiveCycle->decks[2].cumulativeProgress = 200;
    });
    // One level per call: deck 0 is left unclaimed, deck 1 gives one and deck 2 gives three.
    for (const size_t deck : {1u, 2u, 2u, 2u}) Services::DailyTasks().ClaimTask(deck);
  }
};

GALLERY(Worker, daily_tasks_widget) {
  StartHalfwayThrough(DailyTaskTier::Basic);
}

GALLERY(Worker, daily_tasks) {
  StartHalfwayThrough(DailyTaskTier::Basic);
  Tap("DailyTasksWidget/Dish");
}

GALLERY(Worker, daily_tasks_golden) {
  StartHalfwayThrough(DailyTaskTier::Gold);
  Tap("DailyTasksWidget/Dish");
}

GALLERY(Worker, daily_tasks_info) {
  StartHalfwayThrough(DailyTaskTier::Basic);
  Tap("DailyTasksWidget/Dish");
  Tap("InfoButton");
}

GALLERY(Worker, daily_tasks_transition) {
  StartHalfwayThrough(DailyTaskTier::Basic);
  // Opened directly, since the popup itself opens it only for a finished tier.
  ui::PopupManager::Instance().Open<DailyTasksTransitionPopup>();
}

}  // namespace
}  // namespace daily_tasks
