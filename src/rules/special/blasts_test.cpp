/*
 * Sets off the color bomb, the UFO and the soda cannon on small tables and checks which cards they
 * hit and in what order. A subscriber copies the hit list from the event of the blast, and the
 * slots that are left show the outcome. The two are checked separately because a card with a
 * blocker can be hit and still stay.
 */
#include <gmock/gmock.h>

#include "rules/testing/test_game.h"

namespace rules {

namespace {

using testing::ElementsAre;

TEST(ColorBomb, HitsPlainCardsFirstAndOnlyWearsBlockersDown) {
  TestGame game({{.type = CardType::ColorBombCard},
                 {"2H", CardType::LiquoriceCard},
                 {"3H", CardType::ShyCard, 1},
                 {"4H"},
                 {.face = "5H", .on = {3}},
                 {.type = CardType::KeyCard}},
                "9S");
  Cards hit;
  game.bus->Subscribe<ColorBombActivatingEvent>(
      [&](const ColorBombActivatingEvent& blast) { hit = blast.DestroyedObjects; });
  game.Start();
  game.Clear(0);
  // The plain 5H comes first, then the liquorice and the shy card. The 4H beneath 5H and the key
  // card are not hit.
  EXPECT_THAT(hit, ElementsAre(game.Card(4), game.Card(1), game.Card(2)));
  EXPECT_THAT(game.Left(), ElementsAre(1, 2, 3, 5));
  // Cards 1 and 2 are still on the table but have lost their blockers.
  EXPECT_FALSE(game->Tableau().Find(HasActiveBlocker));
}

TEST(Ufo, FliesAfterItsLastRepairCardAndSparesWhatCanBePlayed) {
  const Place repair{.type = CardType::UfoRepairCard};
  TestGame game({{"8H"},
                 {"2H"},
                 {"3H"},
                 {.type = CardType::ChocolateCard, .condition = ActivationCondition::AnyClub},
                 {.type = CardType::UfoCrashedCard},
                 repair,
                 repair},
                "9S");
  UfoActivatingEvent flight;
  game.bus->Subscribe<UfoActivatingEvent>([&](const UfoActivatingEvent& ufo) { flight = ufo; });
  game.Start();
  game.Clear(5);
  // One repair card is still there, so the UFO can neither be cleared nor fly.
  EXPECT_FALSE(game.Clear(4));
  EXPECT_FALSE(flight.UfoCard);
  game.Clear(6);
  // 8H fits the open 9S and is spared. The chocolate card loses only its blocker, which is why it
  // is hit and yet left over.
  EXPECT_THAT(flight.DestroyedObjects, ElementsAre(game.Card(3), game.Card(1), game.Card(2)));
  EXPECT_THAT(flight.BlockerOnlyCardIds, ElementsAre(game.Card(3)->Id()));
  EXPECT_THAT(game.Left(), ElementsAre(0, 3));
}

TEST(SodaCannon, CountsItsColourOnceSpawnedAndSweepsOneSideNearestFirst) {
  const Place cannon{.type = CardType::SodaCannonCard, .data = 0x10, .condition = ActivationCondition::AnyRedCard};
  TestGame game({{"KH", CardType::LinkedCard},
                 {"KS", CardType::LinkedCard},
                 {"QS"},
                 cannon,
                 {.face = "2H", .on = {3}},
                 {"3S"},
                 {"4D"},
                 {"9C"}},
                "AS");
  Cards hit;
  game.bus->Subscribe<SodaCannonActivatingEvent>([&](const SodaCannonActivatingEvent& shot) {
    for (const auto& [card, slot] : shot.DestroyedObjects) hit.push_back(card);
  });
  game.Start();
  game.Clear(4);
  game.Clear(5);
  // 2H is red but was cleared while it still covered the cannon, and 3S is black. The shot comes
  // only with the red 4D.
  EXPECT_EQ(game.Card<SodaCannonCard>(3)->Counter(), 1);
  game.Clear(6);
  // The sweep goes left from slot 3 and spares 9C on the right. KH is not in the list but leaves
  // with its linked partner KS.
  EXPECT_THAT(hit, ElementsAre(game.Card(2), game.Card(1)));
  EXPECT_THAT(game.Left(), ElementsAre(7));
}

TEST(SodaCannon, WaitsUntilAnotherHasFired) {
  constexpr ActivationCondition red = ActivationCondition::AnyRedCard;
  const Place smashed{.type = CardType::SodaCannonCard, .data = 0x50, .condition = red};
  const Place nearlyFull{.type = CardType::SodaCannonCard, .data = 0x10, .condition = red};
  TestGame game({{"2H"}, {"3H"}, {"4H"}, smashed, nearlyFull, {"9C"}}, "AS");
  Cards hit;
  game.bus->Subscribe<SodaCannonActivatingEvent>([&](const SodaCannonActivatingEvent& shot) {
    // Appends the targets of every shot, so a card that both cannons hit would appear twice.
    for (const auto& [card, slot] : shot.DestroyedObjects) hit.push_back(card);
  });
  game.Start();
  game.Hammer(game.Card(3));
  // The three red cards are listed once, nearest first. Both cannons are gone afterwards and only
  // 9C stays.
  EXPECT_THAT(hit, ElementsAre(game.Card(2), game.Card(1), game.Card(0)));
  EXPECT_THAT(game.Left(), ElementsAre(5));
}

}  // namespace

}  // namespace rules
