#include "app/testing/scripted_player.h"
#include "economy/payments/payments.h"
#include "engine/testing/gallery.h"
#include "features/quests/quests_service.h"

namespace quests {
namespace {

class Quester : public app::ScriptedPlayer {
 public:
  void StartHaving(int32_t collected) {
    StartAtHome(24, {.features = {"quests"}});
    QuestsService& quests = Services::Quests();
    quests.TrackCollection(collected);
    while (quests.IsMilestoneRewardDue()) {
      quests.GrantMilestoneReward();
      quests.OnMilestoneRewardsHandedOut();
    }
    Run(1);
  }
};

GALLERY(Quester, quests_widget) {
  StartHaving(63);
}

GALLERY(Quester, quests_widget_completed) {
  StartHaving(200);
}

GALLERY(Quester, quests_popup) {
  StartHaving(63);
  Tap("QuestsWidget/Dish");
}

GALLERY(Quester, quests_counter) {
  StartInLevel(31, {.features = {"quests"}});
  for (int move = 0; move < 4; ++move) PlayAMove();
}

}  // namespace
}  // namespace quests
