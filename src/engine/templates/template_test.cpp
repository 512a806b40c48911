/*
 * Runs small texts through the loader, and checks the resulting trees, the error messages and the
 * addresses of fields. The components declared first give the texts something to fill in: a Sweet
 * holds values of many kinds, and a Jar holds references to Sweets, nodes and files. Several tests
 * share one sample text, so a change to it reaches the tests of values, of garbled input and of
 * addresses alike.
 */
#include "engine/templates/template.h"

#include <gmock/gmock.h>

#include <random>

#include "engine/assets/assets.h"
#include "engine/core/registry.h"
#include "engine/core/scenes.h"
#include "engine/core/transform.h"
#include "engine/templates/property.h"
#include "engine/testing/engine_fixture.h"

namespace engine {
namespace {

using ::testing::ElementsAre;
using ::testing::HasSubstr;
using ::testing::IsEmpty;

ENUM(Flavour, Mint, Cherry);

// A nested record, which texts fill by position (`wrapping=3,4`) or by member
// (`wrapping.right=7`).
struct Wrapping {
  static void Describe(base::Describing<Wrapping>& type) { type.FIELD(left).FIELD(right); }
  int left = 0;
  int right = 0;
};

// Its fields cover a text, a number, a flag, an enum, a colour, a record and a map of lists, so
// one component exercises most branches of the value reader.
struct Sweet : Component {
  static void Describe(base::Describing<Sweet>& type) {
    type.FIELD(text).FIELD(weight).FIELD(sticky).FIELD(flavour).FIELD(color).FIELD(wrapping).FIELD(prices);
  }
  void Eat(std::string_view how) { text = how; }

  std::string text;
  float weight = 1;
  bool sticky = false;
  Flavour flavour = Flavour::Mint;
  Color color;
  Wrapping wrapping;
  std::map<Flavour, std::vector<int>> prices;
};
COMPONENT(Sweet).Method<&Sweet::Eat>("Eat");

// Inherits the description and the method of Sweet, and fits wherever a Ref<Sweet> is wanted.
struct Toffee : Sweet {};
COMPONENT(Toffee);

struct Jar : Component {
  static void Describe(base::Describing<Jar>& type) { type.FIELD(favourite).FIELD(lid).FIELD(stock).FIELD(note); }
  // Noted inside the hook, because a check made after the build couldn't tell whether the
  // reference and the parent were in place in time.
  void OnCreated() override { boundWhenCreated = favourite && Owner().Parent(); }

  Ref<Sweet> favourite;
  OptionalRef<SceneObject> lid;
  std::vector<Ref<Sweet>> stock;
  OptionalRef<TextAsset> note;
  bool boundWhenCreated = false;
};
COMPONENT(Jar);

class Templates : public EngineTest {
 protected:
  // Parses and builds, so errors of both stages are seen. Only invalid-data errors are caught;
  // another kind of exception escapes and fails the test.
  static std::string ErrorOf(std::string_view text) {
    try {
      Template::Parse(text, "t")->Instantiate();
    } catch (const base::InvalidDataError& error) {
      return error.what();
    }
    return "no error";
  }

  static constexpr std::string_view sample = R"(# A comment.
let pink #ff000080
style heavy  +Sweet weight=9 sticky
Shelf world +Jar stock=[A
    Box/B]   # a list over two lines
  A  position=1,2  .heavy text="two \"words\"\n" color=$pink
    flavour=Cherry wrapping=3,4 prices={Cherry=[1 2] Mint=5}
  Box off layer=Card
    B +Toffee wrapping.right=7 enabled=false
    Favourite +Sweet
)";
};

TEST_F(Templates, FieldsStylesAndReferencesAreInPlaceBeforeTheFirstHook) {
  const Ref<SceneObject> shelf = Build(sample, SceneObject::Create("Shop"));
  const Ref<Jar> jar = shelf->Get<Jar>();
  EXPECT_EQ(shelf->Name(), "Shelf(Clone)");
  EXPECT_TRUE(jar->boundWhenCreated);
  // The sample never sets `favourite`; it is bound to the node called Favourite. No node is called
  // Lid, and the optional `lid` stays null.
  EXPECT_EQ(jar->favourite->Name(), "Favourite");
  EXPECT_FALSE(jar->lid);

  ASSERT_EQ(jar->stock.size(), 2u);
  const Sweet& a = *jar->stock[0];
  // `position=1,2` gives two numbers, so z keeps the 0 it had.
  EXPECT_EQ(a.Place().LocalPosition(), Vec3(1, 2, 0));
  EXPECT_EQ(a.text, "two \"words\"\n");
  // weight and sticky come from the style `.heavy`, the flavour from the indented line, and
  // `wrapping=3,4` puts 4 into right.
  EXPECT_TRUE(a.weight == 9 && a.sticky && a.flavour == Flavour::Cherry && a.wrapping.right == 4);
  // The last two digits of #ff000080 are the alpha: 0x80 is 128 of 255.
  EXPECT_EQ(a.color, Color::Hex(0xff0000, 128 / 255.0f));
  EXPECT_THAT(a.prices.at(Flavour::Cherry), ElementsAre(1, 2));
  EXPECT_THAT(a.prices.at(Flavour::Mint), ElementsAre(5));

  const Sweet& b = *jar->stock[1];
  // Two separate switches: `enabled=false` turns off the component, while the node is inactive
  // because its parent Box is off.
  EXPECT_TRUE(b.wrapping.right == 7 && !b.IsEnabled() && !b.Owner().IsActiveInTree());
  EXPECT_EQ(b.Owner().GetLayer().Name(), "Card");
}

TEST_F(Templates, AVariantChangesItsBaseAndEachNestedCopyBindsToItself) {
  AddAsset("kit/jar.templet", "param label Inner:Sweet.text\nJar +Jar favourite=Inner\n  Inner +Sweet weight=2");
  AddAsset("big_jar.templet", "BigJar : kit/jar label=big\n  @Inner +Toffee sticky\n    Extra");
  // Left names the template by its root node, BigJar, and Right by its file, big_jar; both lead to
  // the same asset.
  const Ref<SceneObject> pair = Build("Pair\n  Left : BigJar\n  Right : big_jar label=right Inner:Sweet.weight=5");

  const Ref<Sweet> left = pair->Child("Left")->Get<Jar>()->favourite;
  const Ref<Sweet> right = pair->Child("Right")->Get<Jar>()->favourite;
  // The weight of 2 was written for the Sweet in the base, and must outlive the change of that
  // component to a Toffee.
  EXPECT_TRUE(left.As<Toffee>() && left->sticky && left->weight == 2 && left->Owner().Child("Extra"));
  EXPECT_EQ(left->text, "big");
  EXPECT_EQ(right->text, "right");
  EXPECT_EQ(right->weight, 5);
  // A new jar from the base shows that the variant changed its own copy of the plan only.
  EXPECT_FALSE(Assets::Get<Template>("jar")->Instantiate<Jar>()->favourite->sticky);
}

TEST_F(Templates, ACopyIsMadeFromTheDescriptionAndKeepsReferencesThatLeadOutside) {
  AddAsset("drop.templet", "Drop +Sweet weight=3");
  const Ref<SceneObject> list = Build("List\n  Top\n  Row +Jar lid=Top favourite=Own stock=drop\n    Own +Sweet");
  const Ref<Jar> row = list->FirstBelow<Jar>();
  // Changes the living object alone. The copy below has to come out with 1, the default weight,
  // since nothing in the text sets another.
  row->favourite->weight = 50;

  const Ref<Jar> copy = Instantiate(row, list);
  // Top lies outside the copied row, so both rows point at the same node.
  EXPECT_EQ(copy->lid, list->Child("Top"));
  EXPECT_EQ(copy->favourite->weight, 1);
  // `stock=drop` names a template, so the reference leads to its prototype, which stands outside
  // every scene. It takes effect only once it is instantiated.
  EXPECT_FALSE(copy->stock[0]->IsEffective());
  EXPECT_TRUE(Instantiate(copy->stock[0])->IsEffective());
}

TEST_F(Templates, AnErrorNamesFileLineAndWhatWasExpectedAndLeavesNothingBehind) {
  AddAsset("ring.templet", "Ring\n  Again : ring");
  AddAsset("mirror.templet", "Mirror +Sweet +Jar favourite=mirror");
  const std::pair<std::string, std::string> cases[] = {
      {"", "t:1: expected a root node"},
      {"A\nB", "t:2: expected one root"},
      {"A\n    B\n  C", "t:3: expected the line to be indented"},
      {"A\n\tB", "t:2: expected spaces"},
      {"A +Sweet text=\"open\nB", "t:1: expected a closing quote"},
      {"A\n  +Jar stock=[a\n b", "t:2: expected a closing ]"},
      {"A +Sweet weight=", "t:1: expected a value after ="},
      {"A\n  B +Sweat", "t:2: expected a registered component, found \"Sweat\""},
      {"A +Sweet wieght=2", "t:1: expected a field of Sweet, found \"wieght\""},
      {"A +Sweet\n  weight=nan", "t:2: expected a number for weight"},
      {"A +Sweet flavour=Lime", "t:1: expected one of Mint, Cherry"},
      {"A +Sweet wrapping.left=99999999999", "t:1: expected a number that fits"},
      {"A +Sweet color=$ink", "t:1: expected a constant"},
      {"A\n  @Gone off", "t:2: expected a node below A"},
      {"A\n  clip Open 1\n    scale  1 2\n  clip Open 2\n    scale  1 3", "t:4: expected another kind or first name"},
      {"A +Jar favourite=B\n  B", "t:1: expected a node with a Sweet"},
      {"A +Jar note=../../etc/passwd", "t:1: expected the path of a TextAsset"},
      {"A : ring", "ring.templet is needed in order to load itself"},
      {"A +Jar favourite=mirror", "leads back to this template"},
      {"A +Jar stock=" + std::string(100'000, '['), "t:1: expected at most 64 levels"},
  };
  // The text shown on failure is cut to 80 characters, as one case is over 100,000 long.
  for (const auto& [text, expected] : cases) EXPECT_THAT(ErrorOf(text), HasSubstr(expected)) << text.substr(0, 80);
  // A build that fails halfway must not leave nodes among the roots of the scenes.
  EXPECT_THAT(Scenes::Roots(Which::All), IsEmpty());
}

TEST_F(Templates, TextsThatDoubleOrDeepenThemselvesComeToAnEnd) {
  std::string constants = "let a [1 1]\n";
  for (int i = 0; i < 40; ++i) {
    // Each line doubles the list and adds one, costing 7 items, then 15, then 31. Added up, the
    // fifteenth doubling passes the limit of 200,000, long before the fortieth would need
    // trillions.
    constants += "let a [$a $a]\n";
    const std::string next = std::to_string(i + 1);
    // Each template holds two copies of the next, so n0 would unfold into 2^40 copies of n40
    // although each file is tiny.
    AddAsset("n" + std::to_string(i) + ".templet", "N\n  A : n" + next + "\n  B : n" + next);
  }
  AddAsset("n40.templet", "N");
  std::string chain = "A\n  N0\n";
  // Each pair of lines reaches the last node by name and hangs a new one below it. The tree grows
  // 4,000 levels deep while the text is indented by two levels at most.
  for (int i = 0; i < 4000; ++i) chain += "  @N" + std::to_string(i) + "\n    N" + std::to_string(i + 1) + "\n";
  EXPECT_THAT(ErrorOf(chain), HasSubstr("levels of nodes"));
  EXPECT_THAT(ErrorOf(constants), HasSubstr("too large"));
  EXPECT_THAT(ErrorOf("A : n0"), HasSubstr("nodes"));
}

TEST_F(Templates, ATextThatIsCutOffOrGarbledLoadsOrNamesItsLine) {
  const auto outcome = ::testing::AnyOf("no error", ::testing::ContainsRegex("^t:[0-9]+: expected"));
  // Tries every shorter beginning of the sample, the empty one included.
  for (size_t length = 0; length < sample.size(); ++length) EXPECT_THAT(ErrorOf(sample.substr(0, length)), outcome);
  // The fixed seed makes a failing text come up again in the next run.
  std::mt19937 random(1);
  // The length is given because the text contains a zero character, at which a plain string view
  // would end.
  const std::string_view noise("[]{}=\"\\\n :+-@.$#,/\0\xff", 20);
  for (int i = 0; i < 1000; ++i) {
    std::string text(sample);
    const size_t place = random() % text.size();
    text[place] = noise[random() % noise.size()];
    EXPECT_THAT(ErrorOf(text), outcome) << text;
  }
}

TEST_F(Templates, TheCheckerFindsWhatWouldStopTheGameLater) {
  AddAsset("trial/good.templet", "Good +Sweet +Jar");
  AddAsset("trial/base.templet", "Base abstract +Jar");
  AddAsset("trial/missing.templet", "Missing +Image sprite=nowhere");
  AddAsset("trial/mute.templet", "Mute +Sweet\n  clip Go 1\n    event 0.5 Eat\n    event 0.6 Drink");
  AddAsset("trial/unbound.templet", "Unbound\n  Inner +Jar");
  // Two files are absent from the list on purpose: good has a Sweet on the Jar's own node to bind
  // to, and base is abstract, so its unbound reference is no problem.
  EXPECT_THAT(CheckAssets("trial"),
              ElementsAre(HasSubstr("trial/missing.templet:1"), ::testing::ContainsRegex("trial/mute.templet:4.*Drink"),
                          "trial/unbound.templet:2: Jar on Unbound/Inner: favourite is needed and not bound"));
}

TEST_F(Templates, AnAddressReadsWritesAndRemembersAField) {
  const Ref<SceneObject> shelf = Build(sample);
  const Ref<Sweet> a = shelf->FirstBelow<Sweet>();
  // Taken before the write, so that it holds the whole old colour although only g is changed
  // below.
  const auto putBack = Property::Find(*shelf, "A:Sweet.color").Remember();
  Property::Find(*shelf, "A:Sweet.color.g").Set(Vec4(0.5f));
  EXPECT_EQ(a->color.g, 0.5f);
  putBack();
  EXPECT_EQ(a->color.g, 0);

  Property::Find(*shelf, "Box:active").Set(Vec4(1));
  EXPECT_TRUE(shelf->Find("B")->IsActiveInTree());
  Property::Find(*shelf, "rotation.z").Set(Vec4(90));
  // A stands at (1, 2). Turning its parent by 90 degrees about z takes (x, y) to (-y, x), so its x
  // becomes -2.
  EXPECT_NEAR(a->Place().Position().x, -2, 1e-4);
  EXPECT_THROW(Property::Find(*shelf, "A:Jar.lid"), base::InvalidDataError);

  EXPECT_TRUE(CallMethod(*shelf->Find("B"), "Eat", "slowly"));
  EXPECT_EQ(shelf->FirstBelow<Toffee>()->text, "slowly");
  // The root carries only a Jar. The Sweets below it don't count, since methods are looked for on
  // the node itself.
  EXPECT_FALSE(HasMethod(*shelf, "Eat"));
}

}  // namespace
}  // namespace engine
