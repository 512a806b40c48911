/*
 * Plays a scripted player into the cup's screens, one gallery entry for each state worth looking
 * at. Most entries join the real flow, score, let time pass and wait for a popup to come up as it
 * would in the game. Where that would take too long, JoinTheTestCup gives the running model a
 * mocked server that already stands at a chosen day. The order of the steps matters, since the
 * model decides what to show from its stage records, the clock and the server's last answer.
 */
#include "contracts/devtools/play_mode.h"
#include "engine/testing/gallery.h"
#include "features/cup/testing/contestant.h"
#include "features/cup/testing/mocked_cup_api.h"

namespace cup {
namespace {

class CupGuest : public Contestant<app::ScriptedPlayer> {
 public:
  // Null if no cup model is current, so it is used after the player has joined.
  static ModelPtr Running() { return RavUriroTournamentModel::CurrentModel(); }

  // Far into the test cup, without playing there.
  void JoinTheTestCup(RavUriroTournamentTestSettings settings) {
    // Joining first provides the model that is given another API below.
    Join();
    // Records of the cup just joined would otherwise count as unpaid stages, and a result could
    // come up before the wanted screen.
    Model().Record().SetStageRecords({});
    settings.ravUriroMockedCupJson = TestCupJson();
    // The switch is on only while the API is created, so that nothing made later is affected by
    // it.
    devtools::CustomPlayModeSettings::UseCustomPlayModeInitializer = true;
    auto api = MockedCupApi::CreateFromCustomPlayData(settings);
    devtools::CustomPlayModeSettings::UseCustomPlayModeInitializer = false;
    // A second Init replaces the cup, the rewards and the token collection, and works out the
    // player's status anew from the mocked data.
    Finish(Model().Init(std::move(api)));
  }
  // Needs a player who has joined, whereas EndTheFinalsWith joins by itself.
  void ShowTheStandingsWith(int32_t tokens) {
    Score(tokens);
    PassTime(base::TimeSpan::FromHours(8));
    Tap("CupButton/Dish");
    WaitForPopup<RavUriroTournamentMainPopup>();
  }
  void EndTheFinalsWith(int32_t tokens) {
    Join();
    WinUntil("Finals");
    Score(tokens);
    SkipToTheResult();
  }
};

GALLERY(CupGuest, invitation) {
  Arrive();
}

GALLERY(CupGuest, invitation_with_its_lesson) {
  Arrive({"RavUriroTournamentTutorialTournamentBegins"});
}

GALLERY(CupGuest, name) {
  Arrive();
  Tap("CupBeginsPopup/DoneButton");
}

// The same popup type comes twice: the invitation is closed once a name is set, and the one waited
// for is its successor.
GALLERY(CupGuest, welcome) {
  Arrive();
  Finish(Services::PlayerName().SetPlayerName("Pip"));
  Close<RavUriroTournamentTournamentBeginsPopup>();
  WaitForPopup<RavUriroTournamentTournamentBeginsPopup>();
}

GALLERY(CupGuest, button_while_playing) {
  Join();
}

GALLERY(CupGuest, standings_with_their_lesson) {
  Arrive({"RavUriroTournamentTutorialLeaderboard"});
  AcceptWithAName();
  WaitForPopup<RavUriroTournamentMainPopup>();
}

GALLERY(CupGuest, tokens_of_a_win) {
  Join();
  JumpIntoLevel(62);
  PlayToTheWin();
  Await("the win popup", [] { return CanTap("CollectButton"); });
}

// The moves come first so that there can be tokens to lose: with fewer than 1, LossOf reports
// nothing.
GALLERY(CupGuest, tokens_at_stake) {
  Join();
  JumpIntoLevel(62);
  for (int move = 0; move < 8; ++move) PlayAMove();
  ChooseFromTheMenu("EndGame");
}

GALLERY(CupGuest, qualifying) {
  Join();
  ShowTheStandingsWith(720);
}

// Ending the first stage with no tokens leads into the second chance, where the player now scores.
GALLERY(CupGuest, in_danger_in_a_second_chance) {
  Join();
  EndTheStageWith(0);
  BeginTheNextStage();
  ShowTheStandingsWith(700);
}

GALLERY(CupGuest, finals) {
  Join();
  WinUntil("Finals");
  ShowTheStandingsWith(2900);
}

GALLERY(CupGuest, rules) {
  Join();
  RavUriroTournamentInfoPopup::Open(Running());
}

// Opens the popup directly instead of waiting for the flow, so only the model has to be in the
// right state.
GALLERY(CupGuest, stage_starts) {
  JoinTheTestCup({.ravUriroProgress = {.Day = 10}});
  RavUriroTournamentStageStartsPopup::Open(Running());
}

GALLERY(CupGuest, break_day) {
  JoinTheTestCup({.ravUriroProgress = {.Day = 20, .Hour = 12}});
  Tap("CupButton/Dish");
}

GALLERY(CupGuest, second_chance_soon) {
  JoinTheTestCup({.ravUriroProgress = {.Day = 4, .Hour = 10}});
  Tap("CupButton/Dish");
}

GALLERY(CupGuest, cooldown) {
  Join();
  PassTimeUntil(Day(2, 23));
  WaitForPopup<RavUriroTournamentStageEndedCooldownPopup>();
}

GALLERY(CupGuest, qualified) {
  Join();
  Score(2000);
  SkipToTheResult();
}

GALLERY(CupGuest, reward_of_one_who_is_through) {
  Join();
  Score(winningTokens);
  SkipToTheResult();
  Close<RavUriroTournamentStageEndedPopup>();
  Run(2);
}

GALLERY(CupGuest, not_qualified) {
  Join();
  Score(1200);
  SkipToTheResult();
}

// Two stages in a row without tokens: the first leads to the second chance, the second puts the
// player out.
GALLERY(CupGuest, reward_of_one_who_is_out) {
  Join();
  EndTheStageWith(0);
  BeginTheNextStage();
  SkipToTheResult();
  Close<RavUriroTournamentStageEndedPopup>();
}

GALLERY(CupGuest, reward_of_the_champion) {
  EndTheFinalsWith(winningTokens);
  Close<RavUriroTournamentStageEndedPopup>();
}

GALLERY(CupGuest, grand_winners) {
  Join();
  // The records are settled by hand so that no stage result or knock-out is shown ahead of the
  // grand winners. Rank 1 is noted because a better rank than the paid one makes a stage of the
  // player's unpaid again: with 3 noted, a rise to 2 would reopen it.
  Model().Record().MarkStageRewardCollected(Model().Cup().CurrentStage()->Id, 1);
  Model().Record().MarkKnockedOutPopupSeen();
  // The grand winners are due only from the calendar day after the finals end.
  PassTimeUntil(Day(13));
  WaitForPopup<RavUriroTournamentGrandWinnersPopup>();
  Run(2);
}

}  // namespace
}  // namespace cup
