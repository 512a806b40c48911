/*
 * Builds small levels for tests, reads back what an object shows and plays a board at random. Row
 * replaces the tableau and the stock of a shipped level and keeps its other settings. PlayAtRandom
 * alternates moves and stretches of time, and settles the board now and then to look for problems.
 * Problems are lists of text, and an empty list means that none were found.
 */
#include "special_cards/testing/special_cards_table.h"

#include <fmt/core.h>

#include <algorithm>

#include "engine/core/time.h"
#include "engine/drawing/renderer.h"
#include "engine/widgets/label.h"
#include "levels/progression/level_progression_settings.h"

namespace special_cards {

using namespace engine;
using namespace rules;

SpecialCardsTable::SpecialCardsTable(TestWorld& world, framework::GameContext& context) : BoardTable(world, context) {
  mechanics = "level/mechanics_a level/mechanics_b";
}

levels::CardDefinition SpecialCardsTable::CardOf(CardType type, CardRankDefinition rank, CardSuitDefinition suit,
                                                 int additionalData) {
  return {.type = type, .suit = suit, .rank = rank, .forceFaceUp = true, .additionalData = additionalData};
}

levels::LevelData SpecialCardsTable::Row(const std::vector<levels::CardDefinition>& cards,
                                         const std::vector<CardRankDefinition>& firstDraws) {
  constexpr int longestRow = 8;
  levels::LevelData level = ShippedLevel(30);
  level.Tableau.clear();
  const int count = static_cast<int>(cards.size());
  // Up to 8 cards lie in one row. 9 cards give 5 columns, with 5 cards in the first row and 4 in
  // the second.
  const int columns = count > longestRow ? (count + 1) / 2 : count;
  for (int index = 0; index < count; ++index) {
    // The columns are centred on x 0: three of them lie at -8.5, 0 and 8.5. A shorter second row
    // starts at the same left edge.
    const float x = 8.5f * (static_cast<float>(index % columns) - static_cast<float>(columns - 1) / 2);
    const float z = index < columns ? 17.0f : 6.0f;
    level.Tableau.push_back({.Position = {x, 0, z}, .Definition = cards[index], .Id = index});
  }
  level.StockPileCount = 12;
  level.StockPileRiggedCards.clear();
  for (const CardRankDefinition rank : firstDraws)
    level.StockPileRiggedCards.push_back({rank, CardSuitDefinition::Hearts});
  return level;
}

std::vector<int> SpecialCardsTable::ShippedLevelsWith(CardType type) {
  std::vector<int> ordinals;
  const auto isOfType = [type](const levels::CardData& card) { return card.Definition.type == type; };
  // Ordinals count from 1, so the last one equals the number of levels.
  for (int ordinal = 1; ordinal <= std::ssize(Settings::LevelProgression().allLevels); ++ordinal) {
    if (std::ranges::any_of(ShippedLevel(ordinal).Tableau, isOfType)) ordinals.push_back(ordinal);
  }
  return ordinals;
}

std::vector<std::string> SpecialCardsTable::Seen(const SceneObject& object) {
  std::vector<std::string> seen;
  for (const Ref<SpriteRenderer>& picture : object.Below<SpriteRenderer>()) {
    if (picture->IsEffective() && picture->GetSprite() && picture->Alpha() > 0)
      seen.push_back(picture->GetSprite()->Name());
  }
  for (const Ref<Label>& label : object.Below<Label>()) seen.push_back(label->Text());
  return seen;
}

std::vector<std::string> SpecialCardsTable::SeenOn(CardRef card) const {
  return Seen(*ViewOf(card).Owner().Find("Front"));
}

SpecialCardsTable::Problems SpecialCardsTable::PlayAtRandom(int seed, int moves,
                                                            const std::function<Problems()>& check) {
  base::Random random(seed);
  for (int move = 1; move <= moves; ++move) {
    // The run is over when no move can be made or the last one is done. Either way the board is
    // settled and checked once more before the answer.
    const bool isOver = !MakeAnyMove(random) || move == moves;
    TestWorld::Step(random.Next(3) == 0 ? random.Next(45) : random.Next(10));
    // Skipping the settling lets the next move fall into shows that are still running.
    if (!isOver && random.Next(6) != 0) continue;

    Problems problems = Settle();
    // The extra check needs a settled board, so it is left out when Settle has already found
    // something.
    if (problems.empty() && check) problems = check();
    if (!problems.empty()) problems.push_back(fmt::format("after move {} with seed {}", move, seed));
    if (isOver || !problems.empty()) return problems;
  }
  // Reached only when moves is below 1, since the last move returns from inside the loop.
  return {};
}

void SpecialCardsTable::FreezeAfter(float seconds) {
  TestWorld::Run(seconds);
  Time::SetScale(0);
}

}  // namespace special_cards
