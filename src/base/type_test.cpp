/*
 * Checks the text forms of enumerations and flags, and what generic code can do with described
 * records: find them by name, reach inherited members, compare and hash. Basket is the main
 * sample, with two bases, a list and a map.
 */
#include "base/type.h"

#include <gtest/gtest.h>

#include "base/enum.h"
#include "base/ordered_map.h"

namespace base {
namespace {

// Plum follows Apple and is 1, and Prune is a second name for that 1. The values are out of order
// on purpose: ValuesOf is expected to sort them and to list 1 once.
ENUM(Fruit, Pear = 2, Apple = 0, Plum, Prune = Plum, Rotten = -3, Large = 0x10);
FLAGS(Topping, None = 0, Cream = 1, Nuts = 1 << 1, Cherry = 4, Nutty = Nuts | Cherry);

TEST(Enum, KnowsItsNamesAndValues) {
  EXPECT_EQ(ValuesOf<Fruit>(), (std::vector{Fruit::Rotten, Fruit::Apple, Fruit::Plum, Fruit::Pear, Fruit::Large}));
  EXPECT_EQ(TextOf(Fruit::Prune), "Plum");
  EXPECT_EQ(TextOf(static_cast<Fruit>(7)), "7");
  EXPECT_EQ(Parse<Fruit>("Prune"), Fruit::Plum);
  EXPECT_EQ(Parse<Fruit>("-3"), Fruit::Rotten);
  EXPECT_EQ(Parse<Fruit>("pear", true), Fruit::Pear);
  // The last text is 2^32 + 2, which would pass for Pear if it were cut to 32 bits.
  for (const char* text : {"pear", "", "Pear, Plum", "4294967298"}) EXPECT_FALSE(Parse<Fruit>(text)) << text;
}

TEST(Enum, FlagsAreJoined) {
  EXPECT_EQ(TextOf(Topping::Cream | Topping::Cherry), "Cream, Cherry");
  // Cream | Nutty is 1 | 6 = 7. The joined name Nutty is preferred to Nuts and Cherry.
  EXPECT_EQ(TextOf(Topping::Cream | Topping::Nutty), "Cream, Nutty");
  // 9 is 8 + 1, and 8 has no name, so the whole value is written as a number instead of Cream with
  // a remainder.
  EXPECT_EQ(TextOf(static_cast<Topping>(9)), "9");
  EXPECT_EQ(Parse<Topping>("cherry,nuts", true), Topping::Nutty);
}

struct Named {
  static void Describe(Describing<Named>& type);
  std::optional<std::string> name;
};

struct Counted {
  static void Describe(Describing<Counted>& type);
  int32_t count = 0;
};

// Named comes first and has data, so Counted doesn't start where Basket does. That makes a
// forgotten base offset show up in the test below.
struct Basket : Named, Counted {
  static void Describe(Describing<Basket>& type);
  std::vector<int32_t> weights;
  OrderedMap<Fruit, bool> ripe;
};

DESCRIBE(Named) {
  type.FIELD(name);
}

DESCRIBE(Counted) {
  type.FIELD(count);
}

DESCRIBE(Basket) {
  type.Name("OldBasket").From<Named>().From<Counted>().FIELD(weights).FIELD(ripe);
}

TEST(Type, ReachesTheMembersOfASecondBase) {
  Basket basket;
  // Only OldBasket, the pinned name, comes from the description; the qualifiers around it must not
  // hinder the search.
  const Type* type = FindType("Game.Shop.OldBasket, Game");
  ASSERT_EQ(type, &TypeOf<Basket>());
  EXPECT_EQ(type->FindField("count")->In(&basket), &basket.count);
  EXPECT_EQ(type->Upcast(&basket, TypeOf<Counted>()), static_cast<Counted*>(&basket));
  EXPECT_EQ(TypeOf<Named>().Upcast(&basket, TypeOf<Counted>()), nullptr);
}

TEST(Type, EqualityTellsAbsentFromEmptyAndIgnoresAMapsOrder) {
  Basket a;
  Basket b;
  a.ripe = {{Fruit::Pear, true}, {Fruit::Plum, false}};
  b.ripe = {{Fruit::Plum, false}, {Fruit::Pear, true}};
  EXPECT_TRUE(Equal(a, b));
  EXPECT_EQ(Hash(a), Hash(b));
  b.name = "";
  EXPECT_FALSE(Equal(a, b));
  // Makes the names equal again, so that the weights alone decide the last comparison.
  a.name = "";
  a.weights = {1};
  b.weights = {2};
  EXPECT_FALSE(Equal(a, b));
}

TEST(Type, TheHashMixesMembersAndSkipsWhatIsAbsent) {
  // 2 * 397 is 794, and 794 ^ 5 is 799. An absent name leaves the starting 2 as it is.
  EXPECT_EQ(Hash(Counted{5}), (2 * 397) ^ 5);
  EXPECT_EQ(Hash(Named{}), 2);
}

}  // namespace
}  // namespace base
