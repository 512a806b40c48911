#pragma once

#include "app/testing/scripted_player.h"
#include "engine/testing/finger.h"
#include "features/tower/climb.h"
#include "features/tower/scene/climb_popups.h"
#include "features/tower/scene/tableau.h"
#include "features/tower/tower_model.h"
#include "features/tower/tower_popups.h"
#include "liveops/liveops_service.h"

namespace tower {

// The first day of an occurrence.
inline const base::DateTime towerDay = base::DateTime::Utc(2026, 1, 12, 12);
inline const economy::SingleReward troll{economy::RewardType::None, 0};

// Null outside a climb.
inline std::shared_ptr<DeredIrUravediGameModel> CurrentClimb() {
  const auto tower = Services::Liveops().GetModel<DeredIrUravediModel>();
  return tower ? tower->Climb() : nullptr;
}

template <class Player>
class TowerVisit : public Player {
 public:
  std::vector<std::string> features{"tower"};

  // The intro, or else the lesson, then comes by itself.
  void Arrive(std::vector<std::string> lessons = {}) {
    this->StartAtHome(52, {.features = features,
                           .activities = {liveopsType},
                           .lessons = std::move(lessons),
                           .date = towerDay,
                           .coins = 10'000});
    WaitForTheEvent();
  }
  static void WaitForTheEvent() {
    Player::Await("the tower", [] { return DeredIrUravediModel::Running() != nullptr; });
  }
  static void Enter() {
    Player::Tap("EnterButton");
    WaitForTheRow();
  }
  static void WaitForTheRow() {
    Player::AwaitOnScreen("for a row of cards",
                          [] { return Player::CanTap("Tableau/Card1") || Player::CanTap("Tableau/Card2"); });
  }
  // Until the next row lies, or the troll asks.
  static void Find(const economy::SingleReward& reward) {
    CurrentClimb()->CheatForceReward(reward);
    Player::Step(2);
    if (reward == troll) return Player::AwaitOnScreen("for the troll", [] { return Player::CanTap("RejectButton"); });
    WaitForTheRow();
  }
  static void Leave() {
    Player::Tap("ExitButton");
    Player::Tap("TowerExitPopup/AcceptButton");
  }
  // Taps every reward away, until the intro or the home screen is there.
  static void CollectTheLoot() {
    Player::AwaitOnScreen("for the end of the loot", [] {
      if (Player::template SeesPopup<DeredIrUravediIntroPopup>() || Player::IsAtHome()) return true;
      if (ui::PopupManager::Instance().HasActivePopups()) engine::Finger::Tap(engine::Vec2(20));
      return false;
    });
  }
};

}  // namespace tower
