/*
 * Checks an authored level and turns it into the data that the simulator plays. Convert gathers
 * the layout, the stock pile, the options, the special card rules and the seed, and
 * CreateLayoutFrom does the work on the tableau. There the cards are sorted by id and checked
 * before slots are made from them, because a slot's index is its card's place in that order and
 * the links between slots are such indices. Overlaps are linked next, and empty slots for penalty
 * cards come last, since they go onto cards that nothing covers. Bad data ends the work with an
 * exception from Refuse.
 */
#include "levels/level_converter.h"

#include <fmt/core.h>

#include <algorithm>
#include <cmath>
#include <numbers>
#include <set>

#include "base/clock.h"
#include "base/errors.h"
#include "base/numbers.h"
#include "player_data/settings/special_card_settings.h"
#include "rules/special/hold_slot_gate/hold_slot_gate_card.h"

namespace levels {
namespace {

using framework::Float2;
using rules::CardType;

// Far beyond what fits on the screen, and small enough that a damaged number cannot exhaust the memory.
constexpr int32_t mostCards = 1000;

// Clockwise.
Float2 Rotate(Float2 point, float degrees) {
  // Negated because the usual formula turns counterclockwise. With 90 degrees, the point (0, 1)
  // goes to (1, 0).
  const double angle = -degrees * std::numbers::pi / 180;
  return {static_cast<float>(point.X * std::cos(angle) - point.Y * std::sin(angle)),
          static_cast<float>(point.X * std::sin(angle) + point.Y * std::cos(angle))};
}

// The rectangle that a card covers.
class Footprint {
 public:
  explicit Footprint(const CardData& card)
      : centre{card.Position.x, card.Position.z}, degrees(card.Rotation), size(SizeOf(card.Definition)) {}

  // Only corners and centres are tried: levels are built on what this answers.
  bool Overlaps(const Footprint& other) const {
    // Fractions of the card's size, measured from its centre: four corners, then the centre
    // itself.
    constexpr Float2 probes[] = {{-0.5f, -0.5f}, {0.5f, -0.5f}, {0.5f, 0.5f}, {-0.5f, 0.5f}, {0, 0}};
    // Both directions are needed: a small card lying wholly inside a large one has its corners in
    // the large one, but the large one's corners are outside the small one.
    return std::ranges::any_of(
        probes, [&](Float2 probe) { return Contains(other.PointAt(probe)) || other.Contains(PointAt(probe)); });
  }

 private:
  static framework::Size2D SizeOf(const CardDefinition& card) {
    // Hold slot gates have a size of their own, and a positive additionalData selects which one.
    // Other types share CardSize.
    if (card.type != CardType::HoldSlotGateCard) return LevelConverter::CardSize;
    return rules::HoldSlotGateCard::GetHoldSlotGateSize(card.additionalData > 0);
  }

  Float2 PointAt(Float2 relative) const {
    const Float2 offset = Rotate({relative.X * size.Width, relative.Y * size.Height}, degrees);
    return {centre.X + offset.X, centre.Y + offset.Y};
  }

  bool Contains(Float2 point) const {
    // Turning the point back by the card's own angle lets it be compared with an upright
    // rectangle.
    const Float2 local = Rotate({point.X - centre.X, point.Y - centre.Y}, -degrees);
    // The edges belong to the card, so cards that just touch overlap: two upright cards 6.25 apart
    // in x meet at 3.125 and count.
    return std::abs(local.X) <= size.Width / 2 && std::abs(local.Y) <= size.Height / 2;
  }

  Float2 centre;
  float degrees;
  framework::Size2D size;
};

[[noreturn]] void Refuse(const LevelData& level, std::string_view reason) {
  throw base::InvalidDataError(
      fmt::format("Level \"{}\" ({}) cannot be played: {}", level.Name, level.LevelId(), reason));
}

template <class E>
bool AreDefined(const std::vector<E>& values) {
  return std::ranges::all_of(values, base::IsDefined<E>);
}

void CheckCard(const LevelData& level, const CardData& card) {
  const CardDefinition& definition = card.Definition;
  // An enum read from data can hold a number that names no enumerator, so these are refused before
  // the simulator sees them.
  if (!base::IsDefined(definition.type) || !base::IsDefined(definition.suit) || !base::IsDefined(definition.rank) ||
      !AreDefined(definition.multiLockRequiredCards) || !AreDefined(definition.activationConditions)) {
    Refuse(level, fmt::format("card {} has an unknown type, suit, rank or condition.", card.Id));
  }
  // Looks at the first addon because SlotOf instantiates that one. A card without addons passes.
  if (!definition.addons.empty() && definition.addons[0].type != AddonType::Bomb &&
      definition.addons[0].type != AddonType::Locking) {
    Refuse(level, fmt::format("card {}: Addon not defined in AddonDefinition", card.Id));
  }
}

void CheckPiles(const LevelData& level) {
  if (level.Tableau.empty()) Refuse(level, "it has no cards.");
  // Exactly 1000 is still accepted. The limit on the tableau also bounds LinkOverlapping, which
  // compares all pairs of cards.
  if (std::ssize(level.Tableau) > mostCards || level.StockPileCount > mostCards)
    Refuse(level, "it has too many cards.");
  for (const rules::RegularCardDefinition& card : level.StockPileRiggedCards) {
    if (!base::IsDefined(card.Rank) || !base::IsDefined(card.Suit)) {
      Refuse(level, "a card of its stock pile has an unknown suit or rank.");
    }
  }
}

rules::TableauSlot SlotOf(const CardData& card, const std::set<int32_t>& layers) {
  const auto& addons = card.Definition.addons;
  // The layer becomes its rank among the distinct layers of the level: 1, 5 and 9 turn into 0, 1
  // and 2. The set must already hold the layers of all cards, or the ranks would shift.
  return {.SlotDefinition = card.Definition.ToSlotDefinition(),
          .Position = {card.Position.x, card.Position.z},
          .Rotation = framework::Angle2D::FromDegrees(card.Rotation),
          .Layer = static_cast<int32_t>(std::distance(layers.begin(), layers.find(card.Layer))),
          .Addon = addons.empty() ? nullptr : addons[0].Instantiate()};
}

void LinkOverlapping(rules::TableauLayout& layout, const std::vector<CardData>& cards) {
  for (int lower = 0; lower < std::ssize(cards); ++lower) {
    for (int upper = 0; upper < std::ssize(cards); ++upper) {
      // Cards on the same layer never cover each other, which also rules out a card covering
      // itself. The layer is compared first, so footprints are built just for pairs that can
      // matter.
      if (cards[upper].Layer <= cards[lower].Layer || !Footprint(cards[lower]).Overlaps(Footprint(cards[upper])))
        continue;
      layout[lower].Above.push_back(upper);
      layout[upper].Below.push_back(lower);
    }
  }
}

void AddEmptySlot(rules::TableauLayout& layout, const LevelData& level) {
  // Empty slots are skipped, so penalty cards spread over different cards instead of stacking up
  // on one. The card found is covered afterwards, and the next call moves on to another.
  const auto uncovered = std::ranges::find_if(layout, [](const rules::TableauSlot& slot) {
    return slot.Above.empty() && slot.SlotDefinition.Type != CardType::EmptySlot;
  });
  if (uncovered == layout.end()) Refuse(level, "its bomb locks have more penalty cards than it has uncovered cards.");
  // The current size is the index that the new slot is about to get. This link must be made before
  // push_back, which can move the slots and leave the iterator invalid.
  uncovered->Above.push_back(static_cast<int>(layout.size()));
  layout.push_back({.SlotDefinition = rules::SlotDefinition::CreateSpecialSlot(CardType::EmptySlot),
                    .Position = uncovered->Position,
                    .Rotation = uncovered->Rotation,
                    .Layer = uncovered->Layer + 1,
                    .Below = {static_cast<int>(uncovered - layout.begin())}});
}

}  // namespace

rules::TableauLayout LevelConverter::CreateLayoutFrom(const LevelData& levelData) {
  CheckPiles(levelData);
  std::vector<CardData> cards = levelData.Cards();
  std::ranges::sort(cards, {}, &CardData::Id);
  std::set<int32_t> layers;
  for (const CardData& card : cards) {
    // This pass has to finish before the first slot is made: a low layer found late would raise
    // the rank of the others.
    CheckCard(levelData, card);
    layers.insert(card.Layer);
  }

  rules::TableauLayout layout;
  // Wide enough for the sum over all cards, even if a single one asks for INT32_MAX.
  int64_t penaltyCards = 0;
  for (const CardData& card : cards) {
    layout.push_back(SlotOf(card, layers));
    if (card.Definition.type == CardType::MultiLockCardWithBomb) penaltyCards += card.Definition.cardBombPenaltyAmount;
  }
  LinkOverlapping(layout, cards);
  // A huge sum can't run for long, because each pass uses up one uncovered card and AddEmptySlot
  // refuses the level when none is left.
  for (; penaltyCards > 0; --penaltyCards) AddEmptySlot(layout, levelData);
  return layout;
}

rules::GameFeatures LevelConverter::GetGameFeatures(int32_t userLevelOrdinal, rules::LevelType levelType) {
  rules::GameFeatures features;
  for (const auto& [card, details] : Settings::SpecialCardSettings().SpecialCardDetails) {
    // The level named in the settings doesn't count yet: a card available after level 51 is
    // offered from level 52 on.
    const bool isAvailable = details.AvailableForMysteryCardAfterLevel < userLevelOrdinal;
    // The squatter is excluded from bonus levels but stays in availableSpecialCards, so a card can
    // be in both lists.
    const bool suitsLevel = levelType != rules::LevelType::Bonus || card != rules::SpecialCard::HoldSlotSquatterCard;
    if (isAvailable) features.availableSpecialCards.push_back(card);
    if (!isAvailable || !suitsLevel) features.specialCardsExclusions.push_back(card);
    if (details.NOTAvailableForMysteryCard) features.specialCardsNotAvailableForMysteryCard.push_back(card);
    // A weight of zero or less counts as 1.
    features.specialCardsWeights.emplace_back(card, std::max(details.Weight, 1));
    features.specialCardsRandomAdditionalDataMinMax[card] = {details.AdditionalDataRandomMin,
                                                             details.AdditionalDataRandomMax};
  }
  return features;
}

rules::DuvedodozLevelData LevelConverter::Convert(const LevelData& levelData,
                                                  std::shared_ptr<const rules::ISimulatorSettings> settings,
                                                  int32_t userLevelOrdinal, int32_t stockPileChange) {
  const StartingGameOptions options =
      levelData.StartingGameOptions ? *levelData.StartingGameOptions : StartingGameOptions();
  // Added in 64 bits so that the sum cannot overflow, then held at 1 or more: a pile of 10 with a
  // change of -100 becomes 1.
  const int64_t stockPileSize = std::max<int64_t>(int64_t{levelData.StockPileCount} + stockPileChange, 1);
  // Items in braces are evaluated from left to right, so a level that makes no sense is refused
  // before the features and the seed are worked out.
  return {CreateLayoutFrom(levelData),
          base::Narrow<int32_t>(stockPileSize),
          levelData.StockPileRiggedCards,
          std::move(settings),
          levelData.gameOptions,
          {options.Boosters, options.OnFireBoosters, options.CostMultipliers},
          GetGameFeatures(userLevelOrdinal, levelData.Type),
          options.Multiplier,
          levelData.Seed().value_or(base::Low32(base::Clock::Now().ticks)),
          levelData.Type};
}

}  // namespace levels
