/*
 * Checks the cup's rules without playing through its screens: what the api accepts and remembers,
 * how tokens are counted, sent and compared, and how settings and products become rewards. The api
 * tests share a scripted server whose answer they change between calls. They peek first, so that
 * the api knows the stages and the group before something goes wrong. The other tests feed values
 * or events straight into the class they look at.
 */
#include <gmock/gmock.h>

#include "app/testing/running_game.h"
#include "base/json.h"
#include "contracts/session/end_game_data.h"
#include "contracts/session/level_events.h"
#include "features/cup/cup_rewards.h"
#include "features/cup/cup_tokens.h"
#include "features/cup/testing/mocked_cup_api.h"
#include "features/cup/unposted_wins.h"
#include "levels/data/level_data.h"
#include "rules/cards/regular_card.h"
#include "rules/events/card_events.h"
#include "rules/events/reward_events.h"

namespace cup {
namespace {

using levels::FinishedGameReasonType;
using player_data::OnError;
using player_data::OnResponse;
using namespace testing;

// Gives `answer` to every question, and has no leaderboard of the finals.
struct ScriptedServer final : IOstrelRavuriroApi {
  void GetOrAssign(const TournamentGetOrAssignRequestDto&, OnResponse<TournamentDataResponseDto> respond,
                   OnError) override {
    respond(answer);
  }
  void Get(const TournamentGetRequestDto&, OnResponse<TournamentDataResponseDto> respond, OnError) override {
    respond(answer);
  }
  void PostScore(const TournamentPostScoreRequestDto& request, OnResponse<TournamentDataResponseDto> respond,
                 OnError) override {
    posted = request;
    respond(answer);
  }
  void GetFinalStageLeaderboard(const FinalStageLeaderboardRequestDto&,
                                OnResponse<FinalStageLeaderboardResponseDto> respond, OnError) override {
    respond({.result = ApiResultDto{-3}});
  }

  // Player 7001 has rank 12 in stage 3, and stage 4 has no group. The finals are listed first, so
  // whoever takes the last of the list for the final stage is found out. There is no server time,
  // which leaves the last checked time at 0.
  TournamentDataResponseDto answer = base::FromJson<TournamentDataResponseDto>(R"({
    "result": {"resultCode": 0},
    "tournament": {"stages": [{"id": 4, "name": "Finals", "startDate": 9000}, {"id": 3, "name": "QuarterFinals"}]},
    "currentStage": {"id": 3, "name": "QuarterFinals"},
    "leaderboard": {"id": "group", "rankedScores": [{"scorerId": 7001, "score": 40, "rank": 12}]}})",
                                                                               base::serverJson);
  TournamentPostScoreRequestDto posted;
};

class CupRules : public app::RunningGameTest {
 protected:
  // An empty text means that the call has no error.
  static std::string FailureOf(const base::Task<>& call) { return call.Error() ? base::MessageOf(call.Error()) : ""; }

  // Must stand before the api, which is built from it: members are initialised in the order of
  // their declaration. Being shared, the server can change its answer after that.
  std::shared_ptr<ScriptedServer> server = std::make_shared<ScriptedServer>();
  CupApi api{{server, [] { return "KEY"; }}, "cup-1", "plugin"};
};

TEST_F(CupRules, AScoreIsSignedWithTheSessionKey) {
  api.PeekData().Result();
  api.PostScore({7001}, 219).Result();
  // The checksum is compared with a fixed text, so a change in what is signed, or how, shows up
  // here.
  EXPECT_EQ(server->posted.checksum, "161c0051096dbcfc088b289644b3b0454772741449b04a8ddd5101eafbdff1c3");
  server->answer.result->resultCode = -4;
  EXPECT_EQ(FailureOf(api.PostScore({7001}, 1)), "PostScore failed: ERROR_STAGE_CLOSED");
}

TEST_F(CupRules, AnAnswerThatIsRefusedOrIncompleteChangesNothing) {
  api.PeekData().Result();
  const TournamentDataResponseDto good = server->answer;
  // A known code is reported by its name and an unknown one by its number. The last case keeps the
  // current stage but takes away its leaderboard, and that counts as no current stage.
  const std::vector<std::pair<std::string, void (*)(TournamentDataResponseDto&)>> cases{
      {"TOURNAMENT_ALREADY_STARTED", [](auto& answer) { answer.result->resultCode = 6; }},
      {"77", [](auto& answer) { answer.result->resultCode = 77; }},
      {"no stages", [](auto& answer) { answer.tournament.reset(); }},
      {"no current stage", [](auto& answer) { answer.leaderboard.reset(); }}};
  for (const auto& [reason, spoil] : cases) {
    server->answer = good;
    // A refused answer must not move the clock either. Without a time in it, the check for 0 below
    // would pass whatever the api did.
    server->answer.serverTimeSeconds = 5;
    // Works on the fresh copy, so that a case carries nothing over from the one before it.
    spoil(server->answer);
    EXPECT_EQ(FailureOf(api.UpdateData()), "GetData failed: " + reason);
    EXPECT_EQ(api.CurrentStage()->Name, "QuarterFinals");
    EXPECT_EQ(api.FinalStage()->Name, "Finals");
    EXPECT_EQ(api.LastCheckedServerTime().Seconds(), 0);
  }
}

TEST_F(CupRules, APeekedGroupIsRememberedWhenThePlayerHasLeftIt) {
  api.PeekData().Result();
  server->answer.result->resultCode = -5;
  // The answer still names stage 3 and its group, but its code puts the player out. The call
  // succeeds, and what the peek has read about stage 3 stays available.
  api.UpdateData().Result();
  EXPECT_EQ(api.CurrentStage()->Kind, CupStageKind::KnockedOut);
  EXPECT_EQ(api.UserRankForStage({7001}, {3}), 12);
  EXPECT_EQ(api.TrackingIdForStage({3}), "group");
  EXPECT_FALSE(api.FindUserForStage({7001}, {4}));
  // Rank 1 also comes back for a group that was never seen, so a rank alone doesn't show that the
  // player was found. FindUserForStage tells the two apart.
  EXPECT_EQ(api.UserRankForStage({7001}, {4}), 1);
}

TEST_F(CupRules, TokensWhoseAnswerWasLostCountOnceWhateverFollowsThem) {
  Launch();
  const base::DateTime start = base::DateTime::Utc(2026, 1, 5);
  const framework::DateTimeInterval stage{start, start.AddDays(2)};
  UnpostedWins wins;
  wins.Add(10, start.AddHours(1));
  EXPECT_EQ(wins.TotalToSend(), 10);
  wins.Add(5, start.AddHours(2));
  EXPECT_EQ(wins.TotalToSend(), 15);
  // The server turns out to have the first 10 already. Totals are sent, not additions: 10 of the
  // server's and the 5 still open make 15 again. Adding the 15 to what had arrived would give 25.
  wins.Settle(stage, 10);
  EXPECT_EQ(wins.TotalToSend(), 15);
}

TEST_F(CupRules, TheLastWinningPlaceSaysWhatItTakesToQualify) {
  const auto needed = [](int32_t places, const std::vector<int32_t>& values) {
    CupStage stage{.WinningRankSpan = {1, places}};
    for (const int32_t value : values) stage.Participants.entries.push_back({.Value = value});
    return stage.TokensToQualify();
  };
  // The entries come unsorted. By value they are 50, 40, 30, 20, 10, and the third of three
  // winning places holds 30.
  EXPECT_EQ(needed(3, {10, 50, 30, 20, 40}), 30);
  EXPECT_EQ(needed(2, {50, 30, 30, 10}), 30);
  // Three players for three places: everyone qualifies, so nothing is needed. The same goes for an
  // empty group.
  EXPECT_EQ(needed(3, {50, 40, 30}), 0);
  EXPECT_EQ(needed(3, {}), 0);
}

TEST_F(CupRules, ALevelEarnsForItsFirstCardsStreaksDifficultyAndStock) {
  framework::EventBus bus;
  RavUriroTournamentTokenCollection tokens(bus, {});
  std::vector<int32_t> counted;
  tokens.OnLevelTokensCounted = [&](int32_t each) { counted.push_back(each); };
  const auto card = std::make_shared<rules::RegularCard>(rules::CardId{}, rules::RankAndSuit{});
  const auto play = [&](FinishedGameReasonType reason, int32_t stake) {
    // Begins the count afresh. The rounds share one token collection, and without this the cards
    // and streaks of one would run on into the next.
    bus.Publish(session::GameStartEvent{});
    for (int cleared = 0; cleared < 20; ++cleared) bus.Publish(rules::CardClearedEvent(card, 0));
    for (int streak = 0; streak < 2; ++streak) bus.Publish(rules::StreakCompletedEvent{rules::StreakType::Simple});
    const auto data = std::make_shared<session::EndGameData>();
    data->Reason = reason;
    data->UserFacingLevelDifficulty = levels::LevelDifficulty::Hard;
    data->StockPile = {card, card, card};
    data->LevelData = std::make_shared<levels::LevelData>();
    data->LevelData->StartingGameOptions = std::make_shared<levels::StartingGameOptions>();
    data->LevelData->StartingGameOptions->Multiplier = stake;
    bus.Publish(session::GameEndEvent{data});
    return tokens.GameRoundTokensCalculation(*data);
  };
  play(FinishedGameReasonType::Win, 1);
  EXPECT_EQ(play(FinishedGameReasonType::Quit, 2), 78);
  play(FinishedGameReasonType::Win, 4);
  // The quit at stake 2 has its 78 tokens calculated but isn't reported, so the list holds just
  // the two wins. The one at stake 4 gives 4 * 219 = 876, with nothing left over from the rounds
  // before.
  EXPECT_THAT(counted, ElementsAre(219, 876));
}

TEST_F(CupRules, APayloadChangesTokensAndProductsButNoCooldown) {
  Launch();
  const auto config = engine::New<RavUriroTournamentConfig>();
  const std::string payload = R"({"stageEndedCooldownMinutes": 9, "economyManagerStageProducts": {"Finals": "Prize"},
    "ravUriroTokenCollectionSettings": {"tokensPerLevelWinDifficulty": {"Easy": 7},
                                        "tokensPerCardOrdinalRemovedFromTableau": {"6": 13}}})";
  config->Set(config->ParsePayload(payload), payload);
  // The payload asks for 9, which is ignored.
  EXPECT_EQ(config->StageEndedCooldownMinutes(), 2);
  // The payload names Easy, and a tutorial level pays the same 7.
  EXPECT_EQ(config->RavUriroTokenCollectionSettings().TokensForLevelWin(levels::LevelDifficulty::Tutorial), 7);
  EXPECT_EQ(config->RavUriroTokenCollectionSettings().TokensForCardOrdinalRemovedFromTableau(6), 13);

  economy::Product prize{.Id = "Prize"};
  prize.Deliverables["Rank1"] = {{rules::ItemType::Undo, 3}};
  prize.Deliverables["Rank2x"] = {{rules::ItemType::Undo, 2}};
  prize.Deliverables["Eliminated"] = {{rules::ItemType::Undo, 1}};
  // Stages() is filled by this, and the rewards are built from it.
  api.PeekData().Result();
  const RavUriroTournamentRewards rewards(*config, {prize}, api.Stages());
  // One error, for the misspelled candidate. The quarter finals, which find no product, don't add
  // an error.
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("Rank1, Rank2x, Eliminated")));
  EXPECT_EQ(rewards.RewardsForStageAndRank({4}, 1).at(0).Amount, 3);
  // "Rank2x" doesn't count as rank 2, so that place gets the one Undo of the eliminated instead of
  // two.
  EXPECT_EQ(rewards.RewardsForStageAndRank({4}, 2).at(0).Amount, 1);
  EXPECT_THAT(rewards.RewardsForStageAndRank({3}, 1), IsEmpty());
}

}  // namespace
}  // namespace cup
