/*
 * Builds small boards of blocker cards and stops some of them at a chosen instant, so that a look
 * or one moment of an animation stands still. A scene lays out its cards with Row, starts them
 * with Play, and may then tap a card or the stock. FreezeAfter comes last and counts its seconds
 * from there, so the time already spent in Run adds to it. The helpers at the top make the cards
 * that need an activation condition.
 */
#include "engine/testing/gallery.h"
#include "special_cards/testing/special_cards_table.h"

namespace special_cards {
namespace {

using enum rules::CardRankDefinition;
using Kind = rules::CardType;
using Suit = rules::CardSuitDefinition;
using Table = SpecialCardsTable;

// The condition, not the suit of the card, decides which chocolate picture is drawn: a nine of
// clubs with AnyHeart wears the heart bar. Pass one of the four single-suit conditions, as the
// controller throws on others.
levels::CardDefinition Chocolate(rules::CardRankDefinition rank, Suit suit, rules::ActivationCondition condition) {
  levels::CardDefinition card = Table::CardOf(Kind::ChocolateCard, rank, suit);
  card.activationConditions = {condition};
  return card;
}

levels::CardDefinition StrictLinked(rules::CardRankDefinition rank) {
  levels::CardDefinition card = Table::CardOf(Kind::StrictColorLinkedCard, rank, Suit::Hearts, 1);
  card.activationConditions = {rules::ActivationCondition::AnyRedCard};
  return card;
}

// A five lies one rank above the four that the tapping scenes start with, and as a heart it also
// meets the AnyHeart condition of the chocolate.
const levels::CardDefinition plain = Table::CardOf(Kind::RegularCard, N5, Suit::Hearts);

}  // namespace

GALLERY(SpecialCardsWorld, blockers_at_rest) {
  Play(Row(
      {CardOf(Kind::ConveyorCard, N6, Suit::Clubs, 0), CardOf(Kind::ConveyorCard, Q, Suit::Hearts, 1),
       CardOf(Kind::ShifterCard, N4, Suit::Diamonds), CardOf(Kind::ShifterCard, J, Suit::Spades),
       CardOf(Kind::ShyCard, N4, Suit::Clubs, 1), CardOf(Kind::ShyCard, N4, Suit::Clubs, 0),
       CardOf(Kind::LiquoriceCard, N8, Suit::Hearts, 1), CardOf(Kind::LiquoriceCard, N5, Suit::Clubs, 2),
       Chocolate(N7, Suit::Hearts, rules::ActivationCondition::AnyHeart),
       Chocolate(N10, Suit::Diamonds, rules::ActivationCondition::AnyClub), CardOf(Kind::BombCard, N5, Suit::Clubs, 6),
       CardOf(Kind::BombCard, J, Suit::Hearts, 3), CardOf(Kind::BombCard, N10, Suit::Diamonds, 1),
       levels::CardDefinition::CreateMystery(), levels::CardDefinition::CreateSuit(rules::SuitColor::Red, true),
       CardOf(Kind::StrictColorCard, N10, Suit::Spades, 1)},
      {N2}));
}

GALLERY(SpecialCardsWorld, blockers_in_company) {
  const levels::CardDefinition cloud = CardOf(Kind::LocationCard, N3, Suit::Spades);
  // The two cards of each linked pair stand apart with other cards between them, so their string
  // has something to span. The moving locks come in pairs with the same last argument: 0, 1 and 2.
  Play(Row({CardOf(Kind::LinkedCard, N9, Suit::Diamonds), CardOf(Kind::FlyingCard, N6, Suit::Clubs, 2), cloud,
            CardOf(Kind::LinkedCard, Q, Suit::Clubs), StrictLinked(N7), cloud, StrictLinked(N2),
            CardOf(Kind::MovingLockCard, N8, Suit::Clubs, 0), CardOf(Kind::MovingLockCard, N5, Suit::Diamonds, 0),
            CardOf(Kind::MovingLockCard, N2, Suit::Spades, 1), CardOf(Kind::MovingLockCard, K, Suit::Hearts, 1),
            CardOf(Kind::MovingLockCard, N9, Suit::Hearts, 2), CardOf(Kind::MovingLockCard, A, Suit::Spades, 2), plain},
           {N2}));
}

GALLERY(SpecialCardsWorld, blockers_take_a_turn) {
  Play(Row({CardOf(Kind::ConveyorCard, N6, Suit::Clubs, 0), CardOf(Kind::ConveyorCard, Q, Suit::Hearts, 1),
            CardOf(Kind::ShifterCard, N4, Suit::Diamonds), CardOf(Kind::ShyCard, N4, Suit::Clubs, 1),
            CardOf(Kind::BombCard, N5, Suit::Clubs, 4)},
           {N2}));
  TapStock();
  // A tick lasts 0.5 s, so this stops in the middle of it. The bomb starts at 4, and a step to 3
  // also takes its animation from "Slow" to "Medium".
  FreezeAfter(0.15f);
}

GALLERY(SpecialCardsWorld, bomb_explodes) {
  Play(Row({plain, CardOf(Kind::BombCard, N9, Suit::Clubs, 1), plain}, {N2}));
  TapStock();
  // The tick of 0.5 s and the burn-down of 0.3 s run one after the other in the queue, which puts
  // the burst at about 0.8 s and this picture shortly after it.
  FreezeAfter(0.98f);
}

GALLERY(SpecialCardsWorld, chocolate_is_hit) {
  // The chocolate is three places from the tapped card, against one in chocolate_melts. The flight
  // time of the sign depends on that distance, so a change of the row also shifts what the freeze
  // catches.
  Play(Row({plain, plain, plain, Chocolate(N9, Suit::Clubs, rules::ActivationCondition::AnyHeart)}, {N4}));
  Tap(CardAt(0));
  FreezeAfter(0.22f);
}

GALLERY(SpecialCardsWorld, chocolate_melts) {
  Play(Row({plain, Chocolate(N9, Suit::Clubs, rules::ActivationCondition::AnyHeart)}, {N4}));
  Tap(CardAt(0));
  FreezeAfter(0.38f);
}

GALLERY(SpecialCardsWorld, liquorice_snaps) {
  Play(Row({plain, CardOf(Kind::LiquoriceCard, N5, Suit::Clubs, 2), plain}, {N4}));
  Tap(CardAt(1));
  FreezeAfter(0.52f);
}

GALLERY(SpecialCardsWorld, flying_card_flies) {
  Play(Row({CardOf(Kind::FlyingCard, N5, Suit::Clubs, 1), plain, plain, CardOf(Kind::LocationCard, N9, Suit::Spades)},
           {N4}));
  Tap(CardAt(0));
  FreezeAfter(0.55f);
}

GALLERY(SpecialCardsWorld, mystery_card_opens) {
  Play(Row({levels::CardDefinition::CreateMystery(), levels::CardDefinition::CreateMystery(), plain}, {N4}));
  Tap(CardAt(0));
  Run(0.2f);
  Tap(CardAt(1));
  // The first card has then had 0.34 s since its tap and the second 0.14 s, so one picture holds
  // two stages of the opening.
  FreezeAfter(0.14f);
}

GALLERY(SpecialCardsWorld, link_breaks) {
  Play(Row({CardOf(Kind::LinkedCard, N5, Suit::Diamonds), plain, plain, CardOf(Kind::LinkedCard, Q, Suit::Clubs)},
           {N4}));
  Tap(CardAt(0));
  FreezeAfter(0.44f);
}

GALLERY(SpecialCardsWorld, moving_lock_slides) {
  Play(Row({CardOf(Kind::MovingLockCard, N9, Suit::Clubs, 3), plain, plain,
            CardOf(Kind::MovingLockCard, J, Suit::Spades, 3)},
           {N4}));
  // The board runs for a while before the tap, so the freeze falls 0.63 s after the start and 0.33
  // s after the tap.
  Run(0.3f);
  Tap(CardAt(1));
  FreezeAfter(0.33f);
}

}  // namespace special_cards
