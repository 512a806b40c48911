/*
 * Sets up pictures of the special cards in small levels and some shipped ones. Row gives its cards
 * the slots from 0 and a four to play on; Covered lays a further card on a slot and gives it the
 * next free number. Tap starts a show, Settle lets it finish and FreezeAfter stops it midway, so a
 * freeze time belongs to the step just before it.
 */
#include "engine/testing/gallery.h"
#include "special_cards/testing/special_levels.h"

namespace special_cards {
namespace {

using enum rules::CardRankDefinition;
using enum rules::SuitColor;
using enum rules::CardDirection;
using Kind = rules::CardType;
using Suit = rules::CardSuitDefinition;
using Needs = rules::MultiLockRequisiteType;
using levels::CardDefinition;

const CardDefinition club = Plain(N9, Suit::Clubs);
const CardDefinition spade = Plain(Q, Suit::Spades);
const CardDefinition sticky = SpecialCardsTable::CardOf(Kind::StickyHandCard, N5, Suit::Hearts);
const CardDefinition repair = Special(Kind::UfoRepairCard);

}  // namespace

GALLERY(SpecialCardsWorld, mechanics_locks) {
  const CardDefinition four =
      CardDefinition::CreateMultiLockCardWithBomb(true, 4, 3, {Needs::Spades, Needs::Hearts, Needs::Clubs, Needs::N10});
  CardDefinition three = CardDefinition::CreateMultiLockCard(true, {Needs::Hearts, Needs::Diamonds, Needs::K});
  three.addons = {{.type = rules::AddonType::Locking}};
  // Nothing is tapped: locks and keys of the same four numbers stand beside multi-locks with one,
  // three and four needs.
  Play(Row(
      {Special(Kind::LockCard, 0), Special(Kind::LockCard, 1), Special(Kind::LockCard, 2), Special(Kind::LockCard, 3),
       Special(Kind::KeyCard, 0), Special(Kind::KeyCard, 1), Special(Kind::KeyCard, 2), Special(Kind::KeyCard, 3), four,
       three, CardDefinition::CreateMultiLockCard(true, {Needs::Clubs}), Special(Kind::PlusCard, 3),
       Special(Kind::CurrencyRewardCard, 100), Special(Kind::ColorBombCard), sticky, Plain(N5)},
      {N4}));
}

GALLERY(SpecialCardsWorld, mechanics_machines) {
  levels::LevelData level =
      Row({Cannon(Red, Right, 3), club, spade, Special(Kind::UfoCrashedCard), repair, repair, Cannon(Black, Left, 12),
           club, club, spade, sticky, spade, Special(Kind::HoldSlotSquatterCard), club},
          {N4});
  // The row takes slots 0 to 13, so these covers get 14 and 15 and the gates 16 and 17; the row's
  // own numbers stay as they were.
  level = Covered(Covered(level, 10, club), 12, spade);
  level = Covered(level, 7, Colored(Red, Special(Kind::HoldSlotGateCard)));
  Play(Covered(level, 9, Colored(Black, Special(Kind::HoldSlotGateCard))));
  Settle();
  TapDiscardPile();
  FreezeAfter(2.6f);
}

GALLERY(SpecialCardsWorld, mechanics_key_leap) {
  // The key stands between two locks of its number, so it leaps both ways at once.
  Play(Row({Special(Kind::LockCard, 1), club, Special(Kind::KeyCard, 1), spade, club, Special(Kind::LockCard, 1)},
           {N4}));
  Tap(CardAt(2));
  // Falls within the leap, which lasts 0.26 seconds by default.
  FreezeAfter(0.15f);
}

GALLERY(SpecialCardsWorld, mechanics_unlock) {
  // The five opens the lock with one need and meets one of the five needs of the other, so both
  // answers are in the picture.
  Play(Row(
      {CardDefinition::CreateMultiLockCard(true, {Needs::Hearts}), Plain(N5), Special(Kind::CurrencyRewardCard, 50),
       CardDefinition::CreateMultiLockCard(true, {Needs::N5, Needs::Clubs, Needs::Spades, Needs::A, Needs::J}), spade},
      {N4}));
  Tap(CardAt(1));
  FreezeAfter(0.55f);
}

GALLERY(SpecialCardsWorld, mechanics_plus) {
  Play(Row({Special(Kind::PlusCard, 3), club, spade, club, spade}, {N4}));
  Tap(CardAt(0));
  FreezeAfter(0.4f);
}

GALLERY(SpecialCardsWorld, mechanics_color_bomb) {
  Play(
      Row({club, spade, Plain(N2), club, spade, Plain(K), club, Special(Kind::ColorBombCard), spade, Plain(N7)}, {N4}));
  Tap(CardAt(7));
  FreezeAfter(1.05f);
}

GALLERY(SpecialCardsWorld, mechanics_saucer) {
  Open(Boosted(ShippedLevel(19), {rules::ItemType::UfoPreGameBooster}));
  // The wait is for the object itself, as the time until it comes depends on the level's opening;
  // the freeze counts from there.
  RunUntil([] { return engine::SceneObject::FindNamed("UfoLaser(Clone)") != nullptr; });
  FreezeAfter(0.45f);
}

GALLERY(SpecialCardsWorld, mechanics_crash) {
  Open(56);
  RunUntil([] { return engine::SceneObject::FindNamed("UfoTrail(Clone)") != nullptr; });
  FreezeAfter(0.22f);
}

GALLERY(SpecialCardsWorld, mechanics_cannon) {
  Play(Row({Cannon(Red, Right, 1), Plain(N5), club, spade, club, spade, club, spade}, {N4}));
  Tap(CardAt(1));
  FreezeAfter(0.95f);
}

GALLERY(SpecialCardsWorld, mechanics_sticky_hand) {
  Play(Covered(Row({club, Special(Kind::LockCard), Special(Kind::LockCard), sticky}, {N4}), 0, spade));
  Tap(CardAt(3));
  FreezeAfter(0.9f);
}

GALLERY(SpecialCardsWorld, mechanics_squatter) {
  Play(Covered(Row({Special(Kind::HoldSlotSquatterCard), Plain(N6), Plain(N7), club, spade}, {N4}), 0, Plain(N5)));
  // Slot 5 is the five that covers the squatter and goes first; the six at slot 1 can then follow
  // it.
  for (const int slot : {5, 1}) {
    Tap(CardAt(slot));
    Settle();
  }
}

GALLERY(SpecialCardsWorld, mechanics_squatter_is_hit) {
  Play(Covered(Row({Special(Kind::HoldSlotSquatterCard), Plain(N6), club, spade}, {N4}), 0, Plain(N5)));
  Tap(CardAt(4));
  Settle();
  Tap(CardAt(1));
  FreezeAfter(0.14f);
}

GALLERY(SpecialCardsWorld, mechanics_gate_opens) {
  const levels::LevelData level = Row({club, spade, Plain(N7), club, spade}, {N4});
  Play(Covered(Covered(level, 1, Colored(Red, Special(Kind::HoldSlotGateCard))), 3,
               Colored(Black, Special(Kind::HoldSlotGateCard))));
  Run(0.5f);
  TapDiscardPile();
  FreezeAfter(0.08f);
}

GALLERY(SpecialCardsWorld, mechanics_fish) {
  Play(Row({Special(Kind::WildCard), club, spade, club, spade, club, spade}, {N4}));
  Tap(CardAt(0));
  Settle();
  // The queen at slot 6 could not follow the four, but the wild card takes it once it has landed.
  Tap(CardAt(6));
  FreezeAfter(0.3f);
}

}  // namespace special_cards
