/*
 * Replays a game written as JSON against a real simulator and returns the same JSON with results
 * and states added. PlayCase makes the context first, then applies the settings, converts the
 * level and sets the balances, since each stage reads what the one before it set up. CasePlayer
 * then turns each step into one simulator call, and the whole table is written down after each.
 * Malformed input is thrown as a FormatError that names the member at fault.
 */
#include "devtools/rule_checks/testing/play_case.h"

#include <map>

#include "base/json.h"
#include "base/type.h"
#include "devtools/rule_checks/testing/case_state.h"
#include "devtools/testing/mock_app_context.h"
#include "economy/settings/economy_settings.h"
#include "levels/level_converter.h"
#include "levels/testing/mock_services.h"
#include "player_data/settings/gameplay_settings.h"
#include "player_data/settings/simulator_settings.h"
#include "player_data/settings/special_card_settings.h"
#include "player_data/settings/streak_settings.h"
#include "rules/cards/wildcard.h"

namespace devtools {

namespace {

using base::JsonValue;

using Kind = JsonValue::Kind;

// Null when it is left out.
const JsonValue& Optional(const JsonValue& object, std::string_view name, Kind kind) {
  // An explicit null passes as if the member were absent. A value of another kind is refused, and
  // the message quotes at most its first 40 characters.
  const JsonValue& member = object[name];
  if (member.IsNull() || member.GetKind() == kind) return member;
  throw base::FormatError(fmt::format("\"{}\" cannot be {:.40}", name, member.ToString()));
}

// An explicit null counts as missing here too.
const JsonValue& Required(const JsonValue& object, std::string_view name, Kind kind) {
  const JsonValue& member = Optional(object, name, kind);
  if (member.IsNull()) throw base::FormatError(fmt::format("\"{}\" is missing", name));
  return member;
}

// The range is checked on the 64-bit value before the cast, so 2147483648 is refused and cannot
// wrap to a negative number.
int32_t Number(const JsonValue& object, std::string_view name, int32_t least = INT32_MIN) {
  const int64_t number = Required(object, name, Kind::Number).AsInteger();
  if (number < least || number > INT32_MAX) throw base::FormatError(fmt::format("\"{}\" cannot be {}", name, number));
  return static_cast<int32_t>(number);
}

// False when the member is absent.
bool Flag(const JsonValue& object, std::string_view name) {
  const JsonValue& flag = Optional(object, name, Kind::Bool);
  return !flag.IsNull() && flag.AsBool();
}

// Turns the members back into text and reads them into the existing record. Null leaves the record
// untouched.
template <class Record>
void Overwrite(Record& record, const JsonValue& members, std::string_view source) {
  if (!members.IsNull()) base::ReadJson(base::TypeOf<Record>(), &record, members.ToString(), base::mappedJson, source);
}

// The clear comes first, so the details from before are gone even when the game lists no cards. A
// card listed twice is read into the same entry again.
void ReplaceSpecialCards(const JsonValue& list) {
  auto& specialCards = Settings::SpecialCardSettings().SpecialCardDetails;
  specialCards.clear();
  for (const JsonValue& details : list.Items()) {
    const auto card = static_cast<rules::SpecialCard>(Number(details, "card"));
    if (!base::IsDefined(card)) throw base::FormatError("There is no special card " + base::TextOf(card));
    Overwrite(specialCards[card], details, "specialCards");
  }
}

// Changes the settings of the current context in place, so that context has to exist already and
// the level must be converted afterwards.
void ApplySettings(const JsonValue& settings) {
  const auto apply = [&](auto& section, std::string_view name) {
    Overwrite(section, Optional(settings, name, Kind::Object), name);
  };
  apply(Settings::Simulator(), "simulator");
  apply(Settings::Gameplay(), "gameplay");
  apply(Settings::Streak(), "streak");
  apply(Settings::Economy(), "economy");
  ReplaceSpecialCards(Optional(settings, "specialCards", Kind::Array));
}

// The game's own "seed" is required only when the level has none; a seed inside the level wins.
// The conversion reads the simulator settings, so they must be applied by now.
rules::DuvedodozLevelData ReadLevel(const JsonValue& game, int32_t levelOrdinal) {
  const std::string text = Required(game, "level", Kind::Object).ToString();
  auto level = base::FromJson<levels::LevelData>(text, base::levelJson, "level");
  // A written-down game is never dealt by the clock.
  if (!level.Seed()) level.SetSeed(Number(game, "seed"));
  return levels::LevelConverter::Convert(level, Settings::Simulator().Shared(), levelOrdinal);
}

// Items that the game leaves out keep the balance they had. A negative balance is refused, while 0
// is set like any other.
void GiveItems(rules::IInventory& inventory, const JsonValue& player) {
  for (const auto& [name, item] : caseItems) {
    if (!player[name].IsNull()) inventory.Item(item).SetBalance(Number(player, name, 0), nullptr);
  }
}

// A level on the screen draws this between the deal and the start, from the stream that deals.
int64_t DrawLevelRewardCoins(rules::DuvedodozSimulator& simulator) {
  const auto& economy = Settings::Economy();
  const float factor = simulator.CardGenerator().GenerateRandomNumber(economy.levelWonCoinsRewardFactorLow,
                                                                      economy.levelWonCoinsRewardFactorHigh);
  return (economy.GetGameStartCost() * factor * simulator.LevelData().Multiplier).Amount();
}

// One player serves all the steps of a game, because the cards it has seen must outlive the moves
// that remove them.
class CasePlayer {
 public:
  explicit CasePlayer(rules::DuvedodozSimulator& simulator) : simulator(simulator) {}

  // The remaining cards are noted before the move is made, so a card that this very move clears is
  // still known to later steps.
  JsonValue Play(const JsonValue& move) {
    const std::string& op = Required(move, "op", Kind::Text).AsText();
    // A card that has left the tableau can still be tapped, in vain.
    for (const rules::CardPtr& card : simulator.Tableau().GetRemainingCards()) seen[card->Id().value] = card;
    if (op == "clear") return Clear(move);
    if (op == "use_wildcard") return UseWildcard(move);
    if (op == "draw") return simulator.DrawACard();
    if (op == "buy") return simulator.BuyMoreCards(Flag(move, "usedBefore"));
    if (op == "play_wildcard") return simulator.PlayAWildcard();
    if (op == "undo") return simulator.UndoLastAction();
    if (op == "hold") {
      simulator.Hold();
    } else if (op == "unhold") {
      simulator.UnHold();
    } else {
      throw base::FormatError("There is no move called " + op);
    }
    // Neither hold nor unhold has an answer to record, so the result is an empty value.
    return {};
  }

 private:
  // An id that was never seen gives a null card, and the move answers false without reaching the
  // simulator.
  bool Clear(const JsonValue& move) {
    const rules::CardPtr card = seen[Number(move, "card")];
    return card && simulator.ClearACard(card);
  }

  // Answers false as well when the top of the discard pile is not a wildcard.
  bool UseWildcard(const JsonValue& move) {
    const rules::CardPtr card = seen[Number(move, "card")];
    const auto wildcard = rules::Cast<rules::Wildcard>(simulator.DiscardPile().TopCard());
    return card && wildcard && simulator.UseAWildcard(wildcard, card);
  }

  rules::DuvedodozSimulator& simulator;
  std::map<int32_t, rules::CardPtr> seen;
};

// Each step is a copy that keeps its move and gets its result and state set, replacing those it
// may have carried.
JsonValue PlaySteps(HeadlessGame& table, const JsonValue& steps) {
  CasePlayer player(table.simulator);
  JsonValue played = JsonValue::Array();
  for (JsonValue step : steps.Items()) {
    try {
      step.Set("result", player.Play(Required(step, "move", Kind::Object)));
    } catch (const std::exception& error) {
      // The number counts from 1: with two steps already played, the failing one is reported as
      // "Step 3".
      throw base::FormatError(fmt::format("Step {}: {}", played.Items().size() + 1, error.what()));
    }
    step.Set("state", CaseStateOf(table));
    played.Append(std::move(step));
  }
  return played;
}

}  // namespace

JsonValue PlayCase(const JsonValue& game) {
  const int32_t levelOrdinal = Number(game, "levelOrdinal", 1);
  MockAppContext context(MockAppContext::ScaledCoins::Converted);
  // The service counts levels from 0, the game from 1.
  dynamic_cast<levels::MockLevelProgressionService&>(Services::LevelProgression()).levelIndex = levelOrdinal - 1;
  ApplySettings(Optional(game, "settings", Kind::Object));
  HeadlessGame table(ReadLevel(game, levelOrdinal), levelOrdinal);
  GiveItems(table.inventory, Optional(game, "player", Kind::Object));

  JsonValue played = game;
  // The draw takes a number from the simulator's generator, so it has to stay after the deal and
  // before StartGame; moved elsewhere, it would shift the numbers that later draws get.
  if (Flag(game, "sessionCoinDraw")) played.Set("levelRewardCoins", DrawLevelRewardCoins(table.simulator));
  played.Set("afterDeal", CaseStateOf(table));
  table.simulator.StartGame(Flag(game, "activateBoosters"));
  played.Set("afterStart", CaseStateOf(table));
  played.Set("steps", PlaySteps(table, Optional(game, "steps", Kind::Array)));
  return played;
}

}  // namespace devtools
