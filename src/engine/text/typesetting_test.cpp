/*
 * Checks tag reading, line breaking and the choice of font through the public functions. Results
 * are compared as strings in which a change of baseline shows as a bar, so the tests need
 * installed fonts but no exact glyph widths.
 */
#include "engine/text/typesetting.h"

#include <gtest/gtest.h>

#include "engine/text/font.h"

namespace engine {
namespace {

// A bar between lines; a star for what isn't ASCII.
std::string Lines(const TextBlock& block) {
  std::string text;
  for (size_t i = 0; i < block.letters.size(); ++i) {
    text += i > 0 && block.letters[i].place.y != block.letters[i - 1].place.y ? "|" : "";
    text += block.letters[i].code < 128 ? static_cast<char>(block.letters[i].code) : '*';
  }
  return text;
}

TEST(RichText, TagsNestAndWhatIsNoTagStaysText) {
  const auto letters = ReadRichText("<size=50%><color=#f00><b>a</b></color>b</size>c<sprite=coin>", 40);
  ASSERT_EQ(letters.size(), 4U);
  EXPECT_TRUE(letters[0].bold && letters[0].color == Color::Hex(0xFF0000) && letters[0].size == 20);
  EXPECT_TRUE(!letters[1].bold && !letters[1].color && letters[1].size == 20);
  EXPECT_EQ(letters[2].size, 40);
  EXPECT_EQ(letters[3].sprite, "coin");
  // An unknown tag and a size that is no number stay as text, the surplus closing tag vanishes,
  // and the broken byte becomes one star without swallowing the '<' after it.
  EXPECT_EQ(Lines(Typeset("1 < 2 <x> <size=big><noparse><b></noparse></color>\xFF<", {})), "1 < 2 <x> <size=big><b>*<");
  EXPECT_EQ(Lines(Typeset("<b>", {}, {.withTags = false})), "<b>");
}

TEST(Typesetting, WrapsThenShrinksThenCutsOff) {
  const std::string text = "Sweet little haul";
  const float width = Typeset("Sweet little", {}).size.x + 1;
  EXPECT_EQ(Lines(Typeset(text, {}, {.size = {width, 0}, .alignment = 0})), "Sweet little |haul");
  // Centred is the default. "haul" is narrower than 0.7 of the line above, so "little" joins it.
  EXPECT_EQ(Lines(Typeset(text, {}, {.size = {width, 0}})), "Sweet |little haul") << "Centred lines are evened out";

  // Two lines need 110 in height, while even scale 0.5 allows only about 103.4, so the text must
  // shrink onto one line.
  const TextBlock shrunk = Typeset(text, {}, {.size = {width, 44}, .smallestScale = 0.5f});
  EXPECT_EQ(Lines(shrunk), text);
  EXPECT_FALSE(shrunk.isCutOff);
  EXPECT_LE(shrunk.size.x, width);

  // The smallest scale is 1 by default, so nothing shrinks and the second line is lost.
  const TextBlock cut = Typeset(text, {}, {.size = {width, 44}});
  EXPECT_TRUE(cut.isCutOff);
  EXPECT_TRUE(Lines(cut).starts_with("Sweet l") && Lines(cut).ends_with("*")) << Lines(cut);
  EXPECT_LE(cut.size.x, width);
  EXPECT_TRUE(Typeset(text, {}, {.size = {1, 1}}).isCutOff);
}

TEST(Typesetting, ASignWithAnUnknownLetterIsSetInTheRoundFontAltogether) {
  const TextStyle sign{.font = Typeface::Sign};
  EXPECT_NE(&Font::Of(Typeface::Sign), &Font::Of(Typeface::Round));
  // The sign font has both special letters of the first word but lacks one of the second, which
  // moves even its plain S to the other font.
  EXPECT_EQ(Typeset("Süß", sign).letters[0].font, &Font::Of(Typeface::Sign));
  EXPECT_EQ(Typeset("Sự", sign).letters[0].font, &Font::Of(Typeface::Round));
}

}  // namespace
}  // namespace engine
