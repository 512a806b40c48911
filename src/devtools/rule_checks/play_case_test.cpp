/*
 * Tests PlayCase in three ways: with written games whose files hold the expected outcomes, with a
 * game whose prices and rewards can be worked out by hand, and with spoiled copies of that game
 * that must fail with a fitting message. The written outcomes are taken out before a game is
 * played, because PlayCase answers with a copy of its input and would hand them back.
 */
#include "devtools/rule_checks/testing/play_case.h"

#include <gmock/gmock.h>

#include <array>
#include <filesystem>

#include "base/errors.h"
#include "engine/platform/files.h"

namespace devtools {

namespace {

using base::JsonValue;

// Takes the game by value and rebuilds the steps from copies, so the caller's written game keeps
// its outcomes for the comparison.
JsonValue WithoutOutcomes(JsonValue game) {
  JsonValue steps = JsonValue::Array();
  for (JsonValue step : game["steps"].Items()) {
    step.Remove("result");
    step.Remove("state");
    steps.Append(step);
  }
  game.Set("steps", steps);
  game.Remove("afterDeal");
  game.Remove("afterStart");
  return game;
}

void ExpectSame(const JsonValue& played, const JsonValue& written, const std::string& where) {
  // An expectation and not an assertion, so a difference after the deal doesn't hide those in
  // later steps.
  EXPECT_TRUE(played == written) << where << "\nplayed:  " << played.ToString() << "\nwritten: " << written.ToString();
}

TEST(PlayCase, TheWrittenGamesPlayAsTheirFilesSay) {
  const auto project = std::filesystem::canonical(engine::Files::Shipped()).parent_path();
  const auto files = engine::Files::List(project / "src/devtools/rule_checks/cases");
  // Without this, an empty or misplaced folder would let the test pass with nothing compared.
  ASSERT_FALSE(files.empty());
  for (const auto& file : files) {
    SCOPED_TRACE(file.filename());
    const JsonValue written = JsonValue::Parse(engine::Files::Read(file).value());
    const JsonValue played = PlayCase(WithoutOutcomes(written));
    ExpectSame(played["afterDeal"], written["afterDeal"], "after the deal");
    ExpectSame(played["afterStart"], written["afterStart"], "after the start");
    for (size_t step = 0; step < written["steps"].Items().size(); ++step) {
      // The whole step is compared: move, result and state. These numbers count from 0, so "step
      // 0" is the first move.
      ExpectSame(played["steps"][step], written["steps"][step], "step " + std::to_string(step));
    }
  }
}

// At level 30 the entry fee is 2000. Cards: 0 coins under 1 suit, 2 mystery with 3 in it, 4 regular.
JsonValue GameWithSpecialCards() {
  // The fee starts at 1000 for level 10 and grows by 500 every 10 levels: 1000 + 2 * 500 = 2000 at
  // level 30. Both reward factors are 1.5, so the random draw can't change the expected sum.
  return JsonValue::Parse(R"({
    "seed": 11, "levelOrdinal": 30, "sessionCoinDraw": true, "player": {"coins": 5000},
    "level": {
      "StockPileCount": 1, "StockPileRiggedCards": [{"Rank": 5, "Suit": 2}],
      "StartingGameOptions": {"Multiplier": 2, "CostMultipliers": {"110002": 0.25}},
      "Tableau": [
        {"i": 0, "d": {"t": 5}}, {"i": 1, "l": 1, "d": {"t": 15, "a": 0}},
        {"i": 2, "p": {"x": 10}, "d": {"t": 16}}, {"i": 3, "p": {"x": 20}, "d": {"t": 0}}]},
    "settings": {
      "economy": {
        "gameStartCostSettings": [{"level": 10, "cost": 1000, "levelIncrement": 10, "costIncrement": 500}],
        "wildCardCostSettings": [{"level": 1, "costPercentageOfGameStart": 0.5}],
        "egpCostSettings": [{"level": 1, "costPercentageOfGameStart": 0.25}],
        "CurrencyRewardCardRewardInScaledCoins": 100, "endGameNumberOfCardsWhenBuyingCards": 4,
        "levelWonCoinsRewardFactorLow": 1.5, "levelWonCoinsRewardFactorHigh": 1.5},
      "specialCards": [{"card": 18, "AvailableForMysteryCardAfterLevel": 30}, {"card": 1}]},
    "steps": [
      {"move": {"op": "play_wildcard"}}, {"move": {"op": "use_wildcard", "card": 1}},
      {"move": {"op": "draw"}}, {"move": {"op": "buy", "usedBefore": true}}]})");
}

TEST(PlayCase, RewardsAndPricesFollowTheEntryFeeOfThePlayersLevel) {
  const JsonValue played = PlayCase(GameWithSpecialCards());
  const JsonValue& dealt = played["afterDeal"]["tableau"];
  // 2000 * 1.5 * 2: the entry fee, the fixed factor and the level's multiplier.
  EXPECT_EQ(played["levelRewardCoins"].AsInteger(), 6000);
  EXPECT_EQ(dealt.Items()[0]["reward"].AsInteger(), 200);
  EXPECT_EQ(dealt[1]["color"].AsText(), "Red");
  // The hidden card is nested in the mystery card and has no place of its own in the tableau's
  // list. So the regular card, with id 4, is at index 3.
  EXPECT_EQ(dealt[2]["hides"]["adds"].AsInteger(), 2);

  // The fourth and last step, after the purchase of more cards.
  const JsonValue& last = played["steps"][3]["state"];
  EXPECT_EQ(last["balances"]["rewardCoins"].AsInteger(), 400);
  // The two purchases take 1500 together and leave 3500.
  EXPECT_EQ(last["balances"]["coins"].AsInteger(), 5000 - 500 - 1000);
  EXPECT_EQ(last["balances"]["wildcard"].AsInteger(), 0);
  // The stock began with one card, the third move drew it, and the purchase brought four: 1 - 1 +
  // 4.
  EXPECT_EQ(last["stock"].Items().size(), 4u);
}

TEST(PlayCase, SaysWhatIsWrongWithAGame) {
  // Each row has the member to replace, its new value as JSON, and a part of the message that must
  // come back. Messages count steps from 1, so "Step 2" is the second move.
  const std::array<std::string, 3> faults[] = {
      {"level", "null", R"("level" is missing)"},
      {"seed", "null", R"("seed" is missing)"},
      {"levelOrdinal", "0", R"("levelOrdinal" cannot be 0)"},
      {"player", R"({"coins": -1})", R"("coins" cannot be -1)"},
      {"settings", R"({"specialCards": [{"card": 77}]})", "no special card 77"},
      {"steps", "5", R"("steps" cannot be 5)"},
      {"steps", R"([{"move": {"op": "draw"}}, {"move": {"op": "clear"}}])", R"(Step 2: "card" is missing)"},
      {"steps", R"([{"move": {"op": "fly"}}])", "Step 1: There is no move called fly"},
  };
  for (const auto& [member, value, message] : faults) {
    // A fresh game for each row, so that one fault can't cover up the next.
    JsonValue game = GameWithSpecialCards();
    game.Set(member, JsonValue::Parse(value));
    const auto play = [&game] { PlayCase(game); };
    // Both the type of the error and the text are checked, but the message may say more than the
    // part given here.
    EXPECT_THAT(play, testing::ThrowsMessage<base::FormatError>(testing::HasSubstr(message)));
  }
}

}  // namespace

}  // namespace devtools
