/*
 * Decides which levels a filter keeps. NumberOf reduces a level to one number, such as a count of
 * cards or an ordinal; Keeps measures it against the conditions, or against the choice itself, and
 * applies the exclusion last. Choices names what the value can stand for. For blockers and
 * boosters the same arrays serve Choices and NumberOf, so that a position in the list leads back
 * to its card type.
 */
#include "devtools/level_selector/level_filter.h"

#include <algorithm>

#include "base/text.h"
#include "levels/data/level_data.h"

namespace devtools {
namespace {

using enum rules::CardType;
using rules::CardType;

// After "Any".
constexpr CardType blockers[] = {
    LockCard, MultiLockCard,  LiquoriceCard,         MultiLockCardWithBomb, ChocolateCard,    ConveyorCard, LinkedCard,
    SuitCard, UfoRepairCard,  StrictColorCard,       HoldSlotSquatterCard,  MovingLockCard,   FlyingCard,   BombCard,
    ShyCard,  StickyHandCard, StrictColorLinkedCard, SodaCannonCard,        HoldSlotGateCard, ShifterCard};
// Choice 0 is "Any", so the first entry here is choice 1. Reordering either array changes what a
// chosen value means.
constexpr CardType boosters[] = {WildCard, ColorBombCard, UfoCard, LollipopCard};

template <class Values>
std::vector<std::string> NamesOf(const Values& values, std::vector<std::string> names = {}) {
  for (const auto value : values) names.push_back(base::TextOf(value));
  return names;
}

template <class Test>
int32_t CountCards(const levels::LevelData& level, Test isCounted) {
  return static_cast<int32_t>(
      std::ranges::count_if(level.Cards(), [&](const auto& card) { return isCounted(card.Definition.type); }));
}

int32_t CountCardsOf(const levels::LevelData& level, CardType wanted) {
  return CountCards(level, [wanted](CardType type) { return type == wanted; });
}

// On the tableau a UFO lies crashed.
CardType OnTheTableau(CardType booster) {
  return booster == UfoCard ? UfoCrashedCard : booster;
}

bool Holds(SubFilterType type, int32_t number, int32_t bound) {
  if (type == SubFilterType::Min) return number >= bound;
  // A type that is neither Min nor Max asks for an exact match.
  return type == SubFilterType::Max ? number <= bound : number == bound;
}

}  // namespace

std::vector<std::string> LevelSelectorFilter::Choices() const {
  switch (type) {
    case FilterType::CardType:
      // NumberOf casts the position to CardType, so the names have to follow the enum's numbers
      // from 0.
      return NamesOf(base::ValuesOf<CardType>());
    case FilterType::Blocker:
      return NamesOf(blockers, {"Any"});
    case FilterType::Booster:
      return NamesOf(boosters, {"Any"});
    case FilterType::LevelType:
      return NamesOf(base::ValuesOf<rules::LevelType>());
    case FilterType::Difficulty:
      return NamesOf(base::ValuesOf<levels::LevelDifficulty>());
    default:
      return {};
  }
}

int32_t LevelSelectorFilter::NumberOf(const levels::LevelData& level) const {
  switch (type) {
    case FilterType::Ordinal:
      return level.currentLevelOrdinal;
    case FilterType::CardType:
      return CountCardsOf(level, static_cast<CardType>(value));
    case FilterType::Blocker:
      return value == 0 ? CountCards(level, rules::IsBlocker) : CountCardsOf(level, blockers[value - 1]);
    case FilterType::Booster:
      // Choice 3, for example, is boosters[2], a UfoCard, and is counted as UfoCrashedCard.
      return value == 0 ? CountCards(level, [](CardType card) { return rules::IsBooster(card); })
                        : CountCardsOf(level, OnTheTableau(boosters[value - 1]));
    case FilterType::Stockpile:
      return level.StockPileCount;
    case FilterType::LevelType:
      return static_cast<int32_t>(level.Type);
    case FilterType::Difficulty:
      return static_cast<int32_t>(level.Difficulty);
    case FilterType::LevelVersion:
      return level.levelVersion;
  }
  throw base::NotImplementedError("FilterType " + base::TextOf(type));
}

bool LevelSelectorFilter::Keeps(const levels::LevelData& level) const {
  const int32_t number = NumberOf(level);
  const bool isAny = value == 0 && (type == FilterType::Blocker || type == FilterType::Booster);
  // "Any" has no number to equal, so one such card is enough. The != reverses the result when
  // exclude is set.
  if (subFilters.empty()) return (isAny ? number > 0 : number == value) != exclude;
  const auto holds = [&](const auto& sub) {
    // If the type compares with the choice, the condition's own value is ignored: Min with choice
    // 2 holds for 2 and up.
    return Holds(sub.type, number, ComparesWithTheChoice() ? value : sub.value);
  };
  // Exclusion turns round the joint result, not each condition: Min 2 with Max 4 keeps 3, and when
  // excluded keeps 1 and 5 instead.
  return std::ranges::all_of(subFilters, holds) != exclude;
}

}  // namespace devtools
