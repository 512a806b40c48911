/*
 * Writes the state of a headless game as one JSON object, which tests compare with a written one.
 * CaseStateOf asks one helper for each part, and cards in the tableau, the stock, the pile and the
 * hold slot share the form made by CardJson. An absent card or streak module is written as null,
 * so its key is still there to compare.
 */
#include "devtools/rule_checks/testing/case_state.h"

#include "rules/modules/lollipop_slot.h"
#include "rules/modules/streak.h"
#include "rules/modules/wildcard_slot.h"
#include "rules/special/all_cards.h"

namespace devtools {

namespace {

using base::JsonValue;
using rules::As;

JsonValue ObjectOf(std::initializer_list<std::pair<std::string_view, JsonValue>> members) {
  JsonValue object = JsonValue::Object();
  for (const auto& [key, value] : members) object.Set(key, value);
  return object;
}

// Keeps the order of the items, so a change of order in the game shows as a difference.
template <class Items, class Convert>
JsonValue ArrayOf(const Items& items, Convert convert) {
  JsonValue array = JsonValue::Array();
  for (const auto& item : items) array.Append(convert(item));
  return array;
}

// No card gives null. Used where the card itself is already described elsewhere or only its
// identity matters.
JsonValue IdOf(const rules::CardPtr& card) {
  return card ? JsonValue(card->Id().value) : JsonValue();
}

JsonValue CardJson(const rules::CardPtr& card) {
  if (!card) return {};
  // Rank and suit start as null, so that cards without a face have both keys too.
  JsonValue json = ObjectOf({{"id", IdOf(card)}, {"type", base::TextOf(card->Type())}, {"rank", {}}, {"suit", {}}});
  // Generic, because the regular card and the repair card are reached through different types that
  // both offer Rank and Suit.
  const auto setFace = [&json](const auto& faced) {
    json.Set("rank", base::TextOf(faced.Rank()));
    json.Set("suit", base::TextOf(faced.Suit()));
  };
  // These tests are independent and not a chain of else: a card adds the members of each type that
  // it matches. Keys such as "timer" are left out for the others.
  if (const auto* regular = As<rules::IRegularCard>(card)) setFace(*regular);
  if (const auto* repair = As<rules::UfoRepairCard>(card)) setFace(*repair);
  json.Set("faceUp", card->IsFacingUp());
  if (const auto* bomb = As<rules::BombCard>(card)) json.Set("timer", bomb->Timer());
  if (const auto* plus = As<rules::PlusCard>(card)) json.Set("adds", plus->NumberOfCardsToAdd());
  if (const auto* coins = As<rules::CurrencyRewardCard>(card)) json.Set("reward", coins->Reward().Amount());
  if (const auto* suit = As<rules::SuitCard>(card)) json.Set("color", base::TextOf(suit->Color()));
  // Calls itself for the hidden card, whose own members are nested under "hides". If there is
  // none, "hides" is null.
  if (const auto* mystery = As<rules::MysteryCard>(card)) json.Set("hides", CardJson(mystery->HiddenCard()));
  return json;
}

JsonValue TableauJson(const rules::Tableau& tableau) {
  return ArrayOf(tableau.GetRemainingCards(), [&](const rules::CardPtr& card) {
    JsonValue json = ObjectOf({{"slot", tableau.GetSlotIndex(card)}});
    const JsonValue members = CardJson(card);
    // The card's members are copied beside "slot" and "onTop" to make one flat object. CardJson
    // uses neither of these names, so nothing is overwritten; a new key there must keep to that.
    for (const std::string& key : members.Keys()) json.Set(key, members[key]);
    json.Set("onTop", tableau.IsOnTop(card));
    return json;
  });
}

// A level may lack either module, and a wildcard slot may be empty. The count is tested before the
// current wildcard is asked for, and in each of these cases the member is null.
JsonValue OfferedJson(const rules::DuvedodozSimulator& simulator) {
  const auto wildcards = simulator.GetModule<rules::WildcardSlot>();
  const auto lollipops = simulator.GetModule<rules::LollipopSlot>();
  return ObjectOf(
      {{"wildcard", IdOf(wildcards && wildcards->Count() > 0 ? wildcards->CurrentWildCardInSlot() : nullptr)},
       {"lollipop", IdOf(lollipops ? lollipops->OfferedLollipop() : nullptr)}});
}

// A null pointer stands for a game without the streak module. The pointer is only borrowed for the
// length of the call.
JsonValue StreakJson(const rules::Streak* streak) {
  if (!streak) return {};
  return ObjectOf(
      {{"cards", ArrayOf(streak->CurrentStreakCards(), IdOf)},
       {"length", streak->CurrentStreakLength()},
       {"multiplier", streak->Multiplier()},
       {"completed", ArrayOf(streak->CompletedStreaks(), [](rules::StreakType type) { return base::TextOf(type); })}});
}

JsonValue BalancesJson(HeadlessGame& game) {
  JsonValue json = JsonValue::Object();
  // GiveItems reads the same table, so a balance comes back under the name it was given by:
  // "coins" in "player" is "coins" here.
  for (const auto& [name, item] : caseItems) json.Set(name, int64_t{game.inventory.Item(item).RealBalance()});
  json.Set("cachedCoins", game.cache.GetCache(rules::CurrencyType::Coins).Amount());
  json.Set("rewardCoins", game.simulator.RewardCoins());
  json.Set("stars", game.simulator.RewardStars());
  return json;
}

// Amounts only, without their currency. They are asked for anew at each state, so a price that
// changes during play shows in the step where it does.
JsonValue PricesJson(rules::DuvedodozSimulator& simulator) {
  return ObjectOf({{"undo", simulator.UndoCost().Amount()},
                   {"wildcard", simulator.WildcardCost().Amount()},
                   {"lollipop", simulator.LollipopCost().Amount()},
                   {"extraCards", simulator.BuyNewCardsCost().Amount()}});
}

}  // namespace

JsonValue CaseStateOf(HeadlessGame& game) {
  rules::DuvedodozSimulator& simulator = game.simulator;
  // A copy is turned round, so the game's own pile keeps its order.
  rules::Cards pile(simulator.DiscardPile().begin(), simulator.DiscardPile().end());
  std::ranges::reverse(pile);
  // States are compared whole, so a key added, renamed or dropped here makes the written cases
  // differ until they follow. What GetModule returns lives until the end of this statement, which
  // keeps the streak's pointer valid while StreakJson reads it.
  return ObjectOf({{"state", base::TextOf(simulator.State())},
                   {"tableau", TableauJson(simulator.Tableau())},
                   {"stock", ArrayOf(simulator.StockPile(), CardJson)},
                   {"pile", ArrayOf(pile, CardJson)},
                   {"hold", CardJson(simulator.HoldSlot().CurrentlyHeldCard())},
                   {"offered", OfferedJson(simulator)},
                   {"streak", StreakJson(simulator.GetModule<rules::Streak>().get())},
                   {"balances", BalancesJson(game)},
                   {"prices", PricesJson(simulator)},
                   {"undoCount", simulator.UndoModel().Count()}});
}

}  // namespace devtools
