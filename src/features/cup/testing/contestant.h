#pragma once

#include "app/testing/scripted_player.h"
#include "engine/drawing/screen.h"
#include "engine/testing/finger.h"
#include "features/cup/screens/reward_popups.h"
#include "features/cup/screens/stage_popups.h"
#include "features/profile/player_name_service.h"
#include "kit/home/home_screen.h"

namespace cup {

// What a story or a gallery entry does in the shipped cup whose first day is 5 January 2026.
template <class Player>
class Contestant : public Player {
 public:
  static RavUriroTournamentModel& Model() { return *RavUriroTournamentModel::CurrentModel(); }
  static std::string StageName() { return Model().Cup().CurrentStage()->Name; }
  static bool ShowsTheButton() { return kit::HomeScreen::Current()->Shows(kit::HomePlace::Cup); }
  static base::DateTime Day(int day, int hour = 12, int minute = 0) {
    return base::DateTime::Utc(2026, 1, 4 + day, hour, minute);
  }

  // Until the invitation stands.
  void Arrive(std::vector<std::string> lessons = {}) {
    this->StartAtHome(62,
                      {.features = {"cup"}, .activities = {"RavUriroTournament"}, .lessons = lessons, .date = Day(1)});
    this->template WaitForPopup<RavUriroTournamentTournamentBeginsPopup>();
  }

  // Until the home screen is free again.
  void Join() {
    Arrive();
    AcceptWithAName();
    Close<RavUriroTournamentMainPopup>();
    this->Run(1);
  }

  // The invitation comes a second time, for one who has joined.
  static void AcceptWithAName() {
    Finish(Services::PlayerName().SetPlayerName("Pip"));
    Close<RavUriroTournamentTournamentBeginsPopup>();
    Close<RavUriroTournamentTournamentBeginsPopup>();
  }

  template <class Answer>
  static void Finish(const base::Task<Answer>& call) {
    Player::Await("the server", [&] { return call.IsDone(); });
    call.Result();
  }
  static void Score(int32_t tokens) { Finish(Model().PostScoreAsync(tokens)); }

  template <class Popup>
  static void Close() {
    const auto popup = Player::template WaitForPopup<Popup>();
    Player::Tap("CloseButton");
    Player::Await("it to close", [&] { return !popup; });
  }

  // The stage's result is up when this returns.
  void SkipToTheResult() {
    this->PassTimeUntil(Model().Cup().EndOfCooldown(*Model().Cup().CurrentStage()).AddMinutes(1));
    this->template WaitForPopup<RavUriroTournamentStageEndedPopup>();
  }

  // From the result, through the reward if there is one, until the server has moved the player on.
  static void TakeTheReward() {
    Close<RavUriroTournamentStageEndedPopup>();
    Player::Await("the reward to be taken", [] {
      return HasOpenedTheReward() && (!Model().IsMetaFlowComingOrRunning() || Player::template SeesPopup<CupPopup>());
    });
  }
  static bool HasOpenedTheReward() {
    if (!Player::template SeesPopup<RavUriroTournamentRewardPopup>()) return true;
    if (!Player::TapIfThere("CupRewardPopup/ClaimButton")) engine::Finger::Tap(engine::Screen::Size() / 2.0f);
    return false;
  }

  // To the middle of the next stage, and past its popups.
  void BeginTheNextStage() {
    const CupStagePtr stage = Model().Cup().CurrentStage();
    this->PassTimeUntil(stage->ActivePeriod.Start.AddHours(10));
    if (stage->IsSecondChance()) {
      Close<RavUriroTournamentSecondChancePopup>();
    } else {
      Close<RavUriroTournamentStageStartsPopup>();
    }
    Close<RavUriroTournamentMainPopup>();
  }

  void EndTheStageWith(int32_t tokens) {
    Score(tokens);
    SkipToTheResult();
    TakeTheReward();
  }

  void WinUntil(const std::string& stageName) {
    while (StageName() != stageName) {
      EndTheStageWith(winningTokens);
      BeginTheNextStage();
    }
  }

  // More than any made-up player has.
  static constexpr int32_t winningTokens = 5000;
};

}  // namespace cup
