/*
 * Builds small levels from short text, plays them on a real simulator and turns what comes of it
 * into strings and numbers that a test can compare. Places and a stock string become level data
 * when a TestGame is constructed. Deal makes a simulator from that data and notes the card of each
 * slot; Start also starts the game and then forgets the events so far. The helpers that act or
 * look work on the current simulator, so Deal or Start must come first.
 */
#include "rules/testing/test_game.h"

#include <gtest/gtest.h>

namespace rules {

namespace {

// The place of a letter is the value of its enum: 'T' stands at 9, so FaceOf casts 9 to a CardRank
// and Shown finds the letter there again. In the suits a space takes place 0, so 'H' is 1.
constexpr std::string_view rankLetters = "A23456789TJQK";
constexpr std::string_view suitLetters = " HCSD";

RegularCardDefinition DefinitionOf(std::string_view text) {
  if (text.empty()) return {};
  return {ToRankDefinition(FaceOf(text).Rank), ToCardSuitDefinition(FaceOf(text).Suit)};
}

// A place may lie on earlier ones only, since layout[below] must exist by then. With slot 2 on
// slots 0 and 1, both get 2 in their Above, and slot 2 comes one layer over the higher of them.
TableauLayout LayoutOf(const std::vector<Place>& places) {
  TableauLayout layout;
  for (const Place& place : places) {
    const int index = static_cast<int>(layout.size());
    const RegularCardDefinition face = DefinitionOf(place.face);
    TableauSlot slot{
        .SlotDefinition = {place.type, face.Rank, face.Suit, false, place.data, place.data, 2, place.requisites},
        .Position = {7.0f * index, 0},
        .Below = place.on};
    if (place.condition) slot.SlotDefinition.ActivationConditions = {*place.condition};
    for (const int below : place.on) {
      layout[below].Above.push_back(index);
      slot.Layer = std::max(slot.Layer, layout[below].Layer + 1);
    }
    layout.push_back(slot);
  }
  return layout;
}

std::vector<RegularCardDefinition> StockOf(std::string_view text) {
  std::vector<RegularCardDefinition> stock;
  // Two letters and a separator make a step of 3: "4D 9S" is read at 0 and at 3.
  for (size_t at = 0; at < text.size(); at += 3) stock.push_back(DefinitionOf(text.substr(at, 2)));
  return stock;
}

std::string Listed(const Cards& cards) {
  std::string text;
  for (const CardPtr& card : cards) text += (text.empty() ? "" : " ") + Shown(card);
  return text;
}

struct EventNames final : framework::IBusPostProcessor {
  explicit EventNames(std::vector<std::string>& names) : names(names) {}

  void PostProcess(framework::AnyEvent event) override {
    std::string name = base::FullNameOf(event.type.Key());
    // Strips the namespace wherever it stands, also within template arguments:
    // "rules::Undo<rules::X>" becomes "Undo<X>". 7 is the length of "rules::".
    for (size_t at = name.find("rules::"); at != std::string::npos; at = name.find("rules::")) name.erase(at, 7);
    names.push_back(name);
  }

  std::vector<std::string>& names;
};

}  // namespace

RankAndSuit FaceOf(std::string_view text) {
  return {static_cast<CardRank>(rankLetters.find(text[0])), static_cast<CardSuit>(suitLetters.find(text[1]))};
}

std::string Shown(CardRef card) {
  const auto* regular = As<IRegularCard>(card);
  if (!regular) return card ? base::TextOf(card->Type()) : "-";
  return {rankLetters[static_cast<int>(regular->Rank())], suitLetters[static_cast<int>(regular->Suit())]};
}

// Members are initialised in the order of the header: settings must exist before level, and events
// before bus, whose post processor keeps a reference to it.
TestGame::TestGame(const std::vector<Place>& places, std::string_view stock)
    : level(LayoutOf(places), static_cast<int>(StockOf(stock).size()) - 1, StockOf(stock), settings, {}, {}, {}, 1, 7,
            LevelType::Regular),
      bus(framework::WithPostProcessor(std::make_shared<framework::EventBus>(), std::make_shared<EventNames>(events))) {
  inventory.GetCoins().SetBalance(10000, nullptr);
}

TestGame::~TestGame() = default;

DuvedodozSimulator& TestGame::Deal() {
  simulator = std::make_unique<DuvedodozSimulator>(level, setup);
  // A second deal drops the cards of the first. The index in this list stays the slot, even after
  // a card has left the tableau.
  dealt.clear();
  for (int slot = 0; slot < std::ssize(*level.TableauLayout); ++slot)
    dealt.push_back(simulator->Tableau().GetCardAt(slot));
  return *simulator;
}

DuvedodozSimulator& TestGame::Start() {
  Deal().StartGame(true);
  events.clear();
  return *simulator;
}

void TestGame::Hammer(const CardPtr& target, bool isInHoldSlot) {
  // The lollipop card must be played first, as the next line takes it from the top of the discard
  // pile. A failed assertion ends this helper, but not the test that called it.
  ASSERT_TRUE(simulator->PlayALollipopCard());
  simulator->UseALollipopCard(Cast<LollipopCard>(simulator->DiscardPile().TopCard()), target, isInHoldSlot);
}

void TestGame::Undo() {
  ASSERT_NE(simulator->State(), SimulatorState::Won);
  ASSERT_TRUE(simulator->UndoLastAction());
}

std::vector<int> TestGame::Left() const {
  std::vector<int> slots;
  for (const CardPtr& card : simulator->Tableau().GetRemainingCards())
    slots.push_back(simulator->Tableau().GetSlotIndex(card));
  return slots;
}

std::string TestGame::Pile() const {
  Cards cards(simulator->DiscardPile().begin(), simulator->DiscardPile().end());
  // The pile is iterated from its top card down, so it is turned round here.
  std::ranges::reverse(cards);
  return Listed(cards);
}

std::string TestGame::Stock() const {
  return Listed({simulator->StockPile().begin(), simulator->StockPile().end()});
}

}  // namespace rules
