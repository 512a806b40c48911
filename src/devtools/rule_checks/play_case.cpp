/*
 * Plays a game described in JSON on a headless table, and answers the same JSON with the outcomes
 * filled in. The level index and the settings go into the mocked services first, because
 * converting the level reads them. Then the table is made, the player's items are given, and the
 * state is recorded before the start, after it and after each move. CasePlayer maps the name of a
 * move to a call of the simulator.
 */
#include "devtools/rule_checks/play_case.h"

#include <map>

#include "base/json.h"
#include "base/numbers.h"
#include "base/type.h"
#include "devtools/rule_checks/case_state.h"
#include "devtools/solver/mock_app_context.h"
#include "economy/settings/economy_settings.h"
#include "levels/level_converter.h"
#include "player_data/settings/gameplay_settings.h"
#include "player_data/settings/simulator_settings.h"
#include "player_data/settings/special_card_settings.h"
#include "player_data/settings/streak_settings.h"
#include "rules/cards/wildcard.h"

namespace devtools {

namespace {

using base::JsonValue;

int32_t NumberIn(const JsonValue& value) {
  return base::Narrow<int32_t>(value.AsInteger());
}

// A null counts as false, so a case may leave out flags such as "usedBefore" and
// "activateBoosters".
bool FlagIn(const JsonValue& value) {
  return !value.IsNull() && value.AsBool();
}

// A null leaves the record as it is. Otherwise the JSON is read into the existing record, not into
// a new one.
template <class Record>
void Overwrite(Record& record, const JsonValue& members) {
  if (!members.IsNull()) base::ReadJson(base::TypeOf<Record>(), &record, members.ToString(), base::mappedJson);
}

void ApplySettings(const JsonValue& settings) {
  Overwrite(Settings::Simulator(), settings["simulator"]);
  Overwrite(Settings::Gameplay(), settings["gameplay"]);
  Overwrite(Settings::Streak(), settings["streak"]);
  Overwrite(Settings::Economy(), settings["economy"]);
  auto& specialCards = Settings::SpecialCardSettings().SpecialCardDetails;
  // Emptied first, so that only the cards listed by the case have details.
  specialCards.clear();
  for (const JsonValue& details : settings["specialCards"].Items()) {
    // The index creates the record when the card has none yet, so an entry with nothing but its
    // "card" still adds one.
    Overwrite(specialCards[static_cast<rules::SpecialCard>(NumberIn(details["card"]))], details);
  }
}

rules::DuvedodozLevelData ReadLevel(const JsonValue& game) {
  const auto level = base::FromJson<levels::LevelData>(game["level"].ToString(), base::levelJson, "level");
  // The conversion reads the simulator's settings, so ApplySettings has to come before it.
  return levels::LevelConverter::Convert(level, Settings::Simulator().Shared(), NumberIn(game["levelOrdinal"]));
}

// Items that the case doesn't name keep the balance they have.
void GiveItems(rules::IInventory& inventory, const JsonValue& player) {
  for (const auto& [name, item] : caseItems) {
    if (!player[name].IsNull())
      inventory.Item(item).SetBalance(base::Narrow<uint32_t>(player[name].AsInteger()), nullptr);
  }
}

// A level on the screen draws this between the deal and the start, from the stream that deals.
int64_t DrawLevelRewardCoins(rules::DuvedodozSimulator& simulator) {
  const auto& economy = Settings::Economy();
  // The draw moves the stream on even when both bounds are equal, so making or leaving it out
  // changes the random numbers that follow.
  const float factor = simulator.CardGenerator().GenerateRandomNumber(economy.levelWonCoinsRewardFactorLow,
                                                                      economy.levelWonCoinsRewardFactorHigh);
  // With an entry fee of 2000, a factor of 1.5 and a multiplier of 2, this is 6000.
  return (economy.GetGameStartCost() * factor * simulator.LevelData().Multiplier).Amount();
}

// Keeps every card it has met on the tableau by its id, since moves name cards by id. It holds a
// reference to the simulator, which must outlive it.
class CasePlayer {
 public:
  explicit CasePlayer(rules::DuvedodozSimulator& simulator) : simulator(simulator) {}

  // The cards are gathered before the move is carried out, so one that the previous move brought
  // to the tableau can be named at once. The answer is the simulator's own result; hold and unhold
  // have none and give an empty value.
  JsonValue Play(const JsonValue& move) {
    const std::string& op = move["op"].AsText();
    // A card that has left the tableau can still be tapped, in vain.
    for (const rules::CardPtr& card : simulator.Tableau().GetRemainingCards()) seen[card->Id().value] = card;
    if (op == "clear") return Clear(move);
    if (op == "use_wildcard") return UseWildcard(move);
    if (op == "draw") return simulator.DrawACard();
    if (op == "buy") return simulator.BuyMoreCards(FlagIn(move["usedBefore"]));
    if (op == "play_wildcard") return simulator.PlayAWildcard();
    if (op == "undo") return simulator.UndoLastAction();
    if (op == "hold") {
      simulator.Hold();
    } else if (op == "unhold") {
      simulator.UnHold();
    } else {
      throw base::FormatError("There is no move called " + op);
    }
    return {};
  }

 private:
  bool Clear(const JsonValue& move) {
    // An id that was never seen adds an empty pointer to the map, and the move then answers false
    // instead of failing.
    const rules::CardPtr card = seen[NumberIn(move["card"])];
    return card && simulator.ClearACard(card);
  }

  bool UseWildcard(const JsonValue& move) {
    const rules::CardPtr card = seen[NumberIn(move["card"])];
    // The wildcard must already lie on top of the discard pile, for instance after
    // "play_wildcard". With another card there the move answers false.
    const auto wildcard = rules::Cast<rules::Wildcard>(simulator.DiscardPile().TopCard());
    return card && wildcard && simulator.UseAWildcard(wildcard, card);
  }

  rules::DuvedodozSimulator& simulator;
  std::map<int32_t, rules::CardPtr> seen;
};

}  // namespace

JsonValue PlayCase(const JsonValue& game) {
  // Must come first: the next statement already asks for a service, and the settings follow.
  MockAppContext context;
  // The service counts levels from 0, so ordinal 30 becomes 29. The cast to a reference throws if
  // the service isn't the mock.
  dynamic_cast<levels::MockLevelProgressionService&>(Services::LevelProgression()).levelIndex =
      NumberIn(game["levelOrdinal"]) - 1;
  ApplySettings(game["settings"]);
  HeadlessGame table(ReadLevel(game), NumberIn(game["levelOrdinal"]));
  // The inventory belongs to the table, so it can't be filled sooner. Done before the first state
  // is taken, so "afterDeal" already shows these balances.
  GiveItems(table.inventory, game["player"]);

  // A copy, so the answer keeps the case's own members beside the outcomes.
  JsonValue played = game;
  if (FlagIn(game["sessionCoinDraw"])) played.Set("levelRewardCoins", DrawLevelRewardCoins(table.simulator));
  played.Set("afterDeal", CaseStateOf(table));
  table.simulator.StartGame(FlagIn(game["activateBoosters"]));
  played.Set("afterStart", CaseStateOf(table));

  CasePlayer player(table.simulator);
  JsonValue steps = JsonValue::Array();
  for (JsonValue step : game["steps"].Items()) {
    // The move has to be played before the state is taken, as the state describes the table after
    // it.
    step.Set("result", player.Play(step["move"]));
    step.Set("state", CaseStateOf(table));
    steps.Append(std::move(step));
  }
  played.Set("steps", std::move(steps));
  return played;
}

}  // namespace devtools
