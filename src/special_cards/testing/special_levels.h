/*
 * Small builders for card definitions and levels, made to be nested. Those that change a card or a
 * level take it by value and return the changed copy, so one base level can serve several cases.
 */
#pragma once

// Cards and small levels for the tests and pictures of the cards that clear others.

#include "special_cards/testing/special_cards_table.h"

namespace special_cards {

inline levels::CardDefinition Plain(rules::CardRankDefinition rank,
                                    rules::CardSuitDefinition suit = rules::CardSuitDefinition::Hearts) {
  return SpecialCardsTable::CardOf(rules::CardType::RegularCard, rank, suit);
}

inline levels::CardDefinition Special(rules::CardType type, int additionalData = 0) {
  return {.type = type, .forceFaceUp = true, .additionalData = additionalData};
}

inline levels::CardDefinition Colored(rules::SuitColor color, levels::CardDefinition card) {
  using enum rules::ActivationCondition;
  // Replaces whatever conditions the card had. A color other than Red gives the black condition.
  card.activationConditions = {color == rules::SuitColor::Red ? AnyRedCard : AnyBlackCard};
  return card;
}

inline levels::CardDefinition Cannon(rules::SuitColor color, rules::CardDirection direction, int counter) {
  levels::CardDefinition card = Colored(color, Special(rules::CardType::SodaCannonCard));
  // The additional data carries two values, told apart by the second argument: 0 for the direction
  // and 1 for the counter.
  card.UpdateCardDefinitionWithAdditionalData(static_cast<int>(direction), 0);
  card.UpdateCardDefinitionWithAdditionalData(counter, 1);
  return card;
}

// Lays one more card over a slot.
inline levels::LevelData Covered(levels::LevelData level, int slot, levels::CardDefinition cover) {
  // A slot outside the tableau throws here. What is not changed below is taken over from the
  // covered card.
  levels::CardData card = level.Tableau.at(slot);
  card.Position.z -= 2;
  card.Definition = std::move(cover);
  card.Layer += 1;
  // This is free as long as ids run from 0 without gaps, as in Row: after ids 0 to 2 the cover
  // gets 3.
  card.Id = static_cast<int>(level.Tableau.size());
  level.Tableau.push_back(card);
  return level;
}

inline levels::LevelData Boosted(levels::LevelData level, const std::vector<rules::ItemType>& boosters) {
  // A new object, because the copied level still shares its old options with the caller's.
  level.StartingGameOptions = std::make_shared<levels::StartingGameOptions>();
  level.StartingGameOptions->Boosters = boosters;
  return level;
}

}  // namespace special_cards
