/*
 * Makes the cards for a level's slots, its stock pile and its boosters. CreateCard picks the class
 * by the slot's type and passes most types with a rank and a suit on to CreateCardWithFace, which
 * gets their face from the deck. Stock pile cards are made either with a value from the deck or
 * with none, and GenerateNextRiggedCard works out a value from the cards that are uncovered at
 * that moment. Deck and generator draw on one seeded stream, so adding, dropping or reordering a
 * draw can change every later card of a level.
 */
#include "rules/dealing/card_generator.h"

#include "base/errors.h"
#include "rules/cards/lollipop_card.h"
#include "rules/cards/wildcard.h"
#include "rules/dealing/rigged_regular_card.h"
#include "rules/level/additional_data.h"
#include "rules/special/all_cards.h"
#include "rules/table/tableau.h"

namespace rules {

namespace {

// Throws for several conditions as well as for none, instead of quietly using the first.
ActivationCondition OnlyCondition(const SlotDefinition& slot) {
  if (slot.ActivationConditions.size() != 1) {
    throw base::InvalidOperationError(slot.ToString() + " must have exactly one activation condition");
  }
  return slot.ActivationConditions.front();
}

SuitColor StrictLinkColor(const SlotDefinition& slot) {
  if (slot.ActivationConditions.size() != 1) {
    throw base::InvalidOperationError("StrictColorLinkedBlockerCard must have exactly one activation condition");
  }
  if (slot.ActivationConditions.front() == ActivationCondition::AnyRedCard) return SuitColor::Red;
  if (slot.ActivationConditions.front() == ActivationCondition::AnyBlackCard) return SuitColor::Black;
  throw base::InvalidOperationError(
      "StrictColorLinkedBlockerCard must have activation condition AnyRedCard, or AnyBlackCard");
}

// Looks at the first condition only, and any condition other than AnyRedCard means black.
SuitColor CannonColor(const SlotDefinition& slot) {
  if (slot.ActivationConditions.empty())
    throw base::InvalidOperationError(slot.ToString() + " must have an activation condition");
  return slot.ActivationConditions.front() == ActivationCondition::AnyRedCard ? SuitColor::Red : SuitColor::Black;
}

CardDirection CannonDirection(const SlotDefinition& slot) {
  // One number in the slot carries both the direction, read here, and the value that CreateCard
  // reads with DecodeB.
  return AdditionalDataUtils::DecodeA(slot.AdditionalData) != 0 ? CardDirection::Right : CardDirection::Left;
}

}  // namespace

// The deck is built from random, so random must stay declared before deck in the class: members
// are initialised in the order of declaration, not of this list. Level data and tableau are kept
// as references and have to outlive the generator.
CardGenerator::CardGenerator(const DuvedodozLevelData& levelData, const Tableau& tableau, SimulatorLog logger)
    : levelData(levelData),
      tableau(tableau),
      logger(logger),
      random(levelData.Seed),
      deck(*levelData.SimulatorSettings, random) {}

CardPtr CardGenerator::CreateCard(const SlotDefinition& slot) {
  // What this number means depends on the type: a colour for a suit card, an amount or a position
  // for others, and nothing for a wildcard.
  const int data = slot.AdditionalData;
  switch (slot.Type) {
    case CardType::WildCard:
      return CreateWildcard(false);
    case CardType::PlusCard:
      return New<PlusCard>(data);
    case CardType::LockCard:
      return New<LockCard>(static_cast<LockAndKeyColor>(data));
    case CardType::KeyCard:
      return New<KeyCard>(static_cast<LockAndKeyColor>(data));
    case CardType::CurrencyRewardCard:
      return New<CurrencyRewardCard>(levelData.SimulatorSettings->GetCurrencyRewardCardReward());
    case CardType::MultiLockCard:
      return New<MultiLockCard>(slot.Requisites);
    case CardType::MultiLockCardWithBomb:
      return New<MultiLockCardWithBomb>(slot.CreatorTurns, slot.CreatorPenaltyAmount, slot.Requisites);
    case CardType::ColorBombCard:
      return New<ColorBombCard>();
    case CardType::UfoCard:
      return New<UfoCard>();
    case CardType::SuitCard:
      return New<SuitCard>(static_cast<SuitColor>(data));
    case CardType::MysteryCard:
      return CreateMysteryCard();
    case CardType::UfoRepairCard:
      return New<UfoRepairCard>(deck.Fresh(slot.Rank, slot.Suit));
    case CardType::UfoCrashedCard:
      return New<UfoCrashCard>();
    case CardType::StrictColorCard:
      // A strict colour card is a regular card too, but is handled here because its slot names a
      // colour, so only a rank is asked of the deck.
      return New<StrictColorCard>(static_cast<SuitColor>(data), deck.FreshRank(slot.Rank));
    case CardType::HoldSlotSquatterCard:
      return New<HoldSlotSquatterCard>();
    case CardType::LocationCard:
      return New<FlyingLocationCard>(data);
    case CardType::SodaCannonCard:
      return New<SodaCannonCard>(AdditionalDataUtils::DecodeB(data), CannonColor(slot), CannonDirection(slot));
    case CardType::HoldSlotGateCard:
      return New<HoldSlotGateCard>(OnlyCondition(slot), data);
    default:
      if (IRegularCard::types.Has(slot.Type)) return CreateCardWithFace(slot);
      throw base::ArgumentOutOfRangeError("slotDefinition", "Cannot create a card for: " + slot.ToString());
  }
}

CardPtr CardGenerator::CreateCardWithFace(const SlotDefinition& slot) {
  const bool isFresh = slot.Type == CardType::RegularCard &&
                       levelData.SimulatorSettings->ShufflingStrategy() == ShufflingStrategy::RandomInLayout;
  // The face is drawn before the class is chosen, so a strict linked card uses up a whole face
  // although it keeps only the rank.
  const RankAndSuit face = isFresh ? deck.Fresh(slot.Rank, slot.Suit) : deck.Take(slot.Rank, slot.Suit);
  const int data = slot.AdditionalData;
  switch (slot.Type) {
    case CardType::LiquoriceCard:
      return New<LiquoriceBlockerCard>(face, data);
    case CardType::ChocolateCard:
      return New<ChocolateBlockerCard>(face, OnlyCondition(slot));
    case CardType::ConveyorCard:
      return New<ConveyorBlockerCard>(face, static_cast<ConveyorType>(data));
    case CardType::LinkedCard:
      return New<LinkedBlockerCard>(face, data);
    case CardType::StrictColorLinkedCard:
      return New<StrictColorLinkedBlockerCard>(StrictLinkColor(slot), face.Rank, data);
    case CardType::MovingLockCard:
      return New<MovingLockBlockerCard>(face, data);
    case CardType::FlyingCard:
      // Takes a second face from the deck, after its first, so the cards made later move on by one
      // more value.
      return New<FlyingBlockerCard>(face, deck.Take(), data);
    case CardType::BombCard:
      return New<BombCard>(face, data);
    case CardType::ShyCard:
      return New<ShyBlockerCard>(face, data);
    case CardType::StickyHandCard:
      return New<StickyHandCard>(face);
    case CardType::ShifterCard:
      return New<ShifterCard>(face, deck, data, logger);
    default:
      // A type that IRegularCard lists but that has no case above would silently become a plain
      // regular card, so a new type needs its own case.
      return New<RegularCard>(face);
  }
}

CardPtr CardGenerator::CreateCard(CardType cardType) {
  switch (cardType) {
    case CardType::RegularCard:
      // Goes straight to Take, so the shuffling strategy that CreateCardWithFace looks at has no
      // say here.
      return New<RegularCard>(deck.Take());
    case CardType::WildCard:
    case CardType::ColorBombCard:
    case CardType::UfoCard:
      return CreateCard(SlotDefinition{cardType});
    default:
      throw base::ArgumentOutOfRangeError("cardType", "Cannot create a card for: " + base::TextOf(cardType));
  }
}

// std::ssize is signed, so a zero or negative count gives an empty list.
// CreateDifficultyManagedRiggedCards loops in the same way, and CreateStockPileCards relies on
// that when more cards are prescribed than asked for.
Cards CardGenerator::CreateCards(CardType cardType, int count) {
  Cards cards;
  while (std::ssize(cards) < count) cards.push_back(CreateCard(cardType));
  return cards;
}

CardPtr CardGenerator::CreateWildcard(bool userInventoryCard) {
  return New<Wildcard>(userInventoryCard);
}

CardPtr CardGenerator::CreateLollipopCard(bool userInventoryCard) {
  return New<LollipopCard>(userInventoryCard);
}

Cards CardGenerator::CreateStockPileCards(DuvedodozSimulator& simulator, int count) {
  // A bonus level ignores the prescribed cards altogether.
  if (levelData.IsBonus()) return CreateRiggedRegularCards(count);
  const auto& prescribed = levelData.StockPileRiggedCards;
  Cards cards = CreateDifficultyManagedRiggedCards(simulator, count - static_cast<int>(prescribed.size()));
  // The top of the pile is the end of the list, so the prescribed cards go in backwards and the
  // first of them is drawn first. With a count of 10 and 3 prescribed, 7 managed cards lie below
  // the third, second and first. All prescribed cards are added even if they exceed the count.
  for (auto definition = prescribed.rbegin(); definition != prescribed.rend(); ++definition) {
    cards.push_back(New<RegularCard>(deck.Take(definition->Rank, definition->Suit)));
  }
  return cards;
}

// Takes nothing from the deck, so these cards leave the faces of later ones as they were.
Cards CardGenerator::CreateRiggedRegularCards(int count) {
  Cards cards;
  while (std::ssize(cards) < count) cards.push_back(New<RiggedRegularCard>(std::nullopt, false));
  return cards;
}

// Each card is given the simulator as soon as it is made, before the next one takes its face.
Cards CardGenerator::CreateDifficultyManagedRiggedCards(DuvedodozSimulator& simulator, int count) {
  Cards cards;
  while (std::ssize(cards) < count) cards.emplace_back(New<RiggedRegularCard>(deck.Take(), true))->Init(simulator);
  return cards;
}

Cards CardGenerator::CreateRegularAndRiggedCards(int count, int riggedCardCount) {
  // With 5 cards of which 2 are rigged, 3 regular ones are made. If more rigged cards than the
  // count are asked for, no regular ones are made but all the rigged ones are, so the result is
  // longer than the count.
  Cards cards = CreateCards(CardType::RegularCard, count - std::min(count, riggedCardCount));
  for (CardPtr& rigged : CreateRiggedRegularCards(riggedCardCount)) cards.push_back(std::move(rigged));
  base::ShuffleAnywhere(cards, random);
  return cards;
}

Cards CardGenerator::CreateRegularAndOrRiggedCardsByLevelType(int count, int riggedCardCount) {
  return CreateRegularAndRiggedCards(count, levelData.IsBonus() ? riggedCardCount : 0);
}

RankAndSuit CardGenerator::GenerateNextRiggedCard() {
  const Cards onTop = tableau.GetCardsOnTop();
  // With no candidate this returns null without drawing a random number, which also keeps the
  // index off an empty list.
  const auto pickOne = [&](auto isCandidate) -> CardPtr {
    Cards candidates;
    std::ranges::copy_if(onTop, std::back_inserter(candidates), isCandidate);
    return candidates.empty() ? nullptr : candidates[random.Next(static_cast<int>(candidates.size()))];
  };

  // Regular cards come first and suit cards are tried only if none qualifies. A linked card that
  // is still blocked is left out, as a draw that matches it would not help the player.
  if (const CardPtr card =
          pickOne([](CardRef other) { return Is<IRegularCard>(other) && !IsBlockedLinkedCard(other); })) {
    const IRegularCard& target = *As<IRegularCard>(card);
    // A conveyor moves on with this very draw.
    const auto* conveyor = As<ConveyorBlockerCard>(card);
    const CardRank rank = conveyor ? conveyor->GetNextRank() : target.Rank();
    // A seven gives an eight or a six, and a king gives an ace or a queen.
    const CardRank neighbour = base::NextBoolean(random) ? GetSuccessor(rank) : GetPredecessor(rank);
    return {neighbour,
            deck.FreshSuit(Is<StrictColorCard>(card) ? RandomSuitOf(target.Color()) : CardSuitDefinition::Random)};
  }
  if (const CardPtr card = pickOne(Is<SuitCard>)) {
    // Any rank will do, because a suit card looks only at the colour of the card below it.
    return deck.Fresh(CardRankDefinition::Random, RandomSuitOf(As<SuitCard>(card)->Color()));
  }
  logger.Warning("Rigging empty tableau (or with no suitable cards)!");
  // The last resort is an ordinary card from the deck, which need not fit anything.
  return deck.Take();
}

void CardGenerator::ReturnToDeck(const Cards& cards) {
  // The deck hands out the value returned last, so the cards are returned from last to first.
  // Cards without a rank and a suit are passed over.
  for (auto card = cards.rbegin(); card != cards.rend(); ++card) {
    if (const auto* regular = As<IRegularCard>(*card)) deck.Return(regular->GetRankAndSuit());
  }
}

int CardGenerator::GenerateRandomNumber(int min, int max) {
  // Positions come back last in, first out: if an undo hands back 7 and then 4, the next calls
  // give 4 and then 7, as in the original play. The random stream does not move meanwhile.
  if (randomStockPilePositions.empty()) return random.Next(min, max);
  const int position = randomStockPilePositions.back();
  randomStockPilePositions.pop_back();
  return position;
}

float CardGenerator::GenerateRandomNumber(float min, float max) {
  return static_cast<float>(min + (max - min) * random.NextDouble());
}

}  // namespace rules
