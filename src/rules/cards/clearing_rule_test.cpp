/*
 * Checks the clearing rule against a table of card pairs, and checks that the card types listed by
 * each class agree with the real C++ classes of the objects. The first test builds its cards
 * directly. The second deals a game and asks its generator for cards, so that the objects compared
 * are those the game itself would make.
 */
#include <gtest/gtest.h>

#include "rules/testing/test_game.h"

namespace rules {

namespace {

// The cards made here all share the default id, so an id cannot tell them apart.
template <class T, class... Arguments>
std::shared_ptr<T> New(Arguments... arguments) {
  return std::make_shared<T>(CardId{}, arguments...);
}

CardPtr Regular(std::string_view face) {
  return New<RegularCard>(FaceOf(face));
}

TEST(ClearingRule, SaysWhatGoesOntoWhat) {
  const CardPtr wild = New<Wildcard>(false);
  const CardPtr redSuit = New<SuitCard>(SuitColor::Red);
  const CardPtr redFive = New<StrictColorCard>(SuitColor::Red, CardRank::N5);
  const CardPtr colorBomb = New<ColorBombCard>();
  const CardPtr plus = New<PlusCard>(1);
  const CardPtr freshHand = New<StickyHandCard>(FaceOf("9C"));
  // Keeps its own class instead of becoming a CardPtr, because SetIsUsed is called on it before it
  // goes into the table.
  const auto usedHand = New<StickyHandCard>(FaceOf("9C"));
  usedHand->SetIsUsed(true);
  // Each row holds the card to play, the card below it and the expected answer. The first two rows
  // cover the step between king and ace in both directions.
  const std::tuple<CardPtr, CardPtr, bool> cases[] = {
      {Regular("KH"), Regular("AS"), true},
      {Regular("AH"), Regular("KS"), true},
      {Regular("3H"), Regular("AH"), false},
      {Regular("3H"), Regular("3H"), false},
      {Regular("3H"), nullptr, false},
      {Regular("3H"), wild, true},
      {Regular("3H"), colorBomb, false},
      {Regular("6H"), redFive, true},
      {Regular("6S"), redFive, false},
      {redFive, Regular("4C"), false},
      {redFive, freshHand, true},
      {Regular("2D"), usedHand, false},
      {Regular("8D"), usedHand, true},
      {Regular("2D"), redSuit, true},
      {Regular("2C"), redSuit, false},
      {redSuit, Regular("QC"), false},
      {redSuit, New<SuitCard>(SuitColor::Black), true},
      {plus, colorBomb, true},
      {plus, nullptr, true},
      {plus, wild, false},
      {New<HoldSlotSquatterCard>(), Regular("2D"), false},
      {New<ChocolateBlockerCard>(FaceOf("3H"), ActivationCondition::AnyClub), Regular("2D"), false},
  };
  for (const auto& [card, below, fits] : cases)
    EXPECT_EQ(CanBeClearedOnto(card, below), fits) << TextOf(card) << " onto " << TextOf(below);
  // Even a wildcard below does not help: JudgeClearing has no answer for a UFO, so the call throws
  // before any comparison with the lower card counts.
  EXPECT_THROW(CanBeClearedOnto(New<UfoCard>(), wild), base::ArgumentOutOfRangeError);
}

template <class... Classes>
void ExpectTypesToAgreeWithClasses(const CardPtr& card) {
  // Both lists are expanded from the same pack and so have the same order; a differing position
  // points to the class whose types are wrong.
  const std::vector<bool> byType{Is<Classes>(card)...};
  EXPECT_EQ(byType, std::vector<bool>{(dynamic_cast<Classes*>(card.get()) != nullptr)...}) << TextOf(card);
}

// As casts without a check, so a class that lists a wrong type would corrupt memory.
TEST(Cards, TheTypesThatAClassListsAreThoseOfItsObjects) {
  TestGame game({}, "2H");
  CardGenerator& generator = game.Deal().CardGenerator();
  // CreateCard has no case that makes either of these, so they come from their own methods.
  Cards cards{generator.CreateLollipopCard(true), generator.CreateRiggedRegularCards(1).front()};
  for (const CardType type : base::ValuesOf<CardType>()) {
    if (type == CardType::EmptySlot || type == CardType::LollipopCard) continue;
    // Several types refuse a slot without a condition, and the strict linked card accepts only a
    // red or a black one, so each slot gets exactly one.
    const auto condition =
        type == CardType::ChocolateCard ? ActivationCondition::AnyClub : ActivationCondition::AnyRedCard;
    cards.push_back(generator.CreateCard(SlotDefinition{.Type = type, .ActivationConditions = {condition}}));
    EXPECT_EQ(cards.back()->Type(), type);
  }
  for (const CardPtr& card : cards) {
    ExpectTypesToAgreeWithClasses<IFlippableCard, IRegularCard, IBlockerCard, RegularCard, RiggedRegularCard,
                                  RegularCardWithBlocker, PlusCard, LinkedBlockerCard, MultiLockCard>(card);
  }
}

}  // namespace

}  // namespace rules
